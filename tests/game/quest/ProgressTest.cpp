// Tests how the stand-in server counts the progress of quests, achievements and missions, and gives the rewards.
#include "game/ChangedRow.h"
#include "game/field/HomeTest.h"
#include "game/RefusalOf.h"
#include "generated/data/DBC_DailyMissionInfoTable.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/net/expedition.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/market.h"
#include "generated/net/profile.h"
#include "generated/net/requestboard.h"
#include "generated/net/reward.h"
#include "generated/net/session.h"
#include "generated/net/shop.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/Levels.h"
#include "standin/game/player/PlayerState.h"

namespace {

using enum Ref_StepType;
using testing::ElementsAre;
constexpr auto SUCCESS = Ref_CmdResult::SUCCESS, NOT_FOUND_QUEST = Ref_CmdResult::NOT_FOUND_QUEST,
               NOT_FOUND_QUESTSTEP = Ref_CmdResult::NOT_FOUND_QUESTSTEP,
               CANNOT_PASS_QUESTSTEP = Ref_CmdResult::CANNOT_PASS_QUESTSTEP,
               NOT_FOUND_QUEST_COMPLETE = Ref_CmdResult::NOT_FOUND_QUEST_COMPLETE,
               NOT_FOUND_ACHIEVE = Ref_CmdResult::NOT_FOUND_ACHIEVE,
               NIMBO_NOTEXISTDATA = Ref_CmdResult::NIMBO_NOTEXISTDATA;

constexpr int32_t Carrot = 1001, Apple = 1011, Log = 1031, Plank = 1041, Plot = 2100, Bench = 4501, Perfume = 6011;
// The last of these is the mission that Count borrows: it rewrites the table row and replaces the
// player's record under this number.
constexpr int32_t FirstQuest = 1001, SecondQuest = 1002, CaptainsLunch = 1033, CarrotMission = 1;

class Progress : public HomeTest {
protected:
    void SetUp() override {
        LogIn(Account::Known);
        // The level is kept in the wallet and in the profile, and both must agree. It is set
        // before the first update, so achievements that ask for level 10 are complete from the
        // start.
        ServerWallet().level = Player().info->profile->level = 10;
        ServerWallet().gold = ServerWallet().cashFree = 100'000;
        ASSERT_EQ(RefusalOf(game, ResetDailyUserGameDataReq()), SUCCESS);
        // Opens the first quest. Without this update the tests would begin with no quest at all.
        Update();
    }
    // Changes the player and then updates the goals, as every request does. `reported` gets the changes that the reply
    // would contain.
    void Change(const std::function<void(RequestContext&)>& change, Res_NimboSubInfo* reported = nullptr) {
        ChangePlayer([&](RequestContext& context) {
            change(context);
            UpdateGoals(context);
            // The changes are copied inside the callback and after the update, so that they also
            // contain what UpdateGoals has opened or completed.
            if (reported) *reported = context.changes;
        });
    }
    void Update() {
        // Even an empty change ends with UpdateGoals, so this lets the goals notice what a test
        // has put into the player directly.
        Change([](RequestContext&) {});
    }
    // Gives the player a mission of this kind and subject, and then handles the request. Returns how far the request
    // has advanced the mission.
    template <class REQ>
    int64_t Count(Ref_StepType kind, int32_t subject, const REQ& req) {
        // Stays -1 if the callback never gets as far as reading the mission, which can't be
        // mistaken for a count.
        int64_t counted = -1;
        Res_NimboSubInfo reported;
        Change([&](RequestContext& context) {
            ChangedRow<DBC_DailyMissionInfoTable> mission(CarrotMission);
            mission.row.StepType = kind;
            mission.row.Value1 = subject;
            // The goal is so high that no request here reaches it. The count is therefore the full
            // advance and is not cut off.
            mission.row.Value2 = 1000;
            auto& steps = context.player.dailyMission->userDailyMissionSteps;
            // A fresh record starts at 0, so calls of Count don't add up, even for the same kind
            // and subject.
            steps.Set(CarrotMission, {.missionId = CarrotMission});
            try {
                (*Rules::Find(std::string(req.GetUrl())))(context, JsonMapper::ToJson(req));
            } catch (const Refusal& refusal) {
                ADD_FAILURE() << req.GetUrl() << " is refused with " << int32_t(refusal.code);
            }
            // This is read before Change updates the goals, so it shows only what the request
            // itself has noted.
            counted = steps[CarrotMission].val;
            const bool isReported =
                context.changes.changeDailyMissionInfo &&
                context.changes.changeDailyMissionInfo->userDailyMissionSteps.Contains(CarrotMission);
            // The reply must name the mission exactly when it has advanced: a silent advance is
            // wrong, and so is a report without one.
            EXPECT_EQ(isReported, counted > 0);
            // The mission is removed before the goals are updated, so UpdateGoals doesn't meet a
            // record that exists only for this count.
            steps.Remove(CarrotMission);
        });
        return counted;
    }
    // Builds a request with one field set. The type of the value is deduced from the member alone,
    // because type_identity_t keeps the second argument out of the deduction. That is why callers
    // can pass a braced list, such as {{Carrot, 3}}, or a plain number for a wider field.
    template <class REQ, class Member>
    static REQ Ask(Member REQ::* member, std::type_identity_t<Member> value) {
        REQ req;
        req.*member = std::move(value);
        return req;
    }
    Dict<int32_t, UserQuest>& Quests() { return Player().info->quests; }
    // Returns SUCCESS or the code of the refusal. The reply is stored only if the caller passes a
    // place for it.
    Ref_CmdResult Finish(int32_t questId, FinishQuestRes* res = nullptr) {
        return RefusalOf(game, Ask(&FinishQuestReq::questId, questId), res);
    }
    template <class Record>
    static std::vector<int32_t> Ids(const Dict<int32_t, Record>& records) {
        std::vector<int32_t> ids;
        for (const auto& [id, record] : records) ids.push_back(id);
        return ids;
    }
    int32_t CountInBag(int32_t itemId) {
        // A missing stack counts as 0, so callers needn't tell an item that was used up from one
        // that was never there.
        const UserStackItem* stack = Player().info->stackItemInventory.Find(itemId);
        return stack ? stack->count : 0;
    }
};

}  // namespace

