/** What people must have to be members of a room that tells so. */
export const accessAttributes = [{ key: 'Attribute', values: ['Value 1', 'Value 2'] }];
