/*
 * Widgets are laid out on the fixture's screen, a frame is run, and the resulting rectangles,
 * vertices and draw calls are compared with numbers worked out by hand. Anchors are checked
 * through PlaceOf, which reads a widget's corners in the root's units, and pictures through Drawn
 * and Around, which read the mesh of the draw call the widget belongs to. Changes to widgets and
 * panels reach these results with the next frame, so most checks come after Step. Further tests
 * cover the order of panels, figures between them, clipping and what is left after a panel is
 * destroyed.
 */
#include "engine/gfx/Drawing.h"
#include "engine/ui/Figures.h"
#include "engine/ui/Picture.h"
#include "engine/ui/UiScreen.h"
#include "engine/ui/WidgetSpace.h"

namespace {

class WidgetTest : public UiScreen {
protected:
    // A sheet with two sprites. "leaf" has borders of 4 pixels. The transparent margins of "trimmed" were cut off.
    Ref<SpriteSheet> MakeSheet(const char* name) {
        // Each sheet gets a texture of its own, so sprites from two sheets cannot share a draw
        // call.
        Ref<Texture> texture = Texture::Make(64, 64);
        return SpriteSheet::Read(
            "atlas " + std::string(name) +
                " 64 64 1\nleaf 8 16 20 10  4 4 4 4  0 0 0 0  10 5\ntrimmed 30 0 8 8  0 0 0 0  1 3 0 4  6 6\n",
            texture);
    }
    Sprite& AddSprite(const Ref<SpriteSheet>& sheet, glm::vec2 at, int depth = 0, Node* parent = nullptr) {
        Sprite& sprite = Add<Sprite>("Sprite", at, {20, 10}, parent);
        sprite.SetAtlas(sheet);
        sprite.SetSpriteName("leaf");
        sprite.SetDepth(depth);
        return sprite;
    }
    // Gives the vertices of the whole draw call, including those of other widgets that share it,
    // and an empty list if the widget is not drawn.
    static std::vector<glm::vec3> Drawn(const UIWidget& widget) {
        const PanelDraw* draw = widget.GetDraw();
        return draw && draw->GetMesh() ? draw->GetMesh()->vertices : std::vector<glm::vec3>();
    }
    static Rect Around(const UIWidget& widget) {
        // Meaningful only if something is drawn and the widget has the draw call to itself.
        Bounds bounds;
        for (const glm::vec3& vertex : Drawn(widget)) bounds.Add(vertex);
        return Rounded(bounds.min, bounds.Size());
    }
    static Rect Rounded(glm::vec2 corner, glm::vec2 size) {
        // Rounds to hundredths, so that rectangles can be compared exactly in spite of the error
        // that the way through world space adds.
        corner = glm::round(corner * 100.0f) * 0.01f, size = glm::round(size * 100.0f) * 0.01f;
        return {corner.x, corner.y, size.x, size.y};
    }
    Rect PlaceOf(const UIWidget& widget) {
        const std::array<glm::vec3, 4> corners = widget.GetWorldCorners();
        // Corners 0 and 2 are the lower left and the upper right. Going back to the root's space
        // turns world units into pixels.
        const glm::vec3 low = root->ToLocal(corners[0]), high = root->ToLocal(corners[2]);
        return Rounded(low, high - low);
    }
};

}  // namespace

