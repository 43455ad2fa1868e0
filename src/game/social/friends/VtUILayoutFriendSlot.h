// A row of the friends window: an NPC, the recommended player, or somebody whom the player follows. A tap opens their
// profile. Messenger friends who haven't played for days can be sent a wake-up message.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class NimboFriendInfo;
class VtUIChildWidgetAlign;
class VtUIFace;
struct VtFriendInfo;

class VtUILayoutFriendSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutFriendSlot)

public:
    struct FriendSlotData final : VtUILayoutItem::DrawData {
        explicit FriendSlotData(std::shared_ptr<NimboFriendInfo> info) : nimbofriendInfo(std::move(info)) {}
        explicit FriendSlotData(const VtFriendInfo& info);

        Text playerId() const;
        Text nickname() const;

        std::shared_ptr<NimboFriendInfo> nimbofriendInfo;
        std::shared_ptr<VtFriendInfo> friendInfo;  // replaces nimbofriendInfo in the developer mode
    };

    // Set by the layout.
    Ref<Label> m_NickName, m_TodayMessage;
    Ref<VtUIFace> m_Face;
    Ref<Node> m_RecommandWidget, m_FavoriteWidget, m_BothFollowWidget, m_HeartWidget, m_FoodWidget, m_OrrinFriendWidget;
    // Shown for a friend who hasn't played for days. m_DisableWakeUpWidget means that the friend blocks messages.
    Ref<Node> m_VisitLatelyWidget, m_WakeUpSentWidget, m_WakeUpWidget, m_DisableWakeUpWidget;
    Ref<VtUIChildWidgetAlign> m_TitleLine;  // the name and the marks after it
    // The friend's last visit to the player's home.
    Ref<VtUIChildWidgetAlign> m_LastVisitWidget;
    Ref<Label> m_LastVisitDays, m_LastVisitText;

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnClick() override;
    void OnButton_WakeUpFriend();

    // Updates the marks beside the friend's name. They show whether the friend and the player follow each other, and
    // whether the player can still get a heart or a dish in the friend's home today.
    void UpdateMarks();
    // Updates the wake-up button after a message to the friend was sent, or has failed.
    void UpdateSlotAfterWakeUp();

private:
    void ShowNimboFriend(const NimboFriendInfo& info);
    void ShowFriend(const VtFriendInfo& info);
    void ShowTodayMessage(const Text& message);
};
