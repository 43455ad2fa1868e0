/*
 * Keeps each player's notices in a NoticeRecord, which holds both groups in one list. AddNotice
 * and AddGuildNotice fill in a notice and hand it to Keep, which merges it with an unread one or
 * appends it, and drops the oldest when the list is full. A notice counts as new until its group's
 * read time passes it, so reading a page changes what CountNewNotices returns and what Keep can
 * still merge.
 */
#include "standin/game/people/Notices.h"

#include "generated/enums/Ref_PushData.h"
#include "generated/net/guild.h"
#include "generated/net/player.h"
#include "generated/net/timeline.h"
#include "standin/game/Checks.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/Posts.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/StandInGameServer.h"

namespace {

// Belongs to the player who receives the notices, not to the one who causes them.
struct NoticeRecord {
    List<PlayerNotice> notices;        // the oldest first
    Dict<int64_t, List<Text>> people;  // maps a notice's number to the players who caused the notice
    // Only ever goes up, so the number of a removed notice is not used again.
    int64_t lastNumber = 0;
    int64_t timelineReadAt = 0, guestBookReadAt = 0;
    RECORD_TYPE(NoticeRecord)
};

}  // namespace
DESCRIBE(NoticeRecord, void, FIELD(notices), FIELD(people), FIELD(lastNumber), FIELD(timelineReadAt),
         FIELD(guestBookReadAt))

namespace {

// Applies to both groups together.
constexpr size_t mostNotices = 200;
constexpr int64_t day = 86'400'000;

// Returns a reference, so that ReadNotices can also set the time through it.
int64_t& ReadAt(NoticeRecord& record, NoticeGroup group) {
    return group == NoticeGroup::TIMELINE ? record.timelineReadAt : record.guestBookReadAt;
}

// A notice from the very millisecond of reading counts as seen.
bool IsNew(const PlayerNotice& notice, int64_t readAt) {
    return notice.noticeState == PlayerNotice::NoticeState::NEW && notice.modTime > readAt;
}

// The order of the checks matters: a new follower has a push of its own in either group, while
// everything else in the guest book counts as a reply. Only timeline notices reach the last three
// lines.
Ref_PushData GetPushKind(NoticeGroup group, NoticeType type) {
    if (type == NoticeType::ADD_FOLLOWER) return Ref_PushData::GUESTBOOK_FOLLOWER_NOTICE;
    if (group == NoticeGroup::GUEST_BOOK) return Ref_PushData::GUESTBOOK_REPLY_NOTICE;
    if (type == NoticeType::LOVE_ARTICLE) return Ref_PushData::TIMELINE_LIKE_NOTICE;
    if (type == NoticeType::LOVE_COMMENT) return Ref_PushData::TIMELINE_REPLYLIKE_NOTICE;
    return Ref_PushData::TIMELINE_REPLY_NOTICE;
}

// Whatever event has no case of its own is shown as a new request to join, so a new kind of guild
// event needs a case here.
NoticeType GetGuildType(Ref_PushData event) {
    using enum Ref_PushData;
    switch (event) {
        case REFUSE_GUILD_NOTICE:
            return NoticeType::GUILD_REJECT_JOIN;
        case ACCEPT_GUILD_NOTICE:
            return NoticeType::GUILD_ALLOW_JOIN;
        case EXCEPT_GUILD_NOTICE:
            return NoticeType::GUILD_KICKOUT;
        case GUILD_LEVELUP_NOTICE:
            return NoticeType::GUILD_LEVEL_UP;
        case TRANSFER_GUILDMASTER_NOTICE:
            return NoticeType::GUILD_TRANSFER_MASTER;
        default:
            return NoticeType::GUILD_NEW_REQUEST_JOIN;
    }
}

// Whether a notice belongs in the group's list. Leaves out notices about players who block the requesting player, or
// whom the requesting player blocks.
bool IsListed(const RequestContext& context, const PlayerNotice& notice, NoticeGroup group) {
    return notice.noticeGroup == group && !IsBlocked(context, notice.noticePlayerId);
}

// Stores a notice for a player. If there is an unread notice of the same type about the same post, merges the two and
// returns false. Notices about new followers and notices from guilds stay separate.
bool Keep(RequestContext& context, const Text& playerId, PlayerNotice notice) {
    PlayerState& player = context.players.Get(playerId);
    NoticeRecord& record = player.Own<NoticeRecord>();
    const Text& who = notice.noticePlayerId;
    // Guild notices name no player and are never merged. A follower notice merges only with an
    // unread one from the same player, so following twice doesn't fill the list.
    const auto same = std::ranges::find_if(record.notices, [&](const PlayerNotice& before) {
        if (who.empty() || (notice.noticeType == NoticeType::ADD_FOLLOWER && before.noticePlayerId != who))
            return false;
        return before.noticeGroup == notice.noticeGroup && before.noticeType == notice.noticeType &&
               before.contentId == notice.contentId && IsNew(before, ReadAt(record, notice.noticeGroup));
    });
    const bool isFirst = same == record.notices.end();
    // The latest player comes first, followed by the earlier ones without repeats. If A and then B
    // like a post, the list is B, A and combinedCount is 1. If B likes it again, both stay the
    // same.
    List<Text> people{who};
    if (!isFirst) {
        if (const List<Text>* before = record.people.Find(same->noticeSeq))
            std::ranges::copy_if(*before, std::back_inserter(people), [&](const Text& other) { return other != who; });
        notice.combinedCount = int32_t(people.size()) - 1;  // how many others have done the same
        // The old number is needed to remove the people, so this must come before the notice
        // itself is erased.
        record.people.Remove(same->noticeSeq);
        record.notices.erase(same);
    }
    // A merged notice also gets a new number and goes to the end, which keeps the list sorted by
    // time.
    notice.noticeSeq = ++record.lastNumber;
    record.people.Set(notice.noticeSeq, std::move(people));
    notice.playerId = playerId;
    notice.modTime = context.now.ToUnixMilliseconds();
    record.notices.push_back(std::move(notice));
    // Removing one is enough, because each call adds at most one. The people go with their notice,
    // or their entry would stay behind for good.
    if (record.notices.size() > mostNotices) {
        record.people.Remove(record.notices.front().noticeSeq);
        record.notices.erase(record.notices.begin());
    }
    context.players.MarkChanged(player);
    return isFirst;
}

}  // namespace

