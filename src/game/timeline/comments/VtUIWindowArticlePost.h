// A window with an article, its comments and the input line for a new comment. The windows for the timeline and for the
// guild's board derive from this class. The latest comment is at the bottom. Earlier comments are loaded above it.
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
    // Open() can raise this window above the list of a hashtag's posts. RevertPanelDepth lowers the window again.
    void RevertPanelDepth() { RaisePanels(false); }
    // The article that the window shows or, while the window is hidden, the article that it showed last.
    const SharedArticle& CurArticle() const { return mCurArticle; }

    void GetNextComment();

    // Add comments to the list, if they belong to CurArticle().
    void AddComment(const Text& articleId, const ListPage& page, const List<Comment>& comments, int32_t commentCount);
    void OnWritten(const Comment& comment) override;

    // Change a comment that is shown.
    void RemoveComment(const Comment& comment);
    void SetLoved(const Comment& comment, bool isLoved);
    void UpdateCommentLoveCount(const Text& articleId, int32_t commentNo, int32_t loveCount);
    // Removes the comments by `playerId`, or closes the window if `playerId` wrote the article. Call this when the
    // player has blocked `playerId` or is blocked by `playerId`.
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
    int32_t WriteCommentNo = -1;     // the player's new comment, until the list shows it; otherwise -1
    std::optional<int32_t> lineTop;  // the edge between ListBox and WriteBox
    bool bAddDepth = false;          // whether RaisePanels has raised the panels
};
