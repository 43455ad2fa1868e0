// Checksums, ciphers and random bytes, as the files and servers of the game expect them. Any thread may use them.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace Crypto {

// The raw checksum: 20 bytes and 16 bytes. Both only tell whether data are what they were; neither protects.
std::string Sha1(std::string_view data);
std::string Md5(std::string_view data);

// AES-256 in CBC mode with PKCS#7 padding. The key has 32 bytes, the start vector 16; none when they have not, or
// when the data can't be decrypted with them.
std::optional<std::string> EncryptAes(std::string_view data, std::string_view key, std::string_view start);
std::optional<std::string> DecryptAes(std::string_view data, std::string_view key, std::string_view start);

// The usual alphabet with "=" at the end. Reading ignores white space; none for a text that isn't Base64.
std::string ToBase64(std::string_view data);
std::optional<std::string> FromBase64(std::string_view text);

// Lower-case digits, two a byte.
std::string ToHex(std::string_view data);

// Bytes that nobody can foresee.
std::string RandomBytes(size_t count);

}  // namespace Crypto
