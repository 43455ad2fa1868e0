// The text that describes a growth potion's effect, which is its first buff.
#pragma once

#include <optional>
#include <string>

struct DBC_ItemData;

struct PotionEffect {
    // The effect of a potion; none if the potion has no buff, or a row is missing.
    static std::optional<PotionEffect> Of(const DBC_ItemData& potion);

    std::string text;
    std::string valueText;      // empty when the value stands in the text
    bool isValueApart = false;  // whether the value is above 0 and doesn't stand in the text
};
