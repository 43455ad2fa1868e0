// Notices tell a player about others' actions, such as comments and new followers, and about a guild's decisions. The
// game shows the notices in two lists: one for the timeline, and one for the guest book.
#pragma once

#include "generated/net/timeline.h"
#include "standin/game/Rules.h"

using NoticeGroup = PlayerNotice::NoticeGroup;
using NoticeType = PlayerNotice::NoticeType;

// Notifies a player of something that the requesting player has done, such as commenting on a post. While the notice is
// unread, it also covers other players who do the same to that post.
void AddNotice(RequestContext& context, const Text& playerId, NoticeGroup group, NoticeType type,
               const Text& contentId);
// Adds a notice about the master's guild to a player's list, and sends a push to the player's game.
void AddGuildNotice(RequestContext& context, const Text& playerId, Ref_PushData event, const PlayerState& master);
// Counts the group's notices that the player hasn't seen.
int32_t CountNewNotices(const RequestContext& context, NoticeGroup group);
// Returns one page of the group's notices: those from the last `days` days, and older ones that the player hasn't seen.
// Reading the first page marks all notices of the group as seen.
List<PlayerNotice> ReadNotices(RequestContext& context, NoticeGroup group, int32_t offset, int32_t limit, int32_t days);
PlayerNotice& RequireNotice(RequestContext& context, int64_t number);
