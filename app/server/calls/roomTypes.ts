/** Calls about a room have a path for each kind of room: "channels.members", "groups.members", "im.members". */
export const types = {
	/** A public channel. */
	c: 'channels',
	/** A private group. */
	p: 'groups',
	/** A direct message. */
	d: 'im',
	/** A customer's chat. */
	l: 'channels'
} as const;

export type RoomType = keyof typeof types;

export const isRoomType = (value: unknown): value is RoomType =>
	typeof value === 'string' && Object.hasOwn(types, value);

export const roomTypeToApiType = (type: string): (typeof types)[RoomType] | undefined =>
	isRoomType(type) ? types[type] : undefined;

export function roomPath(type: string, operation: string): string {
	const kind = roomTypeToApiType(type);
	if (!kind) throw new Error(`There are no rooms of type "${type}"`);
	return `${kind}.${operation}`;
}

export enum TEAM_TYPE {
	PUBLIC = 0,
	PRIVATE = 1
}
