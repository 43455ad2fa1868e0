// The master's panel in the guild's office. Its tabs list the applicants, the possible successors, and the members,
// whom the master can expel or appoint as decorator. A master who is alone in the guild can disband it.
#pragma once

#include "engine/scene/Component.h"

class VtUILayoutScrollView;
class VtUIMessageBox;

class VtUIWindowGuildMangerPopup final : public Component {
    CLASS_TYPE(VtUIWindowGuildMangerPopup)

public:
    enum class Type_TabLayout : int32_t { RequestGuild = 0, TransferGuild = 1, KickOutGuild = 2 };

    void OnToggle_ManageRequestGuild();
    void OnToggle_TransferGuildMaster() { Open(Type_TabLayout::TransferGuild); }
    void OnToggle_KickOutGuildMember() { Open(Type_TabLayout::KickOutGuild); }
    void OnClick_Disband();

    // Selects and fills the applicants' tab. Called when the applicants have been loaded at the master's request.
    void SetRequestGuildList();
    bool IsShowingRequests() const { return m_currentTabType == Type_TabLayout::RequestGuild; }
    // Shows what CDGuildOffince has now, and keeps the scroll position.
    void Refresh() { Fill(true); }

    // Set by the layout.
    Ref<VtUILayoutScrollView> GuildListScrollView;
    Ref<Node> m_OnRequestTab, m_OnTransTab, m_OnKickTab;  // each is shown while its tab is selected
    Ref<Node> m_None_ReqMember;                           // shown if nobody wants to join the guild
    Ref<Node> m_None_Successor;                           // the note that there is nobody to hand the guild to
    Ref<Node> m_Group_Disband_Widget;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Open(Type_TabLayout tab);
    void Fill(bool keepPosition);

    Type_TabLayout m_currentTabType = Type_TabLayout::RequestGuild;
    Ref<VtUIMessageBox> m_msgdisbandbox;
};
