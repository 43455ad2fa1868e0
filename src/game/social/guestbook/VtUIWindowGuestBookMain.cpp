#include "game/social/guestbook/VtUIWindowGuestBookMain.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowGuestBookMain, VtUIWindow)

void VtUIWindowGuestBookMain::ChangeGuestBook(const Text& playerId) { NotBuilt(); }

void VtUIWindowGuestBookMain::SetRefreshButton(bool isShow) { NotBuilt(); }

void VtUIWindowGuestBookMain::OnRefresh() { NotBuilt(); }
