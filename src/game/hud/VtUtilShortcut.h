// Opens the windows that quests, missions and tooltips link to with a Ref_UiLinkType.
#pragma once

#include <cstdint>

enum class Ref_UiLinkType : int32_t;

namespace VtUtil {

// Opens a link's window. If the object that it needs is not at home, tells the player and returns false.
bool ShortCutUILink(Ref_UiLinkType link);

}  // namespace VtUtil
