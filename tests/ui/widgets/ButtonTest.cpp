/*
 * Drives a button with simulated touches and checks its clicks, the tutorial's filter on them, the
 * colours and atlases of its states, and its press animation. The fixture puts one button on a
 * screen, counts clicks and records the names of sounds; most tests then change one condition,
 * tap, and compare the count. Tutorial state and hooks are static and outlive a test, so TearDown
 * has to put them back, or the next test would start with blocked clicks.
 */
#include <gmock/gmock.h>

#include "core/scene/VtGameLayer.h"
#include "core/settings/Constants.h"
#include "engine/asset/ObjectPool.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UiScreen.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/render/Content.h"
#include "ui/render/UIAtlas.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/tween/VtUITweenAnimManager.h"
#include "ui/widgets/VtTutorialState.h"
#include "ui/widgets/VtUIButton.h"
#include "ui/widgets/VtUtilUI.h"

using testing::ElementsAre;

namespace {

std::vector<std::string> told;  // the names of the clicked buttons that were reported to the tutorial

// A tutorial target with the fixed id 77. Put on the button's node, it lets the button match
// Constants::TUTO_TargetItemId even when its name isn't the wanted one.
struct Harvest : Component, VtTutorialTarget {
    CLASS_TYPE(Harvest)
public:
    int GetTutorialTargetId() const override { return 77; }
};

struct ButtonTest : UiScreen {
    void SetUp() override {
        UiScreen::SetUp();
        Hooks::playSound = [this](const std::string& name) { sounds.push_back(name); };
        button = AddTouchable<VtUIButton>("Btn_Buy", {0, 0}, {100, 50});
        button->onClick.Add([this] { ++clicks; });
        // This list lives outside the fixture, so names from an earlier test would still be in it.
        told.clear();
    }
    void TearDown() override {
        // The hook holds a pointer to this fixture. It has to go before the fixture does, or a
        // later sound would write into a destroyed vector.
        Hooks::playSound = nullptr;
        Hooks::tutorialButtonClick = nullptr;
        VtTutorialState::OnCameraMoving = VtTutorialState::IsStopClick = VtTutorialState::KeepsTargetNames = false;
        VtTutorialState::Click_Target_Button_Name.clear();
        Hooks::isShowWindow = nullptr;
        Constants::IsStartTutorial = false;
        Constants::TUTO_Target_ButtonName.clear();
        Constants::TUTO_TargetItemId = 0;
        UiScreen::TearDown();
    }
    // Sets the count back first, so the result belongs to this tap alone: 1 if the button took it,
    // 0 if something blocked it, and 2 if one tap clicked twice.
    int Tap() {
        clicks = 0;
        TouchPlayer().Tap(button->GetNode());
        return clicks;
    }

    Ref<VtUIButton> button;
    std::vector<std::string> sounds;
    int clicks = 0;
};

}  // namespace

DESCRIBE_EMPTY(Harvest, Component)

TEST_F(ButtonTest, AClickSoundsAndAFailingOneLeavesTheButtonUsable) {
    EXPECT_EQ(Tap(), 1);
    EXPECT_THAT(sounds, ElementsAre("Default"));
    bool fails = true;
    button->onClick.Add([&] {
        // The button is the current one only while its handlers run. The checks after the taps
        // make sure that this ends even when a handler throws or destroys the button.
        EXPECT_EQ(Button::current, button);
        button->OnClick();  // ignored, since the first click isn't over
        if (fails) throw std::runtime_error("shop");
    });
    EXPECT_EQ(Tap(), 1);
    EXPECT_FALSE(Button::current);
    // Still the one sound of the first tap: a click whose handler throws stays silent, although
    // its handlers were called.
    EXPECT_EQ(sounds.size(), 1u);
    fails = false;
    // If the exception had left the first click marked as running, this tap would be ignored like
    // the nested OnClick and would count 0.
    EXPECT_EQ(Tap(), 1);
    EXPECT_EQ(sounds.size(), 2u);
    VtUtil::SetEnable(button.Get(), false);
    EXPECT_EQ(Tap(), 0);
    VtUtil::SetEnable(button.Get(), true);
    // Added last, because the button is gone after this tap and can't be used for another check.
    button->onClick.Add([this] { button->GetNode().DestroyNow(); });
    EXPECT_EQ(Tap(), 1);
    EXPECT_FALSE(Button::current);
    EXPECT_EQ(sounds.size(), 3u);  // a click makes its sound even if it destroys the button
}

