// The part of the login window with which developers enter the developer mode as any player.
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
