/*
 * Shows the player and their guild in one window, and sends the requests that the buttons ask for.
 * UpdateGuildOfficeUI fills the labels from CDUser and CDGuildOffince, and ShowManager picks the
 * donation machine or the master's panel, with the buttons that go with it. Handlers tied to a
 * role check that role again before they act. isAsked, isRecoverPending and m_msgdisbandbox carry
 * state from one showing or message box to the next.
 */
#include "game/guild/office/VtUIWindowGuildOffice.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/rules/GuildTerms.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Touch.h"
#include "game/characters/VtObjectHandler.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/guild/office/VtUIWindowGuildLevelPopup.h"
#include "game/guild/office/VtUIWindowGuildMangerPopup.h"
#include "game/guild/office/VtUIWindowPopupGuildmessage.h"
#include "game/hud/CDLevelInfo.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUIWindowPopupPhotoPreview.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/donation/VtRequestDonation.h"
#include "game/shop/donation/VtUIWindowDonationItem.h"
#include "game/shop/VtUIWindowShopCash.h"
#include "game/shop/VtUtilPrice.h"
#include "game/social/profile/CDPopupProfile.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/widgets/ClickSound.h"
#include "ui/widgets/VtUISwipeToggle.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowGuildOffice, VtUIWindow, FIELD(m_CharacterObjectHandler), FIELD(m_UserLevel), FIELD(m_UserBadge),
         FIELD(m_GuildContribution), FIELD(m_GuildMainUrlLoader), FIELD(m_GuildManagerButton),
         FIELD(m_DonationGuildButton), FIELD(m_NormarGuildButton), FIELD(m_MasterWidgets), FIELD(m_Guild_Buff_Desc1),
         FIELD(m_Guild_Buff_Desc2), FIELD(Toggle_Member_Accept), FIELD(m_GuildManagement_Master),
         FIELD(m_GuildDonation_Machine))
HANDLERS(VtUIWindowGuildOffice, HANDLER(OnClick_GuildMaster_Manager), HANDLER(OnClick_SelectProfile),
         HANDLER(OnClick_OpenGuildMsg), HANDLER(SetMemberAccept), HANDLER(OnClick_KickOff_Guild),
         HANDLER(OnButton_PopupGuildDonation), HANDLER(OnButton_GuildLevelBenefitsPopup),
         HANDLER(OnButton_BuffDesc1ToolTip), HANDLER(OnButton_BuffDesc2ToolTip))

namespace {

// Null until the user's data exists. IsMember and IsMaster build on it, so both are false until
// then, and code can use Me() unchecked after either has returned true.
const CDProfile* Me() { return CDUser::Mine() ? CDUser::Mine()->Profile.get() : nullptr; }
bool IsMember() { return Me() && Me()->isJoinedGuild(); }
bool IsMaster() { return IsMember() && Me()->GuildType() == GuildTerms::Master; }

// Shows or hides `description`. Always hides `other`, which has the same position.
void Flip(const Ref<Node>& description, const Ref<Node>& other) {
    if (Touch::Current().isSecond) return;  // the second tap of a double tap would hide the description again
    VtUtil::SetActive(other.Get(), false);
    VtUtil::SetActive(description.Get(), !description->IsActive());
}

}  // namespace

void VtUIWindowGuildOffice::ShowGuildOfficeWindow() {
    // Must be set before the window opens, because OnShowAfter reads and clears it. Otherwise that
    // method could send the same request again while the guild's name is still empty.
    isAsked = true;
    if (IsMember()) VtTask::Request(VtRequest::_RequestGuildProfile(Me()->GuildID()));
    VtUIMode::Begin(eVtUIMode::Guild_Donation_Office, VtUIMode::useWindowTask);
}

void VtUIWindowGuildOffice::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    VtUtil::SetActive(m_Guild_Buff_Desc1.Get(), false);
    VtUtil::SetActive(m_Guild_Buff_Desc2.Get(), false);
    // UpdateGuildOfficeUI keeps the panel open if it finds it open, so it's closed first. The
    // office therefore starts with the donation machine at each showing.
    ShowManager(false);
    UpdateGuildOfficeUI();
}