TEST_F(Progress, RequestsAdvanceTheStepsThatAskForThem) {
    ChangePlayer([&](RequestContext&) {  // all in one call, so that the tables are read only once
        // The objects below are put at fixed places, which must be free.
        ClearHome();
        SelectFarmObjectReq plant;
        plant.fieldSeq = 1;
        for (const int x : {20, 21}) plant.selectedFarmObjects.push_back({Put(Plot, {x, 20}), 811});
        EXPECT_EQ(Count(START_FARMING, 811, plant), 2);

        // Each call puts down two ripe plots and asks for exactly these, so every count has a
        // harvest of its own.
        const auto harvest = [&] {
            HarvestFarmedObjectReq req;
            req.fieldSeq = 1;
            for (const int x : {22, 23}) req.harvestFarmObjects.push_back({PutGrowing(Plot, {x, 20}, 811, 60, 60)});
            return req;
        };
        // The same harvest is measured in three ways: two plots yield 4 carrots, no logs, and 2
        // harvests of this type of farming. Items are counted by piece, and harvests by plot.
        EXPECT_EQ(Count(GET_ITEM_FROM_FARMING, Carrot, harvest()), 4);
        EXPECT_EQ(Count(GET_ITEM_FROM_FARMING, Log, harvest()), 0);
        EXPECT_EQ(Count(FARMINGTYPE_COUNT, int32_t(Type_FarmType::ONETOMULTITYPE), harvest()), 2);

        PutInBag(Log, 50);
        CraftItemReq craft;
        craft.fieldObjectId = Put(Bench, {18, 18});
        craft.craftingId = 5101;
        craft.count = 3;
        EXPECT_EQ(Count(CRAFTING_COUNT, 0, craft), 3);
        // The amount that one craft yields is left open; three crafts must bring at least three
        // planks.
        EXPECT_GE(Count(GET_ITEM_FROM_CRAFTING, Plank, craft), 3);

        // One supply serves all sales below: three requests sell 3 each and two offers take 4
        // each, which makes 9 + 8 = 17 carrots.
        PutInBag(Carrot, 50);
        const auto sell = Ask(&SellItemReq::sellStackItems, {{Carrot, 3}});
        EXPECT_EQ(Count(SELL_ITEM, Carrot, sell), 3);
        // Subject 0 stands for any item, so the same sale counts for a mission without a
        // particular item. It must not count as a purchase, as the next line checks.
        EXPECT_EQ(Count(SELL_ITEM, 0, sell), 3);
        EXPECT_EQ(Count(BUY_ITEM, 0, sell), 0);
        RegisterSaleReq offer;
        offer.itemId = Carrot;
        offer.itemCount = 4;
        offer.itemPrice = 5;
        // The offer counts in two ways: as 4 pieces of the item, and as 1 offer.
        EXPECT_EQ(Count(MARKET_SELL_ITEM, Carrot, offer), 4);
        EXPECT_EQ(Count(MARKET_SELL, 0, offer), 1);
        PutInBag(Perfume, 1);
        EXPECT_EQ(Count(USE_ITEM, Perfume, Ask(&UseItemBuffReq::itemId, Perfume)), 1);

        ContinuousBuyGoodsReq buy;
        buy.continuousBuyGoodsList.push_back(
            {.itemId = Plot, .itemValue = 1, .totalItemPrice = 60, .zoneSeq = 1, .posX = 25, .posY = 25});
        EXPECT_EQ(Count(BUY_ITEM, Plot, buy), 1);
        BuyLuckyBoxMoneyReq draw;
        draw.luckyBoxGroupId = 1;
        draw.luckyBoxId = 2;
        draw.count = 10;
        // Ten draws in a single request count as ten, both for this box and for boxes in general.
        EXPECT_EQ(Count(USE_LUKCYBOX, 2, draw), 10);
        EXPECT_EQ(Count(USE_LUKCYBOX_COUNT, 0, draw), 10);

        FieldEditReq edit;
        edit.fieldSeq = 1;
        edit.storeFieldObjectIds = {Put(Chair, {17, 25}), Put(Chair, {19, 25})};
        UserFieldObjectEx& moved = edit.moveFieldObjects.emplace_back();
        moved.fieldObject = RecordOf(Fence, {17, 27});
        // The record describes the place where the fence shall go, while the id belongs to the
        // fence that now stands one tile before it. The server finds the object by this id.
        moved.fieldObject->id = Put(Fence, {17, 26});
        EXPECT_EQ(Count(STORE_ITEM, Chair, edit), 2);
        // The chairs are in the bag after the first count and can't be stored again. The fence is
        // sent once more to the place where it already stands, and this still counts as a move.
        edit.storeFieldObjectIds = List<int64_t>::Empty();
        EXPECT_EQ(Count(MOVE_ITEM, Fence, edit), 1);

        const Text friendId = GetNeighbours()[0], villager = ListNpcPlayerIds()[0];
        // The follow and the visit are each sent twice, and only the first counts. The second one
        // is still accepted, since Count reports a refusal as a failure.
        EXPECT_EQ(Count(ADD_FRIEND, 0, Ask(&FollowReq::objectPlayerId, GetNeighbours()[4])), 1);
        EXPECT_EQ(Count(ADD_FRIEND, 0, Ask(&FollowReq::objectPlayerId, GetNeighbours()[4])), 0) << "followed already";
        EXPECT_EQ(Count(VISIT_FRIEND, 0, Ask(&VisitToOtherHomeReq::targetUserId, friendId)), 1);
        EXPECT_EQ(Count(VISIT_FRIEND, 0, Ask(&VisitToOtherHomeReq::targetUserId, friendId)), 0) << "once a day";
        EXPECT_EQ(Count(NPC_VISIT, 3, Ask(&VisitToOtherHomeReq::targetUserId, villager)), 1);
        SetProfileImageReq photo;
        photo.profileIndex = 1;
        photo.filename = "photo_fox.png";
        EXPECT_EQ(Count(CHANGE_PHOTO, 0, photo), 1);
        SetGreetingReq greeting;
        greeting.playerId = Player().playerId;
        greeting.greetingType = greeting.index = 1;
        EXPECT_EQ(Count(CHANGE_GREETING, 0, greeting), 1);

        AvatarSlotExpandReq second;
        second.userAvatar = Player().info->userAvatar;
        second.userAvatar->avatarName = "Toto";
        EXPECT_EQ(Count(WARE_ITEM, 0, second), 0);
        // Taken while the clothes are still on, because the switch to the second avatar changes
        // what is worn.
        const int32_t worn = Player().info->equipedDressroomItems.begin()->second.itemId;
        // What counts is what the chosen avatar wears: the second doesn't have this item on, so
        // only the switch back to the first advances the mission.
        EXPECT_EQ(Count(WARE_ITEM, worn, Ask(&CharChangeReq::avatarId, 2)), 0);
        EXPECT_EQ(Count(WARE_ITEM, worn, Ask(&CharChangeReq::avatarId, 1)), 1) << "the first avatar has it on";
    });
}

