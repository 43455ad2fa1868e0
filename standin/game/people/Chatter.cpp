/*
 * Makes the made-up players seem alive by handing their future requests to the server with ActAt.
 * PlanPosts fills the timeline, the guild board and the player's guest book, and the Await
 * functions let made-up players react to a single post or entry. The timeline and each board
 * remember in plannedUntil how far they are planned, so a second call on the same day adds no
 * posts there. All words come from the script table, by type.
 */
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

// Both are in milliseconds, like the Unix times they are added to.
constexpr int64_t minute = 60'000, day = 1440 * minute;
constexpr int64_t daysBefore = 5;  // how many days of older posts there are when somebody first plays
constexpr size_t postsPerDay = 4;

// Returns a new random generator for the neighbours. If they used the game's generator, the game's random results would
// change.
std::mt19937 DiceFor(const RequestContext& context, const Text& occasion) {
    // The same occasion at the same millisecond gives the same results. AwaitShare therefore adds
    // a word to the post's id, so that its draws differ from those of AwaitComments.
    return std::mt19937(uint32_t(std::hash<std::string_view>()(occasion) + size_t(context.now.ToUnixMilliseconds())));
}

Text DrawWords(Type_FriendScriptType type, std::mt19937& dice) {
    const std::vector<Row<DBC_FriendScript>> rows = ListWords(type);
    return rows.empty() ? Text() : rows[dice() % rows.size()]->GetFsDesc();
}

// Returns a guest book entry, or an answer to an entry, as JSON.
std::string WriteEntry(Type_FriendScriptType type, std::mt19937& dice) {
    Value entry;
    entry["content"] = std::string(DrawWords(type, dice));
    return JsonMapper::ToJson(entry);
}

// The post is made now and only sent at `time`, so it shows the writer's level, home or stall as
// of the planning.
void PlanBoast(RequestContext& context, const Text& writerId, size_t turn, Date time) {
    const std::vector<Row<DBC_FriendScript>> rows = ListWords(Type_FriendScriptType::FSBOAST);
    WriteGameFeedArticleReq post = MakeBoast(context, writerId, turn);
    // Every second boast has words. Halving the turn uses the rows one after the other: turns 6
    // and 8 take rows 3 and 4, if there are that many.
    if (turn % 2 == 0 && !rows.empty()) post.content = rows[turn / 2 % rows.size()]->GetFsDesc();
    context.server.ActAt(time, writerId, post);
}

// There must be at least one FSPOST row, or the modulo would divide by zero. PlanPosts checks this
// before it plans a day.
void PlanWords(RequestContext& context, const Text& writerId, size_t turn, Date time) {
    const std::vector<Row<DBC_FriendScript>> rows = ListWords(Type_FriendScriptType::FSPOST);
    WriteUserArticleReq post;
    post.content = rows[turn % rows.size()]->GetFsDesc();
    context.server.ActAt(time, writerId, post);
}

// Spreads the neighbours' posts over the day. Ordinary posts and boasts (see Boasts.h) alternate.
void PlanDay(RequestContext& context, int64_t morning) {
    const std::vector<Text> writers = ListBusyNeighbours();
    for (size_t i = 0; i < postsPerDay; ++i) {
        // Numbers the posts across all days: day 10 has the turns 40 to 43. The choices below thus
        // follow from the date alone and go on where the day before ended.
        const size_t turn = size_t(morning / day) * postsPerDay + i;
        // The posts come 3, 7, 11 and 15 hours after the start of the day, plus some minutes that
        // vary. For turn 41, i is 1: 7 * 60 + 41 * 37 % 60 = 420 + 17, so the post comes after 7
        // hours and 17 minutes.
        const Date time = Date::FromUnixMilliseconds(morning + int64_t((i * 4 + 3) * 60 + turn * 37 % 60) * minute);
        const auto plan = i % 2 == 1 ? PlanBoast : PlanWords;
        // The added turn / postsPerDay shifts the writers by one each day. With four writers,
        // turns 40 and 44 give writers 2 and 3; without it, both would give writer 0. Halving the
        // turn numbers the words and the boasts separately, without gaps.
        plan(context, writers[(turn + turn / postsPerDay) % writers.size()], turn / 2, time);
    }
}

// The next three functions plan a like or a comment, on a guild board or on the timeline.

void LoveAt(RequestContext& context, Date time, const Text& readerId, PostSite site, const Text& postId) {
    // Both requests are filled with the same values, and only the one that fits the site is sent.
    // The next two functions work in the same way.
    PreferArticleReq article;
    PreferGuildBoardReq board;
    article.articleId = board.guildBoardId = postId;
    article.addOrSubtract = board.addOrSubtract = true;
    site == PostSite::Board ? context.server.ActAt(time, readerId, board)
                            : context.server.ActAt(time, readerId, article);
}

