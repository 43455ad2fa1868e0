#include "game/edit/VtUIWindowRoomEditDecoPenalty.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowRoomEditDecoPenalty, VtUIWindow)

void VtUIWindowRoomEditDecoPenalty::ShowTalk(bool isLimit) {
    mElapedSeconds = 0;
    NotBuilt();
}

void VtUIWindowRoomEditDecoPenalty::OnShowBefore() { NotBuilt(); }

void VtUIWindowRoomEditDecoPenalty::OnShowAfter() { NotBuilt(); }

void VtUIWindowRoomEditDecoPenalty::OnUpdateUI() { NotBuilt(); }
