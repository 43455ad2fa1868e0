// Tells the windows that show what the player owns of changes. A window registers itself when it is made:
//
//     ListenToItems(eVtUIMode::Upgrade_Ready, {this, &VtUIWindowItemUpgrade::UpdateUIByItemChange});
//
// It is called while its mode is on the stack, also under another window.
#pragma once

#include "engine/scene/Callback.h"

enum class eVtUIMode : int32_t;

void ListenToItems(eVtUIMode mode, Callback<> onChange);

namespace VtUtil {

// Makes the calls. For whoever has changed the player's items.
void UpdateUIByChange();

}  // namespace VtUtil
