// The rows of the rankings: a guild, a member of the player's guild, and the rewards for a rank.
#pragma once

#include "game/guild/ranking/CDGuildRanking.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class VtUIFace;
class VtUIRewardInfoSetter;
class VtUIUrlImageLoader;

// Returns a text such as "No. 3". For rank 0, the text says that there is no rank.
std::string FormatRank(int32_t rank);
Text NameOf(const GuildMember& member);

class VtUILayoutGuildRankingSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutGuildRankingSlot)

public:
    struct SlotData final : VtUILayoutItem::DrawData {
        explicit SlotData(const GuildRank& guild) : guildInfo(guild) {}
        GuildRank guildInfo;
    };
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;

    // Set by the layout.
    Ref<Label> m_rank, m_level, m_name, m_contribution, m_decoPoint, m_total;
    Ref<VtUIUrlImageLoader> m_mark;
};

class VtUILayoutGuildMemberRankingSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutGuildMemberRankingSlot)

public:
    struct SlotData final : VtUILayoutItem::DrawData {
        explicit SlotData(const GuildMemberRank& member) : memberInfo(member) {}
        GuildMemberRank memberInfo;
    };
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;

    // Set by the layout.
    Ref<Label> m_rank, m_name, m_contribution;
    Ref<VtUIFace> m_face;
};

// A row with the rewards for one rank. The row stays empty, because the server gives no such rewards.
class VtUIGuildRankingRewardSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUIGuildRankingRewardSlot)

public:
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;

    // Set by the layout.
    Ref<Label> m_rankLabel;
    List<Ref<VtUIRewardInfoSetter>> m_itemSlots;
};
