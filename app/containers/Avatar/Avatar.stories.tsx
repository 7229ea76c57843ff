/*
 * Shows the avatar in its different forms: from a text, a room, an address or an emoji, and with a
 * press, another shape or children. The stories draw it through one wrapper that supplies the demo
 * workspace and a size, so each names only what it adds or overrides.
 */
import { Status } from '@/containers/Status';
import { setCustomEmojis } from '@/store/actions/customEmojis';
import { addressOfFile, DEMO_WORKSPACE } from '@/stories/demoWorkspace';
import { mockedStore } from '@/stories/mockedStore';
import type { StoryGroup } from '@/stories/storyFile';
import { withState } from '@/stories/withState';
import sharedStyles from '@/theme/sharedStyles';
import { Avatar as AvatarItself, type AvatarProps } from './Avatar';
import { embeddedPicture } from './embeddedPicture';

/**
 * The `Emoji` story refers to `troll` by name alone; the file extension is in the store.
 */
export default {
	title: 'Avatar',
	decorators: [withState(() => mockedStore.dispatch(setCustomEmojis({ troll: { name: 'troll', extension: 'jpg' } })))]
} satisfies StoryGroup;

/**
 * The props come last, so that a story can replace these defaults, as `WrongServer` does with the
 * workspace.
 */
const Avatar = (props: AvatarProps) => <AvatarItself server={DEMO_WORKSPACE} size={56} {...props} />;

const PICTURE = addressOfFile('night-ride.jpg');
const ROOM_ID = 'devWBbYr7inwupPqK';

export const AvatarText = () => <Avatar text='Avatar' />;
export const AvatarRoomId = () => <Avatar type='p' rid={ROOM_ID} />;
export const AvatarUrl = () => <Avatar avatar={PICTURE} />;
/**
 * A path without a host, unlike the address in `WrongServer`.
 */
export const AvatarPath = () => <Avatar avatar='/avatar/petra.lindt' />;
export const AvatarBase64 = () => <Avatar avatar={embeddedPicture} />;
/**
 * The same person as in the next story, so the two differ in nothing but the tag.
 */
export const WithETag = () => <Avatar type='d' text='jonas.berg' avatarETag='5ag8KffJcZj9m5rCv' />;
export const WithoutETag = () => <Avatar type='d' text='jonas.berg' />;
export const Emoji = () => <Avatar emoji='troll' />;
export const Direct = () => <Avatar text='petra.lindt' type='d' />;
export const Channel = () => <Avatar text='general' type='c' />;
export const Touchable = () => <Avatar text='Avatar' onPress={() => {}} />;
export const Static = () => <Avatar avatar={PICTURE} isStatic />;
/**
 * Half of the default size of 56, which rounds the square to a circle.
 */
export const CustomBorderRadius = () => <Avatar text='Avatar' borderRadius={28} />;

export const Children = () => (
	<Avatar text='Avatar'>
		<Status size={24} status='busy' style={sharedStyles.status} />
	</Avatar>
);

/**
 * This address has a query of its own, with the crop and size in it.
 */
export const AvatarExternalProviderUrl = () => (
	<Avatar
		text='Avatar'
		serverVersion='6.11.0'
		avatarExternalProviderUrl={`${PICTURE}?crop=faces&fit=crop&width=400&height=400`}
	/>
);

/**
 * Identifies the room by type and id, without a text, and uses the prop for rooms.
 */
export const RoomAvatarExternalProviderUrl = () => (
	<Avatar
		type='c'
		rid={ROOM_ID}
		serverVersion='3.8.0'
		roomAvatarExternalProviderUrl={addressOfFile('bracket-drafts.png')}
	/>
);

/** Nobody answers there, as at the address of something else than a workspace. */
export const WrongServer = () => <Avatar text='Avatar' server='https://no-workspace.example' />;
export const CustomStyle = () => <Avatar text='Avatar' style={{ padding: 16 }} />;
