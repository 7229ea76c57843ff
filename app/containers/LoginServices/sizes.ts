/** More services than this fold up when a form follows them. */
export const COLLAPSED_SERVICES = 3;

export const BUTTON_HEIGHT = 48;
export const BUTTON_MARGIN = 10;

export const SERVICE_HEIGHT = BUTTON_HEIGHT + BUTTON_MARGIN;
export const SERVICES_COLLAPSED_HEIGHT = SERVICE_HEIGHT * COLLAPSED_SERVICES;

export const BORDER_RADIUS = 4;
