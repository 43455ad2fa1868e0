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
    Dict<Text, int32_t> marks;  // ReadingHistory::PreferenceType by reader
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
    Dict<Text, int64_t> written;  // by writer, how many posts, removed ones included
    Dict<Text, int64_t> readAt;   // by reader, when they last saw the newest posts
    int64_t plannedUntil = 0;     // until when the neighbours' posts are planned, see Chatter.h
    RECORD_TYPE(PostPlace)
};

// All places where players write, and the lists that players are paging through.
class Posts {
public:
    explicit Posts(std::string folder) : folder(std::move(folder)) {}

    // At() is for reading, and Edit() for changes, which are saved when the request has been handled. Both make a place
    // if its name is new, so a rule must check the name first.
    const PostPlace& At(const std::string& place) { return Open(place); }
    PostPlace& Edit(const std::string& place);
    // Removes a player's posts, comments and likes from a place, such as a guild's board.
    void Forget(const std::string& place, const Text& playerId);
    void Save();

    // Returns a page of a list. The list stays as it was when its first page was read: if something is written or
    // removed meanwhile, no entry is skipped or comes twice.
    using Ids = List<Text>;
    Ids TurnTo(const Text& readerId, const std::string& list, int32_t offset, int32_t limit,
               const std::function<Ids()>& makeList);

private:
    PostPlace& Open(const std::string& place);
    std::string PathOf(const std::string& place) const;

    std::string folder;
    std::map<std::string, PostPlace> places;
    std::set<std::string> changed;
    std::map<std::pair<std::string, std::string>, Ids> readings;  // the ids in each list, by reader and list name
};

// What differs between the timeline, guild boards and guest books.
struct PostPolicy {
    bool (*mayRead)(const RequestContext& context, const Post& post);  // a blocked player's posts are always hidden
    Ref_CmdResult noPost, noComment, notTheWriter;
    int32_t mostPosts, mostComments;
};

// A place for posts, as the requesting player sees it. Refuses requests for posts that are missing, hidden from the
// player or not theirs to change.
class Wall {
public:
    Wall(RequestContext& context, std::string place, const PostPolicy& policy)
        : context(context), place(std::move(place)), policy(policy) {}

    // For a post that the player may not read, Find() returns null, and Get() refuses the request.
    const Post* Find(const Text& id) const;
    const Post& Get(const Text& id) const;
    // The ids of matching posts, the newest first, without those that the player has reported or discarded.
    Posts::Ids ListIds(const std::function<bool(const Post&)>& suits) const;
    // TurnTo returns a page of post ids, and ReadPage a page of descriptions. `list` is a name that no other list has.
    Posts::Ids TurnTo(const std::string& list, int32_t offset, int32_t limit,
                      const std::function<bool(const Post&)>& suits) const;
    template <class Record>
    List<Record> ReadPage(
        const std::string& list, int32_t offset, int32_t limit, Record (*describe)(RequestContext&, const Post&),
        const std::function<bool(const Post&)>& suits = [](const Post&) { return true; }) const {
        List<Record> page = List<Record>::Empty();
        for (const Text& id : TurnTo(list, offset, limit, suits))
            if (const Post* post = Find(id)) page.push_back(describe(context, *post));
        return page;
    }
    // Others' posts since the last NoteReading, which is called when the player has read the newest.
    Posts::Ids ListNewIds() const;
    void NoteReading();

    // If a reply is lost, the game sends the same text again. These functions find the post or comment that already has
    // this text, if the player wrote it in the last minutes.
    const Post* FindRepeated(const Text& content) const;
    std::optional<Comment> FindRepeatedComment(const Text& id, const Text& content) const;

    // Adds a post, whose id begins with the prefix. When there are too many, an old one makes room.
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

// Refuses an empty text, or one that is longer than this many UTF-16 units.
void RequireWords(const Text& text, int32_t longest);
// Fills the entry with the id, nickname, picture and level of a player.
void Sign(const RequestContext& context, BriefPlayer& entry, const Text& playerId);

// The counts leave out players who block the requesting player or are blocked by them, and comments that the player has
// reported or discarded. The lists do the same.
int32_t CountLoves(const RequestContext& context, const Writing& writing);
int32_t CountComments(const RequestContext& context, const Post& post);
ReadingHistory::PreferenceType GetMark(const Writing& writing, const Text& readerId);
// Sets the requesting player's mark. NONE removes it.
void Mark(const RequestContext& context, Writing& writing, ReadingHistory::PreferenceType mark);
// A page of those who love a post or a comment, the latest first. `name` is a unique name for the list.
List<BriefPlayer> ListLovers(RequestContext& context, const std::string& name, const Writing& writing, int32_t offset,
                             int32_t limit);
