// Farming by taps and drags, and which farming requests the stand-in server refuses.
#include "core/settings/Constants.h"
#include "core/state/VtGameStatus.h"
#include "core/tasks/VtTask.h"
#include "data/rules/FarmMath.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TouchPlayer.h"
#include "game/edit/zones/VtUIWindowZoneOpenReady.h"
#include "game/farm/CDFarmData.h"
#include "game/farm/lists/VtUIWindowAmpouleBottomList.h"
#include "game/farm/lists/VtUIWindowFarmingBottomList.h"
#include "game/farm/VtRequestFarm.h"
#include "game/farm/VtUIWindowFarmingProgress.h"
#include "game/farm/VtUIWindowMenuGatherTool.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/HomeTest.h"
#include "game/hud/CDHudDisplay.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/hud/VtUIWindowLevelUpResult.h"
#include "game/items/CDInventory.h"
#include "game/items/VtGetItemMgr.h"
#include "game/player/CDProfile.h"
#include "game/RefusalOf.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LevelTable.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "script/Targets.h"
#include "standin/game/homes/Crops.h"
#include "standin/game/homes/HomeFields.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/window/VtUIMode.h"

using namespace VtRequest;
using testing::ElementsAre;

namespace {

class Farming : public HomeTest {
protected:
    using Status = CDFarm::eStatus;
    // Item ids of the objects on which things grow or are dug.
    static constexpr int32_t Plot = 2100, GlassBed = 2002, Pine = 2201, Maple = 2202, Hive = 2304, Mine = 2401,
                             Flowers = 2601;
    // Ids of rows in the farm data, which say what grows. They aren't item ids: carrots are 811 as
    // a crop, but 1001 in the bag.
    static constexpr int32_t Carrots = 811, Wheat = 812, Timber = 841, MapleWood = 842, Honey = 854, Wildflowers = 881;
    static constexpr int32_t Carrot = 1001, Stone = 1032, CarrotSeeds = 1071, SproutPotion = 6001;

    Farming() {
        ClearHome();
        // The level is kept in two records, and both must agree. Tests about levels set both
        // again.
        Player().info->gameData->level = Player().info->profile->level = 30;
        Player().info->gameData->cashFree = 100;
        Player().info->stackItemInventory.clear();
    }

    // Puts a row of plots into the yard, beginning at (20, 20). If `age` is given, carrots were sown there `age`
    // seconds ago.
    std::vector<int64_t> PutRow(int32_t itemId, int count, std::optional<int> age = {}) {
        // A row of four covers the tiles (20, 20) to (23, 20), which PlantRow, PourOnRow and
        // HarvestRow sweep. Carrots take 60 seconds, so an age of 100 gives ripe ones and an age
        // of 0 gives fresh ones.
        std::vector<int64_t> ids;
        for (int x = 20; x < 20 + count; ++x)
            ids.push_back(age ? PutGrowing(itemId, {x, 20}, Carrots, 60, *age) : Put(itemId, {x, 20}));
        return ids;
    }

    // Puts a ripe pine into the yard. The player can cut this pine down twice.
    int64_t PutRipePine() {
        const int64_t pine = PutGrowing(Pine, {20, 20}, Timber, 10, 20);
        // The new pine is the last record, so this must directly follow PutGrowing.
        Player().fields->velmoraFieldObjects.back().remainedCount = 2;
        return pine;
    }

    // Works on the game's own objects. The id must belong to an object that the game still has: a
    // tree that was felled for the last time can't be asked.
    static CDFarm& FarmOf(int64_t id) { return *Home().GetFieldObjectByFieldObjectUniqueKey(id)->CurrentFarm(); }
    static std::vector<Status> StatusOf(const std::vector<int64_t>& ids) {
        std::vector<Status> all;
        // Keeps the order of the ids, so that tests can compare the states plot by plot.
        for (const int64_t id : ids) all.push_back(FarmOf(id).CurrentStatus());
        return all;
    }
    // This and Gold ask the game and not the server, so they already count what the server hasn't
    // answered yet.
    static int32_t Owned(int32_t itemId) { return CDUser::Mine()->GetItemCurrentCount(itemId, true); }
    static int64_t Gold() { return CDUser::Mine()->Profile->Gold(); }

    // Expects that the player can cut down a pine at the edge of the screen. The first drag moves the view until the
    // pine is at the edge. The second drag takes the tool to the pine.
    void ExpectFelled(const std::string& dragOfView, const std::string& dragOfTool) {
        const int64_t pine = PutRipePine();
        Play("wait 0.1");
        CameraCtrl::instance->MainCamera->zoom = 0.6f;
        Play("scroll item:2201\ndrag " + dragOfView + "\nwait 1");
        // Opens the tool by a call, because a tap on the tree could move the camera away from the
        // edge.
        VtUIMode::WindowMenuGatherTool()->ShowFarmGatherTool(*Shown(pine));
        Play("wait 1\ndrag " + dragOfTool + "\nwait 4");
        // The pine has two cuts, so after one it grows again instead of vanishing.
        EXPECT_TRUE(FarmOf(pine).IsGrowing());
    }

    void OpenZone(int32_t zoneId) {
        // The zone is paid for with gems. A test must give the player enough of them first, or the
        // result window doesn't come.
        VtUIMode::WindowZoneOpenReady()->ShowZoneOpenReady(zoneId);
        Play(R"(until ZoneOpen_ready
                wait 1
                tap ZoneOpen_ready/Cash
                tap Cash_Pay_Ask/Ok
                until ZoneOpen_result
                tap ZoneOpen_result/Confirm)");
    }

    // Puts the player on level 1, one experience point below level 2.
    void StandBeforeALevel(int32_t next = 2) {
        UserGameData& wallet = *Player().info->gameData;
        wallet.level = Player().info->profile->level = next - 1;
        // One point less than the next level needs, so that the next harvest brings the level.
        // With `next` = 9, the player is on level 8.
        ChangePlayer([&](RequestContext&) { wallet.exp = DBC_LevelTable::GetData(next, true)->UserExp - 1; });
    }

    // Presses OK in all message boxes. Returns when the game has been quiet for four seconds, with no message box and
    // no waiting farming request.
    void PlayOn() {
        // Each round lasts a second. The limit of 200 rounds ends the wait if the game never
        // becomes quiet.
        for (int quiet = 0, rounds = 0; quiet < 4 && rounds < 200; ++rounds) {
            game.Wait(1);
            VtUIMessageBox* box = ScriptedGame::GetTopBox();
            const bool isBusy = FarmingSelectState() != eBatchState::None || UseAmpouleState() != eBatchState::None ||
                                FarmingHarvestState() != eBatchState::None;
            // Anything that happens starts the count again: if a box appears after three quiet
            // seconds, four more are needed.
            quiet = box || isBusy || VtGameStatus::Get() != eVtGameStatus::Playing ? 0 : quiet + 1;
            // Pressed after the count, so a round with a box isn't quiet even though the box is
            // closed at its end.
            if (box) box->OnButtonOk();
        }
    }

    // Expects the game to show what the server has. No harvest animation may still be running.
    void ExpectSameAsServer() {
        const UserInfo& info = *Player().info;
        EXPECT_EQ(Gold(), info.gameData->gold);
        EXPECT_EQ(CDUser::Mine()->LevelInfo->UserExp(), info.gameData->exp);
        for (const int32_t itemId : {Carrot, Stone, CarrotSeeds, SproutPotion}) {
            // The server may have no stack at all for an item, which counts as 0.
            const UserStackItem* stack = info.stackItemInventory.Find(itemId);
            EXPECT_EQ(Owned(itemId), stack ? stack->count : 0) << itemId;
        }
        for (const UserFieldObject& object : Player().fields->velmoraFieldObjects) {
            const CDFarm& farm = FarmOf(object.id);
            EXPECT_EQ(farm.Farm_ID(), object.farmingDataId);
            EXPECT_EQ(farm.AmpouleItem_ID(), object.ampouleItemId);
            EXPECT_FALSE(farm.IsAmpouleReady);
            // Ripeness is judged by the server's clock, which the step "skip" moves forward
            // together with the game.
            const bool isRipe = object.harvestTime <= Server().Now().ToUnixMilliseconds();
            if (object.farmingDataId == 0)
                EXPECT_EQ(farm.CurrentStatus(), Status::Ready);
            else
                EXPECT_TRUE(isRipe ? farm.CurrentStatus() == Status::Complete : farm.IsGrowing());
            VtPlacementObject* shown = Shown(object.id);
            // If the object isn't shown, this ends the check but not the test that called it.
            ASSERT_TRUE(shown);
            EXPECT_TRUE(shown->IsSameResourceName(*shown->contextData));
            // Flowers are invisible until they are ripe. Other kinds of objects are expected to be
            // visible all the time, so this check doesn't suit homes with other wild things that
            // are still growing.
            EXPECT_EQ(shown->IsSpriteActive(), object.itemId != Flowers || isRipe);
            // A balloon stands over a ripe crop, and also over a growing one that has had a
            // potion.
            EXPECT_EQ(shown->IsHaveBalloon(), object.farmingDataId != 0 && (isRipe || object.ampouleItemId != 0));
        }
        // An object whose harvest is still being animated keeps this status, so tests wait some
        // seconds before they compare.
        for (VtPlacementObject* object : Objects().furnitures())
            EXPECT_FALSE(object->contextData->HasStatus(CDFieldObject::eStatus::HarvestFarming_Direction));
    }
};

// The finger passes over the row twice. The way back must not sow or charge again.
constexpr char PlantRow[] = R"(tap tile:20,20
                               drag Farming_Bottom_List/Card tile:20,20 tile:23,20 tile:20,20)";