TEST_F(WidgetTest, AnchorsFollowWhatTheyHoldOnTo) {
    UIWidget& frame = Add("Frame", {50, 100}, {200, 100});
    UIWidget& inside = Add("Inside", {0, 0}, {10, 10}, &frame.GetNode());
    // The offsets are left, bottom, right, top. The frame spans -50 to 150 and 50 to 150, so the
    // widget spans -40 to 140 and 55 to 145.
    inside.SetAnchor(&frame.GetNode(), 10, 5, -10, -5);
    // `badge` is anchored to `inside`, and `inside` to `frame`. A single step must place both widgets.
    UIWidget& badge = Add("Badge", {0, 0}, {30, 30});
    badge.SetAnchorTo(inside.GetNode());
    // Parts and offsets are ordered left, right, bottom, top, unlike in SetAnchor. Both sides hold
    // on to the right edge at 140, giving 140 to 170, and both heights to the middle at 100,
    // giving 85 to 115.
    badge.SetAnchorParts({1, 1, 0.5f, 0.5f});
    badge.SetAnchorOffsets({0, 30, -15, 15});
    Step();
    EXPECT_EQ(PlaceOf(inside), (Rect{-40, 55, 180, 90}));
    EXPECT_EQ(PlaceOf(badge), (Rect{140, 85, 30, 30}));

    frame.SetWidth(300);
    frame.GetNode().SetLocalPosition({0, 0, 0});
    Step();
    EXPECT_EQ(PlaceOf(inside), (Rect{-140, -45, 280, 90}));
    EXPECT_EQ(PlaceOf(badge), (Rect{140, -15, 30, 30}));

    // Moving an anchored widget must shift its offsets as well. Otherwise the next frame would
    // pull it back to -140.
    inside.Move({4, 0});
    Step();
    EXPECT_EQ(PlaceOf(inside), (Rect{-136, -45, 280, 90}));
}

TEST_F(WidgetTest, AnchorsAreFollowedWhenTheirModeSays) {
    struct Case {
        AnchorUpdate mode;
        // Widths of the held widget: on activation, after the frame has grown from 200 to 300, and
        // after the explicit call. 50 means that the anchor has not been followed yet.
        int atOnce, later, onCall;
    };
    for (const Case& expected :
         {Case{AnchorUpdate::OnEnable, 200, 200, 200}, Case{AnchorUpdate::OnUpdate, 200, 300, 300},
          Case{AnchorUpdate::OnStart, 50, 200, 200}, Case{AnchorUpdate::OnVtUIWindow_Awake, 50, 50, 300}}) {
        UIWidget& frame = Add("Frame", {0, 0}, {200, 100});
        // Created inactive, so that mode and anchor are in place before the widget is enabled for
        // the first time.
        Node& node = Node::CreateInactive("Held", &frame.GetNode());
        UIWidget& held = node.Add<UIWidget>();
        held.SetSize({50, 50});
        held.anchorUpdate = expected.mode;
        held.SetAnchor(&frame.GetNode());
        node.SetActive(true);
        EXPECT_EQ(held.GetWidth(), expected.atOnce) << int(expected.mode);
        // OnStart takes effect in this frame, while the frame widget is still 200 wide, and so
        // never sees the 300.
        Step();
        frame.SetWidth(300);
        Step();
        EXPECT_EQ(held.GetWidth(), expected.later) << int(expected.mode);
        held.UpdateAnchorsByVtUIWindow();
        EXPECT_EQ(held.GetWidth(), expected.onCall) << int(expected.mode);
    }
}

TEST_F(WidgetTest, ACameraAndAPanelWithoutRegionAreTheWholeScreen) {
    Node* camera = root->Find("Camera");
    // The shift must not show in the result: without a clip region the panel stands for the
    // screen, wherever its node is.
    panel->GetNode().SetLocalPosition({30, 0, 0});
    UIWidget& byCamera = Add("A", {0, 0}, {10, 10});
    byCamera.SetAnchor(camera, 10, 0, 0, 0);
    UIWidget& byPanel = Add("B", {0, 0}, {10, 10});
    byPanel.SetAnchor(&panel->GetNode());
    Step();
    // The left offset of 10 moves that edge from -360 to -350 and takes 10 off the width.
    EXPECT_EQ(PlaceOf(byCamera), (Rect{-350, -640, 710, 1280}));
    EXPECT_EQ(PlaceOf(byPanel), (Rect{-360, -640, 720, 1280}));
    Screen::SetSize({720, 1560});  // a longer phone shows more above and below
    Step();
    EXPECT_EQ(PlaceOf(byPanel), (Rect{-360, -780, 720, 1560}));
    // A wider screen keeps the height of 1280 and shows more at the sides.
    Screen::SetSize({1600, 1280});
    Step();
    EXPECT_EQ(PlaceOf(byPanel), (Rect{-800, -640, 1600, 1280}));
    float manual = 0, active = 0;
    EXPECT_TRUE(UIRoot::GetUIRootHeightInfo(&byPanel.GetNode(), manual, active));
    // A node outside a root has no height to report. `manual` is checked after this call and must
    // still hold the root's value.
    EXPECT_FALSE(UIRoot::GetUIRootHeightInfo(&Node::Create("Alone"), manual, active));
    EXPECT_EQ(manual, 1280);
}

