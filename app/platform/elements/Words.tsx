import { Text } from 'react-native';

/** Shows a text as a whole, and nothing more: it is neither measured nor pressed, and holds no other. For long lists. */
export const Words = Text;