constexpr char PourOnRow[] = R"(tap tile:20,20
                                drag Ampoule_Bottom_List/Card tile:20,20 tile:23,20)";
constexpr char HarvestRow[] = R"(tap tile:20,20
                                 drag Farming_GatherTool/Tool tile:20,20 tile:23,20)";

TEST_F(Farming, ATakenCardOrToolWorksUnderTheFingerAlsoIfTakenAtItsEdge) {
    PutInBag(SproutPotion, 4);
    const std::vector<int64_t> plots = PutRow(Plot, 4);
    // Opens whatever the first plot offers now, and takes the card or tool at a point that lies
    // `edge` away from the usual one. The card or tool must still act at the finger, and not at
    // the same distance from it.
    const auto sweep = [&](const char* taken, glm::vec2 edge) {
        Play("tap tile:20,20\nwait 1");
        Play("drag " + Targets::NameOf(Targets::Reach(taken).point + edge) + " tile:20,20 tile:23,20\nwait 1");
    };
    sweep("Farming_Bottom_List/Card", {0, 70});
    for (const int64_t plot : plots) EXPECT_TRUE(FarmOf(plot).IsGrowing());
    sweep("Ampoule_Bottom_List/Card", {0, 70});
    for (const int64_t plot : plots) EXPECT_EQ(FarmOf(plot).AmpouleItem_ID(), SproutPotion);
    // Carrots take 60 seconds, so they are ripe now even without the potion.
    Play("skip 60");
    sweep("Farming_GatherTool/Tool", {30, -36});
    EXPECT_EQ(StatusOf(plots), std::vector(4, Status::Ready));
}

TEST_F(Farming, TheSeedListOpensWhileEarlierSeedsWaitForTheirAnswer) {
    PutRow(Plot, 4);
    // Stands apart from the row, so the drag doesn't sow it and it can still open a list of seeds.
    const int64_t other = Put(Plot, {24, 24});
    Play("line 3\ntap tile:20,20\nhurry drag Farming_Bottom_List/Card tile:20,20 tile:23,20\nhurry back");
    // The test proves something only if the first batch is still waiting when the second list
    // opens.
    ASSERT_EQ(FarmingSelectState(), eBatchState::End);
    VtUIMode::WindowFarmingBottomList()->ShowFarmSelectList(*Shown(other));
    Settle();
    EXPECT_TRUE(VtUIMode::WindowFarmingBottomList().IsShown());
}

TEST_F(Farming, ANewConnectionForgetsSeedsThatWereNotSentYet) {
    PutRow(GlassBed, 2);
    PutInBag(CarrotSeeds, 5);
    // The game must be running before a task can be handed to it.
    Start();
    VtTask::Request([]() -> Routine { co_await Seconds(60); }());  // delays the request that sends the seeds
    Play("tap tile:20,20\nhurry drag Farming_S_Bottom_List/Card tile:20,20 tile:21,20");
    // The drag is over, but the seeds haven't been sent.
    ASSERT_EQ(FarmingSelectState(), eBatchState::End);
    VtGameStatus::Set(eVtGameStatus::ReConnect);
    Until([] { return VtGameStatus::Get() == eVtGameStatus::Playing; });
    // The batch is gone. The server never heard of it, so the beds must be empty again and the
    // seeds back in the bag.
    EXPECT_EQ(FarmingSelectState(), eBatchState::None);
    ExpectSameAsServer();
}

TEST_F(Farming, CropsGrowWhileTheGameIsClosed) {
    const auto plots = PutRow(Plot, 4);
    Play(PlantRow);
    EXPECT_EQ(CountAsked<SelectFarmObjectReq>(), 1);
    // The player begins with 1000 gold and a carrot costs 5. The way back of the drag has cost
    // nothing.
    EXPECT_EQ(Gold(), 1000 - 4 * 5);
    EXPECT_THAT(StatusOf(plots), testing::Each(Status::Produce1));
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Room);
    const auto& records = Player().fields->velmoraFieldObjects;
    // The whole row is sent in one request, but each plot keeps the moment at which the finger
    // reached it.
    EXPECT_LT(records[0].seedTime, records[3].seedTime);

    // Half of the 60 seconds brings the second stage. The other half passes just before the
    // restart.
    Play("skip 30\nwait 1");
    EXPECT_THAT(StatusOf(plots), testing::Each(Status::Produce2));
    Play("skip 30\nrestart");
    EXPECT_THAT(StatusOf(plots), testing::Each(Status::Complete));
    Play(HarvestRow);
    PlayOn();
    EXPECT_EQ(CountAsked<HarvestFarmedObjectReq>(), 1);
    // Two carrots from each of the four plots.
    EXPECT_EQ(Owned(Carrot), 8);
    EXPECT_EQ(CDHudDisplay::Get()->InventoryGageInfo->DisplayValue(),
              CDUser::Mine()->Inventory->CurrentInventorySlotCount());
    ExpectSameAsServer();
}

TEST_F(Farming, AfterQuittingTheDeviceRemindsThePlayerOfTheHarvest) {
    PutRow(Plot, 4);
    Play(PlantRow);
    game.Close();
    const std::vector<StandIn::Call> reminders = game.device.GetCalls("SetNotification");
    // Four plots of the same crop make one reminder and not four.
    ASSERT_EQ(reminders.size(), 1u);
    // The Korean word for carrots must appear in the reminder's text.
    EXPECT_THAT(reminders[0].arguments[4].ToText(), testing::HasSubstr("당근"));
}

// The harvest is shown before the server has answered.
TEST_F(Farming, TheHudCountsUpOnceAndALevelsGemsWaitForTheirIcon) {
    PutRow(Plot, 4, 100);
    StandBeforeALevel();
    Start();
    const CDHudDisplay& hud = *CDHudDisplay::Get();
    const int64_t cash = hud.Cash->DisplayValue();
    std::vector<int64_t> shown;
    // Records each value that the experience display takes on, so that the test can look at the
    // whole way and not only at its end.
    hud.LevelInfo->DisplayValueProperty.changed.Add([&] { shown.push_back(hud.LevelInfo->DisplayValue()); });
    // Holds back the server's answer, so that the display counts up from the game's own guess
    // first.
    Play("line stall 6");
    Play(HarvestRow);
    Play("until CHR_LevelUP_Result");
    // The rewards that fly to the HUD must pass below the window of the new level.
    EXPECT_LT(VtUIPanelResultObjMgr::Get()->GetNode().Get<Panel>()->GetDepth(),
              VtUIMode::WindowLevelUpResult()->basePanel()->GetDepth());
    Play("wait 8");
    EXPECT_GT(shown.size(), 3u);
    // If the server's answer were added to what was already shown, or replaced it with less, the
    // display would jump back or end too high.
    EXPECT_TRUE(std::ranges::is_sorted(shown));
    EXPECT_EQ(hud.LevelInfo->DisplayValue(), Player().info->gameData->exp);
    EXPECT_GT(CDUser::Mine()->Profile->Cash(), cash);
    // The player already owns the new gems, but the HUD keeps the old number until the window is
    // closed and their icon arrives.
    EXPECT_EQ(hud.Cash->DisplayValue(), cash);
    Play("back\nwait 4");
    EXPECT_EQ(hud.Cash->DisplayValue(), CDUser::Mine()->Profile->Cash());
    // The handler refers to the local `shown`, so it must be gone before the test ends.
    hud.LevelInfo->DisplayValueProperty.changed = {};
}

TEST_F(Farming, ANewLevelsWindowWaitsForTheHarvest) {
    PutRow(Plot, 4, 100);
    StandBeforeALevel();
    Play(HarvestRow);
    Play("until CHR_LevelUP_Result");
    // When the window opens, no experience or item may still be on its way to the HUD.
    EXPECT_EQ(VtUIPanelResultObjMgr::Get()->GetResultObjectCount(Ref_RewardType::EXP), 0);
    EXPECT_EQ(VtUIPanelResultObjMgr::Get()->GetResultObjectCount(Ref_RewardType::ITEM), 0);
}

