// Finds the content that a new level or zone unlocks, for the windows and timeline posts that announce it.
#pragma once

#include <vector>

#include "generated/net/feeds.h"

enum class Ref_OpenType : int32_t;

namespace VtUtil {

// Lists what the player has unlocked by reaching a level (USERLEVEL) or by opening a zone (ZONEOPEN). userLevel must be
// the player's current level. ignoreGrade skips the conditions of type HAVEITEMGRADE.
void FindOpenContents(Ref_OpenType openType, std::vector<ContentInfo>& contents, int32_t userLevel, int32_t zoneId,
                      bool ignoreGrade);
// Adds an entry to `contents`, unless the list already has it. A crop (FARM) and its product count as the same entry.
void AddOpenContest(Ref_OpenContentType kind, int32_t id, std::vector<ContentInfo>& contents);

}  // namespace VtUtil
