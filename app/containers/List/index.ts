/** The rows, headers and hints of settings, pickers and menus: `import * as List from '@/containers/List'`. */
export { ListContainer as Container } from './ListContainer';
export { ListHeader as Header } from './ListHeader';
export { ListIcon as Icon, type ListIconProps as IconProps } from './ListIcon';
export { ListInfo as Info } from './ListInfo';
export {
	ListItem as Item,
	type ListItemOptions as ItemOptions,
	type ListItemProps as ItemProps,
	type ListItemTexts as ItemTexts
} from './ListItem';
export { ListRadio as Radio } from './ListRadio';
export { ListSection as Section } from './ListSection';
export { ListSeparator as Separator } from './ListSeparator';
export { ListValue as Value, type ListValueProps as ValueProps } from './ListValue';
export { BASE_HEIGHT, ICON_SIZE, PADDING_HORIZONTAL, styles } from './sizes';
