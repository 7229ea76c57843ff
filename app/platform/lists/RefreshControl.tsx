/** The pull that loads a list anew, for the `refreshControl` of scrolling views and lists. */
export { RefreshControl } from 'react-native';
