/** More services than this fold up when a form follows them. */
export const COLLAPSED_SERVICES = 3;

export const BUTTON_HEIGHT = 48;
export const BUTTON_MARGIN = 10;

export const BORDER_RADIUS = 4;
