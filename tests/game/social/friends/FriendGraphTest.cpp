// Tests of the friend lists: order, recommendations, days since a visit, and rewards for invitations.
#include "core/settings/VtServerConstants.h"
#include "core/time/VtTimeSystem.h"
#include "game/server/StandInTest.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/CDFriendAdd.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "generated/net/player.h"
#include "generated/net/social.h"

namespace {

// Fills in just the ID and the level. `socialInfo` stays empty, so a test that needs a visit time
// or hearts has to make it first.
FriendInfo MakeFriend(const Text& playerId, int32_t level = 1) {
    FriendInfo info;
    info.briefProfile.Make().playerId = playerId;
    info.briefProfile->level = level;
    return info;
}

class FriendGraph : public StandInTest {};

// Days change at the daily reset, at five o'clock in Korea.
TEST_F(FriendGraph, CountsTheDaysSinceAVisit) {
    // Each row holds the visit, the present time and the expected days. In the first, 4:00 on June
    // 1 is before the reset and still belongs to May 31, while 6:00 on June 2 belongs to June 2,
    // so the answer is 2 although only 26 hours have passed. In the last, the visit lies after the
    // present, which must give 0 and not -1.
    const std::tuple<const char*, const char*, int32_t> visits[] = {{"2026-06-01 04:00:00", "2026-06-02 06:00:00", 2},
                                                                    {"2026-06-01 04:00:00", "2026-06-02 04:30:00", 1},
                                                                    {"2026-06-01 06:00:00", "2026-06-02 04:30:00", 0},
                                                                    {"2026-06-01 06:00:00", "2026-06-16 06:00:00", 15},
                                                                    {"2026-06-03 06:00:00", "2026-06-02 06:00:00", 0}};
    const TimeSpan korea = std::chrono::hours(9);
    for (const auto& [visit, now, days] : visits) {
        // The rows are in Korean time, so nine hours come off to get UTC. The gap is what must be
        // added to the real clock to reach that moment, and it is set anew for each row.
        VtNetwork::PacketRecvTimeGap = *Date::Parse(now) - korea - VtTimeSystem::UtcNow();
        FriendInfo record = MakeFriend("ann");
        record.socialInfo.Make().contents.Make().visitTime = (*Date::Parse(visit) - korea).ToUnixMilliseconds();
        EXPECT_EQ(NimboFriendInfo(record).LastVisitVelmoraDate(), days) << visit << " seen at " << now;
    }
}

TEST_F(FriendGraph, OrdersFriendsByLevelOrByTheirHearts) {
    List<FriendInfo> records;
    // "b" stands before "a" with the same level and hearts, so the expected "a b" cannot come from
    // the order of the input.
    for (const auto& [id, level, hearts, isFavorite] :
         {std::tuple("low", 3, 0, false), {"b", 9, 1, false}, {"a", 9, 1, false}, {"best", 1, 3, true}}) {
        records.push_back(MakeFriend(id, level));
        if (hearts == 0 && !isFavorite) continue;  // leaves `contents` empty, which must count as 0 hearts
        records.back().socialInfo.Make().contents.Make().favorite = isFavorite;
        records.back().socialInfo->contents->todayHeartCount = hearts;
    }
    CDFriend& friends = *CDFriend::Get();
    friends.SetNimboFriend(records);
    // Sorts the shared list in place, so the second call starts from the order that the first has
    // left.
    const auto order = [&](bool isHeartSort) {
        CDFriend::SortFriend(friends.NimboFriends, isHeartSort);
        std::string ids;
        for (const CDFriend::Friend& one : friends.NimboFriends) ids += std::string(one->playerId()) + " ";
        return ids;
    };
    // A favourite comes before higher levels: "best" has level 1 and still leads the two players
    // of level 9.
    EXPECT_EQ(order(false), "best a b low ");
    // Hearts sort upwards, 0, 1, 1, 3, and a favourite gets no lead here.
    EXPECT_EQ(order(true), "low a b best ");
}

TEST_F(FriendGraph, RecommendsNobodyWhomThePlayerKnows) {
    CDFriend& friends = *CDFriend::Get();
    friends.SetNimboFriend({MakeFriend("followed")});
    friends.SetBlockNimboPlayerIds({"blocked"});
    // An empty list replaces the old one and so lifts the block. A null list, further down,
    // changes nothing: "blocked" must still be refused in the loop.
    friends.SetBlockNimboPlayerIds(List<Text>::Empty());
    EXPECT_FALSE(friends.IsBlockNimboFriend("blocked"));
    friends.SetBlockNimboPlayerIds({"blocked"});
    friends.SetBlockNimboPlayerIds(nullptr);
    VtNetwork::m_userID = "me";
    for (const auto& [id, isTaken] : {std::pair("me", false), {"followed", false}, {"blocked", false}, {"new", true}}) {
        friends.SetRecommendFriends(MakeFriend(id));
        EXPECT_EQ(friends.IsRecommandFriend(id), isTaken) << id;
    }
}

TEST_F(FriendGraph, TheNextInvitationRewardIsTheNearestThatIsNotReached) {
    CDFriendAdd& invitations = *CDFriendAdd::Get();
    EXPECT_EQ(invitations.GetNextInviteData(0), nullptr);
    List<PromotionReward> rewards;
    // The conditions are texts and out of order. "many" is not a number and must be passed over
    // without spoiling the search.
    for (const char* condition : {"20", "5", "many", "10"}) rewards.emplace_back().rewardCondition = condition;
    invitations.SetPromotionRewardInfo(rewards, 7);
    EXPECT_TRUE(invitations.IsShowPromotionUI());
    // A reward counts as reached at its exact number, so 5 invitations lead to "10". At 20 nothing
    // is left to reach and the last reward is returned instead of null.
    for (const auto& [count, next] : {std::pair(0, "5"), {5, "10"}, {19, "20"}, {20, "20"}})
        EXPECT_EQ(invitations.GetNextInviteData(count)->rewardCondition, next) << count;
    // The promotion ends as soon as the count equals the maximum, not one invitation later.
    invitations.SetCurrentInviteCount(VtServerConstants::Get().ORRIN_INVITE_EVENT_MAX());
    EXPECT_FALSE(invitations.IsShowPromotionUI());
}

}  // namespace
