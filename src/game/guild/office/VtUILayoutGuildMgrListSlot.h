// A row in the guild master's panel: an applicant or a member, with the buttons of the current tab.
#pragma once

#include "game/guild/office/VtUIWindowGuildMangerPopup.h"
#include "generated/net/guild.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class VtUIFace;
enum class Ref_MessageBox : int32_t;

class VtUILayoutGuildMgrListSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutGuildMgrListSlot)

public:
    using Tab = VtUIWindowGuildMangerPopup::Type_TabLayout;
    struct ReqGuildListSlotData final : VtUILayoutItem::DrawData {
        ReqGuildListSlotData(const GuildMember& member, Tab shownIn) : m_GuildRequestInfo(member), tab(shownIn) {}
        GuildMember m_GuildRequestInfo;  // its profile is never null
        Tab tab;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;

    void OnButton_GuildAccept();
    void OnButton_GuildDeclined();
    void Onbutton_GuildTrans();
    void OnButton_GuildKickout();
    void OnButton_Editor();  // gives the member the role of decorator, or takes it away

    // Set by the layout.
    Ref<VtUIFace> m_Face;
    Ref<Label> m_UserNickName, m_UserGuildContribution;
    Ref<Node> m_RequestButtons, m_TransferButtons, m_KickoutButtons;
    Ref<Node> m_objEditorAppoint, m_objEditorDismiss;

private:
    // Asks `question` about the row's member. If the player agrees, calls `send` with this member's id, even if the row
    // shows another member by then.
    void Ask(Ref_MessageBox question, void (*send)(const Text& playerId));
};
