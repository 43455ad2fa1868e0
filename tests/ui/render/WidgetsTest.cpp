/*
 * Checks helpers that work on whole trees of widgets: giving depths, making a rectangle from
 * corners, and turning sprites gray. Each test gets three empty atlases, and AddSprite picks one
 * by index. Sprites in one atlas can share a depth, so the atlas matters as much as the place in
 * the tree.
 */
#include "engine/ui/Label.h"
#include "engine/ui/UiScreen.h"
#include "ui/render/UIAtlas.h"
#include "ui/render/VtUIGrayscaleHandler.h"
#include "ui/render/VtUIUtils.h"
#include "ui/render/VtUtilAtlas.h"

class WidgetsTest : public UiScreen {
protected:
    void SetUp() override {
        UiScreen::SetUp();
        for (UIAtlas*& atlas : atlases) atlas = new UIAtlas;
        // The name marks an atlas of texts, whose sprites are placed above the ordinary ones.
        atlases[2]->name = "TEXT_KOR";
    }
    // The sprites go first, since they refer to the atlases.
    void TearDown() override {
        UiScreen::TearDown();
        for (UIAtlas* atlas : atlases) atlas->Destroy();
    }
    Sprite& AddSprite(const char* name, int atlas, Node* parent = nullptr, glm::vec2 at = {0, 0}) {
        Sprite& sprite = Add<Sprite>(name, at, {50, 50}, parent);
        sprite.SetAtlas(atlases[atlas]);
        return sprite;
    }
    UIAtlas* atlases[3];
};

TEST_F(WidgetsTest, DepthsGoByTheTreeSpritesFirstAndLabelsLast) {
    Sprite &a = AddSprite("a", 0), &b = AddSprite("b", 1), &words = AddSprite("words", 2),
           &inner = AddSprite("inner", 1, &a.GetNode());
    Label& label = Add<Label>("label", {0, 0}, {50, 20}, &a.GetNode());
    Sprite& lifted = AddSprite("1#2.lifted", 0);
    Panel& child = *AddPanel("child", 1, &panel->GetNode());
    UIWidget& apart = Add("apart", {0, 0}, {10, 10}, &child.GetNode());
    apart.SetDepth(77);

    VtUIUtils::ExecuteWidgetDepthInPanel(*panel, false);
    // Without overlaps, the depth is the level in the tree plus a start for each group. Sprites
    // reach 2, so texts start from 3: 3 + 1 = 4. Labels start from 5, and this one is on level 2:
    // 5 + 2 = 7.
    EXPECT_EQ(a.GetDepth(), 1);
    EXPECT_EQ(b.GetDepth(), 1);
    EXPECT_EQ(inner.GetDepth(), 2);
    EXPECT_EQ(words.GetDepth(), 4);
    EXPECT_EQ(label.GetDepth(), 7);
    EXPECT_EQ(lifted.GetDepth(), 1);
    // Belongs to the child panel, so it keeps its depth.
    EXPECT_EQ(apart.GetDepth(), 77);

    VtUIUtils::ExecuteWidgetPriorityByName(*panel);
    // The numbers come from the name: "1#2." means layer 1 and an added value of 2. A name without
    // them is in layer 0.
    EXPECT_EQ(lifted.mPiriorityLayerIndex, 1);
    EXPECT_EQ(lifted.mPiriorityAddValue, 2);
    EXPECT_GT(lifted.GetDepth(), label.GetDepth());
    EXPECT_EQ(a.mPiriorityLayerIndex, 0);
}

TEST_F(WidgetsTest, WithOverlapsAWidgetLiesAboveWhatItCovers) {
    Sprite& ground = AddSprite("ground", 0);
    Node* deep = &Add("level1", {500, 0}, {10, 10}).GetNode();
    deep = &Add("level2", {0, 0}, {10, 10}, deep).GetNode();
    // The offset of -500 cancels the 500 of "level1", so the sprite lies on "ground" though it is
    // three levels down. What it covers counts, not its level.
    Sprite& onGround = AddSprite("onGround", 0, deep, {-500, 0});
    VtUIUtils::ExecuteWidgetDepthInPanel(*panel, true);
    EXPECT_EQ(onGround.GetDepth(), ground.GetDepth() + 1);
    Sprite& between = AddSprite("between", 1);  // of another atlas
    VtUIUtils::ExecuteWidgetDepthInPanel(*panel, true);
    EXPECT_EQ(onGround.GetDepth(), 3);
    EXPECT_GT(onGround.GetDepth(), between.GetDepth());
}

TEST_F(WidgetsTest, CornersInAnyOrderMakeARectangle) {
    Rect rect;
    // Without corners there is no rectangle.
    EXPECT_FALSE(VtUIUtils::CornersToRect({}, rect));
    EXPECT_TRUE(VtUIUtils::CornersToRect({glm::vec3(5, 5, 0), {5, 1, 0}, {1, 1, 0}, {1, 5, 0}}, rect));
    EXPECT_EQ(rect, (Rect{1, 1, 4, 4}));
}

TEST_F(WidgetsTest, SpritesTurnGrayAfterTheirDelay) {
    UIAtlas &plain = *atlases[0], &gray = *atlases[1];
    plain.grayAtlas = gray;
    Sprite &own = AddSprite("own", 0), &below = AddSprite("below", 0, &own.GetNode());
    // Switched off, to show that the All functions reach inactive children too.
    below.GetNode().SetActive(false);
    VtUIGrayscaleHandler& handler = own.GetNode().Add<VtUIGrayscaleHandler>();
    handler.All_GrayScale_On();
    EXPECT_FALSE(VtUtil::IsGrayScale(&own));  // the gray atlas doesn't refer to the plain one yet
    gray.SetReplacement(&plain);
    handler.WaitSeconds = 0.5f;
    handler.All_GrayScale_On();
    // 0.3 seconds are less than the delay of 0.5, but 0.6 are more.
    Engine::Frame(0.3f);
    EXPECT_FALSE(VtUtil::IsGrayScale(&below));
    Engine::Frame(0.3f);
    EXPECT_TRUE(VtUtil::IsGrayScale(&own) && VtUtil::IsGrayScale(&below));
    handler.WaitSeconds = 0;
    handler.Self_GrayScale_Off();
    EXPECT_TRUE(!VtUtil::IsGrayScale(&own) && VtUtil::IsGrayScale(&below));
    handler.Self_GrayScale_On();
    handler.All_GrayScale_Toggle();  // "own" was gray, so both sprites get their colours back
    EXPECT_TRUE(!VtUtil::IsGrayScale(&own) && !VtUtil::IsGrayScale(&below));
}
