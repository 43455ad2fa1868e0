/*
 * Runs the button bar: it sets the badges when the bar opens, folds and unfolds the two trays, and
 * leads each button to its window or request. Both trays go through FoldTrays before one unfolds,
 * so at most one is open. The guild button has the longest path: OnButton_Guild leads to
 * LookForGuild, which may ask whether to buy back lost contribution. If the gems don't suffice,
 * lacksGemsToRecover keeps the question pending until ResumeRecovery asks again.
 */
#include "game/hud/VtUIWindowMainMenu.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/rules/GuildTerms.h"
#include "data/rules/NpcShopTerms.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Touch.h"
#include "game/channel/VtGuildMgr.h"
#include "game/channel/VtSquareMgr.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/model/CDZone.h"
#include "game/guild/join/VtUIWindowGuildJoin.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/hud/CDHudDisplay.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/CDMainMenu.h"
#include "game/hud/CDUIOpenConditionRoot.h"
#include "game/hud/VtUIWindowOpenCondition.h"
#include "game/items/VtUIWindowInventory.h"
#include "game/pet/catching/VtUIWindowPetCatchSuccess.h"
#include "game/pet/expedition/CDAirBalloon.h"
#include "game/pet/expedition/CDVoyage.h"
#include "game/pet/expedition/VtRequestExpedition.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/ContextUtills.h"
#include "game/quest/guide/VtUIWindowGuideBookMain.h"
#include "game/server/IsLive.h"
#include "game/shop/goods/VtRequestGoods.h"
#include "game/shop/VtUtilPrice.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "generated/data/DBC_OpenData.h"
#include "generated/enums/eSummaryLog.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_OpenTooltipType.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "generated/net/guild.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/widgets/ClickSound.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowMainMenu, VtUIWindow, FIELD(MenuSubState), FIELD(SocialSubState), FIELD(InventorySubState),
         FIELD(FriendEventWidget), FIELD(TempPetEventWidget), FIELD(RobinShopLock))
HANDLERS(VtUIWindowMainMenu, HANDLER(FoldTrays), HANDLER(OnButton_ToggleMenu), HANDLER(OnButton_ToggleSocial),
         HANDLER(OnButton_OpenInventory), HANDLER(OnButton_FriendNewsSummaryLog), HANDLER(OnButton_Square),
         HANDLER(OnButton_Collection), HANDLER(OnButton_TempPet), HANDLER(OnButton_Guild), HANDLER(OnButton_AirBalloon),
         HANDLER(OnButton_RobinShop), HANDLER(OnButton_RobinShopLock))

namespace {

// A missing player or an unknown zone counts as closed.
bool IsRobinShopOpen() {
    const CDUser* me = CDUser::Mine();
    const std::shared_ptr<CDZone> zone = me ? me->Home->GetZone(NpcShopTerms::ZoneId) : nullptr;
    return zone && zone->ZoneState == eVtZoneState::Opened;
}

// One reason is enough: a change of master, an unread guild message, no attendance today or a
// member's request. For example, a member with 0 unread messages who hasn't attended today gets
// the badge. A player without a guild never does.
bool HasGuildNews(const CDProfile& profile) {
    return profile.isJoinedGuild() && (profile.IsChangeMaster() || CDGuestBook::Get()->GuildUnreadCount() >= 1 ||
                                       !profile.IsTodayAttend() || profile.IsMemberRequest());
}

// The widget keeps its last state as a name, so the enum value is turned into its name for the
// comparison. A widget that the layout hasn't set is in no state.
bool IsInState(const Ref<VtUISubState>& piece, eVtUISubState state) {
    return piece && piece->LastSubStateName() == TypeOf<eVtUISubState>().NameOf(int(state));
}

// Leaves a widget alone that is already in the state. FoldTrays relies on this, because it runs at
// every press on the field, mostly with both trays already folded.
void ChangeSubState(const Ref<VtUISubState>& piece, eVtUISubState state) {
    if (piece && !IsInState(piece, state)) piece->SetState(state);
}

// Used for both the balance check and the message box, so the player is asked for the same price
// that is checked.
int32_t RecoverPrice() { return VtServerConstants::Get().Recover_Contribution_Pay(); }

// Buys back the player's contribution to the former guild, or gives it up if isRecover is false. Returns false if the
// player lacks the gems.
bool RecoverContribution(bool isRecover) {
    // Giving up costs nothing, so only buying back needs the balance. If it is too low, no request
    // is sent and the question stays undecided.
    if (isRecover && !VtUtil::CheckBalance(Ref_PriceType::CASH, RecoverPrice())) return false;
    if (isRecover) ClickSound::SayPaid();
    VtTask::Request(VtRequest::_RequestRecoverContribution(isRecover));
    // Means that the request was made. It says nothing about the server's answer.
    return true;
}

}  // namespace

