import { sha256 } from '@noble/hashes/sha2.js';
import type { Digest } from './engineTypes';

/** Absent on a page without a secure address. */
export const { subtle } = globalThis.crypto;

/** The browser's own digest wants a whole file in memory. */
export const startSha256 = (): Digest => sha256.create();
