/*
 * Keeps posts and comments in named places, in memory and in one file per place, and shows them to
 * a player through Wall. Functions that change an existing text first check it with Get or
 * GetComment and then call Posts::Edit, which puts the place in `changed` for the next Save.
 * Posts::TurnTo serves lists page by page. It keeps only ids, so the entries of each page are
 * looked up again when the page is read.
 */
#include "standin/game/people/Posts.h"

#include "engine/base/Format.h"
#include "generated/net/player.h"
#include "generated/net/timeline.h"
#include "standin/game/Checks.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/RecordFile.h"
#include "standin/game/StandInGameServer.h"

DESCRIBE(Writing, void, FIELD(writerId), FIELD(content), FIELD(regTime), FIELD(modTime), FIELD(marks))
DESCRIBE(PostComment, Writing, FIELD(number))
DESCRIBE(Post, Writing, FIELD(id), FIELD(kind), FIELD(openLevel), FIELD(imageUrl), FIELD(feed), FIELD(comments),
         FIELD(lastComment))
DESCRIBE(PostPlace, void, FIELD(posts), FIELD(written), FIELD(readAt), FIELD(plannedUntil))

using enum ReadingHistory::PreferenceType;

namespace {

constexpr int32_t largestPage = 100;
// When more lists than this are kept, TurnTo drops all of them, whoever reads them.
constexpr size_t mostReadings = 200;
constexpr int64_t repeatTime = 5 * 60'000;

template <class Writings>
auto FindNumber(Writings& comments, int32_t number) {
    // A template, because GetComment passes a constant list and EditComment one that can be
    // changed. Returns the end of the list if no comment has the number.
    return std::ranges::find(comments, number, &PostComment::number);
}

bool IsHidden(const RequestContext& context, const Writing& writing) {
    const ReadingHistory::PreferenceType mark = GetMark(writing, context.player.playerId);
    return mark == REPORT || mark == DISCARD;
}

// This stricter test is for lists and counts. Find and GetComment don't look at the reader's mark,
// so a player can still reach a text they have reported, for example to change the mark.
bool IsListed(const RequestContext& context, const Writing& writing) {
    return !IsHidden(context, writing) && !IsBlocked(context, writing.writerId);
}

// If the list is full, removes one entry, usually the oldest one by a made-up player.
template <class Writings>
void MakeRoom(Writings& writings, int32_t most, const Text& writerId) {
    // `most` must be at least 1, as the code below needs an entry to remove. One call removes one
    // entry at most.
    if (std::ssize(writings) < most) return;
    std::map<Text, int32_t> counts;
    for (const Writing& writing : writings)
        if (!IsMadeUp(writing.writerId)) ++counts[writing.writerId];
    const auto busiest = std::ranges::max_element(counts, {}, &std::pair<const Text, int32_t>::second);
    // If one real player has written at least half of the full list, this player's oldest entry is removed. This rule
    // doesn't apply if the new entry is by a made-up player.
    const bool isTooMuch = busiest != counts.end() && busiest->second >= most / 2 && !IsMadeUp(writerId);
    auto oldest = std::ranges::find_if(writings, IsMadeUp, &Writing::writerId);
    // If no entry is by a made-up player, `counts` has at least one player, so `busiest` can be
    // used here. With a limit of 100, a real player with 50 entries loses their oldest one when a
    // real player writes, even if made-up players have older entries.
    if (isTooMuch || oldest == writings.end()) oldest = std::ranges::find(writings, busiest->first, &Writing::writerId);
    writings.erase(oldest);
}

Comment Describe(const RequestContext& context, const Post& post, const PostComment& written) {
    Comment comment;
    Sign(context, comment, written.writerId);
    comment.articleId = post.id;
    comment.commentNo = written.number;
    comment.commenterId = written.writerId;
    comment.content = written.content;
    comment.regTime = written.regTime;
    comment.modTime = written.modTime;
    comment.loveCount = CountLoves(context, written);
    comment.preferenceType = GetMark(written, context.player.playerId);
    return comment;
}

}  // namespace

