import i18n from '@/i18n';
import { dateLib } from '@/i18n/dateLib';
import type { Invite } from '@/store/types';

/** Until when and for how many more people a link is good; nothing while there is none. */
export function linkExpirationText({ url, expires, maxUses, uses }: Invite, format?: string): string | undefined {
	if (!url) return undefined;
	const date = expires && dateLib(expires).format(format);
	const usesLeft = maxUses && maxUses - uses;
	if (date && maxUses)
		return i18n.t('Your_invite_link_will_expire_on__date__or_after__usesLeft__uses', { date, usesLeft });
	if (date) return i18n.t('Your_invite_link_will_expire_on__date__', { date });
	if (maxUses) return i18n.t('Your_invite_link_will_expire_after__usesLeft__uses', { usesLeft });
	return i18n.t('Your_invite_link_will_never_expire');
}
