// Tests the local server's functions for friends, the request board, quests, pets, perfumes and cheats.
#include <filesystem>
#include <fstream>

#include "game/ChangedRow.h"
#include "game/devtools/localdb/LocalAchievements.h"
#include "game/devtools/localdb/LocalBoard.h"
#include "game/devtools/localdb/LocalFriends.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalPerfumes.h"
#include "game/devtools/localdb/LocalPets.h"
#include "game/devtools/localdb/LocalQuests.h"
#include "game/devtools/localdb/LocalTimeline.h"
#include "game/devtools/localdb/LocalTrade.h"
#include "game/devtools/LocalPlayers.h"
#include "game/devtools/localserver/DataClassExport.h"
#include "game/devtools/localserver/LocalCheats.h"
#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LevelTable.h"
#include "generated/data/DBC_NPCAIDataGroup.h"
#include "generated/data/DBC_PetFoodType.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/eMarketItemState.h"
#include "generated/enums/eRequestType.h"
#include "generated/enums/eShopNpcItemState.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/localaccount.h"
#include "generated/net/timeline.h"

using namespace LocalDB;
using Edit = REQ_PROFILE_EDIT_FRIEND_eEditState;

// Runs the local server's functions directly on ari, one player's record held in memory, and
// checks both the returned result and the fields that changed. The other player, Bora, is read
// back with Load, so those checks show what was saved. The reverse holds too: a record changed in
// memory goes through SaveUserInfo before functions working for another player are expected to
// find the change. Tests that depend on time call Skip with a number of seconds and then an update
// function, which works out what has happened meanwhile. Cheat commands are tested themselves and
// also supply items to other tests.
class LocalSocietyTest : public LocalPlayers {
protected:
    // Item ids as the data tables use them. The underlying type lets them be passed straight to
    // functions that take an int32_t id.
    enum : int32_t { Carrot = 1001, Apple = 1011, Wood = 1031, Hat = 7106, Treat = 6051, SweetPerfume = 6011 };

    // The edits are a plain integer because one request may combine several Edit flags with |. The
    // response is dropped, and only success or failure is returned.
    bool Change(const Text& friendId, int32_t edits) {
        RES_PROFILE_EDIT_FRIEND response;
        return EditFriend(ari, friendId, Edit(edits), response);
    }
    // Assigning {} inside the call empties the last reply before the command runs, so a test can't
    // mistake an earlier command's result for this one's.
    void Cheat(std::string_view command) { VtNetFunction::CheatCommand(ari, command, true, cheated = {}); }

    RES_CHEAT_COMMAND cheated;
};

TEST_F(LocalSocietyTest, AFollowOrABlockChangesBothPlayersOrNeither) {
    // Two edits in one request must both take effect, and the follow is counted on both sides:
    // Following for Ari, Followers for Bora.
    ASSERT_TRUE(Change("Bora", int32_t(Edit::AddFriend) | int32_t(Edit::AddFavorite)));
    EXPECT_EQ(ari.Profile->Following, 1);
    EXPECT_EQ(Load("Bora").Profile->Followers, 1);
    EXPECT_FALSE(Change("Bora", int32_t(Edit::AddFriend)));
    // Removing the friend would be possible by itself, but the second half is refused. The counts
    // below must still be 1, which shows that the first half wasn't applied alone.
    EXPECT_FALSE(Change("Bora", int32_t(Edit::RemoveFriend) | int32_t(Edit::AddFavorite)));  // already in favourites
    EXPECT_EQ(ari.Profile->Following, 1);
    EXPECT_EQ(Load("Bora").Profile->Followers, 1);
    EXPECT_FALSE(Change("Nobody", int32_t(Edit::AddFriend)));
    EXPECT_FALSE(Change("Ari", int32_t(Edit::AddFriend)));

    // A block also ends the follow, so both counts fall from 1 to 0. A blocked player no longer
    // turns up in the search either.
    ASSERT_TRUE(Change("Bora", int32_t(Edit::AddBlock)));
    EXPECT_EQ(ari.Profile->Following, 0);
    EXPECT_EQ(Load("Bora").Profile->Followers, 0);
    EXPECT_TRUE(GetSearchFriendProfiles(ari, "Bo").empty());
    ASSERT_TRUE(Change("Bora", int32_t(Edit::RemoveBlock) | int32_t(Edit::AddFriend)));

    // An id without a player goes to the front of the list. GetFriendProfiles has to skip it and
    // still return Bora, who comes after it.
    ari.Friend->FriendIDList.insert(ari.Friend->FriendIDList.begin(), "Gone");
    const List<VtFriendInfo> friends = GetFriendProfiles(ari, false);
    ASSERT_EQ(friends.size(), 1u);
    // Ari follows Bora, but Bora has never followed Ari.
    EXPECT_EQ(friends[0].FollowState, VtFriendInfo_eFollowState::Only_User_Follow);
    EXPECT_EQ(friends[0].RemainHeartCount, 3);
}

