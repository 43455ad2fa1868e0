/*
 * Turns taps on quick-move buttons into calls to VtGetItemMgr::OnClickQuickMove, passing the
 * button's own QuickMove. One handler takes its item from the shared CDItemInfo, the other takes a
 * list from the quest step shortcut window. Neither makes the call without an item to look for.
 */
#include "game/items/VtUIGetItemHandler.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "game/items/CDItemInfo.h"
#include "game/quest/book/VtUIWindowQuestMain.h"
#include "game/quest/book/VtUIWindowQuestStepShortcut.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Type_ShortcutType.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIGetItemHandler, Component, FIELD(QuickMove))
HANDLERS(VtUIGetItemHandler, HANDLER(OnButton_GetItemQuickMove), HANDLER(OnButton_QuestQuickMove))

void VtUIGetItemHandler::OnButton_GetItemQuickMove() {
    if (const Row<DBC_ItemData> item = CDItemInfo::Get()->CurrentItemData())
        VtGetItemMgr::OnClickQuickMove(QuickMove, item, CDItemInfo::Get()->InvenFocusItemId);
}

void VtUIGetItemHandler::OnButton_QuestQuickMove() {
    if (VtUIWindowQuestMain* book = VtUIMode::WindowQuestMain().IfShown()) book->OutQuestNpc();
    const VtUIWindowQuestStepShortcut* shortcut = VtUIMode::WindowQuestStepShortcut().IfShown();
    if (!shortcut || shortcut->itemIdlist.empty()) return;
    // Only an upgrade shortcut passes its whole list. For the other types, a list of 5, 7 and 9
    // becomes just 5, which needs the check for an empty list above.
    const bool takesAll = shortcut->GetShortCutType() == Type_ShortcutType::UPGRADESHORTCUT;
    VtGetItemMgr::OnClickQuickMove(QuickMove, takesAll ? shortcut->itemIdlist : List<int32_t>{shortcut->itemIdlist[0]},
                                   shortcut->quickMoves.InvenFocusItemId);
}
