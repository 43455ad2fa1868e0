// Opens the windows that quests, missions and tooltips link to with a Ref_UiLinkType.
#pragma once

#include <cstdint>

enum class Ref_UiLinkType : int32_t;

namespace VtUtil {

// Opens the window that a link leads to. If this is impossible, tells the player why and returns false.
bool ShortCutUILink(Ref_UiLinkType link);

}  // namespace VtUtil
