// A window that lists the positions in a guild. Each row shows a position's requirement and bonuses.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/window/VtUIWindow.h"

class Label;
class Sprite;
class Toggle;
class VtUILayoutScrollView;

struct CDGuildPositionBoardInfo {
    Text PostionName, Desc1, Desc2, Icon;
    int32_t UserDPoint;  // the required contribution for plain members, or the required guild level for others
    int32_t PositionID;  // unique only among the positions of one member type
};

// The positions that a guild's master, decorator and plain members can have, as the tables list them.
class CDGuildPositionBoard final : public Context, public SharedContext<CDGuildPositionBoard> {
    CLASS_TYPE(CDGuildPositionBoard)

public:
    void SetGuildPostionInfo();

    List<CDGuildPositionBoardInfo> MasterPositionBoard, EditorPositionBoard;
    List<CDGuildPositionBoardInfo> GuildPositionBoard;  // the positions of plain members
};

class VtUILayoutGuildPositionBoard final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutGuildPositionBoard)

public:
    struct GuildPositionInfoListSlotData final : VtUILayoutItem::DrawData {
        GuildPositionInfoListSlotData(const CDGuildPositionBoardInfo& info, int32_t memberType);
        CDGuildPositionBoardInfo position;
        bool isMine;
    };
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;

    // Set by the layout.
    Ref<Label> m_NameLabel, m_PointLabel, m_Desc1Label, m_Desc2Label;
    Ref<Sprite> m_Icon;
    Ref<Node> m_OwnMark;
};

class VtUIWindowGuildPositionBoard final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuildPositionBoard)

public:
    void ShowGuildPositionPopup() { ShowWindow(); }
    void OnShowBefore() override;
    // Selects the master's tab.
    void OnShowAfter() override;
    // Closes the window, and ends its UI mode.
    void OnButton_Close();

    // Set by the layout. Each list has a tab.
    Ref<VtUILayoutScrollView> m_MasterList, m_EditorList, m_MemberList;
    Ref<Toggle> m_OnMasterTab;
};