TEST_F(LocalSocietyTest, OnlyAPlayerWithTheItemsFulfilsAFriendsRequest) {
    VtDBUser bora = Load("Bora");
    const int64_t key = AddRequest(bora, Carrot, 3, 90, 5)->UniqueKey;
    // Ari's request list is filled from saved data, so Bora's new request has to be saved before
    // CheckRequestItems runs.
    VtNetFunction::SaveUserInfo(bora, false);
    ASSERT_TRUE(Change("Bora", int32_t(Edit::AddFriend)));
    CheckRequestItems(ari, false);
    ASSERT_TRUE(FindRequest(*ari.Request, eRequestType::Friend, key));

    RES_REQUEST_ACCEPT reply;
    const int64_t gold = ari.Profile->Gold;
    // Ari has no carrots yet. The second try shows that a refusal leaves the request as it was,
    // and the empty post box shows that nothing was delivered.
    for (int tries = 0; tries < 2; ++tries) EXPECT_FALSE(RequestAccept(ari, eRequestType::Friend, key, "", reply));
    EXPECT_TRUE(Load("Bora").PostBox->PostDict.empty());
    // One carrot more than needed: 4 - 3 leaves 1, so the check below notices if the whole stack
    // is taken.
    AddItemToInventory(ari, Carrot, 4);
    EXPECT_TRUE(RequestAccept(ari, eRequestType::Friend, key, "", reply));
    EXPECT_EQ(GetItemCount(ari, Carrot), 1);
    EXPECT_EQ(ari.Profile->Gold, gold + 90);
    // Bora's record is loaded again because the variable bora still holds the state from before
    // the delivery. The post carries the 3 carrots, and the request itself is gone.
    const VtDBUser paid = Load("Bora");
    ASSERT_EQ(paid.PostBox->PostDict.size(), 1u);
    EXPECT_EQ((*paid.PostBox->PostDict.begin()).second.Post_SubValue, 3);
    EXPECT_EQ(FindMyRequestItem(*paid.Request), nullptr);
    // A request can be fulfilled once. IsAlreadyDone lets the caller tell this refusal from one
    // for missing items.
    EXPECT_FALSE(RequestAccept(ari, eRequestType::Friend, key, "Bora", reply));
    EXPECT_TRUE(reply.IsAlreadyDone);
}