// A quest may send the player to a villager whom they have already visited that day.
TEST_F(Progress, AQuestForAVisitAlsoCountsTheSecondOneOfADay) {
    constexpr int32_t MimisNose = 1113;
    const auto visitMimi = [this] {
        return RefusalOf(game, Ask(&VisitToOtherHomeReq::targetUserId, ListNpcPlayerIds()[2]));
    };
    EXPECT_EQ(visitMimi(), SUCCESS);
    // The quest is added after the first visit, so only the second can complete its step.
    Change([&](RequestContext& context) { context.player.info->quests.Set(MimisNose, MakeQuest(context, MimisNose)); });
    EXPECT_EQ(visitMimi(), SUCCESS);
    EXPECT_EQ(Quests()[MimisNose].userQuestSteps[0].state, UserQuestStep::STATE_COMPLETED);
}

// When a quest begins, some of its steps may already be done. If the player has to put a shelf into the bag, a shelf
// that is already there counts. If the player has to check in with the guild, a check-in earlier that day counts.
TEST_F(Progress, AQuestCountsWhatThePlayerHasDoneBefore) {
    constexpr int32_t SecondSpring = 1091, TwentiethChair = 2008, Shelf = 4007;
    const auto countDone = [this](int32_t questId) {
        int64_t done = 0;
        ChangePlayer([&](const RequestContext& context) {
            // The quest is made only to be looked at and is not given to the player. The calls
            // therefore don't influence each other, and each result depends on the player's
            // present state alone.
            done = std::ranges::count(MakeQuest(context, questId).userQuestSteps,
                                      int32_t(UserQuestStep::STATE_COMPLETED), &UserQuestStep::state);
        });
        return done;
    };
    // PutInBag sets the amount and doesn't add to it, so 0 makes sure that no shelf is there.
    PutInBag(Shelf, 0);
    EXPECT_EQ(countDone(SecondSpring), 0);
    EXPECT_EQ(countDone(TwentiethChair), 0);
    PutInBag(Shelf, 1);
    Player().info->guildMember.Make().isTodayAttend = true;
    EXPECT_EQ(countDone(SecondSpring), 1);
    EXPECT_EQ(countDone(TwentiethChair), 1);

    // A restyled item has a number of its own, here 100,004,007, and must still count as shelf
    // 4007.
    constexpr int32_t RestyledShelf = 100'000'000 + Shelf;
    PutInBag(Shelf, 0);
    EXPECT_EQ(countDone(SecondSpring), 0);
    PutInBag(RestyledShelf, 1);
    EXPECT_EQ(countDone(SecondSpring), 1);

    constexpr int32_t SendsBalloon = 2007, SendsShip = 2009, CatchesPet = 1026, AsksOnBoard = 1052, OpensShop = 1040;
    const auto all = {SendsBalloon, SendsShip, CatchesPet, AsksOnBoard, OpensShop};
    // None of the five may be done before the records below exist; otherwise the last loop would
    // prove nothing.
    for (const int32_t questId : all) EXPECT_EQ(countDone(questId), 0);
    // The traces of earlier deeds are written straight into the player. No request is sent, so
    // MakeQuest must find them in the records.
    Player().info->userHabExpedition.Make();
    Player().info->userVoyExpedition.Make();
    Player().info->tempPetUid = 1;
    Player().requests.Make().myRequests = {UserPlayerRequest()};
    Player().sales = {UserMarketSale()};
    for (const int32_t questId : all) EXPECT_EQ(countDone(questId), 1);
}

