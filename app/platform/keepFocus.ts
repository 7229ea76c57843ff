/** Props for a view whose parts can be pressed without taking the focus from a text field. So it is on a device. */
export const keepsFocus: object = {};
