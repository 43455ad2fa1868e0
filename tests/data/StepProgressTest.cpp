/*
 * Checks how quest and mission steps gain progress and what it costs to pass them. Progress comes
 * in two ways: CountDeed() adds up things the player does, and Measure() reads what the player has
 * now through a callback. Both write to a StepProgress, which stays complete once it is. Just the
 * test of belongings needs rows in the tables.
 */
#include "data/rules/StepProgress.h"
#include "GameTables.h"
#include "generated/data/DBC_DailyMissionInfoTable.h"
#include "generated/data/DBC_QuestStepTable.h"

namespace {

using enum Ref_StepType;

class StepProgressTest : public GameTables {};

}  // namespace

TEST_F(StepProgressTest, DeedsCountForTheStepsThatAskForThem) {
    // A goal is a kind, a subject and a target. Subject 0 in a goal of SELL_ITEM takes a deed with
    // item 8, and a deed with subject 0 counts for the goal of item 7. The value isn't cut off at
    // the target: 9 of 5 stays 9.
    constexpr struct {
        StepGoal goal;
        int32_t subject;
        int64_t amount, value;
        bool isComplete;
    } cases[] = {
        {{SELL_ITEM, 7, 5}, 7, 3, 3, false},
        {{SELL_ITEM, 7, 5}, 7, 9, 9, true},
        {{SELL_ITEM, 7, 5}, 8, 3, 0, false},
        {{SELL_ITEM, 0, 5}, 8, 3, 3, false},
        {{SELL_ITEM, 7, 5}, 0, 3, 3, false},
        {{SELL_ITEM, 7, 5}, 7, 0, 0, false},
        {{SELL_ITEM, 0, INT64_MAX}, 0, INT64_MAX, INT64_MAX, true},
        {{MARKET_SELL, 0, 5}, 7, 3, 1, false},  // counts sales, not units
        {{FARMINGTYPE_COUNT, 5, 9}, 5, 2, 2, false},
        {{FARMINGTYPE_COUNT, 0, 9}, 5, 2, 0, false},  // 0 is a farm type here; in SELL_ITEM, it means any item
        {{FARMINGTYPE_COUNT, 5, 9}, 0, 2, 0, false},
    };
    for (const auto& wanted : cases) {
        SCOPED_TRACE(&wanted - cases);
        StepProgress step;
        // The result tells whether the deed has changed the step, which starts at 0.
        EXPECT_EQ(CountDeed(step, wanted.goal, wanted.subject, wanted.amount), wanted.value > 0);
        EXPECT_EQ(step.value, wanted.value);
        EXPECT_EQ(step.isComplete, wanted.isComplete);
    }
    // A complete step refuses further deeds, even one that fits its goal.
    StepProgress done{5, true};
    EXPECT_FALSE(CountDeed(done, {SELL_ITEM, 0, 5}, 0, 1));
}

TEST_F(StepProgressTest, BelongingsAreMeasuredUntilTheStepIsComplete) {
    Open(R"(INSERT INTO ItemData (ItemId, ItemGroupId, Grade) VALUES (1, 50, 1), (2, 50, 2), (3, 50, 3), (4, 60, 9);
            INSERT INTO InventoryExpandData (InvenId, MaxCnt) VALUES (2, 40))");
    Dict<int32_t, int64_t> held, placed;
    int64_t slots = 0, isOpen = 0;
    // The last branch answers for the kinds not named here. If Measure() asked for UPGRADE_ITEM or
    // SELL_ITEM itself, it would get the 39 slots and complete those steps too early.
    const Belongings belongings = [&](Ref_StepType kind, int32_t subject) {
        return kind == PUT_ITEM                         ? placed[subject]
               : kind == HAVE_ITEM || kind == GIVE_ITEM ? held[subject]
               : kind == EXPAND_ZONE                    ? isOpen
                                                        : slots;
    };
    StepProgress have, give, upgrade, zone, inventory, deed;
    const auto measure = [&] {
        std::string complete;
        const auto look = [&](const char* name, StepProgress& step, StepGoal goal) {
            Measure(step, goal, belongings);
            if (step.isComplete) complete += name;
        };
        look("have ", have, {HAVE_ITEM, 1, 3});
        look("give ", give, {GIVE_ITEM, 1, 3});
        // Measure() looks for placed items of the same group with a sufficient grade. Item 1 has
        // too low a grade and item 4 is of another group, so only item 3 completes this step.
        look("upgrade ", upgrade, {UPGRADE_ITEM, 2, 1});
        look("zone ", zone, {EXPAND_ZONE, 11, 1});
        // The target is the MaxCnt of InvenId 2, which is 40, and not the 1 in the goal: 39 slots
        // are too few.
        look("inventory ", inventory, {EXPAND_INVENTORY, 2, 1});
        look("deed ", deed, {SELL_ITEM, 0, 1});
        return complete;
    };
    held[1] = 2;
    placed[1] = placed[4] = 5;
    slots = 39;
    EXPECT_EQ(measure(), "");
    EXPECT_EQ(have.value, 2);
    held[1] = 5;
    placed[3] = isOpen = 1;
    slots = 40;
    EXPECT_EQ(measure(), "have upgrade zone inventory ") << "an item that is to be handed over completes nothing";
    EXPECT_EQ(give.value, 5);
    // Losing items doesn't undo "have", but the value of "give" follows the stock down, since that
    // step is still open.
    held[1] = 1;
    EXPECT_EQ(measure(), "have upgrade zone inventory ");
    EXPECT_EQ(give.value, 1);
}

TEST_F(StepProgressTest, APassCostsTheShareThatIsLeft) {
    // With 1 of 3 done, two thirds of 100 are left, which gives 67. Progress beyond the count
    // costs 0 and not less, and a count of 0 costs the full price instead of dividing by zero. The
    // last case needs more than 32 bits for price times count.
    constexpr struct {
        int32_t price, count;
        bool isFixed;
        int64_t progress;
        int32_t expected;
    } cases[] = {{100, 3, false, 1, 67},
                 {100, 3, false, 0, 100},
                 {100, 3, false, 3, 0},
                 {100, 3, false, 9, 0},
                 {100, 3, true, 2, 100},
                 {100, 0, false, 0, 100},
                 {INT32_MAX, INT32_MAX, false, 0, INT32_MAX}};
    for (const auto& wanted : cases) {
        DBC_QuestStepTable step;
        step.PassPriceValue = wanted.price;
        step.PassValueFixed = wanted.isFixed;
        step.Value2 = wanted.count;
        EXPECT_EQ(StepPassPrice(step, wanted.progress), wanted.expected);
    }
}
