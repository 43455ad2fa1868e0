#include "game/quest/guide/VtUIWindowGuideBookMain.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowGuideBookMain, VtUIWindow)

void VtUIWindowGuideBookMain::init() { NotBuilt(); }

void VtUIWindowGuideBookMain::OnResGetUserCollectionBookItems() { NotBuilt(); }
