/*
 * Checks how a wanted colour is turned into the six layer colours of a character. The table either
 * scales the layers of the nearest reference colour of that kind or copies a fixed palette stored
 * under a custom index. When it has no answer it leaves the caller's layers alone, so the tests
 * fill them with a marker colour first. New palettes are made in a lookup and reach the lists only
 * through DicToList. The last test covers two small records that complete their own data.
 */
#include <gmock/gmock.h>

#include "game/dress/VtCharColorTable.h"
#include "game/dress/VtPartsSkinInfo.h"
#include "game/dress/VtSkeletonDyeingInfo.h"

namespace {

using enum Type_ColorKindType;
using Layers = std::array<Color, 6>;
constexpr Color Untouched{9, 9, 9, 9};

// Makes a reference colour with `compared` as layer 1. The table compares this layer with the wanted colour.
VtCharColor Reference(Color compared, Color base) { return {"", {base, compared, base, base, base, base}}; }

class ColorTable : public testing::Test {
protected:
    ColorTable() {
        table.ColorSetList = {
            {CLOTH,
             Attachment_eLayerKind::Layer1,
             {Reference({1, 0, 0, 1}, {0.5f, 0.5f, 0, 1}), Reference({0, 0, 1, 1}, {0, 0, 0.25f, 1})}},
            {SILK, Attachment_eLayerKind::Layer1, {Reference({0.5f, 0.5f, 0.5f, 1}, {0.8f, 0.8f, 0.25f, 1})}},
            {CLOTH, Attachment_eLayerKind::Base, {}},
            {METAL, Attachment_eLayerKind::Base, {{"too few layers", {Color(1)}}}}};
        layers.fill(Untouched);
    }
    VtCharColorTable table;
    Layers layers;
};

TEST_F(ColorTable, ScalesTheLayersOfTheNearestReference) {
    // Each channel of a layer is multiplied by wanted / compared. For the tie, red gives 0.5 / 1 *
    // 0.5 = 0.25, and green stays 0 because the reference has none to divide by. For SILK, red
    // gives 1 / 0.5 * 0.8 = 1.6, which is cut to 1, and blue gives 2 * 0.25 = 0.5.
    const struct {
        const char* what;
        Type_ColorKindType kind;
        Color wanted, base;
    } cases[] = {
        {"a reference gives its own layers", CLOTH, {0, 0, 1, 1}, {0, 0, 0.25f, 1}},
        {"a tie goes to the first; a channel that it lacks stays 0", CLOTH, {0.5f, 0, 0.5f, 1}, {0.25f, 0, 0, 1}},
        {"channels are clamped", SILK, {1, 1, 1, 0.5f}, {1, 1, 0.5f, 0.5f}},
        {"no set", HAIR, Color(1), Untouched},
        {"a broken reference", METAL, Color(1), Untouched}};
    for (const auto& c : cases) {
        layers.fill(Untouched);
        table.GetCalculateLayerColors(c.kind, c.wanted, layers);
        EXPECT_EQ(layers[0], c.base) << c.what;
    }

    layers.fill(Untouched);
    // One layer too few, so nothing is written at all.
    table.GetCalculateLayerColors(CLOTH, Color(1), std::span(layers).first(5));
    EXPECT_EQ(layers[0], Untouched);

    Color compared = Untouched;
    EXPECT_FALSE(table.GetCompareColor(CLOTH, -1, compared));
    EXPECT_FALSE(table.GetCompareColor(CLOTH, 2, compared));
    EXPECT_TRUE(table.GetCompareColor(CLOTH, 1, compared));
    EXPECT_EQ(compared, Color(0, 0, 1, 1));
}

TEST_F(ColorTable, ReturnsTheLastPaletteOfAnIndexAndWritesNewOnesBack) {
    table.CustomIndexColorList = {{.CustomIndex = 7, .ColorList = {{HAIR, {Color(0.1f)}}}},
                                  {.CustomIndex = 7, .ColorList = {{HAIR, {Color(0.2f), Color(0.3f)}}}}};
    EXPECT_FALSE(table.GetCustomLayerColors(HAIR, 8, layers));
    EXPECT_FALSE(table.GetCustomLayerColors(EYE, 7, layers));
    EXPECT_TRUE(table.GetCustomLayerColors(HAIR, 7, layers));
    // The later palette wins and has two colours, so the third layer keeps its old value.
    EXPECT_THAT(std::span(layers).first(3), testing::ElementsAre(Color(0.2f), Color(0.3f), Untouched));

    EXPECT_FALSE(table.MakeCustomIndexColor(7));
    EXPECT_TRUE(table.MakeCustomIndexColor(3));
    ASSERT_TRUE(table.GetColorSet(EYE, true));
    // Puts the new index 3 before 7, although it was added later.
    table.isSortCustomIndex = true;
    EXPECT_TRUE(table.DicToList());
    // The first call has written everything back, so nothing is left to do.
    EXPECT_FALSE(table.DicToList());
    EXPECT_TRUE(table.FindColorSetAtList(EYE));
    // The two entries for index 7 have become one, next to the new index 3.
    ASSERT_EQ(table.CustomIndexColorList.size(), 2u);
    EXPECT_EQ(table.CustomIndexColorList[0].CustomIndex, 3);
    EXPECT_EQ(table.CustomIndexColorList[0].ColorList.size(), 8u);
}

TEST(SkinRecords, FillInWhatIsMissing) {
    VtSkeletonDyeingInfo dye{.CalculateLayerColors = {Color(0.5f)}};
    // Returns true when it had to fill in layers. One of six was given, so the other five become
    // opaque black, and the second call finds nothing missing.
    EXPECT_TRUE(dye.CheckCalculateLayerColors());
    EXPECT_FALSE(dye.CheckCalculateLayerColors());
    EXPECT_EQ(dye.CalculateLayerColors[0], Color(0.5f));
    EXPECT_EQ(dye.CalculateLayerColors[5], Color(0, 0, 0, 1));

    VtPartsSkinInfo part;
    part.PartsName = "hair";
    EXPECT_EQ(part.PartsKind(), SkeletonRenderer_eParts::hair);
    part.SetPartsKind(SkeletonRenderer_eParts::face);
    EXPECT_EQ(part.PartsName, "face");
}

}  // namespace
