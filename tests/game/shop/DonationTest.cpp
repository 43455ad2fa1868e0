#include "core/settings/VtServerConstants.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/RefusalOf.h"
#include "generated/net/guild.h"
#include "standin/game/GuildHall.h"
#include "standin/game/PlayerState.h"
#include "tests/game/GameTest.h"

namespace {

using enum Ref_CmdResult;

class Donation : public GameTest {
protected:
    Ref_CmdResult Give(int32_t itemId, int32_t count, DonateItemRes* res = nullptr) {
        DonateItemReq req;
        req.itemId = itemId;
        req.count = count;
        return RefusalOf(game, req, res);
    }
    int32_t Held(int32_t itemId) { return Player().info->stackItemInventory[itemId].count; }
};

TEST_F(Donation, OnlyMembersGiveWhatTheyHaveAndTheGuildTakes) {
    LogIn(Account::Known);
    PutInBag(1004, 5);
    Start();
    EXPECT_EQ(Give(1004, 1), GUILD_MEMBER_NOT_JOINED);

    LogIn(Account::Member);
    PutInBag(1004, 5);
    PutInBag(1016, 5);
    Start();
    EXPECT_EQ(Give(1016, 1), GUILD_NOT_DONATE_ITEM);  // only the machine takes it
    EXPECT_NE(Give(1004, 6), SUCCESS);
    EXPECT_EQ(Give(1004, -1), NIMBO_INVALIDPARAMETER);
    EXPECT_EQ(Held(1004), 5);
}

TEST_F(Donation, ALevelUpOpensTheHallsNextZone) {
    LogIn(Account::Member);
    PutInBag(1004, 50);
    GuildHall& guild = Player().Own<GuildHall>();
    guild.exp = 6999;
    Start();
    DonateItemRes res;
    EXPECT_EQ(Give(1004, 1, &res), SUCCESS);
    EXPECT_TRUE(res.levelUp);
    EXPECT_GE(guild.exp, 7000);
    EXPECT_TRUE(std::ranges::count(res.guildZoneList, 29, &GuildZone::zoneId) == 1);
    EXPECT_EQ(Give(1004, 1, &res), SUCCESS);
    EXPECT_FALSE(res.levelUp);
}

TEST_F(Donation, BadgesStopAtTheirMaximum) {
    LogIn(Account::Member);
    PutInBag(1008, 50);
    const int32_t most = VtServerConstants().GUILD_DONATE_BADGE_MAX();
    ServerWallet().dBadge = most - 3;
    Play(R"(open Guild_Office_Main
            tap Guild_Office_Main/Choose
            tap Guild_Donation_Select/Candidate[1]
            tap Guild_Office_Main/Give
            tap DBatch_Max_Over/Ok
            expect !Get_Dbatch_Confirm
            tap Guild_Office_Main/Give
            expect DBatch_Max_Confirm)");
    EXPECT_EQ(ServerWallet().dBadge, most);
    EXPECT_EQ(CDUser::Mine()->Profile->BadgePoint(), most);
}

}  // namespace