TEST_F(LocalSocietyTest, OwnRequestsOutliveTheDay) {
    const int64_t key = AddRequest(ari, Carrot, 3, 90, 5)->UniqueKey;
    const size_t villagers = ari.Request->RequestItems[eRequestType::Npc].size();
    EXPECT_GT(villagers, 0u);
    // The return value tells whether the list changed. The villagers' requests are there already,
    // so a second check on the same day has nothing to do.
    EXPECT_FALSE(CheckRequestItems(ari, true));
    ari.Request->RequestItems.Remove(eRequestType::Npc);  // as if the villagers hadn't asked for anything yet
    EXPECT_TRUE(CheckRequestItems(ari, true));
    EXPECT_EQ(ari.Request->RequestItems[eRequestType::Npc].size(), villagers);
    // After two days the villagers' requests are renewed in the same number, while the player's
    // own request keeps its key and stays.
    Skip(48 * 3600);
    EXPECT_TRUE(CheckRequestItems(ari, true));
    EXPECT_TRUE(FindRequest(*ari.Request, eRequestType::Me, key));
    EXPECT_EQ(ari.Request->RequestItems[eRequestType::Npc].size(), villagers);

    // This is a copy, since its ids are still needed after the villagers' list has been cleared
    // below.
    const VtDBRequestItem wish = (*ari.Request->RequestItems[eRequestType::Npc].begin()).second;
    // It isn't fixed which item the first villager wants, so the two cheats stock up on whole
    // kinds of items instead of a single one.
    Cheat("mitem.50");  // materials
    Cheat("eitem.50");  // food
    RES_REQUEST_ACCEPT reply;
    EXPECT_TRUE(RequestAccept(ari, eRequestType::Npc, wish.UniqueKey, "", reply));
    EXPECT_EQ(reply.Remove_RequestDataId, wish.RequestDataId);
    EXPECT_TRUE(ari.Request->EndNpcRequestIds.Contains(wish.RequestDataId));

    // An empty list forces a new choice, which must leave out the request just fulfilled. The
    // return value is checked first because the loop would pass without comparing anything if the
    // list stayed empty.
    ari.Request->RequestItems[eRequestType::Npc].clear();
    EXPECT_TRUE(CheckRequestItems(ari, true)) << "other villagers have requests by now";
    for (const auto& [requestKey, next] : ari.Request->RequestItems[eRequestType::Npc])
        EXPECT_NE(next.RequestDataId, wish.RequestDataId);
}

TEST_F(LocalSocietyTest, QuestsFollowWhatThePlayerDoesAndHas) {
    QuestChanges changed;
    FindEnableQuest(ari, &changed);
    ASSERT_TRUE(changed.Contains(1001));  // the quest to harvest three apples
    // Quest 1002 follows 1001 and must stay closed until that one is completed.
    EXPECT_FALSE(changed.Contains(1002));
    changed.clear();
    // The step type fits the quest but the item doesn't, so three pieces of wood must not count as
    // apples.
    CheckQuest(ari, changed, {{Ref_StepType::GET_ITEM_FROM_FARMING}}, Wood, 3);
    EXPECT_TRUE(changed.empty());
    CheckQuest(ari, changed, {{Ref_StepType::GET_ITEM_FROM_FARMING}}, Apple, 3);
    EXPECT_TRUE(changed[1001].IsEnableComplete);
    EXPECT_TRUE(QuestComplete(ari, 1001));
    // A completed quest can't be completed again, so its reward can't be collected twice.
    EXPECT_FALSE(QuestComplete(ari, 1001));
    FindEnableQuest(ari);
    EXPECT_TRUE(ari.Quest->QuestInfoProgressDict.Contains(1002));

    ASSERT_TRUE(QuestAdd(ari, 1014));  // the quest asks for three tomatoes
    AddItemToInventory(ari, 1003, 2);
    // No step is passed here. The progress comes from what the player owns, which is why it reads
    // 2 after two tomatoes were added.
    CheckQuest(ari, changed, {});
    EXPECT_EQ(changed[1014].StepInfoDict[101401].ProgressValue, 2);
    EXPECT_FALSE(QuestComplete(ari, 1014));
    // Now 2 + 3 = 5 tomatoes are there. Completing the quest takes the 3 it asks for and leaves 2.
    AddItemToInventory(ari, 1003, 3);
    EXPECT_TRUE(QuestComplete(ari, 1014));
    EXPECT_EQ(GetItemCount(ari, 1003), 2);
}

TEST_F(LocalSocietyTest, ExtraRewardsKeepTheirQuestsOpen) {
    QuestRewardExtraAdd(ari, 3001);
    EXPECT_TRUE(ari.Quest->QuestInfoProgressDict.Contains(3002));
    // Completing such a quest doesn't finish it: it stays among the quests in progress as
    // ExtraRewardOpen. Only QuestRewardExtraComplete moves it to the completed ones.
    ASSERT_TRUE(QuestComplete(ari, 3001));
    EXPECT_EQ(ari.Quest->QuestInfoProgressDict[3001].m_State, ExtraRewardOpen);
    QuestRewardExtraComplete(ari, {3001});
    EXPECT_TRUE(ari.Quest->QuestInfoCompleteDict.Contains(3001));
    EXPECT_FALSE(ari.Quest->QuestInfoProgressDict.Contains(3001));
}

