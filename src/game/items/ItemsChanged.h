// Notifies windows when the player's items change. A window registers itself when it is made:
//
//     ListenToItems(eVtUIMode::Upgrade_Ready, {this, &VtUIWindowItemUpgrade::UpdateUIByItemChange});
//
// The callback is called only while the given UI mode is open. Other modes may be open above this mode.
#pragma once

#include "engine/scene/Callback.h"

enum class eVtUIMode : int32_t;

void ListenToItems(eVtUIMode mode, Callback<> onChange);

namespace VtUtil {

// Notifies the registered windows, then recounts the bag's slots. Call it after changing the player's items.
void UpdateUIByChange();

}  // namespace VtUtil
