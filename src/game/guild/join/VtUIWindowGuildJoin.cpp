/*
 * Runs the window in which a player without a guild looks for one, applies, withdraws or founds a
 * guild. Lists come from CDGuildJoin: the window draws what is there and asks for recommendations
 * if that isn't enough. Replies redraw the whole list, or update single rows through
 * UpdateSlotState and SetMaxMemberGuild. The player's guild state decides the rows' buttons, and
 * OnShowAfter closes the window if the player has joined a guild by then.
 */
#include "game/guild/join/VtUIWindowGuildJoin.h"

#include "core/tasks/VtTask.h"
#include "core/text/VtUtilText.h"
#include "data/rules/GuildTerms.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Utf16.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/UIInput.h"
#include "game/characters/VtObjectHandler.h"
#include "game/guild/join/CDGuildJoin.h"
#include "game/guild/join/VtUILayoutGuildJoinSlot.h"
#include "game/guild/join/VtUIWindowGuildBuildPopup.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/VtUIWindowMainMenu.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIBackButtonHandler.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/WindowReturn.h"

DESCRIBE(VtUIWindowGuildJoin, VtUIWindow, FIELD(m_LevelLabel), FIELD(m_NickNameLabel), FIELD(m_ContributionLabel),
         FIELD(m_SearchInput), FIELD(m_ObjectHandler), FIELD(m_StockProgressbar), FIELD(StockSubState),
         FIELD(GuildLayoutScrollView), FIELD(m_EmptyWidget))
HANDLERS(VtUIWindowGuildJoin, HANDLER(OnButton_BuildGuild), HANDLER(OnButton_SearchGuild),
         HANDLER(OnButton_RefreshGuildList))

using SlotData = VtUILayoutGuildJoinSlot::SlotData;

// Whether the last list can be shown again. If the player has applied to a guild, the list must contain this guild,
// because its row has the button that cancels the application.
static bool HasWhatIsWanted(const List<GuildProfile>& guilds) {
    const CDUser* me = CDUser::Mine();
    // Without an open application, any list with an entry will do.
    if (!me || me->Profile->GuildState() != int32_t(GuildMember::UserGuildState::requestJoin)) return !guilds.empty();
    // After an application to A, a search that found only B and C fails this test, and the
    // recommendations are requested again.
    return std::ranges::count(guilds, me->Profile->GuildID(), &GuildProfile::id) > 0;
}

// Starts the mode before the window is shown. OnShowAfter and the messages about joining end the
// same mode.
void VtUIWindowGuildJoin::OnShowWindow() {
    VtUIMode::Begin(eVtUIMode::Guild_Unentered, VtUIMode::useWindowTask);
    ShowWindow();
}

void VtUIWindowGuildJoin::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    SetContext(CDGuildJoin::Get());
    UpdateMyBaseInfo();
    SetStockSubState(false);
    // The stored list is drawn at once, even if a request follows. The reply then draws the new
    // one.
    UpdateLayoutScrollView();
    if (!HasWhatIsWanted(CDGuildJoin::Get()->GetGuildList())) CDGuildJoin::Get()->RecommendGuild();
    // The field starts empty each time, although CDGuildJoin still keeps the last search text.
    if (m_SearchInput) m_SearchInput->SetValue("");
}

void VtUIWindowGuildJoin::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    // The menu is needed only when the player returns to this window, so it stays null on a first
    // opening.
    VtUIWindowMainMenu* menu = WindowReturn::IsNow() ? VtUIMode::WindowMainMenu().Get() : nullptr;
    if (menu) menu->ResumeRecovery();
    // While a shop covered this window, a guild may have accepted or refused the player.
    if (menu) menu->TellOfRefusal();
    const CDUser* me = CDUser::Mine();
    // A member has no use for this window. The check comes after the menu's calls, which have to
    // run in either case.
    if (!me || !me->Profile->isJoinedGuild()) return;
    VtUIMode::End(eVtUIMode::Guild_Unentered, VtUIMode::useWindowTask);
    VtString::Notice(VtString::Get(Ref_UIString::Dsc_Guild_Approval));
}

// Takes down what the window has put up outside its own layout: the character, an open question
// and the founding popup.
void VtUIWindowGuildJoin::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (m_ObjectHandler) m_ObjectHandler->DespawnObject(false);
    if (m_msgBox) m_msgBox->CloseMsgBox();
    CloseWindow(VtUIMode::WindowGuildBuildPopup().IfShown());
}

void VtUIWindowGuildJoin::UpdateMyBaseInfo() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    VtUtil::SetLabelText(m_LevelLabel.Get(), std::to_string(me->LevelInfo->UserLevel()));
    VtUtil::SetLabelText(m_NickNameLabel.Get(), me->Profile->NickName());
    VtUtil::SetLabelText(m_ContributionLabel.Get(), VtUtil::GetComma(me->Profile->UserGuildContribution()));
    // The labels above don't depend on the character, so a layout without a handler still shows
    // them.
    if (!m_ObjectHandler) return;
    // The starting animation is set before the character is spawned.
    m_ObjectHandler->SettingStartAnimInfo(Ref_AnimationLists::stand01, {}, ePlayType::Normal);
    m_ObjectHandler->SpawnObject();
}

// Rebuilds all rows from CDGuildJoin's list. Call it after the list has changed; UpdateSlotState
// is enough when only the player's state has.
void VtUIWindowGuildJoin::UpdateLayoutScrollView() {
    const List<GuildProfile>& guilds = CDGuildJoin::Get()->GetGuildList();
    VtUtil::SetActive(m_EmptyWidget.Get(), guilds.empty());
    FillList<SlotData>(GuildLayoutScrollView.Get(), false, guilds);
}