void LoveCommentAt(RequestContext& context, Date time, const Text& readerId, PostSite site, const Text& postId,
                   int32_t number) {
    LoveCommentReq article;
    LoveGuildBoardCommentReq board;
    article.articleId = board.guildBoardId = postId;
    article.commentNo = board.commentNo = number;
    article.loveOrNot = board.loveOrNot = true;
    site == PostSite::Board ? context.server.ActAt(time, readerId, board)
                            : context.server.ActAt(time, readerId, article);
}

void CommentAt(RequestContext& context, Date time, const Text& writerId, PostSite site, const Text& postId,
               const Text& words) {
    WriteCommentReq article;
    WriteGuildBoardCommentReq board;
    article.articleId = board.guildBoardId = postId;
    article.content = board.content = words;
    site == PostSite::Board ? context.server.ActAt(time, writerId, board)
                            : context.server.ActAt(time, writerId, article);
}

// Plans one post a day on the board of the guild whose master FindGuildMaster returns. Does
// nothing without a master or without words for boards.
void PlanBoard(RequestContext& context) {
    const PlayerState* master = FindGuildMaster(context);
    const std::vector<Row<DBC_FriendScript>> rows = ListWords(Type_FriendScriptType::FSBOARD);
    if (!master || rows.empty()) return;
    const Text guildId = master->Own<GuildHall>().guildId;
    PostPlace& board = context.server.posts.Edit("board " + guildId);
    const int64_t tomorrow = NextDay(context.now);
    if (board.plannedUntil >= tomorrow) return;
    List<Text> writers = ListGuildMembers(context);
    // Only made-up members may write here, as the server mustn't speak for real players.
    std::erase_if(writers, [](const Text& playerId) { return !IsMadeUp(playerId); });
    // Goes on where the last planning ended, but at most six days back: today and the five days
    // before.
    const int64_t first = std::max(board.plannedUntil, tomorrow - (1 + daysBefore) * day);
    for (int64_t morning = first; morning < tomorrow && !writers.empty(); morning += day) {
        const size_t turn = size_t(morning / day);
        WriteGuildBoardReq post;
        post.guildId = guildId;
        post.content = rows[turn % rows.size()]->GetFsDesc();
        // Ten hours after the start of the day plus up to 59 minutes: turn 10 gives 600 + 370 % 60
        // = 610 minutes.
        context.server.ActAt(Date::FromUnixMilliseconds(morning + int64_t(600 + turn * 37 % 60) * minute),
                             writers[turn % writers.size()], post);
    }
    // This also moves on if the guild has no made-up member, so the board isn't looked at again
    // before tomorrow.
    board.plannedUntil = tomorrow;
}

// Lets the first neighbour among the player's visitors write into the player's guest book. Without
// such a visitor there is no entry.
void PlanEntry(RequestContext& context) {
    const int64_t morning = StartOfDay(context.now);
    const List<UserVisitHistory> guests = GetVisitors(context.player, context.now);
    const auto guest =
        std::ranges::find_if(guests, [](const UserVisitHistory& entry) { return IsNeighbour(entry.visitorId); });
    if (guest == guests.end()) return;
    // The seed is the day alone, so repeated calls on one day draw the same kind of entry and the
    // same words. One entry in four is secret.
    std::mt19937 dice(uint32_t(morning / day));
    const bool isSecret = dice() % 4 == 0;
    WriteGuestBookReq entry;
    entry.hostId = context.player.playerId;
    entry.type = isSecret ? "PRIVATE" : "GENERAL";
    entry.content = WriteEntry(isSecret ? Type_FriendScriptType::FSSECRET : Type_FriendScriptType::FSENTRY, dice);
    // The entry comes two minutes after the visit, but never later than now. For a visit at 10:00,
    // a call at 10:30 gives 10:02, and a call at 10:01 gives 10:01.
    const Date time = std::min(Date::FromUnixMilliseconds(guest->regTime + 2 * minute), context.now);
    context.server.ActAt(time, guest->visitorId, entry);
}

}  // namespace

// Keeps the order of the table, which the turns rely on. The result may be empty, so check it
// before taking a row by modulo.
std::vector<Row<DBC_FriendScript>> ListWords(Type_FriendScriptType type) {
    std::vector<Row<DBC_FriendScript>> rows;
    for (const Row<DBC_FriendScript> row : DBC_FriendScript::GetAll())
        if (row->FsType == type) rows.push_back(row);
    return rows;
}

