#include "game/guild/members/VtUIWindowGuildPositionBoard.h"

#include "core/text/VtUtilText.h"
#include "data/rules/GuildTerms.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_EditorPosition.h"
#include "generated/data/DBC_LeaderPosition.h"
#include "generated/data/DBC_MemberPosition.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutGuildPositionBoard, VtUILayoutDrawItem, FIELD(m_NameLabel), FIELD(m_PointLabel), FIELD(m_Desc1Label),
         FIELD(m_Desc2Label), FIELD(m_Icon), FIELD(m_OwnMark))
DESCRIBE(VtUIWindowGuildPositionBoard, VtUIWindow, FIELD(m_MasterList), FIELD(m_EditorList), FIELD(m_MemberList),
         FIELD(m_OnMasterTab))
HANDLERS(VtUIWindowGuildPositionBoard, HANDLER(OnButton_Close))

namespace {

using SlotData = VtUILayoutGuildPositionBoard::GuildPositionInfoListSlotData;

// The three kinds of member have tables of their own, whose ids overlap.
template <class DBC>
void Fill(VtUILayoutScrollView* list, int32_t memberType, int32_t DBC::* condition) {
    const CDUser* me = CDUser::Mine();
    std::vector<std::shared_ptr<SlotData>> rows;
    for (const Row<DBC> row : DBC::GetAll()) {
        SlotData& data = *rows.emplace_back(std::make_shared<SlotData>());
        data.position = *FindGuildPosition(memberType, row->Pos_Id);
        data.UserDPoint = *row.*condition;
        data.isMine = me && me->Profile->isJoinedGuild() && me->Profile->GuildType() == memberType &&
                      me->Profile->GuildPosition() == row->Pos_Id;
    }
    if (list) list->AutoSettingLayout(false, int(rows.size()), rows);
}

}  // namespace

eVtLayoutSpawnResult VtUILayoutGuildPositionBoard::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const SlotData* data = GetDrawData<SlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    VtUtil::SetLabelText(m_NameLabel.Get(), data->position.Position_Name);
    VtUtil::SetLabelText(m_PointLabel.Get(), VtUtil::GetComma(data->UserDPoint));
    VtUtil::SetLabelText(m_Desc1Label.Get(), data->position.Desc1);
    VtUtil::SetLabelText(m_Desc2Label.Get(), data->position.Desc2);
    VtUtil::SetSpriteName(m_Icon.Get(), data->position.Icon);
    VtUtil::SetActive(m_OwnMark.Get(), data->isMine);
    return eVtLayoutSpawnResult::None;
}

void VtUIWindowGuildPositionBoard::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    Fill(m_MasterList.Get(), GuildTerms::Master, &DBC_LeaderPosition::GuildLevel);
    Fill(m_EditorList.Get(), GuildTerms::Editor, &DBC_EditorPosition::GuildLevel);
    Fill(m_MemberList.Get(), GuildTerms::PlainMember, &DBC_MemberPosition::Req_DPoint);
}

void VtUIWindowGuildPositionBoard::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    if (m_OnMasterTab) m_OnMasterTab->SetValue(true);
}

void VtUIWindowGuildPositionBoard::OnButton_Close() {
    VtUIMode::End(eVtUIMode::Guild_Position_Board, VtUIMode::useWindowTask);
    CloseWindow();
}
