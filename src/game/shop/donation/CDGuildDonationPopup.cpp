#include "game/shop/donation/CDGuildDonationPopup.h"

#include "data/rules/GuildTerms.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"

void CDGuildDonationPopup::SetGuildDonationData(const List<GuildMember>& members) {
    const CDUser* me = CDUser::Mine();
    NimboGuildInfo = members;
    std::ranges::stable_sort(NimboGuildInfo, {}, [&](const GuildMember& member) {
        return std::tuple(!me || member.playerId != me->Profile->UserID(), member.type != GuildTerms::Master,
                          -int64_t(member.todayGuildContribution));
    });
}