TEST_F(WidgetTest, NeighboursOfOneMaterialAreOneDrawCall) {
    const Ref<SpriteSheet> a = MakeSheet("a"), b = MakeSheet("b");
    std::vector<Sprite*> sprites;
    // The materials alternate, a b a b. At equal depth the order is free, so the sprites can be
    // gathered into one draw call per material.
    for (int i = 0; i < 4; ++i) sprites.push_back(&AddSprite(i % 2 ? b : a, {i * 30, 0}));
    AddSprite(a, {0, 50}, 1);
    Step();
    ASSERT_EQ(panel->GetDraws().size(), 3u);  // one for each material at depth 0, and one for depth 1
    EXPECT_EQ(sprites[0]->GetDraw(), sprites[2]->GetDraw());
    // Two sprites with four corners each share this mesh.
    EXPECT_EQ(Drawn(*sprites[0]).size(), 8u);

    int told = 0;
    sprites[2]->OnDrawChanged().Add([&] { ++told; });
    sprites[2]->SetPriority(1, 0);  // another priority layer, so it gets a draw call of its own
    Step();
    EXPECT_EQ(panel->GetDraws().size(), 4u);
    EXPECT_NE(sprites[0]->GetDraw(), sprites[2]->GetDraw());
    EXPECT_EQ(told, 1);
    sprites[2]->SetPriority(0, 0);

    // Invisible widgets are left out.
    sprites[1]->SetAlpha(0);
    sprites[3]->GetNode().SetActive(false);
    Step();
    // With both sprites of sheet b gone, nothing separates the depths any more, and the three
    // sprites of sheet a fit into one draw call.
    EXPECT_EQ(panel->GetDraws().size(), 1u);
    EXPECT_EQ(sprites[1]->GetDraw(), nullptr);

    panel->SetAlpha(0.5f);
    Step();
    // The panel's alpha is worked into the vertex colours: 0.5 * 255 = 127.5, cut to 127.
    EXPECT_EQ(sprites[0]->GetDraw()->GetMesh()->colors[0].a, 127);
}

TEST_F(WidgetTest, PanelsPlaceTheirDrawCallsByTheirOrder) {
    const Ref<SpriteSheet> a = MakeSheet("a"), b = MakeSheet("b");
    const Ref<Panel> upper = AddPanel("Upper", 5);
    std::vector<UIWidget*> widgets;
    for (const Ref<Panel>& in : {panel, upper})
        for (int i = 0; i < 3; ++i) widgets.push_back(&AddSprite(i == 1 ? b : a, {0, 0}, i, &in->GetNode()));
    struct Case {
        PanelOrder order;
        std::vector<int> queues, orders;
    };
    // In automatic order the lower panel's three draw calls come first. Queues go up by 2 and
    // orders by 100, so the upper panel begins 6 and 300 further on, and its sortingOrder of 7
    // makes that 307.
    for (const Case& expected : {Case{PanelOrder::Automatic, {3006, 3008, 3010}, {307, 407, 507}},
                                 Case{PanelOrder::StartAt, {4000, 4002, 4004}, {7, 7, 7}},
                                 Case{PanelOrder::Explicit, {4000, 4000, 4000}, {7, 7, 7}},
                                 Case{PanelOrder::SortingOrder, {4000, 4000, 4000}, {7, 107, 207}}}) {
        upper->order = expected.order;
        upper->startingRenderQueue = 4000;
        upper->sortingOrder = 7;
        Step();
        for (size_t i = 0; i < 3; ++i) {
            EXPECT_EQ(widgets[3 + i]->GetDraw()->GetRenderQueue(), expected.queues[i]) << int(expected.order);
            EXPECT_EQ(widgets[3 + i]->GetDraw()->GetOrder(), expected.orders[i]) << int(expected.order);
        }
    }

    // A figure can be drawn in front of a panel, behind it, or between two of its draw calls.
    Node& figure = Node::Create("Figure");
    Renderer& renderer = figure.Add<Renderer>();
    EXPECT_TRUE(Figures::Put(figure, *widgets[4]));
    // The loop leaves the upper panel in SortingOrder, with orders 7, 107 and 207. The figure goes
    // 50 past its widget's 107, halfway to the next draw call, and below it goes 50 under the
    // first, to -43.
    EXPECT_EQ(renderer.GetOrder(), 157);
    Figures::Put(figure, *upper, true);
    EXPECT_EQ(renderer.GetOrder(), 357);
    Figures::Put(figure, *upper, false);
    EXPECT_EQ(renderer.GetOrder(), -43);
    Figures::Put(figure, *panel, true);
    // The lower panel is placed by render queue. Its draw calls take even numbers, so an odd one
    // is free for the figure.
    EXPECT_EQ(renderer.renderQueue, 3007);
}

