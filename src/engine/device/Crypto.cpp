/*
 * Wraps OpenSSL's digests, AES, Base64 and random generator in functions on whole strings. The AES
 * and Base64 functions reserve the largest possible output, then cut it to the length that OpenSSL
 * reports. Encrypting and decrypting share one helper, as do the two digests. No state is kept
 * between calls.
 */
#include "engine/device/Crypto.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <memory>
#include <stdexcept>

namespace {

unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }
const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

std::string Digest(const EVP_MD* kind, std::string_view data) {
    std::string digest(size_t(EVP_MD_size(kind)), '\0');
    EVP_Digest(data.data(), data.size(), Bytes(digest), nullptr, kind, nullptr);
    return digest;
}

std::optional<std::string> Aes(std::string_view data, std::string_view key, std::string_view start, bool encrypt) {
    // The upper bound leaves room for a block of padding within OpenSSL's `int` lengths.
    if (key.size() != 32 || start.size() != 16 || data.size() > size_t(INT32_MAX) - 16) return std::nullopt;
    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    std::string result(data.size() + 16, '\0');
    int length = 0;
    int last = 0;
    // Encrypting 20 bytes writes 16 in the update and a padded block of 16 in the final step, 32
    // in all. When decrypting, the final step fails if the padding is wrong.
    bool done = EVP_CipherInit_ex(cipher.get(), EVP_aes_256_cbc(), nullptr, Bytes(key), Bytes(start), encrypt) &&
                EVP_CipherUpdate(cipher.get(), Bytes(result), &length, Bytes(data), int(data.size())) &&
                EVP_CipherFinal_ex(cipher.get(), Bytes(result) + length, &last);
    if (!done) return std::nullopt;
    result.resize(size_t(length + last));
    return result;
}

}  // namespace

namespace Crypto {

std::string Sha1(std::string_view data) { return Digest(EVP_sha1(), data); }
std::string Md5(std::string_view data) { return Digest(EVP_md5(), data); }

std::optional<std::string> EncryptAes(std::string_view data, std::string_view key, std::string_view start) {
    return Aes(data, key, start, true);
}

std::optional<std::string> DecryptAes(std::string_view data, std::string_view key, std::string_view start) {
    return Aes(data, key, start, false);
}

std::string ToBase64(std::string_view data) {
    // 4 bytes take two groups, (4 + 2) / 3 * 4 = 8 characters, and the resize cuts off the zero.
    std::string text((data.size() + 2) / 3 * 4 + 1, '\0');  // OpenSSL ends it with a zero
    text.resize(size_t(EVP_EncodeBlock(Bytes(text), Bytes(data), int(data.size()))));
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    std::string packed(text);
    std::erase_if(packed, [](char c) { return c == ' ' || c == '\t' || c == '\r' || c == '\n'; });
    // Without a "=", find() gives npos, which the minimum turns into the end of the text, so
    // `padding` is 0.
    size_t signs = std::min(packed.find('='), packed.size());
    size_t padding = packed.size() - signs;
    if (packed.size() % 4 != 0 || padding > 2 || packed.find_first_not_of('=', signs) != std::string::npos)
        return std::nullopt;
    std::string data(packed.size() / 4 * 3, '\0');
    // OpenSSL counts padding as zero bytes: "TWE=" decodes to 3 bytes, and taking off 1 leaves
    // "Ma".
    int length = EVP_DecodeBlock(Bytes(data), Bytes(packed), int(packed.size()));
    if (length < 0) return std::nullopt;
    data.resize(size_t(length) - padding);
    return data;
}

std::string ToHex(std::string_view data) {
    std::string text;
    // The byte is unsigned, so the shift can't give a negative index: 0xAF becomes 10 and 15,
    // hence "af".
    for (unsigned char byte : data) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

std::string RandomBytes(size_t count) {
    std::string bytes(count, '\0');
    // After a failure the string might still hold its zeros, so this throws instead of returning
    // predictable bytes.
    if (count && RAND_bytes(Bytes(bytes), int(count)) != 1)
        throw std::runtime_error("The device gives no random bytes");
    return bytes;
}

}  // namespace Crypto
