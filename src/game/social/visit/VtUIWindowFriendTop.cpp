/*
 * Fills the window from CDVisitInfo when it is shown, and clears the face and the message when it
 * is hidden. Once the show animation has ended, OnTodayMessage opens the message and starts
 * CloseTodayMessage, which closes it after a delay. Taps on the profile are passed on to the HUD,
 * VtUIWindowFriendRoomTop.
 */
#include "game/social/visit/VtUIWindowFriendTop.h"

#include "engine/asset/Fields.h"
#include "game/player/CDProfile.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/profile/VtUIFace.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/social/visit/CDVisitInfo.h"
#include "game/social/visit/VtUIWindowFriendRoomTop.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowFriendTop, VtUIWindow, FIELD(TodayMsgShowTime), FIELD(TodayMsg), FIELD(Face))
HANDLERS(VtUIWindowFriendTop, HANDLER(OnTodayMessage), HANDLER(OnClickProfile))

void VtUIWindowFriendTop::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    SetContext(CDVisitInfo::Get());
}

void VtUIWindowFriendTop::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(CDVisitInfo::Get());  // each login makes a new CDVisitInfo
    if (const std::shared_ptr<NimboFriendInfo> host = CDVisitInfo::Get()->VisitUserNimbo; host && Face)
        Face->Show(*host);
}

void VtUIWindowFriendTop::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    OnTodayMessage();
}

void VtUIWindowFriendTop::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (Face) Face->Clear();
    VtUtil::SetActive(TodayMsg.Get(), false);
}

void VtUIWindowFriendTop::OnTodayMessage() {
    // Ends the timer of an earlier call. Otherwise, a tap 3 seconds into a 5-second message would
    // leave only 2 more seconds.
    StopAll();
    if (!TodayMsg || VtGlobalUserMgr::Get()->FriendData()->Profile->TodayMessage().empty()) return;
    TodayMsg->SelfEnable();
    Start(CloseTodayMessage());
}

Routine VtUIWindowFriendTop::CloseTodayMessage() {
    co_await Seconds(TodayMsgShowTime);
    // Checked again, because the layout's object can be gone after the wait.
    if (TodayMsg) TodayMsg->SelfDisable();
}

void VtUIWindowFriendTop::OnClickProfile() {
    if (VtUIWindowFriendRoomTop* hud = VtUIMode::WindowFriendRoomTop()) hud->OnClickProfile();
}
