/**
 * What a module keeps of the signed-in account outside `ui` and the stored document, such as a timer.
 * Each adds the function that lets go of it.
 */
export const belongings: (() => void)[] = [];

/** Puts away under the account's own name what it will want back, while that name is still known. */
export const farewells: (() => void)[] = [];
