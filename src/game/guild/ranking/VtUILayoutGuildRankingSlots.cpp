/*
 * Fills the rows of the ranking lists when the layout spawns them. The guild and member rows each
 * read their own SlotData and copy its values into labels, while the reward row reads no data and
 * only clears its item slots. FormatRank and NameOf also serve the summary in the ranking window,
 * so both places show a rank or a missing profile alike.
 */
#include "game/guild/ranking/VtUILayoutGuildRankingSlots.h"

#include "core/text/VtUtilText.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/social/profile/VtUIFace.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/player.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUILayoutGuildRankingSlot, VtUILayoutDrawItem, FIELD(m_rank), FIELD(m_level), FIELD(m_name),
         FIELD(m_contribution), FIELD(m_decoPoint), FIELD(m_total), FIELD(m_mark))
DESCRIBE(VtUILayoutGuildMemberRankingSlot, VtUILayoutDrawItem, FIELD(m_rank), FIELD(m_name), FIELD(m_contribution),
         FIELD(m_face))
DESCRIBE(VtUIGuildRankingRewardSlot, VtUILayoutDrawItem, FIELD(m_rankLabel), FIELD(m_itemSlots))

using VtUtil::GetComma;
using VtUtil::SetLabelText;

// Ranks start at 1, so 0 and negative values both give the text for no rank.
std::string FormatRank(int32_t rank) {
    return rank > 0 ? VtString::GetWithFormat(VtString::Get(Ref_UIString::Title_Rank), rank)
                    : std::string(VtString::Get(Ref_UIString::Dsc_No_Ranking));
}

// A member can lack a profile. The row then gets a fixed text instead of a nickname.
Text NameOf(const GuildMember& member) {
    return member.profile ? member.profile->nickname : Text(VtString::Get(Ref_UIString::Title_Guild_Withdrawal));
}

eVtLayoutSpawnResult VtUILayoutGuildRankingSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const SlotData* data = GetDrawData<SlotData>();
    // Without data the labels keep their text.
    if (!data) return eVtLayoutSpawnResult::None;
    const GuildRank& guild = data->guildInfo;
    SetLabelText(m_rank.Get(), FormatRank(guild.Rank));
    SetLabelText(m_level.Get(), std::to_string(guild.GuildLevel));
    SetLabelText(m_name.Get(), guild.GuildName);
    SetLabelText(m_contribution.Get(), GetComma(guild.Guildcontribution));
    SetLabelText(m_decoPoint.Get(), GetComma(guild.GuildDecoPoint));
    // The total is added up here: a contribution of 1200 and 300 deco points give 1500.
    // ShowMyGuild uses the same sum, so change both together.
    SetLabelText(m_total.Get(), GetComma(guild.Guildcontribution + guild.GuildDecoPoint));
    VtUtil::SetProfileImage(guild.guildProfile, m_mark.Get(), nullptr, true, true, {}, true);
    return eVtLayoutSpawnResult::None;
}

eVtLayoutSpawnResult VtUILayoutGuildMemberRankingSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const SlotData* data = GetDrawData<SlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    const GuildMember& member = data->memberInfo.memberInfo;
    SetLabelText(m_rank.Get(), FormatRank(data->memberInfo.rank));
    SetLabelText(m_contribution.Get(), GetComma(member.userContribution));
    SetLabelText(m_name.Get(), NameOf(member));
    // Clearing matters for a member without a profile, whose row could otherwise keep a face shown
    // earlier.
    if (m_face) member.profile ? m_face->Show(*member.profile) : m_face->Clear();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutGuildMemberRankingSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_face) m_face->Clear();
}

eVtLayoutSpawnResult VtUIGuildRankingRewardSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    // Slots that the layout left unset are skipped.
    for (const Ref<VtUIRewardInfoSetter>& slot : m_itemSlots)
        if (slot) slot->Clear();
    return eVtLayoutSpawnResult::None;
}
