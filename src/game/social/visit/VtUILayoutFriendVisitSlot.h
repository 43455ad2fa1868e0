// One face in a strip of players' faces. During a visit, the strip shows the player's own friends or visitors. In the
// square and the guild hall, it shows everybody in the channel.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class NimboFriendInfo;
class VtUIFace;
struct VtFriendInfo;

// Somebody in the channel of the square or of the guild hall.
struct ChannelPlayer {
    Text playerId = "", nickname = "", profileUrl = "";
    int32_t level = 0;
    bool isGuildMaster = false;
};

class VtUILayoutFriendVisitSlot : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutFriendVisitSlot)

public:
    struct FriendSlotData final : VtUILayoutItem::DrawData {
        explicit FriendSlotData(std::shared_ptr<NimboFriendInfo> info) : friendInfoNimbo(std::move(info)) {}
        explicit FriendSlotData(const VtFriendInfo& info);
        explicit FriendSlotData(ChannelPlayer player) : Channelplayerinfo(std::move(player)) {}
        Text playerId() const;

        // One of these is set.
        std::shared_ptr<NimboFriendInfo> friendInfoNimbo;  // a friend, an NPC or a visitor
        std::shared_ptr<VtFriendInfo> friendInfo;          // used only in the developer mode
        std::optional<ChannelPlayer> Channelplayerinfo;
    };

    // Set by the layout. LateVisit is shown on the face of the current visit's host. SquareShield is shown on all faces
    // in the square and the guild hall.
    Ref<Label> NickName;
    Ref<VtUIFace> Face;
    Ref<Node> BookMark, Heart, EatFood, LateVisit, SquareShield, m_OrrinFriendWidget;

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    // In a friend's home, visits the tapped player. Anywhere else, shows the tapped player's profile.
    void OnDrawItemClick();
    // Call this after the player has taken a heart or eaten from a dish.
    void UpdateMarks();

protected:
    virtual void ShowChannelPlayer(const ChannelPlayer& player);

private:
    void UpdateSlotInfo_Nimbo(const NimboFriendInfo& info);
    void UpdateSlotInfo(const VtFriendInfo& info);
};

// The face of a player in the guild hall, with a mark if the player is the guild's master.
class VtUILayoutGuildVisitSlot final : public VtUILayoutFriendVisitSlot {
    CLASS_TYPE(VtUILayoutGuildVisitSlot)

public:
    Ref<Node> m_GuildMaster;

protected:
    void ShowChannelPlayer(const ChannelPlayer& player) override;
};