std::string Posts::PathOf(const std::string& place) const {
    return folder + "/" + PlayerFiles::FileName(place) + ".json";
}

PostPlace& Posts::Open(const std::string& place) {
    const auto [found, isNew] = places.try_emplace(place);
    // Reads the file only when the place is first opened. Later calls return the same record in
    // memory, and std::map doesn't move it when other places are added.
    if (isNew) ReadRecordFile(PathOf(place), TypeOf<PostPlace>(), &found->second);
    return found->second;
}

PostPlace& Posts::Edit(const std::string& place) {
    changed.insert(place);
    return Open(place);
}

void Posts::Forget(const std::string& place, const Text& playerId) {
    const auto isTheirs = [&](const Writing& writing) { return writing.writerId == playerId; };
    size_t changes = 0;
    const auto forgetIn = [&](auto& writings) {
        changes += std::erase_if(writings, isTheirs);
        for (Writing& other : writings) changes += other.marks.Remove(playerId);
    };
    List<Post> posts = At(place).posts;
    forgetIn(posts);
    for (Post& post : posts) forgetIn(post.comments);
    // Calls Edit only if something was removed, so that Save doesn't write a place in which the
    // player left nothing.
    if (changes > 0) Edit(place).posts = std::move(posts);
}

void Posts::Save() {
    // If the posts of a place can't be written to their file, the place's name stays in `changed`, and the next Save
    // tries again.
    std::erase_if(changed, [this](const std::string& place) {
        // Edit opens every place that it adds to `changed`, so at() finds it.
        return WriteRecordFile(PathOf(place), TypeOf<PostPlace>(), &places.at(place));
    });
}

Posts::Ids Posts::TurnTo(const Text& readerId, const std::string& list, int32_t offset, int32_t limit,
                         const std::function<Ids()>& makeList) {
    Require(offset >= 0 && limit > 0 && limit <= largestPage);
    // This must come before try_emplace, or `ids` would refer to a deleted list. A reader in the
    // middle of a list then counts as new, and the list is made again even for a later page.
    if (readings.size() > mostReadings) readings.clear();
    const auto [reading, isNew] = readings.try_emplace({readerId, list});
    Ids& ids = reading->second;
    if (isNew || offset == 0) ids = makeList();
    // With 25 ids, offset 20 and limit 10, `from` is 20 and `to` is 25, so the page has 5 ids. An
    // offset past the end gives an empty page.
    const size_t from = std::min(size_t(offset), ids.size()), to = std::min(from + size_t(limit), ids.size());
    Ids page = Ids::Empty();
    page.insert(page.end(), ids.begin() + from, ids.begin() + to);
    return page;
}

const Post* Wall::Find(const Text& id) const {
    const List<Post>& posts = context.server.posts.At(place).posts;
    const auto post = std::ranges::find(posts, id, &Post::id);
    // A post that is missing, by a blocked player or not readable gives null in each case. Get
    // then refuses all three with the same policy.noPost, so the reply doesn't tell them apart.
    return post != posts.end() && !IsBlocked(context, post->writerId) && policy.mayRead(context, *post) ? &*post
                                                                                                        : nullptr;
}

const Post& Wall::Get(const Text& id) const {
    const Post* post = Find(id);
    RefuseUnless(post != nullptr, policy.noPost);
    return *post;
}

Posts::Ids Wall::ListIds(const std::function<bool(const Post&)>& suits) const {
    Posts::Ids ids;
    for (const Post& post : std::views::reverse(context.server.posts.At(place).posts))
        if (suits(post) && IsListed(context, post) && policy.mayRead(context, post)) ids.push_back(post.id);
    return ids;
}

Posts::Ids Wall::TurnTo(const std::string& list, int32_t offset, int32_t limit,
                        const std::function<bool(const Post&)>& suits) const {
    return context.server.posts.TurnTo(context.player.playerId, list, offset, limit, [&] { return ListIds(suits); });
}

Posts::Ids Wall::ListNewIds() const {
    // A player who has never read the place has no time here, and then all readable posts by
    // others count as new.
    const int64_t* readAt = context.server.posts.At(place).readAt.Find(context.player.playerId);
    return ListIds([&](const Post& post) {
        return post.writerId != context.player.playerId && post.regTime > (readAt ? *readAt : 0);
    });
}

