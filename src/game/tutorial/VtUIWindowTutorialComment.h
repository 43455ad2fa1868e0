// The line with which a villager introduces a step of a tutorial. The step chooses the speaker, writes the line into
// the shared CDTutorial, and moves the window away from what the player has to touch.
#pragma once

#include "ui/window/VtUIWindow.h"

class Label;
class UIRect;
class VtObjectHandler;

class VtUIWindowTutorialComment final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowTutorialComment)

public:
    void OnShowBefore() override;
    void OnShowAfter() override;

    void SetNPCObject(int32_t npcId);
    // Sets how far the window stands above the middle of the screen.
    void SetOffsetY(float y);
    // Closes the window. A change of the UI mode doesn't, since the player still has to read the line.
    void Close();

    // Set by the layout.
    Ref<VtObjectHandler> NPC_Handler;
    Ref<UIRect> NPC_Rect;  // cuts the speaker off at the waist
    Ref<Label> Label_Comment;

    float offset_Y = 0;
};
