// Tests the pictures, colliders and animations of the templates that the object baker makes.
#include "engine/asset/Template.h"
#include "engine/audio/Sound.h"
#include "engine/device/Files.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Window.h"
#include "engine/physics/Collider.h"
#include "engine/skeleton/Skeleton.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/objects/VtFieldObject.h"
#include "game/field/objects/VtPlacementAnimInfo.h"
#include "game/field/skeletons/SkeletonAnimation.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "RenderFixture.h"

namespace {

// Both tests and the hand-run picture maker take their objects from SpawnAll, so a new template is
// covered as soon as it is in one of the three bundles listed there.
class ObjectTemplates : public RenderTest {
protected:
    ObjectTemplates() { Audio::Open(true); }

    // An object of each template, with its textures loaded.
    static std::vector<Ref<VtFieldObject>> SpawnAll() {
        // A template is kept if it isn't a part and its copy carries a VtFieldObject. Other assets
        // in the bundles are skipped silently, so the caller has to check that enough objects came
        // back.
        std::vector<Ref<VtFieldObject>> objects;
        for (const auto bundle : {eBundleNameType::furnitures, eBundleNameType::FarmingObjs, eBundleNameType::Field})
            for (const Ref<Asset>& asset : VtUtil::ResourcesLoadAll(bundle))
                if (const auto* made = dynamic_cast<const Template*>(asset.Get()); made && !made->IsPart())
                    if (VtFieldObject* object = made->CopyAs(made->name).Get<VtFieldObject>())
                        objects.push_back(object);
        // This one pass runs after the last copy is made, so it serves the whole list at once.
        Pass(1);
        return objects;
    }
};

// The name is looked up as the text of an enum value, so a misspelled name gives false.
bool IsAnimation(const std::string& name) { return TypeOf<Ref_AnimationLists>().ValueOf(name).has_value(); }

}  // namespace

TEST_F(ObjectTemplates, AllAreDrawnAndCanBeTapped) {
    const auto objects = SpawnAll();
    // Without this lower limit, the loop below would pass with nothing checked if the bundles came
    // back empty.
    EXPECT_GT(objects.size(), 200u);
    for (const Ref<VtFieldObject>& object : objects) {
        Node& node = object->GetNode();
        SCOPED_TRACE(node.name);
        for (Renderer* renderer : node.GetAllBelow<Renderer>(false)) {
            // A renderer with nothing to draw has no width and fails here.
            EXPECT_GT(renderer->GetBounds().Size().x, 0.1f) << renderer->GetNode().name;
            EXPECT_TRUE(renderer->GetSharedMaterial()) << renderer->GetNode().name;
        }
        // Objects with a skeleton are measured by it, the others by the renderer of their draw
        // object.
        Renderer* body = object->SkelFront ? object->SkelFront.Get() : object->MyDrawObject->Get<Renderer>();
        const glm::vec3 middle = body->GetBounds().Center();
        // at(0) throws for an object without a collider, which also fails the test.
        const Collider& collider = *node.GetAllBelow<Collider>(false).at(0);
        // The ray starts at z = -5 and runs 10 units along z, so it reaches colliders from z = -5
        // to z = 5.
        const auto hits = [&](float x, float y) { return collider.Cast({{x, y, -5}, {0, 0, 1}}, 10).has_value(); };
        EXPECT_TRUE(hits(middle.x, middle.y));
        // A box-shaped collider would also take taps in its empty corners, where the player taps other objects.
        const glm::vec3 low = collider.GetBounds().min + 0.002f, high = collider.GetBounds().max - 0.002f;
        // The rays go through the top left and bottom right corners of the bounds, 0.002 inside so
        // that they don't just graze the edge. A box is hit in both, while one miss is enough to
        // pass.
        EXPECT_FALSE(hits(low.x, high.y) && hits(high.x, low.y));
    }
}

