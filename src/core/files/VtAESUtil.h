// The cipher of the banned-word list on the device. All players share one password, so the cipher only obfuscates the
// list. Never store anything personal with this cipher.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>

class VtAESUtil {
public:
    // The password from the application's configuration, 20 characters, set at start. Without it, the functions fail.
    static inline std::string aesPassword;

    VtAESUtil();
    // Encrypt returns Base64. Decrypt takes Base64 or encrypted bytes, and returns the text. Both return nullopt on
    // failure. An empty text stays empty.
    std::optional<std::string> Encrypt(std::string_view InputText) const;
    std::optional<std::string> Encrypt(std::span<const uint8_t> PlainText) const;
    std::optional<std::string> Decrypt(std::string_view InputText) const;
    std::optional<std::string> Decrypt(std::span<const uint8_t> EncryptedData) const;

private:
    std::string key, start;  // key and IV; empty without a password
};
