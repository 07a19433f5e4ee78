/** Broadcast with a card's model when the card begins or ceases to cover the view. */
export const fullViewEvent = 'oxOnClickFullView';

export interface OxFullViewModel {
  fullView?: boolean;
}