// A quest to put away a shelf is also done when the player gets a new shelf. A quest to follow somebody new is also
// done when the player already follows everybody.
TEST_F(Progress, AnOpenQuestCountsWhatHasComeAboutInAnotherWay) {
    constexpr int32_t SecondSpring = 1091, GapInTheAddressBook = 1061, Shelf = 4007;
    const auto countDone = [this](int32_t questId) {
        return std::ranges::count(Quests()[questId].userQuestSteps, int32_t(UserQuestStep::STATE_COMPLETED),
                                  &UserQuestStep::state);
    };
    PutInBag(Shelf, 0);
    Change([](RequestContext& context) {
        for (const int32_t questId : {SecondSpring, GapInTheAddressBook})
            context.player.info->quests.Set(questId, MakeQuest(context, questId));
    });
    // Nothing is done when the quests open, so the steps completed later can only come from the
    // update.
    for (const int32_t questId : {SecondSpring, GapInTheAddressBook}) EXPECT_EQ(countDone(questId), 0);
    PutInBag(Shelf, 1);
    Player().Own<FollowRecord>().followedIds = List<Text>(GetNeighbours().begin(), GetNeighbours().end());
    // No request has noted a new shelf or a new friend. The update alone must compare the open
    // steps with the bag and the followed players.
    Update();
    for (const int32_t questId : {SecondSpring, GapInTheAddressBook}) EXPECT_EQ(countDone(questId), 1);
}

