/** What an app answers, or does by itself. The client acts on those about modals and errors. */
import * as v from 'valibot';
import { freeRecord } from './records';
import { bannerView, contextualBarView, modalView } from './views';

/**
 * The shared fields come last and so win over any of the same name in "fields". That matters for
 * an opened banner, whose own fields already include an appId.
 */
const interaction = <Type extends string, Fields extends v.ObjectEntries>(type: Type, fields: Fields) =>
	v.object({ ...fields, type: v.literal(type), triggerId: v.string(), appId: v.string() });

/**
 * Every type is a different literal, on which the joint schema below depends. Closing a modal asks
 * for no view, closing a banner asks for its id, and closing a contextual bar asks for the whole
 * view. Errors come as a list of records: [{ name: 'Too short' }] passes, the bare record doesn't.
 */
const interactions = {
	openModal: interaction('modal.open', { view: modalView }),
	updateModal: interaction('modal.update', { view: modalView }),
	closeModal: interaction('modal.close', {}),
	// A banner comes unpacked, and is changed as a whole.
	openBanner: interaction('banner.open', bannerView.entries),
	updateBanner: interaction('banner.update', { view: bannerView }),
	closeBanner: interaction('banner.close', { viewId: v.string() }),
	openContextualBar: interaction('contextual_bar.open', { view: contextualBarView }),
	updateContextualBar: interaction('contextual_bar.update', { view: contextualBarView }),
	closeContextualBar: interaction('contextual_bar.close', { view: contextualBarView }),
	reportErrors: interaction('errors', { viewId: v.string(), errors: v.array(freeRecord(v.string())) })
};
/**
 * Picks the one schema whose type matches, so a new entry above is taken up here by itself.
 */
const serverInteraction = v.variant('type', Object.values(interactions));

export const isOpenModalServerInteraction = (value: unknown): boolean => v.is(interactions.openModal, value);
export const isUpdateModalServerInteraction = (value: unknown): boolean => v.is(interactions.updateModal, value);
/**
 * A view that comes along is not tested: even 1 in its place passes.
 */
export const isCloseModalServerInteraction = (value: unknown): boolean => v.is(interactions.closeModal, value);
/**
 * The banner's fields must stand at the top level; a record with them under "view" is refused.
 */
export const isOpenBannerServerInteraction = (value: unknown): boolean => v.is(interactions.openBanner, value);
/**
 * The reverse of opening: here the banner must stand under "view".
 */
export const isUpdateBannerServerInteraction = (value: unknown): boolean => v.is(interactions.updateBanner, value);
export const isCloseBannerServerInteraction = (value: unknown): boolean => v.is(interactions.closeBanner, value);
export const isOpenContextualBarServerInteraction = (value: unknown): boolean =>
	v.is(interactions.openContextualBar, value);
export const isUpdateContextualBarServerInteraction = (value: unknown): boolean =>
	v.is(interactions.updateContextualBar, value);
export const isCloseContextualBarServerInteraction = (value: unknown): boolean =>
	v.is(interactions.closeContextualBar, value);
export const isReportErrorsServerInteraction = (value: unknown): boolean => v.is(interactions.reportErrors, value);
export const isServerInteraction = (value: unknown): boolean => v.is(serverInteraction, value);
