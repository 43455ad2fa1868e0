/*
 * Reads the positions of the three member types from their tables and lists each type separately.
 * Whenever the window is about to be shown, OnShowBefore has CDGuildPositionBoard read the tables
 * again and builds the rows from its lists. Each row's data compares itself with the player's
 * profile once, when it is created, and OnSpawnedDrawItem only displays the outcome.
 */
#include "game/guild/members/VtUIWindowGuildPositionBoard.h"

#include "core/text/VtUtilText.h"
#include "data/rules/GuildTerms.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "game/guild/office/GuildRecords.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_EditorPosition.h"
#include "generated/data/DBC_LeaderPosition.h"
#include "generated/data/DBC_MemberPosition.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(CDGuildPositionBoard, Context)
DESCRIBE(VtUILayoutGuildPositionBoard, VtUILayoutDrawItem, FIELD(m_NameLabel), FIELD(m_PointLabel), FIELD(m_Desc1Label),
         FIELD(m_Desc2Label), FIELD(m_Icon), FIELD(m_OwnMark))
DESCRIBE(VtUIWindowGuildPositionBoard, VtUIWindow, FIELD(m_MasterList), FIELD(m_EditorList), FIELD(m_MemberList),
         FIELD(m_OnMasterTab))
HANDLERS(VtUIWindowGuildPositionBoard, HANDLER(OnButton_Close))

template <class DBC>
static List<CDGuildPositionBoardInfo> ReadPositions(int32_t DBC::* need) {
    // One template serves all three tables, because they share the columns named here. Only the
    // requirement is in a different column, which `need` points to: with
    // &DBC_LeaderPosition::GuildLevel, a row whose GuildLevel is 5 gets a UserDPoint of 5.
    auto positions = List<CDGuildPositionBoardInfo>::Empty();
    for (const Row<DBC> row : DBC::GetAll())
        positions.push_back({.PostionName = TranslateGuildText(row->Position_Name),
                             .Desc1 = TranslateGuildText(row->Desc1),
                             .Desc2 = TranslateGuildText(row->Desc2),
                             .Icon = row->Icon,
                             .UserDPoint = *row.*need,
                             .PositionID = row->Pos_Id});
    return positions;
}

// Replaces each list as a whole, so repeated calls do not pile up duplicates.
void CDGuildPositionBoard::SetGuildPostionInfo() {
    GuildPositionBoard = ReadPositions(&DBC_MemberPosition::Req_DPoint);
    MasterPositionBoard = ReadPositions(&DBC_LeaderPosition::GuildLevel);
    EditorPositionBoard = ReadPositions(&DBC_EditorPosition::GuildLevel);
}

// Marks the player's own position. Compares memberType, too, because positions of different member types can have the
// same id.
VtUILayoutGuildPositionBoard::GuildPositionInfoListSlotData::GuildPositionInfoListSlotData(
    const CDGuildPositionBoardInfo& info, int32_t memberType)
    : position(info) {
    // Without a player or a guild, no row is marked. The result is fixed here, so a position that
    // changes while the window is open is marked only after the lists are filled again.
    const CDUser* me = CDUser::Mine();
    isMine = me && me->Profile->isJoinedGuild() && me->Profile->GuildType() == memberType &&
             me->Profile->GuildPosition() == info.PositionID;
}

eVtLayoutSpawnResult VtUILayoutGuildPositionBoard::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const auto* data = GetDrawData<GuildPositionInfoListSlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    VtUtil::SetLabelText(m_NameLabel.Get(), data->position.PostionName);
    VtUtil::SetLabelText(m_PointLabel.Get(), VtUtil::GetComma(data->position.UserDPoint));
    VtUtil::SetLabelText(m_Desc1Label.Get(), data->position.Desc1);
    VtUtil::SetLabelText(m_Desc2Label.Get(), data->position.Desc2);
    VtUtil::SetSpriteName(m_Icon.Get(), data->position.Icon);
    VtUtil::SetActive(m_OwnMark.Get(), data->isMine);
    return eVtLayoutSpawnResult::None;
}

void VtUIWindowGuildPositionBoard::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    using SlotData = VtUILayoutGuildPositionBoard::GuildPositionInfoListSlotData;
    CDGuildPositionBoard& board = *CDGuildPositionBoard::Get();
    // Must run before the lists are filled. The rows hold copies of the positions, so reading the
    // tables again later does not affect rows already in use.
    board.SetGuildPostionInfo();
    // The member type must fit the list it goes with. If the player is a plain member with
    // position 2, passing PlainMember for the master's list would mark the master's position 2 as
    // well.
    FillList<SlotData>(m_MasterList.Get(), false, board.MasterPositionBoard, GuildTerms::Master);
    FillList<SlotData>(m_EditorList.Get(), false, board.EditorPositionBoard, GuildTerms::Editor);
    FillList<SlotData>(m_MemberList.Get(), false, board.GuildPositionBoard, GuildTerms::PlainMember);
}

void VtUIWindowGuildPositionBoard::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    // Each opening thus starts on this tab, whichever one was selected before.
    if (m_OnMasterTab) m_OnMasterTab->SetValue(true);
}

void VtUIWindowGuildPositionBoard::OnButton_Close() {
    VtUIMode::End(eVtUIMode::Guild_Position_Board, VtUIMode::useWindowTask);
    CloseWindow();
}