// An update may raise a story's minimum level. Players who began the story earlier needn't level up.
TEST_F(Progress, AStoryAsksForNoHigherLevelUntilThePlayerHasReachedItsOwn) {
    constexpr int32_t TheBellIsBack = 1181, itsLevel = 31;
    for (const int32_t level : {itsLevel, itsLevel - 1}) {
        ServerWallet().level = level;
        Change([&](RequestContext& context) {
            context.player.info->quests.Set(TheBellIsBack, MakeQuest(context, TheBellIsBack));
        });
        // At level 31, the story's own level, the second step is still open, because it asks for
        // more. At level 30 the player is below what the story itself now demands, so the step is
        // complete at once.
        EXPECT_EQ(Quests()[TheBellIsBack].userQuestSteps.at(1).state == UserQuestStep::STATE_COMPLETED,
                  level < itsLevel);
    }
}

// A player can own only one stove, so the upgraded stove must also count as the plain one.
TEST_F(Progress, AnUpgradedWorkbenchCountsForAQuestThatAsksForThePlainOne) {
    // These are static so that the callback below can use them without capturing anything, even
    // where they are passed by reference.
    static constexpr int32_t SmellOfBread = 1010, StoveWithOven = 4512;
    const auto hasStove = [this] {
        return Quests()[SmellOfBread].userQuestSteps[0].state == UserQuestStep::STATE_COMPLETED;
    };
    Change([](RequestContext& context) {
        context.player.info->quests.Set(SmellOfBread, MakeQuest(context, SmellOfBread));
    });
    EXPECT_FALSE(hasStove());
    // The stove is placed after the quest has begun and without a request, so the update must find
    // it on the field.
    Put(StoveWithOven, {17, 31});
    Update();
    EXPECT_TRUE(hasStove());
}

TEST_F(Progress, AQuestIsOfferedCountedAndPaidOnce) {
    EXPECT_THAT(Ids(Quests()), ElementsAre(FirstQuest));
    // The two codes differ: the first quest is open but unfinished, while the second isn't open
    // yet.
    EXPECT_EQ(Finish(FirstQuest), NOT_FOUND_QUEST_COMPLETE);
    EXPECT_EQ(Finish(SecondQuest), NOT_FOUND_QUEST);
    Res_NimboSubInfo reported;
    // Nine apples are noted for a step that asks for three. The surplus must neither be stored in
    // the step nor carried on.
    Change([](RequestContext& context) { Note(context, GET_ITEM_FROM_FARMING, Apple, 9); }, &reported);
    EXPECT_THAT(Ids(reported.changeQuest), ElementsAre(FirstQuest));
    EXPECT_EQ(Quests()[FirstQuest].state, UserQuest::STATE_COMPLETED);
    EXPECT_EQ(Quests()[FirstQuest].userQuestSteps[0].val, 3) << "no more than it asks for";

    const int64_t gold = ServerWallet().gold, exp = ServerWallet().exp;
    FinishQuestRes res;
    ASSERT_EQ(Finish(FirstQuest, &res), SUCCESS);
    EXPECT_EQ(res.givenRewards.size(), 3u);
    EXPECT_GT(ServerWallet().gold, gold);
    EXPECT_GT(res.userExp, exp);
    // A paid quest leaves the list, so a second claim is refused like one for a quest that never
    // opened.
    EXPECT_EQ(Finish(FirstQuest), NOT_FOUND_QUEST);
    // The next quest is not in the player's list until the goals are updated, which happens after
    // every request.
    Change([](RequestContext&) {}, &reported);
    EXPECT_THAT(Ids(reported.changeQuest), ElementsAre(SecondQuest)) << "the next one opens by itself";
    EXPECT_FALSE(Quests().Contains(FirstQuest));
}

