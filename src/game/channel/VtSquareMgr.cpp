/*
 * Supplies what is particular to the square: its chat, its field settings, help with pet quests on
 * arrival, and the way to the guild hall. The shared work of joining and leaving is done by
 * VtChannelMgr, which this class configures through GetFieldPolicy. GoToGuildHall decides whether
 * the player may go and then leaves the square with the hall as the destination.
 */
#include "game/channel/VtSquareMgr.h"

#include "data/rules/GuildTerms.h"
#include "data/text/VtString.h"
#include "game/channel/chat/CDSquareChat.h"
#include "game/channel/chat/VtUIWindowSquareChat.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/scenery/VtFieldTamingMgr.h"
#include "game/field/setting/VtTask_SettingField.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/VtUIWindowMainMenu.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/book/CDQuest.h"
#include "game/quest/book/CDQuestStepInfo.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/enums/eSummaryLog.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/enums/Type_FieldType.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtSquareMgr, VtChannelMgr)

FieldType VtSquareMgr::GetFieldType() const { return FieldType::Square; }
VtUIWindowChannelChat* VtSquareMgr::ChatWindow() const { return VtUIMode::WindowSquareChatlist(); }
std::shared_ptr<CDChannelChat> VtSquareMgr::Chat() const { return CDSquareChat::Get(); }

VtChannelMgr::FieldPolicy VtSquareMgr::GetFieldPolicy() const {
    return {.fieldType = Type_FieldType::Square,
            .mode = eVtUIMode::Square,
            .option = eVtSettingFieldOption::SquareVisit,
            .entered = eSummaryLog::square_enter};
}

// If the player's quest is to catch a wild pet, puts markers above the bushes in which wild pets hide. The square is
// too large for a search without help.
void VtSquareMgr::OnArrived() {
    using enum Ref_StepType;
    const CDUser* me = CDUser::Mine();
    // The row stays null if there is no user, no current step or the step is done. One test below
    // then covers all these cases.
    const std::shared_ptr<CDQuestStepInfo> step = me ? me->Quest->GetShortCutInfo() : nullptr;
    const Row<DBC_QuestStepTable> row = step && !step->IsDone() ? step->StepData() : nullptr;
    if (!row || (row->StepType != PET_CATCH && row->StepType != PET_CATCH_BY_GRADE)) return;
    const VtFieldTileMgr* field = VtFieldTileMgr::Get();
    const VtFieldTamingMgr* bushes = field ? field->GetBelow<VtFieldTamingMgr>() : nullptr;
    // The avatar is looked up only if the field has bushes. Its position is passed on as the point
    // from which the spots are shown.
    if (const VtObjectHandler* avatar = bushes ? VtObjectHandler::UniqueRoomCharHandler.Get() : nullptr)
        bushes->PointAtSpots(avatar->GetNode().GetPosition());
}

void VtSquareMgr::GoToGuildHall() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    // The level is tested first, so a player below EntryLevel gets the refusal even as a member of
    // a guild.
    if (me->LevelInfo->UserLevel() < GuildTerms::EntryLevel) {
        VtString::MsgBox(Ref_MessageBox::Guild_Permission_Denied);
    } else if (me->Profile->isJoinedGuild()) {
        // The hall isn't entered from here. The square is left first, and GoAssociation says where
        // the player goes next.
        Get()->_ChannelLeave("", VtFieldActionCtrl::eActionType::GoAssociation, Ref_FieldGroup::Max);
    } else {
        VtString::MsgBox(Ref_MessageBox::Dont_Have_Guild, OnOkYes([] {
                             if (VtUIWindowMainMenu* menu = VtUIMode::WindowMainMenu()) menu->LookForGuild();
                         }));
    }
}

void VtSquareMgr::OnChatBallonDialogClick() {
    // Emptied before the window opens, so that entries already collected are not left in this
    // list.
    CDGuestBook::Get()->recentGuestBooks.clear();
    VtUIMode::Begin(eVtUIMode::Guestbook, VtUIMode::useWindowTask);
}
