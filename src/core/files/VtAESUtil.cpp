/*
 * Enciphers texts with AES and turns them into Base64, and back. The constructor derives the key
 * and the IV from aesPassword, so the password must be set before an object is made. The overloads
 * for texts convert the outer form and leave the cipher to the overloads for bytes. Decrypt
 * expects UTF-16 with the low byte first inside the cipher, so bytes passed straight to Encrypt
 * need that form to be readable again.
 */
#include "core/files/VtAESUtil.h"

#include "engine/base/Utf16.h"
#include "engine/device/Crypto.h"

namespace {

std::string_view Characters(std::span<const uint8_t> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}
std::span<const uint8_t> Bytes(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

}  // namespace

VtAESUtil::VtAESUtil() {
    if (aesPassword.empty()) return;
    constexpr int rounds = 100;
    std::string base = aesPassword + std::to_string(Utf16Length(aesPassword));
    // This hashes 99 times. Sha1(base) below is the hundredth round, and the blocks with "1" and
    // "2" start from the same base.
    for (int i = 1; i < rounds; ++i) base = Crypto::Sha1(base);
    std::string first = Crypto::Sha1(base) + Crypto::Sha1("1" + base), last = Crypto::Sha1("2" + base);
    key = first.substr(0, 32);
    // Don't change how the IV is made, because the word lists on players' devices were encrypted with this IV.
    start = first.substr(8, 8) + last.substr(0, 8);
}

std::optional<std::string> VtAESUtil::Encrypt(std::string_view InputText) const {
    if (InputText.empty()) return "";
    std::string bytes;
    for (char16_t unit : ToUtf16(InputText)) {
        // The low byte goes first: "A" (U+0041) becomes 41 00 in hexadecimal.
        bytes += char(unit & 0xFF);
        bytes += char(unit >> 8);
    }
    return Encrypt(Bytes(bytes));
}

std::optional<std::string> VtAESUtil::Encrypt(std::span<const uint8_t> PlainText) const {
    std::optional<std::string> enciphered = Crypto::EncryptAes(Characters(PlainText), key, start);
    return enciphered ? std::optional(Crypto::ToBase64(*enciphered)) : std::nullopt;
}

std::optional<std::string> VtAESUtil::Decrypt(std::string_view InputText) const {
    if (InputText.empty()) return "";
    std::optional<std::string> data = Crypto::FromBase64(InputText);
    return data ? Decrypt(Bytes(*data)) : std::nullopt;
}

std::optional<std::string> VtAESUtil::Decrypt(std::span<const uint8_t> EncryptedData) const {
    std::optional<std::string> bytes = Crypto::DecryptAes(Characters(EncryptedData), key, start);
    if (!bytes || bytes->size() % 2) return std::nullopt;
    std::u16string units;
    // The casts to uint8_t matter where char is signed. Without them, a low byte such as 0xE9
    // would be sign-extended and overwrite the high byte with ones.
    for (size_t i = 0; i < bytes->size(); i += 2)
        units += char16_t(uint8_t((*bytes)[i]) | uint8_t((*bytes)[i + 1]) << 8);
    return ToUtf8(units);
}
