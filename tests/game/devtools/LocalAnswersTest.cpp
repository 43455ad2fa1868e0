// Sends requests to the local server, and checks the replies and the stored players.
#include "data/rules/CraftMath.h"
#include "data/rules/PetMath.h"
#include "game/devtools/localdb/LocalFieldObjects.h"
#include "game/devtools/localdb/LocalGoodFeeling.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalPerfumes.h"
#include "game/devtools/localdb/LocalPets.h"
#include "game/devtools/localdb/LocalQuests.h"
#include "game/devtools/localdb/LocalWallet.h"
#include "game/devtools/LocalPlayers.h"
#include "game/devtools/VtRequestDeveloper.h"
#include "game/items/CDInventory.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/eMarketItemState.h"
#include "generated/enums/eOtherRequestState.h"
#include "generated/enums/eRequestType.h"
#include "generated/enums/eVtFarmState.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/enums/REQ_PROFILE_EDIT_FRIEND_eEditState.h"
#include "generated/enums/Type_CharPartType.h"
#include "generated/enums/VtDBChar_eEquip.h"
#include "generated/net/expedition.h"
#include "generated/net/localaccount.h"
#include "generated/net/localhome.h"
#include "generated/net/localitems.h"
#include "generated/net/localprogress.h"
#include "generated/net/player.h"
#include "generated/net/shop.h"
#include "generated/net/timeline.h"

using namespace LocalDB;
using enum Ref_CmdResult;

// Each test follows the same path: Prepare brings the stored record of Ari into the state the test
// needs, SendAs sends a request in the name of a player, and the checks compare the result code,
// the reply and the record that Load returns. The member ari is a working copy. A request changes
// the stored record and not this copy, so a test has to load again before it looks at the effect.
// Skip moves the clock for rules that depend on time. Many refusals come as SUCCESS with a Result
// or state inside the reply, so both levels are checked.
class LocalAnswersTest : public LocalPlayers {
protected:
    // The underlying type is int32_t, so the names can be passed as item ids without a cast.
    enum : int32_t { Carrot = 1001, Apple = 1011, Log = 1031, Plank = 1041, Bread = 4401, Treat = 6051 };
    // Day is in seconds, 86,400, like the other spans given to Skip. DishKey is fixed beforehand
    // so that a request can name the dish without a search for it.
    static constexpr int64_t Day = 24 * 3600, DishKey = 77;

    // Lets a test prepare Ari's record.
    template <class Change>
    void Prepare(const Change& change) {
        // Loads first because requests may have changed the stored record since the last call.
        // Saving an older copy of ari would undo their effects.
        ari = Load("Ari");
        change();
        // Saves after the change has run, so ari and the stored record agree until the next
        // request. The change should therefore work on ari and not send requests itself, as this
        // save would overwrite what they stored.
        VtNetFunction::SaveUserInfo(ari, false);
    }
    // Reads the stored balance and not the one in ari, so it shows what the last request really
    // saved.
    static int64_t GoldOf(const Text& id) { return Load(id).Profile->Gold; }
    // Puts a loaf of bread with the key DishKey into the host's yard.
    static void ServeBread(VtDBUser& host) {
        // Takes the first field and, below, its first zone. The host must have both, because
        // begin() of an empty dictionary has no element to read.
        VtDBField& home = host.Home->FieldDic.begin()->second;
        VtDBFieldObject dish;
        dish.FieldObject_UniqueKey = DishKey;
        dish.Item_ID = Bread;
        dish.Zone_UniqueKey = home.ZoneDic.begin()->first;
        // A failed ASSERT leaves only this helper, and the calling test goes on. The dish is added
        // to the host in memory, so the caller must save the record before a request can find it.
        ASSERT_TRUE(AddFieldObject(host, home, dish));
    }
};

// The same request gets three answers as the quest moves on: open but unfinished, finished and
// paid, and then no longer in the list.
TEST_F(LocalAnswersTest, AQuestIsPaidOnceAndOpensTheNext) {
    REQ_QUEST_COMPLETE req;
    req.QuestID = 1001;
    // Puts the open quests into the list. This is why the first refusal is
    // NOT_FOUND_QUEST_COMPLETE and not NOT_FOUND_QUEST.
    Prepare([&] { FindEnableQuest(ari); });
    EXPECT_EQ(SendAs("Ari", req), NOT_FOUND_QUEST_COMPLETE);
    Prepare([&] {
        QuestChanges changed;
        // Reports three farmed apples straight to the quest progress, which spares the test a
        // planting and a harvest.
        CheckQuest(ari, changed, {{Ref_StepType::GET_ITEM_FROM_FARMING}}, Apple, 3);
    });
    const int64_t gold = GoldOf("Ari");
    // ari may be read here without a new Load because no request has been sent since Prepare saved
    // it.
    const int32_t logs = GetItemCount(ari, Log);
    RES_QUEST_COMPLETE res;
    ASSERT_EQ(SendAs("Ari", req, &res), SUCCESS);
    EXPECT_EQ(res.RewardInfo->Gold, 20);
    EXPECT_TRUE(res.ChangeQuestDict.Contains(1002));
    EXPECT_FALSE(res.ChangeQuestDict.Contains(1001));
    EXPECT_EQ(SendAs("Ari", req), NOT_FOUND_QUEST);
    // The balance is read after the second, refused request. A rise of 20 and not 40 shows that
    // the refusal paid nothing.
    EXPECT_EQ(GoldOf("Ari"), gold + 20);
    EXPECT_EQ(GetItemCount(Load("Ari"), Log), logs + 2);
}

TEST_F(LocalAnswersTest, AQuestTakesWhatItAsksToHandIn) {
    REQ_QUEST_COMPLETE req;
    req.QuestID = 1033;  // asks for three loaves of bread and three apples
    Prepare([&] {
        QuestAdd(ari, req.QuestID);
        // Four loaves are one more than the quest wants, so the later check can tell three taken
        // from all taken. The apples are still short, which causes the first refusal.
        AddItemToInventory(ari, Bread, 4);
    });
    EXPECT_EQ(SendAs("Ari", req), NOT_FOUND_QUEST_COMPLETE);
    Prepare([&] { AddItemToInventory(ari, Apple, 3); });
    const int32_t bread = GetItemCount(Load("Ari"), Bread);
    EXPECT_EQ(SendAs("Ari", req), SUCCESS);
    EXPECT_EQ(GetItemCount(Load("Ari"), Bread), bread - 3);

    req.QuestID = 2011;  // this quest asks for fish cookies, but the player has paid to skip that step
    // The step id is the quest id times 100 plus the step's number: 2011 gives 201101. With the
    // step marked as complete, the quest can be finished although the test hands out no fish
    // cookies.
    Prepare([&] { StepComplete(*QuestAdd(ari, req.QuestID), 201101); });
    EXPECT_EQ(SendAs("Ari", req), SUCCESS);
}

TEST_F(LocalAnswersTest, ACollectionKeepsWhatThePlayerHasSold) {
    constexpr int32_t quest = 1034, step = 103401;  // the step asks for four different crops
    Prepare([&] { QuestAdd(ari, quest); });
    // Loads the record at each call, so the same expression gives the progress before and after a
    // request.
    const auto progress = [&] { return Load("Ari").Quest->QuestInfoProgressDict[quest].StepInfoDict[step]; };
    const int32_t before = progress().ProgressValue;
    REQ_ITEM_ADD crops;
    // Three pieces of two kinds raise the progress by 2 and not by 3, because the step counts
    // different crops.
    crops.AddItemDict = {{Carrot + 1, 2}, {Carrot + 2, 1}};
    ASSERT_EQ(SendAs("Ari", crops), SUCCESS);
    EXPECT_EQ(progress().ProgressValue, before + 2);
    Req_ItemSell sale;
    // Sells exactly what was just added. The progress must stay at before + 2, so it can't be
    // worked out from what is in the bag now.
    sale.sellStackItems = crops.AddItemDict;
    ASSERT_EQ(SendAs("Ari", sale), SUCCESS);
    EXPECT_EQ(progress().ProgressValue, before + 2);
    // The call below has no parameter for the player. It answers for the one in m_userID, which
    // has to be set first.
    VtNetwork::m_userID = "Ari";
    EXPECT_TRUE(VtRequest::GetCollections_Client().userCollectionBookItems.Contains(Carrot + 2));
}

