/*
 * Loads the trial character from another one and swaps its body, while the dress room reads prices
 * and flags from the fields described here. Init takes over the ids and items of a character, and
 * SetBodyType starts again from a bare body. Neither of them updates the flags for equipped slots.
 */
#include "game/dress/CDEditModeCharacterEquip.h"

#include "game/dress/CDEquipItem.h"
#include "generated/data/DBC_CharData.h"

DESCRIBE(CDEditModeCharacterEquip, CDChar, OBSERVED(IsEnabledRollback), OBSERVED(IsEnabledConfirm),
         OBSERVED(IsEquipDress), OBSERVED(IsEquipHair), OBSERVED(IsEquipEye), OBSERVED(IsEquipAcc1),
         OBSERVED(IsEquipAcc2), OBSERVED(IsEquipAcc3), OBSERVED(IsEquipAcc4), OBSERVED(IsSale),
         OBSERVED(IsIndicatorDress), OBSERVED(IsIndicatorHair), OBSERVED(IsIndicatorEye), OBSERVED(IsIndicatorAcc1),
         OBSERVED(IsIndicatorAcc2), OBSERVED(IsIndicatorAcc3), OBSERVED(IsIndicatorAcc4), FIELD(ChangeBuyPriceType),
         OBSERVED(ChangeBuyPriceValue), OBSERVED(ChangeSalePriceValue), OBSERVED(ChangePayPriceValue),
         OBSERVED(EnoughPrice), OBSERVED(ChangeSaleValue), OBSERVED(ChangeGuide), OBSERVED(ChangePriceIcon),
         OBSERVED(IsTagCharEditBt), OBSERVED(IsTagEditBody), OBSERVED(IsTagEditSkin), OBSERVED(IsTagEditFace),
         OBSERVED(IsBuffEmpty))

void CDEditModeCharacterEquip::Init(const CDChar& CharEquip) {
    CopyPartIds(CharEquip);
    // Each item is copied, so a dye tried here doesn't recolour the item on the source character.
    // The old set is replaced after the loop, so the loop stays valid even if CharEquip is this
    // character.
    Equips copies;
    for (const auto& [slot, worn] : CharEquip.EquipItems()) copies.Set(slot, std::make_shared<CDEquipItem>(*worn));
    m_EquipItems = std::move(copies);
}

void CDEditModeCharacterEquip::SetBodyType(int32_t nCharID) {
    // Choosing the current body again keeps its parts and items.
    if (nCharID == Char_ID()) return;
    const Row<DBC_CharData> body = DBC_CharData::GetData(nCharID, true);
    if (!body) return;
    SetChar_ID(nCharID);
    SetDefaultParts(*body);
    // Items can be limited to certain bodies by ReqBodyTypeArray, so none is carried over.
    ClearEquip();
}

void CDEditModeCharacterEquip::IndicatorClose() {
    SetIsIndicatorDress(false);
    SetIsIndicatorHair(false);
    SetIsIndicatorEye(false);
    SetIsIndicatorAcc1(false);
    SetIsIndicatorAcc2(false);
    SetIsIndicatorAcc3(false);
    SetIsIndicatorAcc4(false);
}