TEST_F(Farming, ASeedPromisesAScentsExperienceOnlyWhileItLasts) {
    static constexpr int32_t RoseScent = 6011;
    const std::vector<int64_t> plots = PutRow(Plot, 2);
    ChangePlayer([](RequestContext& context) {
        auto& scent = context.player.info->itemConsumingBuffs[RoseScent];
        scent.itemId = RoseScent;
        // The scent lasts ten minutes from now. It is written into the server's record directly,
        // without using an item.
        scent.endTime = context.now.ToUnixMilliseconds() + 600'000;
    });
    Play("tap tile:20,20\ntap Farming_Bottom_List/Card[5]\nuntil Farming_Info");
    EXPECT_EQ(CDFarmData::Get()->UserBuffExp(), 6);
    Play("drag Farming_Bottom_List/Card[5] tile:21,20");
    // The bonus becomes part of the crop when it is sown. The first plot stays empty for the step
    // below.
    EXPECT_EQ(FarmOf(plots[1]).RewardUserExp(), FarmOf(plots[1]).FarmData()->UserExp + 6);
    // The scent ends after 600 seconds, while the tooltip is open. The tooltip must stay open and
    // drop the bonus by itself.
    Play("tap tile:20,20\ntap Farming_Bottom_List/Card[5]\nuntil Farming_Info\nskip 700\nwait 3\nexpect Farming_Info");
    EXPECT_EQ(CDFarmData::Get()->UserBuffExp(), 0);
}

TEST_F(Farming, ADragStopsWhenTheGoldIsGone) {
    const auto plots = PutRow(Plot, 4);
    // Enough for three plots at 5 gold each. The 2 gold that are left can't pay for the fourth.
    Player().info->gameData->gold = 17;
    Play(PlantRow);
    Play("until NotEnough_Gold");
    EXPECT_THAT(StatusOf(plots), ElementsAre(Status::Produce1, Status::Produce1, Status::Produce1, Status::Ready));
    ExpectSameAsServer();
}

TEST_F(Farming, SeedsThatThePlayerWentToGetCanBeSown) {
    const auto plots = PutRow(GlassBed, 1);
    // With no seeds in the bag, the list still offers the card.
    PutInBag(CarrotSeeds, 0);
    Play("tap tile:20,20\nuntil Farming_S_Bottom_List/Card\nopen Postbox_main");
    // Adds the seed on both sides, as if the player had received it in the post. If one side were
    // left out, the comparison at the end would fail.
    CDUser::Mine()->Inventory->AddStackItem(CarrotSeeds, 1);
    PutInBag(CarrotSeeds, 1);
    Play("back\ndrag Farming_S_Bottom_List/Card tile:20,20");
    EXPECT_THAT(StatusOf(plots), ElementsAre(Status::Produce1));
    ExpectSameAsServer();
}

TEST_F(Farming, TheSeedsStayInPlaceWhileThePlayerFetchesGold) {
    PutRow(Plot, 1);
    // The text of the list's first entry tells how far the list has been scrolled.
    const auto firstSeed = [] { return Targets::Find("Farming_Bottom_List/Farming_Layoutitem").at(0).text; };
    Play("tap tile:20,20\nuntil Farming_Bottom_List/Card");
    const std::string atStart = firstSeed();
    // Dragging the fourth card to the first one's place scrolls the list.
    Play("drag Farming_Bottom_List/Card[4] Farming_Bottom_List/Card[1]\nwait 1");
    const std::string chosen = firstSeed();
    EXPECT_NE(chosen, atStart);
    Play("tap Room_Hud_Top/Gold\ntap Shop_Cash/Close\nwait 1");
    EXPECT_EQ(firstSeed(), chosen);
}

TEST_F(Farming, ADragStopsWhenTheSeedsAreGone) {
    const auto plots = PutRow(GlassBed, 3);
    // Two seeds for three beds: the third stays empty, and the list closes because it has nothing
    // left to offer.
    PutInBag(CarrotSeeds, 2);
    Play(R"(tap tile:20,20
            drag Farming_S_Bottom_List/Card tile:20,20 tile:22,20
            expect !Farming_S_Bottom_List)");
    EXPECT_THAT(StatusOf(plots), ElementsAre(Status::Produce1, Status::Produce1, Status::Ready));
    ExpectSameAsServer();
}

TEST_F(Farming, ADragThatRestsIsSentAndCountsNoFurtherPlots) {
    const auto plots = PutRow(Plot, 2);
    Play("tap tile:20,20");
    // Moves the finger by hand, because the test must look at the plots while the finger is still
    // down.
    TouchPlayer finger;
    finger.Press(Targets::Reach("Farming_Bottom_List/Card").point)
        .MoveTo(Targets::Find("tile:20,20")[0].point, 10)
        .Wait(4);
    // After four seconds of rest, the batch has been closed with the first plot alone.
    EXPECT_THAT(StatusOf(plots), ElementsAre(Status::StartByClient, Status::Ready));
    finger.Wait(3).MoveTo(Targets::Find("tile:21,20")[0].point, 5).Release();
    // The finger reached the second plot after the batch was closed, so that plot isn't sown
    // although the drag went on.
    EXPECT_THAT(StatusOf(plots), ElementsAre(Status::Produce1, Status::Ready));
    // The list is still open for another drag.
    EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Farming);
}

TEST_F(Farming, PotionsGoToTheSameCropUntilTheyAreGone) {
    const int64_t first = PutGrowing(Plot, {20, 20}, Carrots, 60, 0), wheat = PutGrowing(Plot, {21, 20}, Wheat, 300, 0);
    const int64_t second = PutGrowing(Plot, {22, 20}, Carrots, 60, 0),
                  third = PutGrowing(Plot, {23, 20}, Carrots, 60, 0);
    PutInBag(SproutPotion, 2);
    Play(PourOnRow);
    EXPECT_TRUE(FarmOf(first).IsAmpouleItem() && FarmOf(second).IsAmpouleItem());
    // The first crop decides which kind gets potions, so the wheat is passed over and costs none.
    // The two potions go to the first and second carrots, and the third gets nothing.
    EXPECT_FALSE(FarmOf(wheat).IsAmpouleItem() || FarmOf(third).IsAmpouleItem());
    // The potion takes more than 20 seconds off, compared with carrots that were sown at the same
    // time.
    EXPECT_LT(FarmOf(first).RemainSeconds(), FarmOf(third).RemainSeconds() - 20);
    Play("until !Ampoule_Bottom_List");
    ExpectSameAsServer();
}

TEST_F(Farming, APotionIsForTheBedUnderTheFingerAndNotForThoseBesideIt) {
    std::vector<int64_t> patch;
    // The hindmost bed is first in the list, so patch[0] is the one that should get the potion.
    for (const TileCoord tile : {TileCoord(21, 21), TileCoord(20, 21), TileCoord(21, 20), TileCoord(20, 20)})
        patch.push_back(PutGrowing(Plot, tile, Carrots, 60, 0));
    PutInBag(SproutPotion, 4);
    Play("tap tile:20,20\nuntil Ampoule_Bottom_List\nwait 1");
    const glm::vec2 hindmost = Targets::Find("tile:21,21")[0].point;
    TouchPlayer finger;
    // The finger takes a way around the patch. All beds hold carrots, so it would also pour on any
    // other bed that it crossed.
    finger.Press(Targets::Reach("Ampoule_Bottom_List/Card").point).MoveTo(hindmost + glm::vec2(250, 0), 10);
    finger.MoveTo(hindmost + glm::vec2(0, 150), 10).MoveTo(hindmost, 10).Release();
    Settle();
    for (const int64_t bed : patch) EXPECT_EQ(FarmOf(bed).IsAmpouleItem(), bed == patch[0]);
}

TEST_F(Farming, APotionNeedNotHitATinySapling) {
    const int64_t pine = PutGrowing(Pine, {20, 20}, Timber, 900, 5), next = PutGrowing(Pine, {21, 20}, Timber, 900, 5);
    PutInBag(SproutPotion, 2);
    Play("tap item:2201\nuntil Ampoule_Bottom_List\nwait 1");
    const glm::vec2 sapling = Targets::Find("item:2201").at(0).point;
    TouchPlayer finger;
    // The finger ends a little beside the sapling, which is only five seconds old and drawn small.
    finger.Press(Targets::Reach("Ampoule_Bottom_List/Card").point).MoveTo(sapling + glm::vec2(12, -17), 10).Release();
    Settle();
    EXPECT_TRUE(FarmOf(pine).IsAmpouleItem());
    // There were two potions, so the neighbour wasn't spared for lack of one.
    EXPECT_FALSE(FarmOf(next).IsAmpouleItem()) << "one drop costs one potion";
}

TEST_F(Farming, APotionThatComesBackToTheListStillCountsWhatItPoured) {
    PutGrowing(Plot, {20, 20}, Carrots, 60, 0);
    PutGrowing(Plot, {22, 20}, Carrots, 60, 0);
    PutInBag(SproutPotion, 3);
    Play("tap tile:20,20");
    const glm::vec2 card = Targets::Reach("Ampoule_Bottom_List/Card").point,
                    plot = Targets::Find("tile:20,20")[0].point;
    TouchPlayer finger;
    finger.Press(card).MoveTo(plot, 10);
    // Three potions less the one that is being poured.
    EXPECT_EQ(CDAmpouleData::Get()->ItemCurrentCount(), 2);
    finger.MoveTo(card, 10).MoveTo(plot, 10);
    // Going back to the card doesn't return the potion to the count, and the same plot isn't
    // charged a second time.
    EXPECT_EQ(CDAmpouleData::Get()->ItemCurrentCount(), 2);
    finger.Release();
}

