// The rewards for a dish that was eaten up, and the small slot that shows one of them.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Touch.h"
#include "generated/enums/Ref_PriceType.h"

class Label;
class Sprite;
class VtObjectHandler;
class VtUISubState;
struct DBC_ItemData;

// A reward for a dish that was eaten up: either an item or money.
struct CDFoodEmptyBonusSlot {
    // All rewards of a dish, the items first.
    static std::vector<CDFoodEmptyBonusSlot> ListOf(const DBC_ItemData& dish);

    int32_t ItemID = 0, ItemCount = 0;
    Ref_PriceType PriceType = Ref_PriceType::Max;
    int32_t PriceValue = 0;
};

class VtUIFoodEmptyBonusSlot final : public Component, public TouchReceiver {
    CLASS_TYPE(VtUIFoodEmptyBonusSlot)

public:
    void SettingSlot(const CDFoodEmptyBonusSlot& slotInfo);
    void ClearSlot();
    // Shows the reward's name while the slot is pressed.
    void OnPress(bool isPressed) override;

    // Set by the layout.
    Ref<VtUISubState> SlotSubState;
    Ref<Sprite> m_ItemIconSprite, m_ItemIconSpriteLayerA, m_ItemIconSpriteLayerB;
    Ref<Label> m_ItemCountText;
    Ref<VtObjectHandler> m_ObjectHandler;
    Ref<Sprite> m_PriceTypeIconSprite;
    Ref<Label> m_PriceValueText;

private:
    std::string ToolTipText;
};