TEST_F(ObjectTemplates, TheAnimationsAndModesThatTheyNameExist) {
    for (const Ref<VtFieldObject>& object : SpawnAll()) {
        SCOPED_TRACE(object->GetNode().name);
        for (const VtFieldActionCtrl* spot : object->ActionCtrls()) {
            EXPECT_TRUE(IsAnimation(spot->animStateName)) << spot->animStateName;
            EXPECT_TRUE(spot->UIMode.empty() || TypeOf<eVtUIMode>().ValueOf(spot->UIMode)) << spot->UIMode;
        }
        // This depends on the order of the enum: the kinds from Produce_Static on must have a
        // VtPlacementAnimInfo, which the next line dereferences.
        if (object->ObjectKind < eVtFieldObjectKind::Produce_Static) continue;
        const VtPlacementAnimInfo& info = *object->GetNode().Get<VtPlacementAnimInfo>();
        // The walk animation must be named for Produce_Dynamic and be empty for the other
        // producing kinds.
        EXPECT_EQ(info.Produce_Walk.empty(), object->ObjectKind != eVtFieldObjectKind::Produce_Dynamic);
        for (const std::string& name :
             {info.UI_Inventory, info.UI_Shop, info.Produce_Normal_Ready, info.Produce_Select_Ready, info.Produce_Start,
              info.Produce_Normal_Doing1, info.Produce_Normal_Doing2, info.Produce_Normal_Complete,
              info.Produce_Select_Doing1, info.Produce_Select_Doing2, info.Produce_Select_Complete,
              info.Produce_Select_Remove})
            EXPECT_TRUE(object->SkelFront->GetSkeleton()->data->FindAnimation(name)) << name;
        // These names are looked up in the enum of animation lists, not in the skeleton of the
        // object like those above.
        for (const std::string& name : {info.Char_Farming_Start, info.Char_Farming_Select, info.Char_Farming_Complete})
            EXPECT_TRUE(IsAnimation(name)) << name;
    }
}

// Only run by hand: saves pictures of all objects as build/pictures/objects_N.png. In the pictures, each seat and bed
// has a villager on it.
TEST_F(ObjectTemplates, DISABLED_Pictures) {
    constexpr int columns = 8, rows = 5, cell = 200;
    constexpr float step = 2.6f;
    const auto window =
        Window::Open({.title = "Objects", .width = columns * cell, .height = rows * cell, .offscreen = true});
    Camera& camera = Node::Create("Camera").Add<Camera>();
    // The size is half the visible height: 5 * 2.6 / 2 = 6.5. The view is then 13 units high and,
    // at 1600 by 1000 pixels, 20.8 units wide, which is exactly 8 columns of 2.6.
    camera.orthographicSize = rows * step / 2;
    camera.background = {0.62f, 0.82f, 0.38f, 1};
    const Ref<Template> villager = VtUtil::ResourcesLoad<Template>("Mira", eBundleNameType::Character);
    const auto objects = SpawnAll();
    for (int i = 0; i < int(objects.size()); ++i) {
        // All pages lie below each other in one long grid. Object 9, for example, is in column 1
        // of row 1, at (2.6, -2.6).
        objects[i]->GetNode().SetPosition({float(i % columns) * step, float(-(i / columns)) * step, 0});
        // Order 20 keeps this part in front of the villager, who gets order 10 below.
        if (Node* over = objects[i]->GetNode().Find("Over")) over->Get<Renderer>()->SetOrder(20);
        for (VtFieldActionCtrl* spot : objects[i]->ActionCtrls()) {
            if (spot->ActionType != VtFieldActionCtrl::eActionType::TargetToAttach) continue;
            SkeletonAnimation& figure = *villager->Copy(&spot->GetNode()).Get<VtFieldDepthTrigger>()->SkelFront;
            figure.SetOrder(10);
            // The picture should show the resting pose and not the start of the movement, so a
            // name ending in "start01" becomes one ending in "stand01".
            if (const size_t start = spot->animStateName.find("start"); start != std::string::npos)
                spot->animStateName.replace(start, 5, "stand");
            figure.SetAnimationName(spot->animStateName, 1);
        }
    }
    // A page holds 40 objects and the last one may be partly empty: 201 objects give 6 pages.
    for (int page = 0; page * columns * rows < int(objects.size()); ++page) {
        // The camera looks at the middle of the page. For page 1, with rows 5 to 9, y is 1.1 - 7 *
        // 2.6 = -17.1.
        camera.GetNode().SetPosition(
            {(columns - 1) * step / 2, 1.1f - (float(page * rows) + (rows - 1) / 2.0f) * step, -10});
        // The camera has just moved, so frames must be drawn before the screen is read.
        Frames(4);
        Files::Write("build/pictures/objects_" + std::to_string(page) + ".png",
                     Drawing::ReadScreen({0, 0, columns * cell, rows * cell})->EncodePng());
    }
}
