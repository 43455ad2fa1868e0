// The base class of the windows that show an article's comments. It has the input line for a new comment.
#pragma once

#include "game/timeline/feed/VtTimelineMgr.h"
#include "generated/net/timeline.h"
#include "ui/widgets/TextDraft.h"
#include "ui/window/VtUIWindow.h"

class Button;
struct ArticlePlace;

class VtUIWindowTimelineCommentWrite : public VtUIWindow {
    CLASS_TYPE(VtUIWindowTimelineCommentWrite)

public:
    void OnChangeInput();
    // Sends the comment, unless the article's writer blocks the player.
    void OnClickCommentWrite();
    // Called when the server has stored the comment.
    virtual void OnWritten(const Comment& comment);

    // Set by the layout.
    Ref<UIInput> CommentInput;
    Ref<Button> SendButton;

protected:
    explicit VtUIWindowTimelineCommentWrite(const ArticlePlace& place) : place(place) {}
    // Prepares the input line for a comment on mCurArticle. Unsent text stays if it was for the same article.
    void OpenLine();

    const ArticlePlace& place;
    SharedArticle mCurArticle;

private:
    TextDraft draft;
};
