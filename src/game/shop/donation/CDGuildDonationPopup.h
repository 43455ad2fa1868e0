// The data for the guild's donation list: the members, and how much each member has contributed.
#pragma once

#include "engine/base/Containers.h"
#include "game/player/SharedContext.h"

struct GuildMember;

struct CDGuildDonationPopupInfo {
    explicit CDGuildDonationPopupInfo(const GuildMember& member);

    Text PlayerID;
    Text UserNickName = "", UserProfileURL = "";  // empty for a member without a profile
    int32_t GuildUserLevel = 0;
    int32_t MasterType;  // one of the types in GuildTerms
    int32_t TodayGuildContribution, TotalGuildContribution;
    Text LabelSentence;  // tells today's contribution
};

class CDGuildDonationPopup final : public SharedContext<CDGuildDonationPopup> {
public:
    void SetGuildDonationData(const List<GuildMember>& members);

    std::vector<CDGuildDonationPopupInfo> NimboGuildInfo;

private:
    // The player comes first, then the master, then those who have contributed most today.
    void ReSortingByType();
};
