// Effects and their pool, with the game's own templates.
#include "engine/gfx/Camera.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Window.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIRoot.h"
#include "game/field/effects/VtEffectBezierMove.h"
#include "game/field/effects/VtEffectControl.h"
#include "game/field/effects/VtEffectPool.h"
#include "game/field/effects/VtUIEffectHandler.h"
#include "generated/enums/eBundleNameType.h"
#include "RenderFixture.h"

namespace {

using Attach = VtEffect::eAttachType;

// Plays effects from the pool and checks how long they live, whom they follow, how they are drawn
// and what is left of them when they are lent again. Tests spawn through VtEffect, let time pass
// with Pass or Frames, and then test the Ref, which turns false once the effect has ended even
// though the pool may lend the same object again. An owner can be attached to an effect. It counts
// the despawns it is told of, so a test can tell none from one or two.
struct Owner final : VtEffectOwner {
    void OnDespawnedEffect(VtEffectControl&) override { ++timesDespawned; }
    int timesDespawned = 0;
};

class Effects : public RenderTest {
protected:
    static Ref<Template> Load(const char* name) {
        return VtUtil::ResourcesLoad<Template>(name, eBundleNameType::effect);
    }
    static Ref<VtEffectControl> Spawn(const std::string& name) { return VtEffect::Spawn(name, glm::vec3(0)); }
    // The bundle is filtered by prefix, in both spellings, so assets with other names are left
    // out.
    static std::vector<std::string> AllNames() {
        std::vector<std::string> names;
        for (const Ref<Asset>& asset : VtUtil::ResourcesLoadAll(eBundleNameType::effect))
            if (asset->name.starts_with("eff_") || asset->name.starts_with("Eff_")) names.push_back(asset->name);
        return names;
    }