TEST_F(LocalAnswersTest, RareFindsCountForTheirAchievement) {
    constexpr int32_t finder = 34, tree = 2101;
    REQ_FARMING_HARVEST req;
    VtPacketHarvestInfo& harvest = req.HarvestList.emplace_back();
    Prepare([&] {
        VtDBField& home = ari.Home->FieldDic.begin()->second;
        req.Field_ID = home.Field_ID;
        for (auto& [key, object] : home.FieldObjectDic) {
            // The key of each matching tree replaces the one before, so the request harvests the
            // last tree found. Without a match, the key would stay at its default.
            if (object.Item_ID != tree) continue;
            harvest.FieldObject_UniqueKey = key;
            // Makes the crop ripe at once, so the harvest needs no skip in time.
            object.FarmInfo->FarmState = eVtFarmState::Complete;
            const DBC_FarmData& crop = *DBC_FarmData::GetData(object.FarmInfo->Farm_ID, true);
            // The tree yields two of its own rare item and five carrots. The achievement must rise
            // by 2 and not by 7, as carrots aren't a rare find of this crop.
            object.FarmInfo->RareItemDic = {{crop.RareItemIdArray[0], 2}, {Carrot, 5}};
        }
    });
    ASSERT_EQ(SendAs("Ari", req), SUCCESS);
    EXPECT_EQ(Load("Ari").Achievement->AchieveInfoProgressDict[finder].StepInfo->ProgressValue, 2);
}

TEST_F(LocalAnswersTest, ALuckyBoxCountsForQuests) {
    constexpr int32_t quest = 1013;
    Prepare([&] { QuestAdd(ari, quest); });
    VtNetwork::m_userID = "Ari";
    VtRequest::DrawLuckyBox_Client(1, 10, 100);  // ten draws, which bring 100 mileage points
    EXPECT_TRUE(Load("Ari").Quest->QuestInfoProgressDict[quest].IsEnableComplete);
    // The exact 100 also relies on a new player starting without mileage points.
    EXPECT_EQ(Load("Ari").Profile->MPoint, 100);
}

TEST_F(LocalAnswersTest, WhateverChangesTheHomeCountsForQuests) {
    constexpr int32_t henHouse = 2301, quest = 1021;
    Prepare([&] {
        QuestAdd(ari, quest);
        AddItemToInventory(ari, henHouse, 1);
    });
    REQ_FIELD_EDIT edit;
    edit.FieldUniqueKey = 1;
    // The hen house comes from the inventory, where Prepare has put one. The reply to this edit
    // must carry the quest change itself, so that the client needs no second request.
    edit.InvenToFieldObjects.push_back({.Item_ID = henHouse});
    RES_FIELD_EDIT res;
    ASSERT_EQ(SendAs("Ari", edit, &res), SUCCESS);
    ASSERT_TRUE(res.ChangeQuestDict.Contains(quest));
    // The key of the first step follows from the quest id: 1021 * 100 + 1 = 102101.
    EXPECT_TRUE(res.ChangeQuestDict[quest].StepInfoDict[quest * 100 + 1].IsComplete);
}

// Both stories are in the list from the start, and each reply is checked for its own story: the
// visit for 1023 and the new friend for 1061.
TEST_F(LocalAnswersTest, VisitingAndFollowingCountForStories) {
    constexpr int32_t adventureNextDoor = 1023, addressBook = 1061;
    Prepare([&] {
        QuestAdd(ari, adventureNextDoor);
        QuestAdd(ari, addressBook);
    });
    REQ_VISIT_USER visit;
    visit.VisitUserID = "Bora";
    RES_VISIT_USER visited;
    ASSERT_EQ(SendAs("Ari", visit, &visited), SUCCESS);
    EXPECT_TRUE(visited.ChangeQuestDict[adventureNextDoor].StepInfoDict[adventureNextDoor * 100 + 1].IsComplete);
    REQ_PROFILE_EDIT_FRIEND follow;
    follow.FriendId = "Bora";
    follow.EditState = REQ_PROFILE_EDIT_FRIEND_eEditState::AddFriend;
    RES_PROFILE_EDIT_FRIEND followed;
    ASSERT_EQ(SendAs("Ari", follow, &followed), SUCCESS);
    EXPECT_TRUE(followed.ChangeQuestDict[addressBook].StepInfoDict[addressBook * 100 + 1].IsComplete);
}

TEST_F(LocalAnswersTest, NobodyIsWelcomedBackWhoHasNeverBeenAway) {
    constexpr int32_t welcomeBack = 3001;
    Prepare([&] {
        // The level is set before the search for quests, so the search runs for a player of level
        // 5 and not for a beginner.
        SetUserLevelWithExp(ari, 5);
        FindEnableQuest(ari);
    });
    // Looks at ari directly, which still holds what Prepare saved, because this test sends no
    // request.
    EXPECT_FALSE(ari.Quest->QuestInfoProgressDict.Contains(welcomeBack));
}

// The order matters: the story with gold comes first, to measure the perfume, and then one of the
// two tales, which takes the other out of the list.
TEST_F(LocalAnswersTest, AScentRaisesAStorysGoldAndAChosenStoryClosesTheOther) {
    constexpr int32_t aTaleOfCats = 2011, aTaleOfDogs = 2012, cookiesForStamps = 1022, cookie = 1048, fishCookie = 6052;
    constexpr int32_t seaMemory = 6015;  // 3 % more gold from stories
    constexpr int32_t newNeighbour = 1;  // an achievement: finish 3 stories
    Prepare([&] {
        for (const int32_t questId : {aTaleOfCats, aTaleOfDogs, cookiesForStamps}) QuestAdd(ari, questId);
        // Gives two of each cookie, so that a lack of goods to hand in can't be the reason for a
        // refusal.
        for (const int32_t itemId : {cookie, fishCookie}) AddItemToInventory(ari, itemId, 2);
        UsePerfume(*ari.Perfume, seaMemory, 0);
    });
    const int64_t gold = GoldOf("Ari");
    REQ_QUEST_COMPLETE req;
    req.QuestID = cookiesForStamps;
    RES_QUEST_COMPLETE res;
    ASSERT_EQ(SendAs("Ari", req, &res), SUCCESS);
    // Three per cent more than 220 would be 226.6. The check asks only for more than 220 and so
    // doesn't depend on how the server rounds.
    EXPECT_GT(res.RewardInfo->Gold, 220);  // 220 is the reward without the perfume
    EXPECT_EQ(GoldOf("Ari"), gold + res.RewardInfo->Gold);
    req.QuestID = aTaleOfCats;
    ASSERT_EQ(SendAs("Ari", req, &res), SUCCESS);
    // The story with the stamps was the first to be finished and this one is the second, so the
    // achievement stands at 2 of 3.
    EXPECT_EQ(res.ChangeAchievementDict[newNeighbour].StepInfo->ProgressValue, 2);
    req.QuestID = aTaleOfDogs;
    // NOT_FOUND_QUEST means that the story is gone from the list. If it were still there but
    // unfinished, the answer would be NOT_FOUND_QUEST_COMPLETE.
    EXPECT_EQ(SendAs("Ari", req), NOT_FOUND_QUEST);
}

TEST_F(LocalAnswersTest, OnlyTheRoomThatAStoryAsksForCounts) {
    constexpr int32_t rainOnTheRoof = 1082;
    Prepare([&] {
        ari.Profile->Gold = 10'000;
        // The quest is checked as soon as it is added. It must not be ready yet, although Ari
        // already has a home.
        EXPECT_FALSE(QuestAdd(ari, rainOnTheRoof)->IsEnableComplete);
    });
    REQ_ROOM_ADD attic;
    // Names the room to buy by its field id. Only after this purchase may the quest be ready to
    // complete.
    attic.m_fieldID = 11;
    RES_ROOM_ADD bought;
    ASSERT_EQ(SendAs("Ari", attic, &bought), SUCCESS);
    EXPECT_TRUE(bought.ChangeQuestDict[rainOnTheRoof].IsEnableComplete);
}

TEST_F(LocalAnswersTest, FinishedStoriesAndAffectionCountForAchievements) {
    constexpr int32_t newNeighbour = 1, mirasAddress = 22, mira = 3;
    Prepare([&] {
        QuestChanges changed;
        FindEnableQuest(ari);
        // Finishes the step of quest 1001 without a harvest, so that the story can be handed in
        // right away.
        CheckQuest(ari, changed, {{Ref_StepType::GET_ITEM_FROM_FARMING}}, Apple, 3);
    });
    REQ_QUEST_COMPLETE story;
    story.QuestID = 1001;
    RES_QUEST_COMPLETE finished;
    ASSERT_EQ(SendAs("Ari", story, &finished), SUCCESS);
    EXPECT_EQ(finished.ChangeAchievementDict[newNeighbour].StepInfo->ProgressValue, 1);
    REQ_GFInfo affection;
    affection.NpcId = mira;
    // 700 points in one go are enough to make the achievement for this villager ready to complete.
    affection.GFExp = 700;
    RES_GFInfo pleased;
    ASSERT_EQ(SendAs("Ari", affection, &pleased), SUCCESS);
    EXPECT_TRUE(pleased.ChangeAchievementDict[mirasAddress].IsEnableComplete);
}