void Wall::NoteReading() {
    context.server.posts.Edit(place).readAt[context.player.playerId] = context.now.ToUnixMilliseconds();
}

// The limit is 300,000 ms. At time 1,000,000, a text from 700,001 still counts as repeated, but
// one from 700,000 doesn't.
bool Wall::IsRepeated(const Writing& written, const Text& content) const {
    return written.writerId == context.player.playerId && written.content == content &&
           written.regTime > context.now.ToUnixMilliseconds() - repeatTime;
}

const Post* Wall::FindRepeated(const Text& content) const {
    const auto posts = std::views::reverse(context.server.posts.At(place).posts);
    const auto latest = std::ranges::find(posts, context.player.playerId, &Post::writerId);
    // The pointer leads to the stored post, not into the local view, so it stays valid after the
    // return until the list of posts changes.
    return latest != posts.end() && IsRepeated(*latest, content) ? &*latest : nullptr;
}

std::optional<Comment> Wall::FindRepeatedComment(const Text& id, const Text& content) const {
    const Post& post = Get(id);
    if (post.comments.empty() || !IsRepeated(post.comments.back(), content)) return std::nullopt;
    return Describe(context, post, post.comments.back());
}

Post& Wall::Write(const Text& content, const std::string& prefix) {
    RefuseUnless(FindProfile(context, context.player.playerId).has_value(), Ref_CmdResult::UNKNOWN_USER);
    PostPlace& all = context.server.posts.Edit(place);
    const Text& me = context.player.playerId;
    // Makes room before the new post is added, as removing an entry afterwards could invalidate
    // the reference `post`.
    MakeRoom(all.posts, policy.mostPosts, me);
    Post& post = all.posts.emplace_back();
    // The count in `written` doesn't go down when posts are removed, so no id is used twice. With
    // the prefix "b-", the third post by player 7 gets the id b-7-3.
    post.id = Format("{0}{1}-{2}", prefix, me, ++all.written[me]);
    post.writerId = me;
    post.content = content;
    post.regTime = post.modTime = context.now.ToUnixMilliseconds();
    return post;
}

Post& Wall::Edit(const Text& id) {
    // Refuses the request before the place is marked as changed. After this check, the search
    // below is sure to find the post, so its result needs no test.
    Get(id);
    return *std::ranges::find(context.server.posts.Edit(place).posts, id, &Post::id);
}

Post& Wall::EditOwn(const Text& id) {
    RefuseUnless(Get(id).writerId == context.player.playerId, policy.notTheWriter);
    return Edit(id);
}

// Checks only that the player may read the post. Unlike RemoveComment, it doesn't compare the
// writer, so a caller that needs this must do it first.
void Wall::Remove(const Text& id) {
    Get(id);
    std::erase_if(context.server.posts.Edit(place).posts, [&](const Post& post) { return post.id == id; });
}

Comment Wall::WriteComment(const Text& id, const Text& content) {
    RefuseUnless(FindProfile(context, context.player.playerId).has_value(), Ref_CmdResult::UNKNOWN_USER);
    Post& post = Edit(id);
    MakeRoom(post.comments, policy.mostComments, context.player.playerId);
    PostComment& comment = post.comments.emplace_back();
    // Numbers aren't reused: if comment 3 of 3 is removed, the next one is 4. A number in a kept
    // list therefore can't lead to a different comment.
    comment.number = ++post.lastComment;
    comment.writerId = context.player.playerId;
    comment.content = content;
    comment.regTime = comment.modTime = context.now.ToUnixMilliseconds();
    return Describe(context, post, comment);
}

const PostComment& Wall::GetComment(const Text& id, int32_t number) const {
    const Post& post = Get(id);
    const auto comment = FindNumber(post.comments, number);
    RefuseUnless(comment != post.comments.end() && !IsBlocked(context, comment->writerId), policy.noComment);
    return *comment;
}

