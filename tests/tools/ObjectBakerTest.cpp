#include <gmock/gmock.h>

#include "artbaker/Sheet.h"
#include "engine/device/TempFolder.h"
#include "objectbaker/Pictures.h"
#include "objectbaker/Templates.h"

namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

// Bakes one object. Its drawing is in line 2 of things.xml, and its table row is in line 2 of rows.txt.
class ObjectBaker : public testing::Test {
protected:
    ObjectBaker() {
        for (const char* folder : {"art/field", "art/ground", "figures"}) create_directories(content / folder);
        for (const std::string file : {"art/palette.txt", "art/parts.xml", "art/field/grid.xml"})
            std::filesystem::copy("content/" + file, content / file);
    }

    // Bakes an object. Returns the template's text, or what is wrong.
    std::string Bake(const std::string& object, const std::string& row) {
        WriteText(content / "art/field/things.xml", "<sheet>\n" + object + "\n</sheet>");
        WriteText(content / "tables/rows.txt",
                  "table ItemData  ItemId ResId PlaceWidth PlaceHeight  ItemType=PLACEITEM FloorType=FUNITURE\n" + row +
                      "\n");
        try {
            static const Schema schema = Schema::Read("schema");
            const auto rows = ReadRows(schema, content / "tables");
            const ObjectDrawings drawings(content);
            return TemplateOf(Orders(drawings, {schema, rows}).objects.at(0)).text;
        } catch (const SourceError& error) {
            return error.what();
        }
    }

    const TempFolder folder;
    const std::filesystem::path content = folder.path;
};

const std::string BED = R"(<object name="bed"><box a="184" b="120"/></object>)";

}  // namespace

TEST_F(ObjectBaker, MistakesNameTheirFileAndLine) {
    const struct {
        std::string object, row, problem;
    } cases[] = {
        {BED, "  1 cot 2 3", "rows.txt:2: ItemData, ResId: there is no drawing 'cot'"},
        {BED, "", "things.xml:2: bed: no row"},
        {BED, "  1 bed 3 2", "things.xml:2: bed: it sticks out of its 3 by 2 tiles"},
        {BED, "  1 bed 3 3", "things.xml:2: bed: it doesn't fill its 3 by 3 tiles: bare"},
        {R"(<object name="bed"><drum r="66" h="4"/></object>)", "  1 bed 2 2",
         "it doesn't fill its 2 by 2 tiles: it spans"},
        {R"(<object name="art"><side><plate w="120" h="50"/></side></object>)", "  1 art 2 2 PlaceLocate=WALLTYPE",
         "bare for 0.6"},
        {BED, "  1 bed 2 3\n  2 bed 3 2", "rows.txt:3: ItemData, ResId: another row"},
        {BED, "  1 bed 2 3 PlaceType=PRODUCETYPE", "rows.txt:2: ItemData, ResId: what produces"},
        {BED, "  1 bed 2 3 Eatable=true", "things.xml:2: bed: a dish"},
        {BED, "  1 bed 2 3 IconId=object_cot", "rows.txt:2: ItemData, IconId"},
        {BED, "  1 tile 1 1 PlaceType=SKINTYPE", "rows.txt:2: ItemData, ResId: art/ground has no sprite"},
        {R"(<object name="pouf" seat="0 20"><box/></object>)", "  1 pouf 1 1", "things.xml:2: pouf: the mark 'seat'"},
        {R"(<object name="skylight"><box/></object>)", "  1 skylight 1 1", "would take it for a light"},
    };
    for (const auto& [object, row, problem] : cases) EXPECT_THAT(Bake(object, row), HasSubstr(problem));
}