TEST_F(WidgetTest, AFigureFillsItsFrameAndIsCutLikeThePanel) {
    panel->SetClipping(PanelClipping::Soft);
    panel->SetBaseClipRegion({10, 20, 300, 400});
    panel->SetClipSoftness({0, 8});
    const Ref<Panel> inner = AddPanel("Inner", 1, &panel->GetNode());
    inner->SetClipping(PanelClipping::Soft);
    inner->SetBaseClipRegion({0, 0, 100, 100});
    ASSERT_EQ(inner->GetClips().size(), 2u);
    // One pixel in world units: the screen's 1280 pixels are 2 units high.
    const float unit = 2.0f / 1280;
    // Entry 1 is the outer panel's region, since a nested panel is cut by its ancestors too. Its
    // height of 400 becomes a half size of 200.
    EXPECT_NEAR(inner->GetClips()[1].center.y, 20 * unit, 1e-5f);
    EXPECT_NEAR(inner->GetClips()[1].halfSize.y, 200 * unit, 1e-5f);
    EXPECT_NEAR(inner->GetClips()[1].softness.y, 8 * unit, 1e-5f);
    // The inner region is 100 wide around 0, so its edge is at 50.
    EXPECT_TRUE(inner->Shows(root->ToWorld({49, 0, 0})));
    EXPECT_FALSE(inner->Shows(root->ToWorld({51, 0, 0})));

    UIWidget& frame = Add("Frame", {50, 60}, {200, 100});
    Node& figure = Node::Create("Figure");
    figure.SetLocalScale({-3, 3, 3});
    const Bounds box{{-1, 0, 0}, {3, 1, 0}};
    // The box is wider in proportion than the frame, so the width decides the scale. Its middle is
    // not at the figure's origin, and Fit must allow for that to centre it.
    Figures::Fit(figure, box, frame);
    const Bounds seen = box.Moved(figure.GetMatrix());
    EXPECT_NEAR(seen.Size().x, 200 * unit, 1e-5f);
    EXPECT_NEAR(seen.Center().x, 50 * unit, 1e-5f);
    EXPECT_NEAR(seen.Center().y, 60 * unit, 1e-5f);
    // The figure was mirrored by a negative x scale, and fitting must keep it mirrored.
    EXPECT_LT(figure.GetLocalScale().x, 0);
}

