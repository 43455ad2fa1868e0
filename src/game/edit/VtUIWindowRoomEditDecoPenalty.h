// The guide who tells the player, while the home is furnished, how crowded it is getting.
#pragma once

#include "ui/window/VtUIWindow.h"

class Label;
class VtObjectHandler;

class VtUIWindowRoomEditDecoPenalty final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRoomEditDecoPenalty)

public:
    // Lets a character say how crowded the home is or, with isLimit, that nothing more fits.
    void ShowTalk(bool isLimit);

    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnUpdateUI() override;

    // Set by the layout.
    Ref<Node> Corner;  // all that the window shows
    Ref<VtObjectHandler> ObjectHandler;
    Ref<VtUITweenAnimPlayer> TalkTweenGroup;  // the speech bubble
    Ref<Label> TalkText;
    float DecoPenaltyRate_WarningValue = 90;
    float AutoHideSeconds = 4.5f;

private:
    float mElapedSeconds = 0;
};
