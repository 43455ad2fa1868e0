/*
 * Keeps a list of window callbacks with their UI modes, and calls those whose mode is open when
 * items change.
 */
#include "game/items/ItemsChanged.h"

#include "core/state/VtGameReset.h"
#include "game/items/CDInventory.h"
#include "game/player/CDUser.h"
#include "ui/window/VtUIMode.h"

static std::vector<std::pair<eVtUIMode, Callback<>>> itemListeners;
static const VtGameReset reset(VtGameReset::Application, [] { itemListeners.clear(); });

void ListenToItems(eVtUIMode mode, Callback<> onChange) {
    std::erase_if(itemListeners, [](const auto& listener) { return !listener.second; });  // forgets destroyed windows
    itemListeners.emplace_back(mode, std::move(onChange));
}

void VtUtil::UpdateUIByChange() {
    const std::vector<eVtUIMode> open = VtUIMode::Array();
    // Loops over a copy, because a callback that registers another window would change the list
    // during the loop.
    for (const auto& [mode, onChange] : std::vector(itemListeners))
        if (std::ranges::count(open, mode) > 0) onChange();
    if (CDUser* me = CDUser::Mine()) me->Inventory->UpdateSlotCountInfo();
}
