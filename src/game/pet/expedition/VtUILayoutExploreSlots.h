// Rows that appear in both the ship's and the hot-air balloon's windows: a reward for a number of expeditions, a player
// in the ranking, the rewards for a rank, and a single item.
#pragma once

#include "game/pet/expedition/VtUIWindowExploreCountReward.h"
#include "generated/net/expedition.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class VtUIFace;
class VtUIRewardInfoSetter;

class VtUILayoutExploreCountRewardSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutExploreCountRewardSlot)

public:
    enum class Reward_State : int32_t { Received = 0, isAbleReceive = 1, disable = 2, Max = 3 };
    struct SlotData : VtUILayoutItem::DrawData {
        SlotData(const std::pair<SeasonReward, Reward_State>& row, VtUIWindowExploreCountReward* window)
            : m_reward(row.first), m_state(row.second), window(window) {}
        SeasonReward m_reward;
        Reward_State m_state;
        Ref<VtUIWindowExploreCountReward> window;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnButton_Receive();
    int32_t GetRewardId() const;  // 0 for an empty cell
    glm::vec3 GetIconPosition() const;

    // Set by the layout.
    Ref<Label> m_titleLabel, m_descLabel;
    Ref<Node> m_clearIcon, m_btnReceive;
    Ref<VtUIRewardInfoSetter> m_baseItem;
};

class VtUILayoutExploreRankingInfoSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutExploreRankingInfoSlot)

public:
    struct SlotData : VtUILayoutItem::DrawData {
        explicit SlotData(const RankedUserInfo& userInfo) : userInfo(userInfo) {}
        RankedUserInfo userInfo;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;

    // Set by the layout. A tap on the face opens the player's page.
    Ref<VtUIFace> face;
    Ref<Label> m_eCount, m_ePoint, m_UserName, m_rank;
    Ref<Node> isMine;  // marks the player's own row
};

class VtUILayoutExploreRewardInfoSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutExploreRewardInfoSlot)

public:
    static constexpr size_t ItemSlotCount = 6;
    struct SlotData : VtUILayoutItem::DrawData {
        explicit SlotData(const SeasonReward& reward) : m_dbcSeasonReward(reward) {}
        SeasonReward m_dbcSeasonReward;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    // Opens the item information.
    void ShowItemInfo(size_t index);
    void OnButton_Item01() { ShowItemInfo(0); }
    void OnButton_Item02() { ShowItemInfo(1); }
    void OnButton_Item03() { ShowItemInfo(2); }
    void OnButton_Item04() { ShowItemInfo(3); }
    void OnButton_Item05() { ShowItemInfo(4); }
    void OnButton_Item06() { ShowItemInfo(5); }

    // Set by the layout.
    Ref<Label> m_rankingLabel;
    List<Ref<VtUIRewardInfoSetter>> m_itemSlots;
    Ref<Node> items;  // contains the item slots; scaled down if there are more than three items
};

// An item that an expedition brings, with its count, for VtUIWindowExploreReward.
class VtUILayoutExploreRewardSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutExploreRewardSlot)

public:
    struct SlotData : VtUILayoutItem::DrawData {
        explicit SlotData(const SeasonReward::Item& reward) : reward(reward) {}
        SeasonReward::Item reward;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;

    // Set by the layout.
    Ref<Label> m_countLabel, m_itemNameLabel;
};

// The windows of the ship expedition use the rows of the balloon expedition under these names.
using VtUILayoutVoyExploreCountRewardSlot = VtUILayoutExploreCountRewardSlot;
using VtUILayoutVoyExploreRankingInfoSlot = VtUILayoutExploreRankingInfoSlot;
using VtUILayoutVoyExploreRewardInfoSlot = VtUILayoutExploreRewardInfoSlot;
using VtUILayoutVoyExploreRewardSlot = VtUILayoutExploreRewardSlot;
