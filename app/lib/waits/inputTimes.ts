/** How long after the last key press a text input starts its search, in milliseconds. */
export const textInputDebounceTime = 500;

/** How long after the last change a form's errors are read out, in milliseconds. */
export const accessibilityErrorAnnouncementDebounceTime = 1000;
