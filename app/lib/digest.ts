import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

/** The SHA-256 digest of a text, in hexadecimal. In this form a password leaves the device. */
export const digestOf = (text: string): string => bytesToHex(sha256(utf8ToBytes(text)));