TEST_F(Progress, WhatThePlayerWearsAddsToAQuestsGoldAndExperience) {
    static constexpr int32_t crown = 7125, uniform = 7015;  // 8 percent more gold, 5 percent more experience
    static constexpr int32_t Lighthouse = 1123;             // brings 1360 gold and 246 experience
    Change([](RequestContext& context) {
        UserQuest& quest = context.player.info->quests.Set(Lighthouse, MakeQuest(context, Lighthouse));
        // The steps 112301 and 112302 are completed directly, so that the quest can be finished
        // without playing it.
        for (const int32_t step : {1, 2}) CompleteStep(context, quest, Lighthouse * 100 + step);
        quest.readState = UserQuest::READ_STATE;
        auto& worn = context.player.info->equipedDressroomItems;
        // Clothes that the player already wears could bring bonuses of their own and would spoil
        // the sums below.
        worn.clear();
        for (const int32_t itemId : {crown, uniform}) worn[itemId].itemId = itemId;
    });
    Start();
    const int64_t gold = ServerWallet().gold, exp = ServerWallet().exp;
    Play(R"(tap Room_Hud_Quest/Story
            tap text:"등대 같은 집"
            tap Quest_main/Finish
            until Quest_Result/Buffs/Gold "+108"
            expect Quest_Result/Buffs/Exp "+12"
            shot quests-bonus.png)");
    // The bonus is rounded down: 8 percent of 1360 is 108.8 and gives 108, and 5 percent of 246 is
    // 12.3 and gives 12. The window shows the same numbers.
    EXPECT_EQ(ServerWallet().gold - gold, 1360 + 108);
    EXPECT_EQ(ServerWallet().exp - exp, 246 + 12);
}

TEST_F(Progress, ItemsAreHandedOverWithTheQuestAndAlternativesClose) {
    constexpr int32_t cats = 2011, dogs = 2012, cookie = 6052, biscuit = 6051;
    // Both quests follow the lunch. It is recorded as finished, so the update opens them together
    // without the quests before it.
    Player().Own<GoalRecord>().pastQuests.Set(CaptainsLunch, UserQuest::STATE_END);
    Update();
    ASSERT_TRUE(Quests().Contains(cats) && Quests().Contains(dogs));
    PutInBag(cookie, 1);
    // One cookie is too few, and the refused claim must not take it.
    EXPECT_EQ(Finish(cats), NOT_FOUND_QUEST_COMPLETE);
    EXPECT_EQ(CountInBag(cookie), 1);
    PutInBag(cookie, 5);
    FinishQuestRes res;
    ASSERT_EQ(Finish(cats, &res), SUCCESS);
    // The quest takes two cookies, so 5 - 2 = 3 remain. The reply names the amount taken, not the
    // amount left.
    EXPECT_EQ(CountInBag(cookie), 3);
    EXPECT_EQ(res.subratedUserStackItems[cookie], 2);
    // The two quests are alternatives: finishing one closes the other, and the reply names it so
    // that the game can remove it too.
    EXPECT_THAT(res.finishedQuestIdByQuestGroupId, ElementsAre(dogs));
    PutInBag(biscuit, 9);
    // The biscuits would satisfy the other quest, but the update must not open it again after it
    // has been closed.
    Update();
    EXPECT_EQ(Finish(dogs), NOT_FOUND_QUEST);
}

