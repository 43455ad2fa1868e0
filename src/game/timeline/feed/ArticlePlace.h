// The two places where players post: the timeline, and the board of the player's guild. Both use the same lists, rows,
// comment windows and menus. An ArticlePlace holds what differs between the two places.
#pragma once

#include "engine/scene/Routine.h"
#include "game/timeline/feed/VtTimelineMgr.h"

class CDProfile;
class ListPage;
class VtUIWindowArticleList;
class VtUIWindowArticlePost;
enum class eVtWindowType : int32_t;
enum class Ref_MessageBox : int32_t;
struct Comment;
struct GuildBoard;
struct WriteComment;

struct ArticlePlace {
    // Requests about posts. Send them with VtTask::Request. With isMine, getPage loads only the player's own posts.
    Routine (*getPage)(ListPage page, bool isMine);
    Routine (*prefer)(Text articleId, bool isLoved);
    Routine (*remove)(Text articleId);
    // Hide a post from the player. `report` also tells the operators. In guildBoardPlace, both pointers are null.
    Routine (*hide)(Text articleId);
    Routine (*report)(Text articleId);

    // Requests about the comments on a post. hideComment and reportComment are null in guildBoardPlace.
    Routine (*getComments)(Text articleId, ListPage page);
    Routine (*writeComment)(WriteComment comment);
    Routine (*preferComment)(Comment comment, bool isLoved);
    Routine (*removeComment)(Comment comment);
    Routine (*hideComment)(Comment comment);
    Routine (*reportComment)(Comment comment);
    bool hasReaderLists;  // whether the place can show who loves a post or a comment

    VtUIWindowArticleList* (*getList)();  // returns null while the list is hidden
    void (*write)();                      // opens the window for a new post
    eVtWindowType post, menu;

    void open(const SharedArticle& article) const;      // with its comments
    void openMenu(const SharedArticle& article) const;  // to delete, hide or report it
    void openMenu(const Comment& comment) const;
    VtUIWindowArticlePost* getPost() const;  // the window of the open post; null if none is open

    // Remove a post, a comment, or everything by one player from all open windows of this place.
    void ForgetArticle(const Text& articleId) const;
    void ForgetComment(const Comment& comment) const;
    void ForgetAuthor(const Text& playerId) const;
    // Updates the heart and the love count of a comment on the screen, without waiting for the server.
    void SetLoved(const Comment& comment, bool isLoved) const;
    // Return a callback that calls ForgetArticle or ForgetComment. Pass the callback to UnlessGone.
    std::function<void()> forgetting(const Text& articleId) const;
    std::function<void()> forgetting(const Comment& comment) const;
    // Whether the author `playerId` blocks the player. If so, shows the message `why`, and removes the author's posts.
    bool IsRefusedBy(Text playerId, Ref_MessageBox why) const;
};

extern const ArticlePlace timelinePlace, guildBoardPlace;

// Shows the player's new name and main photo on their posts and comments. Call this after the name or the photo has
// changed.
void SignMyWords(const CDProfile& me);

// The place whose posts a window shows: the timeline or the guild's board.
const ArticlePlace& PlaceOf(eVtWindowType window);

SharedArticle ToArticle(const GuildBoard& board);
