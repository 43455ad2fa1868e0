/*
 * Ranks the guild's members, and fills both lists and the player's own summary. SetMemberRank
 * builds m_rankedMemberList, which OnShowWindow turns into rows and SetMyInfo searches for the
 * player. The guilds arrive already ranked, so they're only filtered and sorted. The list of
 * members outlives the rows: OnHideAfter clears the layouts but not m_rankedMemberList.
 */
#include "game/guild/ranking/VtUIWindowGuildRankingPopup.h"

#include <ranges>

#include "core/text/VtUtilText.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "game/channel/VtGuildMgr.h"
#include "game/guild/ranking/VtUILayoutGuildRankingSlots.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/player/Me.h"
#include "game/social/profile/VtUIFace.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/net/player.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowGuildRankingPopup, VtUIWindow, FIELD(m_guildList), FIELD(m_memberList), FIELD(m_tabAll),
         FIELD(m_guildLevel), FIELD(m_guildName), FIELD(m_masterName), FIELD(m_guildRank), FIELD(m_guildContribution),
         FIELD(m_guildDecoPoint), FIELD(m_guildTotal), FIELD(m_guildMark), FIELD(m_myName), FIELD(m_myRank),
         FIELD(m_myContribution), FIELD(m_myFace))
HANDLERS(VtUIWindowGuildRankingPopup, HANDLER(OnButton_RewardInfo))

using VtUtil::GetComma;
using VtUtil::SetLabelText;

// Members with equal contributions share a place, and the next place follows without a gap.
void VtUIWindowGuildRankingPopup::SetMemberRank(const List<GuildMember>& members) {
    m_rankedMemberList.clear();
    // Each entry starts at place 1. The loop below begins with the second entry, so this value is
    // final for the first.
    for (const GuildMember& member : members) m_rankedMemberList.push_back({member, 1});
    // Stable, so members with equal contributions keep the order in which they arrived.
    std::ranges::stable_sort(m_rankedMemberList, std::greater(),
                             [](const GuildMemberRank& entry) { return entry.memberInfo.userContribution; });
    for (size_t i = 1; i < m_rankedMemberList.size(); ++i) {
        const GuildMemberRank& before = m_rankedMemberList[i - 1];
        GuildMemberRank& entry = m_rankedMemberList[i];
        // The comparison adds 0 or 1. Contributions of 500, 300, 300 and 100 give the places 1, 2,
        // 2 and 3. This works only on a sorted list, because each place is derived from the one
        // before.
        entry.rank = before.rank + (entry.memberInfo.userContribution != before.memberInfo.userContribution);
    }
}

void VtUIWindowGuildRankingPopup::OnShowWindow(const List<GuildRank>& guilds, const GuildRank& myGuild) {
    VtUIMode::Begin(eVtUIMode::Guild_Ranking, VtUIMode::useWindowTask);
    ShowWindow();
    if (m_tabAll) m_tabAll->SetValue(true);
    // The parameter is const, so a copy is filtered and sorted. Ranks 5, 0 and 2 become 2 and 5.
    std::vector<GuildRank> ranked(guilds.begin(), guilds.end());
    std::erase_if(ranked, [](const GuildRank& guild) { return guild.Rank <= 0; });
    std::ranges::stable_sort(ranked, {}, &GuildRank::Rank);
    FillList<VtUILayoutGuildRankingSlot::SlotData>(m_guildList.Get(), false, ranked);
    FillList<VtUILayoutGuildMemberRankingSlot::SlotData>(m_memberList.Get(), false, m_rankedMemberList);
    ShowMyGuild(myGuild);
    SetMyInfo();
}

void VtUIWindowGuildRankingPopup::ShowMyGuild(const GuildRank& rank) {
    // The hall may be missing or have no guild info. The rank and points below come from the
    // response, so they're shown regardless.
    if (const VtGuildMgr* hall = VtGuildMgr::Get(); hall && hall->GuildInfo) {
        SetLabelText(m_guildLevel.Get(), std::to_string(hall->GuildInfo->level));
        SetLabelText(m_guildName.Get(), hall->GuildInfo->name);
        SetLabelText(m_masterName.Get(), hall->GuildInfo->masterNickName);
        VtUtil::SetProfileImage(hall->GuildInfo->markUrl, m_guildMark.Get(), nullptr);
    }
    SetLabelText(m_guildRank.Get(), FormatRank(rank.Rank));
    SetLabelText(m_guildContribution.Get(), GetComma(rank.Guildcontribution));
    SetLabelText(m_guildDecoPoint.Get(), GetComma(rank.GuildDecoPoint));
    SetLabelText(m_guildTotal.Get(), GetComma(rank.Guildcontribution + rank.GuildDecoPoint));
}

void VtUIWindowGuildRankingPopup::SetMyInfo() {
    // Uses the place from SetMemberRank, so the summary agrees with the player's row. If the
    // player isn't in the list, the labels stay as they are.
    const auto entry = std::ranges::find_if(
        m_rankedMemberList, [](const GuildMemberRank& ranked) { return IsMe(ranked.memberInfo.playerId); });
    if (entry == m_rankedMemberList.end()) return;
    const GuildMember& member = entry->memberInfo;
    SetLabelText(m_myRank.Get(), FormatRank(entry->rank));
    SetLabelText(m_myContribution.Get(), GetComma(member.userContribution));
    SetLabelText(m_myName.Get(), NameOf(member));
    if (m_myFace && member.profile) m_myFace->Show(*member.profile);
}

void VtUIWindowGuildRankingPopup::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (VtUtil::IsExistModeNow({eVtUIMode::Guild_Ranking})) return;  // the window will reappear, so keep the lists
    for (const Ref<VtUILayoutScrollView>& list : {m_guildList, m_memberList})
        if (list) list->ClearLayout();
}

void VtUIWindowGuildRankingPopup::OnButton_RewardInfo() {
    ShowWindow(VtUIMode::WindowGuildRankingRewardInfo().GetWindow());
}
