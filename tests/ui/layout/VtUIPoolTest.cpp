// Tests VtUIPool, and the indicators that VtUIPanelIndicatorMgr shows over widgets.
#include <gmock/gmock.h>

#include "engine/ui/UiScreen.h"
#include "generated/enums/eBundleNameType.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/render/Content.h"
#include "ui/tween/VtUITweenAnimPlayer.h"

namespace {

using enum eVtIndicatorOption;

// Members are destroyed in reverse order, so the pool goes before the reference to its owner.
struct VtUIPoolTest : UiScreen {
    void SetUp() override {
        UiScreen::SetUp();
        owner = Node::Create("Owner");
        pool.SetNodes(*owner, "UseNode", "UnUseNode");
    }
    Ref<Node> owner;
    VtUIPool pool;
};

// The manager comes from the UI_Indicator template, so the template has to be in the scene before
// Get is called. The target's position and size are the base for the numbers in the tests.
struct IndicatorTest : UiScreen {
    void SetUp() override {
        UiScreen::SetUp();
        VtUtil::InstantiateTemplate("UI_Indicator", eBundleNameType::UI)->SetParent(root.Get(), false);
        manager = VtUIPanelIndicatorMgr::Get();
        target = &Add("Target", {100, 50}, {80, 60});
    }
    // A copy is named after its template with "(Clone)" added, so the name tells which template
    // was chosen.
    static std::string SourceOf(const VtUIIndicator* indicator) { return indicator->GetNode().name; }

    Content content;
    Ref<VtUIPanelIndicatorMgr> manager;
    UIWidget* target = nullptr;
};

}  // namespace

TEST_F(VtUIPoolTest, CopiesAreUsedAgainByKind) {
    const Ref<Template> balloon = Template::Read("Balloon", "UIWidget\n"),
                        other = Template::Read("Other", "UIWidget\n"), bare = Template::Read("Bare", "tag none\n");
    int made = 0;
    // The callback runs only for newly made copies, so `made` does not grow when the pool hands
    // out an old one.
    const auto take = [&](const Ref<Template>& source, int kind) {
        return pool.UseItem<UIWidget>(source.Get(), {1, 2, 0}, kind, [&](UIWidget&) { ++made; });
    };
    // Without a template there is nothing to copy. Kind 1 stays free after this failed call and
    // takes the balloon below.
    EXPECT_EQ(take(nullptr, 1), nullptr);
    // `bare` has no UIWidget, so the pool cannot return the component that was asked for.
    EXPECT_EQ(take(bare, 9), nullptr);
    UIWidget *first = take(balloon, 1), *second = take(balloon, 1), *third = take(other, 2);
    EXPECT_EQ(first->GetNode().GetLocalPosition(), glm::vec3(1, 2, 0));
    // A copy goes back only under the kind it was taken with, and only once. The second return
    // finds it no longer in use.
    EXPECT_FALSE(pool.UnUseItem(*first, 2));
    EXPECT_TRUE(pool.UnUseItem(*first, 1));
    EXPECT_FALSE(pool.UnUseItem(*first, 1));
    EXPECT_FALSE(first->GetNode().IsActive());
    EXPECT_EQ(take(balloon, 1), first);
    // Four calls succeeded, but the last one got `first` back, so only three copies were made.
    EXPECT_EQ(made, 3);
    EXPECT_EQ(take(other, 1)->GetNode().name, "Balloon(Clone)");  // kind 1 still uses its first template, the balloon
    // These are `first`, `second`, `third` and the new balloon, counted over both kinds.
    EXPECT_EQ(pool.GetUsedCount<UIWidget>(), 4);
    EXPECT_THAT(pool.GetUsedItems<UIWidget>(), testing::IsSupersetOf({first, second, third}));

    // This gives back the three balloons. `third` has kind 2 and stays in use, so it must also
    // survive the destruction below.
    pool.UnUseItemAll<UIWidget>(1);
    EXPECT_EQ(pool.GetUsedCount<UIWidget>(1), 0);
    second->GetNode().DestroyNow();  // the pool must cope if other code destroys a copy
    pool.DestroyAllDespawned();
    Step();
    // Once its unused copies are destroyed, kind 1 forgets the balloon and takes the next template
    // it is given.
    EXPECT_EQ(take(other, 1)->GetNode().name, "Other(Clone)");
    EXPECT_TRUE(third->GetNode().IsActive());
    // Without pooling, a copy that is given back is destroyed. `gone` is a Ref, so it becomes
    // empty and can still be tested.
    pool.UseSpawnPool = false;
    const Ref<UIWidget> gone = take(other, 3);
    pool.UnUseItemAll();
    Step();
    EXPECT_FALSE(gone);
}

TEST_F(IndicatorTest, ASignStaysWithItsWidget) {
    VtUIIndicator* sign = manager->SpawnIndicator(target, Normal);
    ASSERT_TRUE(sign);
    EXPECT_FALSE(sign->MyWidget->GetNode().IsActiveInScene());  // the indicator appears in the next frame
    Step();
    EXPECT_TRUE(sign->MyWidget->GetNode().IsActiveInScene());
    EXPECT_EQ(sign->MyWidget->GetSize(), glm::ivec2(80, 60));
    target->SetPivot(Pivot::BottomLeft);
    target->GetNode().SetLocalPosition({-50, 0, 0});
    Step();
    // With the pivot at the bottom left, the target covers x from -50 to 30 and y from 0 to 60.
    // The indicator has to be at its centre, (-10, 30), not at the target's own position.
    const glm::vec3 place = panel->GetNode().ToLocal(sign->MyWidget->GetNode().GetPosition());
    EXPECT_NEAR(place.x, -10, 0.01f);
    EXPECT_NEAR(place.y, 30, 0.01f);
    target->GetNode().SetActive(false);
    Step();
    EXPECT_FALSE(sign->MyWidget->GetNode().IsActiveInScene());  // the target is hidden, and so is the indicator
    target->GetNode().SetActive(true);
    EXPECT_EQ(manager->SpawnIndicator(target, Normal), sign);  // each widget has one indicator at most
    // The result tells whether the widget had an indicator. The tests below use this call to check
    // for one, which also removes it.
    EXPECT_TRUE(manager->DeSpawnIndicator(target));
    EXPECT_FALSE(manager->DeSpawnIndicator(target));
    EXPECT_EQ(manager->SpawnIndicator(target, None), nullptr);
    EXPECT_EQ(manager->SpawnIndicator(nullptr, Normal), nullptr);
}

