// Tests the members, the level and the applicants in CDGuild and CDGuildOffince, and the presents for daily visits.
#include "game/GameTest.h"
#include "game/guild/members/CDGuildRewardTimer.h"
#include "game/guild/office/CDGuild.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/guild/office/NimboGuildInfo.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/RefusalOf.h"
#include "generated/net/player.h"
#include "net/VtNetwork.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/StandInGameServer.h"

namespace {

using testing::ElementsAre;

class GuildContexts : public GameTest {
protected:
    void SetUp() override { Start(); }
    // One number serves twice: context becomes the time of the last visit and, narrowed to 32
    // bits, the contribution, so it has to stay small. With level 0 the member gets no profile,
    // like "ghost" in the lists below.
    static GuildMember Make(const Text& playerId, int32_t type, bool attended, int64_t context, int32_t level = 10) {
        GuildMember member;
        member.playerId = playerId;
        member.type = type;
        member.isTodayAttend = attended;
        member.lastVisitTime = context;
        member.userContribution = int32_t(context);
        if (level > 0) {
            member.profile.Make().playerId = playerId;
            member.profile->nickname = playerId;
            member.profile->level = level;
        }
        return member;
    }
};

TEST_F(GuildContexts, MembersStandInTheOrderThatThePlayerChose) {
    const Text me = CDUser::Mine()->Profile->UserID();
    CDGuild& guild = *CDGuild::Get();
    guild.SetGuildInfo({Make("boss", 1, false, 30), Make(me, 0, false, 10), Make("ghost", 0, true, 99, 0),
                        Make("editor", 2, true, 20), Make("ann", 0, true, 40)});
    // The count includes "ghost", who has no profile. Those who attended are "ghost", "editor" and
    // "ann".
    EXPECT_EQ(guild.CurGuildCount(), 5);
    EXPECT_EQ(guild.GuildAttendCount(), 3);
    EXPECT_EQ(guild.MaxGuildCount(), 9);  // the member limit if the guild's level is unknown
    // NimboGuild holds the mates in the reverse of the expected order, so an ID goes in at the
    // front.
    const auto onScreen = [&] {
        std::vector<std::string> ids;
        for (const CDGuild::Mate& mate : guild.NimboGuild)
            ids.insert(ids.begin(), mate->IsMe() ? "me" : mate->playerId);
        return ids;
    };
    // After the player, attendance counts before the time of the visit: "editor" with 20 stands
    // above "boss" with 30. "ghost" comes last in spite of its 99, for want of a profile.
    guild.SetSort(CDGuild::SortType::ByAttenion);
    EXPECT_THAT(onScreen(), ElementsAre("me", "ann", "editor", "boss", "ghost"));
    // The types don't sort by their number: 1 comes first, then 2, then 0.
    guild.SetSort(CDGuild::SortType::ByPostion);
    EXPECT_THAT(onScreen(), ElementsAre("me", "boss", "editor", "ann", "ghost"));
    EXPECT_FALSE(guild.IsNimboGuild("ghost"));
    EXPECT_TRUE(guild.RemoveNimboGuild("ann") && !guild.GetNimboGuildInfo("ann"));
}

TEST_F(GuildContexts, TheOfficeShowsTheWayToTheNextLevel) {
    CDGuildOffince& office = *CDGuildOffince::Get();
    CDGuild::Get()->SetMaxGuildLevel();
    struct Case {
        int32_t level, exp, levelShown;
        int64_t current, span, left;
    };
    // The shown level follows the experience, not just the profile: 1000 points fill the first
    // span of 1000, so the second row shows level 2 with 0 of 2000. At level 10 no span is left
    // and the three numbers are 0.
    for (const Case& wanted :
         {Case{1, 400, 1, 400, 1000, 600}, {1, 1000, 2, 0, 2000, 2000}, {10, 150'100, 10, 0, 0, 0}}) {
        GuildProfile guild;
        guild.level = wanted.level;
        guild.name = std::string(10'000, 'x');
        office.SetGuildOfficeInfo(guild);
        GuildGameData progress;
        progress.exp = wanted.exp;
        office.SetGuildGameData(progress);
        EXPECT_EQ(office.GuildLevel(), wanted.levelShown);
        EXPECT_EQ(office.GuildExp_DisplayCur(), wanted.current);
        EXPECT_EQ(office.GuildExp_DisplayMax(), wanted.span);
        EXPECT_EQ(office.GuildRemainExp(), wanted.left);
        // This is true at level 10, not when points lift a guild: the second row goes from level 1
        // to 2 and the answer is still false.
        EXPECT_EQ(office.IsGuildLevelUp(), wanted.level == 10);
        EXPECT_LT(office.GuildName().size(), 100u);
    }
}

TEST_F(GuildContexts, TheOfficeCountsThePlayerAmongTheOthers) {
    const Text me = CDUser::Mine()->Profile->UserID();
    CDGuildOffince& office = *CDGuildOffince::Get();
    office.SetGuildMemberList({Make("ann", 0, true, 5, 3), Make(me, 1, true, 9), Make("bo", 0, true, 5, 8),
                               Make("ghost", 0, true, 7, 0), Make("cy", 2, true, 6)});
    EXPECT_EQ(office.CurrentGuildCount(), 4);
    EXPECT_EQ(office.EditorName(), "cy");
    // The player, whose 9 would lead, isn't in this list. "cy" has 6; "bo" and "ann" tie at 5, and
    // level 8 goes before level 3.
    office.ResortingByContribution();
    std::vector<std::string> ids;
    for (const GuildMember& member : office.GuildMeberList) ids.push_back(member.playerId);
    EXPECT_THAT(ids, ElementsAre("cy", "bo", "ann"));
    office.UpdateKickoutGuildList("cy");
    EXPECT_EQ(office.CurrentGuildCount(), 3);
    office.SetGuildRequestJoinList({Make("ghost", 0, false, 0, 0)});
    const CDProfile& profile = *CDUser::Mine()->Profile;
    // The guild's office leaves out applicants without a profile, such as "ghost". So there is no badge for new
    // applicants.
    EXPECT_FALSE(profile.IsGuildOfficMark() || profile.IsMemberRequest());
    office.SetGuildRequestJoinList({Make("dee", 0, false, 0)});
    EXPECT_TRUE(profile.IsGuildOfficMark() && profile.IsMemberRequest());
}

TEST_F(GuildContexts, ATimerTellsWhenTheDayHasNewPresents) {
    int calls = 0;
    CDGuildRewardTimer timer;
    timer.InitTimer(VtNetwork::PacketRecvServerTime + std::chrono::seconds(5), [&] { ++calls; });
    Play("wait 4");
    EXPECT_EQ(calls, 0);
    Play("wait 2");
    EXPECT_EQ(calls, 1);
    // A time already reached calls back within InitTimer(), with no Play() in between.
    timer.InitTimer(VtNetwork::PacketRecvServerTime, [&] { ++calls; });
    EXPECT_EQ(calls, 2);
}

TEST_F(GuildContexts, AFullWeekOfVisitsBringsABoxOnTop) {
    ChangePlayer([](RequestContext& context) { FoundGuild(context, "Owls"); });
    std::string rewards;
    const auto attend = [&] {
        AttendGuildRes res;
        EXPECT_EQ(RefusalOf(game, AttendGuildReq(), &res), Ref_CmdResult::SUCCESS);
        rewards += std::to_string(res.receivedGuildRewardIds.size());
    };
    for (int i = 0; i < 8; ++i, Server().clockAhead += std::chrono::hours(24)) attend();
    Server().clockAhead += std::chrono::hours(24);  // a day without a visit
    for (int i = 0; i < 7; ++i, Server().clockAhead += std::chrono::hours(24)) attend();
    // The seventh visit in a row brings two rewards and the eighth starts a new week. The gap
    // restarts the count: had it gone on from the eighth visit, the last 2 would come one visit
    // sooner.
    EXPECT_EQ(rewards, "111111211111112");
    // The loop has left the clock a day past the last visit.
    Server().clockAhead -= std::chrono::hours(24);
    attend();  // the second time on one day
    EXPECT_EQ(rewards.back(), '0');
    // Clearing the flag brings no second reward, so this flag alone doesn't decide whether the
    // day's reward is still due.
    Player().info->guildMember->isTodayAttend = false;  // as if the player had changed to another guild today
    attend();
    EXPECT_EQ(rewards.back(), '0');
    EXPECT_TRUE(Player().info->guildMember->isTodayAttend);

    // If the bag is full, the server sends the reward by mail.
    constexpr int32_t log = 1031, starPieces = 1038;
    // With no star pieces in the bag and 99 logs for each stack slot, neither a started stack nor
    // a free slot can take the reward.
    PutInBag(starPieces, 0);
    PutInBag(log, 99 * Player().info->currentSlotCountOfStackItemInventory);
    const size_t mails = Player().mails.size();
    Server().clockAhead += std::chrono::hours(48);
    attend();
    EXPECT_EQ(Player().mails.size(), mails + 1);
}

}  // namespace
