// The server's rules for relations, visits and hearts.
#include "core/settings/VtServerConstants.h"
#include "game/RefusalOf.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/market.h"
#include "generated/net/profile.h"
#include "generated/net/session.h"
#include "generated/net/social.h"
#include "generated/net/timeline.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/Passersby.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/PlayerState.h"
#include "tests/game/GameTest.h"

namespace {

using enum Ref_CmdResult;
using enum NimboSocialEntity::RelationType;

// Each test starts with a known account that has no relations. The helpers send requests straight
// to the server, without the client's windows. Where a situation would take many requests, the
// tests write into the server's records instead.
class RelationRules : public GameTest {
protected:
    // Following `friendly` gives FRIEND, because the follow is mutual. Following `distant` gives
    // FOLLOW. Several tests depend on these two places in the list of neighbours.
    const Text friendly = GetNeighbours()[0], distant = GetNeighbours()[2];  // `friendly` follows everybody

    void SetUp() override {
        LogIn(Account::Known);
        // Tests count the followed players from zero, so relations that the account brings along
        // would upset them.
        Record() = {};
    }
    // Returns a reference to the server's record. Writing through it skips the checks that a
    // request has to pass, which lets tests fill a list up to its limit or block in another
    // player's name.
    FollowRecord& Record() { return Player().Own<FollowRecord>(); }
    // Sends a request about a player. `member` is the request's member for the player's id.
    template <class REQ>
    typename REQ::Reply Ask(Text REQ::* member, const Text& playerId, Ref_CmdResult expected = SUCCESS) {
        REQ req;
        req.*member = playerId;
        typename REQ::Reply res;
        // This can't be an ASSERT, because a fatal assertion of GoogleTest needs a function that
        // returns void. After a failed check, the caller still gets `res`.
        EXPECT_EQ(RefusalOf(game, req, &res), expected);
        return res;
    }
    // When a rule forbids the follow, the request itself still ends with SUCCESS, and the reply's
    // `reason` tells why. So this helper also serves the tests that expect a refused follow.
    FollowRes Follow(const Text& playerId) { return Ask(&FollowReq::objectPlayerId, playerId); }
    BlockRes Block(const Text& playerId) { return Ask(&BlockReq::objectPlayerId, playerId); }
    // Returns the code instead of checking it, because the tests go through many different
    // refusals in a row.
    Ref_CmdResult TakeHeart(const Text& ownerId, int64_t objectId) {
        HarvestHeartReq req;
        req.ownerId = ownerId;
        req.fieldObjectId = objectId;
        return RefusalOf(game, req);
    }
    // Reads the ids from the owner's field objects on the server, in the order in which they are
    // stored. An object counts if its farming data exists and is marked as a heart balloon.
    // Objects without such data give an empty row, so `crop` is tested before it is used.
    std::vector<int64_t> HeartsAt(const Text& ownerId) {
        std::vector<int64_t> ids;
        ChangePlayer([&](RequestContext& context) {
            for (const UserFieldObject& object : RequirePlayer(context, ownerId).fields->velmoraFieldObjects)
                if (const Row<DBC_FarmData> crop = DBC_FarmData::GetData(object.farmingDataId, false);
                    crop && crop->IsHeartBalloon)
                    ids.push_back(object.id);
        });
        return ids;
    }
};

// The client adds the entry from the reply to its list without logging in again. If the two
// entries differed, a friend would look different after the next login. Both relations are tried,
// because they could be filled in differently.
TEST_F(RelationRules, TheReplyToAFollowHasTheSameEntryAsTheNextLogin) {
    for (const auto& [playerId, relation] : {std::pair(friendly, FRIEND), {distant, FOLLOW}}) {
        const FollowRes res = Follow(playerId);
        ASSERT_TRUE(res.success);
        EXPECT_EQ(res.friendInfo->socialInfo->relationType, relation);
        game.World().Change(Player().playerId, [&](RequestContext& context) {
            // The comparison relies on the newest follow being last in the list. Comparing JSON
            // covers every member that is sent, without naming them here.
            EXPECT_EQ(JsonMapper::ToJson(ListFollowed(context).back()), JsonMapper::ToJson(*res.friendInfo));
        });
    }
}

TEST_F(RelationRules, FollowingHasLimits) {
    using enum FollowRes::ErrorReason;
    // No account has this id.
    EXPECT_EQ(Follow("nobody").reason, notExisted);
    EXPECT_TRUE(Block(friendly).success);
    EXPECT_EQ(Follow(friendly).reason, alreadyBlocked);
    // Without this, `friendly` would still be blocked when the follow limit is tested below, and
    // two rules would forbid the same follow.
    Ask(&UnblockReq::objectPlayerId, friendly);
    // Now the block goes the other way: Yuri blocks the player. The reason is the same as for a
    // player whom one has blocked oneself.
    Server().players.Get("yuri").Own<FollowRecord>().blockedIds.push_back(Player().playerId);
    game.World().MakeHome("yuri", Account::Known, "Yuri");
    EXPECT_EQ(Follow("yuri").reason, alreadyBlocked);

    // Fills the list with made-up ids. Each id is the list's size at that moment, so "0" is
    // followed by "1" and "2", and no id appears twice.
    while (std::ssize(Record().followedIds) < VtServerConstants::Get().USER_FOLLOW_MAX())
        Record().followedIds.push_back(std::to_string(Record().followedIds.size()));
    EXPECT_EQ(Follow(friendly).reason, exceedFollowCount);
    // Following oneself is an invalid request, so it fails with a result code and not with a
    // `reason` in the reply.
    Ask(&FollowReq::objectPlayerId, Player().playerId, NIMBO_INVALIDPARAMETER);
}

// A block ends the player's follow, no matter which of the two blocks the other. A block that is
// refused must leave the follow alone.
TEST_F(RelationRules, ABlockEndsTheFollowAndTheVisits) {
    Follow(distant);
    BlockReq theirs;
    theirs.objectPlayerId = Player().playerId;
    // The request runs in the name of `distant`, so the player is the one who gets blocked. The
    // player sends nothing, yet loses the follow.
    ChangePlayer([&](RequestContext&) { Server().Act(distant, theirs); });
    EXPECT_THAT(Record().followedIds, testing::IsEmpty());
    Follow(friendly);
    while (std::ssize(Record().blockedIds) < VtServerConstants::Get().USER_BLOCK_MAX())
        Record().blockedIds.push_back(std::to_string(Record().blockedIds.size()));
    EXPECT_EQ(Block(friendly).reason, BlockRes::ErrorReason::exceedBlockCount);
    // The server has to check the limit before it removes the follow. In the other order, a
    // refused block would cost the player a friend.
    EXPECT_THAT(Record().followedIds, testing::Contains(friendly));
    // Makes room again, so that the same block now succeeds.
    Record().blockedIds.clear();
    EXPECT_TRUE(Block(friendly).success);
    EXPECT_THAT(Record().followedIds, testing::IsEmpty());
    // The refusal is the same one that a visitor gets from a player who blocks them.
    Ask(&VisitToOtherHomeReq::targetUserId, friendly, LEAVED_PLAYER);
}

TEST_F(RelationRules, WhoBlocksThePlayerCanNotBeSeen) {
    game.World().MakeHome("yuri", Account::Known, "Yuri");
    GetVisitHistoryReq visitors;
    visitors.playerId = "yuri";
    visitors.limit = 50;
    // The same three requests run twice. In the first pass nobody is blocked and they succeed. The
    // last line of that pass adds the block, so the second pass expects refusals.
    for (const Ref_CmdResult expected : {SUCCESS, LEAVED_PLAYER}) {
        EXPECT_EQ(RefusalOf(game, visitors), expected);
        Ask(&GetFriendInfoReq::objectPlayerId, "yuri", expected);
        Ask(&VisitToOtherHomeReq::targetUserId, "yuri", expected);
        Server().players.Get("yuri").Own<FollowRecord>().blockedIds.push_back(Player().playerId);
    }
}

TEST_F(RelationRules, WhatPlayersHideIsNotSent) {
    game.World().Change("yuri", [](RequestContext& context) {
        MakeAccount(context, Account::Known, "Yuri");
        // A hidden birthday is sent as 0, so the stored one must be another number for the test to
        // tell them apart.
        context.player.info->profile->birthday = 1;
    });
    // A new account has not agreed to show its birthday, so the first reply must leave it out.
    EXPECT_EQ(Ask(&GetProfileReq::targetPlayerId, "yuri").profile->birthday, 0);
    Server().players.Get("yuri").info->profile->showBirthday = true;
    EXPECT_EQ(Ask(&GetProfileReq::targetPlayerId, "yuri").profile->birthday, 1);
    Ask(&GetLastLoginInfoReq::playerId, "yuri", NIMBO_INVALIDPARAMETER);  // refused, to keep Yuri's device id secret
}

// The block comes from the recommended player. The player's own lists stay empty, so the server
// must look into the other player's record to find it.
TEST_F(RelationRules, NobodyIsRecommendedWhoCanNotBeFollowed) {
    const auto recommended = [this] {
        GetRelationsRes res;
        EXPECT_EQ(RefusalOf(game, GetRelationsReq(), &res), SUCCESS);
        // Needs at least one player to recommend, because the entry is used without a check.
        return res.recommended->briefProfile->playerId;
    };
    EXPECT_EQ(recommended(), friendly);
    Server().players.Get(friendly).Own<FollowRecord>().blockedIds.push_back(Player().playerId);
    EXPECT_NE(recommended(), friendly);
}

TEST_F(RelationRules, WhoSpeaksThePlayersLanguageIsRecommendedFirst) {
    // The player follows Bori, who speaks every language. So the server recommends another neighbour.
    Follow(friendly);
    const struct {
        const char *language, *neighbour;
        // These guilds must come first in the reply, in any order. For "ja" there are two, so
        // places 0 and 1 must hold "고양이손" and "Wildflower", whichever comes first.
        std::set<Text> guilds;
    } cases[] = {{"en", "Juniper", {"Teapots", "Driftwood", "Slowpokes", "PumpkinPie"}},
                 {"ja", "Kiko", {"고양이손", "Wildflower"}},
                 // Only Bori speaks Korean, and the player already follows Bori. So the server recommends the first of
                 // the other neighbours.
                 {"ko", "Juniper", {"모닥불", "달토끼", "별밤지기", "사과나무"}}};
    for (const auto& [language, neighbour, guilds] : cases) {
        // The requests are sent after a restart, so they follow a login in the new language.
        Play(std::string("language ") + language + "\n restart");
        GetRelationsRes friends;
        EXPECT_EQ(RefusalOf(game, GetRelationsReq(), &friends), SUCCESS);
        EXPECT_EQ(friends.recommended->briefProfile->nickname, neighbour);
        RecommendGuildRes found;
        EXPECT_EQ(RefusalOf(game, RecommendGuildReq(), &found), SUCCESS);
        // The reply must hold at least one guild more than expected. Otherwise the test couldn't
        // show that the matching guilds come before others. It also keeps the index below within
        // the list.
        ASSERT_GT(found.guildBriefInfo.size(), guilds.size());
        for (size_t i = 0; i < guilds.size(); ++i) EXPECT_TRUE(guilds.contains(found.guildBriefInfo[i].name)) << i;
    }
}

// Two limits apply at the same time: one for the hearts from a single friend and one for the total
// of a day. The test reaches the first by taking hearts and the second by setting the counter.
TEST_F(RelationRules, HeartsHaveDailyLimits) {
    const std::vector<int64_t> hearts = HeartsAt(friendly);
    ASSERT_GE(hearts.size(), 4u);
    // Hearts of a neighbour can be taken after following them, not before.
    EXPECT_EQ(TakeHeart(friendly, hearts[0]), SOCIAL_NOT_FOUND_FRIEND);
    Follow(friendly);
    const int32_t before = ServerWallet().heart;
    EXPECT_EQ(TakeHeart(friendly, hearts[0]), SUCCESS);
    EXPECT_EQ(TakeHeart(friendly, hearts[0]), ALREADY_HARVEST_HEART);
    // No heart in this home has the id 1.
    EXPECT_EQ(TakeHeart(friendly, 1), INVALID_FIELD_OBJECT);
    EXPECT_EQ(TakeHeart(friendly, hearts[1]), SUCCESS);
    EXPECT_EQ(TakeHeart(friendly, hearts[2]), SUCCESS);
    // Hearts 0, 1 and 2 were taken, so the fourth goes over the limit for one friend. The refused
    // attempts must not pay anything, which is why the wallet has grown by exactly 3.
    EXPECT_EQ(TakeHeart(friendly, hearts[3]), FRIEND_NO_MORE_HEART);
    EXPECT_EQ(ServerWallet().heart, before + 3);

    // The limit for `friendly` is used up, so the total needs somebody else to test it. The player
    // doesn't follow this villager, and the heart can still be taken on the next day.
    const Text villager = ListNpcPlayerIds()[0];
    const int64_t heart = HeartsAt(villager).front();
    ServerWallet().heartCount = VtServerConstants::Get().DAILY_HEART_BALLOON_MAX_TOTAL();
    EXPECT_EQ(TakeHeart(villager, heart), MAX_COUNT_OVER);
    // Moving the clock alone is not the whole step: the daily reset follows as a request. After
    // it, both limits start again, the total for the villager and the one for `friendly`.
    Server().clockAhead += std::chrono::days(1);
    EXPECT_EQ(RefusalOf(game, ResetDailyUserGameDataReq()), SUCCESS);
    EXPECT_EQ(TakeHeart(villager, heart), SUCCESS);
    EXPECT_EQ(TakeHeart(friendly, HeartsAt(friendly)[0]), SUCCESS);
}

// When the last heart of a home is taken, the friend must no longer be marked as having hearts,
// even if the limit wasn't reached. Hearts that grow later must still be available.
TEST_F(RelationRules, WhatIsPlantedAfterTheLastHeartHasAHeartOfItsOwn) {
    const Text yuri = "yuri";
    game.World().MakeHome(yuri, Account::Known, "Yuri");
    Follow(yuri);
    List<UserFieldObject>& objects = Server().players.Get(yuri).fields->velmoraFieldObjects;
    // This is a copy, because the next line replaces the list in which the tree was found.
    UserFieldObject tree = *std::ranges::find(objects, HeartsAt(yuri).front(), &UserFieldObject::id);
    objects = {tree};
    EXPECT_EQ(TakeHeart(yuri, tree.id), SUCCESS);
    // A friend is marked while the day's count is below the limit for one friend. After the single
    // heart is taken, the count must therefore stand at the limit, although one heart was taken
    // and not several.
    const auto isMarked = [&] {
        return Record().about[yuri].todayHeartCount < VtServerConstants::Get().DAILY_HEART_BALLOON_MAX_PER_FRIEND();
    };
    EXPECT_FALSE(isMarked());
    // Adds two trees with the next two ids. Afterwards `tree.id` is the id of the second one. Its
    // heart is taken below, and the first tree's heart remains, so the friend has to be marked
    // again.
    for (int i = 0; i < 2; ++i) ++tree.id, objects.push_back(tree);
    EXPECT_EQ(TakeHeart(yuri, tree.id), SUCCESS);
    EXPECT_TRUE(isMarked());
}

TEST_F(RelationRules, AProfileCountsWhomItsListsShow) {
    // Adds mutual and one-sided follows, because the followed list holds both kinds.
    const auto countFollowed = [&] {
        const SocialCounts counts =
            *Ask(&GetFriendInfoReq::objectPlayerId, Player().playerId).friendInfo->socialInfo->counts;
        return counts.followCount + counts.friendCount;
    };
    const auto countGuests = [&] { return Ask(&GetFriendInfoReq::objectPlayerId, Player().playerId).todayVisitCount; };
    game.World().MakeHome("yuri", Account::Known, "Yuri");
    // A passer-by, a neighbour and a player with an account of their own are different kinds of
    // people to the server. All three must be counted.
    for (const Text& playerId : {ListPassersby()[0], friendly, Text("yuri")}) Follow(playerId);
    EXPECT_EQ(countFollowed(), 3);
    // Runs the rule for deleting an account in Yuri's name. The player does nothing, but the count
    // and the list must both lose Yuri.
    game.World().Change("yuri", [](RequestContext& context) { (*Rules::Find("LeaveMustDoReq"))(context, "{}"); });
    EXPECT_EQ(countFollowed(), 2);
    EXPECT_EQ(Record().followedIds.size(), 2u);  // no longer contains Yuri, whose account was deleted

    // The day's guests arrive with the daily reset, so it comes before the first count.
    EXPECT_EQ(RefusalOf(game, ResetDailyUserGameDataReq()), SUCCESS);
    const int32_t guests = countGuests();
    EXPECT_GT(guests, 0);
    Block(friendly);
    // `friendly` was one of today's guests. Blocking them must lower the count by exactly one, as
    // the list of visitors leaves them out too.
    EXPECT_EQ(countGuests(), guests - 1);
}

TEST_F(RelationRules, NeighboursVisitEachDayUnlessTheyAreBlocked) {
    // Returns the ids in the player's own visit history.
    const auto guests = [&] {
        std::vector<Text> ids;
        GetVisitHistoryReq req;
        req.playerId = Player().playerId;
        req.limit = 50;
        GetVisitHistoryRes res;
        EXPECT_EQ(RefusalOf(game, req, &res), SUCCESS);
        for (const UserVisitHistoryEx& guest : res.historys) ids.push_back(guest.playerId);
        return ids;
    };
    EXPECT_EQ(RefusalOf(game, ResetDailyUserGameDataReq()), SUCCESS);
    EXPECT_THAT(guests(), testing::Contains(friendly));
    // The guest has visited today, so the entry in the reply must carry the time of that visit.
    EXPECT_GT(Follow(friendly).friendInfo->socialInfo->contents->visitTime, 0);
    Block(friendly);
    Server().clockAhead += std::chrono::days(1);
    // The history shows the guests of the current day. A new day has begun, but its guests come
    // with the reset below, so the list is empty in between.
    EXPECT_THAT(guests(), testing::IsEmpty());
    EXPECT_EQ(RefusalOf(game, ResetDailyUserGameDataReq()), SUCCESS);
    // The list must also have somebody in it. An empty list doesn't contain `friendly` either, so
    // it would prove nothing.
    EXPECT_THAT(guests(), testing::AllOf(testing::Not(testing::IsEmpty()), testing::Not(testing::Contains(friendly))));
}

TEST_F(RelationRules, WhatIsBoughtAtANeighboursStallIsGone) {
    // Enough gold that the purchase can't fail for lack of money.
    ServerWallet().gold = 1'000'000;
    EXPECT_EQ(RefusalOf(game, ResetDailyUserGameDataReq()), SUCCESS);
    const List<UserMarketSale> sales = Ask(&VisitToOtherHomeReq::targetUserId, distant).sales;
    // One sale is bought below. With a second one, the loop at the end still has something to
    // compare.
    ASSERT_GE(sales.size(), 2u);
    EXPECT_TRUE(std::ranges::all_of(sales, [&](const UserMarketSale& sale) { return sale.sellerId == distant; }));
    Ask(&BuySaleReq::saleId, sales[0].saleId);
    // The loop may run over a member of a temporary reply, because binding a reference to the
    // member keeps the whole reply alive until the loop ends.
    for (const UserMarketSale& sale : Ask(&VisitToOtherHomeReq::targetUserId, distant).sales)
        EXPECT_NE(sale.saleId, sales[0].saleId);
}

// A request sets one line of one kind of greeting. It must keep the other lines, and a refused
// line must leave no trace.
TEST_F(RelationRules, GreetingsAreKeptLineByLine) {
    const auto set = [&](int32_t kind, int32_t index, const char* line) {
        SetGreetingReq req;
        req.playerId = Player().playerId;
        req.greetingType = kind;
        req.index = index;
        req.greeting = line;
        return RefusalOf(game, req);
    };
    // Lines count from 1 to 3. The third is set before the first, so the later request would wipe
    // it out if it replaced the whole greeting.
    EXPECT_EQ(set(1, 3, "Come again!"), SUCCESS);
    EXPECT_EQ(set(2, 1, "Enjoy!"), SUCCESS);
    EXPECT_EQ(set(1, 1, "Hello!"), SUCCESS);
    // Three refusals follow: a fourth line, a third kind of greeting, and a text that is too long.
    EXPECT_EQ(set(1, 4, "Four"), NIMBO_INVALIDPARAMETER);
    EXPECT_EQ(set(3, 1, "Sit down."), NIMBO_INVALIDPARAMETER);
    EXPECT_EQ(set(1, 2, "This line is longer than any balloon."), NIMBO_INVALIDPARAMETER);
    const List<UserGreeting> greetings = Ask(&GetGreetingsReq::playerId, Player().playerId).greetings;
    ASSERT_EQ(greetings.size(), 2u);
    EXPECT_EQ(greetings[0].greeting1 + "/" + greetings[0].greeting2 + "/" + greetings[0].greeting3,
              "Hello!//Come again!");
    EXPECT_EQ(greetings[1].greeting1, "Enjoy!");
    EXPECT_TRUE(Player().info->profile->greetingSetting);
}

}  // namespace
