/*
 * Gives the common channel code the square's field type, chat window and chat data, and the policy
 * for its field. It also decides whether the player may go on to the guild hall, by level first
 * and by membership second.
 */
#include "game/guild/channel/VtSquareMgr.h"

#include "data/text/VtString.h"
#include "game/field/objects/VtTask_SettingField.h"
#include "game/guild/chat/CDSquareChat.h"
#include "game/guild/chat/VtUIWindowSquareChat.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/CDMainMenu.h"
#include "game/hud/VtUIWindowMainMenu.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/enums/eSummaryLog.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_FieldType.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtSquareMgr, VtChannelMgr)

FieldType VtSquareMgr::GetFieldType() const { return FieldType::Square; }
VtUIWindowChannelChat* VtSquareMgr::ChatWindow() const { return VtUIMode::WindowSquareChatlist(); }
std::shared_ptr<CDChannelChat> VtSquareMgr::Chat() const { return CDSquareChat::Get(); }

// Designated initializers must follow the order in which FieldPolicy declares its members.
VtChannelMgr::FieldPolicy VtSquareMgr::GetFieldPolicy() const {
    return {.fieldType = Type_FieldType::Square,
            .mode = eVtUIMode::Square,
            .option = eVtSettingFieldOption::SquareVisit,
            .entered = eSummaryLog::square_enter};
}

void VtSquareMgr::GoToGuildHall() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    // A player below the level is refused even when in a guild; one exactly at the level passes.
    if (me->LevelInfo->UserLevel() < CDMainMenu::GuildOpenLevel) {
        VtString::MsgBox(Ref_MessageBox::Guild_Permission_Denied);
    } else if (me->Profile->isJoinedGuild()) {
        // _ChannelLeave hands the group on only for GoHome, so Max has no effect here.
        Get()->_ChannelLeave("", VtFieldActionCtrl::eActionType::GoAssociation, Ref_FieldGroup::Max);
    } else {
        VtString::MsgBox(Ref_MessageBox::Dont_Have_Guild, [](VtUIMessageBox*, Type_MessageBoxResult answer) {
            if (answer != Type_MessageBoxResult::OkYes) return;
            // The menu is looked up when the answer comes, not when the question is asked, as it
            // may have changed or gone by then.
            if (VtUIWindowMainMenu* menu = VtUIMode::WindowMainMenu()) menu->LookForGuild();
        });
    }
}
