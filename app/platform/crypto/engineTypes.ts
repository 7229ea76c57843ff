/** A digest of what comes piece by piece. */
export interface Digest {
	update(part: Uint8Array): void;
	digest(): Uint8Array;
}
