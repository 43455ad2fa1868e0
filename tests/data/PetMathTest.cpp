/*
 * Checks the rules for a pet's level, its feeling and the items it finds against small tables.
 * Each test opens the tables with just the rows it needs and compares what the rule functions
 * return with numbers that follow from those rows. The fixture empties the tables again after the
 * test.
 */
#include "data/rules/PetMath.h"
#include "GameTables.h"
#include "generated/data/DBC_PetBuffPresetData.h"

using testing::ElementsAre;
using testing::FieldsAre;

namespace {

class PetMathTest : public GameTables {
protected:
    // Each column holds running totals. At step 1, level 2 runs from 20 to 60, so 59 points give
    // 39 of 40. Step 5 has no next step: it reads the last column and shows a full bar of 140 - 50
    // = 90.
    static constexpr const char* Levels = R"(INSERT INTO PetLvTable (PetLv, PetG1E1to2Exp, PetG1E2to3Exp, PetG1E4to5Exp)
        VALUES (1, 0, 0, 0), (2, 20, 30, 50), (3, 60, 80, 140);)";
};

}  // namespace

TEST_F(PetMathTest, ALevelBeginsWithItsExperienceAndItsBarNeverOverflows) {
    Open(Levels);
    const struct {
        int32_t exp, step, level, gained, needed;
        bool isTop;
    } cases[] = {{0, 1, 1, 0, 20, false},   {19, 1, 1, 19, 20, false}, {20, 1, 2, 0, 40, false},
                 {59, 1, 2, 39, 40, false}, {60, 1, 3, 40, 40, true},  {9000, 1, 3, 40, 40, true},
                 {30, 2, 2, 0, 50, false},  {0, 5, 3, 90, 90, true},   {100, 5, 3, 90, 90, true}};
    for (const auto& one : cases) {
        const PetLevel level = GetPetLevel(one.exp, 1, one.step);
        EXPECT_EQ(std::tuple(level.level, level.gained, level.needed, level.isTop),
                  std::tuple(one.level, one.gained, one.needed, one.isTop))
            << one.exp << " at step " << one.step;
    }
}

TEST_F(PetMathTest, NeglectStopsAtTheWorstFeeling) {
    Open("INSERT INTO PetGoodFeelingTable (PetGFId, PetGFMinValue, PetGFMaxValue) VALUES (1, -3000, -1), (2, 0, 5000)");
    // The least PetGFMinValue is the floor: -2995 - 10 stops at -3000. In the last case, 2^60
    // periods times 10 exceed 64 bits, so the loss has to be limited before it is multiplied out.
    const struct {
        int32_t points;
        int64_t periods;
        int32_t loss, left;
    } cases[] = {{100, 1, 10, 90},
                 {100, 0, 10, 100},
                 {100, 5, 0, 100},
                 {-2995, 1, 10, -3000},
                 {0, 299, 10, -2990},
                 {0, 301, 10, -3000},
                 {5000, int64_t(1) << 60, 10, -3000}};
    for (const auto& one : cases)
        EXPECT_EQ(NeglectPet(one.points, one.periods, one.loss), one.left) << one.points << ", " << one.periods;
}

TEST_F(PetMathTest, APetBringsEachItemOnce) {
    Open(R"(INSERT INTO PetBuffPresetData (PBPId, PBPBuffType1ItemIdList, PBPBuffType1CntList)
        VALUES (1, '7|8|7|9', '2|3|5'))");
    const DBC_PetBuffPresetData& preset = *DBC_PetBuffPresetData::GetData(1, true);
    // The second 7 is dropped together with its count of 5. Item 9 has no count in the shorter
    // list and gets 1.
    EXPECT_THAT(GetPetFinds(preset), ElementsAre(FieldsAre(7, 2), FieldsAre(8, 3), FieldsAre(9, 1)));
    EXPECT_THAT(GetPetFinds(preset, true), testing::SizeIs(4));
}
