/*
 * Gives both chat screens the same component, the plain notice.
 */
import { EmptyScreen } from './EmptyScreen';

export const RoomsListViewWithProvider = EmptyScreen;
export const RoomView = EmptyScreen;
