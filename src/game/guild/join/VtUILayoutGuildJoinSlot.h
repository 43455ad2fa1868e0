// A guild in the join window: its picture, name, master and message, and a button to apply or to withdraw the
// application.
#pragma once

#include "generated/net/guild.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class VtUIUrlImageLoader;

class VtUILayoutGuildJoinSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutGuildJoinSlot)

public:
    struct SlotData final : VtUILayoutItem::DrawData {
        explicit SlotData(const GuildProfile& guild);

        GuildProfile m_guildInfo;
        int32_t m_guildMaxCount;  // 0 for a guild of an unknown level
        bool isMaxMember;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    // Shows the button that fits: join, cancel or full. Call it after the player's membership or the guild has changed.
    void UpdateButtonState();

    void OnButton_RequestGuildJoin();
    void OnButton_RequestCancel();

    // Set by the layout.
    Ref<Label> m_LevelLabel, m_NameLabel, m_MasterLabel, m_MemberLabel, m_IntroLabel;
    Ref<Node> m_JoinButton, m_CancelButton, m_FullButton;
    Ref<VtUIUrlImageLoader> m_MarkLoader;

private:
    void SetGuildInfo(const SlotData& data);
    void ShowMembers(int32_t count, int32_t limit);
};
