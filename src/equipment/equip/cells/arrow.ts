/** The pages of the arrow by which cells and cards compare a piece with what is worn. */
export enum Arrow {
  Even,
  Better,
  Worse,
}
