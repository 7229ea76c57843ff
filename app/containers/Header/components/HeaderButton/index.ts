/** What screens put at both ends of their header: `import * as HeaderButton from '…/HeaderButton'`. */
export { CancelModal, CloseModal, Download, Drawer, Legal, More, Preferences } from './commonButtons';
export { BadgeUnread, BadgeWarn } from './HeaderButtonBadge';
export { HeaderButtonContainer as Container } from './HeaderButtonContainer';
export {
	BUTTON_HIT_SLOP,
	HeaderButtonItem as Item,
	type HeaderButtonItemProps as ItemProps
} from './HeaderButtonItem';
