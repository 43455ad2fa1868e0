// Checksums, ciphers and random bytes, as the files and servers of the game expect them. Any thread may use them.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Crypto {

// The raw digest: 20 bytes for SHA-1, 16 for MD5. Use these functions to detect damaged data, not for security.
std::string Sha1(std::string_view data);
std::string Md5(std::string_view data);

// AES-256 in CBC mode with PKCS#7 padding. The key must have 32 bytes, and the IV (`start`) 16 bytes. Returns none if a
// length is wrong or decryption fails.
std::optional<std::string> EncryptAes(std::string_view data, std::string_view key, std::string_view start);
std::optional<std::string> DecryptAes(std::string_view data, std::string_view key, std::string_view start);

// Standard Base64 with "=" padding. Decoding ignores white space, and returns nullopt for invalid input.
std::string ToBase64(std::string_view data);
std::optional<std::string> FromBase64(std::string_view text);

// Writes bytes as lower-case hexadecimal digits, two for each.
std::string ToHex(std::string_view data);

// Cryptographically secure random bytes.
std::string RandomBytes(size_t count);

}  // namespace Crypto
