// Two rankings: all guilds, and the members of the player's guild. The ranks of the player's guild and of the player
// are shown above the lists.
#pragma once

#include "game/guild/ranking/CDGuildRanking.h"
#include "ui/window/VtUIWindow.h"

class Label;
class Toggle;
class VtUIFace;
class VtUILayoutScrollView;
class VtUIUrlImageLoader;

class VtUIWindowGuildRankingPopup final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuildRankingPopup)

public:
    // Ranks the members by what they have contributed. Call this before OnShowWindow, which lists the members.
    void SetMemberRank(const List<GuildMember>& members);
    // Opens the window and selects the ranking of the guilds. The list leaves out guilds without a rank.
    void OnShowWindow(const List<GuildRank>& guilds, const GuildRank& myGuild);
    void OnHideAfter() override;

    void OnButton_RewardInfo();

    // Set by the layout.
    Ref<VtUILayoutScrollView> m_guildList, m_memberList;
    Ref<Toggle> m_tabAll;
    Ref<Label> m_guildLevel, m_guildName, m_masterName, m_guildRank, m_guildContribution, m_guildDecoPoint,
        m_guildTotal;
    Ref<VtUIUrlImageLoader> m_guildMark;
    Ref<Label> m_myName, m_myRank, m_myContribution;
    Ref<VtUIFace> m_myFace;

private:
    void ShowMyGuild(const GuildRank& rank);
    void SetMyInfo();

    std::vector<GuildMemberRank> m_rankedMemberList;
};
