// The HUD of a visit: the strip of friends or visitors, the neighbours to go on to, and the way home. VtRequestVisit
// tells it of each visit once the host's home is loading; CDVisitInfo holds what it shows.
#pragma once

#include "ui/window/VtUIWindow.h"

struct FriendInfo;
struct RES_VISIT_USER;
struct UserHarvestFriendHeart;
struct UserVisitHistoryEx;
struct VisitToOtherHomeRes;

class VtUIWindowFriendRoomTop final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFriendRoomTop)

public:
    // Shows a visit that begins.
    void UserVisit(const VisitToOtherHomeRes& res);
    void UserVisit(const RES_VISIT_USER& res);
    // Takes over the host, also after the player has changed the relation to them.
    void UpdateVisitFriendInfo_Nimbo(const FriendInfo& info);
    // After the friend lists have changed.
    void UpdateList();
    // A page of those who have visited the player's own home.
    void Res_GetVisitHistory_Nimbo(List<UserVisitHistoryEx> historys);
    // After a heart was taken, or a dish eaten from.
    void UpdateTodayHeartCount(const UserHarvestFriendHeart& harvestHeartInfo, int32_t TodayCount);
    void UpdateEatFood();

    // Chooses the tab with which the next visit opens: the player's friends, or their visitors.
    void StateFriendVisit();
    void StateMyVisitor();

    // Returns to the player's own home.
    void OnTavrin();
};
