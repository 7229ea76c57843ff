/** What an app shows at once. Each guard takes any value, and answers whether it is such a view. */
import * as v from 'valibot';
import { bannerIcons } from './bannerIcons';
import { blocksOfContextualBars, blocksOfModals, button, layoutBlocks, textObject } from './records';

/**
 * The widest view: its blocks may also be conditions, previews and conferences. Filled-in views
 * are built from its fields.
 */
export const view = v.object({ appId: v.string(), blocks: layoutBlocks });

/**
 * Fields that modals and contextual bars share. The title must be a text object; a bare 'Hi' is
 * refused.
 */
const window = {
	appId: v.string(),
	id: v.string(),
	title: textObject,
	close: v.optional(button),
	submit: v.optional(button)
};
export const modalView = v.object({ ...window, showIcon: v.optional(v.boolean()), blocks: blocksOfModals });
export const contextualBarView = v.object({ ...window, blocks: blocksOfContextualBars });

/**
 * Its id is called viewId, and its title is a bare string. Its fields are also spread into the
 * interaction that opens a banner, so a change here reaches that too. Icon names must match
 * exactly: 'Warning' is refused.
 */
export const bannerView = v.object({
	appId: v.string(),
	viewId: v.string(),
	inline: v.optional(v.boolean()),
	variant: v.optional(v.picklist(['danger', 'warning', 'success', 'info', 'neutral'])),
	icon: v.optional(v.custom<string>(name => typeof name === 'string' && bannerIcons.has(name))),
	title: v.optional(v.string()),
	blocks: blocksOfModals
});

export const isView = (value: unknown): boolean => v.is(view, value);
export const isModalView = (value: unknown): boolean => v.is(modalView, value);
export const isBannerView = (value: unknown): boolean => v.is(bannerView, value);
export const isContextualBarView = (value: unknown): boolean => v.is(contextualBarView, value);
