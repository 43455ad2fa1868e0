// The toast: a line that comes, stays for a moment and goes by itself. Its layout says for how long: when its show
// action has ended, it closes. Feature code shows one with VtString::Notice.
#pragma once

#include "engine/bind/Context.h"
#include "ui/window/VtUIWindow.h"

class CDUICommonNotify final : public Context {
    CLASS_TYPE(CDUICommonNotify)

public:
    OBSERVABLE(std::string, Message, "")
};

class VtUIWindowCommonNotify final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowCommonNotify)

public:
    VtUIWindowCommonNotify() { ApplyShowHideBatchProcessing = false; }

    // Takes the place of the one that is still shown.
    void ShowNotify(const std::string& message);

    void OnAwakeUI() override;

private:
    std::shared_ptr<CDUICommonNotify> NotifyContext = std::make_shared<CDUICommonNotify>();
};