TEST_F(ButtonTest, DuringATutorialOnlyTheTargetCanBeClicked) {
    Constants::IsStartTutorial = true;
    // The tutorial flag alone blocks nothing; the click goes through while no tutorialButtonClick
    // hook is set.
    EXPECT_EQ(Tap(), 1) << "nobody leads it";
    Hooks::tutorialButtonClick = [](const std::string& name) { told.push_back(name); };
    EXPECT_EQ(Tap(), 1);  // the tutorial doesn't stop clicks yet
    button->SetUsable(false);
    EXPECT_EQ(Tap(), 0) << "its window has disabled it";
    button->SetUsable(true);
    // One name for three taps: the first came before the hook was set, and the last was blocked by
    // the disabled button, so neither was reported.
    EXPECT_THAT(told, ElementsAre("Btn_Buy"));
    // From here on, a tap needs a reason to get through. The cases below go through these reasons
    // one at a time.
    VtTutorialState::IsStopClick = true;
    EXPECT_EQ(Tap(), 0);

    // Makes the button the target by both names before each tap, so that a case doesn't depend on
    // what the one before left. Then namesAfter tells whether the click used the names up (empty)
    // or left them for later ("Btn_Buy"); both copies must agree.
    const auto expect = [&](int wanted, const char* namesAfter, const char* what) {
        VtTutorialState::Click_Target_Button_Name = Constants::TUTO_Target_ButtonName = "Btn_Buy";
        EXPECT_EQ(Tap(), wanted) << what;
        EXPECT_EQ(Constants::TUTO_Target_ButtonName, namesAfter) << what;
        EXPECT_EQ(VtTutorialState::Click_Target_Button_Name, namesAfter) << what;
    };
    // The same call blocked the tap further up, where the button wasn't the target. Here being the
    // target outweighs it.
    button->SetUsable(false);
    expect(1, "", "the target, which it makes usable");
    VtTutorialState::KeepsTargetNames = true;
    expect(1, "Btn_Buy", "a step that goes on there");
    VtTutorialState::KeepsTargetNames = false;
    VtTutorialState::OnCameraMoving = true;
    expect(0, "Btn_Buy", "while the camera moves");
    VtTutorialState::OnCameraMoving = false;
    TouchPlayer second(1);
    second.Press(glm::vec2(700, 20));
    expect(0, "Btn_Buy", "with a second finger");
    // Ends the other press before the next case, which would otherwise be blocked for the same
    // reason as this one.
    second.Release();
    Step();
    Toggle& toggle = button->GetNode().Add<Toggle>();
    expect(1, "Btn_Buy", "with a toggle, which asks for the names itself");
    // Without the toggle, the button follows the plain rules again in the cases below.
    Node::DestroyNow(toggle);

    // The names now point to another button, so each tap accepted below gets through for a reason
    // other than a matching target name.
    VtTutorialState::Click_Target_Button_Name = Constants::TUTO_Target_ButtonName = "Btn_Other";
    EXPECT_EQ(Tap(), 0);
    button->GetNode().Add<Harvest>();
    Constants::TUTO_TargetItemId = 77;
    EXPECT_EQ(Tap(), 1) << "what it stands for is the target";
    // Harvest stays on the node, but its 77 no longer matches. That leaves the cut scene as the
    // only change, and the 0 shows that an open cut scene isn't enough without the right button
    // name.
    Constants::TUTO_TargetItemId = 0;
    Hooks::isShowWindow = [](eVtWindowType type) { return type == eVtWindowType::Cut_Scene_main; };
    EXPECT_EQ(Tap(), 0);
    button->GetNode().name = "Btn_Next";
    EXPECT_EQ(Tap(), 1) << "on through a cut scene";
    // Name and layer change together, so this covers the pair and not either one alone. The hook
    // still reports the cut scene as shown.
    button->GetNode().name = "Btn_Ok";
    button->GetNode().SetLayer(VtGameLayer::UI_Common);
    EXPECT_EQ(Tap(), 1) << "a message box";
}

