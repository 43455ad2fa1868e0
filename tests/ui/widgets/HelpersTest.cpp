/*
 * Checks helpers that turn game data into what widgets show: places, shortened messages, localized
 * texts, item icons with dyes, and slider values. Tests on HelpersTest have a screen to work with,
 * while those on ItemDisplayTest load rows by passing SQL to Open and read them back through the
 * data classes. The language and the engine are shared between tests, so tests that change them
 * reset them at their end.
 */
#include "core/scene/VtCamera.h"
#include "data/GameTables.h"
#include "data/text/VtLanguage.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiScreen.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/widgets/SliderCount.h"
#include "ui/widgets/VtUISmallWidgets.h"
#include "ui/widgets/VtUtilForeignText.h"
#include "ui/widgets/VtUtilItemDisplay.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/widgets/WidgetBindings.h"

using testing::ElementsAre;

namespace {

// Remembers the item it was asked to show. 0 stands for nothing, which works because the item ids
// used here start at 1.
struct Preview : VtFieldPreview {
    int32_t shown = 0;
    void SpawnFieldObjectInUI(int32_t itemId) override { shown = itemId; }
    void DespawnObject() override { shown = 0; }
};

using HelpersTest = UiScreen;

}  // namespace

TEST_F(HelpersTest, PlacesOfTheFieldBecomePlacesForWidgets) {
    // No field camera is set yet, and the answer is then the origin.
    EXPECT_EQ(VtUtil::CalcWorldToWidget(glm::vec3(1)), glm::vec3(0));
    Node& view = Node::Create("field");
    view.SetPosition({10, 5, -10});
    Camera& field = view.Add<Camera>();
    field.orthographicSize = 6.4f;
    VtCamera::FieldCamera = field;
    // The point straight ahead of the camera is the middle of the interface, whatever its depth.
    EXPECT_EQ(VtUtil::CalcWorldToWidget(glm::vec3(10, 5, 0)), glm::vec3(0));
    // With this camera, one unit in the game's world is 100 units of the interface.
    const glm::vec3 place = root->ToLocal(VtUtil::CalcWorldToWidget(glm::vec3(11, 4, 3)));
    // The point (11, 4) is one unit right of the camera at (10, 5) and one below it, hence 100 and
    // -100. Its depth of 3 changes nothing.
    EXPECT_NEAR(place.x, 100, 0.01f);
    EXPECT_NEAR(place.y, -100, 0.01f);
    Node& small = Node::Create("small", root.Get());
    small.SetLocalScale(glm::vec3(0.5f));
    // The new node has scale 1 itself, so the 0.5 comes from its parent: scales count all the way
    // up to the root.
    EXPECT_EQ(VtUtil::GetRelativeScaleUIRoot(&Node::Create("x", &small)), glm::vec3(0.5f));
}

TEST_F(HelpersTest, DotsStandForWhatALongMessageLosesAndNotForSignsThatNoFontHas) {
    // The line break becomes a space and the emoji is dropped, but the space before it stays.
    // Nothing was cut for length, so no dots follow.
    EXPECT_EQ(VtUtil::Beginning("좋은\n하루 😀", 10), "좋은 하루 ");
    EXPECT_EQ(VtUtil::Beginning("1234567890", 10), "1234567890");
    // The dots count towards the limit: 7 characters and 3 dots make 10.
    EXPECT_EQ(VtUtil::Beginning("12345678901", 10), "1234567...");
    // With the third argument, 10 characters are kept and the dots come on top, 13 in all.
    EXPECT_EQ(VtUtil::Beginning("12345678901", 10, 10), "1234567890...");
    // The text has 21 characters, one too many. Leaving room for the dots would end it at "What a
    // lovely gar", so the cut moves back to the end of a whole word.
    EXPECT_EQ(VtUtil::Beginning("What a lovely garden!", 20), "What a lovely...");
}

struct ItemDisplayTest : GameTables {};

TEST_F(ItemDisplayTest, InterfaceTextsFollowTheLanguage) {
    Clock::Manual::Begin();
    Engine::Reset();
    // The table is keyed by the number of the enum value, while LocalizeFormat below is given its
    // name.
    const std::string id = std::to_string(int(Ref_UIString::Btn_Item_Use));
    const std::string rows =
        "INSERT INTO UIString (String_ID, Name_Kor, Name_Eng) VALUES (" + id + ", '{0}개', '{0} pieces')";
    Open(rows);
    Label& label = Node::Create("text").Add<Label>();
    VtUIString& text = label.GetNode().Add<VtUIString>();
    Engine::Frame(0);
    EXPECT_EQ(label.GetText(), "");
    text.stringID = Ref_UIString::Btn_Item_Use;
    text.SettingLabel();
    EXPECT_EQ(label.GetText(), "{0}개");
    EXPECT_EQ(LocalizeFormat("Btn_Item_Use"), "{0}개");
    // Text that isn't the name of a known string comes back unchanged, so callers can pass either.
    EXPECT_EQ(LocalizeFormat("{0} G"), "{0} G");
    EXPECT_EQ(LocalizeFormat("Gold"), "Gold");
    VtLanguage::CurrentLanguage = VtLanguage::_Eng;
    Open(rows);
    // Switching the node off and on makes the component fetch its text again, now in the other
    // language.
    label.GetNode().SetActive(false);
    label.GetNode().SetActive(true);
    EXPECT_EQ(label.GetText(), "{0} pieces");
    // The language is static, so later tests would read English names without this.
    VtLanguage::CurrentLanguage = VtLanguage::_Kor;
    Engine::Reset();
}

