// The column of icons at the top left of the HUD. If there are many, the last icons are hidden until the player
// taps the More button. A touch on the field hides them again.
#pragma once

#include "ui/window/VtUIWindow.h"

class Panel;
class VtFieldDepthChecker;
class VtUIChildWidgetAlign;
enum class eVtInputEvent : int32_t;

class VtUIWindowPanelhudGroupLT final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPanelhudGroupLT)

public:
    static constexpr int32_t MostIcons = 4;  // in a folded column, including the More button

    void OnShowAfter() override;
    void OnUpdateUI() override;

    void ShowDailyMissionIcon(bool isShow);
    void ShowLoginBonusRetentionIcon(bool isShow);
    void ShowRetentionQuestIcon(bool isShow);
    void ReAlign();
    void OnButton_More();
    // The lower right corner of the icons, in the UI's world space, with a margin around them.
    glm::vec3 GetCorner(float margin) const;

    // Set by the layout.
    Ref<VtUIChildWidgetAlign> buttonAlign;
    Ref<Panel> Column;  // clips the icons that are folded away
    Ref<Node> MoreButton;

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnInputEvent(eVtInputEvent inputEvent, VtFieldDepthChecker* object);
    int32_t CountIcons() const;
    void Fold();

    bool isUnfolded = false;
    int32_t iconCount = 0;
    float height = 0;  // the height of the visible icons
};
