// Notices tell a player about others' actions, such as comments and new followers, and about a guild's decisions. The
// game shows the notices in two lists: one for the timeline, and one for the guest book.
#pragma once

#include "generated/net/timeline.h"
#include "standin/game/Rules.h"

using NoticeGroup = PlayerNotice::NoticeGroup;
using NoticeType = PlayerNotice::NoticeType;

// Tells a player that the requesting player has done something that concerns them. The same thing done by several
// players becomes one notice.
void AddNotice(RequestContext& context, const Text& playerId, NoticeGroup group, NoticeType type,
               const Text& contentId);
// Tells a player what a guild has decided about them, or the guild's news. Also sends the player's game a push at once.
void AddGuildNotice(RequestContext& context, const Text& playerId, Ref_PushData event, const PlayerState& master);
// Notices since the player last looked at the group's list.
int32_t CountNewNotices(const RequestContext& context, NoticeGroup group);
// A page of the notices from the last `days` days, and of older ones that the player hasn't seen. Reading the first
// page marks all notices of the group as seen.
List<PlayerNotice> ReadNotices(RequestContext& context, NoticeGroup group, int32_t offset, int32_t limit, int32_t days);
PlayerNotice& RequireNotice(RequestContext& context, int64_t number);