TEST_F(ObjectBaker, PartsAreMeasuredFromTheFrontCornerOfTheFirstTile) {
    // Body is in the middle of the 2 by 3 tiles. Spot1 is 0.258 below the feet of a character on the bed.
    EXPECT_THAT(Bake(R"(<object name="bed" bed="0 0 31" top="62"><box a="184" b="120"/></object>)", "  1 bed 2 3"),
                AllOf(HasSubstr("object Body\n  layer BuildObject\n  position 0.258 0.645 0\n"),
                      HasSubstr("object Spot1\n  layer BuildObject\n  position 0.258 0.637 0\n"),
                      HasSubstr("object PutonPos\n    position 0 0.5 0\n")));
    // A wall's tiles run to the upper right, and are 0.516 high.
    EXPECT_THAT(
        Bake(R"(<object name="art"><side><plate w="120" h="50"/></side></object>)", "  1 art 2 1 PlaceLocate=WALLTYPE"),
        AllOf(HasSubstr("Furniture_Wall"), HasSubstr("position 0.516 0.516 0\n")));
}

// The menu of a tapped character can have a button for the object behind them. SquareObjectIcon is the button's icon.
TEST_F(ObjectBaker, TheSquaresMenuShowsWhatAnObjectIsFor) {
    const std::string seat = R"(<object name="bed" seat="0 0 31"><box a="184" b="120"/></object>)";
    EXPECT_THAT(Bake(seat, "  1 bed 2 3"), HasSubstr("SquareObjectIcon Bench\n"));
    EXPECT_THAT(Bake(BED, "  1 bed 2 3 UiLinkType=MARKET"), HasSubstr("SquareObjectIcon Market\n"));
    EXPECT_THAT(Bake(BED, "  1 bed 2 3 CraftObjType=ROBINCRAFTING"), HasSubstr("SquareObjectIcon RovinCrafting\n"));
}

TEST_F(ObjectBaker, LayersAndVariantsBecomeSpritesOfTheirOwn) {
    Bake(R"(<object name="lamp" ink="coral-line 2"><spot/><glow z="200"/><ball r="20" c="coral"/></object>
            <variant name="cold" of="lamp" colours="coral=sky"/>)",
         "");
    const SheetDrawing sheet = DrawObjectSprites(ObjectDrawings(content));
    std::vector<std::string> names;
    for (const SpriteDrawing& sprite : sheet.sprites) names.push_back(sprite.name);
    ASSERT_THAT(names, ElementsAre("lamp_shadow", "lamp_light", "lamp", "lamp_mirrored", "cold_shadow", "cold_light",
                                   "cold", "cold_mirrored"));
    for (const int body : {2, 6}) {
        const SpriteDrawing& sprite = sheet.sprites[body];
        const Picture picture = Paint(sprite);
        EXPECT_NEAR(VisibleArea(picture).height, 44 * 1.5, 2);  // the ball with its contour, and no glow above it
        for (const double radius : {0.0, 21 * 1.5}) {
            const uint8_t* pixel = picture.At(int(sprite.pivotX + radius), int(sprite.pivotY));
            EXPECT_EQ(pixel[0] > pixel[2], sprite.name == "lamp") << radius;
        }
    }
}

// The game draws the sprite "bed_mirrored" over a mirrored bed, to darken the lit side and brighten the other side.
TEST_F(ObjectBaker, MirroredThingsGetAnotherLight) {
    EXPECT_THAT(Bake(BED, "  1 bed 2 3"),
                AllOf(HasSubstr("MirroredObject Mirrored\n"), HasSubstr("- Mirrored/Body\n")));
    const SheetDrawing sheet = DrawObjectSprites(ObjectDrawings(content));
    ASSERT_EQ(sheet.sprites.size(), 2);
    const SpriteDrawing& light = sheet.sprites[1];
    ASSERT_EQ(light.name, "bed_mirrored");
    const double unit = 1.5 / LIGHT_MAGNIFICATION;
    const auto brightness = [&](double x, double y) {
        const uint8_t* pixel = light.picture.At(int(light.pivotX + x * unit), int(light.pivotY + y * unit));
        return (pixel[0] - 128) * pixel[3];
    };
    EXPECT_LT(brightness(-100, 20), 0);  // the left face
    EXPECT_GT(brightness(60, 20), 0);    // the right face
    EXPECT_EQ(brightness(0, -40), 0);    // the top face
}