TEST_F(ItemDisplayTest, FurnitureIsShownAsAnObjectAndTheRestAsIcons) {
    Clock::Manual::Begin();
    Engine::Reset();
    Open("INSERT INTO ItemData (ItemId, ItemType, PlaceType) VALUES (1, 2, 0), (2, 2, 1), (3, 0, 0), (4, 2, 2);");
    Sprite& icon = Node::Create("icon").Add<Sprite>();
    Preview preview;
    // Objects and icons take turns in this order, so every step has to undo the previous display:
    // remove the object or bring the icon back. Only type 2 gives an object, and not with
    // PlaceType 1.
    for (const auto& [id, isObject] : {std::pair{1, true}, {2, false}, {4, true}, {3, false}}) {
        EXPECT_EQ(VtUtil::SetKit2dSprite(&preview, DBC_ItemData::GetData(id, true), &icon), !isObject);
        EXPECT_EQ(preview.shown, isObject ? id : 0);
        EXPECT_EQ(icon.GetNode().IsActive(), !isObject);
    }
    preview.shown = 1;
    // Without an item the result is the same as for an icon, and the object left in the preview is
    // removed.
    EXPECT_TRUE(VtUtil::SetKit2dSprite(&preview, nullptr, &icon));
    EXPECT_EQ(preview.shown, 0);
    Engine::Reset();
}

TEST_F(ItemDisplayTest, IconsHaveTheColoursOfTheirDyes) {
    // Colour 7 is red, 8 blue, and 9 has two parts, green and red.
    Open(R"(INSERT INTO ColorListData (ColorId, CustomColorId, ColorR, ColorG, ColorB, ColorA, CustomColorsCnt,
                CustomColorsRList, CustomColorsGList, CustomColorsBList, CustomColorsAList) VALUES
                (7, 0, 255, 0, 0, 255, 0, NULL, NULL, NULL, NULL), (8, 0, 0, 0, 255, 255, 0, NULL, NULL, NULL, NULL),
                (9, 1, 0, 0, 0, 255, 2, '0|255', '255|0', '0|0', '255|255');
            INSERT INTO ItemData (ItemId, ItemType, SkinColorAId, SkinColorBId, UseAloneType) VALUES
                (1, 3, 7, 0, 0), (2, 0, 7, 8, 0), (3, 1, 9, 0, 1))");
    const Row<DBC_ItemData> hat = DBC_ItemData::GetData(1, true), stone = DBC_ItemData::GetData(2, true);
    // An id of 0 means no dye for that part. The hat keeps its own colour 7 for A and gets 8 for
    // B, which it doesn't have by itself.
    VtUtil::SkinColorLayers layers = VtUtil::SetIconSkinColorBGLayer(hat, 0, 8);
    EXPECT_TRUE(layers.showA && layers.showB);
    EXPECT_EQ(layers.colorA, Color(1, 0, 0, 1));
    EXPECT_EQ(layers.colorB, Color(0, 0, 1, 1));
    EXPECT_FALSE(VtUtil::SetIconSkinColorBGLayer(hat, 8, 0).showB);
    EXPECT_EQ(VtUtil::SetIconSkinColorBGLayer(stone, 8, 7).colorA, Color(1, 0, 0, 1)) << "only clothes are dyed";
    layers = VtUtil::SetIconSkinColorBGLayer(DBC_ItemData::GetData(3, true), 0, 0);  // a potion shows both its colours
    EXPECT_TRUE(layers.showB);
    // Colour 9 fills both layers from its lists: the first entries 0, 255, 0 give green for A and
    // the second 255, 0, 0 give red for B, although the item's own B id is 0.
    EXPECT_EQ(layers.colorA, Color(0, 1, 0, 1));
    EXPECT_EQ(layers.colorB, Color(1, 0, 0, 1));
}

// Prices have such a wide range that a slider in single precision could miss some of them.
TEST_F(HelpersTest, ASliderGivesBackTheNumberThatItWasMovedTo) {
    Slider& slider = Node::Create("slider").Add<Slider>();
    for (const auto& [minimum, maximum] : {std::pair(1, 1), {1, 2}, {0, 5}, {1, 999}, {2500, 250'000}})
        for (int32_t number = minimum; number <= maximum; ++number) {
            MoveSlider(&slider, number, minimum, maximum);
            // Stops at the first miss, since the widest range alone has 247,501 numbers that could
            // each print a failure.
            ASSERT_EQ(ReadSlider(&slider, minimum), number) << "of " << minimum << " to " << maximum;
        }
    MoveSlider(&slider, 1, 1, 0);  // an empty range, as when nothing can be crafted
    EXPECT_EQ(slider.GetValue(), 0);
    EXPECT_EQ(ReadSlider(&slider), 1);
}
