import UserPreferences from '@/database/userPreferences';
import { extractHostname } from '@/lib/addresses/addresses';
import { CERTIFICATE_KEY } from '@/lib/storageKeys';
import { useCertificate as applyCertificate, pickCertificate, removeCertificate } from '@/platform/clientCertificates';

/**
 * The certificates by which people prove themselves to a workspace. Its own key holds the name of the one in use. Whatever
 * the name says, no server's certificate is pinned: which of those to trust is left to the system.
 */
export const sslPinning = {
	pickCertificate,

	setCertificate(name: string, server: string): void {
		applyCertificate(name, extractHostname(server));
	},

	/** Goes on with the certificate that was used for the workspace before, and gives its name. */
	restoreCertificate(server: string): string | null {
		const name = UserPreferences.getString(`${CERTIFICATE_KEY}-${server}`);
		if (name) sslPinning.setCertificate(name, server);
		return name;
	},

	removeCertificate(server: string): void {
		const key = `${CERTIFICATE_KEY}-${server}`;
		const name = UserPreferences.getString(key);
		const host = extractHostname(server);
		applyCertificate(null, host);
		if (name) {
			removeCertificate(name);
			UserPreferences.removeItem(name);
		}
		UserPreferences.removeItem(host);
		UserPreferences.removeItem(key);
	}
};
