/*
 * Adapts the common inventory window to the guild's stock. GetInventory names the source, and
 * GetTabStacks filters what the base class has gathered for a tab. The refresh button only sends a
 * request through CDGuild; the window is redrawn later, by ResponseRefreshItemList.
 */
#include "game/guild/hall/VtUIWindowGuildInventory.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "game/guild/office/CDGuild.h"
#include "game/items/CDInventory.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_UiLinkType.h"

DESCRIBE_EMPTY(VtUIWindowGuildInventory, VtUIWindowInventoryBase)
HANDLERS(VtUIWindowGuildInventory, HANDLER(OnButton_Refresh))

VtUIWindowGuildInventory::VtUIWindowGuildInventory()
    : VtUIWindowInventoryBase(eVtUIMode::Guild_Inventory, Type_InvenTapType::PLACETAP) {}

CDInventory* VtUIWindowGuildInventory::GetInventory() const { return CDGuild::Get()->guildInventory.get(); }

VtUIWindowInventoryBase::Stacks VtUIWindowGuildInventory::GetTabStacks() const {
    Stacks stacks = VtUIWindowInventoryBase::GetTabStacks();
    std::erase_if(stacks, [](const auto& stack) {
        // A stack whose item has no data row stays in the list, since there is no link type to
        // test.
        const Row<DBC_ItemData> item = stack->ItemData();
        return item && item->UiLinkType == Ref_UiLinkType::GREENHOUSE;
    });
    return stacks;
}

void VtUIWindowGuildInventory::OnButton_Refresh() {
    CDGuild::Get()->RequestItemList(CDGuild::RequestItemListCommand::Inventory);
}
