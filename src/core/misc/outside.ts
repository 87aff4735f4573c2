// What these helpers ask of the shop, which puts it here in its `init`.

export const outside: {
  /** Where a player goes who is short of diamonds or coupons. */
  shop: {
    openJadeWnd(): Promise<unknown>;
    openCouponWnd(): Promise<unknown>;
    /** Close all other screens and turn the main window to the shop page, at its section. */
    focusJadeSection(): unknown;
    focusCouponSection(): unknown;
  } | null;
} = { shop: null };
