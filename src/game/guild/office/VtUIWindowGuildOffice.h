// The guild's office: the guild's picture, level and message, the player's role, and the machine that takes donations.
// The master can replace the machine with the panel for managing the members.
#pragma once

#include "ui/window/VtUIWindow.h"

class Label;
class VtObjectHandler;
class VtUIMessageBox;
class VtUISwipeToggle;
class VtUIUrlImageLoader;
class VtUIWindowDonationItem;
class VtUIWindowGuildMangerPopup;
enum class Type_MessageBoxResult : int32_t;

class VtUIWindowGuildOffice final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuildOffice)

public:
    // Loads the guild, and opens the office in its own UI mode.
    void ShowGuildOfficeWindow();

    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnHideAfter() override;

    // Shows the office's current values.
    void UpdateGuildOfficeUI();
    // The master's panel, or null while the panel is hidden.
    VtUIWindowGuildMangerPopup* GetManager() const;

    // Asks a player who has just left the guild whether to buy back their contribution points. After answering, the
    // player goes home.
    void SelectRecoverContribution();

    // The master's buttons
    void OnClick_GuildMaster_Manager();  // switches between the donation machine and the members' panel
    void OnClick_SelectProfile();        // changes the guild's picture
    void OnClick_OpenGuildMsg();
    void SetMemberAccept();  // sends the state of the switch Toggle_Member_Accept to the server

    // Asks whether to leave the guild. Does nothing for the master.
    void OnClick_KickOff_Guild();

    void OnButton_PopupGuildDonation();
    void OnButton_GuildLevelBenefitsPopup();
    void OnButton_BuffDesc1ToolTip();
    void OnButton_BuffDesc2ToolTip();

    // Set by the layout.
    Ref<VtObjectHandler> m_CharacterObjectHandler;
    Ref<Label> m_UserLevel, m_UserBadge, m_GuildContribution;
    Ref<VtUIUrlImageLoader> m_GuildMainUrlLoader;
    Ref<Node> m_GuildManagerButton, m_DonationGuildButton;  // open the members' panel and the donation machine
    Ref<Node> m_NormarGuildButton;                          // leaves the guild
    List<Ref<Node>> m_MasterWidgets;                        // further widgets that only the master sees
    Ref<Node> m_Guild_Buff_Desc1, m_Guild_Buff_Desc2;
    Ref<VtUISwipeToggle> Toggle_Member_Accept;
    Ref<VtUIWindowGuildMangerPopup> m_GuildManagement_Master;
    Ref<VtUIWindowDonationItem> m_GuildDonation_Machine;

private:
    void ShowManager(bool isManaging);
    void OnRecoverAnswer(VtUIMessageBox* box, Type_MessageBoxResult answer);

    Ref<VtUIMessageBox> m_msgdisbandbox;  // the question whether to leave
    bool isAsked = false;                 // the guild's data has already been requested, so OnShowAfter needn't ask
    bool isRecoverPending = false;        // the player hasn't decided yet whether to buy their contribution back
};