void VtUIWindowMainMenu::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    if (!IsLive()) VtTask::StartRoutine(VtRequest::_TagUpdate_Get_SetGoods());
}

// The window is kept when another player logs in, so it reads the player's data whenever it opens.
void VtUIWindowMainMenu::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    SetContext(CDMainMenu::Get());
    const CDUser* me = CDUser::Mine();
    // Without a player, the badges keep their previous values.
    if (!me) return;
    CDMainMenu& menu = *CDMainMenu::Get();
    menu.SetIsOpenGuild(me->LevelInfo->UserLevel() >= GuildTerms::EntryLevel);
    if (IsRobinShopOpen()) menu.SetIsOpenShopNpc(true);
    menu.SetIsNewAirBalloon(CDAirBalloon::Get()->isShowNoticeMainMenu());
    menu.SetIsNewVoyage(CDVoyage::Get()->isShowNoticeMainMenu());
    menu.SetIsFriendPromotion(VtServerConstants::Get().WAKEUP_PROMOTION());
    menu.SetIsNewGuild(HasGuildNews(*me->Profile));
}

void VtUIWindowMainMenu::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    ShowFriendEventTooltip();
    ShowTempPetEventTooltip();
    if (VtUIPanelFieldBalloon::instance)
        VtUIPanelFieldBalloon::instance->SetActiveBalloonAll(Ref_BalloonIconType::PETBUFFGETITEM, true);
}

// The show animation resets the warning about a full bag, so the warning is updated afterwards.
void VtUIWindowMainMenu::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    if (const CDHudDisplay* hud = CDHudDisplay::Get()) hud->InventoryGageInfo->SetInventoryTooltipSubState();
}

// Listens only while the window is enabled. OnDisabled must remove the same pair of object and
// method, or the event would keep calling a disabled window.
void VtUIWindowMainMenu::OnEnabled() { VtInputManager::OnInputEvent.Add({this, &VtUIWindowMainMenu::OnInputEvent}); }

void VtUIWindowMainMenu::OnDisabled() {
    VtInputManager::OnInputEvent.Remove({this, &VtUIWindowMainMenu::OnInputEvent});
}

// A press on the ground or on an object in the field folds the trays. Other input events leave
// them open.
void VtUIWindowMainMenu::OnInputEvent(eVtInputEvent inputEvent, VtFieldDepthChecker*) {
    if (inputEvent == eVtInputEvent::OnDown_Ground || inputEvent == eVtInputEvent::OnDown_FieldDepthChecker)
        FoldTrays();
}

void VtUIWindowMainMenu::SetMenuSubState(eVtUISubState subState) { ChangeSubState(MenuSubState, subState); }

void VtUIWindowMainMenu::FoldTrays() {
    // For the menu tray, Window_Show is the folded state and BottomMenuOn the unfolded one.
    SetMenuSubState(eVtUISubState::Window_Show);
    ChangeSubState(SocialSubState, eVtUISubState::Friends_Shortcut_Hide);
}

void VtUIWindowMainMenu::InventoryTooltipSubState(bool IsActive) {
    if (!InventorySubState) return;
    // Sets the state directly instead of through ChangeSubState, so it is applied even if it was
    // also the last one set. A warning that the show animation has reset could otherwise be
    // skipped as already shown.
    InventorySubState->SetState(IsActive ? eVtUISubState::Menu_Inven_Tooltip_Show
                                         : eVtUISubState::Menu_Inven_Tooltip_Hide);
}

