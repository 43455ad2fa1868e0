// Lists the rooms of the current field's group. One tab shows the rooms for sale, the other tab the player's rooms.
#pragma once

#include <set>

#include "ui/window/VtUIWindow.h"

class VtUILayoutRoomSlot;
class VtUILayoutScrollView;
class VtUISwipeToggle;

enum class eRoomListTabType : int32_t { None = 0, Buy = 1, Manage = 2 };
ENUM_TYPE(eRoomListTabType)

class VtUIWindowRoomList final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRoomList)

public:
    static inline bool ON_LocationView = true;  // the slots show a room's place on a map, instead of its picture

    // A room is marked as new until the player leaves the tab that has shown it.
    static void AddNewTag(int32_t uniqueKey) { m_NewTagList.insert(uniqueKey); }
    static bool HasNewTag(int32_t uniqueKey) { return m_NewTagList.contains(uniqueKey); }
    static void ClearNewTags() { m_NewTagList.clear(); }

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnHideAfter() override;
    void ClearLayoutScrollView(bool withDrawData) override;

    void UpdateRequestSelectTabByType(eRoomListTabType tabType);
    void OnValueChange_LocationToggle();
    // Redraw the tab with the rooms for sale, or the tab with the player's rooms. Do nothing if the tab is hidden.
    void RefreshBuyInfos();
    void RefreshHavInfos();

    // Set by the layout.
    Ref<Node> BuyRoomRoot, HavRoomRoot, HavRoomNone, NewTagRoot;
    Ref<VtUILayoutScrollView> BuyRoomLayout, HavRoomLayout;
    Ref<VtUISwipeToggle> ToggleViewLocation;

private:
    void SetToggleButtons();
    void UpdateLayoutScroll();
    void ForgetShownTags();
    void UpdateTagInfo();
    void ForEachSlot(void (VtUILayoutRoomSlot::*operation)());
    void OnLayoutScrollView_DragStart();
    void OnLayoutScrollView_DragFinish();

    static inline std::set<int32_t> m_NewTagList;  // unique keys

    eRoomListTabType m_CurrentTabType = eRoomListTabType::None;
    bool m_bClearNewTags = false;
};

// Put this component on the node of a tab's Toggle. It switches the list to that tab.
class VtUIRoomListTabHandler final : public Component {
    CLASS_TYPE(VtUIRoomListTabHandler)

public:
    void UpdateTabByType();

    eRoomListTabType m_TabType = eRoomListTabType::None;
};
