/** The skies that the game knows. A table that tells them apart holds them all, or doesn't compile. */
export const weathers = ['sunny', 'sunset', 'night', 'storm'] as const
export type Weather = (typeof weathers)[number]