TEST_F(LocalAnswersTest, CraftingTakesAllOrNothing) {
    REQ_CRAFTING_MAKEITEM req;
    req.MakeCraftingID = 5101;
    req.MakeItemCount = 2;
    // Prepare doesn't touch the gold in this test, so this one value serves for both checks:
    // unchanged after the refusal and lower after the craft.
    const int64_t gold = GoldOf("Ari");
    // Removes whatever logs the player has. The refusal then surely comes from missing material,
    // and the count after the craft can be exact.
    Prepare([&] { SubtractItem(*ari.Inventory, Log, GetItemCount(ari, Log)); });
    EXPECT_EQ(SendAs("Ari", req), NOT_ENOUGH_ITEM);
    EXPECT_EQ(GoldOf("Ari"), gold);
    Prepare([&] { AddItemToInventory(ari, Log, 5); });
    const int32_t planks = GetItemCount(Load("Ari"), Plank);
    RES_CRAFTING_MAKEITEM res;
    ASSERT_EQ(SendAs("Ari", req, &res), SUCCESS);
    // Each plank takes two logs, so two planks use four of the five and leave one.
    EXPECT_EQ(GetItemCount(Load("Ari"), Log), 1);
    EXPECT_EQ(GetItemCount(Load("Ari"), Plank), planks + 2);
    EXPECT_LT(GoldOf("Ari"), gold);
    EXPECT_GT(res.AddUserExp, 0);
}

TEST_F(LocalAnswersTest, AnUpgradeCountsAsDecorationAtOnce) {
    constexpr int32_t Bench = 4501, Basket = 1049, MorePoints = 3;
    int64_t bench = 0;
    Prepare([&] {
        SetUserLevelWithExp(ari, 10);
        // Sets gold and free cash to the same amount, since the upgrade is begun and then finished
        // early for a price.
        ari.Profile->Gold = ari.Profile->Cash_Free = 10'000;
        AddItemToInventory(ari, Plank, 10);
        AddItemToInventory(ari, Basket, 4);
        // Searches the first field for the bench. If there were none, the key would stay 0 and the
        // first request would not name an object of the home.
        for (const auto& [key, object] : ari.Home->FieldDic.begin()->second.FieldObjectDic)
            if (object.Item_ID == Bench) bench = key;
    });
    REQ_ITEM_UPGRADE begin;
    begin.Field_ID = 1;
    begin.FieldObject_Uniquekey = bench;
    RES_ITEM_UPGRADE begun;
    ASSERT_EQ(SendAs("Ari", begin, &begun), SUCCESS);
    REQ_ITEM_UPGRADE_RESULT finish;
    finish.FieldObject_Uniquekey = bench;
    EXPECT_EQ(SendAs("Ari", finish), NOT_YET_UPGRADE_DATE);
    // IsPass pays to skip the remaining time. The same request without it has just been refused as
    // too early.
    finish.IsPass = true;
    RES_ITEM_UPGRADE_RESULT finished;
    ASSERT_EQ(SendAs("Ari", finish, &finished), SUCCESS);
    // Both values come from replies, so the new decoration points must already be in the answer
    // that ends the upgrade and not only after the next login.
    EXPECT_EQ(finished.Profile->DecoPoint, begun.Profile->DecoPoint + MorePoints);
    // The reply has the balance before the payment, because the client subtracts the price itself.
    EXPECT_GT(finished.PriceValue, 0);
    EXPECT_EQ(finished.Profile->Cash_Free - finished.PriceValue, Load("Ari").Profile->Cash_Free);
}

TEST_F(LocalAnswersTest, AReformTurnsABedIntoABetterOne) {
    constexpr int32_t Bed = 4001, BetterBed = Bed + ReformGradeStep, Cloth = 1043, StarPiece = 1038;
    Prepare([&] {
        SetUserLevelWithExp(ari, 10);
        // Two beds, of which the reform uses one. The last check expects one plain bed, one better
        // bed and no cloth.
        AddItemToInventory(ari, Bed, 2);
        AddItemToInventory(ari, Cloth, 2);
    });
    REQ_CRAFTING_MAKEITEM req;
    req.MakeCraftingID = 5301;
    req.MakeItemCount = 1;
    // Bed and cloth are there, so the missing star piece alone causes this refusal.
    EXPECT_EQ(SendAs("Ari", req), NOT_ENOUGH_ITEM);
    Prepare([&] { AddItemToInventory(ari, StarPiece, 1); });
    const int64_t gold = GoldOf("Ari");
    ASSERT_EQ(SendAs("Ari", req), SUCCESS);
    const VtDBUser after = Load("Ari");
    EXPECT_EQ(after.Profile->Gold, gold - 200);
    // Comparing tuples checks the three counts together, and a failure prints all of them.
    EXPECT_EQ(std::tuple(GetItemCount(after, Bed), GetItemCount(after, BetterBed), GetItemCount(after, Cloth)),
              std::tuple(1, 1, 0));
}

// Works on the inventory in memory without the server. It checks how the client's bag reads a
// change record that contains both the removal and the return of one item.
TEST_F(LocalAnswersTest, TheBagShowsAStackThatOneReplyRemovesAndAddsAgain) {
    AddItemToInventory(ari, Plank, 1);
    CDInventory bag;
    bag.SetByDB(ari.Inventory.Get());
    // Starts a fresh change record after the bag has been filled, so the record holds just the two
    // changes below.
    ari.Inventory->ModifiedInfo.Make();
    // Takes the whole stack and not a part of it, so that the record has a removal. If the bag
    // applied this removal after the addition, it would show 0.
    ASSERT_TRUE(SubtractItem(*ari.Inventory, Plank, GetItemCount(ari, Plank)));
    AddItemToInventory(ari, Plank, 1);
    bag.SetByModifiedInfo(ari.Inventory->ModifiedInfo.Get(), nullptr);
    EXPECT_EQ(bag.GetItemCount(Plank), 1);
}

TEST_F(LocalAnswersTest, APetHelpsAtTheWorkbenchUnlessItIsAngry) {
    // Changes nothing but the feeling of the equipped pet, so that the two tries to craft the same
    // number differ in that alone.
    const auto setFeeling = [&](int32_t points) {
        Prepare([&] { ari.PetHouse->PetDic[ari.PetHouse->EquipPetUid].PetGFPoint = points; });
    };
    Prepare([&] {
        ari.Profile->Gold = 1'000'000;
        AddItemToInventory(ari, Log, 60);
        GivePet(*ari.PetHouse, 1);
        // The binding is a reference, so the assignments below change the pet in the house and not
        // a copy.
        auto& [key, pet] = *ari.PetHouse->PetDic.begin();
        pet.PetBuffId = 4;
        pet.PetEvolutionStep = 3;  // at this step, the pet lets the player craft two more items in one go
        ari.PetHouse->EquipPetUid = key;
    });
    REQ_CRAFTING_MAKEITEM req;
    req.MakeCraftingID = 5101;
    // The normal limit for this recipe plus the two that the pet allows. With an angry pet this is
    // two too many, and with a neutral one it is just the limit.
    req.MakeItemCount = MostCraftsAtOnce(*DBC_CraftingData::GetData(req.MakeCraftingID, true), 0) + 2;
    setFeeling(AngryPetPoints);
    EXPECT_EQ(SendAs("Ari", req), CRAFTING_INVALID_MAX_COUNT);
    setFeeling(0);
    EXPECT_EQ(SendAs("Ari", req), SUCCESS);
    // One more than the limit with the pet. The refusal shows that the pet adds exactly two. The
    // 60 logs keep a lack of material from being the answer instead.
    ++req.MakeItemCount;
    EXPECT_EQ(SendAs("Ari", req), CRAFTING_INVALID_MAX_COUNT);
}

