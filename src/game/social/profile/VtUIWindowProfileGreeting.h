// The message of the day and the six greetings for visitors, each with a button to edit it.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtUIWindowProfileGreeting final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowProfileGreeting)

public:
    void OnButton_Today();
    void OnButton_Heart01();
    void OnButton_Heart02();
    void OnButton_Heart03();
    void OnButton_Food01();
    void OnButton_Food02();
    void OnButton_Food03();
};
