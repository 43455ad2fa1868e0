/*
 * Turns the guild members from the server into rows for the donation list and sorts them.
 * SetGuildDonationData replaces the previous rows, so a new answer never adds to an old one.
 */
#include "game/shop/donation/CDGuildDonationPopup.h"

#include "data/rules/GuildTerms.h"
#include "data/text/VtString.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/guild.h"
#include "generated/net/player.h"

CDGuildDonationPopupInfo::CDGuildDonationPopupInfo(const GuildMember& member)
    : PlayerID(member.playerId),
      MasterType(member.type),
      TodayGuildContribution(member.todayGuildContribution),
      TotalGuildContribution(member.totalGuildContribution) {
    // Must come before LabelSentence is built, since that starts with the nickname.
    if (member.profile) {
        UserNickName = member.profile->nickname;
        UserProfileURL = member.profile->profileUrl;
        GuildUserLevel = member.profile->level;
    }
    // The name stays out of the format text, since a name may contain a placeholder such as "{0}".
    LabelSentence =
        UserNickName + VtString::GetWithFormat(VtString::Get(Ref_UIString::Dsc_Donation_Today), TodayGuildContribution);
}

void CDGuildDonationPopup::SetGuildDonationData(const List<GuildMember>& members) {
    NimboGuildInfo.clear();
    for (const GuildMember& member : members) NimboGuildInfo.emplace_back(member);
    ReSortingByType();
}

void CDGuildDonationPopup::ReSortingByType() {
    const CDUser* me = CDUser::Mine();
    std::ranges::stable_sort(NimboGuildInfo, {}, [&](const CDGuildDonationPopupInfo& member) {
        // False sorts before true, so the first two tests are negated. Contributions of 30 and 50
        // become -30 and -50, which puts 50 first; in 64 bits, even the lowest int32_t can be
        // negated. Without a CDUser, the first key is true for every row and has no effect.
        return std::tuple(!me || member.PlayerID != me->Profile->UserID(), member.MasterType != GuildTerms::Master,
                          -int64_t(member.TodayGuildContribution));
    });
}