void PlanPosts(RequestContext& context) {
    // Without words for ordinary posts, the board and the guest book are skipped too.
    if (ListWords(Type_FriendScriptType::FSPOST).empty()) return;
    PostPlace& timeline = context.server.posts.Edit("timeline");
    const int64_t tomorrow = NextDay(context.now);
    if (timeline.plannedUntil < tomorrow) {
        // If the last call was two days ago, plannedUntil is the start of yesterday, so yesterday
        // and today are planned now.
        const int64_t first = std::max(timeline.plannedUntil, tomorrow - (1 + daysBefore) * day);
        for (int64_t morning = first; morning < tomorrow; morning += day) PlanDay(context, morning);
        timeline.plannedUntil = tomorrow;
    }
    // These two depend on the player who is asking, so they run even if the timeline is already
    // planned for today.
    PlanBoard(context);
    PlanEntry(context);
}

// Plans likes and at most one comment by made-up readers. A real player's post is liked by each of
// them and gets a comment from the first; a made-up player's post is liked by about two in three
// and gets a comment half of the time.
void AwaitComments(RequestContext& context, PostSite site, const Post& post, const List<Text>& readerIds) {
    std::mt19937 dice = DiceFor(context, post.id);
    // At most one reader comments on the post. If hasComment is true from the start, nobody does.
    bool hasComment = IsMadeUp(post.writerId) && dice() % 2 == 0;
    for (const Text& reader : readerIds) {
        if (reader == post.writerId || !IsMadeUp(reader)) continue;
        // Between 2 and 21 minutes from now.
        const Date time = context.now + std::chrono::milliseconds((2 + int64_t(dice() % 20)) * minute);
        if (!IsMadeUp(post.writerId) || dice() % 3 > 0) LoveAt(context, time, reader, site, post.id);
        // exchange returns the old value and sets the flag, so only the first reader to get here
        // can go on to comment.
        if (std::exchange(hasComment, true)) continue;
        CommentAt(context, time + std::chrono::minutes(1), reader, site, post.id,
                  DrawWords(Type_FriendScriptType::FSCOMMENT, dice));
    }
}

// Lets one reader share a public post. readerIds should hold made-up players only: unlike
// AwaitComments, this doesn't filter them, and the chosen one is made to act.
void AwaitShare(RequestContext& context, const Post& post, const List<Text>& readerIds) {
    std::mt19937 dice = DiceFor(context, post.id + " shared");
    // One in four posts of neighbours is shared; those of other writers always qualify.
    const bool isWanted = !IsNeighbour(post.writerId) || dice() % 4 == 0;
    if (!isWanted || readerIds.empty() || post.openLevel != Article::OPEN_LEVEL_PUBLIC) return;
    WriteGameFeedArticleReq share;
    share.gameFeedType = int32_t(Ref_GameFeed::SHARE);
    share.gameFeedValue1 = post.id;
    share.content = DrawWords(Type_FriendScriptType::FSCOMMENT, dice);
    const Text& reader = readerIds[dice() % readerIds.size()];
    // A neighbour's post is shared after 300 to 899 minutes, another writer's after 20 to 79.
    const auto delay = std::chrono::minutes(IsNeighbour(post.writerId) ? 300 + dice() % 600 : 20 + dice() % 60);
    // If the draw hits the writer, nobody shares the post; there is no second draw.
    if (reader != post.writerId) context.server.ActAt(context.now + delay, reader, share);
}

// Lets a made-up player like and answer the latest comment. Call it after the comment has been
// added, as lastComment must be its number.
void AwaitAnswer(RequestContext& context, PostSite site, const Post& post) {
    // Only real players get an answer. Otherwise made-up players could go on answering each other.
    if (IsMadeUp(context.player.playerId)) return;
    const auto talker = std::ranges::find_if(post.comments.rbegin(), post.comments.rend(),
                                             [](const PostComment& entry) { return IsMadeUp(entry.writerId); });
    // The writer of the post answers if made-up, or else the made-up player who commented last. If
    // there is neither, nobody answers.
    const Text who = IsMadeUp(post.writerId)          ? post.writerId
                     : talker == post.comments.rend() ? Text()
                                                      : talker->writerId;
    if (who.empty()) return;
    std::mt19937 dice = DiceFor(context, post.id);
    const Date time = context.now + std::chrono::minutes(2 + dice() % 9);
    LoveCommentAt(context, time, who, site, post.id, post.lastComment);
    CommentAt(context, time + std::chrono::minutes(1), who, site, post.id,
              DrawWords(Type_FriendScriptType::FSANSWER, dice));
}

// Plans a reply 2 to 10 minutes from now. Real hosts write their own, and hosts for whom
// IsNpcPlayer is true don't reply.
void AwaitReply(RequestContext& context, const Text& hostId, const Text& guestBookId) {
    if (!IsMadeUp(hostId) || IsNpcPlayer(hostId)) return;
    std::mt19937 dice = DiceFor(context, guestBookId);
    WriteGuestBookCommentReq reply;
    reply.guestBookId = guestBookId;
    reply.comment = WriteEntry(Type_FriendScriptType::FSREPLY, dice);
    context.server.ActAt(context.now + std::chrono::minutes(2 + dice() % 9), hostId, reply);
}