TEST_F(Farming, TheOffersForACropAreKeptWhileThePlayerGetsGems) {
    const int64_t carrots = PutGrowing(Plot, {20, 20}, Carrots, 60, 0);
    PutInBag(SproutPotion, 2);
    // Closing the shop must bring back both the progress window and the potions, and the potion
    // must still work.
    Play(R"(tap tile:20,20
            tap Room_Hud_Top/Cash
            tap Shop_Cash/Close
            expect Farming_Progress/Finish
            drag Ampoule_Bottom_List/Card tile:20,20)");
    EXPECT_TRUE(FarmOf(carrots).IsAmpouleItem());
    PutGrowing(Plot, {22, 20}, Carrots, 60, 0);
    Play(R"(tap tile:22,20
            tap Room_Hud_Top/Cash
            skip 60
            tap Shop_Cash/Close
            until !Ampoule_Bottom_List)");  // the list has closed, because the crop is ripe
}

TEST_F(Farming, FinishingACropIsPaidByTheTimeLeft) {
    // Pumpkins that need 28800 seconds and have grown for 17000, so 11800 are left. This costs 4
    // gems.
    const int64_t pumpkins = PutGrowing(Plot, {20, 20}, 818, 28800, 17000);
    const int64_t cash = Player().info->gameData->cashFree;
    Play(R"(tap tile:20,20
            expect Farming_Progress/Price 4
            tap Farming_Progress/Finish
            tap Cash_Pay_Ask/Ok
            expect !Farming_Progress)");
    EXPECT_EQ(Player().info->gameData->cashFree, cash - 4);
    EXPECT_EQ(FarmOf(pumpkins).CurrentStatus(), Status::Complete);
    ExpectSameAsServer();
}

TEST_F(Farming, ACropThatRipensBeforeTheRequestToFinishItArrivesCostsNothing) {
    const int64_t pumpkins = PutGrowing(Plot, {20, 20}, 818, 28800, 17000);
    const int64_t cash = Player().info->gameData->cashFree;
    Play("tap tile:20,20");
    // Leaves about five seconds. The line then stalls for six, so the crop is ripe before the
    // request arrives.
    Play(Format("skip {0}", int(FarmOf(pumpkins).RemainSeconds()) - 5));
    Play(R"(line stall 6
            tap Farming_Progress/Finish
            tap Cash_Pay_Ask/Ok
            wait 8)");
    // The player isn't told of an error either: the crop is ripe, as was asked.
    EXPECT_FALSE(ScriptedGame::GetTopBox());
    EXPECT_EQ(FarmOf(pumpkins).CurrentStatus(), Status::Complete);
    EXPECT_EQ(Player().info->gameData->cashFree, cash);
    ExpectSameAsServer();
}

TEST_F(Farming, FinishingACropCountsBeforeTheServerAnswers) {
    const auto plots = PutRow(Plot, 3, 0);
    // Exactly one gem, and no bought ones that could pay instead. The first crop takes it.
    Player().info->gameData->cashFree = 1;
    Player().info->gameData->cashPay = 0;
    PutInBag(SproutPotion, 3);
    // The second crop must already be refused for lack of gems while the first request is still
    // under way. The last drag passes the finished crop without pouring, and gives a potion to the
    // plot beside it.
    Play(R"(line stall 6
            tap tile:20,20
            tap Farming_Progress/Finish
            hurry tap Cash_Pay_Ask/Ok
            wait 0.5
            hurry tap tile:22,20
            wait 0.5
            tap Farming_Progress/Finish
            tap Cash_Pay_Ask/Ok
            tap NotEnough_Cash/Cancel
            drag Ampoule_Bottom_List/Card tile:20,20 tile:21,20
            wait 6)");
    EXPECT_EQ(FarmOf(plots[0]).CurrentStatus(), Status::Complete);
    EXPECT_TRUE(FarmOf(plots[1]).IsAmpouleItem());
    ExpectSameAsServer();
}

TEST_F(Farming, APotionForAnOrderThatIsDoneWhenItArrivesStaysInTheBag) {
    Put(Mine, {21, 21});
    PutInBag(SproutPotion, 1);
    // The order takes ten minutes. After 590 seconds, a potion still makes sense to the game, but
    // the stalled line delivers it when the order is done.
    Play(R"(tap item:2401
            drag Farming_Bottom_List/Card Mine_MultiSlot/Slot1/Card
            skip 590
            tap Mine_MultiSlot/Slot1/Content
            line stall 12
            drag Farming_Bottom_List/Card Mine_MultiSlot/Slot1/Card
            wait 12
            expect Mine_MultiSlot/Slot1/Done)");
    EXPECT_FALSE(ScriptedGame::GetTopBox());
    // The game has already counted the potion as used, so it must give it back to agree with the
    // server.
    ExpectSameAsServer();
}

TEST_F(Farming, TheWholeDragMustFitIntoTheBag) {
    const auto plots = PutRow(Plot, 4, 100);
    // Stacks hold 99, so there is room for four more carrots.
    PutInBag(Carrot, 95);
    // Fills the remaining slots with stones. Each plot gives two carrots: after two plots, the
    // stack is at 99 and the third no longer fits.
    PutInBag(Stone, 99 * (Player().info->currentSlotCountOfStackItemInventory - 1));
    Play(HarvestRow);
    Play("until invenroty_popup_expand\nwait 3");
    // The first two harvests stand, though the drag went on over the other plots.
    EXPECT_THAT(StatusOf(plots), ElementsAre(Status::Ready, Status::Ready, Status::Complete, Status::Complete));
    ExpectSameAsServer();
}

// The game sends the player's farming to the server in batches. Here, each new batch begins before the old one has been
// sent.
TEST_F(Farming, QuickBatchesAllArrive) {
    const auto plots = PutRow(Plot, 3);
    const int64_t hives[] = {PutGrowing(Hive, {20, 23}, Honey, 10, 20), PutGrowing(Hive, {23, 23}, Honey, 10, 20)};
    // Pays for two plots at 5 gold each, but not for the third.
    Player().info->gameData->gold = 12;
    Start();
    for (const int64_t plot : plots) {
        // A batch can begin when the one before has ended, even if that one hasn't been sent.
        // While a batch is open, a second one is refused.
        EXPECT_TRUE(Start_Farming_Select());
        EXPECT_FALSE(Start_Farming_Select());
        EXPECT_EQ(Do_Farming_Select_One(*Shown(plot), Carrots, Plot), plot != plots.back());
        EXPECT_TRUE(End_Farming_Select(0.5f));
    }
    // A tap on the balloon harvests without the tool, so each hive adds to the harvest batches on
    // its own.
    for (const int64_t hive : hives) Shown(hive)->OnClicked_UIBalloon();
    Until([] { return FarmingSelectState() == eBatchState::None && FarmingHarvestState() == eBatchState::None; });
    game.Wait(3);
    // The third batch held nothing, so no request was made for it.
    EXPECT_EQ(CountAsked<SelectFarmObjectReq>(), 2);
    EXPECT_EQ(Owned(1025), 2);
    ExpectSameAsServer();
}

TEST_F(Farming, ATreeIsFelledForTheLastTimeAndWildThingsComeBack) {
    const int64_t pine = PutRipePine();
    // Ripens after 500 seconds, so the skips of 900 below make the flowers ripe for each round.
    const int64_t flowers = PutGrowing(Flowers, {0, 0}, Wildflowers, 500, 0);
    const auto fell = "tap item:2201\ndrag Farming_GatherTool/Tool item:2201\nwait 4";
    Play(fell);
    EXPECT_TRUE(FarmOf(pine).IsGrowing());
    ExpectSameAsServer();
    Play("skip 900\nwait 5");
    Play(fell);
    // After the second cut, the tree has left both the screen and the game's home.
    EXPECT_FALSE(Shown(pine) || Home().GetFieldObjectByFieldObjectUniqueKey(pine));
    for (int round = 1; round <= 2; ++round) {
        ExpectSameAsServer();
        Shown(flowers)->OnReleaseObject(false);  // a sign may cover the flowers, so a tap could miss them
        game.Wait(4);
        // A round brings at least two, and then the flowers grow again. Unlike the tree, they
        // don't run out.
        EXPECT_EQ(Owned(1037) >= 2 * round && FarmOf(flowers).IsGrowing(), true);
        ExpectSameAsServer();
        Play("skip 900\nwait 1");
    }
}

TEST_F(Farming, ANewLevelIsSeenBeforeTheNextTreeIsOffered) {
    PutGrowing(Pine, {20, 20}, Timber, 10, 20);
    StandBeforeALevel();
    // The harvest brings a new level and also fells the pine for good, so two windows want to
    // open.
    Play("tap item:2201\ndrag Farming_GatherTool/Tool item:2201\nuntil CHR_LevelUP_Result\nwait 3");
    EXPECT_FALSE(ScriptedGame::GetTopBox());
    // The offer of a new tree comes once the level window is closed.
    Play("tap CHR_LevelUP_Result/Close\nuntil MessageBox/Ok");
}

