#include "game/edit/VtUIWindowObjectCircleUI.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowObjectCircleUI, VtUIWindow)

void VtUIWindowObjectCircleUI::ShowCircleUI() { NotBuilt(); }

void VtUIWindowObjectCircleUI::OnUpdateUI() { NotBuilt(); }

void VtUIWindowObjectCircleUI::UpdateFoodPasswordState() { NotBuilt(); }

void VtUIWindowObjectCircleUI::HideCircleUI() { NotBuilt(); }

void VtUIWindowObjectCircleUI::OnHideAfter() { NotBuilt(); }

void VtUIWindowObjectCircleUI::EnableSellAndKeep(VtPlacementObject& held) { NotBuilt(); }

void VtUIWindowObjectCircleUI::ShowPassword(const List<int32_t>& entries) { NotBuilt(); }

void VtUIWindowObjectCircleUI::Follow() { NotBuilt(); }
