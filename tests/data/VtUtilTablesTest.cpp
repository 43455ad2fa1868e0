/*
 * Tests the VtUtil lookups for colours and for item templates against small databases. Each test
 * opens its own rows through the fixture, which closes the tables afterwards. The case tables mix
 * matching rows with missing ids, to fix both the normal results and the fallbacks.
 */
#include <gtest/gtest.h>

#include "data/indexes/VtUtilColorList.h"
#include "data/indexes/VtUtilItemTemplate.h"
#include "DatabaseImage.h"
#include "generated/data/DBC_ColorListData.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eBundleNameType.h"

using namespace VtUtil;

namespace {

class VtUtilTables : public testing::Test {
protected:
    void TearDown() override { CloseTables(); }
    static void Open(const std::string& inserts) { OpenTables(MakeImage(inserts)); }
};

}  // namespace

TEST_F(VtUtilTables, FindsColoursAndTheirLayers) {
    Open(
        R"(INSERT INTO ColorListData (ColorId, CustomColorId, ColorR, ColorG, ColorB, ColorA, CustomColorsCnt, CustomColorsRList, CustomColorsGList,
                CustomColorsBList, CustomColorsAList) VALUES
            (1, 0, 255, 0, 51, 255, 0, NULL, NULL, NULL, NULL), (2, 7, 51, 0, 0, 255, 2, '0|255', '0|255', '255|0', '255'))");
    const Color white(1), red(1, 0, 0.2f, 1), blue(0, 0, 1, 1);
    struct Case {
        int id, index;
        Color color;
    };
    // Channels are divided by 255, so 51 becomes 0.2. Colour 1 has no layers and ignores the
    // index. Colour 2 takes layer 0 from its lists, giving blue. Layer 1 has no alpha entry, so
    // the result is white instead of a partly filled colour. Unknown ids also give white.
    for (const Case& c : {Case{0, 0, white}, {1, 5, red}, {2, 0, blue}, {2, 1, white}, {2, -1, white}, {3, 0, white}})
        EXPECT_EQ(GetColorById(c.id, c.index), c.color) << c.id << " " << c.index;
    EXPECT_TRUE(IsCustomColorId(2) && !IsCustomColorId(1) && !IsCustomColorId(3));
    const ColorListEntry entry = GetColorListData(2), none = GetColorListData(-1);
    // The entry holds the base colour of the row, not one of its layers.
    EXPECT_TRUE(entry.isFound && entry.isCustom && entry.customIndex == 7 && entry.color == Color(0.2f, 0, 0, 1));
    EXPECT_TRUE(!none.isFound && !none.isCustom && none.color == white);
    EXPECT_EQ(SetLensCustomColorByIdx(DBC_ColorListData::GetData(2, true), 0), std::nullopt);
}

TEST_F(VtUtilTables, FindsTheTemplatesOfItems) {
    Open(
        R"(INSERT INTO ItemData (ItemId, PlaceType, FarmType, ResId) VALUES (1, 0, 5, 'chair'), (2, 2, 5, 'plot'), (3, 2, 1, 'tree'), (4, 1, 0, 'skin');
            INSERT INTO FarmData (FarmId, ResId) VALUES (1, 'carrots'))");
    Row<DBC_FarmData> farm = DBC_FarmData::GetData(1, true);
    struct Case {
        int item;
        eBundleNameType bundle;
        const char *name, *nameWithFarm;
    };
    // The farm's name replaces the item's only for item 2, which has both PlaceType 2 and FarmType
    // 5. Item 1 shares the FarmType and item 3 the PlaceType, yet both keep their own ResId. Item
    // 4 gets an empty name although its ResId is set.
    for (const Case& c : {Case{1, eBundleNameType::furnitures, "chair", "chair"},
                          {2, eBundleNameType::FarmingObjs, "plot", "carrots"},
                          {3, eBundleNameType::FarmingObjs, "tree", "tree"},
                          {4, eBundleNameType::None, "", ""},
                          {9, eBundleNameType::None, "", ""}}) {
        // Item 9 has no row, so the lookups below must also cope with an empty item.
        Row<DBC_ItemData> item = DBC_ItemData::GetData(c.item, false);
        EXPECT_EQ(GetFieldObjectTemplateBundleNameType(item), c.bundle);
        EXPECT_EQ(GetFieldObjectTemplateName(item), c.name);
        EXPECT_EQ(GetFieldObjectTemplateName(item, farm), c.nameWithFarm);
    }
}
