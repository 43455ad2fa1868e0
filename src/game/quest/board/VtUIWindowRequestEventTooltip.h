// Lists what changes during the request board's event.
#pragma once

#include "ui/window/VtUIWindow.h"

class Label;

class VtUIWindowRequestEventTooltip final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRequestEventTooltip)

public:
    void OnShowBefore() override;

    List<Ref<Label>> LabelList;  // one for each line of the tooltip; set by the layout
};
