// Tests of opening treasure boxes, also with requests that the server must refuse.
#include "data/rules/BoxGroups.h"
#include "game/dress/DressTest.h"
#include "game/field/model/CDField.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/items/boxes/VtUILayoutTreasureItemSlot.h"
#include "game/items/boxes/VtUIWindowTreasureBoxSelect.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDHome.h"
#include "generated/data/DBC_BoxData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/field.h"
#include "standin/game/goals/Prizes.h"
#include "standin/game/homes/HomeFields.h"
#include "standin/game/player/PlayerState.h"

using namespace testing;

namespace {

// Opens boxes in the running game and compares the outcome with the server's copy of the player.
class BoxTest : public DressTest {
protected:
    static constexpr int32_t wobbling = 6061, carpenters = 6063, starry = 6064, chest = 6065, parcel = 6066, egg = 8151;

    // Counts what the game believes, which may differ from the server until Differences() has been
    // checked.
    static int32_t Count(int32_t itemId) { return Me().Inventory->GetStackItemCount(itemId); }
    // The player must own the box, since its stack is used at once. Starting again also loads
    // whatever a test has changed on the server before.
    void Show(int32_t itemId) {
        Start();
        const auto stack = Me().Inventory->GetStackItem(itemId);
        VtUIMode::WindowTreaseurBox()->ShowTreasureBox(stack, DBC_BoxData::GetData(stack->ItemData()->BoxId, true),
                                                       true);
        Settle();
    }
    // Chooses the first and the fifth of the carpenter's gifts, but doesn't confirm the choice yet.
    void ChooseTwo() {
        Show(carpenters);
        Play(R"(tap Treasurebox/Open
                tap Treasurebox_Select/Slot/Frame
                tap Treasurebox_Select/Villager
                tap Treasurebox_Select/Open)");
    }
};

// Rates are shares of their own group: 1 of 3 is 33.3333%, and 1 and 3 of 4 are 25% and 75%. An
// item without a rate counts as 0, and a group with no rates at all must not divide by its sum of
// 0.
TEST(BoxRows, ChancesAreOfTheirGroupAndShortColumnsDoNoHarm) {
    DBC_BoxData box;
    box.BoxType = 1;
    box.RanRew1ItemIdListArray = {1, 2, 3};
    box.RanRew1RateListArray = {1, 1, 1};
    box.RanRew3ItemIdListArray = {4, 5, 6};
    box.RanRew3RateListArray = {1, 3};
    box.RanRew7ItemIdListArray = {7};
    std::vector<std::string> texts;
    for (const TreasureItemData& entry : TreasureItemData::ListOf(box))
        texts.push_back(VtUILayoutTreasureItemRateSlot::GetRateText(entry));
    EXPECT_THAT(texts, ElementsAre("[000000][c]33.3333%", "[000000][c]33.3333%", "[000000][c]33.3333%",
                                   "[DB0B0B][c]25%", "[DB0B0B][c]75%", "[DB0B0B][c]0%", "[746148][c]0%"));
    EXPECT_THAT(GetRandomGroups(box), SizeIs(3));

    // Three choices are asked for, but the list has only two different items, so more than two
    // could never be chosen.
    box.SelRewItemCnt = 3;
    box.SelRewItemIdListArray = {1, 2, 1};
    EXPECT_EQ(GetChoiceCount(box), 2);
}

TEST_F(BoxTest, AfterEachRandomBoxTheGameShowsWhatTheServerHas) {
    for (const int32_t box : {wobbling, starry, chest, parcel}) {
        Start();
        // Opens every box of the kind, as the winnings are random and one try may miss a kind of
        // reward.
        while (const int32_t count = Count(box)) {
            Show(box);
            Play("tap Treasurebox/Open\nexpect !Treasurebox\ntap Tutorial_Result/Close");
            // Has to stop the test: a box that is never used up would keep this loop running
            // forever.
            ASSERT_EQ(Count(box), count - 1);
        }
        EXPECT_THAT(Differences(), IsEmpty()) << box;
    }
}

TEST_F(BoxTest, TheOddsOfABoxWithOneGroupSayNothingOfColours) {
    Show(wobbling);
    Play("tap Treasurebox/Rates\nexpect TreasureBox_popup_Rate/Rate 10%\nexpect !TreasureBox_popup_Rate/Note");
}

TEST_F(BoxTest, AHiddenBoxShowsNothingOfTheOneBefore) {
    Show(starry);
    Play("tap Treasurebox/Rates\nexpect TreasureBox_popup_Rate/Rate 5%\nexpect TreasureBox_popup_Rate/Note");
    Play("tap TreasureBox_popup_Rate/Close");
    // Proves that the rates were filled in, so that the 0 for the same item below means they were
    // cleared.
    EXPECT_EQ(VtUIMode::WindowTreaseurBox()->GetBoxItemRate(1038), 4);
    Show(parcel);
    Play("expect Treasurebox/Hidden\nexpect !Treasurebox/Rates");
    EXPECT_EQ(VtUIMode::WindowTreaseurBox()->GetBoxItemRate(1038), 0);
}

TEST_F(BoxTest, ThePlayerChoosesExactlyAsManyGiftsAsTheBoxAllows) {
    ChooseTwo();
    // The bag may already hold planks, so only the gain is compared at the end.
    const int32_t planks = Count(1041);
    // Cancelling drops the earlier choice, so the count starts from 0 again.
    Play(R"(tap Popup_Treasurebox_Select/Cancel
            expect Treasurebox_Select/Chosen/Count (0/2)
            tap Treasurebox_Select/Slot/Frame[2]
            tap Treasurebox_Select/Villager
            tap Treasurebox_Select/Slot/Frame[3]
            expect Treasurebox_Select/Chosen/Count (2/2))");
    game.Wait(3);
    Play(R"(tap Treasurebox_Select/Slot/Frame[2]
            tap Treasurebox_Select/Slot/Frame
            tap Treasurebox_Select/Open
            tap Popup_Treasurebox_Select/Open
            expect Tutorial_Result/Amount +20
            expect !Treasurebox_Select)");
    EXPECT_EQ(Count(1041), planks + 8);
    EXPECT_THAT(Differences(), IsEmpty());
}

TEST_F(BoxTest, WhatDoesNotFitComesByMail) {
    UserInfo& info = *Player().info;
    // With no stack of planks to join and a single slot allowed, the gift cannot enter the bag.
    // This is set before ChooseTwo, which starts the game.
    info.stackItemInventory.Remove(1041);
    info.currentSlotCountOfStackItemInventory = 1;
    ChooseTwo();
    Play(
        "tap Popup_Treasurebox_Select/Open\nexpect Tutorial_Result\nuntil Toast 우편함으로\ntap Tutorial_Result/Close");
    // Nothing entered the bag, so no icon may fly there, and all 8 planks have to be in the mail.
    EXPECT_EQ(VtUIPanelResultObjMgr::Get()->GetResultObjectCount(Ref_RewardType::ITEM), 0);
    EXPECT_EQ(Count(1041), 0);
    EXPECT_THAT(Player().mails.front().items, ElementsAre(Field(&PzItem::quantity, 8)));
    EXPECT_THAT(Differences(), IsEmpty());
}

TEST_F(BoxTest, EveryKindOfRewardReachesThePlayerAsTheServerHasIt) {
    Start();
    std::vector<GivenReward> rewards;
    int32_t zoneId = 0;
    ChangePlayer([&](RequestContext& context) {
        // Looks for a zone of the home field that the player does not own yet, as only such a zone
        // shows that the reward opened it.
        const UserField home = context.player.fields->fields.front();
        for (const Row<DBC_ZoneList> zone : DBC_ZoneList::GetAll())
            if (zone->FieldId == home.fieldId && !FindZone(*context.player.fields, home.fieldSeq, zone->ZoneGroupId))
                zoneId = zone->ZoneId;
        Bag bag(*context.player.info);
        ClothesChanges clothes;
        // Each prize carries the values for all types, and each type takes what it needs. A type
        // added to the enum is therefore tested without a change here.
        for (int32_t type = 1; type < int32_t(Ref_RewardType::Max); ++type)
            rewards.push_back(GivePrize(context,
                                        {.rewardType = type,
                                         .statusValue = 7,
                                         .itemId = 1041,
                                         .itemCnt = 2,
                                         .gfNpcId = 4,
                                         .gfValue = 30,
                                         .zoneId = zoneId},
                                        bag, clothes));
        rewards.push_back(GivePrize(context, ToReward(egg, 1), bag, clothes));
        // Comes after the last prize, since all of them share this one bag.
        bag.Commit();
    });
    // The game applies the same rewards in the same order, and must arrive at the same player.
    for (const GivenReward& reward : rewards) Me().SetByReward_Nimbo(reward);
    Settle();
    EXPECT_THAT(Differences(), IsEmpty());
    const UserGameData& server = ServerWallet();
    const UserMoney money = Me().Profile->GetCurrentMoney();
    EXPECT_EQ(std::tuple(money.mPoint, money.dBadge, money.starJewel),
              std::tuple(server.mPoint, server.dBadge, server.starJewel));
    EXPECT_TRUE(Me().Home->GetFieldByZoneID(zoneId)->GetZone(zoneId, false));
    // Without at least one pet, the comparison of the two sizes would also hold if both were
    // empty.
    EXPECT_GE(Player().info->userPetInfo.size(), 1u);
    EXPECT_EQ(Me().PetHouse->PetList.size(), Player().info->userPetInfo.size());
}

TEST_F(BoxTest, TheServerRefusesWrongChoices) {
    AllowError("");
    // The chest is a random box, so it is refused below only because the player no longer has one.
    Player().info->stackItemInventory.Remove(chest);
    Start();
    // One gift too few, the same gift twice, a pair with an item that is not among the gifts, and
    // a choice from a box that opens at random.
    const std::pair<int32_t, List<int32_t>> choices[] = {
        {carpenters, {1041}}, {carpenters, {1041, 1041}}, {carpenters, {1041, 1001}}, {wobbling, {1031}}};
    for (const auto& [box, itemIds] : choices) {
        SelectBoxReq req;
        req.boxItemId = box, req.selectItemIdList = itemIds;
        EXPECT_TRUE(IsRefused(req));
    }
    // The carpenter's box is refused here because its gifts are chosen, not drawn; 0 is no item at
    // all.
    for (const int32_t box : {carpenters, chest, rose, 0}) {
        OpenRandomBoxReq req;
        req.boxItemId = box;
        EXPECT_TRUE(IsRefused(req)) << box;
    }
}

class BoxFailureTest : public BoxTest, public WithParamInterface<const char*> {};

TEST_P(BoxFailureTest, AfterAFailureTheGameHasTheBoxesThatTheServerHas) {
    AllowError("GameServerError");
    const std::string fail = std::string("fail ") + GetParam();
    // The winnings are shown even if the connection broke and the server's first reply was lost.
    const std::string gain = fail == "fail drop" ? "\nuntil Tutorial_Result/Close\ntap Tutorial_Result/Close" : "";
    Show(starry);
    Play(fail + "\ntap Treasurebox/Open" + gain);
    // After a refusal the box's window stays open and has to be closed by hand.
    if (fail == "fail INVALID_ITEM") Play("tap Treasurebox/Close");
    PlayOn();
    EXPECT_THAT(Differences(), IsEmpty());
    ChooseTwo();
    Play(fail + "\ntap Popup_Treasurebox_Select/Open" + gain);
    // The refusal leaves the question, the choice and the box open one above the other, so it
    // takes three steps back.
    if (fail == "fail INVALID_ITEM") Play("expect Popup_Treasurebox_Select\nback\nback\nback");
    PlayOn();
    // Both failures must really have struck; otherwise the comparisons would pass without testing
    // anything.
    EXPECT_EQ(Server().CountSpoiled(), 2u);
    EXPECT_THAT(Differences(), IsEmpty());
    Open();
}

INSTANTIATE_TEST_SUITE_P(, BoxFailureTest, Values("INVALID_ITEM", "silent", "drop"));

}  // namespace
