// What these helpers ask of the areas that come above them; each area puts its part here in its `init`.

export const outside: {
  /** True when the login begins the client anew in its own way. */
  onRestartGame: (() => boolean) | null;
  /** Where a player goes who is short of diamonds or coupons. */
  shop: {
    openJadeWnd(): Promise<unknown>;
    openCouponWnd(): Promise<unknown>;
    /** Close all other screens and turn the main window to the shop page, at its section. */
    focusJadeSection(): unknown;
    focusCouponSection(): unknown;
  } | null;
} = { onRestartGame: null, shop: null };
