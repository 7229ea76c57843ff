import type { ComposerHandlers } from '@/containers/room/RoomContext';
import type { MessageHandlers } from '@/containers/room/roomStore';

/**
 * What a subject of the room does when somebody presses something, under the names that message rows and the composer
 * use. The screen spreads the handlers of all subjects.
 */
export type RoomHandlers = MessageHandlers & ComposerHandlers;
