// A tooltip that follows a slot and has one line of text. Its layout is ItemTooltip.
#pragma once

#include "ui/common/VtUIWindowToolTip.h"

class VtUIWindowInventoryItemInfo final : public VtUIWindowToolTip {
    CLASS_TYPE(VtUIWindowInventoryItemInfo)

public:
    void ShowInvenItemInfo(const std::string& text, Node& target, eVtUITooltipOption option, Pivot pivot);
    void OnShowAfter() override;
};
