// Opens the windows for the links in quests, missions and tooltips.
#pragma once

#include <cstdint>

enum class Ref_UiLinkType : int32_t;

namespace VtUtil {

// Opens the window that a link leads to. If this is impossible, tells the player why and returns false.
bool ShortCutUILink(Ref_UiLinkType link);

}  // namespace VtUtil
