// A line of the cheat console.
#pragma once

#include "engine/ui/Label.h"
#include "ui/layout/VtUIListView.h"

class VtUIConsoleSlot final : public VtUIListViewItem {
    CLASS_TYPE(VtUIConsoleSlot)

public:
    void SetConsoleSlot(const std::string& text);
    void EmptySlot() { SetConsoleSlot(""); }

    Ref<Label> m_ConsoleLabel;
};
