/*
 * Checks how a skeleton figure turns into a mesh and then into draw calls: the place and colour of
 * its sprites, the loading of its texture pages, clipping, and how often the mesh is built again.
 * A test changes the figure through front, calls Run to let time pass, and reads the mesh that
 * results. The version of the mesh serves as a counter of builds. The mesh cache, the performance
 * option and the loaded skeleton data are shared by the whole program, so the tests that use them
 * put them back at their end.
 */
#include "core/scene/VtUtilObject.h"
#include "DollFixture.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Drawing.h"
#include "engine/ui/Panel.h"
#include "game/field/skeletons/PlaySkletonAniFromName.h"
#include "game/field/skeletons/VtSkeletonDataMgr.h"
#include "game/field/skeletons/VtSkeletonMeshCashingMgr.h"
#include "ui/render/VtRendererClippingByWidget.h"

using testing::AllOf, testing::Each, testing::ElementsAre, testing::Field, testing::HasSubstr, testing::SizeIs;

namespace {

using eParts = SkeletonRenderer::eParts;
using eDye = SkeletonRenderer::eDyeingPartKind;

struct SkeletonRendererTest : DollFixture {
    // Needs a mesh to exist. A figure that is hidden because of a missing page has none, so such a
    // test asks front->GetMesh() itself.
    const Mesh& Shown() { return *front->GetMesh(); }
    // The vertical middle of the mesh. The tests use it to tell how far an animation has carried
    // the figure.
    float Height() { return Shown().GetBounds().Center().y; }
    // How often the mesh is built within this many seconds.
    uint32_t CountBuilds(float seconds) {
        const uint32_t before = Shown().GetVersion();
        Run(seconds);
        return Shown().GetVersion() - before;
    }
    void Wear(eParts part, const char* skin) {
        front->SetPartsSkin(part, skin, true);
        Run();
    }
    // The reference is false while the page is not loaded, and turns false when the page is
    // destroyed.
    Ref<Material> Page(int id) { return front->skeletonDataAsset->spriteCollection->GetMaterial(id); }
    const std::vector<DrawCall>& Draw() {
        // Each call adds a camera and fills the same draw list again, so use the result before the
        // next call.
        drawList.Build(Node::Create("Camera").Add<Camera>());
        return drawList.GetCalls();
    }

