// A copy of the player's character, on which the dress room and the dye windows try things out. Also has the prices and
// flags that the dress room shows. CDEditMode owns the only instance.
#pragma once

#include "game/dress/CDChar.h"
#include "generated/enums/Ref_PriceType.h"

class CDEditModeCharacterEquip final : public CDChar {
    CLASS_TYPE(CDEditModeCharacterEquip)

public:
    // Copies a character's ids and worn items. Doesn't change the flags and prices.
    void Init(const CDChar& CharEquip);
    // Gives the character another body, with its default parts and no items. Does nothing for an unknown body.
    void SetBodyType(int32_t nCharID);
    // Hides all drop indicators.
    void IndicatorClose();

    OBSERVABLE(bool, IsEnabledRollback, false)
    OBSERVABLE(bool, IsEnabledConfirm, false)
    // Which slots hold an item.
    OBSERVABLE(bool, IsEquipDress, false)
    OBSERVABLE(bool, IsEquipHair, false)
    OBSERVABLE(bool, IsEquipEye, false)
    OBSERVABLE(bool, IsEquipAcc1, false)
    OBSERVABLE(bool, IsEquipAcc2, false)
    OBSERVABLE(bool, IsEquipAcc3, false)
    OBSERVABLE(bool, IsEquipAcc4, false)
    // Which slots show that the dragged item can be dropped there.
    OBSERVABLE(bool, IsIndicatorDress, false)
    OBSERVABLE(bool, IsIndicatorHair, false)
    OBSERVABLE(bool, IsIndicatorEye, false)
    OBSERVABLE(bool, IsIndicatorAcc1, false)
    OBSERVABLE(bool, IsIndicatorAcc2, false)
    OBSERVABLE(bool, IsIndicatorAcc3, false)
    OBSERVABLE(bool, IsIndicatorAcc4, false)

    // The price of another body or part, or of a new avatar.
    OBSERVABLE(bool, IsSale, false)
    Ref_PriceType ChangeBuyPriceType{};
    OBSERVABLE(int32_t, ChangeBuyPriceValue, 0)
    OBSERVABLE(int32_t, ChangeSalePriceValue, 0)  // the discount
    OBSERVABLE(int32_t, ChangePayPriceValue, 0)   // the price after the discount
    OBSERVABLE(bool, EnoughPrice, true)           // whether the player can pay ChangePayPriceValue
    OBSERVABLE(int32_t, ChangeSaleValue, 0)       // percent
    OBSERVABLE(Text, ChangeGuide, "")
    OBSERVABLE(Text, ChangePriceIcon, "")

    // Whether the edit button and its tabs are marked as having something new.
    OBSERVABLE(bool, IsTagCharEditBt, false)
    OBSERVABLE(bool, IsTagEditBody, false)
    OBSERVABLE(bool, IsTagEditSkin, false)
    OBSERVABLE(bool, IsTagEditFace, false)
    OBSERVABLE(bool, IsBuffEmpty, false)  // the list of buffs is empty
};
