// The cipher of the banned-word list on the device. One password serves all players, so it hides the list from a glance
// and protects nothing: never store anything personal with it.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>

class VtAESUtil {
public:
    // From the application's configuration, set at start: 20 characters. Without it nothing can be enciphered.
    static inline std::string aesPassword;

    VtAESUtil();
    // To Base64 text and back; none when it can't be done. The empty text stays empty.
    std::optional<std::string> Encrypt(std::string_view InputText) const;
    std::optional<std::string> Encrypt(std::span<const uint8_t> PlainText) const;
    std::optional<std::string> Decrypt(std::string_view InputText) const;
    std::optional<std::string> Decrypt(std::span<const uint8_t> EncryptedData) const;

private:
    std::string key, start;  // empty without a password
};