TEST_F(WidgetTest, SpritesStretchFillAndMirrorTheirPicture) {
    const Ref<SpriteSheet> sheet = MakeSheet("a");
    Sprite& sprite = AddSprite(sheet, {0, 0});
    sprite.SetSize({100, 50});
    struct Case {
        std::function<void()> change;
        size_t corners;
        Rect area;
    };
    // The changes add up from case to case, so their order matters. Four corners make one piece:
    // Sliced has 9 pieces, Hollow drops the middle one, and Tiled repeats the 20 x 10 picture 5
    // times across and 5 times down, which is 25 pieces.
    for (const Case& expected : std::initializer_list<Case>{
             {[&] {}, 4, {-50, -25, 100, 50}},
             {[&] { sprite.SetShape(SpriteShape::Sliced); }, 36, {-50, -25, 100, 50}},
             {[&] { sprite.SetHollow(true); }, 32, {-50, -25, 100, 50}},
             {[&] { sprite.SetShape(SpriteShape::Tiled); }, 100, {-50, -25, 100, 50}},
             {[&] {
                  sprite.SetShape(SpriteShape::Filled), sprite.SetFillDirection(FillDirection::Horizontal),
                      sprite.SetFillAmount(0.25f);
              },
              4,
              {-50, -25, 25, 50}},
             {[&] { sprite.SetInverted(true); }, 4, {25, -25, 25, 50}},
             {[&] { sprite.SetMirror(SpriteMirror::Horizontally); }, 4, {-50, -25, 25, 50}},
             {[&] {
                  sprite.SetMirror(SpriteMirror::None), sprite.SetInverted(false),
                      sprite.SetFillDirection(FillDirection::Radial360);
              },
              8,
              {0, 0, 50, 25}},
             {[&] { sprite.SetFillAmount(0); }, 0, {}}}) {
        expected.change();
        Step();
        EXPECT_EQ(Drawn(sprite).size(), expected.corners);
        // An empty mesh has no bounds to compare.
        if (expected.corners) EXPECT_EQ(Around(sprite), expected.area) << expected.corners;
    }

    // A thin bar has two round ends, even when it is only partly filled.
    sprite.SetShape(SpriteShape::Sliced);
    sprite.SetSize({100, 4});
    sprite.SetFillAmount(0.25f);
    Step();
    // The two borders of 4 do not fit into a height of 4, so they shrink to 2 each and the middle
    // row vanishes. Two rows of three pieces remain, with 24 corners.
    ASSERT_EQ(Drawn(sprite).size(), 24u);
    EXPECT_EQ(glm::vec2(glm::abs(Drawn(sprite)[2] - Drawn(sprite)[0])), glm::vec2(2));
    // The fill shortens the whole bar to 25 instead of cutting it off, which keeps the round end
    // on the right.
    EXPECT_EQ(Around(sprite), (Rect{-50, -2, 25, 4}));

    // A sprite's size includes the transparent margins that were trimmed from its picture.
    sprite.SetShape(SpriteShape::Simple);
    sprite.SetSpriteName("trimmed");
    sprite.MakePixelPerfect();
    // The picture is 8 x 8, with margins of 1 left, 3 right, 0 above and 4 below, so the size is 8
    // + 1 + 3 by 8 + 0 + 4.
    EXPECT_EQ(sprite.GetSize(), glm::ivec2(12, 12));
    Step();
    // The picture starts after its margins: -6 + 1 = -5 and -6 + 4 = -2.
    EXPECT_EQ(Around(sprite), (Rect{-5, -2, 8, 8}));
    sprite.SetSpriteName("unknown");
    Step();
    EXPECT_EQ(sprite.GetDraw(), nullptr);
}

TEST_F(WidgetTest, SpritesMoveToThePartOfAnAtlasThatHasTheirPicture) {
    // A source without pictures of its own that only tells which sheet holds a name.
    struct Parts final : SpriteSource {
        std::map<std::string, Ref<SpriteSheet>, std::less<>> parts;
        const SpriteData* GetSprite(std::string_view) override { return nullptr; }
        Material* GetSpriteMaterial() override { return nullptr; }
        Ref<SpriteSource> FindHolder(std::string_view name) override {
            return parts.contains(name) ? Ref<SpriteSource>(parts.find(name)->second) : nullptr;
        }
        bool HasOwnPictures() override { return false; }
    };
    const Ref<Parts> parts = new Parts;
    parts->parts["leaf"] = MakeSheet("a");
    Sprite& sprite = Add<Sprite>("Sprite", {0, 0}, {10, 10});
    sprite.SetAtlas(parts);
    EXPECT_EQ(sprite.GetAtlas(), parts);
    // While the panel's widgets are locked, the new name does not make the sprite look for its
    // sheet. That waits for the Invalidate after the lock is lifted.
    panel->widgetsLocked = true;
    sprite.SetSpriteName("leaf");
    EXPECT_EQ(sprite.GetAtlas(), parts);
    panel->widgetsLocked = false;
    sprite.Invalidate();
    EXPECT_EQ(sprite.GetAtlas(), parts->parts["leaf"]);
    sprite.SetSpriteName("other");
    sprite.SetAtlas(parts);
    // No part holds "other", so the sprite ends up without an atlas and does not keep `parts`.
    EXPECT_EQ(sprite.GetAtlas(), nullptr);
    parts->Destroy();
}

