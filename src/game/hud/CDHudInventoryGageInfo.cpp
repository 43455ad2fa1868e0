/*
 * Turns the shown number of used slots into a count, a percentage and a state that tells whether
 * space is short. SettingInfo does this whenever the shown number is set or moves. After a
 * SettingBegin it also refreshes the main menu's tooltip, which depends on the bag's real state.
 */
#include "game/hud/CDHudInventoryGageInfo.h"

#include "data/text/VtString.h"
#include "engine/base/Format.h"
#include "game/hud/VtUIWindowMainMenu.h"
#include "game/items/CDInventory.h"
#include "game/player/CDUser.h"
#include "generated/enums/Ref_GameString.h"
#include "net/VtNetConstants.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDHudInventoryGageInfo, CDHudValue, OBSERVED(CurrentInventorySlotCount), OBSERVED(CurrentInventorySlotPercent),
         OBSERVED(EnoughtInventoryType), OBSERVED(InventoryToolTipText))

void CDHudInventoryGageInfo::SettingBegin() {
    CDHudValue::SettingBegin();
    IsActionSubState = true;
}

void CDHudInventoryGageInfo::SettingInfo() {
    const CDUser* me = CDUser::Mine();
    const int32_t slots = me ? me->Inventory->InventorySlotCount() : 0;
    const auto used = int32_t(DisplayValue());
    SetCurrentInventorySlotCount(used);
    // Calculate in whole numbers, since 0.53f * 100 is less than 53.
    SetCurrentInventorySlotPercent(slots > 0 ? int32_t(int64_t(used) * 100 / slots) : 0);
    // With 50 slots and 48 shown as used, 2 remain and the percentage is 96. A remainder equal to
    // the limit already counts as a lack.
    RemainInventorySlotCount = slots - used;
    SetEnoughtInventoryType(RemainInventorySlotCount <= VtNetConstants::INVENTORY_LACK_REMAIN_COUNT
                                ? Type_EnoughInventory::LackInventory
                                : Type_EnoughInventory::EnoughInventory);
    if (IsActionSubState) SetInventoryTooltipSubState();
}

void CDHudInventoryGageInfo::SetInventoryTooltipSubState() {
    const CDUser* me = CDUser::Mine();
    VtUIWindowMainMenu* menu = VtUIMode::WindowMainMenu().IfShown();
    if (!me || !menu) return;
    const CDInventory& bag = *me->Inventory;
    SetInventoryToolTipText(VtString::Get(bag.RemainInventorySlotCount != 0 ? Ref_GameString::Dsc_Inven_Tooltip
                                                                            : Ref_GameString::Dsc_Inven_Tooltip_Full));
    menu->InventoryTooltipSubState(bag.EnoughtInventoryType() == Type_EnoughInventory::LackInventory);
    // Cleared only after the menu was updated. Without a player or a shown menu the flag stays
    // set, and the next SettingInfo tries again.
    IsActionSubState = false;
}

std::string CDHudInventoryGageInfo::ToString() const {
    return CDHudValue::ToString() +
           Format(" InvenCount = {0} InvenPercent = {1}", CurrentInventorySlotCount(), CurrentInventorySlotPercent());
}
