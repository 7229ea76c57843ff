import { View } from 'react-native';

/** Holds and places other elements, and nothing more: it is neither measured nor touched. For long lists. */
export const Box = View;
