#include "standin/game/people/Chatter.h"

#include <random>

#include "generated/data/DBC_FriendScript.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Type_FriendScriptType.h"
#include "generated/net/guild.h"
#include "generated/net/social.h"
#include "generated/net/timeline.h"
#include "standin/game/Checks.h"
#include "standin/game/Day.h"
#include "standin/game/people/Boasts.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/Posts.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/StandInGameServer.h"

namespace {

constexpr int64_t minute = 60'000, day = 1440 * minute;
constexpr int64_t daysBefore = 5;  // for which there are posts when somebody first plays
constexpr size_t postsPerDay = 4;

// A generator for each occasion, so that the game's own random numbers stay undisturbed.
std::mt19937 DiceFor(const Visit& visit, const Text& occasion) {
    return std::mt19937(uint32_t(std::hash<std::string_view>()(occasion) + size_t(visit.now.ToUnixMilliseconds())));
}

Text DrawWords(Type_FriendScriptType type, std::mt19937& dice) {
    const std::vector<Row<DBC_FriendScript>> rows = ListWords(type);
    return rows.empty() ? Text() : rows[dice() % rows.size()]->GetFsDesc();
}

// An entry for a guest book, or an answer to one. The server adds who has written it.
std::string WriteEntry(Type_FriendScriptType type, std::mt19937& dice) {
    Value entry;
    entry["content"] = std::string(DrawWords(type, dice));
    return JsonMapper::ToJson(entry);
}

void PlanBoast(Visit& visit, const Text& writerId, size_t turn, Date time) {
    const std::vector<Row<DBC_FriendScript>> rows = ListWords(Type_FriendScriptType::FSBOAST);
    WriteGameFeedArticleReq post = MakeBoast(visit, writerId, turn);
    if (turn % 2 == 0 && !rows.empty()) post.content = rows[turn / 2 % rows.size()]->GetFsDesc();
    visit.server.ActAt(time, writerId, post);
}

void PlanWords(Visit& visit, const Text& writerId, size_t turn, Date time) {
    const std::vector<Row<DBC_FriendScript>> rows = ListWords(Type_FriendScriptType::FSPOST);
    WriteUserArticleReq post;
    post.content = rows[turn % rows.size()]->GetFsDesc();
    visit.server.ActAt(time, writerId, post);
}

// Spreads the day's posts: plain words and boasts in turn.
void PlanDay(Visit& visit, int64_t morning) {
    const std::vector<Text> writers = ListBusyNeighbours();
    for (size_t i = 0; i < postsPerDay; ++i) {
        const size_t turn = size_t(morning / day) * postsPerDay + i;
        const Date time = Date::FromUnixMilliseconds(morning + int64_t((i * 4 + 3) * 60 + turn * 37 % 60) * minute);
        const auto plan = i % 2 == 1 ? PlanBoast : PlanWords;
        plan(visit, writers[(turn + turn / postsPerDay) % writers.size()], turn / 2, time);
    }
}

// A guild's board has the same actions as the timeline, but requests of its own.

void LoveAt(Visit& visit, Date time, const Text& readerId, PostSite site, const Text& postId) {
    PreferArticleReq article;
    PreferGuildBoardReq board;
    article.articleId = board.guildBoardId = postId;
    article.addOrSubtract = board.addOrSubtract = true;
    site == PostSite::Board ? visit.server.ActAt(time, readerId, board) : visit.server.ActAt(time, readerId, article);
}

void LoveCommentAt(Visit& visit, Date time, const Text& readerId, PostSite site, const Text& postId, int32_t number) {
    LoveCommentReq article;
    LoveGuildBoardCommentReq board;
    article.articleId = board.guildBoardId = postId;
    article.commentNo = board.commentNo = number;
    article.loveOrNot = board.loveOrNot = true;
    site == PostSite::Board ? visit.server.ActAt(time, readerId, board) : visit.server.ActAt(time, readerId, article);
}

void CommentAt(Visit& visit, Date time, const Text& writerId, PostSite site, const Text& postId, const Text& words) {
    WriteCommentReq article;
    WriteGuildBoardCommentReq board;
    article.articleId = board.guildBoardId = postId;
    article.content = board.content = words;
    site == PostSite::Board ? visit.server.ActAt(time, writerId, board) : visit.server.ActAt(time, writerId, article);
}

void PlanBoard(Visit& visit) {
    const PlayerState* master = FindGuildMaster(visit);
    const std::vector<Row<DBC_FriendScript>> rows = ListWords(Type_FriendScriptType::FSBOARD);
    if (!master || rows.empty()) return;
    const Text guildId = master->Own<GuildHall>().guildId;
    PostPlace& board = visit.server.posts.Edit("board " + guildId);
    const int64_t tomorrow = NextDay(visit.now);
    if (board.plannedUntil >= tomorrow) return;
    List<Text> writers = ListGuildMembers(visit);
    std::erase_if(writers, [](const Text& playerId) { return !IsMadeUp(playerId); });
    const int64_t first = std::max(board.plannedUntil, tomorrow - (1 + daysBefore) * day);
    for (int64_t morning = first; morning < tomorrow && !writers.empty(); morning += day) {
        const size_t turn = size_t(morning / day);
        WriteGuildBoardReq post;
        post.guildId = guildId;
        post.content = rows[turn % rows.size()]->GetFsDesc();
        visit.server.ActAt(Date::FromUnixMilliseconds(morning + int64_t(600 + turn * 37 % 60) * minute),
                           writers[turn % writers.size()], post);
    }
    board.plannedUntil = tomorrow;
}

void PlanEntry(Visit& visit) {
    const int64_t morning = StartOfDay(visit.now);
    const List<UserVisitHistory> guests = GetVisitors(visit.player, visit.now);
    const auto guest =
        std::ranges::find_if(guests, [](const UserVisitHistory& entry) { return IsNeighbour(entry.visitorId); });
    if (guest == guests.end()) return;
    std::mt19937 dice(uint32_t(morning / day));
    const bool isSecret = dice() % 4 == 0;
    WriteGuestBookReq entry;
    entry.hostId = visit.player.playerId;
    entry.type = isSecret ? "PRIVATE" : "GENERAL";
    entry.content = WriteEntry(isSecret ? Type_FriendScriptType::FSSECRET : Type_FriendScriptType::FSENTRY, dice);
    const Date time = std::min(Date::FromUnixMilliseconds(guest->regTime + 2 * minute), visit.now);
    visit.server.ActAt(time, guest->visitorId, entry);
}

}  // namespace