void VtUIWindowMainMenu::ShowFriendEventTooltip() { VtUtil::SetActiveWithTweenPlayer(FriendEventWidget.Get(), true); }

void VtUIWindowMainMenu::ShowTempPetEventTooltip() { VtUtil::SetActiveWithTweenPlayer(TempPetEventWidget.Get(), true); }

void VtUIWindowMainMenu::OnButton_ToggleMenu() {
    if (Touch::Current().isSecond) return;  // the second tap of a double tap would close the menu again
    // Must be read before FoldTrays, which overwrites the state. With the menu open, wasOpen is
    // true, the trays fold and the method returns. Read later, it would be false, and the button
    // could never close the menu.
    const bool wasOpen = IsInState(MenuSubState, eVtUISubState::BottomMenuOn);
    FoldTrays();
    if (wasOpen) return;
    // The guild may have had news since the menu was shown.
    if (const CDUser* me = CDUser::Mine()) CDMainMenu::Get()->SetIsNewGuild(HasGuildNews(*me->Profile));
    SetMenuSubState(eVtUISubState::BottomMenuOn);
}

void VtUIWindowMainMenu::OnButton_ToggleSocial() {
    if (Touch::Current().isSecond) return;
    // Read before folding for the same reason as in OnButton_ToggleMenu. If the menu was open
    // instead, it folds and the social tray takes its place.
    const bool wasOpen = IsInState(SocialSubState, eVtUISubState::Friends_Shortcut_Show);
    FoldTrays();
    if (!wasOpen) ChangeSubState(SocialSubState, eVtUISubState::Friends_Shortcut_Show);
}

void VtUIWindowMainMenu::OnButton_OpenInventory() {
    if (VtUIWindowInventory* window = VtUIMode::WindowInventory()) window->OpenInventory();
}

void VtUIWindowMainMenu::OnButton_FriendNewsSummaryLog() {
    VtPlatformMgr::Write_SummaryLog(eSummaryLog::socialAction_clickFriendNews);
}

void VtUIWindowMainMenu::OnButton_Square() {
    if (VtSquareMgr* square = VtSquareMgr::Get()) square->_ChannelJoin(0, true);
}

void VtUIWindowMainMenu::OnButton_Collection() {
    VtUIWindowGuideBookMain* window = VtUIMode::WindowGuideBookMain();
    if (!window) return;
    // Set before init(), so that it is in place when init() runs.
    window->OpenByButton = true;
    window->init();
}

void VtUIWindowMainMenu::OnButton_TempPet() {
    const CDUser* me = CDUser::Mine();
    // Does nothing if no temporary pet is waiting.
    if (!me || !me->PetHouse->IsHaveTempPet()) return;
    if (VtUIWindowPetCatchSuccess* window = VtUIMode::WindowPetCatchSuccess()) window->ShowPetCatch();
}

// The level is checked first, so a player below the entry level gets only the message, whatever
// their guild state is.
void VtUIWindowMainMenu::OnButton_Guild() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    if (me->LevelInfo->UserLevel() < GuildTerms::EntryLevel) {
        VtString::MsgBox(Ref_MessageBox::Guild_Permission_Denied);
        return;
    }
    if (!me->Profile->isJoinedGuild()) return LookForGuild();
    if (VtGuildMgr* guild = VtGuildMgr::Get()) guild->GetGuildInfo(false);
}

void VtUIWindowMainMenu::LookForGuild() {
    using GuildState = GuildMember::UserGuildState;
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    // Forgets an earlier shortage of gems, because this call asks anew where needed. Otherwise,
    // ResumeRecovery could repeat an outdated question.
    lacksGemsToRecover = false;
    const auto state = GuildState(me->Profile->GuildState());
    // The question about the contribution comes only after the player has confirmed the message
    // about the ban.
    if (state == GuildState::kickout)
        VtString::MsgBox(Ref_MessageBox::Banned_From_Guild, OnOkYes(this, [this] { AskRecoverContribution(); }));
    // Ask again whether to buy back the contribution points that the player earned in the former guild. Joining another
    // guild deletes these points.
    if (state == GuildState::alone && me->Profile->MissedGuildContribution() != 0) AskRecoverContribution();
    // Acts only in the reject state, which is neither of the two handled above, so the messages
    // don't pile up.
    TellOfRefusal();
    // Opens the list at once, without waiting for the answer to a message box.
    if (VtUIWindowGuildJoin* window = VtUIMode::WindowGuildJoin()) window->OnShowWindow();
}

