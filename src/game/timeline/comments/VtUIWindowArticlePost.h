// An article with its comments, and the line in which the player writes one. The windows for the timeline and for the
// guild's board derive from it. The latest comment stands at the bottom; earlier ones are loaded above it.
#pragma once

#include "game/timeline/comments/VtUIWindowTimelineCommentWrite.h"
#include "ui/layout/PagedList.h"

class VtUIWindowArticlePost : public VtUIWindowTimelineCommentWrite {
    CLASS_TYPE(VtUIWindowArticlePost)

public:
    VtUIWindowArticlePost(const ArticlePlace& place, eVtWindowType window)
        : VtUIWindowTimelineCommentWrite(place), window(window) {}

    void OnShowAfter() override;
    void OnHideAfter() override;

    void Open(SharedArticle article);
    // Lowers the window again. It was raised if it opened over the window with the posts of a hashtag.
    void RevertPanelDepth() { RaisePanels(false); }
    // The article on the screen, or the last one shown. If the window reopens without a new article, it shows this one.
    const SharedArticle& CurArticle() const { return mCurArticle; }

    void GetNextComment();

    // The server's answers. Those about another article are dropped.
    void AddComment(const Text& articleId, const ListPage& page, const List<Comment>& comments, int32_t commentCount);
    void OnWritten(const Comment& comment) override;

    // Change a comment that is shown.
    void RemoveComment(const Comment& comment);
    void SetLoved(const Comment& comment, bool isLoved);
    void UpdateCommentLoveCount(const Text& articleId, int32_t commentNo, int32_t loveCount);
    // Removes the comments of somebody whom the player has blocked, or who blocks the player, and closes if the article
    // is theirs.
    void RefreshBlockUser(const Text& playerId);
    // Call this after the player has changed their name or main photo.
    void UpdateMyProfileUrl(const Text& Url);

    // Set by the layout.
    Ref<VtUILayoutScrollView> LayoutScrollView;
    Ref<UIRect> ListBox;     // the comments; extends over WriteBox if nobody may comment
    Ref<UIWidget> WriteBox;  // the line in which the player writes

private:
    void RaisePanels(bool isRaised);
    void ShowArticle();
    void MakeRoomForLine(bool canComment);
    static Routine _LoadComments(const ArticlePlace& place, Text articleId, ListPage page);
    void ShowHead(bool hasMore);
    void RefreshArticleCommentCount(int32_t count);
    void FocusWriteComment();

    const eVtWindowType window;
    PagedList::Row articleRow, moreRow;
    PagedList comments;
    int32_t WriteCommentNo = -1;     // the comment just written, until it is shown
    std::optional<int32_t> lineTop;  // the top of WriteBox, where ListBox ends while both are shown
    bool bAddDepth = false;          // whether RaisePanels has raised the panels
};
