export const MATERIAL_SLOTS = 5;

/** The slots of a composition, of gems or of runes. What is taken out leaves a gap, which the next one fills. */
export class Materials<T extends { readonly id: number }> {
  private slots: (T | null)[] = Array(MATERIAL_SLOTS).fill(null);

  constructor(private readonly onChange: () => void) {}

  /** In the order of the slots. */
  get all(): T[] {
    return this.slots.filter(material => material !== null);
  }

  at(index: number): T | null {
    return this.slots[index] ?? null;
  }

  has(material: T): boolean {
    return this.all.some(({ id }) => id === material.id);
  }

  /** Takes it out, or puts it into the first empty slot if there is one. */
  toggle(material: T): void {
    const own = this.slots.findIndex(held => held?.id === material.id);
    if (own >= 0) this.set(own, null);
    else if (this.slots.includes(null)) this.set(this.slots.indexOf(null), material);
  }

  removeAt(index: number): void {
    if (this.slots[index]) this.set(index, null);
  }

  /** Takes as many as find room. */
  replace(materials: readonly T[]): void {
    this.slots = this.slots.map((_, index) => materials[index] ?? null);
    this.onChange();
  }

  private set(index: number, material: T | null): void {
    this.slots[index] = material;
    this.onChange();
  }
}
