import type { ButtonHTMLAttributes } from 'preact'
import { useTranslate } from './useRefresh.ts'

export function CarouselArrow({ back, ...props }: ButtonHTMLAttributes & { back?: boolean }) {
  const t = useTranslate()
  return (
    <button type="button" class="carousel-arrow" aria-label={t(back ? 'carousel.previous' : 'carousel.next')} {...props}>
      {back ? '‹' : '›'}
    </button>
  )
}
