/*
 * Finds the row of the potion's first buff, then the value format that this row names, and builds
 * the wording and the value text from both.
 */
#include "game/farm/PotionEffect.h"

#include "data/rules/VtUtilBuff.h"
#include "data/text/VtString.h"
#include "generated/data/DBC_BuffDesc.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ValueFormatType.h"

std::optional<PotionEffect> PotionEffect::Of(const DBC_ItemData& potion) {
    if (potion.BuffDescArray.empty() || potion.BuffDescValueArray.empty()) return {};
    const Row<DBC_BuffDesc> buff = DBC_BuffDesc::GetData(int32_t(potion.BuffDescArray[0]), true);
    const Row<DBC_ValueFormatType> format =
        buff ? DBC_ValueFormatType::GetData(int32_t(buff->ValueFormat), true) : nullptr;
    if (!format) return {};
    const int32_t value = potion.BuffDescValueArray[0];
    const std::string valueText = VtUtil::GetBuffValueFormat(format, value);
    // Here the value is put into the sentence, so nothing is left to show beside it. Otherwise the
    // two stay separate, and only a value above zero is flagged for display.
    if (buff->ValueInDesc) return PotionEffect{VtString::GetWithFormat(buff->GetToolTipDesc(), valueText), "", false};
    return PotionEffect{buff->GetToolTipDesc(), valueText, value > 0};
}
