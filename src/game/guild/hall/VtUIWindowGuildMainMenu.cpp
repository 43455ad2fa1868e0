/*
 * Connects the buttons over the guild hall with the features behind them. A handler starts a UI
 * mode, calls a window, or sends a request, and skips a window that the lookup doesn't find.
 * Leaving the hall can take two questions in turn: home or villa, then home or square.
 */
#include "game/guild/hall/VtUIWindowGuildMainMenu.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "game/channel/AskWhereToGo.h"
#include "game/channel/VtGuildMgr.h"
#include "game/guild/hall/VtUIWindowGuildInventory.h"
#include "game/guild/members/VtUIWindowGuildPositionBoard.h"
#include "game/guild/office/VtUIWindowGuildOffice.h"
#include "game/guild/ranking/VtRequestGuildRanking.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtUIWindowGuildMainMenu, VtUIWindow)
HANDLERS(VtUIWindowGuildMainMenu, HANDLER(OnButton_GuildOffice), HANDLER(OnButton_GuildAssociationMember),
         HANDLER(OnButton_GuildPostionBoard), HANDLER(OnButton_GuildTimeLine), HANDLER(OnButton_GuildInventory),
         HANDLER(OnButton_GuildShop), HANDLER(OnButton_GuildRanking), HANDLER(GoHome))
DESCRIBE_EMPTY(VtUIWindowGuildhudGroupRT, VtUIWindow)

void VtUIWindowGuildMainMenu::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    SetContext(CDGuestBook::Get());
}

void VtUIWindowGuildMainMenu::OnButton_GuildOffice() {
    if (VtUIWindowGuildOffice* office = VtUIMode::WindowGuildOffice()) office->ShowGuildOfficeWindow();
}

void VtUIWindowGuildMainMenu::OnButton_GuildAssociationMember() {
    VtUIMode::Begin(eVtUIMode::Guild_Main, VtUIMode::useWindowTask);
}

void VtUIWindowGuildMainMenu::OnButton_GuildPostionBoard() {
    // The board gets its call before the mode begins. The mode begins even if the lookup finds no
    // board.
    if (VtUIWindowGuildPositionBoard* board = VtUIMode::WindowGuildPositionBoard()) board->ShowGuildPositionPopup();
    VtUIMode::Begin(eVtUIMode::Guild_Position_Board, VtUIMode::useWindowTask);
}

void VtUIWindowGuildMainMenu::OnButton_GuildTimeLine() {
    VtUIMode::Begin(eVtUIMode::Guild_Time_Line, VtUIMode::useWindowTask);
}

void VtUIWindowGuildMainMenu::OnButton_GuildInventory() {
    if (VtUIWindowGuildInventory* storage = VtUIMode::WindowGuildInventory()) storage->OpenInventory();
}

void VtUIWindowGuildMainMenu::OnButton_GuildShop() { VtUIMode::Begin(eVtUIMode::Guild_Shop, VtUIMode::useWindowTask); }

void VtUIWindowGuildMainMenu::OnButton_GuildRanking() {
    // The request needs the player's guild ID, so nothing is sent while there is no user object.
    if (const CDUser* me = CDUser::Mine())
        VtTask::Request(VtRequest::_Get_Guild_Member_List_For_Ranking(me->Profile->GuildID()));
}

void VtUIWindowGuildMainMenu::GoHome() {
    // When AskHomeOrVilla returns false, it has put no question, and the choice between home and
    // the square takes its place. Without a hall manager nothing is asked.
    if (VtGuildMgr* hall = VtGuildMgr::Get(); hall && !AskHomeOrVilla(*hall)) GoHome_OR_Square();
}

void VtUIWindowGuildMainMenu::GoHome_OR_Square() {
    // The hall's manager supplies the action for the answer other than home.
    if (VtGuildMgr* hall = VtGuildMgr::Get())
        AskHomeOrOther(*hall, Ref_MessageBox::Select_Move_Space2, {hall, &VtGuildMgr::ChannelLeaveGoSquare});
}