TEST_F(LocalAnswersTest, LoginBonusesComeOnceADayByMail) {
    RES_LOGINBONUS daily;
    RES_LOGINBONUSMONTHLY monthly;
    ASSERT_EQ(SendAs("Ari", REQ_LOGINBONUS(), &daily), SUCCESS);
    EXPECT_FALSE(daily.m_HasReward) << "on the day the player was made";
    // Eight days are one more than the daily cycle of seven, so the loop also sees the restart: on
    // the last pass 7 % 7 gives 0 again.
    for (int32_t day = 0; day < 8; ++day) {
        Skip(Day);
        // Counted after the skip and before both requests. The daily reply then shows one mail
        // more, and the stored mailbox has two more once the monthly bonus has come as well.
        const size_t mails = Load("Ari").PostBox->PostDict.size();
        ASSERT_EQ(SendAs("Ari", REQ_LOGINBONUS(), &daily), SUCCESS);
        ASSERT_EQ(SendAs("Ari", REQ_LOGINBONUSMONTHLY(), &monthly), SUCCESS);
        EXPECT_TRUE(daily.m_HasReward && monthly.m_HasReward);
        EXPECT_EQ(daily.PostDict.size(), mails + 1) << "the bonus is in the mailbox at home, too";
        EXPECT_EQ(daily.m_Day, day % 7);
        // Counts from 1, unlike the daily value, and reaches 8 here. All eight days must therefore
        // lie in one month, which the test clock has to provide.
        EXPECT_EQ(monthly.m_Day, day + 1);
        // The second request on the same day is answered without a reward. The count of mails
        // below shows that it adds none either.
        SendAs("Ari", REQ_LOGINBONUS(), &daily);
        EXPECT_FALSE(daily.m_HasReward);
        EXPECT_EQ(Load("Ari").PostBox->PostDict.size(), mails + 2);
    }
    // The daily bonus isn't requested after this gap. Only the monthly one is of interest, which
    // must begin again at 1 and not go on to 9.
    Skip(30 * Day);
    SendAs("Ari", REQ_LOGINBONUSMONTHLY(), &monthly);
    EXPECT_EQ(monthly.m_Day, 1) << "in a new month";

    REQ_POSTBOX_RECEIVE mail;
    ari = Load("Ari");
    // Collects the keys of all mails from a fresh copy of the record, since the bonuses were added
    // by requests. The reply must list as many as were asked for.
    for (const auto& [key, post] : ari.PostBox->PostDict) mail.ReceivePostList.push_back(key);
    RES_POSTBOX_RECEIVE received;
    ASSERT_EQ(SendAs("Ari", mail, &received), SUCCESS);
    EXPECT_EQ(received.ReceivePostList.size(), mail.ReceivePostList.size()) << "every kind can be received";
}

TEST_F(LocalAnswersTest, ATutorialIsRewardedOnce) {
    REQ_Tutorial_RequestItem reward;
    reward.Reward_Id = 2;
    RES_Tutorial_RequestItem res;
    const int32_t carrots = GetItemCount(Load("Ari"), Carrot);
    ASSERT_EQ(SendAs("Ari", reward, &res), SUCCESS);
    EXPECT_EQ(res.Reward_Gold, 20);
    EXPECT_EQ(res.Reward_Items[Carrot], 8);
    EXPECT_EQ(SendAs("Ari", reward), ALREADY_COMPLETED_TUTORIAL);
    // The second request was refused, so there are 8 more carrots and not 16.
    EXPECT_EQ(GetItemCount(Load("Ari"), Carrot), carrots + 8);

    REQ_TutorialInfo save;
    save.Tutorial_Base_Id = 5;
    save.LastPlay_SavePointID = 9;
    save.isTutorialFinish = true;
    REQ_TutorialStartCheck start;
    start.TutorialBaseID = 5;
    // Must come before the save: the same start request is accepted while the tutorial is open and
    // refused once it is marked as finished.
    EXPECT_EQ(SendAs("Ari", start), SUCCESS);
    EXPECT_EQ(SendAs("Ari", save), SUCCESS);
    EXPECT_EQ(SendAs("Ari", start), ALREADY_COMPLETED_TUTORIAL);
}

TEST_F(LocalAnswersTest, WhatIsWrittenOnTheTimelineBearsTheWritersName) {
    REQ_TIMELINE_WRITE_ARTICLE article;
    // The request names Bora as the author although Ari sends it. The list that Ari asks for next
    // must still have one article.
    article.GFWriteArticle.Make().authorId = "Bora";
    article.GFWriteArticle->content = "Planks!";
    ASSERT_EQ(SendAs("Ari", article), SUCCESS);
    REQ_TIMELINE_GET_ARTICLE_IDS list;
    list.limit = 10;
    RES_TIMELINE_GET_ARTICLE_IDS ids;
    ASSERT_EQ(SendAs("Ari", list, &ids), SUCCESS);
    ASSERT_EQ(ids.articleIds.size(), 1u);
    // An offset behind the last article gives an empty page and SUCCESS, so a client can read
    // pages until one is empty.
    list.offset = 1;
    RES_TIMELINE_GET_ARTICLE_IDS rest;
    ASSERT_EQ(SendAs("Ari", list, &rest), SUCCESS);
    EXPECT_TRUE(rest.articleIds.empty());

    REQ_TIMELINE_PREFER_ARTICLE love;
    love.articleId = ids.articleIds[0];
    love.addOrSubtract = true;
    EXPECT_EQ(SendAs("Bora", love), SUCCESS);
    REQ_TIMELINE_COMMENT_WRITE comment;
    // Sets the article and not the writer. The server fills in commenterId from the sender, so the
    // same request becomes a comment by Bora and then one by Ari.
    comment.Comment.Make().articleId = ids.articleIds[0];
    RES_TIMELINE_COMMENT_WRITE written;
    ASSERT_EQ(SendAs("Bora", comment, &written), SUCCESS);
    EXPECT_EQ(written.ArticleComment->commenterId, "Bora");
    ASSERT_EQ(SendAs("Ari", comment, &written), SUCCESS);
    EXPECT_EQ(written.ArticleComment->commentNo, 2);
    REQ_TIMELINE_GET_COMMENTS page;
    page.articleId = ids.articleIds[0];
    page.limit = 1;
    RES_TIMELINE_GET_COMMENTS comments;
    // Reads the two comments one to a page. Offset 0 gives number 2 - 0 = 2, written by Ari, and
    // offset 1 gives number 1, written by Bora.
    for (const auto& [offset, writer] : std::map<int32_t, Text>{{0, "Ari"}, {1, "Bora"}}) {
        page.offset = offset;
        ASSERT_EQ(SendAs("Bora", page, &comments), SUCCESS);
        ASSERT_EQ(comments.Comments.size(), 1u);
        EXPECT_EQ(comments.Comments[0].commenterId, writer) << "the newest first";
        EXPECT_EQ(comments.Comments[0].commentNo, 2 - offset);
    }
    REQ_TIMELINE_GET_ARTICLES read;
    read.articleIds = ids.articleIds;
    RES_TIMELINE_GET_ARTICLES articles;
    ASSERT_EQ(SendAs("Ari", read, &articles), SUCCESS);
    EXPECT_EQ(articles.GFarticleIds[0].loveCount, 1);
    EXPECT_EQ(articles.GFarticleIds[0].commentCount, 2);
}

TEST_F(LocalAnswersTest, TheMarketMovesGoodsAndGoldOnce) {
    Prepare([&] { AddItemToInventory(ari, Carrot, 20); });
    const int32_t carrots = GetItemCount(Load("Ari"), Carrot), borasCarrots = GetItemCount(Load("Bora"), Carrot);
    REQ_MARKET_SIGNUP offer;
    offer.ItemId = Carrot;
    offer.ItemCount = 10;
    offer.RewardUnitValue = 1'000'000;
    EXPECT_EQ(SendAs("Ari", offer), INVALID_PARAM) << "beyond the item's prices";
    offer.RewardUnitValue = 5;
    RES_MARKET_SIGNUP offered;
    ASSERT_EQ(SendAs("Ari", offer, &offered), SUCCESS);
    // The goods leave the bag when they are offered and not when they are sold, so they can't be
    // offered or used twice.
    EXPECT_EQ(GetItemCount(Load("Ari"), Carrot), carrots - 10);

    // Read after the offer has been made, so that anything the offer itself may cost doesn't
    // appear in the sums below.
    const int64_t arisGold = GoldOf("Ari"), borasGold = GoldOf("Bora");
    REQ_MARKET_PURCHASE purchase;
    purchase.MarketUserID = "Ari";
    purchase.MarketUniqueKey = offered.AddMarketItem->UniqueKey;
    RES_MARKET_PURCHASE bought;
    ASSERT_EQ(SendAs("Bora", purchase, &bought), SUCCESS);
    EXPECT_EQ(bought.MarketItemState, eMarketItemState::Normal);
    // The second purchase is also answered with SUCCESS. The state in the reply tells that the
    // goods are gone, and the balance below shows that 10 * 5 = 50 gold was paid once.
    ASSERT_EQ(SendAs("Bora", purchase, &bought), SUCCESS);
    EXPECT_EQ(bought.MarketItemState, eMarketItemState::IsAlreadySell);
    EXPECT_EQ(GoldOf("Bora"), borasGold - 50);
    EXPECT_EQ(GetItemCount(Load("Bora"), Carrot), borasCarrots + 10);

    REQ_MARKET_RECEIVE_REWARD proceeds;
    proceeds.MarketUniqueKey = purchase.MarketUniqueKey;
    EXPECT_EQ(SendAs("Ari", proceeds), SUCCESS);
    EXPECT_EQ(SendAs("Ari", proceeds), MARKET_NOT_FOUND_CONTENTS);
    const int64_t earned = GoldOf("Ari") - arisGold;
    // The seller gets at most the 50 gold that was paid. The range leaves room for a deduction
    // without fixing its size.
    EXPECT_TRUE(earned > 0 && earned <= 50) << earned;
}

