// Tests which pixels the graphics device draws, without a screen.
#include "engine/gfx/Painter.h"
#include "engine/gfx/Window.h"
#include "Scene.h"

namespace {

class Picture : public Scene {
protected:
    // All tests share one window, because opening a window takes longer than a test.
    void SetUp() override {
        // The window is released and never closed, so the window and its device outlive the test
        // that opened them. Later tests find the painter and skip this step.
        static Window* window = nullptr;
        if (!Painter::Get())
            window = Window::Open({.title = "Test", .width = 100, .height = 100, .offscreen = true}).release();
        ASSERT_TRUE(window);
        // In bytes this is 51, 102, 153, the background colour that the tests below expect
        // wherever nothing is drawn.
        camera->background = {0.2f, 0.4f, 0.6f, 1};
    }

    static Color32 At(int x, int y) {
        const Ref<Texture> pixel = Drawing::ReadScreen({float(x), float(y), 1, 1});
        return pixel->Read()[0];
    }
    // Compares red, green and blue but not alpha. A difference of 2 is allowed for rounding.
    static void ExpectNear(Color32 color, Color32 wanted, const char* what) {
        for (auto part : {&Color32::r, &Color32::g, &Color32::b}) EXPECT_NEAR(color.*part, wanted.*part, 2) << what;
    }
};

TEST_F(Picture, ShadersBlendAsTheyShould) {
    const Ref<Texture> orange = Texture::Make(4, 4);
    orange->Write(0, 0, 4, 4, std::vector(16, Color32(200, 100, 0)));
    const Ref<Texture> halfMask = Texture::Make(4, 4, PixelFormat::Alpha);
    halfMask->Write(0, 0, 4, 4, std::vector(16, Color32(0, 0, 0, 128)));
    // Each shader draws a half-transparent orange picture on a blue background. These are the expected colours.
    struct Case {
        const char* shader;
        Color32 wanted;
    } cases[] = {{"Sprite", {126, 101, 76}},
                 {"Sprite Additive", {152, 152, 153}},
                 {"Sprite Multiply", {46, 71, 76}},
                 {"Sprite Gray", {85, 110, 136}},
                 {"Sprite Mask", {88, 102, 115}}};
    // The rectangle's alpha is 128 / 255, about 0.5. "Sprite" gives a red of 200 * 0.5 + 51 * 0.5
    // = 126, and "Sprite Additive" gives 51 + 100 = 152. "Sprite Gray" first turns the orange into
    // a grey of about 119. "Sprite Mask" also multiplies by the mask's alpha, so about a quarter
    // of the orange remains: 51 + (200 - 51) * 0.25 = 88.
    for (const Case& one : cases) {
        const Ref<Material> material = Material::Make(one.shader, orange);
        material->SetTexture(Property::MaskTex, halfMask);
        Renderer& rect = AddRect({20, 20, 60, 60}, material, 0, {255, 255, 255, 128});
        Drawing::Frame();
        ExpectNear(At(50, 50), one.wanted, one.shader);
        // This point lies left of the rectangle, which starts at x = 20, so the shader must leave
        // it alone.
        ExpectNear(At(10, 50), {51, 102, 153}, one.shader);
        // Without this, the next shader would blend with this rectangle instead of the plain
        // background.
        rect.GetNode().DestroyNow();
    }
}

TEST_F(Picture, RectanglesCutWithSoftEdges) {
    camera->background = {0, 0, 0, 1};
    Renderer& rect = AddRect({0, 0, 100, 100}, Material::Make("Sprite"));
    // The numbers are the centre, half the size and the width of the soft edge. The picture is
    // visible from x = 20 to 80 and from y = 10 to 90. It fades over 10 pixels at the left and
    // right and is cut sharply at the top and bottom.
    const ClipRect soft{{50, 50}, {30, 40}, {10, 0}};
    rect.SetClips({&soft, 1});
    Drawing::Frame();
    struct Case {
        int x, y, wanted;
    } cases[] = {{50, 50, 255}, {25, 50, 140}, {17, 50, 0}, {50, 12, 255}, {50, 8, 0}};
    // A pixel is measured at its centre. At x = 25 that is 5.5 pixels inside the edge at 20, and
    // 5.5 / 10 * 255 is 140.
    for (const Case& one : cases) EXPECT_NEAR(At(one.x, one.y).r, one.wanted, 4) << one.x << ' ' << one.y;

    // The shader "Hidden/Sprite 2" doesn't need SetClips. It reads two clip rectangles from its properties.
    rect.SetClips({});
    rect.SetSharedMaterial(Material::Make("Hidden/Sprite 2"));
    PropertyBlock values;
    // Turned by 90 degrees, the first rectangle covers x = 40 to 60 and y = 20 to 80. The second
    // covers the upper half of the screen. Only their intersection, y = 50 to 80, may be visible.
    const ClipRect turned{{50, 50}, {30, 10}, {0, 0}, 90}, upper{{50, 75}, {50, 25}};
    values.SetVector(PropertyId("_ClipRange0"), turned.Range());
    values.SetVector(PropertyId("_ClipArgs0"), turned.Args());
    values.SetVector(PropertyId("_ClipRange1"), upper.Range());
    values.SetVector(PropertyId("_ClipArgs1"), upper.Args());
    rect.SetProperties(values);
    Drawing::Frame();
    struct Shown {
        int x, y;
        bool shown;
    } shown[] = {{50, 75, true}, {50, 85, false}, {65, 60, false}, {50, 45, false}};
    // If the angle were ignored, (50, 75) would be hidden and (65, 60) visible. The point (50, 45)
    // is inside the first rectangle and is hidden by the second alone.
    for (const Shown& one : shown) EXPECT_EQ(At(one.x, one.y).r > 128, one.shown) << one.x << ' ' << one.y;
}

TEST_F(Picture, ChangesReachTheDevice) {
    const Ref<Texture> texture = Texture::Make(2, 1);
    // Without smoothing, the two pixels fill one half of the rectangle each and don't mix, so
    // exact colours can be expected.
    texture->smooth = false;
    texture->Write(0, 0, 2, 1, std::vector<Color32>{{255, 0, 0}, {0, 255, 0}});
    Renderer& rect = AddRect({0, 0, 100, 50}, Material::Make("Sprite", texture));
    // This frame has to come before the changes. Otherwise the test wouldn't show that a texture
    // and a node which were already drawn are updated.
    Drawing::Frame();
    ExpectNear(At(75, 25), {0, 255, 0}, "first");
    // Replaces the right pixel only. The left one must keep its red on the device.
    texture->Write(1, 0, 1, 1, std::vector<Color32>{{0, 0, 255}});
    rect.GetNode().SetPosition({0, 50, 0});
    Drawing::Frame();
    ExpectNear(At(75, 75), {0, 0, 255}, "changed");
    ExpectNear(At(25, 75), {255, 0, 0}, "left alone");
    ExpectNear(At(75, 25), {51, 102, 153}, "moved away");
}

TEST_F(Picture, ACameraDrawsIntoAPictureOfItsOwn) {
    AddRect({50, 0, 50, 100}, Material::Make("Sprite"), 0, {255, 0, 0, 128});
    Camera& view = AddCamera();
    view.background = Color(0);
    // A disabled camera takes no part in Frame, but Render still works with it.
    view.SetEnabled(false);
    Drawing::Frame();
    const Color32 before = At(75, 50);
    // The camera shows 100 units in height and, at 40 x 20 pixels, 200 in width, from x = -50 to
    // 150. One pixel is 5 units, so the rectangle from 50 to 100 covers the columns 20 to 29.
    const Ref<Texture> all = view.Render({40, 20});
    EXPECT_EQ(all->GetWidth(), 40);
    EXPECT_EQ(all->Read(5, 10, 1, 1)[0].a, 0);
    const Color32 seen = all->Read(25, 10, 1, 1)[0];
    // Over a transparent background, the colour must stay at 255 and the transparency must be in
    // the alpha alone. A colour multiplied by its alpha would be 128.
    ExpectNear(seen, {255, 0, 0}, "not darkened by its alpha");
    EXPECT_NEAR(seen.a, 128, 1);
    // Renders only the columns 18 to 21 of the same view. The rectangle starts at column 20, so
    // the first pixel is empty and the last one is covered.
    const Ref<Texture> part = view.Render({40, 20}, Rect{18, 0, 4, 1});
    EXPECT_EQ(part->Read(0)[0].a, 0);
    EXPECT_NEAR(part->Read(0)[3].a, 128, 1);
    // Rendering into a picture must not change what is on the screen.
    EXPECT_EQ(At(75, 50), before);
}

TEST_F(Picture, LaterCamerasDrawOverEarlierOnes) {
    AddRect({0, 0, 100, 100}, Material::Make("Sprite"), 0, {255, 0, 0});
    Renderer& hud = AddRect({0, 0, 100, 20}, Material::Make("Sprite"), 0, {0, 255, 0});
    hud.GetNode().SetLayer(5);
    // The first camera leaves out layer 5, so the green bar can only come from the second camera.
    camera->layerMask = ~(1u << 5);
    Camera& over = AddCamera();
    over.depth = 1;
    over.layerMask = 1u << 5;
    // The second camera keeps the colours that the first has drawn. If it cleared them too, the
    // red at (50, 50) would be gone.
    over.clear = Camera::Clear::Depth;
    Drawing::Frame();
    ExpectNear(At(50, 10), {0, 255, 0}, "over");
    ExpectNear(At(50, 50), {255, 0, 0}, "behind");
}

TEST_F(Picture, APageIsSmoothWhenSmallAndKeepsNoPixels) {
    // Orange and transparent stripes, shown at an eighth of their size.
    const Ref<Texture> stripes = Texture::Make(128, 128);
    // Four columns are orange and the next four stay transparent, so the pattern repeats after 8
    // pixels.
    for (int x = 0; x < 128; x += 8) stripes->Write(x, 0, 4, 128, std::vector(512, Color32(200, 100, 0)));
    std::optional<Bitmap> bitmap = Bitmap::Decode(stripes->EncodePng());
    bitmap->PrepareDrawing(4);
    const Ref<Texture> page = Texture::Make(std::move(*bitmap));
    // One pixel on the screen covers 8 x 8 pixels of the page, which is one whole stripe with its
    // gap. The mean is orange with half its alpha, hence the colour that "Sprite" has in the first
    // test. A single sample would hit either a stripe or a gap.
    AddRect({40, 40, 16, 16}, Material::Make("Sprite", page));
    // The second frame shows that the page can still be drawn after its pixels in memory are gone.
    for (int frame = 0; frame < 2; ++frame) {
        Drawing::Frame();
        ExpectNear(At(47, 47), {126, 101, 76}, "half covered");
        EXPECT_FALSE(page->HasPixels());
    }
}

}  // namespace
