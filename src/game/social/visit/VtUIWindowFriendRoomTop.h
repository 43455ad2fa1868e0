// The HUD of a visit. It has a list of friends or visitors, and buttons to visit the previous or the next friend, to
// send gifts, and to go home. The HUD shows the data in CDVisitInfo.
#pragma once

#include "ui/layout/PagedList.h"
#include "ui/window/VtUIWindow.h"

class NimboFriendInfo;
class Toggle;
class VtUILayoutScrollView;
class VtUIFace;
enum class Ref_MessageBox : int32_t;
struct UserHarvestFriendHeart;
struct UserVisitHistoryEx;

class VtUIWindowFriendRoomTop final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowFriendRoomTop)

public:
    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnShowActionFinish() override;
    void OnHideAfter() override;
    void ClearLayoutScrollView(bool withDrawItem) override;

    // Called when a visit begins. Shows the data of CDVisitInfo.
    void UserVisit();
    // Show the changes of the friend lists. UpdateByEdit first sorts the friends again.
    void UpdateList();
    void UpdateByEdit();
    // Adds a page to the list of the player's visitors.
    void Res_GetVisitHistory_Nimbo(const ListPage& page, List<UserVisitHistoryEx> historys);
    // Update the marks in the list after the player has taken a heart or eaten from a dish. UpdateTodayHeartCount also
    // counts the heart, so call it only once for each heart.
    void UpdateTodayHeartCount(const UserHarvestFriendHeart& harvestHeartInfo, int32_t TodayCount);
    void UpdateEatFood();

    // Choose the tab with which the list opens next: the player's friends, or the player's visitors.
    void StateFriendVisit() { bMyFriendVisit = true; }
    void StateMyVisitor() { bMyFriendVisit = false; }

    void OnOpenList();
    void OnCloseList();
    void OnClickFriendList();
    void OnClickMyVisitorList();
    void OnClickSortToggle();
    void OnPrevVisit();
    void OnNextVisit();
    void OnFriendAdd();
    void OnClickProfile();
    // Returns to the player's own home.
    void OnTavrin();
    // Ends the visit after one of the two players has blocked the other. The message `why` is shown first.
    static void LeaveBlocked(Ref_MessageBox why);

    // Set by the layout.
    Ref<VtUISubState> UISubState;  // the list is open in the state Friends_List_Show
    Ref<VtUILayoutScrollView> FriendLayoutScrollView;
    Ref<Toggle> ToggleFriend, ToggleMyVisitor, ToggleSort;
    Ref<VtUIFace> PrevFace, NextFace;

private:
    using Friend = std::shared_ptr<NimboFriendInfo>;

    bool IsListOpen() const;
    void RaiseGiftTag();
    void FillStrip(bool keepPosition);
    std::vector<VtUILayout::Data> GetRows() const;
    void FocusHost();
    void UpdateShortcut();
    void ShowNeighbours(const Friend& previous, const Friend& next);
    void UpdateMarks();

    bool bMyFriendVisit = true;  // the friends' tab is chosen, not the visitors'
    bool bShowGiftTag = true;    // whether the gift button can still be marked as new
    glm::vec2 ScrollPositionMyFriend{0};
    PagedList visitors;
};