TEST_F(Farming, NoTreeIsOfferedWhereThePlayerHasGoneMeanwhile) {
    PutGrowing(Pine, {20, 20}, Timber, 10, 20);
    PutGrowing(Maple, {22, 20}, MapleWood, 10, 20);
    // Gives the player a second room to go to.
    ChangePlayer([](RequestContext& context) { AddField(*context.player.fields, *DBC_FieldList::GetData(11, true)); });
    StandBeforeALevel(9);
    // The short waits are part of the test. The player must open the menu and leave while the
    // harvest is still running, so that the offer becomes due in the other room.
    Play(R"(tap item:2201
            hurry drag Farming_GatherTool/Tool item:2201 item:2202
            wait 1.5
            hurry tap Room_Hud_Menu/Menu
            wait 0.3
            hurry tap Room_Hud_Menu/Rooms
            wait 0.5
            hurry tap Buy_Room_Main/Enter
            until CHR_LevelUP_Result
            tap CHR_LevelUP_Result/Close
            until SubRoom_Edit_Menu/Leave
            wait 3
            expect !MessageBox)");
}

TEST_F(Farming, TheNextTreeIsOfferedOnlyWhenThePurchaseOfTheLastOneIsOver) {
    PutGrowing(Pine, {20, 20}, Timber, 10, 20);
    PutGrowing(Maple, {22, 20}, MapleWood, 10, 20);
    // Too little for a new tree, so the purchase leads on to the gem shop.
    ChangePlayer([](RequestContext& context) { context.player.info->gameData->gold = 20; });
    // Both trees are felled in one drag, so two offers wait in line. The pine comes first, and the
    // maple must not come up while the shop is open or the pine is still being placed. Cancelling
    // the pine ends its purchase and lets the maple follow.
    Play(R"(tap item:2201
            drag Farming_GatherTool/Tool item:2201 item:2202
            until MessageBox 소나무
            tap MessageBox/Ok
            tap Menu_Focus_Edit_4B/Confirm
            tap NotEnough_Gold/Ok
            until Shop_Cash
            wait 2
            expect !MessageBox
            tap Shop_Cash/Close
            tap Menu_Focus_Edit_4B/Cancel
            until MessageBox 단풍나무
            tap MessageBox/Ok
            tap Menu_Focus_Edit_4B/Cancel)");
}

TEST_F(Farming, TwoHarvestsOfferEachKindOfTreeOnce) {
    // With a maple as the second tree, a second offer follows the pine's. With two pines, one
    // offer is enough, so nothing may follow.
    const std::tuple<int32_t, int32_t, std::string> cases[] = {{Maple, MapleWood, "until MessageBox 단풍나무"},
                                                               {Pine, Timber, "wait 3\nexpect !MessageBox"}};
    for (const auto& [second, wood, then] : cases) {
        ClearHome();
        PutGrowing(Pine, {19, 22}, Timber, 10, 20);
        PutGrowing(second, {24, 22}, wood, 10, 20);
        // The first round has raised the level, so the player is set back before each round.
        StandBeforeALevel(9);
        // The second harvest begins while the first still runs, and the level window holds both
        // offers back. They are therefore waiting together when it closes.
        Play(R"(restart
                tap tile:19,22
                hurry drag Farming_GatherTool/Tool tile:19,22
                wait 0.2
                hurry tap tile:24,22
                wait 0.5
                hurry drag Farming_GatherTool/Tool tile:24,22
                until CHR_LevelUP_Result
                tap CHR_LevelUP_Result/Close
                until MessageBox 소나무
                tap MessageBox/Cancel
                )" +
             then);
    }
}

TEST_F(Farming, NoTreeIsOfferedWhileThePlayerDecorates) {
    PutGrowing(Pine, {20, 20}, Timber, 10, 20);
    StandBeforeALevel(9);
    // The offer is kept and not dropped: it stays away while the player decorates, and comes after
    // the save.
    Play(R"(tap item:2201
            hurry drag Farming_GatherTool/Tool item:2201
            wait 0.8
            hurry tap Room_Hud_Menu/Decorate
            until CHR_LevelUP_Result
            tap CHR_LevelUP_Result/Close
            wait 3
            expect !MessageBox
            tap Room_Hud_BottomEdit/Save
            until MessageBox 소나무)");
}

// A tap on an object's balloon doesn't move the camera, so the object may still be at the screen's edge.
TEST_F(Farming, TheToolStaysOnTheScreenWhenItsObjectStandsAtTheEdge) {
    // The second drag names fixed points: the tool must lie at 107,520 and the tree at 30,630. If
    // the layout of the tool or the zoom in ExpectFelled changes, these points must change too.
    ExpectFelled("at:600,900 at:400,900 at:270,900 at:270,900", "at:107,520 at:30,630");
}

TEST_F(Farming, TheFieldStaysUnderAToolThatIsTakenNearAnEdge) {
    ExpectFelled("at:500,1000 at:500,800 at:500,560 at:500,560", "at:360,180 at:360,240");
}

TEST_F(Farming, AGrowingTreeAtTheEdgeCanBeFinishedAtOnce) {
    const int64_t pine = PutGrowing(Pine, {20, 20}, Timber, 10, 20);
    Play("scroll item:2201\ndrag at:300,900 at:500,900 at:620,900 at:620,900\nwait 1");
    VtUIMode::WindowFarmingProgress()->ShowFarmInfo(*Shown(pine));
    Play("wait 1\ntap Farming_Progress/Finish\nexpect Cash_Pay_Ask");
}

TEST_F(Farming, ATreeRipensWhileItsHarvestIsInTheBackground) {
    const int64_t pine = PutRipePine();
    Play("tap item:2201\ndrag Farming_GatherTool/Tool item:2201");
    // The game shows the harvest but hasn't finished it when it goes into the background.
    ASSERT_EQ(FarmOf(pine).CurrentStatus(), CDFarm::eStatus::HarvestByClientStart);
    // The pause is longer than the pine needs to grow again. On its return, the game must skip the
    // growing stages and show a ripe tree.
    Play("pause 1000\nwait 4");
    EXPECT_EQ(FarmOf(pine).CurrentStatus(), CDFarm::eStatus::Complete);
}

TEST_F(Farming, AMineWorksThroughItsOrders) {
    const int64_t mine = Put(Mine, {17, 17});
    PutInBag(SproutPotion, 1);
    Player().info->gameData->gold = 5000;
    // The first drag fills two slots: the first works and the second waits. Slot 3 is bought, and
    // the next drag adds an order there, since slot 1 is taken. When the first order is finished
    // with gems, the second starts before the first is collected. Collecting then moves the others
    // up, so slot 3 is empty again.
    Play(R"(tap item:2401
            drag Farming_Bottom_List/Card Mine_MultiSlot/Slot1/Card Mine_MultiSlot/Slot2/Card
            until !Farming_Bottom_List
            expect Mine_MultiSlot/Slot1/Work
            expect Mine_MultiSlot/Slot2/Wait
            tap Mine_MultiSlot/Slot3/Locked
            tap invenroty_popup_expand/Gold
            drag Farming_Bottom_List/Card Mine_MultiSlot/Slot1/Card Mine_MultiSlot/Slot3/Card
            tap Mine_MultiSlot/Slot1/Content
            tap Mine_Progress/Finish
            tap Cash_Pay_Ask/Ok
            expect Mine_MultiSlot/Slot2/Work
            tap Mine_MultiSlot/Slot1/Content
            expect Mine_MultiSlot/Slot1/Work
            expect Mine_MultiSlot/Slot3/Empty
            tap Mine_MultiSlot/Close)");
    EXPECT_EQ(Owned(Stone), 5);
    // Three orders at 8 gold each and 2500 for the slot leave 2476.
    EXPECT_EQ(Gold(), 5000 - 3 * 8 - 2500);
    ExpectSameAsServer();

    // The mine's window is closed. The mine must still notice that its orders are finished.
    Play("skip 1200\nwait 1");
    ExpectSameAsServer();
    // The second slot is emptied first, so a finished order needn't wait for the one before it.
    Play(R"(restart
            tap item:2401
            tap Mine_MultiSlot/Slot2/Content
            tap Mine_MultiSlot/Slot1/Content
            wait 3)");
    // Five stones from each of the three orders.
    EXPECT_EQ(Owned(Stone), 15);
    ExpectSameAsServer();
    // Orders are filled from the front. With slot 1 empty, a card that is dropped on slot 2 does
    // nothing.
    Play(R"(drag Farming_Bottom_List/Card Mine_MultiSlot/Slot2/Card
            expect Mine_MultiSlot/Slot2/Empty
            drag Farming_Bottom_List/Card Mine_MultiSlot/Slot1/Card)");
    EXPECT_TRUE(FarmOf(mine).IsGrowing());
    ExpectSameAsServer();
    // A potion does nothing to an empty slot.
    Play(R"(tap Mine_MultiSlot/Slot1/Content
            drag Farming_Bottom_List/Card Mine_MultiSlot/Slot2/Card Mine_MultiSlot/Slot1/Card)");
    EXPECT_TRUE(FarmOf(mine).IsAmpouleItem());
}

