// The menu of an article or a comment. The player can delete, hide or report the article or comment, and can report its
// writer. Each choice must be confirmed. The menus of the timeline and of the guild's board derive from this class.
#pragma once

#include "game/timeline/feed/VtTimelineMgr.h"
#include "generated/net/timeline.h"
#include "ui/window/VtUIWindow.h"

class Button;
class UIWidget;
class VtUIChildWidgetAlign;
struct ArticlePlace;
enum class Ref_MessageBox : int32_t;

class VtUIWindowArticleSetting : public VtUIWindow {
    CLASS_TYPE(VtUIWindowArticleSetting)

public:
    explicit VtUIWindowArticleSetting(const ArticlePlace& place) : place(place) {}

    void Open(const SharedArticle& article);
    void Open(const Comment& comment);
    void OnHideAfter() override;

    void OnClickDelete();
    void OnClickHide();
    void OnClickReport();
    // Reports the writer to the operators, by mail.
    void OnClickUserReport();
    // Only closes the menu. The button that shares an article is in the article's row.
    void OnClickShare() { CloseWindow(); }

    // Closes the menu if it is about this article or comment.
    void CloseFor(const Text& articleId);
    void CloseFor(const Comment& comment);

    // Set by the layout. The box is as high as the buttons need.
    Ref<UIWidget> Box;
    Ref<VtUIChildWidgetAlign> Buttons;
    Ref<Button> Button_UserReport;

private:
    using ArticleRequest = Routine (*)(Text articleId);
    using CommentRequest = Routine (*)(Comment comment);
    void Open(const Text& writerId, const Text& nickname, bool isFromOperators);
    void FitBox();
    void Ask(Ref_MessageBox question, ArticleRequest aboutArticle, CommentRequest aboutComment);

    const ArticlePlace& place;
    SharedArticle mArticle;
    std::optional<Comment> mComment;
    Text writerName;
};
