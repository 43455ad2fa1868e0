// Sprites, lines, particles and photos.
#include "engine/asset/Assets.h"
#include "engine/asset/Template.h"
#include "engine/device/Files.h"
#include "engine/device/TempFolder.h"
#include "engine/gfx/LineRenderer.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/ScreenCapture.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/scene/Until.h"
#include "Scene.h"

namespace {

class Effects : public Scene {
protected:
    Effects() : sprites(SpriteCollection::Make()) {
        // The door was painted 40 x 20 pixels large, and its left half is empty. A unit is 2 pixels.
        sprites->Add(
            {.name = "door", .pixels = {64, 0, 20, 20}, .offset = {20, 0}, .painted = {40, 20}, .pivot = {0.5f, 0}},
            {128, 64}, 2);
        sprites->Add({.name = "wall", .pixels = {0, 0, 10, 30}, .flip = SpriteDefinition::Flip::Turned}, {128, 64}, 2);
    }
    Ref<SpriteCollection> sprites;
};

TEST_F(Effects, SpritesAreTrimmedScaledAndColoured) {
    SpriteRenderer& sprite = Node::Create("Door").Add<SpriteRenderer>();
    // Without a collection, there is nothing to look the name up in. The name that fails further
    // down leaves the sprite as it was.
    EXPECT_FALSE(sprite.SetSprite("door"));
    ASSERT_TRUE(sprite.SetSprite(sprites, "door"));
    EXPECT_FALSE(sprite.SetSprite("window"));
    EXPECT_EQ(sprite.GetSpriteName(), "door");
    // The pivot is 20 pixels from the left of the painted picture, exactly where the trimmed part
    // begins. At 2 pixels per unit, the drawn part covers x from 0 to 10, and the whole picture x
    // from -10 to 10.
    EXPECT_EQ(sprite.GetBounds(), (Bounds{{0, 0, 0}, {10, 10, 0}}));
    EXPECT_EQ(sprite.GetUntrimmedBounds(), (Bounds{{-10, 0, 0}, {10, 10, 0}}));
    sprite.SetSpriteScale({-2, 1, 1});
    // The sprite is mirrored around its pivot and not around its own middle, so 0 to 10 becomes
    // -20 to 0.
    EXPECT_EQ(sprite.GetBounds(), (Bounds{{-20, 0, 0}, {0, 10, 0}}));
    sprite.SetSprite("wall");
    sprite.SetSpriteScale({1, 1, 1});
    // The wall is upright in the texture, 10 x 30 pixels. It is drawn rotated by 90 degrees.
    EXPECT_EQ(sprite.GetBounds().Size(), glm::vec3(15, 5, 0));
    // Corners of one's own replace the sprite's rectangle, here with a diamond, and the bounds
    // follow them.
    sprite.SetCorners({{0, 0, 0}, {8, 4, 0}, {-8, 4, 0}, {0, 8, 0}});
    EXPECT_EQ(sprite.GetBounds(), (Bounds{{-8, 0, 0}, {8, 8, 0}}));

    // A sprite isn't drawn until its collection has the material.
    EXPECT_TRUE(Build().empty());
    sprites->SetMaterial(0, Material::Make("Sprite", Texture::Make(8, 8)));
    sprite.SetColor({1, 0, 0, 0.5f});
    ASSERT_EQ(Build().size(), 1u);
    // Half opacity is 127.5 of 255, which is rounded up.
    EXPECT_EQ(list.GetCalls()[0].geometry->vertices[0].color, Color32(255, 0, 0, 128));
}

TEST_F(Effects, AnimatedSpritesStopTogether) {
    Node& node = Node::Create("Water");
    SpriteRenderer& sprite = node.Add<SpriteRenderer>();
    sprite.SetCollection(sprites);
    SpriteAnimator& animator = node.Add<SpriteAnimator>();
    animator.sprites = {"door", "wall"};
    animator.picturesPerSecond = 10;
    // At 10 pictures per second, each one stays for 0.1 s. After 0.05 s the first is shown, after
    // 0.11 s the second.
    Engine::Frame(0.05f);
    EXPECT_EQ(sprite.GetSpriteName(), "door");
    Engine::Frame(0.06f);
    EXPECT_EQ(sprite.GetSpriteName(), "wall");
    SpriteAnimator::SetAllPaused(true);
    Engine::Frame(0.1f);
    EXPECT_EQ(sprite.GetSpriteName(), "wall");
    // The pause applies to all animators, so it must be lifted for later tests too. The paused 0.1
    // s don't count: the clock goes on to 0.21 s, which is the first picture again. At 0.31 s it
    // would be the second.
    SpriteAnimator::SetAllPaused(false);
    Engine::Frame(0.1f);
    EXPECT_EQ(sprite.GetSpriteName(), "door");
}

TEST_F(Effects, LinesKeepTheirWidthOnTheScreen) {
    LineRenderer& lines = Node::Create("Lines").Add<LineRenderer>();
    lines.SetPoints({{10, 10}, {20, 10}, {20, 10}, {20, 30}, {5, 5}, {5, 5}, {1, 1}});  // each pair of points is a line
    lines.SetColors({{255, 0, 0}, {0, 255, 0}});
    lines.SetWidth(4);
    lines.SetCamera(camera);
    lines.SetSharedMaterial(Material::Make("Sprite"));
    const float soft = 0.5f;
    // Half the width and the soft edge reach below the lowest line at y 10, down to 7.5. The
    // points at (5, 5) and (1, 1) would be lower, but a line without length and a point without a
    // partner add nothing.
    EXPECT_NEAR(lines.GetBounds().min.y, 10 - 2 - soft, 1e-3f);
    camera->zoom = 4;
    // The width is meant in pixels of the screen, so a zoom of 4 makes it a quarter as wide in the
    // world: 10 - 2.5 / 4 = 9.375.
    EXPECT_NEAR(lines.GetBounds().min.y, 10 - (2 + soft) / 4, 1e-3f);
    camera->zoom = 1;
    ASSERT_EQ(Build().size(), 1u);
    const auto& vertices = list.GetCalls()[0].geometry->vertices;
    EXPECT_EQ(vertices.front().color, Color32(255, 0, 0));
    // The last vertex belongs to the soft edge of the second line, which fades out to an alpha of
    // 0.
    EXPECT_EQ(vertices.back().color, Color32(0, 255, 0, 0));
}

TEST_F(Effects, ParticlesLiveTheirTime) {
    // The node stays inactive until the fields are set, so that the system starts with these
    // values and not with its defaults.
    Node& node = Node::CreateInactive("Sparks");
    ParticleSystem& sparks = node.Add<ParticleSystem>();
    sparks.duration = 1;
    sparks.startDelay = 0.5f;
    sparks.loops = false;
    sparks.rate = 10;
    sparks.bursts = {{0, 5}};
    sparks.lifeTime = {0.5f, 0.5f};
    node.SetActive(true);
    // The cases follow one another on the same system, with 0.1 s per frame. They end at 0.4 s,
    // before the delay is over; at 0.6 s, with the burst of 5 and about one more; at 1.1 s, when
    // the burst has died and half a second of emission is left; at 1.6 s, just after the emission
    // ended at 1.5 s; and at 2.1 s, when the last particle has died.
    struct Case {
        int frames, low, high;
        bool alive;
    } cases[] = {{4, 0, 0, true}, {2, 5, 7, true}, {5, 4, 6, true}, {5, 3, 5, true}, {5, 0, 0, false}};
    for (const Case& one : cases) {
        for (int i = 0; i < one.frames; ++i) Engine::Frame(0.1f);
        EXPECT_GE(sparks.GetParticleCount(), one.low);
        EXPECT_LE(sparks.GetParticleCount(), one.high);
        EXPECT_EQ(sparks.IsAlive(), one.alive);
    }
    // Emitted particles stay where they are when the object moves on.
    sparks.lifeTime = {9, 9};
    // With no speed and a long life, only the node's movement could change the bounds.
    sparks.speed = {0, 0};
    sparks.startDelay = 0;
    sparks.Play();
    Engine::Frame(0.1f);
    const Bounds before = sparks.GetBounds();
    node.SetPosition({50, 0, 0});
    EXPECT_LT(glm::length(sparks.GetBounds().Center() - before.Center()), 1e-3f);
    // Emission is stopped first, or the next frame could add new particles after the clearing.
    sparks.emits = false;
    sparks.ClearParticles();
    Engine::Frame(0.1f);
    EXPECT_EQ(sparks.GetParticleCount(), 0);
}

TEST_F(Effects, RareParticlesLiveAsLongAsOthers) {
    Node& node = Node::CreateInactive("Sparks");
    ParticleSystem& sparks = node.Add<ParticleSystem>();
    sparks.loops = true;
    sparks.rate = 4;
    sparks.lifeTime = {0.2f, 0.2f};
    node.SetActive(true);
    int frames = 0;  // the sum of all particles' lives, in frames
    for (int i = 0; i < 120; ++i) {
        Engine::Frame(1 / 60.0f);
        frames += sparks.GetParticleCount();
    }
    // In 2 s, a rate of 4 gives a particle every 0.25 s, about 7 that live completely, and 0.2 s
    // are 12 frames. The tolerance of 10 is less than one life, so a particle too many or too few
    // is noticed, and so are lives that are 2 frames too short.
    EXPECT_NEAR(frames, 7 * 12, 10);
}

TEST_F(Effects, TemplatesNameTheirMaterials) {
    const TempFolder temp;
    const std::string& folder = temp.path;
    const Ref<Texture> picture = Texture::Make(20, 10);
    Files::Write(folder + "/field.png", picture->EncodePng());
    Files::Write(folder + "/glow.material",
                 "shader Sprite Additive\nqueue 3100\n_MainTex field\n_TintColor #ff0000\n_Mirror -1\n");
    Files::Write(folder + "/Tree.template",
                 "SpriteRenderer\n  SortingLayer Field\n  Order 7\n"
                 "ParticleSystem\n  materials glow\n  rate 3\n  lifeTime 1 2\n");
    // The names in these files have no endings: the template asks for "glow" and the material for
    // "field", and both are found in the same bundle.
    const std::shared_ptr<Bundle> bundle = Bundle::OpenFolder(folder, "test");
    const Ref<Template> tree = bundle->Load<Template>("Tree");
    ASSERT_TRUE(tree);
    Node& copy = tree->Copy();
    SpriteRenderer* sprite = copy.Get<SpriteRenderer>();
    ASSERT_TRUE(sprite);
    EXPECT_EQ(sprite->GetOrder(), 7);
    ParticleSystem* glow = copy.Get<ParticleSystem>();
    ASSERT_TRUE(glow && glow->GetSharedMaterial());
    EXPECT_EQ(glow->lifeTime, glm::vec2(1, 2));
    const Ref<Material> material = glow->GetSharedMaterial();
    EXPECT_EQ(material->GetShader().GetLook().blend, BlendMode::Additive);
    EXPECT_EQ(material->renderQueue, 3100);
    EXPECT_EQ(material->GetColor(), Color(1, 0, 0, 1));
    EXPECT_EQ(material->GetFloat(Property::Mirror), -1);
    ASSERT_TRUE(material->GetMainTexture());
    // Loading the picture again must return the same texture that the material uses, not a second
    // copy.
    EXPECT_EQ(material->GetMainTexture(), bundle->Load<Texture>("field"));
}

TEST_F(Effects, PhotosAreAnnouncedInTheNextFrameAndWritten) {
    const TempFolder temp;
    ScreenCapture& capture = Node::Create("Photos").Add<ScreenCapture>();
    int told = 0;
    const Callback<> listener(&capture, [&] { ++told; });
    capture.onEnded.Add(listener);
    capture.Capture();
    // The first frame takes the photo, and the listener hears of it in the second.
    Engine::Frame(0.01f);
    EXPECT_EQ(told, 0);
    Engine::Frame(0.01f);
    EXPECT_EQ(told, 1);
    // Export is a routine that goes on over time, so the file may be read only after it has ended.
    const RoutineHandle writing = capture.Start(capture.Export());
    ASSERT_TRUE(Until([&] { return !writing.IsRunning(); }));
    std::string file;
    EXPECT_EQ(Files::Read(capture.GetPath(), file), FileResult::Done);
    const Ref<Texture> photo = Texture::Decode(file);
    ASSERT_TRUE(photo);
    EXPECT_EQ(photo->GetWidth(), 100);
    capture.Clear();
    EXPECT_TRUE(capture.GetPath().empty());
}

}  // namespace