TEST_F(Progress, ASkippedStepCostsWhatIsMissingAndTakesWhatIsThere) {
    constexpr int32_t lunch = CaptainsLunch, bread = 4401, apple = 1011;
    Change([&](RequestContext& context) { context.player.info->quests.Set(lunch, MakeQuest(context, lunch)); });
    PutInBag(apple, 1);
    const int32_t cash = ServerWallet().cashFree;
    const auto pass = [&](int32_t stepId, CompleteQuestStepUsingMoneyRes* res = nullptr) {
        Ref_CmdResult code = SUCCESS;
        ChangePlayer([&](RequestContext& context) {
            ChangedRow<DBC_QuestStepTable> step(stepId);
            // Only the second step may be skipped, so the same call covers the refusal and the
            // payment.
            step.row.IsPass = stepId == 103302;
            step.row.PassPriceType = Ref_PriceType::CASH;
            step.row.PassPriceValue = 10;
            CompleteQuestStepUsingMoneyReq req;
            req.questId = lunch;
            req.questStepId = stepId;
            code = RefusalOf(game, req, res);
        });
        return code;
    };
    EXPECT_EQ(pass(103301), CANNOT_PASS_QUESTSTEP);
    CompleteQuestStepUsingMoneyRes res;
    ASSERT_EQ(pass(103302, &res), SUCCESS);
    // The price of 10 is for all three apples. Two are missing, so 10 * 2 / 3 = 6.67 is due,
    // rounded up to 7. The apple that is there is taken as well.
    EXPECT_EQ(res.feeAmount, 7) << "one apple of three is there";
    EXPECT_EQ(ServerWallet().cashFree, cash - 7);
    EXPECT_EQ(CountInBag(apple), 0);
    // A skipped step is complete, so it can't be paid for a second time.
    EXPECT_EQ(pass(103302), NOT_FOUND_QUESTSTEP);
    // Five new apples show whether finishing the quest takes any for the step that was skipped.
    // The bread belongs to the other step and is handed over as usual.
    PutInBag(apple, 5);
    PutInBag(bread, 3);
    ASSERT_EQ(Finish(lunch), SUCCESS);
    EXPECT_EQ(CountInBag(apple), 5) << "the step was paid for";
    EXPECT_EQ(CountInBag(bread), 0);
}

TEST_F(Progress, AnAchievementCountsFromTheBeginningAndPaysOnce) {
    constexpr int32_t fifty = 11, fiveHundred = 12, levelTen = 16;
    UserAchievementInfo& all = *Player().achievements;
    EXPECT_TRUE(all.completedUserAchievementMap.Contains(levelTen)) << "the player has that already";
    const auto claim = [&](int32_t id) { return RefusalOf(game, Ask(&FinishAchievementReq::achieveId, id)); };
    // The achievement is known but not complete, and the claim gets the same code as after it has
    // been paid.
    EXPECT_EQ(claim(fifty), NOT_FOUND_ACHIEVE);
    Res_NimboSubInfo reported;
    Change([](RequestContext& context) { Note(context, GET_ITEM_FROM_FARMING, Carrot, 60); }, &reported);
    // Only the first achievement of the series is reported, because the one for 500 isn't in
    // progress yet.
    EXPECT_THAT(Ids(reported.changeAchieve), ElementsAre(fifty));
    const int64_t gold = ServerWallet().gold;
    EXPECT_EQ(claim(fifty), SUCCESS);
    EXPECT_GT(ServerWallet().gold, gold);
    EXPECT_EQ(claim(fifty), NOT_FOUND_ACHIEVE);
    Update();
    // The next achievement begins with all 60 carrots that were ever harvested. It doesn't start
    // at 0, nor at the 10 beyond the first goal.
    EXPECT_EQ(all.processingUserAchievementMap[fiveHundred].progressValue, 60);
}