// The three requests form a chain: the answer to the food names the pet and its buff for the
// chase, and the answer to the chase has the key with which the pet is kept.
TEST_F(LocalAnswersTest, APetIsLuredCaughtAndKept) {
    REQ_PUT_FOOD food;
    food.foodItemId = Treat;
    RES_PUT_FOOD lured;
    // Removes the treats a player may start with, so that the first try is surely made without
    // one.
    Prepare([&] { SubtractItem(*ari.Inventory, Treat, GetItemCount(ari, Treat)); });
    ASSERT_EQ(SendAs("Ari", food, &lured), SUCCESS);
    EXPECT_NE(lured.Result, RES_PUT_FOOD_eResult::Success) << "without a treat";
    Prepare([&] { AddItemToInventory(ari, Treat, 1); });
    ASSERT_EQ(SendAs("Ari", food, &lured), SUCCESS);
    ASSERT_TRUE(lured.isSuccess);
    REQ_CATCH_PET chase;
    chase.petId = lured.petId;
    chase.buffId = lured.buffId;
    RES_CATCH_PET caught;
    ASSERT_EQ(SendAs("Ari", chase, &caught), SUCCESS);
    REQ_KEEP_PET keep;
    // Until it is kept, the caught pet comes in a temporary record. Its PetUid is the key that the
    // next request and the pet house use.
    keep.petUid = caught.tempUserPetInfo->PetUid;
    keep.isEquip = true;
    RES_KEEP_PET kept;
    ASSERT_EQ(SendAs("Ari", keep, &kept), SUCCESS);
    EXPECT_TRUE(kept.changedUserPetInfoMap[keep.petUid].IsEquip);
    EXPECT_EQ(Load("Ari").PetHouse->EquipPetUid, keep.petUid);
}

TEST_F(LocalAnswersTest, ARefusedFeedingCountsForNothing) {
    constexpr int32_t givesTreats = 2012;
    REQ_GIVE_FOOD feed;
    feed.foodItemId = Treat;
    Prepare([&] {
        // Two treats, so that the second feeding fails because it is too early and not because
        // there is nothing left to feed.
        AddItemToInventory(ari, Treat, 2);
        feed.petUid = GivePet(*ari.PetHouse, 1).PetUid;
        QuestAdd(ari, givesTreats);
    });
    RES_GIVE_FOOD fed;
    ASSERT_EQ(SendAs("Ari", feed, &fed), SUCCESS);
    EXPECT_EQ(fed.Result, RES_GIVE_FOOD_eResult::Success);
    EXPECT_TRUE(fed.ChangeQuestDict.Contains(givesTreats));
    ASSERT_EQ(SendAs("Ari", feed, &fed), SUCCESS);
    EXPECT_EQ(fed.Result, RES_GIVE_FOOD_eResult::RemainTimeError);
    // The command itself succeeds, so the result code can't tell the two feedings apart. The quest
    // must not move when Result reports a refusal.
    EXPECT_TRUE(fed.ChangeQuestDict.empty());
}

TEST_F(LocalAnswersTest, TheProfileHasTheEquippedPetAndItsPresentStep) {
    constexpr int32_t petId = 2;
    const auto petInProfile = [] {
        // Copies the profile, because the record returned by Load is gone at the end of this
        // statement.
        const VtDBProfile profile = *Load("Ari").Profile;
        return std::pair(profile.EquippedPetId, profile.EquippedPetEvolutionStep);
    };
    Prepare([&] { GivePet(*ari.PetHouse, petId); });
    // A pet that lives in the house but isn't equipped leaves both values in the profile at 0.
    EXPECT_EQ(petInProfile(), std::pair(0, 0));
    REQ_EQUIP_PET equip;
    equip.petUid = ari.PetHouse->PetDic.begin()->first;
    equip.isEquip = true;
    ASSERT_EQ(SendAs("Ari", equip), SUCCESS);
    EXPECT_EQ(petInProfile(), std::pair(petId, 1));
    // Changes the pet's own record and not the profile. The profile must still show step 2
    // afterwards, so its value has to be brought in line with the pet.
    Prepare([&] { ari.PetHouse->PetDic[equip.petUid].PetEvolutionStep = 2; });
    EXPECT_EQ(petInProfile(), std::pair(petId, 2));
    equip.isEquip = false;
    ASSERT_EQ(SendAs("Ari", equip), SUCCESS);
    EXPECT_EQ(petInProfile(), std::pair(0, 0));
}

TEST_F(LocalAnswersTest, OnlyTheEquippedPetLosesAffectionWithTime) {
    Prepare([&] { GivePet(*ari.PetHouse, 2); });
    REQ_EQUIP_PET equip;
    equip.petUid = ari.PetHouse->PetDic.begin()->first;
    const auto feeling = [&] { return Load("Ari").PetHouse->PetDic[equip.petUid].PetGFPoint; };
    // Ten days pass while the pet isn't equipped. They must not be charged later, when equipping
    // it starts the count.
    Skip(10 * Day);
    equip.isEquip = true;
    ASSERT_EQ(SendAs("Ari", equip), SUCCESS);
    EXPECT_EQ(feeling(), 0);
    Skip(Day);
    // One day costs 240 points, which is 10 an hour. No request has been sent since the skip, so
    // loading the record is enough to bring the feeling up to date.
    EXPECT_EQ(feeling(), -240);
    equip.isEquip = false;
    // Taking the pet off keeps the loss so far and stops the count: after another day the value is
    // still -240.
    ASSERT_EQ(SendAs("Ari", equip), SUCCESS);
    Skip(Day);
    EXPECT_EQ(feeling(), -240);
}

TEST_F(LocalAnswersTest, OnlyKnownItemsAreAdded) {
    const int32_t carrots = GetItemCount(ari, Carrot);
    REQ_ITEM_ADD req;
    req.AddItemDict[Carrot] = 2;
    RES_ITEM_ADD res;
    ASSERT_EQ(SendAs("Ari", req, &res), SUCCESS);
    EXPECT_EQ(res.Inventory->m_InventoryItemDict[Carrot].ItemStackCount, carrots + 2);
    // The request still has the two valid carrots. One unknown id must refuse all of it, so the
    // stored count stays at + 2 and doesn't reach + 4.
    req.AddItemDict[-1] = 1;
    EXPECT_EQ(SendAs("Ari", req), INVALID_ITEM);
    EXPECT_EQ(GetItemCount(Load("Ari"), Carrot), carrots + 2);
}

TEST_F(LocalAnswersTest, TheOptionsAreKept) {
    REQ_GAMEOPTION req;
    req.Sound_FX_ON = req.Title_Show = true;
    RES_GAMEOPTION res;
    ASSERT_EQ(SendAs("Ari", req, &res), SUCCESS);
    EXPECT_TRUE(res.Sound_FX_ON && res.Title_Show);
    const VtDBGameOption kept = *Load("Ari").GameOption;
    EXPECT_TRUE(kept.Sound_FX_ON && kept.Title_Show);
    // The options that the request left off must be stored as off, not at some default of a new
    // player.
    EXPECT_FALSE(kept.Sound_BGM_ON || kept.Push_Alarm_ON || kept.Push_Night_ON);
}

TEST_F(LocalAnswersTest, AWithdrawnRequestGivesItsRewardBack) {
    REQ_REQUEST_SIGNUP wish;
    wish.ItemId = Carrot;
    wish.ItemCount = 3;
    wish.RewardValue = 3;
    // Three gold for three carrots is too little. The refusal must come before anything is
    // charged, as the balance is only read after it.
    EXPECT_EQ(SendAs("Ari", wish), SOCIAL_INVALID_REQUEST_ITEM_PRICE);
    wish.RewardValue = 300;
    const int64_t gold = GoldOf("Ari");
    RES_REQUEST_SIGNUP signedUp;
    ASSERT_EQ(SendAs("Ari", wish, &signedUp), SUCCESS);
    EXPECT_EQ(GoldOf("Ari"), gold - signedUp.PriceValue);
    // The price is the reward of 300 plus something on top. Only the 300 come back on withdrawal.
    EXPECT_GT(signedUp.PriceValue, 300);
    // The first wish is still on the board and takes the only place for a request of one's own.
    EXPECT_EQ(SendAs("Ari", wish), SOCIAL_OVER_MAX_SLOT_SIZE);
    REQ_REQUEST_GIVEUP withdrawal;
    withdrawal.RequestType = eRequestType::Me;
    withdrawal.RequestUniqueKey = signedUp.AddRequestItem->UniqueKey;
    RES_REQUEST_GIVEUP gone;
    // The second withdrawal is answered with SUCCESS and IsAlreadyDone. The balance is the same in
    // both passes, so the reward is returned once.
    for (const bool isSecond : {false, true}) {
        ASSERT_EQ(SendAs("Ari", withdrawal, &gone), SUCCESS);
        EXPECT_EQ(gone.IsAlreadyDone, isSecond);
        EXPECT_EQ(GoldOf("Ari"), gold - signedUp.PriceValue + 300);
    }
}

