// The toast, a brief message that closes by itself. If possible, the toast appears where it covers no text or button of
// the window in front. Feature code shows a toast with VtString::Notice.
#pragma once

#include "engine/bind/Context.h"
#include "ui/window/VtUIWindow.h"

class UIRect;
class UIWidget;

class CDUICommonNotify final : public Context {
    CLASS_TYPE(CDUICommonNotify)

public:
    OBSERVABLE(std::string, Message, "")
};

class VtUIWindowCommonNotify final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowCommonNotify)

public:
    VtUIWindowCommonNotify() { ApplyShowHideBatchProcessing = false; }

    // Replaces the toast that is showing.
    void ShowNotify(const std::string& message);

    void OnAwakeUI() override;
    void OnShowAfter() override;

    // Set by the layout.
    Ref<Node> Body;
    Ref<UIWidget> Back;

private:
    void ShowWhenSettled(double latest);
    void FindPlace();
    glm::vec2 GetUsualPoint() const;  // the toast's usual place on the screen
    std::vector<Rect> FindAreasToSpare() const;
    Rect AreaOf(const UIRect& part) const;

    float usualHeight = 0;
    std::shared_ptr<CDUICommonNotify> NotifyContext = std::make_shared<CDUICommonNotify>();
};