// Nobody is told of their own actions, made-up players get no notices, and players hear nothing
// from those they block. A push is sent only if Keep didn't merge the notice, so ten likes of one
// post cause a single push until the player reads the list.
void AddNotice(RequestContext& context, const Text& playerId, NoticeGroup group, NoticeType type,
               const Text& contentId) {
    const Text& me = context.player.playerId;
    if (playerId == me || IsMadeUp(playerId) || Blocks(context, playerId, me)) return;
    BriefPlayer who;
    Sign(context, who, me);
    PlayerNotice notice;
    notice.noticeGroup = group;
    notice.noticeType = type;
    notice.contentId = contentId;
    notice.noticePlayerId = me;
    notice.noticePlayerNickname = who.nickname;
    notice.noticePlayerLevel = who.level;
    notice.noticeProfileUrl = who.profileUrl;
    if (Keep(context, playerId, std::move(notice))) context.PushOnline(playerId, GetPushKind(group, type));
}

// Leaves noticePlayerId empty, and two things depend on that: Keep doesn't merge the notice, and
// ReadNotices doesn't replace the guild's name, level and mark with a player's.
void AddGuildNotice(RequestContext& context, const Text& playerId, Ref_PushData event, const PlayerState& master) {
    context.PushOnline(playerId, event);
    if (IsMadeUp(playerId)) return;
    const GuildProfile guild = DescribeGuild(context, master);
    PlayerNotice notice;
    notice.noticeGroup = NoticeGroup::GUEST_BOOK;
    notice.noticeType = GetGuildType(event);
    notice.contentId = guild.id;
    notice.noticePlayerNickname = guild.name;
    notice.noticePlayerLevel = guild.level;
    notice.noticeProfileUrl = guild.markUrl;
    Keep(context, playerId, std::move(notice));
}

// Deleted notices need no check of their own here, because IsNew accepts only the state NEW.
int32_t CountNewNotices(const RequestContext& context, NoticeGroup group) {
    NoticeRecord& record = context.player.Own<NoticeRecord>();
    return int32_t(std::ranges::count_if(record.notices, [&](const PlayerNotice& notice) {
        return IsListed(context, notice, group) && IsNew(notice, ReadAt(record, group));
    }));
}

List<PlayerNotice> ReadNotices(RequestContext& context, NoticeGroup group, int32_t offset, int32_t limit,
                               int32_t days) {
    NoticeRecord& record = context.player.Own<NoticeRecord>();
    const int64_t now = context.now.ToUnixMilliseconds();
    // Lists the numbers of the notices to show, the newest first. With 7 days, notices up to
    // 604,800,000 milliseconds old are included, and older ones only while they are new.
    const auto list = [&] {
        Posts::Ids numbers;
        for (const PlayerNotice& notice : std::views::reverse(record.notices))
            if (IsListed(context, notice, group) && notice.noticeState != PlayerNotice::NoticeState::DELETED &&
                (notice.modTime >= now - days * day || IsNew(notice, ReadAt(record, group))))
                numbers.push_back(std::to_string(notice.noticeSeq));
        return numbers;
    };
    List<PlayerNotice> page = List<PlayerNotice>::Empty();
    // The group is part of the name, which keeps the pages of the two lists apart.
    const std::string name = "notices " + std::to_string(int(group));
    for (const Text& number : context.server.posts.TurnTo(context.player.playerId, name, offset, limit, list)) {
        const auto notice = std::ranges::find(record.notices, std::stoll(number), &PlayerNotice::noticeSeq);
        // The notice may be gone, since Keep removes merged and surplus ones.
        if (notice == record.notices.end()) continue;
        // Works on a copy, so the stored notice keeps the name and picture from the time of the
        // event.
        PlayerNotice& shown = page.emplace_back(*notice);
        // Updates the name, level and picture of the player who caused the notice. The notice keeps the old ones if it
        // comes from a guild, or if the player has deleted their account.
        const std::optional<UserProfile> who = FindProfile(context, shown.noticePlayerId);
        if (!who) continue;
        shown.noticePlayerNickname = who->nickname;
        shown.noticePlayerLevel = who->level;
        shown.noticeProfileUrl = who->profileUrl;
    }
    // Must come after the page has been put together. Otherwise, old notices that the player
    // hasn't seen would no longer count as new and would be missing from the page.
    if (offset == 0) ReadAt(record, group) = now;
    return page;
}

// Searches only the requesting player's own notices, so a number from somebody else's list isn't
// looked up there. The result refers to the stored notice, so changes to it last; use it before
// another notice is added, as Keep may move or erase entries.
PlayerNotice& RequireNotice(RequestContext& context, int64_t number) {
    List<PlayerNotice>& notices = context.player.Own<NoticeRecord>().notices;
    const auto notice = std::ranges::find(notices, number, &PlayerNotice::noticeSeq);
    RefuseUnless(notice != notices.end(), Ref_CmdResult::NIMBO_NOTEXISTDATA);
    return *notice;
}
