// The dishes that are delivered.

export type SpoilRule = 'melt' | 'cool' | 'sog' | 'sun'

export interface Product {
  name: string
  /** The name in upper case, for the text that floats up at the kiosk. */
  short: string
  spoil: SpoilRule
  /** Factor on the time that an order may take. */
  budgetMul: number
  cargo: 'cup' | 'box' | 'leaf'
  /** The words of customers who like another dish better. */
  lines?: string[]
}

export const products = {
  /** Shaved ice with kola syrup, powdered milk and ice cream in a tall glass. Nobody sends one back. */
  copaluz: {
    name: 'Copaluz',
    short: 'COPALUZ',
    spoil: 'melt',
    budgetMul: 1,
    cargo: 'cup',
  },
  /** Chips under shredded beef and sauces, from the fair. Good hot, sad cold. */
  papicarne: {
    name: 'Papi-carne',
    short: 'PAPI-CARNE',
    spoil: 'cool',
    budgetMul: 1.35,
    cargo: 'box',
    lines: [
      '¡Con salsa rosada, porfa!',
      'Para compartir entre dos.',
      '¿Viene calientita la papa?',
      '¡Échele más carne, pues!',
      'Sin mostaza, por favor.',
    ],
  },
  /** Cassava, crackling and cabbage on a leaf. Keeps long, but rain and potholes make a soup of it. */
  vigoron: {
    name: 'Vigorón',
    short: 'VIGORÓN',
    spoil: 'sog',
    budgetMul: 1.6,
    cargo: 'leaf',
    lines: ['¡El chicharrón, tostado!', 'Para mi abuela, sin chile.', '¡Que truene el repollo!', '¡Ojalá no venga aguado!'],
  },
  /** Corvina in lime. The sun is its enemy, the night its friend. */
  ceviche: {
    name: 'Ceviche',
    short: 'CEVICHE',
    spoil: 'sun',
    budgetMul: 1.25,
    cargo: 'cup',
    lines: ['¡Bien frío y con limón!', 'Con galletas de soda, ¿no?', 'Para mi jefe, sin cebolla.', '¿No le dio el sol, verdad?'],
  },
  /** A pot of everything the boats brought in. Has to steam when the lid comes off. */
  mariscada: {
    name: 'Mariscada',
    short: 'MARISCADA',
    spoil: 'cool',
    budgetMul: 1.15,
    cargo: 'box',
    lines: ['¡Que venga humeando!', 'Es para toda la familia.', '¿Trae camarones grandes?', 'El arroz aparte, porfa.'],
  },
} satisfies Record<string, Product>
