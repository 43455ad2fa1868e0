// The toast: a message that appears briefly. It closes when its layout's show action ends. Feature code shows one with
// VtString::Notice.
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

    // Replaces the toast that is showing.
    void ShowNotify(const std::string& message);

    void OnAwakeUI() override;

private:
    std::shared_ptr<CDUICommonNotify> NotifyContext = std::make_shared<CDUICommonNotify>();
};
