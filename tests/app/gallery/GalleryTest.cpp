// Uses the gallery of all widgets as a player would: everything in it has to work.
#include <gmock/gmock.h>

#include "app/gallery/Gallery.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UIInput.h"
#include "engine/ui/UiScreen.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/render/Content.h"
#include "ui/window/VtUIWindow.h"

// Paths given to Part and TextOf start below the node "Window" of the scene, which SetUp loads
// anew for each test.
class GalleryTest : public UiScreen {
protected:
    void SetUp() override {
        UiScreen::SetUp();
        content.emplace();
        Assets::ProvideScenes();
        ASSERT_TRUE(Engine::LoadSceneNow("gallery"));
        Step(5);
        gallery = Engine::Find<Gallery>();
        window = gallery->GetNode().Find("Window");
    }
    // Goes in the reverse order of SetUp, so the content still exists while the base class cleans
    // up.
    void TearDown() override {
        UiScreen::TearDown();
        content.reset();
    }

    // Throws instead of returning null, so a renamed widget fails the test with its path and
    // doesn't crash it.
    Node& Part(const std::string& path) {
        Node* part = window->Find(path);
        if (!part) throw std::runtime_error("The gallery has no " + path);
        return *part;
    }
    std::string TextOf(const std::string& path) { return Part(path).Get<Label>()->GetText(); }
    // Also checks that the tabs exclude each other: of the five pages, just the opened one may be
    // active.
    void Open(const char* page) {
        TouchPlayer().Tap(Part(std::string("Tabs/") + page));
        Step(20);
        for (const char* other : {"Controls", "Parts", "Pictures", "Texts", "Lists"})
            EXPECT_EQ(Part(other).IsActive(), other == std::string_view(page)) << other;
    }

    std::optional<Content> content;
    Ref<Gallery> gallery;
    Ref<Node> window;
};

// Opens no tab first, so it relies on "Controls" being the page that the gallery starts with.
TEST_F(GalleryTest, ControlsAnswer) {
    TouchPlayer player;
    player.Tap(Part("Controls/Buttons/Tap")).Tap(Part("Controls/Buttons/Tap"));
    // This tap comes before the count is read, so the 2 below also proves that a disabled button
    // adds nothing.
    player.Tap(Part("Controls/Buttons/Asleep"));
    EXPECT_EQ(TextOf("Controls/Buttons/Tap/Count/Number"), "2");

    player.Tap(Part("Controls/Switches/Choices/Night"));
    // Choosing Night has to switch Morning off, but not Sun.
    EXPECT_FALSE(Part("Controls/Switches/Choices/Morning").Get<Toggle>()->GetValue());
    EXPECT_TRUE(Part("Controls/Switches/Choices/Sun").Get<Toggle>()->GetValue());

    player.Press(Part("Controls/Bars/Level/Knob")).MoveBy({-500, 0}, 5).Release();
    EXPECT_EQ(TextOf("Controls/Bars/LevelText"), "0 %");
    EXPECT_EQ(Part("Controls/Bars/Round").Get<ProgressBar>()->GetValue(), 0);
    player.Press(Part("Controls/Bars/Stars/Knob")).MoveBy({40, 0}, 5).Release();
    EXPECT_EQ(TextOf("Controls/Bars/StarsText"), "4 of 5");
    // The first tap goes from 4 to 5 and the second must change nothing. The Minus below then has
    // to lead to 4, which shows that the extra tap wasn't remembered.
    player.Tap(Part("Controls/Bars/Stars/Plus")).Tap(Part("Controls/Bars/Stars/Plus"));
    EXPECT_EQ(TextOf("Controls/Bars/StarsText"), "5 of 5");
    player.Tap(Part("Controls/Bars/Stars/Minus"));
    EXPECT_EQ(TextOf("Controls/Bars/StarsText"), "4 of 5");

    // The number field has to drop the letter, so "1a2" becomes "12".
    player.Tap(Part("Controls/Typing/Name")).Type("Mira").Tap(Part("Controls/Typing/Number")).Type("1a2");
    EXPECT_EQ(TextOf("Controls/Typing/Greeting"), "Hello, Mira!");
    EXPECT_EQ(Part("Controls/Typing/Number").Get<UIInput>()->GetValue(), "12");

    player.Tap(Part("Controls/Buttons/Again"));
    EXPECT_EQ(TextOf("Controls/Buttons/Tap/Count/Number"), "0");
}

TEST_F(GalleryTest, ListsMoveAndThingsAreCarried) {
    Open("Lists");
    const Node& list = Part("Lists/Rows/View");
    const float before = list.GetLocalPosition().y;
    TouchPlayer player;
    player.Press(Part("Lists/Rows")).MoveBy({0, 300}, 10).Release();
    EXPECT_GT(list.GetLocalPosition().y, before + 200);

    const glm::vec3 place = Part("Lists/Carrying/Star").GetLocalPosition();
    player.Press(Part("Lists/Carrying/Star")).MoveTo(Part("Lists/Carrying/Bag"), 10).Release();
    EXPECT_EQ(TextOf("Lists/Carrying/Bag/Count/Number"), "1");
    // The gem is let go away from the bag, so the count must stay at 1.
    player.Press(Part("Lists/Carrying/Gem")).MoveBy({0, 400}, 10).Release();
    EXPECT_EQ(TextOf("Lists/Carrying/Bag/Count/Number"), "1");
    Step(120);
    // After a drop, the star has to return to its place, here within one unit.
    EXPECT_NEAR(Part("Lists/Carrying/Star").GetLocalPosition().x, place.x, 1);
    Open("Texts");
    Open("Pictures");
}

TEST_F(GalleryTest, FramesOpenWithTheirListsAndClose) {
    Open("Parts");
    for (const Ref<VtUIWindow>& frame : gallery->frames) {
        const Node& top = frame->GetNode();
        TouchPlayer().Tap(Part("Parts/Frames/" + top.name));
        Step(40);
        EXPECT_TRUE(frame->IsShowWindow()) << top.name;
        // Compares two conditions: the frame called "Popup" may have at most four items, and each
        // other frame must have more than four.
        EXPECT_EQ(top.GetAllBelow<VtUILayoutDrawItem>().size() > 4, top.name != "Popup") << top.name;
        TouchPlayer().Tap(*top.FindDeep("Close"));
        Step(40);
        EXPECT_FALSE(top.IsActive()) << top.name;
    }
}

TEST_F(GalleryTest, ADragOnARowsButtonMovesTheListAndIsNoClick) {
    VtUIWindow& frame = *gallery->frames[0];
    frame.ShowWindow();
    Step(40);
    const Node& button = *frame.GetNode().GetAllBelow<VtUILayoutDrawItem>()[3]->GetNode().FindDeep("Take");
    int clicks = 0;
    button.Get<Button>()->onClick.Add({&frame, [&] { ++clicks; }});
    // The press starts on the button, but the finger moves 100 before it lets go. The list must
    // take over the gesture, scroll by more than 50 and keep the button from firing.
    TouchPlayer().Press(button).MoveBy({0, 100}, 10).Wait(1).Release();
    EXPECT_GT(frame.GetNode().GetBelow<VtUILayoutScrollView>()->GetShowPosition().y, 50);
    EXPECT_EQ(clicks, 0);
}