TEST_F(Farming, AMineThatWasPutAwayKeepsItsSlots) {
    Put(Mine, {21, 21});
    Player().info->gameData->gold = 5000;
    Play(R"(tap item:2401
            wait 2
            tap Mine_MultiSlot/Slot3/Locked
            tap invenroty_popup_expand/Gold
            expect Mine_MultiSlot/Slot3/Empty
            drag Farming_Bottom_List/Card Mine_MultiSlot/Slot1/Card Mine_MultiSlot/Slot2/Card
            until Mine_MultiSlot/Slot2/Wait
            tap Mine_MultiSlot/Close
            until Room_Hud_Menu)");
    // The first round puts the mine away and places it again in one edit. The second saves in
    // between, so the mine is really stored.
    for (const char* between :
         {"", "tap Room_Hud_BottomEdit/Save\n until Room_Hud_Menu\n tap Room_Hud_Menu/Decorate"}) {
        Play(
            "tap Room_Hud_Menu/Decorate\n tap item:2401\n tap Room_Menu_Focus_Edit/Keep\n tap "
            "Farming_Edit_Store_Ask/One");
        Play(between);
        // The empty string stands for the round without a save in between.
        const bool isOneEdit = !between[0];
        Play(R"(tap Room_Hud_BottomEdit/Tabs/Farm
                tap Room_Hud_BottomEdit/List/EditSlot
                tap invenroty_popup_info/Use
                tap Room_Menu_Focus_Edit/Confirm
                tap Room_Hud_BottomEdit/Save
                until Room_Hud_Menu
                tap item:2401
                wait 2
                expect Mine_MultiSlot/Slot3/Empty)");
        // Within one edit, the mine keeps its orders. If it was stored in between, they are gone,
        // but the slot that was bought is still there in both rounds.
        Play(isOneEdit ? "expect Mine_MultiSlot/Slot2/Wait" : "expect Mine_MultiSlot/Slot1/Empty");
        Play("tap Mine_MultiSlot/Close\n until Room_Hud_Menu");
        ExpectSameAsServer();
    }
}

TEST_F(Farming, WhatIsPutAwayAndPlacedAgainBeforeTheSaveHasOnlyMoved) {
    struct Producer {
        int32_t itemId, farmId;
        TileCoord tile;
    };
    const Producer producers[] = {{Plot, Wheat, {17, 17}}, {2101, 831, {19, 17}}, {2301, 851, {22, 17}},
                                  {2302, 852, {25, 17}},   {2304, 854, {17, 21}}, {2701, 876, {20, 21}}};
    // Leaves 6000 seconds for each, so nothing ripens during the test.
    for (const auto& [itemId, farmId, tile] : producers) PutGrowing(itemId, tile, farmId, 36000, 30000);
    // A copy, because the save changes the server's list.
    const List<UserFieldObject> before = Player().fields->velmoraFieldObjects;
    Play("tap Room_Hud_Menu/Decorate\n tap Room_Hud_BottomEdit/Tabs/Farm");
    // Each object goes into the bag, is taken out, goes back by Cancel and is taken out again.
    // Even this detour must not make it a new object. One is finished before the next begins, so
    // the list's first slot is the right one.
    for (const Producer& producer : producers)
        Play(Format(R"(tap item:{0}
                       tap Room_Menu_Focus_Edit/Keep
                       tap Farming_Edit_Store_Ask/One
                       tap Room_Hud_BottomEdit/List/EditSlot
                       tap invenroty_popup_info/Use
                       tap Room_Menu_Focus_Edit/Cancel
                       tap Room_Hud_BottomEdit/List/EditSlot
                       tap invenroty_popup_info/Use
                       tap Room_Menu_Focus_Edit/Confirm)",
                    producer.itemId));
    Play("shot farm-moved.png\n tap Room_Hud_BottomEdit/Save\n until Room_Hud_Menu");
    for (const UserFieldObject& old : before) {
        const List<UserFieldObject>& objects = Player().fields->velmoraFieldObjects;
        const auto now = std::ranges::find(objects, old.id, &UserFieldObject::id);
        // Finding the old id shows that the object was moved, and not stored and deployed anew.
        // The check must end the test on failure, since the next line reads the record.
        ASSERT_NE(now, objects.end()) << old.itemId;
        EXPECT_EQ(now->harvestTime, old.harvestTime) << old.itemId;
    }
    ExpectSameAsServer();
}

TEST_F(Farming, OneBucketServesCowAndSheepButNotTheHens) {
    const std::vector animals{PutGrowing(2302, {20, 20}, 852, 10, 20), PutGrowing(2301, {22, 20}, 851, 10, 20),
                              PutGrowing(2303, {24, 20}, 853, 10, 20)};
    Play(R"(tap item:2302
            drag Farming_GatherTool/Tool item:2302 item:2301 item:2303
            wait 4)");
    // The animals stand in the order of the drag. The middle one needs another tool: the bucket
    // passes it by and still serves the one behind it.
    EXPECT_THAT(StatusOf(animals), ElementsAre(Status::Produce1, Status::Complete, Status::Produce1));
    EXPECT_EQ(std::pair(Owned(1022), Owned(1023)), std::pair(4, 4));
    ExpectSameAsServer();
    Play("tap item:2302\nuntil Farming_Progress");
}

TEST_F(Farming, TheShellBasinTakesABasketForEachOrder) {
    constexpr int32_t Basket = 1049, Shell = 1036;
    Put(2402, {21, 21});
    PutInBag(Basket, 1);
    PutInBag(SproutPotion, 2);
    // The single basket goes into the first order, so slot 2 stays empty. The potion is then
    // offered in the same list and given to the order that is running.
    Play(R"(tap item:2402
            drag Farming_Bottom_List/Card Mine_MultiSlot/Slot1/Card Mine_MultiSlot/Slot2/Card
            expect Mine_MultiSlot/Slot1/Work
            expect Mine_MultiSlot/Slot2/Empty
            tap Mine_MultiSlot/Slot1/Content
            drag Farming_Bottom_List/Card Mine_MultiSlot/Slot1/Card
            until !Farming_Bottom_List)");
    // One basket and one of the two potions have been used.
    EXPECT_EQ(std::pair(Owned(Basket), Owned(SproutPotion)), std::pair(0, 1));
    Play(R"(skip 3600
            wait 5
            tap Mine_MultiSlot/Slot1/Content
            wait 3
            tap Farming_Bottom_List/Card
            until invenroty_popup_info)");
    EXPECT_EQ(Owned(Shell), 3);
    ExpectSameAsServer();
}

TEST_F(Farming, TheBasinLeadsToTheWorkbenchAndBackToTheOldView) {
    Put(2402, {21, 21});
    Put(4501, {17, 17});
    Start();
    // Taken before the first window opens. Both the basin and the workbench move the camera, so
    // the old zoom must survive two windows and not be overwritten by the second.
    const float zoom = CameraCtrl::instance->MainCamera->zoom;
    Play(R"(tap item:2402
            wait 2
            tap Farming_Bottom_List/Card
            tap invenroty_popup_info/Craft
            until Craft_Ready
            wait 2
            tap Craft_Ready/Close
            until Mine_MultiSlot
            wait 2
            tap Mine_MultiSlot/Close
            until Room_Hud_Menu
            wait 2)");
    EXPECT_FLOAT_EQ(CameraCtrl::instance->MainCamera->zoom, zoom);
}

TEST_F(Farming, TheListsPointAtWhatWasAskedFor) {
    constexpr int32_t Strawberries = 817, Strawberry = 1007, RareSeeds = 1077;  // RareSeeds: found among strawberries
    Put(Plot, {20, 20});
    PutGrowing(Plot, {22, 20}, Wheat, 3000, 0);
    PutGrowing(Mine, {20, 23}, 861, 600, 0);
    PutInBag(SproutPotion, 1);
    Start();
    // Counts the highlights that are on the screen at the moment.
    const auto highlights = [] {
        return VtUIPanelIndicatorMgr::Get()->GetNode().GetAllBelow<VtUIIndicator>(false).size();
    };
    // Opens the object's window, where exactly one card must be marked. Closing the window must
    // clear the mark.
    const auto expectOne = [&](const std::string& object, const std::string& window) {
        Play("tap " + object);
        EXPECT_EQ(highlights(), 1u) << window;
        Play("tap " + window + "/Close\nexpect !Ampoule_Info\nwait 1");
        EXPECT_EQ(highlights(), 0u) << window;
    };
    VtUIMode::WindowFarmingBottomList()->FocusIndicatorByFarmID(Strawberries, eVtIndicatorOption::Normal);
    expectOne("tile:20,20", "Farming_Bottom_List");
    // The strawberry itself and the seeds that turn up among strawberries both lead to the card
    // that grows strawberries.
    for (const int32_t wanted : {Strawberry, RareSeeds}) {
        VtGetItemMgr::OnClickQuickMove(eQuickMove::Farm, DBC_ItemData::GetData(wanted, true), 0);
        expectOne("tile:20,20", "Farming_Bottom_List");
    }
    VtUIMode::WindowAmpouleBottomList()->FocusItemId = SproutPotion;
    expectOne("tile:22,20", "Ampoule_Bottom_List");
    // The mine shows potions in the same list as its orders, so the potion is asked for there by
    // its item id.
    VtUIMode::WindowFarmingBottomList()->FocusIndicatorByFarmID(SproutPotion, eVtIndicatorOption::DespawnByTouch);
    expectOne("item:2401", "Mine_MultiSlot");
}

