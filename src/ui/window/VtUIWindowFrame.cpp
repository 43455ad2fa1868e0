/*
 * Compares panel depths: a lower depth counts as behind. An equal depth doesn't, so a panel is
 * never behind itself.
 */
#include "ui/window/VtUIWindowFrame.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Panel.h"

DESCRIBE_EMPTY(VtUIWindowFrame, Component)

bool VtUIWindowFrame::IsAnyBehind(const Panel& panel) {
    return std::ranges::any_of(all, [&](const VtUIWindowFrame* frame) {
        const Panel* window = frame->GetAbove<Panel>();
        return window && window->GetDepth() < panel.GetDepth();
    });
}