TEST_F(LocalSocietyTest, AchievementsOpenOneAfterAnother) {
    ASSERT_TRUE(ari.Achievement->AchieveInfoProgressDict.Contains(11));  // the achievement for harvesting 50 carrots
    AchievementChanges changed;
    CheckAchievement(ari, changed, {{Ref_StepType::GET_ITEM_FROM_FARMING}}, Carrot, 50);
    EXPECT_TRUE(changed[11].IsEnableComplete);
    // The next achievement of the row opens in two steps: 11 is marked as completed, then
    // FindEnableAchievement looks for what has become available and adds 12.
    AchievementComplete(*ari.Achievement, 11);
    FindEnableAchievement(ari);
    EXPECT_TRUE(ari.Achievement->AchieveInfoProgressDict.Contains(12));
    // Achievement 18 asks for decoration points. A new home already has some.
    EXPECT_GT(ari.Achievement->AchieveInfoProgressDict[18].StepInfo->ProgressValue, 0);
}

TEST_F(LocalSocietyTest, ALimitedAchievementOpensOnlyInItsTime) {
    // The limits are worked out from the current time, so the result doesn't depend on the day the
    // test runs.
    const Text yesterday = (VtTimeSystem::Now() - std::chrono::days(1)).ToString();
    const Text tomorrow = (VtTimeSystem::Now() + std::chrono::days(1)).ToString();
    // The time limit belongs to the table's row and not to the player, so the test changes row 11
    // itself.
    const ChangedRow<DBC_AchieveInfoTable> carrots(11);
    const struct {
        Text start, end;
        bool isOpen;
    } cases[] = {{yesterday, tomorrow, true}, {tomorrow, "", false}, {"", yesterday, false}};
    // The cases stand for a time inside the limits, one before the start and one after the end.
    for (const auto& [start, end, isOpen] : cases) {
        carrots.row.LimitTimeStart = start;
        carrots.row.LimitTimeEnd = end;
        // Without this, achievement 11 would still be open from the first case, and the two closed
        // cases would fail.
        ari.Achievement->AchieveInfoProgressDict.clear();
        FindEnableAchievement(ari);
        EXPECT_EQ(ari.Achievement->AchieveInfoProgressDict.Contains(11), isOpen) << start << " to " << end;
    }
}