TEST_F(Farming, AListDoesNotComeBackAfterAnotherObjectsList) {
    constexpr int32_t StarlitCarrots = 821;
    Put(GlassBed, {18, 18});
    PutGrowing(GlassBed, {20, 18}, StarlitCarrots, 600, 0);
    PutGrowing(GlassBed, {22, 18}, StarlitCarrots, 10, 20);
    Put(Mine, {22, 22});
    PutInBag(SproutPotion, 1);
    // Goes from one object straight to another several times, so that the second window replaces
    // the first. Closing the second must lead back to the HUD and not to the first one's list. The
    // last step goes from an empty bed to a ripe one, where the tool must appear without the
    // seeds.
    Play(R"(tap item:2401
            drag Farming_Bottom_List/Card Mine_MultiSlot/Slot1/Card
            tap Mine_MultiSlot/Close
            tap tile:18,18
            tap tile:20,18
            tap Ampoule_Bottom_List/Close
            until Room_Hud_Menu
            tap tile:20,18
            tap item:2401
            tap Mine_MultiSlot/Close
            until Room_Hud_Menu
            tap tile:18,18
            tap tile:22,18
            until Farming_GatherTool
            expect !Farming_S_Bottom_List)");
}

TEST_F(Farming, AFullMineOffersNothingToDigEvenIfALinkAskedForIt) {
    constexpr int32_t Stone = 1032;
    PutGrowing(Mine, {20, 23}, 861, 600, 0);
    // One order is running already. The second fills the last open slot, since slot 3 is still
    // locked.
    Play(R"(tap item:2401
            drag Farming_Bottom_List/Card Mine_MultiSlot/Slot2/Card
            tap Mine_MultiSlot/Close)");
    // The link would normally mark the stone in the list. With no free slot there must be no list,
    // even though a mark is waiting.
    VtGetItemMgr::OnClickQuickMove(eQuickMove::Farm, DBC_ItemData::GetData(Stone, true), 0);
    Play(R"(tap item:2401
            expect Mine_MultiSlot/Slot2/Wait
            expect !Farming_Bottom_List)");
}

TEST_F(Farming, WhatANewLevelUnlocksIsOpenAtOnceInTheMineThatBroughtIt) {
    Put(Mine, {20, 23});
    Player().info->gameData->level = Player().info->profile->level = 7;
    // The stones from one order are enough to reach level 8.
    ChangePlayer([&](RequestContext&) { ServerWallet().exp = DBC_LevelTable::GetData(8, true)->UserExp - 1; });
    // The mine's window stays open behind the level window. It must then offer slot 3 for sale
    // without being opened again.
    Play(R"(tap item:2401
            drag Farming_Bottom_List/Card Mine_MultiSlot/Slot1/Card
            skip 600
            wait 1
            tap Mine_MultiSlot/Slot1/Content
            until CHR_LevelUP_Result
            wait 1
            tap CHR_LevelUP_Result/Close
            tap Mine_MultiSlot/Slot3/Locked
            until invenroty_popup_expand)");
}

TEST_F(Farming, ShellsWashUpOnceTheBeachIsOpen) {
    constexpr int32_t Shells = 2603, Beach = 7;
    // A spot that is there before the beach is opened. After 20 seconds it is ripe, but it must
    // show neither a shell nor a balloon.
    const int64_t early = PutGrowing(Shells, {0, 0}, 883, 10, 0);
    Player().info->gameData->cashFree = 10'000;
    Play("skip 20\nwait 1");
    EXPECT_FALSE(Shown(early)->IsSpriteActive() || Shown(early)->IsHaveBalloon());

    OpenZone(Beach);
    Play("skip 3000\nwait 1");
    int onTheBeach = 0;
    // Counts the new spots that are visible, have a balloon and lie within the beach's tiles. The
    // early spot is left out.
    for (VtPlacementObject* spot : Objects().GetFurnituresByItemId(Shells))
        onTheBeach += spot != Shown(early) && spot->IsSpriteActive() && spot->IsHaveBalloon() &&
                      spot->MyCoord().x >= 30 && spot->MyCoord().y <= 12;
    EXPECT_EQ(onTheBeach, 8);
    // A tap gathers one spot, which gives one shell.
    Play("tap item:2603\nwait 4");
    EXPECT_EQ(Owned(1036), 1);
}

TEST_F(Farming, TheWoodHasMoreToGatherThanTheYardAndMoreAgainAtHigherLevels) {
    constexpr int32_t Wood = 6, Branches = 2602, Feathers = 2604;
    const auto countSpots = [] {
        size_t spots = 0;
        for (const int32_t kind : {Flowers, Branches, Feathers}) spots += Objects().GetFurnituresByItemId(kind).size();
        return spots;
    };
    Player().info->gameData->cashFree = 10'000;
    // Set before the start, so that the first count belongs to level 9.
    Player().info->gameData->level = 9;
    Start();
    OpenZone(Wood);
    Play("skip 2500\nwait 1");
    EXPECT_EQ(countSpots(), 3u);
    Player().info->gameData->level = 15;
    // The level was changed on the server alone, so the game must load it again. The skipped time
    // lets the new spots grow.
    Play("restart\nskip 2500\nwait 1");
    EXPECT_EQ(countSpots(), 7u);
}

TEST_F(Farming, ThePriceOfABatchIsReportedOnce) {
    const auto plots = PutRow(Plot, 2);
    Start();
    // Forgets what was reported during the start, so that the count below is about this batch.
    Platform().ForgetCalls();
    Start_Farming_Select();
    Do_Farming_Select_One(*Shown(plots[0]), Carrots, Plot);
    Do_Farming_Select_One(*Shown(plots[1]), Wheat, Plot);
    End_Farming_Select(0);
    PlayOn();
    // 5 gold for the carrots and 9 for the wheat.
    EXPECT_EQ(Gold(), 1000 - 5 - 9);
    const auto isSpending = [](const StandIn::Call& call) { return call.arguments[0].ToString() == "UseCurrency"; };
    // Two crops with different prices still make a single report.
    EXPECT_EQ(std::ranges::count_if(Platform().GetCalls("Stash"), isSpending), 1);
}

TEST_F(Farming, TheTutorialFarmsWithoutTheServer) {
    const auto plots = PutRow(Plot, 2);
    Play("tap tile:20,20");
    // Set after the tap, so the list opens in the usual way and the calls below run as in the
    // tutorial.
    Constants::IsStartTutorial = true;
    EXPECT_FALSE(Do_Farming_Complete(*Shown(plots[0])));
    EXPECT_TRUE(Do_Farming_Select_One(*Shown(plots[0]), Carrots, Plot));
    EXPECT_FALSE(Do_Farming_Select_One(*Shown(plots[0]), Carrots, Plot));
    // Longer than carrots need. In the tutorial the crop doesn't grow by itself: it stays in its
    // first stage until Do_Farming_Complete ripens it.
    game.Wait(70);
    EXPECT_EQ(FarmOf(plots[0]).CurrentStatus(), Status::Produce1);
    EXPECT_EQ(FarmOf(plots[0]).CurrentPassValue(), 0);
    EXPECT_TRUE(Do_Farming_Complete(*Shown(plots[0])));
    EXPECT_TRUE(Do_Farming_Harvest_One(*Shown(plots[0])));
    // Neither a plot that was just harvested nor one that was never sown gives anything.
    EXPECT_FALSE(Do_Farming_Harvest_One(*Shown(plots[0])) || Do_Farming_Harvest_One(*Shown(plots[1])));
    game.Wait(4);
    // The flag is shared by the whole program, so later tests would run as a tutorial if it stayed
    // set.
    Constants::IsStartTutorial = false;
    const VtTutorialManager& tutorial = *VtTutorialManager::GET();
    // The last value is the plot's item id and not the carrot's.
    EXPECT_EQ(std::tie(tutorial.Crops_Plants_Count, tutorial.Harvest_Item_Count, tutorial.Harvest_Now_ItemId),
              std::tuple(1, 1, Plot));
    EXPECT_EQ(CountAsked<SelectFarmObjectReq>() + CountAsked<HarvestFarmedObjectReq>(), 0);
    // The server knows nothing of this crop, so the game must be back at the same gold, items and
    // empty plots.
    ExpectSameAsServer();
}

