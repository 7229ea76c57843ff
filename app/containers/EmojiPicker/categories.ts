/*
 * Sets the pages of the emoji picker, with the icon and the label of each one's tab. The order of
 * the array is the order of the tabs.
 */
import type { IconName } from '@/containers/CustomIcon';
import type { MessageKey } from '@/i18n';
import type { StandardCategory } from '@/lib/emoji/emojis';

/**
 * The two names beside the standard ones have no entry in the loaded emoji list, so EmojiCategory
 * has to branch off for them before it looks a category up there.
 */
export type EmojiCategoryName = 'frequentlyUsed' | StandardCategory | 'custom';

interface CategoryTab {
	readonly key: EmojiCategoryName;
	readonly icon: IconName;
	readonly label: MessageKey;
}

/** The pages of the picker, in their order. */
export const categories: readonly CategoryTab[] = [
	{ key: 'frequentlyUsed', icon: 'clock', label: 'Recently_used' },
	{ key: 'people', icon: 'emoji', label: 'Smileys_and_people' },
	{ key: 'nature', icon: 'leaf', label: 'Animals_and_nature' },
	{ key: 'food', icon: 'burger', label: 'Food_and_drink' },
	{ key: 'activity', icon: 'basketball', label: 'Activity' },
	{ key: 'travel', icon: 'airplane', label: 'Travel_and_places' },
	{ key: 'objects', icon: 'lamp-bulb', label: 'Objects' },
	{ key: 'symbols', icon: 'percentage', label: 'Symbols' },
	{ key: 'flags', icon: 'flag', label: 'Flags' },
	{ key: 'custom', icon: 'corvane', label: 'Custom' }
];
