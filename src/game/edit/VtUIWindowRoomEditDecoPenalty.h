// While the player furnishes the home, this window shows a character who says how crowded the home is.
#pragma once

#include "ui/window/VtUIWindow.h"

class Label;
class VtObjectHandler;

class VtUIWindowRoomEditDecoPenalty final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRoomEditDecoPenalty)

public:
    // The character says how crowded the home is. If isLimit is true, the character says that nothing more fits.
    void ShowTalk(bool isLimit);

    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnUpdateUI() override;

    // Set by the layout.
    Ref<Node> Corner;  // contains everything that the window shows
    Ref<VtObjectHandler> ObjectHandler;
    Ref<VtUITweenAnimPlayer> TalkTweenGroup;  // the speech balloon
    Ref<Label> TalkText;
    float DecoPenaltyRate_WarningValue = 90;
    float AutoHideSeconds = 4.5f;

private:
    float mElapedSeconds = 0;
};