void VtUIWindowMainMenu::TellOfRefusal() {
    const CDUser* me = CDUser::Mine();
    // The refusal is confirmed to the server only when the player presses OK. Until then, the
    // state remains and the message can appear again.
    if (me && me->Profile->GuildState() == int32_t(GuildMember::UserGuildState::reject))
        VtString::MsgBox(Ref_MessageBox::Reject_Guild_Admission,
                         OnOkYes([] { VtTask::Request(VtRequest::_ConfirmRejectJoinGuild()); }));
}

void VtUIWindowMainMenu::ResumeRecovery() {
    const CDUser* me = CDUser::Mine();
    const bool isTooLate = !me || me->Profile->isJoinedGuild();  // another guild has accepted the player meanwhile
    // The exchange comes first in the condition, so the flag is cleared even if it is too late to
    // ask. Each shortage therefore leads to one more question at most. If the gems are still
    // lacking after that one, the answer sets the flag again.
    if (std::exchange(lacksGemsToRecover, false) && !isTooLate) AskRecoverContribution();
}

// Asks for a decision and sends it to the server. With a contribution of 0 there is nothing to buy
// back, so it reports giving up without asking.
void VtUIWindowMainMenu::AskRecoverContribution() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    if (m_msgrecovercontribox || me->Profile->UserGuildContribution() == 0) return void(RecoverContribution(false));
    m_msgrecovercontribox = VtString::MsgBox(
        Ref_MessageBox::Restore_Dpoint,
        [self = Ref<VtUIWindowMainMenu>(this)](VtUIMessageBox*, Type_MessageBoxResult answer) {
            // The box can outlive this window, so the callback holds a reference that it can test
            // instead of a bare this.
            if (!self) return;
            // Cleared before the answer is handled, so that the question can be asked again later.
            self->m_msgrecovercontribox = nullptr;
            // For example, if the price is 30 and the player has 20 gems, RecoverContribution
            // returns false and the flag becomes true. The contribution is then neither bought nor
            // given up.
            if (answer == Type_MessageBoxResult::OkYes) self->lacksGemsToRecover = !RecoverContribution(true);
            // Only a definite Cancel gives the contribution up. Any other way of closing the box
            // sends nothing.
            if (answer == Type_MessageBoxResult::Cancel) RecoverContribution(false);
        },
        RecoverPrice());
}

void VtUIWindowMainMenu::OnButton_AirBalloon() {
    // Sends the request only if RequireServer() allows it.
    if (RequireServer()) VtTask::Request(VtRequest::_GetHabSeasonRecord());
}

void VtUIWindowMainMenu::OnButton_RobinShop() {
    // Checks the zone again at the press, because the button itself doesn't prove that the shop is
    // open.
    if (IsRobinShopOpen()) VtUIMode::Begin(eVtUIMode::Shop_NPC, VtUIMode::useWindowTask);
}

void VtUIWindowMainMenu::OnButton_RobinShopLock() {
    // The zone may have opened while the lock was still showing. The press then opens the shop.
    if (IsRobinShopOpen()) return OnButton_RobinShop();
    const auto conditions = std::make_shared<CDUIOpenConditionRoot>();
    // Fills the list of conditions for the popup. If the shop has no condition row, the list stays
    // as it was created.
    if (const Row<DBC_OpenData> row = NpcShopTerms::FindCondition())
        ContextUtills::IsCheckOpenCondition({row->OpenDataId}, {1}, conditions.get());
    // The popup appears at the lock, so both must exist.
    if (VtUIWindowOpenCondition* popup = VtUIMode::WindowOpenCondition(); popup && RobinShopLock)
        popup->SetOpenCondition(RobinShopLock->GetPosition(), conditions, Ref_OpenTooltipType::OPENCONDITION);
}