TEST_F(Progress, MissionsPayOnceAndTheirDayPaysAtTheEnd) {
    Change([](RequestContext& context) {
        for (auto& [id, mission] : context.player.dailyMission->userDailyMissionSteps)
            mission.state = UserDailyMissionStep::STATE_COMPLETED;
    });
    // The board is looked up anew at each use, because the daily reset may replace it and a stored
    // reference would then be invalid.
    const auto board = [&]() -> UserDailyMissionInfo& { return *Player().dailyMission; };
    const auto claimDay = [&] {
        return RefusalOf(game,
                         Ask(&ReceiveCompleteMissionRewardReq::missionTime, board().userDailyMission->missionTime));
    };
    const auto claim = [&](int32_t missionId, int64_t day) {
        ReceiveEachMissionRewardReq req;
        req.missionId = missionId;
        req.missionTime = day;
        return RefusalOf(game, req);
    };
    const auto offerQuest = [&] {  // returns the state of a new quest that asks for all missions of a day
        int32_t state = -1;
        ChangePlayer([&](const RequestContext& context) { state = MakeQuest(context, 2005).state; });
        return state;
    };
    const int64_t today = board().userDailyMission->missionTime;
    ASSERT_GE(board().userDailyMissionSteps.size(), 3u);
    // The loop runs over a copy, because each claim changes the records. In every round the day's
    // reward is tried first and refused, as this round's mission is still unclaimed.
    for (const auto& [id, mission] : Dict(board().userDailyMissionSteps)) {
        EXPECT_EQ(claimDay(), NIMBO_NOTEXISTDATA);
        // The time must match the board exactly; one millisecond less already counts as another
        // day.
        EXPECT_EQ(claim(id, today - 1), NIMBO_NOTEXISTDATA);
        EXPECT_EQ(claim(id, today), SUCCESS);
        EXPECT_EQ(claim(id, today), NIMBO_NOTEXISTDATA);
    }
    // All missions are paid, but the day's reward isn't, so a new quest for the day can still be
    // fulfilled.
    EXPECT_EQ(offerQuest(), UserQuest::STATE_PROGRESSING);
    EXPECT_EQ(claimDay(), SUCCESS);
    EXPECT_EQ(claimDay(), NIMBO_NOTEXISTDATA);
    EXPECT_EQ(offerQuest(), UserQuest::STATE_COMPLETED) << "there is nothing left to do before tomorrow";

    Server().clockAhead += std::chrono::hours(24);
    ASSERT_EQ(RefusalOf(game, ResetDailyUserGameDataReq()), SUCCESS);
    Update();
    // The new board is exactly one day later: 24 * 60 * 60 * 1000 = 86,400,000 milliseconds.
    EXPECT_EQ(board().userDailyMission->missionTime, today + 86'400'000);
    EXPECT_EQ(board().userDailyMission->state, 0);
    for (const auto& [id, mission] : board().userDailyMissionSteps) EXPECT_LT(mission.state, 2);
    // The new day has unclaimed missions again, so the quest is no longer complete from the start.
    EXPECT_EQ(offerQuest(), UserQuest::STATE_PROGRESSING);
}

// The player's data was saved by an older version, which had no records of quests, achievements and missions.
TEST_F(Progress, AnOlderPlayerGetsQuestsAchievementsAndMissionsAtTheNextLogin) {
    Player().info->quests = nullptr;
    Player().achievements = nullptr;
    Player().dailyMission = nullptr;
    // The server's own notes are cleared too. Otherwise, quests recorded there as finished would
    // affect which ones are offered.
    Player().Own<GoalRecord>() = {};
    std::string reply;
    // The callback keeps a copy of the login reply and passes it on unchanged.
    Server().Spoil<Login2Req>({.rewrite = [&](const std::string& body) { return reply = body; }});
    Start();
    // The reply itself must contain the new quest. It isn't enough if the server adds the records
    // after it has answered.
    EXPECT_THAT(reply, testing::HasSubstr("\"quests\":{\"1001\""));
    EXPECT_THAT(reply, testing::HasSubstr("\"userDailyMissionSteps\":{\""));
    EXPECT_FALSE(Player().achievements->processingUserAchievementMap.empty());
    EXPECT_FALSE(Player().dailyMission->userDailyMissionSteps.empty());
}

// If the player gains several levels at once, the game celebrates only the last one.
TEST_F(Progress, TheLastOfSeveralLevelsNamesTheGemsOfAll) {
    const int32_t before = ServerWallet().cashFree;
    Res_NimboSubInfo reported;
    Change(
        [](RequestContext& context) {
            // Enough experience for several levels in one step, with one entry in the changes for
            // each.
            GiveExp(context, 10'000);
            CompleteLevelUps(context);
        },
        &reported);
    // With a single level, the sum and the last reward would be the same, and the next check would
    // prove nothing.
    ASSERT_GT(reported.levelUpInfos.size(), 1u);
    // The last entry holds the gems of all the levels together, which is the whole growth of the
    // free cash.
    EXPECT_EQ(reported.levelUpInfos.back().reward->statusValue, ServerWallet().cashFree - before);
}
