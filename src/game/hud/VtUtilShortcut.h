// Opens the windows that quests, missions and tooltips link to with a Ref_UiLinkType.
#pragma once

#include <cstdint>

enum class Ref_UiLinkType : int32_t;

namespace VtUtil {

// Opens a link's window. If it can't be opened here, or needs an object that is missing, says so and returns false.
bool ShortCutUILink(Ref_UiLinkType link);

}  // namespace VtUtil