TEST_F(WidgetTest, APictureWhoseTextureIsGoneShowsNothing) {
    const Ref<Texture> photo = Texture::Make(200, 100);
    Picture& picture = Add<Picture>("Photo", {0, 0}, {100, 100});
    picture.SetTexture(photo);
    picture.SetFit(PictureFit::Inside);
    Step();
    // The picture is twice as wide as high, so within 100 x 100 it becomes 100 x 50.
    EXPECT_EQ(Around(picture), (Rect{-50, -25, 100, 50}));
    picture.SetFit(PictureFit::Cover);
    Step();
    EXPECT_EQ(Around(picture), (Rect{-50, -50, 100, 100}));
    // To cover the square only half of the picture's width is shown, from 0.25 to 0.75.
    EXPECT_EQ(picture.GetDraw()->GetMesh()->uvs[0].x, 0.25f);
    photo->Destroy();
    Step();
    // The picture must notice by itself that its texture is gone, as nobody calls SetTexture.
    EXPECT_EQ(picture.GetDraw(), nullptr);
}

TEST_F(WidgetTest, ContentIsPushedIntoAnArea) {
    struct Case {
        Rect content;
        glm::vec2 offset;
    };
    const Rect area{0, 0, 100, 100};
    // The second content spans -10 to 40 and 70 to 120, so it moves by 10 and -20. The last one
    // spans -50 to 90 and moves by 10, until its right edge reaches 100.
    for (const Case& expected :
         {Case{{10, 10, 50, 50}, {0, 0}}, Case{{-10, 70, 50, 50}, {10, -20}}, Case{{-10, 0, 140, 10}, {0, 0}},
          Case{{-50, 0, 140, 10}, {10, 0}}})  // content that is wider than the area must cover the area's whole width
        EXPECT_EQ(WidgetSpace::OffsetInto(area, expected.content), expected.offset) << expected.content.x;

    panel->SetClipping(PanelClipping::ConstrainButDontClip);
    panel->SetBaseClipRegion({0, 0, 200, 200});
    UIWidget& content = Add("Content", {90, 0}, {40, 40});
    // The region ends at 100 and the content at 90 + 20 = 110, so it is moved back by 10. The
    // result tells whether it had to move, hence false the second time.
    EXPECT_TRUE(panel->KeepInside(content.GetNode()));
    EXPECT_NEAR(content.GetNode().GetLocalPosition().x, 80, 0.01f);
    EXPECT_FALSE(panel->KeepInside(content.GetNode()));
}

TEST_F(WidgetTest, ADestroyedPanelLeavesNothingBehind) {
    const Ref<SpriteSheet> sheet = MakeSheet("a");
    AddSprite(sheet, {0, 0});
    // Draws once before counting, so that what the first drawing creates for good is already part
    // of `before`.
    Step();
    // Draw calls kept for reuse would count as alive and hide or imitate a leak.
    Panel::KeepSpareDraws(false);
    const size_t before = Object::CountAlive();
    for (int i = 0; i < 3; ++i) {
        const Ref<Panel> window = AddPanel("Window", 3);
        for (int n = 0; n < 5; ++n) AddSprite(sheet, {0, 0}, n, &window->GetNode());
        Step();
        window->GetNode().Destroy();
        // Gives the destruction time to be carried out before the next window is made and before
        // the count.
        Step(2);
    }
    EXPECT_EQ(Object::CountAlive(), before);
    // The switch is static and would otherwise stay off for later tests.
    Panel::KeepSpareDraws(true);
}

TEST_F(WidgetTest, APanelThatMovedWhileItWasEmptyDrawsInItsNewPlace) {
    Sprite& sprite = AddSprite(MakeSheet("leaves"), {0, 0});
    Step();
    Panel& owner = *sprite.GetAbove<Panel>();
    sprite.GetNode().SetActive(false);
    Step();
    // Moved while nothing is drawn. The draw call that appears afterwards must take its place from
    // the panel now, not from where it was last shown.
    owner.GetNode().SetLocalPosition({40, 0, 0});
    Step();
    sprite.GetNode().SetActive(true);
    Step();
    EXPECT_EQ(owner.GetDraws().at(0)->GetNode().GetPosition(), owner.GetNode().GetPosition());
}
