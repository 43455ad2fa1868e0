/*
 * Opens the swap window if CDRoomSwap accepts the room, and otherwise lets it report the error.
 * CheckRoomSwap must come first, because the window's context and the later RoomSwap use the same
 * shared object.
 */
#include "game/edit/rooms/VtUIWindowRoomSwap.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "game/edit/rooms/CDRoomSwap.h"
#include "game/sound/CDMusicBox.h"
#include "game/sound/VtRequestMusicBox.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/MessageBoxAnswers.h"

DESCRIBE_EMPTY(VtUIWindowRoomSwap, VtUIWindow)
HANDLERS(VtUIWindowRoomSwap, HANDLER(OnClick_RoomSwap))

void VtUIWindowRoomSwap::ShowRoomSwap(std::shared_ptr<CDRoomInfo> roominfo) {
    CDRoomSwap& swap = *CDRoomSwap::Get();
    swap.CheckRoomSwap(std::move(roominfo)) ? ShowWindow() : swap.ShowErrorMsgBox();
}

void VtUIWindowRoomSwap::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    SetContext(CDRoomSwap::Get());
}

void VtUIWindowRoomSwap::OnClick_RoomSwap() {
    if (!CDRoomSwap::Get()->isHaveActiveMusicBox) return StartSwap();
    const auto silenceAndSwap = [this] {
        // The music is dealt with before the swap starts. This runs on the player's consent, so a
        // refusal leaves the music, the window and the home as they are.
        CDMusicBox::Get()->PlayCurrentFieldBGM();
        VtTask::Request(VtRequest::_ChangeMusicBoxReq(0));
        StartSwap();
    };
    VtString::MsgBox(Ref_MessageBox::EditeMode_MusicBox_ASK, OnOkYes(this, silenceAndSwap));
}

void VtUIWindowRoomSwap::StartSwap() {
    CloseWindow();
    CDRoomSwap::Get()->RoomSwap();
}
