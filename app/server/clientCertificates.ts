import UserPreferences from '@/database/userPreferences';
import { CERTIFICATE_KEY } from '@/lib/storageKeys';
import { extractHostname } from '@/lib/text';
import { useCertificate as applyCertificate, pickCertificate, removeCertificate } from '@/platform/clientCertificates';

/** The certificates by which people prove themselves to a workspace. Its own key holds the name of the one in use. */
export const sslPinning = {
	pickCertificate,

	setCertificate(name: string, server: string): void {
		applyCertificate(name, extractHostname(server));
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
