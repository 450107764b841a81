interface Props {
  back?: boolean
  disabled?: boolean
  onClick: () => void
}

export const CarouselArrow = ({ back, ...props }: Props) => (
  <button type="button" class="carousel-arrow" aria-label={back ? 'Anterior' : 'Siguiente'} {...props}>
    {back ? '‹' : '›'}
  </button>
)