    // Emits particles for half a second. Each lives for one second. The template has no VtEffectControl.
    const Ref<Template> once = Template::Read(
        "Once", "scale 2 2 2\nangles 0 0 30\nParticleSystem\n  loops false\n  duration 0.5\n  lifeTime 1 1\n");
};

TEST_F(Effects, EachEffectShowsSomethingAndEndsOrLoops) {
    Camera& camera = Node::Create("Camera").Add<Camera>();
    camera.GetNode().SetPosition({0, 0, -10});
    // The draw check after 0.2 seconds must therefore also hold when materials are loaded
    // asynchronously.
    VtKit2dMaterialMgr::LoadType = VtKit2dMaterialMgr::eLoadType::Async;
    // Without this, an empty or nearly empty bundle would pass, because the loop below would have
    // nothing to check.
    ASSERT_GE(AllNames().size(), 20u);
    for (const std::string& name : AllNames()) {
        Ref<VtEffectControl> effect = Spawn(name);
        ASSERT_TRUE(effect) << name;
        const bool loops = effect->IsLoopEffect();
        Pass(0.2f);
        EXPECT_GT(Drawing::GetFigures().drawCalls, 0) << name;
        // 3.2 seconds have now passed since the spawn. A one-shot must be gone by then, and a loop
        // must still be there.
        Pass(3);
        EXPECT_EQ(bool(effect), loops) << name;
        // For a one-shot the Ref is already false here, so the call also has to cope with an
        // effect that has ended.
        VtEffect::DeSpawnEffectCtrl(effect);
    }
    EXPECT_TRUE(
        VtEffectPool::Get()->Spawn_Effect(eVtCommonEffect::HarvestRareGet, {}, {1, 0, 0, 0}, glm::vec3(1), false));
    EXPECT_TRUE(Spawn("eff_sprout"));
    // This effect has no twin for the other side. The query says so, and a spawn returns an empty
    // Ref.
    EXPECT_FALSE(VtEffect::IsHaveEffect("eff_Hearts_r"));
    EXPECT_FALSE(Spawn("eff_Hearts_r"));
}

TEST_F(Effects, TheTwinForTheOtherSideAndAMirroredEffectFlyTheOtherWay) {
    Camera& camera = Node::Create("Camera").Add<Camera>();
    camera.GetNode().SetPosition({0, 0, -10});
    struct Case {
        const char* name;
        bool xMirror, toTheRight;
    };
    for (const Case& one :
         {Case{"eff_Sweat", false, true}, {"eff_Sweat_r", false, false}, {"eff_Sweat", true, false}}) {
        // The effect starts at x = 1, so a vertex beyond 1 has flown to the right. The twin and
        // the mirrored effect must stay below it.
        Ref<VtEffectControl> effect = VtEffect::Spawn(one.name, {1, 0, 0}, {1, 0, 0, 0}, glm::vec3(1), one.xMirror);
        Pass(0.3f);
        DrawList list;
        list.Build(camera);
        ASSERT_EQ(list.GetCalls().size(), 1u);
        EXPECT_EQ(list.GetCalls()[0].geometry->vertices[0].position.x > 1, one.toTheRight) << one.name;
        // The next round expects exactly one draw call, so this effect may not play on. With the
        // argument left out it would, as AReleasedEffectPlaysOnWithoutItsOwner shows.
        VtEffect::DeSpawnEffectCtrl(effect, false);
    }
}

TEST_F(Effects, AOneShotEndsWithItsLastParticleOrWithItsTime) {
    int32_t copy = 0;
    for (const bool waits : {true, false}) {
        Owner owner;
        const Ref<VtEffectControl> effect = VtEffect::Spawn(once.Get(), glm::vec3(0));
        // The second round must get the copy that the first gave back. That is why the flag is set
        // in both rounds: the copy has been used with the other value.
        if (copy) EXPECT_EQ(effect->GetId(), copy);
        copy = effect->GetId();
        effect->SetMyOwner(&owner);
        effect->DespawnByParticleAlive = waits;
        // This is the emitting time alone, without the second that the particles live on.
        EXPECT_EQ(effect->maxLifeTime(), 0.5f);
        Pass(0.7f);
        EXPECT_EQ(bool(effect), waits);
        Pass(1);
        EXPECT_FALSE(effect);
        EXPECT_EQ(owner.timesDespawned, 1);
    }
}

TEST_F(Effects, ALoopEndsWithItsOwner) {
    const Ref<VtEffectControl> free = Spawn("eff_Twinkle"), owned = Spawn("eff_Twinkle");
    // Held by pointer so that the owner can be destroyed in the middle of the test. The effect
    // without an owner is the control: it has to survive.
    auto owner = std::make_unique<Owner>();
    owned->SetMyOwner(owner.get());
    Pass(3);
    ASSERT_TRUE(owned);
    owner.reset();
    Frames(1);
    EXPECT_FALSE(owned);
    EXPECT_TRUE(free);
}

TEST_F(Effects, AReleasedEffectPlaysOnWithoutItsOwner) {
    Owner owner;
    Ref<VtEffectControl> held = Spawn("eff_Hearts");
    // DeSpawnEffectCtrl empties the Ref it is given, so a second one is needed to watch the effect
    // play on.
    const Ref<VtEffectControl> effect = held;
    held->SetMyOwner(&owner);
    VtEffect::DeSpawnEffectCtrl(held);
    EXPECT_FALSE(held);
    Frames(2);
    EXPECT_TRUE(effect);
    Pass(3);
    // The release also cut the tie to the owner, so the later end is not reported to it.
    EXPECT_EQ(owner.timesDespawned, 0);
}

TEST_F(Effects, ACopyReturnsToThePoolOnlyOnce) {
    const Ref<VtEffectControl> first = Spawn("eff_Twinkle");
    VtEffect::DeSpawn(first.Get(), true);
    ASSERT_TRUE(first);
    EXPECT_FALSE(first->IsSpawned);
    // The copy is already back, so this second return must be ignored. Otherwise the pool would
    // hold it twice and lend the same object as both second and third.
    VtEffectPool::Get()->DeSpawn_Effect(first->GetNode(), false);
    const Ref<VtEffectControl> second = Spawn("eff_Twinkle"), third = Spawn("eff_Twinkle");
    EXPECT_NE(second, third);
    Frames(2);
    // The earlier return must not end a copy that has since been lent again.
    EXPECT_TRUE(second && third);
    VtEffect::DeSpawn(second.Get(), true);
    Frames(1);
    EXPECT_FALSE(second);
}

TEST_F(Effects, APausedEffectGoesOnAfterThePause) {
    const Ref<VtEffectControl> effect = Spawn("eff_Stars");
    Frames(2);
    effect->OnPauseMode(true);
    // The pause is longer than the effect's remaining life, which the 2 seconds after it are
    // enough to use up. If time ran on during the pause, the effect would be gone here.
    Pass(3);
    ASSERT_TRUE(effect);
    effect->OnPauseMode(false);
    Pass(2);
    EXPECT_FALSE(effect);
}

TEST_F(Effects, FollowTheirObjectAsTheirTypeSays) {
    struct Case {
        Attach type;
        glm::vec2 position;
        float angle;
    };
    // The attach types are bit flags. PosY_Zero and Template_Rot are added to a way of following.
    const auto both = [](Attach a, Attach b) { return Attach(int(a) | int(b)); };
    // The object goes from (10, 20) to (30, 40), and turns by 90 degrees. The offset (1, 1) is doubled by the scale.
    for (const Case& one : {Case{Attach::None, {12, 22}, 0},
                            {Attach::FollowPos, {32, 42}, 0},
                            {Attach::FollowRot, {12, 22}, 90},
                            {Attach::FollowPosRot, {32, 42}, 90},
                            {Attach::Child, {28, 42}, 90},
                            {both(Attach::FollowPos, Attach::PosY_Zero), {32, 0}, 0},
                            {both(Attach::FollowPos, Attach::Template_Rot), {32, 42}, 30}}) {
        Node& object = Node::Create("Object");
        object.SetPosition({10, 20, 0});
        Ref<VtEffectControl> effect = VtEffect::Spawn(once.Get(), object, one.type, {1, 1, 0}, glm::vec3(2));
        // Moved only after the spawn, so an effect that does not follow keeps the place and angle
        // it started with.
        object.SetPosition({30, 40, 0});
        object.SetLocalAngles({0, 0, 90});
        Frames(1);
        const Node& node = effect->GetNode();
        EXPECT_LT(glm::distance(glm::vec2(node.GetPosition()), one.position), 1e-3f) << int(one.type);
        EXPECT_NEAR(glm::degrees(glm::roll(node.GetRotation())), one.angle, 0.01f) << int(one.type);
        // The template's scale of 2 is multiplied by the 2 given to Spawn, not replaced by it.
        EXPECT_EQ(node.GetLocalScale(), glm::vec3(4));
        VtEffect::DeSpawnEffectCtrl(effect, false);
    }
}

TEST_F(Effects, AWidgetShowsOnlyItsLatestEffectsAndInFrontOfItsPanel) {
    Screen::SetSize({720, 1280});
    Node& root = Node::Create("Root");
    root.Add<UIRoot>();
    Panel& panel = root.Add<Panel>();
    panel.sortingOrder = 500;
    Node& button = Node::Create("Button", &root);
    button.SetLayer(5);
    VtUIEffectHandler& handler = button.Add<VtUIEffectHandler>();
    handler.DespawnEffectByDisable = true;
    VtUIEffectAttachInfo& info = handler.effectInfo;
    info.TemplateObj = Load("eff_Twinkle");
    info.Panel = panel;
    info.AttachTrans = button;
    info.Scale = 200;
    info.MaxSpawnCount = 3;

    // The second round works with copies that the first round changed and gave back, so counts,
    // layers and sizes must come out the same again.
    for (int round = 0; round < 2; ++round) {
        // Four spawns against a limit of three: the oldest effect has to make room.
        for (int i = 0; i < 4; ++i) handler.Effect_Spawn();
        EXPECT_EQ(info.CurrentEffectCount(), 3);
        ASSERT_EQ(Engine::FindAll<ParticleSystem>().size(), 3u);
        for (const ParticleSystem* system : Engine::FindAll<ParticleSystem>()) {
            EXPECT_EQ(system->GetSortingLayer(), panel.sortingLayer);
            EXPECT_GT(system->GetOrder(), 500);
            EXPECT_EQ(system->GetNode().GetLayer(), 5);
            EXPECT_GT(system->GetNode().GetScale().x, 100);
        }
        handler.Effect_Disable();
        EXPECT_TRUE(Engine::FindAll<ParticleSystem>().empty());
        // While the button is inactive, a spawn must do nothing.
        button.SetActive(false);
        handler.Effect_Spawn();
        EXPECT_EQ(info.CurrentEffectCount(), 0);
        button.SetActive(true);
    }

    // The pool now lends an effect that the button has used. The effect must have the layers and size of its template
    // again.
    const ParticleSystem* system = Spawn("eff_Twinkle")->GetBelow<ParticleSystem>();
    Frames(1);
    EXPECT_EQ(system->GetSortingLayer(), SortingLayer::FieldOver);
    EXPECT_NE(system->GetNode().GetLayer(), 5);
    EXPECT_EQ(system->GetNode().GetScale().x, 1);
}

TEST_F(Effects, FlyAlongACurve) {
    VtEffectBezierMove flight;
    // The fractions apply to the 10 units from start to end. The first middle point is at 0.25 *
    // 10 = 2.5 along the way and 0.5 * 10 = 5 up, the second at 7.5 and -5. The start's z of 3 has
    // no part in this.
    flight.InitPos({0, 0, 3}, {10, 0, 0}, 0.25f, 0.5f, 0.75f, -0.5f);
    EXPECT_EQ(flight.middlePos0, glm::vec3(2.5f, 5, 0));
    EXPECT_EQ(flight.middlePos1, glm::vec3(7.5f, -5, 0));
    // Without an effect to move, the flight does not begin.
    EXPECT_FALSE(flight.Begin(1));
    const Ref<VtEffectControl> replaced = Spawn("eff_Twinkle"), flying = Spawn("eff_Twinkle");
    flight.SetEffect_Loop(replaced.Get());
    // A flight carries one looping effect, so setting another ends the first.
    flight.SetEffect_Loop(flying.Get());
    EXPECT_FALSE(replaced);
    ASSERT_TRUE(flight.Begin(1));
    Pass(1.2f);
    EXPECT_EQ(flying->GetNode().GetPosition(), glm::vec3(10, 0, 0));

    // An effect returns to the pool during its flight. The next effect from the pool must not continue the flight.
    flight.Begin(1);
    Frames(2);
    flight.DespawnAllEffect();
    const Ref<VtEffectControl> next = Spawn("eff_Twinkle");
    Frames(2);
    EXPECT_EQ(next->GetNode().GetPosition(), glm::vec3(0));
}

// Only run by hand. Draws a row of snapshots of each effect against a grass-green background, and saves the rows in
// build/pictures/effects_N.png.
TEST_F(Effects, DISABLED_FilmStrips) {
    constexpr int cell = 180, moments = 9, rows = 7;
    const auto window = Window::Open({.title = "Effects", .width = cell, .height = cell, .offscreen = true});
    Camera& camera = Node::Create("Camera").Add<Camera>();
    camera.GetNode().SetPosition({0, 0.35f, -10});
    camera.orthographicSize = 1;
    camera.background = {0.62f, 0.82f, 0.38f, 1};
    std::vector<std::string> names = AllNames();
    std::erase_if(names, [](const std::string& name) { return name.ends_with("_r"); });
    const Ref<Texture> sheet = Texture::Make(cell * moments, cell * rows, PixelFormat::Rgb);
    for (int i = 0; i < int(names.size()); ++i) {
        Ref<VtEffectControl> effect = Spawn(names[size_t(i)]);
        const bool loops = effect->IsLoopEffect();
        for (int moment = 0; moment < moments; ++moment) {
            // Loops are shown every 6 frames. One-shots get closer steps that widen, because they
            // change most at the start: 1, 2, 2, 2, 3, 3, 3, 4 and 4 frames, 24 in all.
            Frames(loops ? 6 : 1 + (moment + 2) / 3);
            // Rows are counted down from the highest: effect 0 is written at y = 1080, effect 6 at
            // y = 0, and effect 7 starts again at 1080 in the next picture.
            sheet->Write(moment * cell, (rows - 1 - i % rows) * cell, cell, cell,
                         Drawing::ReadScreen({0, 0, cell, cell})->Read());
        }
        VtEffect::DeSpawnEffectCtrl(effect, false);
        Files::Write("build/pictures/effects_" + std::to_string(i / rows) + ".png", sheet->EncodePng());
    }
}

}  // namespace
