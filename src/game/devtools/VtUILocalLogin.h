// A part of the login window. Developers can choose any player there and enter the developer mode.
#pragma once

#include "engine/asset/Messages.h"
#include "engine/ui/UIInput.h"

class VtUILocalLogin final : public Component {
    CLASS_TYPE(VtUILocalLogin)

public:
    void OnButton_LoginToLocal();
    void OnButton_LoginToServer();

    Ref<UIInput> InputName;
};
