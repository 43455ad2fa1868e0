// A row in the guild's list of members: name, position, today's check-in and the last visit.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class NimboGuildInfo;
class VtUIChildWidgetAlign;
class VtUIFace;

class VtUILayoutGuildSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutGuildSlot)

public:
    struct GuildSlotData final : VtUILayoutItem::DrawData {
        explicit GuildSlotData(std::shared_ptr<NimboGuildInfo> info) : guildInfo(std::move(info)) {}
        std::shared_ptr<NimboGuildInfo> guildInfo;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnClick() override;
    // Checks in for the day if this is the player's own row. Otherwise, shows the member's profile.
    void OnDrawItemClick();
    void OnButton_WakeUpFriend();
    // Updates the button that sends a message to a friend. Call this function after every attempt to send a message,
    // successful or not.
    void UpdateSlotByWakeUp();

    // Set by the layout.
    Ref<VtUIFace> m_Face;
    Ref<Label> m_FriendNickNameLabel, m_GuiildPositionLabel, m_LastVisitVelmoraDateLabel, m_LastVisitVelmoraLabel;
    Ref<VtUIChildWidgetAlign> m_TitleLine, m_LastVisitVelmoraWidget;
    Ref<Node> m_GuildMasterWidget, m_GuildEditorWidget, m_OwnUserCheckWidget, m_BothFollowWidget, m_OrrinFriendWidget;
    Ref<Node> m_GuildLampOnWidget, m_GuildLampOffWidget;
    Ref<Node> m_VisitGuideMark;  // shown until the player has checked in today
    // Shown for inactive members, as in the list of friends (VtUILayoutFriendSlot).
    Ref<Node> m_VisitLatelyWidget, m_WakeUpIconWidget, m_WakeUpButtonWidget, m_WakeUpDisableButtonWidget;
};