PostComment& Wall::EditComment(const Text& id, int32_t number) {
    GetComment(id, number);
    return *FindNumber(Edit(id).comments, number);
}

void Wall::RemoveComment(const Text& id, int32_t number) {
    RefuseUnless(GetComment(id, number).writerId == context.player.playerId, policy.notTheWriter);
    std::erase_if(Edit(id).comments, [&](const PostComment& comment) { return comment.number == number; });
}

List<Comment> Wall::ReadComments(const Text& id, int32_t offset, int32_t limit) const {
    const Post& post = Get(id);
    const auto list = [&] {
        // TurnTo keeps texts, so the comment numbers are stored as strings and turned back into
        // numbers below.
        Posts::Ids numbers;
        for (const PostComment& comment : std::views::reverse(post.comments))
            if (IsListed(context, comment)) numbers.push_back(std::to_string(comment.number));
        return numbers;
    };
    List<Comment> comments = List<Comment>::Empty();
    for (const Text& number :
         context.server.posts.TurnTo(context.player.playerId, "comments " + id, offset, limit, list)) {
        const auto comment = FindNumber(post.comments, std::stoi(number));
        // A comment that was removed after the list was made is left out, so a page can have fewer
        // than `limit` entries.
        if (comment != post.comments.end()) comments.push_back(Describe(context, post, *comment));
    }
    return comments;
}

void RequireWords(const Text& text, int32_t longest) {
    // The first test also refuses an empty text. The second is a rough limit before RequireText: a
    // UTF-16 unit takes at most 3 bytes in UTF-8, so allowing 4 doesn't refuse a text that fits.
    Require(text.find_first_not_of(" \t\r\n") != Text::npos && std::ssize(text) <= longest * 4);
    RequireText(text, size_t(longest));
}

void Sign(const RequestContext& context, BriefPlayer& entry, const Text& playerId) {
    entry.playerId = playerId;
    const std::optional<UserProfile> profile = FindProfile(context, playerId);
    // For an unknown player, the entry has only the id, and the other fields stay as they were.
    if (!profile) return;
    entry.nickname = profile->nickname;
    entry.profileUrl = profile->profileUrl;
    entry.level = profile->level;
}

int32_t CountLoves(const RequestContext& context, const Writing& writing) {
    return int32_t(std::ranges::count_if(writing.marks, [&](const auto& mark) {
        return mark.second == int32_t(LOVE) && !IsBlocked(context, mark.first);
    }));
}

int32_t CountComments(const RequestContext& context, const Post& post) {
    return int32_t(
        std::ranges::count_if(post.comments, [&](const PostComment& comment) { return IsListed(context, comment); }));
}

ReadingHistory::PreferenceType GetMark(const Writing& writing, const Text& readerId) {
    const int32_t* mark = writing.marks.Find(readerId);
    return mark ? ReadingHistory::PreferenceType(*mark) : NONE;
}

void Mark(const RequestContext& context, Writing& writing, ReadingHistory::PreferenceType mark) {
    // Removes the old mark first, so that a changed mark is added anew instead of overwriting the
    // old entry. ListLovers takes the order of the marks for their age. The text must come from a
    // function that calls Posts::Edit, or Save may miss the change.
    writing.marks.Remove(context.player.playerId);
    if (mark != NONE) writing.marks.Set(context.player.playerId, int32_t(mark));
}

List<BriefPlayer> ListLovers(RequestContext& context, const std::string& name, const Writing& writing, int32_t offset,
                             int32_t limit) {
    const auto list = [&] {
        Posts::Ids ids;
        for (const auto& [playerId, mark] : writing.marks)
            if (mark == int32_t(LOVE) && !IsBlocked(context, playerId)) ids.push_back(playerId);
        std::ranges::reverse(ids);
        return ids;
    };
    // The word before the name keeps this list apart from the same reader's comment lists, which
    // are kept in the same map.
    List<BriefPlayer> players = List<BriefPlayer>::Empty();
    for (const Text& playerId :
         context.server.posts.TurnTo(context.player.playerId, "lovers " + name, offset, limit, list))
        Sign(context, players.emplace_back(), playerId);
    return players;
}
