// Describes a growth potion's effect in words. Only the potion's first buff counts.
#pragma once

#include <optional>
#include <string>

struct DBC_ItemData;

struct PotionEffect {
    // The effect of a potion; none if the potion has no buff, or a row is missing.
    static std::optional<PotionEffect> Of(const DBC_ItemData& potion);

    std::string text;
    std::string valueText;      // empty if `text` contains the value
    bool isValueApart = false;  // whether to show `valueText` beside `text`
};
