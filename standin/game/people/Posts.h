// What the timeline, the guild boards and the guest books have in common: posts with comments and likes.
#pragma once

#include <ranges>
#include <set>

#include "generated/net/player.h"
#include "generated/net/timeline.h"
#include "standin/game/Rules.h"

// A post or a comment, and what others think of it.
struct Writing {
    Text writerId, content;
    int64_t regTime = 0, modTime = 0;
    Dict<Text, int32_t> marks;  // how each reader marked the text: a ReadingHistory::PreferenceType by player id
    RECORD_TYPE(Writing)
};

struct PostComment : Writing {
    int32_t number = 0;
    RECORD_TYPE(PostComment)
};

struct Post : Writing {
    Text id;
    int32_t kind = 0;       // Article::Type or GuestBook::Type
    int32_t openLevel = 0;  // an OPEN_LEVEL constant of Article
    Text imageUrl;
    Box<GameFeed> feed;
    List<PostComment> comments;  // the oldest first
    int32_t lastComment = 0;
    RECORD_TYPE(Post)
};

struct PostPlace {
    List<Post> posts;             // the oldest first
    Dict<Text, int64_t> written;  // how many posts each player has ever written
    Dict<Text, int64_t> readAt;   // when each player last saw the newest posts
    int64_t plannedUntil = 0;     // the neighbours' posts are planned up to this time, see Chatter.h
    RECORD_TYPE(PostPlace)
};

// All places where players write, and the lists that players read page by page.
class Posts {
public:
    explicit Posts(std::string folder) : folder(std::move(folder)) {}

    // Use At() to read a place, and Edit() to change it. Save() writes only the places that Edit() has returned. For an
    // unknown name, At() and Edit() make an empty place.
    const PostPlace& At(const std::string& place) { return Open(place); }
    PostPlace& Edit(const std::string& place);
    // Removes a player's posts, comments and likes from a place, such as a guild's board.
    void Forget(const std::string& place, const Text& playerId);
    void Save();

    // Returns a page of a list. For offset 0, calls makeList and keeps the whole list. Later pages come from the kept
    // list, so no entry is skipped or repeated if somebody writes meanwhile.
    using Ids = List<Text>;
    Ids TurnTo(const Text& readerId, const std::string& list, int32_t offset, int32_t limit,
               const std::function<Ids()>& makeList);

private:
    PostPlace& Open(const std::string& place);
    std::string PathOf(const std::string& place) const;

    std::string folder;
    std::map<std::string, PostPlace> places;
    std::set<std::string> changed;
    std::map<std::pair<std::string, std::string>, Ids> readings;  // the key is a reader's id and a list's name
};

// What differs between the timeline, guild boards and guest books.
struct PostPolicy {
    bool (*mayRead)(const RequestContext& context, const Post& post);  // doesn't check for blocked players; Wall does
    Ref_CmdResult noPost, noComment, notTheWriter;
    int32_t mostPosts, mostComments;
};

// The timeline, a guild's board or a guest book, as the requesting player sees it. The functions refuse requests for
// posts that the player may not read or change. Only Find returns null instead.
class Wall {
public:
    Wall(RequestContext& context, std::string place, const PostPolicy& policy)
        : context(context), place(std::move(place)), policy(policy) {}

    const Post* Find(const Text& id) const;  // null if the player may not read the post
    const Post& Get(const Text& id) const;
    // The ids of matching posts, the newest first, without those that the player has reported or discarded.
    Posts::Ids ListIds(const std::function<bool(const Post&)>& suits) const;
    // Returns the ids of one page of matching posts. If `offset` is 0, searches the posts and stores the result under
    // the name in `list`. Later pages come from the stored result.
    Posts::Ids TurnTo(const std::string& list, int32_t offset, int32_t limit,
                      const std::function<bool(const Post&)>& suits) const;
    // Like TurnTo, but returns descriptions of the posts instead of their ids.
    template <class Record>
    List<Record> ReadPage(
        const std::string& list, int32_t offset, int32_t limit, Record (*describe)(RequestContext&, const Post&),
        const std::function<bool(const Post&)>& suits = [](const Post&) { return true; }) const {
        List<Record> page = List<Record>::Empty();
        for (const Text& id : TurnTo(list, offset, limit, suits))
            if (const Post* post = Find(id)) page.push_back(describe(context, *post));
        return page;
    }
    // Call NoteReading when the player has read the newest posts. ListNewIds returns the ids of the posts that others
    // have written since then.
    Posts::Ids ListNewIds() const;
    void NoteReading();

    // If a reply is lost, the game sends the same text again. These functions return the post or comment that the
    // player has already written with this text in the last minutes, if there is one. FindRepeated checks only the
    // player's latest post, and FindRepeatedComment only the last comment on the post.
    const Post* FindRepeated(const Text& content) const;
    std::optional<Comment> FindRepeatedComment(const Text& id, const Text& content) const;

    // Adds a post, whose id begins with the prefix. If there are too many posts, removes an old one first.
    Post& Write(const Text& content, const std::string& prefix = {});
    Post& Edit(const Text& id);
    Post& EditOwn(const Text& id);
    void Remove(const Text& id);

    Comment WriteComment(const Text& id, const Text& content);
    void RemoveComment(const Text& id, int32_t number);
    const PostComment& GetComment(const Text& id, int32_t number) const;
    PostComment& EditComment(const Text& id, int32_t number);
    List<Comment> ReadComments(const Text& id, int32_t offset, int32_t limit) const;

private:
    bool IsRepeated(const Writing& written, const Text& content) const;

    RequestContext& context;
    const std::string place;
    const PostPolicy& policy;
};

// Refuses a text that is empty, has more than `longest` UTF-16 units, or contains a banned word.
void RequireWords(const Text& text, int32_t longest);
// Fills the entry with the id, nickname, picture and level of a player.
void Sign(const RequestContext& context, BriefPlayer& entry, const Text& playerId);

// CountLoves and CountComments leave out players whom the requesting player blocks, and players who block the
// requesting player. CountComments also leaves out comments that the requesting player has reported or discarded.
int32_t CountLoves(const RequestContext& context, const Writing& writing);
int32_t CountComments(const RequestContext& context, const Post& post);
ReadingHistory::PreferenceType GetMark(const Writing& writing, const Text& readerId);
// Stores how the requesting player marks the text. NONE removes the mark.
void Mark(const RequestContext& context, Writing& writing, ReadingHistory::PreferenceType mark);
// Returns a page of the players who love a post or a comment, the latest first.
// `name` must identify the post or the comment.
List<BriefPlayer> ListLovers(RequestContext& context, const std::string& name, const Writing& writing, int32_t offset,
                             int32_t limit);
