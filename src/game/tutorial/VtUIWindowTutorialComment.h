// The window in which a villager explains a step of a tutorial. The step chooses the villager, writes the text into
// CDTutorial::Get(), and moves the window away from the objects that the player has to touch.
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
    // Closes the window. The window stays open until this call, even if the UI mode changes.
    void Close();

    // Set by the layout.
    Ref<VtObjectHandler> NPC_Handler;
    Ref<UIRect> NPC_Rect;  // clips the villager's picture at the waist
    Ref<Label> Label_Comment;

    float offset_Y = 0;
};
