#include "game/social/visit/VtUIWindowFriendRoomTop.h"

#include "game/NotBuilt.h"
#include "generated/net/social.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowFriendRoomTop, VtUIWindow)

void VtUIWindowFriendRoomTop::UserVisit(const VisitToOtherHomeRes& res) { NotBuilt(); }

void VtUIWindowFriendRoomTop::UserVisit(const RES_VISIT_USER& res) { NotBuilt(); }

void VtUIWindowFriendRoomTop::UpdateVisitFriendInfo_Nimbo(const FriendInfo& info) { NotBuilt(); }

void VtUIWindowFriendRoomTop::UpdateList() { NotBuilt(); }

void VtUIWindowFriendRoomTop::Res_GetVisitHistory_Nimbo(List<UserVisitHistoryEx> historys) { NotBuilt(); }

void VtUIWindowFriendRoomTop::UpdateTodayHeartCount(const UserHarvestFriendHeart& harvestHeartInfo,
                                                    int32_t TodayCount) {
    NotBuilt();
}

void VtUIWindowFriendRoomTop::UpdateEatFood() { NotBuilt(); }

void VtUIWindowFriendRoomTop::StateFriendVisit() { NotBuilt(); }

void VtUIWindowFriendRoomTop::StateMyVisitor() { NotBuilt(); }

void VtUIWindowFriendRoomTop::OnTavrin() { NotBuilt(); }
