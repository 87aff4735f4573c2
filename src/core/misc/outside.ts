// What these helpers ask of the areas that come above them; each area puts its part here in its `init`.

/** Whatever can be missing when something costs it. */
export interface CostItem {
  readonly id: string;
  readonly name: string;
  readonly isGem: boolean;
  readonly isResource: boolean;
}

export const outside: {
  /** True when the login begins the client anew in its own way. */
  onRestartGame?(): boolean;
  /** Every item of the tables, owned or not. */
  getBagItem?(id: string): { readonly name: string } | null | undefined;
  /** Whether the player has come far enough for the shop. */
  isShopUnlocked?(): boolean;
  openJadeShop?(): Promise<unknown>;
  openCouponShop?(): Promise<unknown>;
  home?: {
    readonly url: string;
    toggleHomeView(show: boolean): Promise<void>;
    /** Turn to the shop page, at its section. */
    focusShopJadeSection(): void;
    focusShopCouponSection(): void;
  };
} = {};
