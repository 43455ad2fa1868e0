// Finds the content that a new level or zone unlocks, for the windows and posts that announce it.
#pragma once

#include <vector>

#include "generated/net/feeds.h"

enum class Ref_OpenType : int32_t;

namespace VtUtil {

// Lists what a level (USERLEVEL) or a zone (ZONEOPEN) has just unlocked, sorted by SortIndex. Empty for any level
// but the player's current one. ignoreGrade skips the condition that an item of some grade is placed.
void FindOpenContents(Ref_OpenType openType, std::vector<ContentInfo>& contents, int32_t userLevel, int32_t zoneId,
                      bool ignoreGrade);
// Adds a content unless the list has it already. A farm and what it yields count as the same content.
void AddOpenContest(Ref_OpenContentType kind, int32_t id, std::vector<ContentInfo>& contents);

}  // namespace VtUtil
