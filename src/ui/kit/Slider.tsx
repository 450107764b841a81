interface Props {
  label: string
  min: number
  max: number
  step: number
  value: number
  /** The text beside the slider. When left out, it's the value in per cent. */
  shown?: string
  /** Called while the slider is being dragged. */
  onSlide: (value: number) => void
}

export const Slider = ({ label, min, max, step, value, shown = `${value}%`, onSlide }: Props) => (
  <span class="vol-wrap">
    <input
      type="range"
      aria-label={label}
      {...{ min, max, step, value }}
      style={{ '--share': `${((value - min) / (max - min)) * 100}%` }}
      onInput={({ currentTarget }) => onSlide(currentTarget.valueAsNumber)}
    />
    <span class="vol-pct">{shown}</span>
  </span>
)