TEST_F(LocalSocietyTest, ALuredPetIsCaughtOnceAndCanBeFedEvolvedAndReleased) {
    VtDBPetHouse& house = *ari.PetHouse;
    ASSERT_EQ(PutFood(house, 6053), RES_PUT_FOOD_eResult::Success);
    // The guest is copied because its ids are used again after it has been caught.
    const VtDBTammingPet guest = *house.TammingPetInfo;
    // A wrong pet id is refused without driving the guest away, as the next call still catches it.
    EXPECT_EQ(CatchPet(house, guest.PetId + 1, guest.PetBuffId), RES_CATCH_PET_eResult::UnDefinedError);
    EXPECT_EQ(CatchPet(house, guest.PetId, guest.PetBuffId), RES_CATCH_PET_eResult::Success);
    EXPECT_EQ(CatchPet(house, guest.PetId, guest.PetBuffId), RES_CATCH_PET_eResult::UnDefinedError);
    PetChanges changed;
    // A caught pet waits under TempPetUid until KeepPet decides about it. Its uid stays the same
    // in PetDic, so the rest of the test goes on using it.
    const int64_t pet = house.TempPetUid;
    ASSERT_EQ(KeepPet(house, pet, true, changed), RES_KEEP_PET_eResult::Success);

    EXPECT_EQ(GiveFood(house, pet, Treat), RES_GIVE_FOOD_eResult::Success);
    EXPECT_EQ(house.PetDic[pet].PetGFPoint, DBC_PetFoodType::GetData(1, true)->PetEatAddGFPoint);
    // The first meal starts a waiting time. Skipping it costs the 1 cash given below.
    EXPECT_EQ(GiveFood(house, pet, Treat), RES_GIVE_FOOD_eResult::RemainTimeError);
    ari.Profile->Cash_Free = 1;
    EXPECT_EQ(PassPetFoodCoolTime(ari, pet), RES_PASS_PET_FOOD_COOL_TIME_eResult::Success);
    EXPECT_EQ(ari.Profile->Cash_Free, 0);

    // There is plenty of gold, so only the missing materials can cause the refusal. The gold must
    // stay untouched then, as a payment is taken completely or not at all.
    ari.Profile->Gold = 100'000;
    EXPECT_EQ(EvolvePet(ari, pet, 2), RES_EVOLVE_PET_eResult::NotEnoughPayment);  // without the materials
    EXPECT_EQ(ari.Profile->Gold, 100'000);
    Cheat("mitem.20");
    EXPECT_EQ(EvolvePet(ari, pet, 2), RES_EVOLVE_PET_eResult::Success);
    EXPECT_LT(ari.Profile->Gold, 100'000);

    int32_t petId = 0;
    ItemCounts rewards, rare;
    // A lock protects the pet from being released until UnLockPet is called.
    EXPECT_EQ(LockPet(house, pet), RES_LOCK_PET_eResult::Success);
    EXPECT_EQ(ReleasePet(house, pet, petId, rewards, rare), RES_RELEASE_PET_eResult::UnDefinedError);
    EXPECT_EQ(UnLockPet(house, pet), RES_UN_LOCK_PET_eResult::Success);
    EXPECT_EQ(ReleasePet(house, pet, petId, rewards, rare), RES_RELEASE_PET_eResult::Success);
    // EquipPetUid must not go on naming a pet that has left the house. ReleasePet reports the
    // pet's table id through petId, because the uid can no longer be looked up.
    EXPECT_EQ(house.EquipPetUid, 0);
    EXPECT_EQ(petId, guest.PetId);
}

TEST_F(LocalSocietyTest, APetFindsSomethingInEachTermUntilItsLimit) {
    GivePet(*ari.PetHouse, 1);
    // The binding is a reference, so the values set below reach the pet in the house and not a
    // copy.
    auto& [key, pet] = *ari.PetHouse->PetDic.begin();
    pet.ExploreStartTime = VtTimeSystem::UtcNow();
    pet.ExploreTermSec = 60;
    pet.OriginStackCount = 5;
    // Only full terms count: 150 seconds hold two terms of 60, and the remaining 30 bring nothing
    // yet.
    Skip(150);
    UpdatePets(*ari.PetHouse, eVtDBUpdate::All);
    EXPECT_EQ(pet.ExploreStackCount, 2);
    // By now 3750 seconds have passed, enough for 62 terms, but the count stops at
    // OriginStackCount.
    Skip(3600);
    UpdatePets(*ari.PetHouse, eVtDBUpdate::All);
    EXPECT_EQ(pet.ExploreStackCount, 5);
    ItemCounts rewards;
    EXPECT_EQ(ConfirmExplorePet(*ari.PetHouse, key, rewards), RES_CONFIRM_EXPLORE_PET_eResult::Success);
    // The first confirmation took all the finds at once, so the count is back to zero.
    EXPECT_EQ(ConfirmExplorePet(*ari.PetHouse, key, rewards), RES_CONFIRM_EXPLORE_PET_eResult::StackCountZeroError);
}

TEST_F(LocalSocietyTest, APerfumeReplacesTheOneOfItsGroupAndExpires) {
    VtDBPerfume& perfumes = *ari.Perfume;
    EXPECT_EQ(UsePerfume(perfumes, SweetPerfume), RES_USE_PERFUME_eResult::Success);
    // Perfume 6012 belongs to the same group as SweetPerfume and takes its place, so there is
    // still one slot.
    EXPECT_EQ(UsePerfume(perfumes, 6012), RES_USE_PERFUME_eResult::Success);
    EXPECT_EQ(perfumes.Slots.size(), 1u);
    EXPECT_EQ(UsePerfume(perfumes, 6015), RES_USE_PERFUME_eResult::Success);  // never expires
    Skip(3601);
    // UpdatePerfumes reports that a perfume has run out but leaves its slot in place.
    // ExpiredPerfume is what removes it, so the count falls from 2 to 1 only after that call.
    EXPECT_TRUE(UpdatePerfumes(perfumes, eVtDBUpdate::PerfumeTime));
    EXPECT_EQ(perfumes.Slots.size(), 2u);
    ExpiredPerfume(perfumes);
    EXPECT_EQ(perfumes.Slots.size(), 1u);
    // SweetPerfume was replaced long before, so there is nothing to remove.
    EXPECT_EQ(RemovePerfume(perfumes, SweetPerfume), RES_REMOVE_PERFUME_eResult::UnDefinedError);
}

TEST_F(LocalSocietyTest, TheVillagersShopReplacesWhatIsBought) {
    ari.LevelInfo->UserLevel = 30;
    CheckShopNpcGoodsList(ari);
    VtDBShopNpc& shop = *ari.ShopNpc;
    // The list can be missing altogether, which is not the same as empty. Both are ruled out
    // before the first entry is read.
    ASSERT_FALSE(shop.m_ShopNpcItems.IsNone());
    ASSERT_FALSE(shop.m_ShopNpcItems.empty());
    // The id is copied before the purchase replaces this entry. The new goods are not on sale at
    // once but wait for their stock, and SetGoodsPassStockTime ends that wait.
    const int32_t bought = shop.m_ShopNpcItems[0].ShopGoodsID;
    const VtDBShopNpcItem* next = ChangeShopGoodsbyBuying(ari, bought);
    ASSERT_TRUE(next);
    EXPECT_EQ(next->ShopNpcItemState, eShopNpcItemState::WaitStock);
    EXPECT_EQ(ChangeShopGoodsbyBuying(ari, 99999), nullptr);
    EXPECT_TRUE(SetGoodsPassStockTime(shop, next->ShopGoodsID));

    const int64_t offer = AddMarketItem(ari, Carrot, 5, 10).UniqueKey;
    // The count below is asked for with Bora's id alone, so it can find Ari's offer only in the
    // saved data.
    VtNetFunction::SaveUserInfo(ari, false);
    EXPECT_EQ(VtNetFunction::GetSignMarketItemCount("Bora", Carrot), 1);
    EXPECT_TRUE(RemoveMarketItem(*ari.Market, offer));
}

TEST_F(LocalSocietyTest, ArticlesOfOneSecondHaveTheirOwnIds) {
    VtDBTimeline timeline;
    WriteGameFeedArticle article;
    article.authorId = "Ari";
    // Both articles come from the same data, one right after the other, so author and time are not
    // enough to make an id.
    const Text first = AddArticle(timeline, article).articleId, second = AddArticle(timeline, article).articleId;
    EXPECT_NE(first, second);
    WriteComment comment;
    comment.articleId = first;
    for (int i = 0; i < 3; ++i) AddComment(timeline, comment);
    SetPreferArticle(timeline, first, "Bora", true);
    // The same player likes the article twice, which must count as one.
    SetPreferArticle(timeline, first, "Bora", true);
    const List<VtDBGameFeedArticle> shown = GetArticles(timeline, "Ari", GetArticleIds(timeline, "Ari"));
    ASSERT_EQ(shown.size(), 2u);
    EXPECT_EQ(shown[0].commentCount, 3);
    EXPECT_EQ(shown[0].loveCount, 1);
}

TEST_F(LocalSocietyTest, ACheatNeedsAKnownWordAndRightValues) {
    using Command = RES_CHEAT_COMMAND::Command;
    const int64_t gold = ari.Profile->Gold;
    const int32_t wood = GetItemCount(ari, Wood);
    // The commands run in order on the same player, so their effects add up for the checks after
    // the loop. Empty parts between dots are ignored: "..gold..7.." adds 7 to the 500 before it. A
    // missing or unreadable value gives None.
    const std::pair<std::string_view, Command> cases[] = {{"gold.500", Command::GetGold},
                                                          {"..gold..7..", Command::GetGold},
                                                          {"gold.much", Command::None},
                                                          {"item.1001", Command::None},
                                                          {"item.1001,1031.3", Command::GetItem},
                                                          {"item.1001,x.1", Command::None},
                                                          {"item.dye", Command::GetItem},
                                                          {"ulv.10.50", Command::SetUserLevel},
                                                          {"questclear", Command::QuestAdd},
                                                          {"zoneopenall", Command::ZoneOpen},
                                                          {"dayofweek.3", Command::SetShopNpcDayofWeek},
                                                          {"", Command::None}};
    for (const auto& [command, result] : cases) {
        Cheat(command);
        EXPECT_EQ(cheated.cheatCommand, result) << command;
    }
    EXPECT_EQ(ari.Profile->Gold, gold + 507);
    EXPECT_EQ(GetItemCount(ari, Carrot), 4);
    EXPECT_EQ(GetItemCount(ari, Wood), wood + 1);
    EXPECT_EQ(ari.LevelInfo->UserLevel, 10);
    // The second number of "ulv.10.50" is the experience still missing for the next level, so the
    // total is 50 below what level 11 needs.
    EXPECT_EQ(ari.LevelInfo->UserExp, DBC_LevelTable::GetData(11, true)->UserExp - 50);
    // The loop has opened the zones already. The reply lists only newly opened ones, so it's empty
    // this time.
    Cheat("zoneopenall");
    EXPECT_TRUE(cheated.zoneOpenDic.empty());
    Cheat("rmitemall");
    EXPECT_EQ(GetItemCount(ari, Carrot), 0);
}

TEST_F(LocalSocietyTest, ASheetIsOnlyExportedIfTheTableToolSucceeds) {
    using enum VtNetFunction::eSaveXmlResult;
    // SaveClassXml looks for the Data folder relative to the working directory. That directory
    // belongs to the whole process, so it's put back at the end. A failed EXPECT doesn't leave the
    // test, so the line that restores it is still reached.
    const std::filesystem::path before = std::filesystem::current_path();
    const std::string project = folder.path + "/project";
    std::filesystem::create_directories(project + "/game");
    std::filesystem::current_path(project + "/game");
    const std::vector<Row<DBC_NPCAIDataGroup>> rows{DBC_NPCAIDataGroup::GetAll().begin(),
                                                    DBC_NPCAIDataGroup::GetAll().end()};
    EXPECT_EQ(VtNetFunction::SaveClassXml(rows, true), FilePath_fail);
    // Data/Excel is still missing here, yet the result differs from the one above: having no rows
    // is noticed before the folder is looked for.
    EXPECT_EQ(VtNetFunction::SaveClassXml(std::vector<Row<DBC_LevelTable>>(), true), IsNot_Contain_Attribute);
    std::filesystem::create_directories(project + "/Data/Excel");
    // The folder exists now, but there is no tool to run.
    EXPECT_EQ(VtNetFunction::SaveClassXml(rows, true), MakeData_fail);
    const std::string tool = project + "/Data/TableTool.exe";
    // A shell script plays the tool. The first one fails with exit code 3. The second ends with
    // the result of its file test, so it succeeds only if its fourth argument names an existing
    // file.
    for (const auto& [ending, result] : {std::pair("exit 3", MakeData_fail), {"[ -f \"$4\" ]", Success}}) {
        // The stream is a temporary and closes at the end of this statement, so the script is
        // completely written before it's run.
        std::ofstream(tool) << "#!/bin/sh\n" << ending << "\n";
        std::filesystem::permissions(tool, std::filesystem::perms::owner_all);
        EXPECT_EQ(VtNetFunction::SaveClassXml(rows, true), result);
    }
    std::filesystem::current_path(before);
    EXPECT_TRUE(std::filesystem::exists(project + "/Data/DataXml/NPCAIDataGroup.xml"));
}