// Updates the buttons of one guild's row, or of all rows if guildId is empty. The list and its
// order stay as they are.
void VtUIWindowGuildJoin::UpdateSlotState(const Text& guildId) {
    if (!GuildLayoutScrollView) return;
    for (const VtUILayout::Item& item : GuildLayoutScrollView->GetLayoutItems()) {
        const SlotData* data = item->GetDrawData<SlotData>();
        if (!data || (!guildId.empty() && data->m_guildInfo.id != guildId)) continue;
        // An item can have data without a slot to draw it. It needs no update, because a slot
        // reads the profile and the data when it is spawned.
        if (auto* slot = item->GetDrawItem<VtUILayoutGuildJoinSlot>()) slot->UpdateButtonState();
    }
}

// Marks a guild as full after the server has refused an application for that reason.
void VtUIWindowGuildJoin::SetMaxMemberGuild(const Text& guildId) {
    if (!GuildLayoutScrollView) return;
    for (const VtUILayout::Item& item : GuildLayoutScrollView->GetLayoutItems())
        if (SlotData* data = item->GetDrawData<SlotData>(); data && data->m_guildInfo.id == guildId)
            data->isMaxMember = true;
    // The mark must be set first, since the slot reads it to choose between the join and the full
    // button.
    UpdateSlotState(guildId);
}

void VtUIWindowGuildJoin::RequestJoinGuild(const Text& guildId) {
    VtTask::Request(VtRequest::_RequestGuildJoin(guildId));
}

// Asks first; the request is sent only if the player agrees. The message is kept in m_msgBox so
// that hiding the window closes it.
void VtUIWindowGuildJoin::CancelJoinGuild() {
    m_msgBox = VtString::MsgBox(Ref_MessageBox::Cancle_Guild_Admission,
                                OnOkYes(this, [] { VtTask::Request(VtRequest::_CancelGuildJoin()); }));
}

void VtUIWindowGuildJoin::OnButton_BuildGuild() {
    const CDUser* me = CDUser::Mine();
    // The founding level itself is enough: with a limit of 10, a player of level 10 gets the popup
    // and one of level 9 the message.
    if (me && me->LevelInfo->UserLevel() >= GuildTerms::FoundingLevel)
        ShowWindow(VtUIMode::WindowGuildBuildPopup());
    else
        m_msgBox = VtString::MsgBox(Ref_MessageBox::Create_Guild_Denied);
}

void VtUIWindowGuildJoin::OnButton_SearchGuild() {
    // Blanks at the ends are cut before the length is checked, so a word can't reach the minimum
    // with spaces.
    const std::string word = m_SearchInput ? VtUtil::Trim(m_SearchInput->GetValue()) : std::string();
    if (Utf16Length(word) >= GuildTerms::ShortestName)
        CDGuildJoin::Get()->_GetSearchGuild(word);
    else
        VtString::Notice(VtString::Get(Ref_MessageBox::Friend_Search_Failed_Short));
}

// Asks before the search, because the routine behind it keeps the player waiting while the bar
// runs down.
void VtUIWindowGuildJoin::OnButton_RefreshGuildList() {
    m_msgBox =
        VtString::MsgBox(Ref_MessageBox::Search_Guild_Ask, OnOkYes(this, [this] { Start(_UpdateStockProcess()); }));
}

// Hiding the window stops this routine. noBackKey and noInput then unlock the back key and the input.
Routine VtUIWindowGuildJoin::_UpdateStockProcess() {
    // The bar falls from 100 at 3 a second, so it takes about 33 seconds. At 60 frames a second
    // each frame takes off 0.05.
    constexpr float percentPerSecond = 3;
    // Without a bar there is no wait, and the request below is sent at once.
    if (m_StockProgressbar) {
        // Both locks last until the end of this block. They are gone before RecommendGuild, whose
        // request holds a wait of its own under the same eVtLock value.
        const VtUIBackButtonHandler::BlockExecuteBackButtonHandler noBackKey;
        const VtUIInputLock noInput(eVtLock::_RecommandGuild);
        m_StockProgressbar->SetValue(1);
        SetStockSubState(true);
        // A short pause with the full bar, before it starts to fall.
        co_await Seconds(0.05);
        // The bar is checked again in each round, because it may have gone while the routine
        // waited for a frame.
        for (float left = 100; left > 0 && m_StockProgressbar;) {
            left -= percentPerSecond * Clock::SmoothFrameTime();
            // The last step can go below zero, for example from 0.02 to -0.03, and is held at 0.
            // The division turns percent into the slider's range of 0 to 1.
            m_StockProgressbar->SetValue(std::max(left, 0.0f) / 100);
            co_await NextFrame();
        }
    }
    CDGuildJoin::Get()->RecommendGuild();
    // Wait for the new list. Despite its name, CanAddTask tells whether a request is running.
    while (VtTask::CanAddTask()) co_await NextFrame();
    // Switched off only after the wait, so the search display covers the request as well as the
    // bar.
    SetStockSubState(false);
}

// Switches between the search display and the normal one. OnShowBefore also calls it with false,
// because a routine stopped by hiding the window never reaches its own last line.
void VtUIWindowGuildJoin::SetStockSubState(bool active) {
    if (StockSubState)
        StockSubState->SetState(active ? eVtUISubState::Guild_Search_On : eVtUISubState::Guild_Search_Off);
}
