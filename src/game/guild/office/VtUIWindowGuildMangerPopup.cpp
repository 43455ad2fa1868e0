/*
 * Fills the master's panel for the selected tab and starts the requests that belong to it. Fill
 * sets up the whole panel from m_currentTabType and the lists in CDGuildOffince, so the tab has to
 * be set before it is called. Choosing the applicants' tab also loads the applicants, and they
 * come back through SetRequestGuildList. The other two tabs show the members that are already
 * there.
 */
#include "game/guild/office/VtUIWindowGuildMangerPopup.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/guild/office/VtUILayoutGuildMgrListSlot.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowGuildMangerPopup, Component, FIELD(GuildListScrollView), FIELD(m_OnRequestTab), FIELD(m_OnTransTab),
         FIELD(m_OnKickTab), FIELD(m_None_ReqMember), FIELD(m_None_Successor), FIELD(m_Group_Disband_Widget))
HANDLERS(VtUIWindowGuildMangerPopup, HANDLER(OnToggle_ManageRequestGuild), HANDLER(OnToggle_TransferGuildMaster),
         HANDLER(OnToggle_KickOutGuildMember), HANDLER(OnClick_Disband))

void VtUIWindowGuildMangerPopup::Open(Type_TabLayout tab) {
    // Choosing the current tab again doesn't fill the list anew, so the scroll position stays.
    if (m_currentTabType == tab) return;
    m_currentTabType = tab;
    Fill(false);
}

void VtUIWindowGuildMangerPopup::OnToggle_ManageRequestGuild() {
    // Open also ignores the current tab, but without this line the request below would still be
    // sent at each click.
    if (IsShowingRequests()) return;
    Open(Type_TabLayout::RequestGuild);
    VtTask::Request(VtRequest::_Request_GuildMember());  // somebody may have applied since the last load
}

void VtUIWindowGuildMangerPopup::SetRequestGuildList() {
    // Has to be read before the tab changes, otherwise it would always be true. The position is
    // kept if the master was already looking at the applicants, and not if they come from another
    // tab.
    const bool keepPosition = IsShowingRequests();
    m_currentTabType = Type_TabLayout::RequestGuild;
    Fill(keepPosition);
}

void VtUIWindowGuildMangerPopup::Fill(bool keepPosition) {
    using enum Type_TabLayout;
    CDGuildOffince& office = *CDGuildOffince::Get();
    const bool isRequests = m_currentTabType == RequestGuild;
    // The members are sorted before the rows are made. The applicants keep the order in which they
    // are stored.
    if (!isRequests) office.ResortingByContribution();
    VtUtil::SetActive(m_OnRequestTab.Get(), isRequests);
    VtUtil::SetActive(m_OnTransTab.Get(), m_currentTabType == TransferGuild);
    VtUtil::SetActive(m_OnKickTab.Get(), m_currentTabType == KickOutGuild);
    const List<GuildMember>& applicants = office.RequestJoinGuildMeberList;
    // A missing list means that the applicants aren't known yet, so the note waits for a list that
    // is there and empty.
    VtUtil::SetActive(m_None_ReqMember.Get(), isRequests && !applicants.IsNone() && applicants.empty());
    VtUtil::SetActive(m_None_Successor.Get(), m_currentTabType == TransferGuild && office.IsPlayerAlone());
    const bool canDisband = m_currentTabType == KickOutGuild && office.IsPlayerAlone();
    VtUtil::SetActive(m_Group_Disband_Widget.Get(), canDisband);
    VtUtil::SetActive(GuildListScrollView.Get(), !canDisband);  // the list would cover the button for disbanding
    FillList<VtUILayoutGuildMgrListSlot::ReqGuildListSlotData>(
        GuildListScrollView.Get(), keepPosition, isRequests ? office.RequestJoinGuildMeberList : office.GuildMeberList,
        m_currentTabType);
}

// The panel always opens on the applicants' tab.
void VtUIWindowGuildMangerPopup::OnEnabled() {
    // Sets the tab directly, because Open would return without filling the list if this tab is
    // already selected, as it is at the start.
    m_currentTabType = Type_TabLayout::RequestGuild;
    Fill(false);
}

void VtUIWindowGuildMangerPopup::OnDisabled() {
    if (GuildListScrollView) GuildListScrollView->ClearLayout();
}

void VtUIWindowGuildMangerPopup::OnClick_Disband() {
    // Tests again whether the player is alone, since that may have changed after the button was
    // shown. While m_msgdisbandbox is set, another click doesn't open a second box.
    if (!CDGuildOffince::Get()->IsPlayerAlone() || m_msgdisbandbox) return;
    m_msgdisbandbox = VtString::MsgBox(Ref_MessageBox::Break_Guild_Confirm,
                                       OnOkYes(this, [] { VtTask::Request(VtRequest::_RequestDisbandGuildMember()); }));
}