TEST_F(LocalAnswersTest, ADeclinedVillagerAsksForSomethingElseLater) {
    RES_REQUEST_LIST board;
    ASSERT_EQ(SendAs("Ari", REQ_REQUEST_LIST(), &board), SUCCESS);
    // Kept apart from board, which the later replies overwrite, as its size is compared again at
    // the end.
    const auto villagers = board.dbRequest->RequestItems[eRequestType::Npc];
    REQ_REQUEST_GIVEUP refusal;
    refusal.RequestType = eRequestType::Npc;
    refusal.RequestUniqueKey = (*villagers.begin()).first;
    RES_REQUEST_GIVEUP declined;
    ASSERT_EQ(SendAs("Ari", refusal, &declined), SUCCESS);
    ASSERT_TRUE(declined.AddRequestItem);
    // The declined request is replaced at once by one that waits. It holds the place, so the
    // number of requests on the board stays the same.
    EXPECT_EQ(declined.AddRequestItem->RequestState, eOtherRequestState::Wait);
    ASSERT_EQ(SendAs("Ari", REQ_REQUEST_LIST(), &board), SUCCESS);
    EXPECT_TRUE(board.dbRequest->EndNpcRequestIds.empty()) << "only what was fulfilled is over for today";
    EXPECT_EQ(board.dbRequest->RequestItems[eRequestType::Npc].size(), villagers.size());
    REQ_REQUEST_PASS_WAIT_TIME hurry;
    hurry.RequestType = eRequestType::Npc;
    hurry.RequestUniqueKey = declined.AddRequestItem->UniqueKey;
    RES_REQUEST_PASS_WAIT_TIME first, second;
    EXPECT_EQ(SendAs("Ari", hurry, &first), SUCCESS);
    // Sends the same request again, as a client might after a lost reply. It must report the same
    // outcome and take no more cash.
    EXPECT_EQ(SendAs("Ari", hurry, &second), SUCCESS);
    ASSERT_TRUE(second.IsPassRequest && second.AddRequestItem);
    EXPECT_EQ(second.AddRequestItem->RequestState, eOtherRequestState::Normal);
    EXPECT_EQ(second.Profile->Cash_Free, first.Profile->Cash_Free) << "the wait was over already";

    // The player accepts a request that is still on the screen, but no longer on the server's board.
    REQ_REQUEST_ACCEPT late;
    late.RequestType = eRequestType::Npc;
    late.RequestUniqueKey = 1;
    RES_REQUEST_ACCEPT gone;
    ASSERT_EQ(SendAs("Ari", late, &gone), SUCCESS);
    // Accepting a request that has gone is no error for the client. It is told that the matter is
    // done, and the board keeps its size.
    EXPECT_TRUE(gone.IsAlreadyDone);
    ASSERT_EQ(SendAs("Ari", REQ_REQUEST_LIST(), &board), SUCCESS);
    EXPECT_EQ(board.dbRequest->RequestItems[eRequestType::Npc].size(), villagers.size());
}

// Ari declines Bora's request for now, and then Bora withdraws it. Ari's board shows Cy's request instead.
TEST_F(LocalAnswersTest, AnotherFriendsRequestTakesTheFreePlace) {
    Register("Cy");
    Prepare([&] { ari.Friend->FriendIDList = {"Bora", "Cy"}; });
    REQ_REQUEST_SIGNUP wish;
    wish.ItemId = Carrot;
    wish.ItemCount = 3;
    wish.RewardValue = 300;
    RES_REQUEST_SIGNUP boras, cys;
    // Bora signs up before Ari's board is read, and Cy only later. This makes sure that Bora's
    // request has the place that becomes free.
    ASSERT_EQ(SendAs("Bora", wish, &boras), SUCCESS);
    RES_REQUEST_LIST board;
    ASSERT_EQ(SendAs("Ari", REQ_REQUEST_LIST(), &board), SUCCESS);
    REQ_REQUEST_GIVEUP giveUp;
    giveUp.RequestType = eRequestType::Friend;
    giveUp.RequestUniqueKey = boras.AddRequestItem->UniqueKey;
    ASSERT_EQ(SendAs("Ari", giveUp), SUCCESS);
    REQ_REQUEST_ACCEPT early;
    early.RequestType = giveUp.RequestType;
    early.RequestUniqueKey = giveUp.RequestUniqueKey;
    // Ari now has what the request asks for, so the refusal can only come from the request having
    // been put off.
    Prepare([&] { AddItemToInventory(ari, Carrot, 3); });
    EXPECT_EQ(SendAs("Ari", early), INVALID_PARAM) << "it is still put off";

    ASSERT_EQ(SendAs("Cy", wish, &cys), SUCCESS);
    // The same message has another meaning now: with the type Me and sent by its owner, it
    // withdraws the request instead of putting it off.
    giveUp.RequestType = eRequestType::Me;
    ASSERT_EQ(SendAs("Bora", giveUp), SUCCESS);
    REQ_REQUEST_PASS_WAIT_TIME hurry;
    hurry.RequestType = eRequestType::Friend;
    // Asks for the old key, which no longer belongs to a request on offer. The answer must be the
    // request of another friend and not an error.
    hurry.RequestUniqueKey = giveUp.RequestUniqueKey;
    RES_REQUEST_PASS_WAIT_TIME next;
    ASSERT_EQ(SendAs("Ari", hurry, &next), SUCCESS);
    ASSERT_TRUE(next.IsPassRequest && next.AddRequestItem);
    EXPECT_EQ(next.AddRequestItem->UniqueKey, cys.AddRequestItem->UniqueKey);
}

TEST_F(LocalAnswersTest, AZoneIsPaidForOnce) {
    REQ_OPEN_ZONE opening;
    opening.Field_UniqueKey = ari.Home->FieldDic.begin()->first;
    opening.Zone_ID = 3;
    opening.PayPriceType = Ref_PriceType::GOLD;
    RES_OPEN_ZONE res;
    ASSERT_EQ(SendAs("Ari", opening, &res), SUCCESS);
    // The conditions are reported in Result while the command itself succeeds. The same holds for
    // a zone that is already open.
    EXPECT_EQ(res.Result, RES_OPEN_ZONE_eResult::OpenConditionNotComplete);
    Prepare([&] {
        SetUserLevelWithExp(ari, 10);
        AddGold(*ari.Profile, 1'000'000);
        // Reads the required items from the zone's own data, so the test keeps working when that
        // list changes.
        for (const int32_t itemId : DBC_ZoneList::GetData(3, true)->ReqItemIdArray)
            AddItemToInventory(ari, itemId, 99, true);
    });
    const int64_t gold = GoldOf("Ari");
    ASSERT_EQ(SendAs("Ari", opening, &res), SUCCESS);
    ASSERT_EQ(res.Result, RES_OPEN_ZONE_eResult::Success);
    const int64_t after = GoldOf("Ari");
    EXPECT_LT(after, gold);
    ASSERT_EQ(SendAs("Ari", opening, &res), SUCCESS);
    EXPECT_EQ(res.Result, RES_OPEN_ZONE_eResult::Already_Zone_Opened);
    EXPECT_EQ(GoldOf("Ari"), after);
}

TEST_F(LocalAnswersTest, AVisitShowsTheHostsHome) {
    REQ_VISIT_USER visit;
    visit.VisitUserID = "Bora";
    RES_VISIT_USER res;
    ASSERT_EQ(SendAs("Ari", visit, &res), SUCCESS);
    EXPECT_EQ(res.Profile->UserID, "Bora");
    EXPECT_FALSE(res.Home->FieldDic.empty());
    // The visit is also written into the record of the host, although the request came from the
    // guest.
    EXPECT_TRUE(Load("Bora").Friend->VisitFriendIDList.Contains("Ari"));
    Skip(48 * 3600);  // now the visit was two days ago
    RES_PROFILE_UPDATE mine;
    ASSERT_EQ(SendAs("Bora", REQ_PROFILE_UPDATE(), &mine), SUCCESS);
    EXPECT_EQ(mine.dbProfile->TodayVisited, 0);
    // The visits are counted by day: two days later both the number and the list are empty, and a
    // new visit gives 1 and not 2.
    EXPECT_TRUE(mine.VisitFriendInfo.empty());
    ASSERT_EQ(SendAs("Ari", visit, &res), SUCCESS);
    EXPECT_EQ(res.VisitFriendInfo->TodayVisited, 1);
    visit.VisitUserID = "Nobody";
    EXPECT_EQ(SendAs("Ari", visit), LEAVED_PLAYER);
}