void VtUIWindowGuildOffice::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    // Clearing the flag while reading it limits it to one showing. If the window is shown again
    // without ShowGuildOfficeWindow, the guild can be requested here, provided its name is still
    // empty.
    const bool isLoading = std::exchange(isAsked, false);
    if (IsMember() && !isLoading && CDGuildOffince::Get()->GuildName().empty())
        VtTask::Request(VtRequest::_RequestGuildProfile(Me()->GuildID()));
    // A player who went to the store to buy gems gets the question again here. Someone who has
    // joined a guild in the meantime isn't asked.
    if (isRecoverPending && !IsMember()) SelectRecoverContribution();
}

void VtUIWindowGuildOffice::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (m_CharacterObjectHandler) m_CharacterObjectHandler->DespawnObject(false);
    if (m_msgdisbandbox) m_msgdisbandbox->CloseMsgBox();  // the game may close the office while the question is open
    ShowManager(false);
}

void VtUIWindowGuildOffice::UpdateGuildOfficeUI() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    if (m_CharacterObjectHandler) {
        m_CharacterObjectHandler->SettingStartAnimInfo(Ref_AnimationLists::stand01);
        m_CharacterObjectHandler->SpawnObject();
    }
    VtUtil::SetLabelText(m_UserLevel.Get(), std::to_string(me->LevelInfo->UserLevel()));
    VtUtil::SetLabelText(m_UserBadge.Get(), Format("{0:N0}", me->Profile->BadgePoint()));
    VtUtil::SetLabelText(m_GuildContribution.Get(), Format("{0:N0}", me->Profile->UserGuildContribution()));
    // The context is still null at the first call, so a player without a guild gets past this line
    // once and the buttons are set up.
    if (!IsMember() && GetContext()) return;  // the player has just left the guild, so the window keeps the old values
    SetContext(CDGuildOffince::Get());        // a new guild has a new CDGuildOffince object
    // Hide the master's widgets until the guild is loaded. Before that, the recruiting switch would wrongly be off.
    const bool isLoaded = !CDGuildOffince::Get()->GuildName().empty();
    for (const Ref<Node>& widget : m_MasterWidgets) VtUtil::SetActive(widget.Get(), IsMaster() && isLoaded);
    VtUtil::SetSwipeToggle(Toggle_Member_Accept.Get(), CDGuildOffince::Get()->IsAcceptMember());
    VtUtil::SetProfileImage(CDGuildOffince::Get()->GuildMarkURL(), m_GuildMainUrlLoader.Get(), nullptr);
    // If the player has become the master, close the message box that asks whether to leave the guild. The master can't
    // leave.
    if (IsMaster() && m_msgdisbandbox) m_msgdisbandbox->CloseMsgBox();
    // Applies the role again without changing the choice of panel or machine. If a master with an
    // open panel has lost the role, ShowManager turns the true into false: the panel closes, the
    // machine returns and the leave button appears. The refresh has to come afterwards, so that
    // GetManager gives null for that player.
    ShowManager(GetManager() != nullptr);
    if (VtUIWindowGuildMangerPopup* manager = GetManager()) manager->Refresh();
}

VtUIWindowGuildMangerPopup* VtUIWindowGuildOffice::GetManager() const {
    return m_GuildManagement_Master && m_GuildManagement_Master->GetNode().IsActive() ? m_GuildManagement_Master.Get()
                                                                                      : nullptr;
}

// Only a master can get the panel, whatever the caller asks for. The master sees the button for
// the view that isn't open: m_GuildManagerButton beside the machine, m_DonationGuildButton beside
// the panel. Everybody else gets the machine and m_NormarGuildButton.
void VtUIWindowGuildOffice::ShowManager(bool isManaging) {
    isManaging = isManaging && IsMaster();
    VtUtil::SetActive(m_GuildManagement_Master.Get(), isManaging);
    VtUtil::SetActive(m_GuildDonation_Machine.Get(), !isManaging);
    VtUtil::SetActive(m_GuildManagerButton.Get(), IsMaster() && !isManaging);
    VtUtil::SetActive(m_DonationGuildButton.Get(), isManaging);
    VtUtil::SetActive(m_NormarGuildButton.Get(), !IsMaster());
}

// The master's buttons

void VtUIWindowGuildOffice::OnClick_GuildMaster_Manager() {
    if (!IsMaster()) return;
    ShowManager(!GetManager());
    VtTask::Request(VtRequest::_Request_GuildMember());
}