    DrawList drawList;
};

TEST_F(SkeletonRendererTest, ATrimmedSpriteKeepsItsPlaceAndSize) {
    Run();
    using P = glm::vec3;
    // The corners run from bottom left over top left and top right to bottom right.
    EXPECT_THAT(Shown().vertices, ElementsAre(P(0, -1, 0), P(0, 1, 0), P(1, 1, 0), P(1, -1, 0)));
    EXPECT_EQ(Shown().uvs[0], glm::vec2(0, 0.8f));
    EXPECT_EQ(Shown().uvs[2], glm::vec2(0.1f, 1));
    EXPECT_EQ(Shown().GetBounds(), Bounds({0, -1, 0}, {1, 1, 0}));
    EXPECT_EQ(front->GetSlotCenter(front->GetSkeleton()->FindSlot("head")), P(0.5f, 0, 0));
    // The tool slot is empty and adds no vertices, but still has a centre. Its x of 3 is that of
    // the hand bone, which the last test reads.
    EXPECT_EQ(front->GetSlotCenter(front->GetSkeleton()->FindSlot("tool")), P(3, 0, 0));
}

TEST_F(SkeletonRendererTest, LayersTakeTheDyeOfTheirPart) {
    // Moves each layer one unit along z, so that the z of a vertex tells which layer it belongs
    // to.
    front->zSpacing = -1;
    front->TintColor = {1, 0.5f, 1, 1};
    front->SettingDyeingPartsInfo(eDye::CA, Type_ColorKindType::CLOTH, {1, 0, 0, 1}, {}, 0);
    front->SettingDyeingPartsInfo(eDye::Acc3_Zaccb, Type_ColorKindType::CLOTH, {0, 0, 1, 1}, {}, 0);
    front->SetPartsSkin(eParts::clothes, "shirt", false);
    Wear(eParts::accessory3, "Bow");

    // The head has 4 vertices. The shirt consists of three sprites and has 12. The bow has 3.
    ASSERT_EQ(Shown().vertices.size(), 4u + 12 + 3);
    EXPECT_EQ(Shown().parts[0].size(), 6u + 18 + 3);
    // One colour for each layer: the head, the three sprites of the shirt, the bow. Half of 255 is
    // cut down to 127. The tint reaches the head, but not the white sprite of the shirt, whose
    // green stays 255.
    const Color32 colors[] = {{255, 127, 255}, {255, 0, 0}, {127, 0, 0}, {255, 255, 255}, {0, 0, 255}};
    for (size_t i = 0; i < std::size(colors); ++i) {
        EXPECT_EQ(Shown().colors[4 * i], colors[i]) << i;
        EXPECT_EQ(Shown().vertices[4 * i].z, -float(i));
    }
    EXPECT_EQ(glm::vec2(Shown().vertices[5]), glm::vec2(Shown().vertices[13]));
    EXPECT_EQ(Shown().uvs[8].x, 0.2f);

    // Vertex 8 begins the second sprite of the shirt. The alpha of its slot must reach the mesh
    // without changing the dyed colour.
    front->GetSkeleton()->FindSlot("top")->color.a = 0.5f;
    Run();
    EXPECT_EQ(Shown().colors[8], Color32(127, 0, 0, 127));

    // A bow that is worn as hair has the figure's tint.
    front->SetPartsSkin(eParts::accessory3, "", false);
    Wear(eParts::hair, "Bow");
    EXPECT_EQ(Shown().colors[16], Color32(255, 127, 255));
}

TEST_F(SkeletonRendererTest, SplitSkinsAndTheirPagesComeWhenTheyAreWorn) {
    Run();
    // The second page is not loaded until a worn skin needs it.
    EXPECT_FALSE(Page(1));
    Wear(eParts::attached, "axe");
    EXPECT_THAT(front->GetSharedMaterials(), ElementsAre(Page(0), Page(1)));
    EXPECT_EQ(Shown().GetBounds().max.x, 3.5f);

    Wear(eParts::attached, "torn");
    Wear(eParts::hair, "torn");
    // The skin is worn in two places, but its missing sprite is reported once. Taking the errors
    // out also empties the list. The sprite itself is left out, so the four vertices of the head
    // remain.
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre(HasSubstr("Sprite not found in atlas: saw")));
    EXPECT_EQ(Shown().vertices.size(), 4u);
    // Nothing worn uses the second page any more, so it may go. The first must stay, because the
    // head is drawn from it.
    VtKit2dMaterialMgr::UnLoadProcess(false);
    Run();
    EXPECT_TRUE(Page(0) && !Page(1));

    // This reference must not keep the page alive: once the doll is gone, the page has to go too.
    const Ref<Material> people = Page(0);
    doll->DestroyNow();
    VtKit2dMaterialMgr::UnLoadProcess(false);
    Run();
    Asset::DestroyLeft();
    EXPECT_FALSE(people);
}

TEST_F(SkeletonRendererTest, AMissingPageLeavesItsSlotsOutOrHidesTheFigure) {
    front->SetAnimationName("idle03", 1);
    Wear(eParts::attached, "axe");
    // A copy is kept, because the page itself is destroyed next and has to be put back at the end.
    const Ref<Material> tools = Page(1)->Clone();
    Page(1)->Destroy();
    Run();
    // By default the axe alone is left out. With MaterialNull_Is_DrawSkip set, one missing page
    // hides the whole figure.
    EXPECT_EQ(Shown().vertices.size(), 4u);
    front->MaterialNull_Is_DrawSkip = true;
    Run();
    EXPECT_FALSE(front->GetMesh());
    front->skeletonDataAsset->spriteCollection->SetMaterial(1, tools);
    Run();
    EXPECT_EQ(Shown().vertices.size(), 8u);
}