// Two colour components share the button's node but have different targets: the button colours the
// label and the added one the frame. A single SetState on the button has to reach both.
TEST_F(ButtonTest, StatesColourTheLabelAndOtherWidgets) {
    Label& label = Add<Label>("text", {0, 0}, {80, 30}, &button->GetNode());
    UIWidget& frame = Add("frame", {0, 0}, {80, 30}, &button->GetNode());
    label.SetEffectColor({1, 0, 0, 1});
    button->tweenTarget = label.GetNode();
    button->pressed = {0, 0, 1, 1};
    button->pressedEffectColor = {0, 1, 0, 1};
    VtUIButtonColor& other = button->GetNode().Add<VtUIButtonColor>();
    other.tweenTarget = frame.GetNode();
    other.Target_Pressed = {0, 0, 0, 1};
    button->SetState(Button::State::Pressed, false);
    EXPECT_EQ(label.GetColor(), Color(1));  // the colour changes gradually
    // A frame without elapsed time comes first, so the change can begin; the full second after it
    // is enough to finish it.
    Engine::Frame(0);
    Engine::Frame(1);
    EXPECT_EQ(label.GetColor(), button->pressed);
    EXPECT_EQ(label.GetEffectColor(), button->pressedEffectColor);
    EXPECT_EQ(frame.GetColor(), other.Target_Pressed);
    button->SetDefaultEffectColor({0, 0, 0, 1});
    // Drops the black set just before and returns to the red that the label had before the button
    // was pressed, so Normal gives red again.
    button->ResetDefaultColor();
    EXPECT_EQ(button->GetDefaultEffectColor(), Color(1, 0, 0, 1));
    button->SetState(Button::State::Normal, true);
    EXPECT_EQ(label.GetColor(), Color(1));
    EXPECT_EQ(label.GetEffectColor(), Color(1, 0, 0, 1));
    EXPECT_EQ(frame.GetColor(), other.Target_Normal);
}

TEST_F(ButtonTest, AButtonFromAPoolColoursTheSameForEachUser) {
    const Ref<Template> source = Template::Read("Button",
                                                "UIWidget\nVtUIButton\n  tweenTarget Text\nVtUIButtonColor\n"
                                                "  tweenTarget Frame\nobject Text\n  Label\n"
                                                "object Frame\n  UIWidget\n");
    ObjectPool& pool = root->Add<ObjectPool>();
    for (int i = 0; i < 3; ++i) {
        Node& node = *pool.Spawn(source.Get());
        VtUIButton& lent = *node.Get<VtUIButton>();
        // Blue is 0, 1 and 2 in the three rounds, so a colour left over from the previous user
        // can't pass for the new one.
        const Color shadow(0, 0, float(i), 1);
        lent.pressedEffectColor = shadow;
        lent.SetState(Button::State::Pressed, true);
        EXPECT_EQ(node.Find("Frame")->Get<UIWidget>()->GetColor(), node.Get<VtUIButtonColor>()->Target_Pressed) << i;
        EXPECT_EQ(node.Find("Text")->Get<Label>()->GetEffectColor(), shadow) << i;
        // The instance goes back to the pool in its normal colours. The next round then shows
        // whether pressing still works after such a return.
        lent.SetState(Button::State::Normal, true);
        pool.Despawn(node);
    }
}

TEST_F(ButtonTest, GrayAndShineNeverMeet) {
    UIAtlas atlas, gray, shine;
    atlas.grayAtlas = gray;
    atlas.shineAtlas = shine;
    gray.SetReplacement(&atlas);
    shine.SetReplacement(&atlas);
    Sprite& icon = Add<Sprite>("icon", {0, 0}, {20, 20}, &button->GetNode());
    icon.SetAtlas(&atlas);
    // The atlas expected while the button is disabled (off) and usable (on). An option that isn't
    // set leaves the plain atlas in its state.
    struct Case {
        bool useGray, useShine;
        UIAtlas *off, *on;
    };
    for (const Case& c :
         {Case{true, false, &gray, &atlas}, {false, true, &atlas, &shine}, {true, true, &gray, &shine}}) {
        button->useGrayScaleAtlasByDisable = c.useGray;
        button->useShineAtlasByEnable = c.useShine;
        // The second round starts from the enabled atlas of the first, so with both options set
        // the icon also has to go straight from shine to gray.
        for (int i = 0; i < 2; ++i) {
            button->SetUsable(false);
            EXPECT_EQ(icon.GetAtlas(), c.off);
            button->SetUsable(true);
            EXPECT_EQ(icon.GetAtlas(), c.on);
        }
        // The cases with shine end on the shine atlas. This takes it off, so the next case starts
        // from the plain one.
        VtUtil::SetShineAtlas(&icon, false);
    }
    // The icon refers to atlases that are locals of this test, so it has to go before they do;
    // TearDown would come too late.
    button->GetNode().DestroyNow();
}

TEST_F(ButtonTest, AButtonMovesAsItsAnimationSetSays) {
    Content content;
    // Without the manager, the comparisons of scales below would say nothing about the animation,
    // so the test ends here.
    ASSERT_TRUE(VtUITweenAnimManager::Get());
    const glm::vec3 before = button->GetNode().GetLocalScale();
    TouchPlayer finger;
    finger.Press(button->GetNode()).Wait(0.5f);
    EXPECT_NE(button->GetNode().GetLocalScale(), before);
    // Two seconds let the way back finish. The scale must then equal the old one exactly, or
    // repeated presses would slowly change the button's size.
    finger.Release().Wait(2);
    EXPECT_EQ(button->GetNode().GetLocalScale(), before);
}
