/** Props for a view whose parts can be pressed without taking the focus from a text field. On a device nothing takes it. */
export const keepsFocus: object = {};