void VtUIWindowGuildOffice::OnClick_SelectProfile() {
    VtUIWindowPopupPhotoPreview* preview = IsMaster() ? VtUIMode::WindowPhotoPreview().Get() : nullptr;
    if (preview) preview->ShowSlot(CDPopupProfile::GuildMarkSlot);
}

void VtUIWindowGuildOffice::OnClick_OpenGuildMsg() {
    VtUIWindowPopupGuildmessage* popup = IsMaster() ? VtUIMode::WindowGuildMsgPopup().Get() : nullptr;
    if (popup) popup->ShowPopupGuildMessage();
}

// UpdateGuildOfficeUI also moves the switch, to the value in CDGuildOffince. Comparing with that
// value means that a request goes out only when the switch differs from it.
void VtUIWindowGuildOffice::SetMemberAccept() {
    const bool isOn = Toggle_Member_Accept && Toggle_Member_Accept->GetValue();
    if (IsMaster() && isOn != CDGuildOffince::Get()->IsAcceptMember())
        CDGuildOffince::Get()->RequestSetMemberAcceptOption(isOn);
}

// Leaving

void VtUIWindowGuildOffice::OnClick_KickOff_Guild() {
    // Nothing in this class resets m_msgdisbandbox. The check against a second box depends on the
    // Ref testing false once the first box is gone.
    if (!IsMember() || IsMaster() || m_msgdisbandbox) return;
    m_msgdisbandbox = VtString::MsgBox(Ref_MessageBox::DropOut_Guild_Confirm,
                                       OnOkYes(this, [] { VtTask::Request(VtRequest::_RequestLeaveoutGuild()); }));
}

void VtUIWindowGuildOffice::SelectRecoverContribution() {
    isRecoverPending = true;
    VtString::MsgBox(Ref_MessageBox::Restore_Dpoint, {this, &VtUIWindowGuildOffice::OnRecoverAnswer},
                     VtServerConstants::Get().Recover_Contribution_Pay());
}

void VtUIWindowGuildOffice::OnRecoverAnswer(VtUIMessageBox*, Type_MessageBoxResult answer) {
    const bool buysBack = answer == Type_MessageBoxResult::OkYes;
    // Results other than OkYes and Cancel aren't a decision. The flag stays set, and OnShowAfter
    // asks again at the next showing.
    if (!buysBack && answer != Type_MessageBoxResult::Cancel) return;
    const int32_t price = VtServerConstants::Get().Recover_Contribution_Pay();
    // Cash equal to the price is enough: at a price of 100, a player with 99 gets the second
    // question and one with 100 pays.
    if (buysBack && Me() && Me()->Cash() < price) {
        // isRecoverPending stays true, so the player is asked again after buying gems.
        VtUtil::MoveTabType = Type_ShopTapType::CASH;
        VtString::MsgBox(Ref_MessageBox::NotEnough_Cash, [](VtUIMessageBox* box, Type_MessageBoxResult answer) {
            answer == Type_MessageBoxResult::OkYes ? VtUtil::_MoveStore(box, answer) : VtRequest::LeaveGuildHall();
        });
        return;
    }
    isRecoverPending = false;
    if (buysBack) ClickSound::SayPaid();
    // A refusal is sent too, with false, so the server learns of either decision.
    VtTask::Request(VtRequest::_RequestRecoverContribution(buysBack));
}

// The buttons that all members can use

void VtUIWindowGuildOffice::OnButton_PopupGuildDonation() {
    if (IsMember()) VtTask::Request(VtRequest::_GetGuildDonationData(Me()->GuildID()));
}

void VtUIWindowGuildOffice::OnButton_GuildLevelBenefitsPopup() {
    if (VtUIWindowGuildLevelPopup* popup = VtUIMode::WindowGuildLevelPopup()) popup->ShowGuildLevelPopup();
}

void VtUIWindowGuildOffice::OnButton_BuffDesc1ToolTip() { Flip(m_Guild_Buff_Desc1, m_Guild_Buff_Desc2); }
void VtUIWindowGuildOffice::OnButton_BuffDesc2ToolTip() { Flip(m_Guild_Buff_Desc2, m_Guild_Buff_Desc1); }
