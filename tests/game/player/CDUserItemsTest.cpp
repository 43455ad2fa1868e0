// Tests item counts and limits, the free space in the bag, decoration points, and the conditions that unlock things.
#include "core/settings/VtServerConstants.h"
#include "game/field/model/CDFieldObject.h"
#include "game/hud/CDUIOpenConditionRoot.h"
#include "game/player/CDGFInfo.h"
#include "game/player/ContextUtills.h"
#include "game/player/PlayerTest.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_ItemType.h"

using testing::HasSubstr;

namespace {

using Items = PlayerTest;
using Decoration = PlayerTest;
using Conditions = PlayerTest;

TEST_F(Items, AGradedItemHasItsOwnCountAndStacks) {
    // The grade is part of the item id, so the same chair in another grade is a different item
    // with its own stack.
    constexpr int32_t FineChair = 2 * ReformGradeStep + Chair;
    Hold(Chair, 1);
    Hold(FineChair, 99);
    Hold(Stone, 20);  // the bag is full
    Place(FineChair);
    LogIn();
    EXPECT_EQ(me->GetItemCurrentCount(Chair), 1);
    // 99 in the bag and one placed. The placed one takes no room, but the stack itself is full at
    // 99, so one more would need a new slot.
    EXPECT_EQ(me->GetItemCurrentCount(FineChair), 100);
    EXPECT_TRUE(me->IsEnoughInventorySlotCount(Chair, 1));
    EXPECT_FALSE(me->IsEnoughInventorySlotCount(FineChair, 1));
    EXPECT_TRUE(me->IsEnoughItemSlotCount({FineChair}, {1}) & CDUser::StackItemOver);
    // Using up one chair leaves 98 in the stack, which frees no slot for the wood.
    EXPECT_FALSE(me->IsEnoughInventorySlotCount(Wood, 1, {FineChair}, {1}));
}

TEST_F(Items, HeldCountsFollowGroupsWeightsColoursAndPlaces) {
    Hold(Wood, 150);
    Hold(Chair, 1);
    Hold(Oven1, 1);
    Hold(Bush, 2);
    for (const int32_t placed : {Chair, Chair, Oven2, Bush, Weed}) Place(placed);
    OwnHat(0);
    OwnHat(7);
    // The colour check accepts two of the first three hats. The fourth, with 1 as its second
    // argument, is counted only when addEquipped is set.
    OwnHat(9);
    OwnHat(7, 1);
    LogIn();
    struct Case {
        int32_t item;
        bool onlyInventory, checkColor, addEquipped;
        int32_t count;
    };
    // Both ovens belong to one group, so a held Oven1 also answers for Oven2. Bush and Weed share
    // a count in which a bush weighs 2: two held and one placed bush and one weed make 4 + 2 + 1 =
    // 7.
    for (const Case& c : {Case{Wood, false, false, false, 150},
                          {Chair, false, false, false, 3},
                          {Chair, true, false, false, 1},
                          {Oven2, true, false, false, 1},
                          {Oven1, false, false, false, 2},
                          {Weed, true, false, false, 4},
                          {Bush, false, false, false, 7},
                          {Hat, false, false, false, 3},
                          {Hat, false, true, false, 2},
                          {Hat, false, true, true, 3},
                          {Wallpaper, false, false, false, 0},
                          {Wallpaper, false, false, true, 1},
                          {Unknown, false, false, true, 0}})
        EXPECT_EQ(me->GetItemCurrentCount(c.item, c.onlyInventory, c.checkColor, c.addEquipped), c.count) << c.item;

    EXPECT_TRUE(me->IsEnoughItem(Wood, 150));
    // The group is no help when an item is to be used: the bag holds only the other oven.
    EXPECT_FALSE(me->IsEnoughItem(Oven2, 1));
    EXPECT_FALSE(me->IsEnoughItem(Hat, 3, true));
    EXPECT_EQ(me->GetItemCountTextApplyColor(Hat, 5, "[ok]", "[event]", "[few]", "[need]", true, false, false),
              "[few]3[-][need]/5[-]");
    EXPECT_EQ(me->GetItemCountTextApplyColor(Hat, 3, "[ok]", "[event]", "[few]", "[need]", true, false, true),
              "[event]3/3[-]");
    // The text shows the count after the gain, 3 + 1, against the limit of 5.
    EXPECT_EQ(me->GetItemCountText(DBC_ItemData::GetData(Chair, true), 1), "4/5");

    // The shared limit is 8 and 7 is taken. A weed adds 1 and still fits, a bush adds 2 and
    // doesn't, and adding none passes. An unknown item is refused even for 0.
    EXPECT_TRUE(me->IsEnoughLimitCount(Weed, 1));
    EXPECT_FALSE(me->IsEnoughLimitCount(Bush, 1));
    EXPECT_TRUE(me->IsEnoughLimitCount(Bush, 0));
    EXPECT_FALSE(me->IsEnoughLimitCount(Unknown, 0));
    me->LevelInfo->SetUserLevel(12);
    // At level 12 a total of 3 + 3 = 6 is still too many; at level 25 a total of 30 is allowed.
    EXPECT_FALSE(me->IsEnoughLimitCount(Chair, 3));
    me->LevelInfo->SetUserLevel(25);
    EXPECT_TRUE(me->IsEnoughLimitCount(Chair, 27));
}

TEST_F(Items, RoomInTheBagCountsOwnStacksAndWhatIsConsumed) {
    Hold(Wood, 150);
    Hold(Stone, 3);
    Hold(Oven1, 4);  // all four slots of the bag are now in use
    OwnHat(0);
    LogIn();
    // Wood fills two stacks of 99, together 198, so exactly 48 more fit without a new slot.
    EXPECT_TRUE(me->IsEnoughInventorySlotCount(Wood, 48));
    EXPECT_FALSE(me->IsEnoughInventorySlotCount(Wood, 49));
    EXPECT_FALSE(me->IsEnoughInventorySlotCount(Oven2, 1)) << "the other grade's stack is no room";
    // Tickets take no slot, so a full bag doesn't matter to them.
    EXPECT_TRUE(me->IsEnoughInventorySlotCount(Ticket, 1000));
    // Consuming helps only if a whole slot becomes empty. 100 wood still needs two stacks and one
    // stone still holds its slot, whereas taking 51 leaves 99 wood in a single stack.
    EXPECT_FALSE(me->IsEnoughInventorySlotCount(Chair, 1, {Wood, Stone}, {50, 2}));
    EXPECT_TRUE(me->IsEnoughInventorySlotCount(Chair, 1, {Wood}, {51}));
    // Wood frees two slots and stone one. The hat adds nothing here, because clothes have their
    // own room; for the same reason the wood is no help to the clothes below.
    EXPECT_TRUE(me->IsEnoughInventorySlotCount(Ref_ItemType::PLACEITEM, 3, {Wood, Stone, Hat}, {150, 3, 1}));
    EXPECT_FALSE(me->IsEnoughInventorySlotCount(Ref_ItemType::CLOTHITEM, 2, {Wood}, {150}));
    // One place for clothes is free, and giving up a hat makes the second.
    EXPECT_TRUE(me->IsEnoughInventorySlotCount(Ref_ItemType::CLOTHITEM, 2, {Hat}, {1}));

    struct Case {
        List<int32_t> ids, counts;
        int32_t flags, needStack, needUnique;
    };
    // The two results tell how many new places are needed, not how many are lacking: one hat needs
    // 1 and still gives no flag. Stone stacks to 10, so 3 + 7 fits, but the same id listed twice
    // adds up to 17 and needs another slot. With lists of different lengths the results are left
    // untouched at -1.
    for (const Case& c : {Case{{Stone, Hat, Ticket}, {7, 1, 50}, 0, 0, 1},
                          {{Stone, Stone}, {7, 7}, CDUser::StackItemOver | CDUser::IsCanInventoryExpand, 1, 0},
                          {{Unknown, Hat}, {1, 2}, 32 | CDUser::UniqueItemOver | CDUser::IsCanDressroomExpand, 0, 2},
                          {{Stone, Hat}, {1}, CDUser::ArrayMissmatch, -1, -1}}) {
        int32_t needStack = -1, needUnique = -1;
        EXPECT_EQ(me->IsEnoughItemSlotCount(c.ids, c.counts, needStack, needUnique), c.flags);
        EXPECT_EQ(std::pair(needStack, needUnique), std::pair(c.needStack, c.needUnique));
    }
}

TEST_F(Items, ARecipeIsLimitedByItsMaterialsAndByItsProduct) {
    Hold(Wood, 110);
    Hold(Stone, 7);
    Place(Chair);
    LogIn();
    // Wood would do for 110 / 3 = 36 times, stone only for 7 / 2 = 3, and the scarcest material
    // decides.
    EXPECT_EQ(me->GetMakePossibleCount(List<int32_t>{Ticket}, {1}, {Wood, Stone}, {3, 2}), 3);
    // One chair is placed and the limit is 5, so 4 more are allowed; at two for each making that
    // is 2 times.
    EXPECT_EQ(me->GetMakePossibleCount(Chair, {2}, {Wood, Stone}, {3, 2}), 2);
    // A product or material count of 0 gives 0 instead of a division by zero, and so do lists of
    // different lengths.
    EXPECT_EQ(me->GetMakePossibleCount(Chair, {0}, {Wood}, {3}), 0);
    EXPECT_EQ(me->GetMakePossibleCount(Ticket, {1}, {Wood, Stone}, {3}), 0);
    EXPECT_EQ(me->GetMakePossibleCount(Ticket, {1}, {Wood}, {0}), 0);

    const auto materials = me->GetInventoryItemByItemType(Ref_ItemType::MATERIALITEM);
    ASSERT_EQ(materials.size(), 2u);
    // The wood takes two slots, but is listed as one entry with its whole count.
    EXPECT_EQ(std::pair(materials[1]->Item_ID, materials[1]->Item_Count()), std::pair(int32_t(Wood), 110));
}

TEST_F(Items, TheLoginReportsExceededLimits) {
    CrashLog reports;
    Hold(Chair, 5);
    Hold(Oven1, 3);
    Hold(Bush, 4);
    LogIn();
    // All three stand exactly at their limits, 5 chairs, 3 ovens and 4 bushes weighing 8, and that
    // is not reported. One more placed item of each kind goes over.
    EXPECT_EQ(reports.log, "");
    for (const int32_t placed : {Chair, Oven2, Weed}) Place(placed);
    LogIn();
    EXPECT_THAT(reports.log, HasSubstr("[ Level = 2, Item = chair, LimitCount = 5, CurrntCount = 6 ]"));
    EXPECT_THAT(reports.log,
                HasSubstr("ItemGroupID = 50, Item = oven, HaveCount = 3, LimitCount = 3, TotalHaveCount = 4"));
    EXPECT_THAT(reports.log, HasSubstr("Item = bush, HaveShareCount = 8, LimitCount = 8, TotalHaveShareCount = 9"));
}

TEST_F(Decoration, PointsAndPenaltyAreForeseenForOneMoreItem) {
    EXPECT_EQ(me->GetCalculateDecoPenalty(), 0) << "no tiles and nothing on them";
    EXPECT_TRUE(me->IsCheckDecoPenalty(Chair));

    const int64_t chair = Place(Chair);
    LogIn();
    DecoInfo deco;
    // The placed chair brings the points to 112 and the oven would cost 5, hence 107. The item is
    // only reckoned with, not placed.
    EXPECT_EQ(me->GetCalculateDecoPoint(Oven1, &deco), 107);
    EXPECT_EQ(me->GetCalculateDecoPenalty(Chair, &deco), 50);
    // The same struct went through both calls, and each wrote its own part: the points still
    // describe the oven, the tiles the second chair. 60 of 120 tiles filled are the 50 percent
    // above.
    EXPECT_EQ(std::tuple(deco.maxDecoPoint, deco.usedDecoPoint, deco.filledTileCount, deco.totalTileCount),
              std::tuple(112, -5, 60, 120));
    EXPECT_FALSE(me->IsCheckDecoPenalty(Chair));
    // The list of objects to leave out takes client keys, so the unique key from Place has to be
    // looked up first. Without the chair's 12 points, 100 remain.
    const int64_t clientKey = me->Home->GetFieldObjectByFieldObjectUniqueKey(chair)->FieldObject_ClientKey;
    EXPECT_EQ(me->GetCalculateDecoPoint(Unknown, nullptr, {}, {clientKey}), 100);
}

TEST_F(Decoration, ADifferenceFromTheServerIsReported) {
    CrashLog reports;
    Place(Chair);
    info.decoInfo = Read<DecoInfo>(R"({"currentDecoPoint": 112, "fieldComplexity": 25.004})");
    LogIn();
    // The client works out 25, and the server's 25.004 counts as equal. A value just as far below,
    // 24.996, is reported.
    me->DecoCheckProcess();
    EXPECT_EQ(reports.log, "");
    me->Profile->SetDecoPenalty(24.996f);
    me->DecoCheckProcess();
    EXPECT_THAT(reports.log, HasSubstr("Client = 25, Limit = 80 ]\nInfo.totalTileCount [ Server = 0, Client = 120 ]"));

    // The log only grows, so it is emptied to show that the next reply adds nothing.
    reports.log.clear();
    me->UpdateByFieldEdit(Read<FieldEditRes>(R"({"decoInfo": {"currentDecoPoint": 112, "fieldComplexity": 25}})"));
    EXPECT_EQ(reports.log, "");
    // The edit reply makes the comparison by itself; DecoCheckProcess isn't called here.
    me->UpdateByFieldEdit(Read<FieldEditRes>(R"({"decoInfo": {"currentDecoPoint": 90, "fieldComplexity": 25}})"));
    EXPECT_THAT(reports.log, HasSubstr("DecoPoint [ Server = 90, Client = 112 ]"));
}

TEST_F(Conditions, EachKindIsTestedAgainstThePlayer) {
    Hold(Chair, 1);
    Place(Chair);
    Place(Oven1);
    LogIn();
    me->GFInfo->SetGFExp(1, 150);
    me->Profile->SetPlusDecoPoint(50);
    me->Profile->SetDecoPoint(30);
    struct Case {
        int32_t id, highestMet;
    };
    // Each condition is tried with the highest value it accepts and with one more, which pins down
    // the exact threshold. Condition 11 goes up to 50, the maximum set above, not the 30 points
    // currently held.
    for (const Case& c : {Case{1, 2}, {2, 1}, {7, 2}, {8, 1}, {11, 50}, {12, 2}}) {
        EXPECT_TRUE(me->IsOpenCondition(c.id, c.highestMet)) << c.id;
        EXPECT_FALSE(me->IsOpenCondition(c.id, c.highestMet + 1)) << c.id;
    }
    EXPECT_TRUE(me->IsOpenCondition(9, 0));
    for (const int32_t never : {19, 10, 404}) EXPECT_FALSE(me->IsOpenCondition(never, 0)) << never;

    // This check skips the unknown id 404 and the last id, which has no value in the shorter list.
    // Unlike IsOpenCondition it compares condition 11 with the current points, so 30 passes and 31
    // fails.
    EXPECT_TRUE(ContextUtills::IsCheckOpenCondition({404, 11, 10}, {1, 30}));
    EXPECT_FALSE(ContextUtills::IsCheckOpenCondition({11}, {31}));
    // Condition 8 is met only up to 1, but true as the last argument lets a value of 2 through.
    EXPECT_TRUE(ContextUtills::IsCheckOpenCondition({8}, {2}, nullptr, true));
}

TEST_F(Conditions, TheListsTellWhatIsMissing) {
    LogIn();
    me->Profile->SetDecoPoint(20);
    CDUIOpenConditionRoot list;
    const auto lines = [&] {
        std::string all;
        // Get returns null past the last line, which ends the loop.
        for (int i = 0; const auto line = list.OpenConditionItemCollection.Get(i); ++i)
            all += Format("{0}{1}:{2}:{3} ", line->IsConditionOk() ? "+" : "-", line->DescriptionProperty.Get(),
                          line->IconName(), line->Item_ID());
        return all;
    };
    EXPECT_FALSE(ContextUtills::IsCheckOpenCondition({10, 1, 404, 8, 7}, {1, 2, 1, 2, 1}, &list));
    // The lines keep the order of the ids, the unknown 404 gets none, and conditions already met
    // are listed as well.
    EXPECT_EQ(lines(), "-quest::0 +level 2:star:0 -:bag:6 -:bag:4 ");

    const Row<DBC_ItemData> bush = DBC_ItemData::GetData(Bush, true);
    // 3 owned and 2 bought just reach the limit of 5. Only the decoration points fail, as 30 are
    // needed and the player has 20; with 1 as the sixth argument the same purchase passes.
    EXPECT_FALSE(ContextUtills::IsCheckBuyCondition(bush, 3, 2, 5, -30, 0, &list));
    EXPECT_EQ(lines(), "+3 of 5::0 +counts twice::0 -needs 30::0 ");
    EXPECT_TRUE(ContextUtills::IsCheckBuyCondition(bush, 3, 2, 5, -30, 1, &list));
    EXPECT_TRUE(list.IsOpenConditionOk());
    // Without item data only the limit is tested, and 3 + 3 is over 5. The single line also shows
    // that each check replaces the lines of the one before.
    EXPECT_FALSE(ContextUtills::IsCheckBuyCondition(nullptr, 3, 3, 5, 0, 0, &list));
    EXPECT_EQ(lines(), "-3 of 5::0 ");
}

}  // namespace
