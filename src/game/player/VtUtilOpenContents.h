// What a new level or a new zone opens to the player, for the windows and posts that tell of it.
#pragma once

#include <vector>

#include "core/ContentInfo.h"

enum class Ref_OpenType : int32_t;

namespace VtUtil {

// Lists what a level (USERLEVEL) or a zone (ZONEOPEN) has just opened, by SortIndex. Empty when the player has another
// level by now. The condition that an item of some grade is placed can be left out.
void FindOpenContents(Ref_OpenType openType, std::vector<ContentInfo>& contents, int32_t userLevel, int32_t zoneId,
                      bool ignoreGrade);
// Adds one content unless the list has it, or the farm that yields it, or what it yields as a farm.
void AddOpenContest(Ref_OpenContentType kind, int32_t id, std::vector<ContentInfo>& contents);

}  // namespace VtUtil
