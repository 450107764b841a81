import { useTranslate } from './useRefresh.ts'

interface Props {
  back?: boolean
  disabled?: boolean
  onClick: () => void
}

export function CarouselArrow({ back, ...props }: Props) {
  const t = useTranslate()
  return (
    <button type="button" class="carousel-arrow" aria-label={t(back ? 'carousel.previous' : 'carousel.next')} {...props}>
      {back ? '‹' : '›'}
    </button>
  )
}
