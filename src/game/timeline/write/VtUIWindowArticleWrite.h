// Where the player writes a post: the base of the timeline's window and of the guild board's, which say where the post
// goes. The words stay until the server has taken them, so a post that was not sent can be sent again.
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

    // Opens the window for a post of the player's own words.
    void SetWriteUserArticle();

    void OnChangeInput();
    // Asks first if words would be lost.
    void OnClickClose();
    // Sends the post. Does nothing while one is under way.
    void OnClickWriteGameFeedArticle();

    // Closes the window if the post was taken, or lets the player try again.
    void OnWritten(bool isTaken);

    // Set by the layout.
    Ref<UIInput> InputContent;
    Ref<Button> ButtonWrite;

protected:
    // Forgets what was to be posted.
    virtual void Init();
    virtual UIInput* GetInput() const { return InputContent.Get(); }
    // What the words are for. Unsent words come back when the window opens for the same purpose.
    virtual std::string GetPurpose() const { return "article"; }
    // Whether the post can do without words.
    virtual bool CanBeWordless() const { return false; }
    // Logs the attempt for the operators, also if its words are refused.
    virtual void CountAttempt() const;
    // Starts the request, whose routine ends with OnWritten.
    virtual void Write(const std::string& words) = 0;

private:
    TextDraft draft;
    bool bWriteEnable = true;
};