TEST_F(LocalAnswersTest, AGuestEatsOnceAndTheHostClearsThePlate) {
    VtDBUser bora = Load("Bora");
    ServeBread(bora);
    // ServeBread has changed only this copy. Without the save, the guest would find no dish.
    VtNetFunction::SaveUserInfo(bora, false);

    REQ_EATFOOD meal;
    meal.OwnerId = "Bora";
    meal.FieldObject_UniqueKey = DishKey;
    RES_EATFOOD eaten;
    ASSERT_EQ(SendAs("Ari", meal, &eaten), SUCCESS);
    EXPECT_EQ(eaten.Result, RES_EATFOOD_eResult::Success);
    // Remembered from the first meal. The stored count must still be the same after the second
    // try, which shows that the refusal took no portion.
    const int32_t left = eaten.RemainCount;
    ASSERT_EQ(SendAs("Ari", meal, &eaten), SUCCESS);
    EXPECT_EQ(eaten.Result, RES_EATFOOD_eResult::AlreadyEatFood);
    bora = Load("Bora");
    // Refers into bora, so bora must not be loaded again while home is in use.
    const VtDBField& home = bora.Home->FieldDic.begin()->second;
    EXPECT_EQ(home.FieldObjectDic.Find(DishKey)->RemainCount, left);
    REQ_FIELD_EDIT edit;
    edit.FieldUniqueKey = home.Field_UniqueKey;
    VtPacketFieldObjectToInven& dish = edit.FieldObjectToInvens.emplace_back();
    dish.FieldObject_UniqueKey = DishKey;
    dish.Item_ID = Bread;
    EXPECT_EQ(SendAs("Bora", edit), INVALID_PARAM) << "the bag takes only whole dishes";

    REQ_PUTAWAYPLATE plate;
    plate.FieldObject_UniqueKey = DishKey;
    RES_PUTAWAYPLATE cleared;
    ASSERT_EQ(SendAs("Bora", plate, &cleared), SUCCESS);
    EXPECT_EQ(cleared.Result, RES_PUTAWAYPLATE_eResult::Success);
    // Here bora is the copy from before the plate was cleared, so it gives the old number of
    // hearts to compare with.
    EXPECT_GT(Load("Bora").Profile->Heart, bora.Profile->Heart);
    ASSERT_EQ(SendAs("Bora", plate, &cleared), SUCCESS);
    // The dish went with the plate, so its key is unknown the second time and can't bring hearts
    // again.
    EXPECT_EQ(cleared.Result, RES_PUTAWAYPLATE_eResult::WrongFieldObjectUniqueKey);
}

TEST_F(LocalAnswersTest, FurnitureIsBoughtAndPlacedInOneRequest) {
    constexpr int32_t Fence = 4101;
    REQ_CONTINUORUS_GOODS_BUY order;
    ContinuousBuyGoods& copy = order.continuousBuyGoodsList.emplace_back();
    copy.itemId = Fence;
    copy.itemValue = 1;
    copy.zoneSeq = ari.Home->FieldDic.begin()->second.ZoneDic.begin()->first;
    copy.posX = copy.posY = 20;
    // Adding an element may move the others, so copy shouldn't be used after this line. The second
    // piece is reached by its index below.
    order.continuousBuyGoodsList.push_back(copy);
    const int64_t gold = GoldOf("Ari");
    const int32_t price = DBC_ItemData::GetData(Fence, true)->BuyPriceValue;
    RES_CONTINUORUS_GOODS_BUY res;
    ASSERT_EQ(SendAs("Ari", order, &res), SUCCESS);
    EXPECT_EQ(res.FieldModifiedInfo->UpdateFieldObjectDic.size(), 2u);
    EXPECT_EQ(GoldOf("Ari"), gold - 2 * price);
    // The first piece is still a valid fence. The order must be refused as a whole, so the balance
    // stays where the first order left it.
    order.continuousBuyGoodsList[1].itemId = Carrot;
    EXPECT_NE(SendAs("Ari", order), SUCCESS) << "all must be of one item";
    EXPECT_EQ(GoldOf("Ari"), gold - 2 * price);
}

TEST_F(LocalAnswersTest, AnEggBringsAPetWhileTheHouseHasRoom) {
    REQ_GOODS_BUY egg;
    egg.ShopGoodsId = 1146;
    Prepare([&] {
        ari.Profile->Heart = 1'000;
        SetUserLevelWithExp(ari, 30);
    });
    RES_GOODS_BUY res;
    ASSERT_EQ(SendAs("Ari", egg, &res), SUCCESS);
    ASSERT_EQ(res.InventoryModifiedInfo->AddPetList.size(), 1u);
    EXPECT_TRUE(Load("Ari").PetHouse->PetDic.Contains(res.InventoryModifiedInfo->AddPetList[0].PetUid));
    EXPECT_EQ(SendAs("Ari", egg), SUCCESS);
    EXPECT_EQ(SendAs("Ari", egg), SUCCESS);
    // Three eggs fill the house. The fourth is refused for want of room, so the hearts and the
    // level set above must be enough for all four tries.
    EXPECT_EQ(SendAs("Ari", egg), NOT_ENOUGH_USER_PET_SLOT);
}

TEST_F(LocalAnswersTest, ASetIsSoldWholeAndByThePiece) {
    Prepare([&] {
        ari.Profile->Gold = 1'000'000;
        ari.Profile->Cash_Free = 100'000;
        SetUserLevelWithExp(ari, 30);
    });
    Res_GetSetGoods offers;
    ASSERT_EQ(SendAs("Ari", Req_GetSetGoods(), &offers), SUCCESS);
    ASSERT_FALSE(offers.shopSetInfos.empty());
    REQ_SETGOODS_BUY whole;
    // Takes the first set on offer and not a fixed one, because the choice is made by the server.
    whole.ShopSetId = offers.shopSetInfos[0].shopSetId;
    RES_SETGOODS_BUY sold;
    ASSERT_EQ(SendAs("Ari", whole, &sold), SUCCESS);
    EXPECT_EQ(sold.ItemName, offers.shopSetInfos[0].name_Kor);
    // Finds the first piece whose shopSetId is that of the chosen set. The check below must come
    // before piece is read, since an end iterator points to nothing.
    const auto piece = std::ranges::find(offers.shopSetItems, whole.ShopSetId, &UserShopSetItem::shopSetId);
    ASSERT_NE(piece, offers.shopSetItems.end());
    EXPECT_EQ(GetItemCount(Load("Ari"), piece->itemId), piece->itemValue);

    REQ_GOODS_BUY alone;
    // Buys by item id, without a ShopGoodsId. The amount has to match the one on offer: 1000 of
    // the same item is refused as unknown.
    alone.ItemId = piece->itemId;
    alone.ItemValue = piece->itemValue;
    ASSERT_EQ(SendAs("Ari", alone), SUCCESS);
    EXPECT_EQ(GetItemCount(Load("Ari"), piece->itemId), 2 * piece->itemValue);
    alone.ItemValue = 1000;
    EXPECT_EQ(SendAs("Ari", alone), UNKNOWN_ITEM);
    whole.ShopSetId = -1;
    EXPECT_EQ(SendAs("Ari", whole), UNKNOWN_ITEM);
}

