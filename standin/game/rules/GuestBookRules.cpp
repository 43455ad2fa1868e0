// Guest books. Guests write openly or for the host alone. The host may give each entry one answer, pin a notice, and
// remove entries. The server itself fills in who has written an entry or an answer, whatever the game has sent.
#include "core/settings/VtServerConstants.h"
#include "generated/enums/Ref_PushData.h"
#include "generated/net/onlinepush.h"
#include "generated/net/player.h"
#include "generated/net/timeline.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/people/Chatter.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/Notices.h"
#include "standin/game/people/Posts.h"
#include "standin/game/people/UnreadPosts.h"
#include "standin/game/player/DressRoom.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/StandInGameServer.h"

namespace {

using Preference = ReadingHistory::PreferenceType;

constexpr size_t longestEntry = 4000;  // bytes of an entry's JSON, which also describes the writer's avatar
constexpr size_t mostRecent = 3;       // how many writers of new entries appear as guests in the host's home

// Returns the id of the guest book's host. The ids of all entries begin with the host's id and a slash.
Text HostOf(const Text& guestBookId) { return guestBookId.substr(0, guestBookId.find('/')); }

bool MayRead(const RequestContext& context, const Post& entry) {
    const Text& me = context.player.playerId;
    return entry.kind != int32_t(GuestBook::Type::PRIVATE) || entry.writerId == me || HostOf(entry.id) == me;
}

constexpr PostPolicy policy{.mayRead = MayRead,
                            .noPost = Ref_CmdResult::GUESTBOOK_NOT_FOUND,
                            .noComment = Ref_CmdResult::GUESTBOOK_NOT_FOUND,
                            .notTheWriter = Ref_CmdResult::NIMBO_INVALIDPARAMETER,
                            .mostPosts = 1000,
                            .mostComments = 1};

// Opens a host's guest book. If the host blocks the player, or the player blocks the host, the reply says that the host
// has deleted their account.
Wall BookOf(RequestContext& context, const Text& hostId) {
    RefuseUnless(FindProfile(context, hostId) && !IsBlocked(context, hostId), Ref_CmdResult::LEAVED_PLAYER);
    return Wall(context, "guestbook " + hostId, policy);
}

Wall BookWith(RequestContext& context, const Text& guestBookId) { return BookOf(context, HostOf(guestBookId)); }

Wall OwnBookWith(RequestContext& context, const Text& guestBookId) {
    Require(HostOf(guestBookId) == context.player.playerId);
    return BookWith(context, guestBookId);
}

bool IsNotice(const Post& entry) { return entry.kind == int32_t(GuestBook::Type::NOTICE); }

// Makes the JSON of an entry or an answer. Only the words and the avatar's look are taken from the game's JSON.
std::string SignEntry(RequestContext& context, const Text& json, int32_t longest) {
    Require(json.size() <= longestEntry);
    const std::optional<GuestBookJson> sent = JsonMapper::ToObject<GuestBookJson>(json);
    Require(sent.has_value());
    RequireWords(sent->content, longest);
    const UserInfo& info = InfoOf(context);
    GameFeed_Avatar look = DescribeLook(info);
    try {
        if (!sent->avatarJson.empty()) look = JsonMapper::ToObject<GameFeed_Avatar>(sent->avatarJson).value_or(look);
    } catch (const JsonException&) {
    }
    GuestBookJson entry;
    entry.userId = context.player.playerId;
    entry.nickName = info.profile->nickname;
    entry.level = info.profile->level;
    entry.profileUrl = info.profile->profileUrl;
    entry.avatarJson = JsonMapper::ToJson(look);
    entry.content = sent->content;
    return JsonMapper::ToJson(entry);
}

GuestBook Describe(RequestContext& context, const Post& post) {
    GuestBook entry;
    Sign(context, entry, post.writerId);
    entry.guestBookId = post.id;
    entry.hostId = HostOf(post.id);
    entry.guestId = post.writerId;
    entry.type = GuestBook::Type(post.kind);
    entry.content = post.content;
    entry.regTime = post.regTime;
    entry.modTime = post.modTime;
    if (!post.comments.empty()) {
        entry.comment = post.comments.back().content;
        entry.commentTime = post.comments.back().modTime;
    }
    return entry;
}

GetGuestBooksRes GetGuestBooks(RequestContext& context, const GetGuestBooksReq& req) {
    Wall book = BookOf(context, req.hostId);
    GetGuestBooksRes res;
    res.guestBooks = book.ReadPage("guestbook " + req.hostId, req.offset, req.limit, Describe, std::not_fn(IsNotice));
    if (req.offset == 0 && req.hostId == context.player.playerId) book.NoteReading();
    return res;
}

GetGuestNoticeRes GetGuestNotice(RequestContext& context, const GetGuestNoticeReq& req) {
    const Wall book = BookOf(context, req.hostId);
    GetGuestNoticeRes res;
    for (const Text& id : book.ListIds(IsNotice)) res.guestBook = Describe(context, book.Get(id));
    return res;
}

GetGuestBookRes GetGuestBook(RequestContext& context, const GetGuestBookReq& req) {
    GetGuestBookRes res;
    if (const Post* entry = BookWith(context, req.guestBookId).Find(req.guestBookId))
        res.guestBook = Describe(context, *entry);
    return res;
}

// Guests write entries for everybody or for the host alone. The host may pin a notice, which replaces the previous one.
WriteGuestBookRes WriteGuestBook(RequestContext& context, const WriteGuestBookReq& req) {
    const std::optional<int64_t> type = TypeOf<GuestBook::Type>().ValueOf(req.type);
    const bool isHost = req.hostId == context.player.playerId;
    Require(type &&
            (*type == int64_t(GuestBook::Type::GENERAL) || (*type == int64_t(GuestBook::Type::NOTICE)) == isHost));
    Wall book = BookOf(context, req.hostId);
    const std::string content = SignEntry(context, req.content, VtServerConstants::Get().GUESTBOOK_BODY_TEXT_MAX());
    WriteGuestBookRes res;
    if (const Post* before = book.FindRepeated(content); before && before->kind == *type) {
        res.guestBook = Describe(context, *before);
        return res;
    }
    if (*type == int64_t(GuestBook::Type::NOTICE))
        for (const Text& id : book.ListIds(IsNotice)) book.Remove(id);
    Post& entry = book.Write(content, req.hostId + "/");
    entry.kind = int32_t(*type);
    res.guestBook = Describe(context, entry);
    Note(context, Ref_StepType::WRITE_GUESTBOOK);
    if (isHost) return res;
    VtOnlinePush_Guestbook push;
    push.nickname = res.guestBook->nickname;
    push.guestBook = res.guestBook;
    context.PushOnline(req.hostId, Ref_PushData::GUESTBOOK_NEW_PUSH_NOTICE, push);
    AwaitReply(context, req.hostId, entry.id);
    return res;
}

// Changes an entry. If somebody has removed it meanwhile, the reply says so, and the game reads the book again.
template <class RES>
RES ChangeEntry(RequestContext& context, Wall book, const Text& guestBookId, const std::function<void(Post&)>& change) {
    RES res;
    if (book.Find(guestBookId)) {
        Post& entry = book.Edit(guestBookId);
        change(entry);
        res.guestBook = Describe(context, entry);
    } else {
        res.errCode = int32_t(Ref_CmdResult::GUESTBOOK_NOT_FOUND);
    }
    return res;
}

ModifyGuestBookRes ModifyGuestBook(RequestContext& context, const ModifyGuestBookReq& req) {
    const std::string content = SignEntry(context, req.content, VtServerConstants::Get().GUESTBOOK_BODY_TEXT_MAX());
    return ChangeEntry<ModifyGuestBookRes>(context, BookWith(context, req.guestBookId), req.guestBookId,
                                           [&](Post& entry) {
                                               Require(entry.writerId == context.player.playerId);
                                               entry.content = content;
                                               entry.modTime = context.now.ToUnixMilliseconds();
                                           });
}

// Stores the host's answer to an entry. It replaces an earlier answer.
template <class RES>
RES Answer(RequestContext& context, const Text& guestBookId, const Text& json) {
    const std::string content = SignEntry(context, json, VtServerConstants::Get().GUESTBOOK_BODY_TEXT_MAX());
    Wall book = OwnBookWith(context, guestBookId);
    return ChangeEntry<RES>(context, book, guestBookId, [&](Post& entry) {
        const bool isNew = entry.comments.empty();
        book.WriteComment(guestBookId, content);
        if (isNew) AddNotice(context, entry.writerId, NoticeGroup::GUEST_BOOK, NoticeType::COMMENT, guestBookId);
    });
}

WriteGuestBookCommentRes WriteGuestBookComment(RequestContext& context, const WriteGuestBookCommentReq& req) {
    return Answer<WriteGuestBookCommentRes>(context, req.guestBookId, req.comment);
}

ModifyGuestBookCommentRes ModifyGuestBookComment(RequestContext& context, const ModifyGuestBookCommentReq& req) {
    return Answer<ModifyGuestBookCommentRes>(context, req.guestBookId, req.comment);
}

RemoveGuestBookCommentRes RemoveGuestBookComment(RequestContext& context, const RemoveGuestBookCommentReq& req) {
    OwnBookWith(context, req.guestBookId).Edit(req.guestBookId).comments.clear();
    return {};
}

RemoveGuestBookRes RemoveGuestBook(RequestContext& context, const RemoveGuestBookReq& req) {
    Wall book = BookWith(context, req.guestBookId);
    if (HostOf(req.guestBookId) != context.player.playerId) book.EditOwn(req.guestBookId);
    book.Remove(req.guestBookId);
    return {};
}

// Removes the given entry and all older ones, except the notice. Newer entries stay, since the host may not have read
// them yet.
RemoveAllGuestBookRes RemoveAllGuestBook(RequestContext& context, const RemoveAllGuestBookReq& req) {
    Wall book = OwnBookWith(context, req.guestBookId);
    book.Get(req.guestBookId);
    const Posts::Ids entries = book.ListIds(std::not_fn(IsNotice));
    for (auto entry = std::ranges::find(entries, req.guestBookId); entry != entries.end(); ++entry) book.Remove(*entry);
    return {};
}

Res_Nimbo ReportGuestBook(RequestContext& context, const ReportGuestBookReq& req) {
    Mark(context, BookWith(context, req.guestBookId).Edit(req.guestBookId), Preference::REPORT);
    return {};
}

Res_Nimbo DiscardGuestBook(RequestContext& context, const DiscardGuestBookReq& req) {
    Mark(context, BookWith(context, req.guestBookId).Edit(req.guestBookId), Preference::DISCARD);
    return {};
}

GetUnreadCountRes GetUnreadCount(RequestContext& context, const GetUnreadCountReq&) {
    GetUnreadCountRes res;
    res.count = CountNewEntries(context);
    return res;
}

GetGuestBookPlayerNoticeCountRes GetNoticeCount(RequestContext& context, const GetGuestBookPlayerNoticeCountReq&) {
    GetGuestBookPlayerNoticeCountRes res;
    res.playerNoticeCount = CountNewNotices(context, NoticeGroup::GUEST_BOOK);
    return res;
}

GetGuestBookPlayerNoticesRes GetNotices(RequestContext& context, const GetGuestBookPlayerNoticesReq& req) {
    GetGuestBookPlayerNoticesRes res;
    res.playerNotices = ReadNotices(context, NoticeGroup::GUEST_BOOK, req.offset, req.limit, req.beforeDays);
    return res;
}

const Rules rules{
    GetGuestBooks,         GetGuestNotice,         GetGuestBook,           WriteGuestBook,  ModifyGuestBook,
    WriteGuestBookComment, ModifyGuestBookComment, RemoveGuestBookComment, RemoveGuestBook, RemoveAllGuestBook,
    ReportGuestBook,       DiscardGuestBook,       GetUnreadCount,         GetNoticeCount,  GetNotices};

Wall OwnBook(RequestContext& context) { return Wall(context, "guestbook " + context.player.playerId, policy); }

}  // namespace

int32_t CountNewEntries(RequestContext& context) { return int32_t(OwnBook(context).ListNewIds().size()); }

List<GuestBook> ListRecentEntries(RequestContext& context) {
    List<GuestBook> entries = List<GuestBook>::Empty();
    const Wall book = OwnBook(context);
    for (const Text& id : book.ListNewIds() | std::views::take(mostRecent))
        entries.insert(entries.begin(), Describe(context, book.Get(id)));
    return entries;
}
