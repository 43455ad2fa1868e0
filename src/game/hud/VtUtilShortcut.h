// Opens the windows that quests, missions and tooltips link to with a Ref_UiLinkType, and notifies open windows when
// the player's items change.
#pragma once

#include <span>

#include "engine/base/Containers.h"

enum class eVtUIMode : int32_t;
enum class Ref_UiLinkType : int32_t;

namespace VtUtil {

// Opens a link's window. If the object that it needs is not at home, tells the player and returns false.
bool ShortCutUILink(Ref_UiLinkType link);
// Call after any change of the player's items.
void UpdateUIByChange();
// Whether any of these modes is on the stack.
bool IsExistModeNow(std::span<const eVtUIMode> modes);
inline bool IsExistModeNow(std::initializer_list<eVtUIMode> modes) {
    return IsExistModeNow(std::span(modes.begin(), modes.size()));
}
// Whether a popup is open: a question, a result, or a new level. One that closes no longer counts.
bool IsPopupShown();
// Closes every window that the mode doesn't begin with, such as a popup that lies over its own.
void CloseAllBut(eVtUIMode mode);

}  // namespace VtUtil