TEST_F(SkeletonRendererTest, AdditiveSlotsAndClippingReachTheDrawCalls) {
    doll->SetPosition({0, 0, 1});
    front->SetAnimationName("idle03", 1);
    Wear(eParts::face, "lamp_left");
    // The additive slot cannot share a draw call with the normal ones, so the figure needs two.
    ASSERT_THAT(Draw(),
                ElementsAre(Field(&DrawCall::blend, BlendMode::Blend), Field(&DrawCall::blend, BlendMode::Additive)));
    EXPECT_EQ(Shown().colors.back().a, 255);

    Panel& list = Node::Create("List").Add<Panel>();
    list.SetClipping(PanelClipping::Soft);
    auto& clipping = front->GetNode().Add<VtRendererClippingByWidget>();
    clipping.FirstRect = &list;
    front->InitClippingByWidget();
    Run();
    list.GetNode().SetPosition({2, 0, 0});  // after the mesh was built
    ASSERT_THAT(Draw(), AllOf(SizeIs(2), Each(Field(&DrawCall::clipCount, 1))));
    // The panel has moved since the last Run. The clip must still be at x = 2, so it is read when
    // drawing and not stored with the mesh.
    EXPECT_EQ(Draw()[1].clips[0].x, 2);
    EXPECT_EQ(Draw()[1].blend, BlendMode::Additive);

    clipping.SetEnabled(false);
    Run();
    EXPECT_THAT(Draw(), AllOf(SizeIs(2), Each(Field(&DrawCall::clipCount, 0))));
}

TEST_F(SkeletonRendererTest, PausedAndStillPosesAreBuiltOnce) {
    front->SetAnimationName("walk01");
    Run();
    EXPECT_EQ(CountBuilds(0.25f), 2u);
    front->SetTimeScale(0);
    // One more build shows the pose at which the animation stopped. After that, a whole second
    // passes without another.
    EXPECT_EQ(CountBuilds(1), 1u);
    // The pose stands still, but a new tint, skin or dye must still lead to a build.
    front->TintColor.r = 0;
    Run();
    EXPECT_EQ(Shown().colors[0].r, 0);
    Wear(eParts::clothes, "shirt");
    EXPECT_FLOAT_EQ(Height(), 3.75f);
    front->SetCompareColor(eDye::CA, {0, 1, 0, 1});
    front->SettingLayerColor();
    EXPECT_EQ(CountBuilds(1), 1u);
    EXPECT_EQ(Shown().colors[4], Color32(0, 255, 0));

    front->SetTimeScale(1);
    Run();
    EXPECT_FLOAT_EQ(Height(), 5);
    EXPECT_EQ(Shown().uvs[0].y, 0);  // it blinks

    // This animation holds a still pose. The mesh changes while the figure fades over from the
    // walk, and then is not built again.
    front->SetAnimationName("idle02");
    Run(1);
    EXPECT_FLOAT_EQ(Height(), -2);  // the fade has ended
    EXPECT_EQ(CountBuilds(1), 0u);
}

TEST_F(SkeletonRendererTest, AFigureThatItsAnimationCarriesAwayComesBackWithIt) {
    // The walk carries the figure out of this small view. Its time must run on meanwhile, or it
    // would not be at 3.75 after 3.375 seconds.
    Node::Create("Camera").Add<Camera>().orthographicSize = 2;
    front->SetAnimationName("walk01");
    Run(3.375f);
    EXPECT_FLOAT_EQ(Height(), 3.75f);
}

TEST_F(SkeletonRendererTest, AWindowOverTheFieldStopsAllButItsOwnFigures) {
    front->SetAnimationName("walk01");
    Run();
    VtUtil::PerformanceOption = eVtPerformanceOption::SkeletonUpdateStop;
    EXPECT_EQ(CountBuilds(1), 0u);
    // As a figure of the interface it is let through, although the option is still set.
    front->SetSpawnType(eVtSpawnType::UI);
    Run();
    VtUtil::PerformanceOption = eVtPerformanceOption::None;
    EXPECT_FLOAT_EQ(Height(), 2.5f);
}

