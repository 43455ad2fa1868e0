// The two places where players post: the timeline, and the board of the player's guild. Both use the same lists, rows,
// threads of comments and menus; what differs stands here. A post of the guild's board is an Article, too.
#pragma once

#include "engine/scene/Routine.h"
#include "game/timeline/feed/VtTimelineMgr.h"

class ListPage;
class VtUIWindowArticleList;
enum class eVtWindowType : int32_t;

struct ArticlePlace {
    // Requests, for VtTask::Request. A page is everybody's or only the player's own, and goes to the list's AddPage.
    Routine (*getPage)(ListPage page, bool isMine);
    Routine (*prefer)(Text articleId, bool isLoved);

    VtUIWindowArticleList* (*getList)();             // null while it is hidden
    void (*open)(const SharedArticle& article);      // with its comments
    void (*openMenu)(const SharedArticle& article);  // to delete, hide or report it
    void (*write)();                                 // a new one
};

extern const ArticlePlace timelinePlace, guildBoardPlace;

// That of a row in one of the place's windows.
const ArticlePlace& PlaceOf(eVtWindowType window);