std::vector<Row<DBC_FriendScript>> ListWords(Type_FriendScriptType type) {
    std::vector<Row<DBC_FriendScript>> rows;
    for (const Row<DBC_FriendScript> row : DBC_FriendScript::GetAll())
        if (row->FsType == type) rows.push_back(row);
    return rows;
}

void PlanPosts(Visit& visit) {
    if (ListWords(Type_FriendScriptType::FSPOST).empty()) return;
    PostPlace& timeline = visit.server.posts.Edit("timeline");
    const int64_t tomorrow = NextDay(visit.now);
    if (timeline.plannedUntil < tomorrow) {
        const int64_t first = std::max(timeline.plannedUntil, tomorrow - (1 + daysBefore) * day);
        for (int64_t morning = first; morning < tomorrow; morning += day) PlanDay(visit, morning);
        timeline.plannedUntil = tomorrow;
    }
    PlanBoard(visit);
    PlanEntry(visit);
}

void AwaitComments(Visit& visit, PostSite site, const Post& post, const List<Text>& readerIds) {
    std::mt19937 dice = DiceFor(visit, post.id);
    bool hasComment = IsMadeUp(post.writerId) && dice() % 2 == 0;  // neighbours needn't always answer each other
    for (const Text& reader : readerIds) {
        if (reader == post.writerId || !IsMadeUp(reader)) continue;
        const Date time = visit.now + std::chrono::milliseconds((2 + int64_t(dice() % 20)) * minute);
        if (!IsMadeUp(post.writerId) || dice() % 3 > 0) LoveAt(visit, time, reader, site, post.id);
        if (std::exchange(hasComment, true)) continue;
        CommentAt(visit, time + std::chrono::minutes(1), reader, site, post.id,
                  DrawWords(Type_FriendScriptType::FSCOMMENT, dice));
    }
}

void AwaitShare(Visit& visit, const Post& post, const List<Text>& readerIds) {
    std::mt19937 dice = DiceFor(visit, post.id + " shared");
    const bool isWanted = !IsNeighbour(post.writerId) || dice() % 4 == 0;
    if (!isWanted || readerIds.empty() || post.openLevel != Article::OPEN_LEVEL_PUBLIC) return;
    WriteGameFeedArticleReq share;
    share.gameFeedType = int32_t(Ref_GameFeed::SHARE);
    share.gameFeedValue1 = post.id;
    share.content = DrawWords(Type_FriendScriptType::FSCOMMENT, dice);
    const Text& reader = readerIds[dice() % readerIds.size()];
    const auto delay = std::chrono::minutes(IsNeighbour(post.writerId) ? 300 + dice() % 600 : 20 + dice() % 60);
    if (reader != post.writerId) visit.server.ActAt(visit.now + delay, reader, share);
}

void AwaitAnswer(Visit& visit, PostSite site, const Post& post) {
    if (IsMadeUp(visit.player.playerId)) return;
    const auto talker = std::ranges::find_if(post.comments.rbegin(), post.comments.rend(),
                                             [](const PostComment& entry) { return IsMadeUp(entry.writerId); });
    const Text who = IsMadeUp(post.writerId)          ? post.writerId
                     : talker == post.comments.rend() ? Text()
                                                      : talker->writerId;
    if (who.empty()) return;
    std::mt19937 dice = DiceFor(visit, post.id);
    const Date time = visit.now + std::chrono::minutes(2 + dice() % 9);
    LoveCommentAt(visit, time, who, site, post.id, post.lastComment);
    CommentAt(visit, time + std::chrono::minutes(1), who, site, post.id,
              DrawWords(Type_FriendScriptType::FSANSWER, dice));
}

void AwaitReply(Visit& visit, const Text& hostId, const Text& guestBookId) {
    if (!IsMadeUp(hostId) || IsNpcPlayer(hostId)) return;
    std::mt19937 dice = DiceFor(visit, guestBookId);
    WriteGuestBookCommentReq reply;
    reply.guestBookId = guestBookId;
    reply.comment = WriteEntry(Type_FriendScriptType::FSREPLY, dice);
    visit.server.ActAt(visit.now + std::chrono::minutes(2 + dice() % 9), hostId, reply);
}