TEST_F(IndicatorTest, SignsGoAsTheirOptionsSay) {
    UIWidget &second = Add("Second", {0, 0}, {50, 50}),
             &button = AddTouchable<TouchListener>("Button", {0, -300}, {50, 50}).GetNode().GetOrAdd<UIWidget>();
    const Ref<VtUIIndicator> first = manager->SpawnIndicator(target, DespawnByTouch | DespawnByTargetInActive);
    manager->SpawnIndicator(&second, Normal);
    Step();
    // The tap lands on the button, far from the target, and still removes the target's indicator.
    // A touch anywhere will do.
    TouchPlayer().Tap(button.GetNode());
    EXPECT_FALSE(manager->DeSpawnIndicator(target));
    manager->SpawnIndicator(target, DespawnByTouch | DespawnByTargetInActive);
    // Both targets are hidden, but only the first indicator has DespawnByTargetInActive. The other
    // is merely hidden with its widget and still belongs to it.
    target->GetNode().SetActive(false);
    second.GetNode().SetActive(false);
    Step();
    EXPECT_FALSE(manager->DeSpawnIndicator(target));
    // The second indicator was spawned with Normal alone, so asking for both options together
    // leaves it in place.
    manager->DespawnByOption(DespawnByTouch | Normal);
    EXPECT_TRUE(manager->DeSpawnIndicator(&second));
    manager->SpawnIndicator(&second, Normal);
    // The manager has to notice that a target was destroyed without being told. The other target
    // is still hidden, so no indicator is left to show.
    second.GetNode().DestroyNow();
    Step();
    EXPECT_FALSE(first->GetNode().IsActive());

    // An indicator in another panel removes all earlier indicators. Indicators in shops have a template of their own.
    target->GetNode().SetActive(true);
    manager->SpawnIndicator(target, Normal);
    const Ref<Panel> shop = AddPanel("Shop_Main(Clone)", 5);
    UIWidget& offer = Add("Offer", {0, 0}, {50, 50}, &shop->GetNode());
    shop->SetClipping(PanelClipping::Soft);
    shop->SetBaseClipRegion({0, 100, 300, 200});
    const VtUIIndicator* sign = manager->SpawnIndicator(&offer, Normal);
    EXPECT_EQ(SourceOf(sign), "Default_Shop(Clone)");
    EXPECT_FALSE(manager->DeSpawnIndicator(target));
    const Panel& own = *manager->GetNode().Get<Panel>();
    // The manager's own panel follows the panel of the target: its depth is one more, 5 + 1 = 6,
    // and it clips to the same area. The corners are compared only after a step.
    EXPECT_EQ(own.GetDepth(), 6);
    EXPECT_TRUE(own.Clips());
    Step();
    EXPECT_EQ(own.GetWorldCorners(), shop->GetWorldCorners());
    // Going back to the first panel also brings back the default template, and the indicator must
    // fit its target exactly again.
    sign = manager->SpawnIndicator(target, Normal);
    EXPECT_EQ(SourceOf(sign), "Default(Clone)");
    Step(2);
    EXPECT_EQ(sign->MyWidget->GetWorldCorners(), target->GetWorldCorners());
}

TEST_F(IndicatorTest, TutorialsPointFromAnySide) {
    TIndicatorOption option;
    option.ArrowType = TArrowType::ARROW;
    option.Arrowdirection = TArrowDirection::RIGHT;
    option.ArrowAngle = 90;
    UIWidget& second = Add("Second", {0, 0}, {50, 50});
    manager->SpawnIndicator(&second, Normal);
    VtUIIndicator* arrow = manager->SpawnIndicator(target, IgnorePanelClipping, &option);
    // The direction mirrors the indicator by a negative x scale on its own node, while the angle
    // turns MyWidget. The two settings do not disturb each other.
    EXPECT_EQ(arrow->GetNode().GetLocalScale().x, -1);
    EXPECT_NEAR(arrow->MyWidget->GetNode().GetLocalAngles().z, 90, 0.01f);
    // The arrow has removed the indicator that was spawned before it.
    EXPECT_FALSE(manager->DeSpawnIndicator(&second));
    manager->DeSpawnIndicator(target);
    // The arrow that was just given back is used again for the same kind of indicator.
    EXPECT_EQ(manager->SpawnIndicator(target, Normal, &option), arrow);
    // While an indicator with an option is shown, a call without an option gets nothing. The next
    // call has an option and may replace the arrow.
    EXPECT_EQ(manager->SpawnIndicator(target, Normal, nullptr), nullptr);
    option.ArrowType = TArrowType::TAP;
    EXPECT_EQ(SourceOf(manager->SpawnIndicator(target, Normal, &option)), "Touch(Clone)");
}