TEST_F(LocalAnswersTest, ANameBelongsToOnePlayer) {
    REQ_CHANGE_NICKNAME req;
    req.m_NickName = "Haru";
    EXPECT_EQ(SendAs("Bora", req), NOT_ENOUGH_PRICE);
    // Both players get the cash. Otherwise Ari could be refused for the price, and the test would
    // say nothing about the name.
    for (const char* id : {"Ari", "Bora"}) {
        VtDBUser user = Load(id);
        user.Profile->Cash_Free = 10'000;
        VtNetFunction::SaveUserInfo(user, false);
    }
    RES_CHANGE_NICKNAME res;
    ASSERT_EQ(SendAs("Bora", req, &res), SUCCESS);
    EXPECT_EQ(res.m_DbProfile->NickName, "Haru");
    EXPECT_LT(res.m_DbProfile->Cash_Free, 10'000);
    EXPECT_EQ(SendAs("Ari", req), DUP_USER_NICKNAME);
    EXPECT_EQ(Load("Ari").Profile->Cash_Free, 10'000);
}

TEST_F(LocalAnswersTest, ANewBodyWearsNothing) {
    constexpr int32_t Boy = 200;
    // Makes sure that Ari wears something at first. Without this, the empty outfit at the end
    // would prove nothing.
    ASSERT_FALSE(ari.Char->EquipItemDic.empty());
    Prepare([&] { ari.Profile->Cash_Free = 10'000; });
    Req_CharPartChange req;
    req.charPartChangeInfos.Set(Type_CharPartType::BODYTYPE, Boy);
    Res_CharPartChange res;
    ASSERT_EQ(SendAs("Ari", req, &res), SUCCESS);
    ari = Load("Ari");
    EXPECT_EQ(ari.Char->Char_ID, Boy);
    EXPECT_TRUE(ari.Char->EquipItemDic.empty());
    EXPECT_EQ(ari.Profile->Cash_Free, 10'000 - res.priceValue);
    // 200 is valid as a body but not as a hair skin, so the server must check the kind of a part
    // and not just whether its id exists.
    req.charPartChangeInfos.Set(Type_CharPartType::HAIRSKIN, Boy);
    EXPECT_EQ(SendAs("Ari", req), INVALID_PARAM) << "a part of another kind";
}

TEST_F(LocalAnswersTest, AccessoriesStayInTheirPlaces) {
    std::vector<int64_t> keys;
    Prepare([&] {
        for (const int32_t id : {7101, 7103, 7108}) {
            const VtDBUniqItem accessory = MakeUniqItem(id);
            // The keys are kept in the order of the ids, so keys[0] belongs to 7101, keys[1] to
            // 7103 and keys[2] to 7108.
            keys.push_back(accessory.Item_UniqueKey);
            AddUniqItem(*ari.Inventory, accessory);
        }
    });
    // The list is the whole outfit, and what isn't in it is taken off. Without places, the server
    // chooses the slots.
    const auto wear = [](const List<int64_t>& outfit, const List<VtDBChar_eEquip>& places = {}) {
        Req_CharEquipChange req;
        req.charEquipChangeList = outfit;
        req.places = places;
        EXPECT_EQ(SendAs("Ari", req), SUCCESS);
    };
    wear({keys[0], keys[1]});
    wear({keys[1]});
    // keys[0] had slot 1 and was taken off, while keys[1] stayed in slot 2. The new keys[2]
    // therefore gets the free slot 1, although it is second in the list.
    wear({keys[1], keys[2]});
    ari = Load("Ari");
    ASSERT_EQ(ari.Char->EquipItemDic.size(), 2u);
    EXPECT_EQ(ari.Char->EquipItemDic[VtDBChar_eEquip::Accessory1].Item_UniqueKey, keys[2]);
    EXPECT_EQ(ari.Char->EquipItemDic[VtDBChar_eEquip::Accessory2].Item_UniqueKey, keys[1]);

    // Each place belongs to the accessory with the same index. keys[1] gets slot 3 as asked, and
    // keys[0], whose place can't be used, goes to the first free slot.
    wear({keys[1], keys[0]}, {VtDBChar_eEquip::Accessory3, VtDBChar_eEquip::Hair});  // Hair isn't an accessory slot
    ari = Load("Ari");
    EXPECT_EQ(ari.Char->EquipItemDic[VtDBChar_eEquip::Accessory3].Item_UniqueKey, keys[1]);
    EXPECT_EQ(ari.Char->EquipItemDic[VtDBChar_eEquip::Accessory1].Item_UniqueKey, keys[0]);

    // After a switch to another avatar and back, the accessories are in their old slots.
    Prepare([&] { ari.AvatarStorage->AvatarDic[2].AvatarId = 2; });
    // Goes to avatar 2, which wears nothing, and back to avatar 1, which must have its two
    // accessories again.
    for (const int32_t avatarId : {2, 1}) {
        REQ_CHAR_CHANGE other;
        other.avatarId = avatarId;
        EXPECT_EQ(SendAs("Ari", other), SUCCESS);
        ari = Load("Ari");
        EXPECT_EQ(ari.Char->EquipItemDic.size(), avatarId == 1 ? 2u : 0u);
    }
    EXPECT_EQ(ari.Char->EquipItemDic[VtDBChar_eEquip::Accessory3].Item_UniqueKey, keys[1]);
    CDInventoryUniqItem shown;
    // The bag learns the slot from the item in the inventory and not from the outfit, so the
    // stored item must have the right slot too.
    shown.SetByDB(*ari.Inventory->m_InventoryBuffItemDict.Find(keys[1]));
    EXPECT_EQ(shown.AccessorySlot, Type_AccessorySlot::ACC_SLOT_3);
}

TEST_F(LocalAnswersTest, AShipBringsWhatItHasFoundAndIsPaidOnce) {
    constexpr int32_t Sailor = 2, Hat = 7112;
    Prepare([&] {
        ari.Profile->Cash_Free = 100;
        // Copies the first avatar so that the sailor has a complete record, and then gives it its
        // own id and key.
        VtDBAvatar sailor = ari.AvatarStorage->AvatarDic.begin()->second;
        sailor.AvatarId = Sailor;
        ari.AvatarStorage->AvatarDic.Set(Sailor, sailor);
        VtDBUniqItem hat = MakeUniqItem(Hat);
        hat.AvatarId = Sailor;
        AddUniqItem(*ari.Inventory, hat);
    });
    REQ_GO_VOY_EXPEDITION start;
    start.members = {Sailor};
    start.leader = 1;
    // Avatar 1 exists but isn't among the members, which are only the sailor.
    EXPECT_EQ(SendAs("Ari", start), INVALID_PARAM) << "the captain is one of the crew";
    start.leader = Sailor;
    RES_GO_VOY_EXPEDITION sent;
    ASSERT_EQ(SendAs("Ari", start, &sent), SUCCESS);
    EXPECT_EQ(SendAs("Ari", start), HAB_ALREADY_ON_EXPLORING);

    REQ_COMPLETE_VOY_EXPEDITION end;
    EXPECT_EQ(SendAs("Ari", end), HAB_NOT_YET_COMPLETE_EXPEDITION);
    Skip(3 * 3600);
    RES_COMPLETE_VOY_EXPEDITION back;
    ASSERT_EQ(SendAs("Ari", end, &back), SUCCESS);
    EXPECT_FALSE(back.forced);
    // This is the first voyage of the season, so the total equals the points that were promised at
    // the start.
    EXPECT_EQ(back.userVoySeasonRecord->epoint, sent.expedition->expectEPoint);
    EXPECT_EQ(SendAs("Ari", end), HAB_NOT_ON_EXPLORING);

    REQ_GET_VOY_EPOINTRANK ranking;
    RES_GET_VOY_EPOINTRANK place;
    ASSERT_EQ(SendAs("Ari", ranking, &place), SUCCESS);
    EXPECT_EQ(place.myRank, 1);
    const auto sailedToday = [] { return Load("Ari").VoySeasonRecord->todayECount; };
    ASSERT_EQ(SendAs("Ari", start), SUCCESS);
    // The second start on the same day. The three hours skipped above must not cross midnight on
    // the test clock, or this would be 1.
    EXPECT_EQ(sailedToday(), 2);
    Skip(Day);
    // No request is sent between the skip and this check, so loading the record is what resets the
    // count of the day.
    EXPECT_EQ(sailedToday(), 0);
    // Leads into the next season while the ship is still away. Its points must not be added to the
    // new season, so the record shows 0.
    Skip(28 * Day);
    ASSERT_EQ(SendAs("Ari", end, &back), SUCCESS);
    EXPECT_EQ(back.userVoySeasonRecord->epoint, 0) << "it sailed in the season before";
}

TEST_F(LocalAnswersTest, AVillagerComesToEatAndBringsSomething) {
    constexpr int32_t Guest = 3;
    Prepare([&] {
        ari.LevelInfo->UserLevel = 30;
        AddGFExp(*ari.GFInfo, Guest, 100'000);
        // Called inside Prepare, which saves the record afterwards, so the dish needs no save of
        // its own here.
        ServeBread(ari);
    });
    REQ_INVITENPCFOOD req;
    req.m_npcID = Guest;
    req.m_fieldObject_UniqueKey = DishKey;
    RES_INVITENPCFOOD res;
    ASSERT_EQ(SendAs("Ari", req, &res), SUCCESS);
    // The gift is either a new item or more of a stack the player already has. One of the two
    // lists must show it.
    EXPECT_FALSE(res.m_modifiedInfo->AddItemList.empty() && res.m_modifiedInfo->UpdateStackList.empty());
    // Kept in a variable because dish points into it. A pointer into a temporary record would be
    // left without its object.
    const VtDBUser host = Load("Ari");
    const VtDBFieldObject* dish = host.Home->FieldDic.begin()->second.FieldObjectDic.Find(DishKey);
    ASSERT_EQ(dish->EaterList.size(), 1u);
    // A villager is listed under an id made of a prefix and the number with three digits: 3
    // becomes npc.003.
    EXPECT_EQ(dish->EaterList[0].UserID, "npc.003") << "the list of those who ate shows her";
    EXPECT_EQ(SendAs("Ari", req), NOT_YET_INVITE_NPC_FOOD_COOL_TIME);
}
