// Leads from anywhere in the interface to the window that something is done in: quests, missions and tooltips name it
// with a Ref_UiLinkType. And tells open windows when the player's items have changed.
#pragma once

#include <span>

#include "engine/base/Containers.h"

enum class eVtUIMode : int32_t;
enum class Ref_UiLinkType : int32_t;

namespace VtUtil {

// Opens the window of a link. False, and the player is told, when the object that it takes is not at home.
bool ShortCutUILink(Ref_UiLinkType link);
// After any change of the player's items.
void UpdateUIByChange();
// Whether one of some modes is open, also below others.
bool IsExistModeNow(std::span<const eVtUIMode> modes);
inline bool IsExistModeNow(std::initializer_list<eVtUIMode> modes) {
    return IsExistModeNow(std::span(modes.begin(), modes.size()));
}

}  // namespace VtUtil