TEST_F(Farming, TheTooltipShowsThreeDifferentOutputs) {
    PutInBag(Carrot, 1000);
    Start();
    // A copy, so that the changes below don't reach the shared table.
    DBC_FarmData row = *DBC_FarmData::GetData(821, true);
    // The carrot is named twice but shown once. This leaves the second and third places for the
    // stone and 1033, and 1034 isn't shown.
    row.GetItemIdArray = {Carrot, Carrot};
    row.RareItemIdArray = {Stone, 1033, 1034};
    CDFarmData& info = *CDFarmData::Get();
    info.InitFarmData(row);
    EXPECT_EQ(info.MultiType1->GetItemHaveCount(), "999+");
    EXPECT_EQ(std::pair(info.MultiType2->ItemId(), info.MultiType3->ItemId()), std::pair(Stone, 1033));
    info.InitFarmData(*DBC_FarmData::GetData(861, true));  // the tooltip doesn't reveal the rare products of a mine
    EXPECT_FALSE(info.MultiType2->IsShow());
    // The fixed 60 seconds come off first, and then 15 percent of the rest: 540 - 81 = 459.
    EXPECT_EQ(BuffedGrowthTime(600, 60, 15), 459);
    // A negative percentage doesn't make a crop grow longer.
    EXPECT_EQ(BuffedGrowthTime(600, 0, -10), 600);
}

TEST_F(Farming, TheServerRefusesABatchWhole) {
    using enum Ref_CmdResult;
    const int64_t empty = Put(Plot, {20, 20}), ripe = PutGrowing(Plot, {21, 20}, Carrots, 60, 100);
    const int64_t young = PutGrowing(Plot, {22, 20}, Carrots, 60, 0), mine = Put(Mine, {22, 22});
    Player().info->gameData->level = 4;
    PutInBag(SproutPotion, 1);
    const int32_t home = Player().info->gameData->mainFieldId;
    const auto plant = [&](List<SelectedFarmObject> entries) {
        SelectFarmObjectReq req;
        req.fieldSeq = home;
        req.selectedFarmObjects = std::move(entries);
        return RefusalOf(game, req);
    };
    const auto harvest = [&](List<HarvestFarmObject> entries) {
        HarvestFarmedObjectReq req;
        req.fieldSeq = home;
        req.harvestFarmObjects = std::move(entries);
        return RefusalOf(game, req);
    };
    // The whole player as text, so that a refused request can't change anything unnoticed.
    const std::string before = JsonMapper::ToJson(Player());
    // The first entry alone would be fine, but the second plot is already sown. The first must
    // stay empty too.
    EXPECT_EQ(plant({{empty, Carrots, 0}, {young, Carrots, 0}}), CANNOT_FARMING_SELECT);
    EXPECT_EQ(plant({{empty, 818, 0}}), CANNOT_FARMING_SELECT);  // pumpkins need level 12
    // Honey doesn't grow on a plot.
    EXPECT_EQ(plant({{empty, Honey, 0}}), UNUSABLE_FOR_SELECTED_FARMING_OBJECT);
    // A mine takes no orders through the request for sowing.
    EXPECT_EQ(plant({{mine, 861, 0}}), INVALID_FIELD_OBJECT);
    // The same plot twice in a batch is refused, or it would be harvested double.
    EXPECT_EQ(harvest({{ripe, 0}, {ripe, 0}}), NIMBO_INVALIDPARAMETER);
    EXPECT_EQ(harvest({{ripe, 0}, {young, 0}}), NOT_YET_HARVEST_TIME);
    EXPECT_EQ(JsonMapper::ToJson(Player()), before);

    // A client can't backdate its sowing, and can harvest a crop only once.
    EXPECT_EQ(plant({{empty, Carrots, -100'000}}), SUCCESS);
    EXPECT_EQ(harvest({{empty, 0}}), NOT_YET_HARVEST_TIME);
    EXPECT_EQ(harvest({{ripe, 0}}), SUCCESS);
    EXPECT_EQ(harvest({{ripe, 0}}), NOT_YET_HARVEST_TIME);
}

// A drag over many beds may take a minute, so the client says how long ago it sowed each bed. If the client names a
// time before the player's last harvest, the server uses the time of that harvest instead.
TEST_F(Farming, NothingWasSownBeforeTheLastHarvest) {
    const std::vector<int64_t> plots = PutRow(Plot, 14, 100);
    SelectFarmObjectReq plant;
    HarvestFarmedObjectReq harvest;
    plant.fieldSeq = harvest.fieldSeq = Player().info->gameData->mainFieldId;
    for (const int64_t plot : plots) {
        // Claims a minute ago, which is just what carrots need. If the server believed it, they
        // would be ripe at once.
        plant.selectedFarmObjects.push_back({plot, Carrots, -60'000});
        harvest.harvestFarmObjects.push_back({plot, 0});
    }
    // The harvest must come first: its time is the earliest that the sowing can then claim.
    EXPECT_EQ(RefusalOf(game, harvest), Ref_CmdResult::SUCCESS);
    EXPECT_EQ(RefusalOf(game, plant), Ref_CmdResult::SUCCESS);
    EXPECT_EQ(RefusalOf(game, harvest), Ref_CmdResult::NOT_YET_HARVEST_TIME);
}

TEST_F(Farming, AWellKeptHomeGivesMoreRareFinds) {
    // Without clothes, nothing the player wears can influence the first count.
    Player().info->equipedDressroomItems.clear();
    const auto countFinds = [&] {
        UserFarmData crop;
        ChangePlayer([&](RequestContext& context) {
            DBC_FarmData row = *DBC_FarmData::GetData(Carrots, true);
            row.RareItemIdArray = {Stone};
            // Out of 115, so a draw finds a stone in about 87 of 100 cases. With 500 draws it is
            // practically impossible that none misses.
            row.RareItemRateArray = {100};
            row.RareItemRateMax = 115;
            row.RareItemCnt = 500;
            // The finds are drawn when the crop is sown, so they can be counted without waiting
            // for a harvest. The crop is a local record and stands in no home.
            Sow(context, crop, row, 0);
        });
        return crop.gachaRareItemIdList.size();
    };
    EXPECT_LT(countFinds(), 500);
    // The beds go straight into the server's records, so they can share a tile. So many of them
    // raise the chance until no draw misses.
    for (int i = 0; i < 500; ++i) Put(Bed, {20, 32});
    EXPECT_EQ(countFinds(), 500);
}

// Makes farming requests fail. The game must then show what the server has.
class FarmingFailure : public Farming, public testing::WithParamInterface<const char*> {
protected:
    // Plays the steps. The request of the last step fails.
    void Spoil(const std::string& steps) {
        // Finds the start of the last step, to put the failure directly before it: "tap A\ndrag B
        // C" becomes "tap A\nfail silent\ndrag B C". There must be at least two steps, because
        // substr throws if no line break is found.
        const size_t last = steps.rfind('\n');
        Play(steps.substr(0, last) + "\nfail " + GetParam() + steps.substr(last));
        // Closes the messages about the failure, and lets the game repeat requests or load the
        // home again before the comparison.
        PlayOn();
        ExpectSameAsServer();
    }
};

TEST_P(FarmingFailure, Planting) {
    PutRow(Plot, 4);
    Spoil(PlantRow);
}

TEST_P(FarmingFailure, Potions) {
    // The wheat takes much longer than the test, so no crop ripens while the game recovers.
    for (int x = 20; x < 24; ++x) PutGrowing(Plot, {x, 20}, Wheat, 3000, 0);
    PutInBag(SproutPotion, 5);
    Spoil(PourOnRow);
}

TEST_P(FarmingFailure, Harvest) {
    PutRow(Plot, 4, 100);
    Spoil(HarvestRow);
    // The harvest may succeed in the end or not, but it must not be counted twice.
    EXPECT_LE(Owned(Carrot), 8);
}

TEST_P(FarmingFailure, AWildSpot) {
    const int64_t flowers = PutGrowing(Flowers, {0, 0}, Wildflowers, 10, 20);
    // Can't use Spoil, because the flowers are harvested by a call and not by a step of the
    // script.
    Play(std::string("fail ") + GetParam());
    Shown(flowers)->OnReleaseObject(false);
    PlayOn();
    // The game may send the harvest again after the failure, so more than one request is fine.
    EXPECT_GE(CountAsked<HarvestFarmedObjectReq>(), 1);
    ExpectSameAsServer();
}

TEST_P(FarmingFailure, TheLastHarvestOfATree) {
    PutGrowing(Pine, {20, 20}, Timber, 10, 20);
    // One cut is left, so the game takes the tree away at once. If the server still has the tree
    // after the failure, it must stand there again.
    Player().fields->velmoraFieldObjects.back().remainedCount = 1;
    Spoil("tap item:2201\ndrag Farming_GatherTool/Tool item:2201");
}

TEST_P(FarmingFailure, Orders) {
    Put(Mine, {21, 21});
    Spoil("tap item:2401\ndrag Farming_Bottom_List/Card Mine_MultiSlot/Slot1/Card");
}

TEST_P(FarmingFailure, TheLastOrder) {
    // The order is ripe already, so the tap collects it and leaves the mine without orders.
    PutGrowing(Mine, {21, 21}, 861, 10, 20);
    Spoil("tap item:2401\ntap Mine_MultiSlot/Slot1/Content");
}

// Runs each test above twice: with the refusal that the server gives for an unripe crop, and with
// "silent".
INSTANTIATE_TEST_SUITE_P(, FarmingFailure, testing::Values("NOT_YET_HARVEST_TIME", "silent"));

}  // namespace
