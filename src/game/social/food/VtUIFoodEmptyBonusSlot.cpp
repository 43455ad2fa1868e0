/*
 * Turns the reward columns of a dish's data into a list, and draws one reward of that list in a
 * slot. ListOf makes entries that carry either an item or a currency, and SettingSlot chooses the
 * way of drawing by looking at the item's id. It clears the slot first, so nothing of an earlier
 * reward remains. The name of the drawn reward is kept in ToolTipText, which OnPress reads later;
 * while it is empty, pressing opens nothing.
 */
#include "game/social/food/VtUIFoodEmptyBonusSlot.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UIWidget.h"
#include "game/characters/VtObjectHandler.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PriceType.h"
#include "generated/enums/eVtUISubState.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilItemDisplay.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/VtUIWindow.h"

DESCRIBE(VtUIFoodEmptyBonusSlot, Component, FIELD(SlotSubState), FIELD(m_ItemIconSprite), FIELD(m_ItemIconSpriteLayerA),
         FIELD(m_ItemIconSpriteLayerB), FIELD(m_ItemCountText), FIELD(m_ObjectHandler), FIELD(m_PriceTypeIconSprite),
         FIELD(m_PriceValueText))

std::vector<CDFoodEmptyBonusSlot> CDFoodEmptyBonusSlot::ListOf(const DBC_ItemData& dish) {
    std::vector<CDFoodEmptyBonusSlot> rewards;
    if (!dish.Eatable || dish.EatableCnt <= 0) return rewards;
    // The ids and the counts are matched by position, and entries without a partner are dropped:
    // three ids with two counts give two rewards. The currencies below are treated alike.
    for (size_t i = 0; i < std::min(dish.EFBonusItemIdArray.size(), dish.EFBounsCntArray.size()); ++i)
        rewards.push_back({.ItemID = dish.EFBonusItemIdArray[i], .ItemCount = dish.EFBounsCntArray[i]});
    const auto& currencies = dish.EFBonusRewPriceTypeListArray;
    for (size_t i = 0; i < std::min(currencies.size(), dish.EFBonusRewPriceValueListArray.size()); ++i)
        rewards.push_back({.PriceType = currencies[i], .PriceValue = dish.EFBonusRewPriceValueListArray[i]});
    return rewards;
}

void VtUIFoodEmptyBonusSlot::SettingSlot(const CDFoodEmptyBonusSlot& slotInfo) {
    ClearSlot();
    // A money reward keeps the default id 0 and so goes to the other branch. If the id or the
    // currency has no row, the slot stays empty.
    if (slotInfo.ItemID >= 1) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(slotInfo.ItemID, true);
        if (!item) return;
        if (SlotSubState) SlotSubState->SetState(eVtUISubState::Slot_Item);
        VtUtil::SetKit2dSprite(m_ObjectHandler.Get(), item, m_ItemIconSprite.Get());
        VtUtil::SetIconSkinColorBGLayer(item, m_ItemIconSpriteLayerA.Get(), m_ItemIconSpriteLayerB.Get());
        VtUtil::SetLabelText(m_ItemCountText.Get(), std::to_string(slotInfo.ItemCount));
        ToolTipText = item->GetName();
    } else if (const Row<DBC_PriceType> currency = DBC_PriceType::GetData(slotInfo.PriceType, true)) {
        if (SlotSubState) SlotSubState->SetState(eVtUISubState::Slot_Price);
        VtUtil::SetActive(m_ItemIconSprite.Get(), true);
        // The two layers are used only by items, and an earlier one may have left them switched
        // on.
        VtUtil::SetActive(m_ItemIconSpriteLayerA.Get(), false);
        VtUtil::SetActive(m_ItemIconSpriteLayerB.Get(), false);
        VtUtil::SetAtlasSprite(m_ItemIconSprite.Get(), currency->AtlasType, currency->LargeIcon);
        VtUtil::SetAtlasSprite(m_PriceTypeIconSprite.Get(), currency->AtlasType, currency->SmallIcon);
        VtUtil::SetLabelText(m_PriceValueText.Get(), std::to_string(slotInfo.PriceValue));
        ToolTipText = currency->GetName();
    }
}

void VtUIFoodEmptyBonusSlot::ClearSlot() {
    if (SlotSubState) SlotSubState->SetState(eVtUISubState::Slot_Empty);
    // An item may have been drawn through the object handler, so its object has to go before the
    // slot is used again.
    if (m_ObjectHandler) m_ObjectHandler->DespawnObject();
    ToolTipText.clear();
}

void VtUIFoodEmptyBonusSlot::OnPress(bool isPressed) {
    if (!isPressed) return VtUIWindow::CloseWindow(VtUIMode::WindowTooltipString().IfShown());
    if (VtUIWindowTooltipString* tooltip = ToolTipText.empty() ? nullptr : VtUIMode::WindowTooltipString().Get())
        tooltip->ShowTooltip(ToolTipText, GetNode(), Pivot::Top, true, false);
}
