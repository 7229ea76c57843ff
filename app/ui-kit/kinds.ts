/** The words in which a workspace's apps describe what they show. All of them travel as they stand here. */

/** Where an element stands. In sections and among actions a change goes to the app at once, elsewhere it is kept. */
export enum BlockContext {
	NONE = -1,
	BLOCK = 0,
	SECTION = 1,
	ACTION = 2,
	FORM = 3,
	CONTEXT = 4
}

export const LayoutBlockType = {
	SECTION: 'section',
	DIVIDER: 'divider',
	IMAGE: 'image',
	ACTIONS: 'actions',
	CONTEXT: 'context',
	INPUT: 'input',
	CONDITIONAL: 'conditional',
	PREVIEW: 'preview',
	VIDEO_CONF: 'video_conf',
	CALLOUT: 'callout',
	TAB_NAVIGATION: 'tab_navigation',
	INFO_CARD: 'info_card'
} as const;

/** Some have two names, and those that offer the workspace's people and rooms are plural in every case. */
export const BlockElementType = {
	BUTTON: 'button',
	IMAGE: 'image',
	OVERFLOW: 'overflow',
	OVERFLOW_MENU: 'overflow',
	PLAIN_TEXT_INPUT: 'plain_text_input',
	STATIC_SELECT: 'static_select',
	MULTI_STATIC_SELECT: 'multi_static_select',
	CONVERSATION_SELECT: 'conversations_select',
	CHANNEL_SELECT: 'channels_select',
	USER_SELECT: 'users_select',
	CONVERSATIONS_SELECT: 'conversations_select',
	CHANNELS_SELECT: 'channels_select',
	USERS_SELECT: 'users_select',
	DATEPICKER: 'datepicker',
	LINEAR_SCALE: 'linear_scale',
	MULTI_CHANNELS_SELECT: 'multi_channels_select',
	MULTI_CONVERSATIONS_SELECT: 'multi_conversations_select',
	MULTI_USERS_SELECT: 'multi_users_select',
	TOGGLE_SWITCH: 'toggle_switch',
	RADIO_BUTTON: 'radio_button',
	CHECKBOX: 'checkbox',
	TIME_PICKER: 'time_picker',
	TAB: 'tab',
	ICON: 'icon',
	ICON_BUTTON: 'icon_button'
} as const;

export const TextObjectType = {
	PLAINTEXT: 'plain_text',
	PLAIN_TEXT: 'plain_text',
	MARKDOWN: 'mrkdwn',
	MRKDWN: 'mrkdwn'
} as const;

/** The two that confirmations take as well. */
export const ButtonStyle = { PRIMARY: 'primary', DANGER: 'danger' } as const;

/** For whom a conditional block is meant: the people of the workspace, or its customers. */
export const ConditionalBlockFiltersEngine = { CORVANECHAT: 'corvane.chat', LIVECHAT: 'livechat' } as const;

export const ElementType = {
	PLAIN_TEXT: 'plain_text',
	MARKDOWN: 'mrkdwn',
	DIVIDER: 'divider',
	SECTION: 'section',
	INPUT: 'input',
	CONDITIONAL: 'conditional',
	IMAGE: 'image',
	ACTIONS: 'actions',
	CONTEXT: 'context',
	BUTTON: 'button',
	OVERFLOW: 'overflow',
	PLAIN_TEXT_INPUT: 'plain_text_input',
	CONVERSATION_SELECT: 'conversations_select',
	CHANNEL_SELECT: 'channels_select',
	USER_SELECT: 'users_select',
	STATIC_SELECT: 'static_select',
	MULTI_STATIC_SELECT: 'multi_static_select',
	DATEPICKER: 'datepicker',
	LINEAR_SCALE: 'linear_scale',
	TAB: 'tab'
} as const;

export const isPreviewBlockWithThumb = (block: object): boolean => 'thumb' in block;

export const isPreviewBlockWithPreview = (block: object): boolean => 'externalUrl' in block || 'oembedUrl' in block;
