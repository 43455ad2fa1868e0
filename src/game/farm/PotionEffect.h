// The text that describes a growth potion's effect, which is its first buff.
#pragma once

#include <optional>
#include <string>

struct DBC_ItemData;

struct PotionEffect {
    // The effect of a potion; none if the potion has no buff, or a row is missing.
    static std::optional<PotionEffect> Of(const DBC_ItemData& potion);

    std::string text;
    std::string valueText;      // empty if `text` contains the value
    bool isValueApart = false;  // whether `valueText` has a value above 0
};
