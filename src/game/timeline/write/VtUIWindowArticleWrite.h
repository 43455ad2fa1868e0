// The base of the windows in which the player writes a post for the timeline or for the guild's board. The text is kept
// until the server has accepted the post, so that the player can try again after a failure.
#pragma once

#include "ui/widgets/TextDraft.h"
#include "ui/window/VtUIWindow.h"

class Button;
class UIInput;

class VtUIWindowArticleWrite : public VtUIWindow {
    CLASS_TYPE(VtUIWindowArticleWrite)

public:
    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnShowActionFinish() override;
    void OnHideAfter() override;

    // Opens the window for a plain text post.
    void SetWriteUserArticle();

    void OnChangeInput();
    // Asks for confirmation if the player has written something.
    void OnClickClose();
    // Sends the post, unless it is being sent already.
    void OnClickWriteGameFeedArticle();

    // Closes the window if the server has accepted the post. Otherwise lets the player try again.
    void OnWritten(bool isTaken);

    // Set by the layout.
    Ref<UIInput> InputContent;
    Ref<Button> ButtonWrite;

protected:
    // Resets the window for a new post.
    virtual void Init();
    virtual UIInput* GetInput() const { return InputContent.Get(); }
    // What the text is for. Unsent text is kept until the window opens for another purpose.
    virtual std::string GetPurpose() const { return "article"; }
    // Whether the post can be sent without text.
    virtual bool CanBeWordless() const { return false; }
    // Logs the player's attempt to send a post. Called before the text is checked.
    virtual void CountAttempt() const;
    // Sends the post, and later reports the outcome to OnWritten.
    virtual void Write(const std::string& words) = 0;

private:
    TextDraft draft;
    bool bWriteEnable = true;
};