TEST_F(SkeletonRendererTest, TheMeshCacheServesAFrameThatComesAgain) {
    VtSkeletonMeshCashingMgr::IsCashingMode = true;
    front->SetMeshCashingInfo(true, 10, 7);
    front->SetAnimationName("walk01");
    Run(1.125f);
    // The walk repeats, so the next frame comes from the cache. The mesh ignores the shift to x =
    // 100, which proves that it was not built again.
    front->GetSkeleton()->x = 100;
    Run();
    EXPECT_EQ(Shown().GetBounds().Center(), glm::vec3(0.5f, 2.5f, 0));
    // Setting the layer colours makes the figure build its own mesh again, and now the shift
    // shows.
    front->SettingLayerColor();
    Run();
    EXPECT_EQ(Shown().GetBounds().min.x, 100);
    EXPECT_TRUE(VtSkeletonMeshCashingMgr::ClearMeshCashingInfo(10, 7));
    EXPECT_FALSE(VtSkeletonMeshCashingMgr::AddMeshCashingInfo(10, 7, 1, 3, 3, {}));
    VtSkeletonMeshCashingMgr::IsCashingMode = false;
}

TEST_F(SkeletonRendererTest, ASequenceReturnsToStanding) {
    auto& player = front->GetNode().Add<PlaySkletonAniFromName>();
    Run();
    player.setSkeletonAnim("walk01", "stand01");
    player.setSkeletonAnimReturnStand("idle01", "");
    Run(0.5f);
    EXPECT_EQ(front->GetAnimationName(), "walk01");
    Run(0.25f);
    EXPECT_EQ(front->GetAnimationName(), "stand01");
    // Here two animations are played in turn: idle01 has given way to walk01 after 0.75 seconds,
    // and the figure stands again a second later.
    player.setSkeletonAnimReturnStand("idle01", "walk01");
    Run(0.75f);
    EXPECT_EQ(front->GetAnimationName(), "walk01");
    Run(1);
    EXPECT_EQ(front->GetAnimationName(), "stand01");
}

TEST_F(SkeletonRendererTest, AWorkerReadsTheSameDataUnlessItIsCancelled) {
    using eState = VtSkeletonDataMgr::eState;
    SkeletonDataAsset& asset = *front->skeletonDataAsset;
    ASSERT_TRUE(VtSkeletonDataMgr::LoadByThread(&asset));
    // The asset is already being loaded, so a second request is turned down.
    EXPECT_FALSE(VtSkeletonDataMgr::LoadByThread(&asset));
    const auto first = VtSkeletonDataMgr::GetLoadInfo("Doll");
    VtSkeletonDataMgr::ClearAll();
    // The worker may have finished before it was cancelled, so the test asks only that the load is
    // no longer running.
    EXPECT_NE(first->GetStatus(), eState::Loading);

    ASSERT_TRUE(VtSkeletonDataMgr::LoadByThread(&asset));
    while (!VtSkeletonDataMgr::IsLoadFinished()) Run();
    EXPECT_FLOAT_EQ(VtSkeletonDataMgr::GetLoadInfo("Doll")->GetSkeletonData()->FindBone("hand")->x, 3);

    VtSkeletonDataMgr::ClearAll();
    // This is a valid list, but skeleton data has to be an object. The error is kept in the load
    // info, and a second request for the same asset returns nothing.
    asset.skeletonJSON->content = "[]";
    EXPECT_EQ(VtSkeletonDataMgr::MakeLoadInfo(asset)->GetErrorText(), "Invalid JSON.");
    EXPECT_FALSE(VtSkeletonDataMgr::MakeLoadInfo(asset));
    VtSkeletonDataMgr::ClearAll();
}

}  // namespace
