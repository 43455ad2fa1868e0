/*
 * Checks the player that animates a piece of the screen as it appears, stays and disappears,
 * together with what drives it: windows, layouts, named sets, bindings and attached templates. The
 * fixture holds one piece with a player, and records sounds through a hook. A test fills in the
 * animation data, calls the player, and lets time pass with Run, then reads the piece's scale,
 * place or state. Delays and durations are chosen so that each Run ends clearly before or after a
 * change.
 */
#include <gmock/gmock.h>

#include "engine/asset/ObjectPool.h"
#include "engine/ui/UiScreen.h"
#include "generated/enums/eVtUITweenButton.h"
#include "generated/enums/eVtUITweenSelf.h"
#include "generated/enums/eVtUITweenWidget.h"
#include "ui/render/Content.h"
#include "ui/tween/VtUIPanelAttachHandler.h"
#include "ui/tween/VtUITweenAnimManager.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/tween/VtUITweenTransform.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/tween/VtWidgetProgressBindings.h"

namespace {

// The context of a window that shows a farm.
struct Farm : Context {
    CLASS_TYPE(Farm)
public:
    Observable<bool> Open;
    Observable<int32_t> Grown, Ripe;
    // Has a different type from Grown on purpose, for the check of a maximum that doesn't match.
    Observable<int64_t> Long;
};

struct AnimPlayerTest : UiScreen {
    static VtUITweenAnimData Scale(float to, float seconds, const char* sound = "") {
        VtUITweenAnimData record;
        record.UseData = true;
        record.calculateType = eCalculateType::Scale;
        // The animation starts from the scale that the piece has at that moment, so a test gives
        // just the end.
        record.CurrentToFrom = true;
        record.mTo.Scale = glm::vec3(to);
        record.Duration = seconds;
        record.SoundTypeName = sound;
        return record;
    }
    void SetUp() override {
        UiScreen::SetUp();
        // The lambda refers to the fixture, so TearDown has to clear the hook.
        Hooks::playSound = [this](const std::string& name) { sounds.push_back(name); };
        piece = Node::Create("piece");
        player = piece->Add<VtUITweenAnimPlayer>();
    }
    // The template hooks refer to local variables of a test that has already returned, so they are
    // cleared before the screen is torn down and could call them.
    void TearDown() override {
        Hooks::playSound = nullptr;
        Hooks::spawnTemplate = nullptr;
        Hooks::despawnTemplate = nullptr;
        UiScreen::TearDown();
    }
    // The empty frames give an animation that was just requested the chance to begin, and let
    // whatever follows its end happen before the test looks.
    static void Run(float seconds) {
        Engine::Frame(0);
        Engine::Frame(seconds);
        Engine::Frame(0);
    }
    float Size() const { return piece->GetLocalScale().x; }

    std::vector<std::string> sounds;
    Ref<Node> piece;
    Ref<VtUITweenAnimPlayer> player;
};

}  // namespace

DESCRIBE(Farm, Context, FIELD(Open), FIELD(Grown), FIELD(Ripe), FIELD(Long))

TEST_F(AnimPlayerTest, APieceComesStaysAndGoes) {
    player->self_EnableData = Scale(2, 1, "come");
    player->self_LoopData = Scale(3, 1);
    player->self_LoopData->style = TweenStyle::PingPong;
    player->self_DisableData = Scale(0, 1, "go");
    // Starts switched off, so SelfEnable has to switch the piece on as well as animate it.
    piece->SetActive(false);
    player->SelfEnable();
    EXPECT_EQ(player->GetTweenSelfState(), eTweenSelfState::Enable);
    Run(0.5f);
    // Halfway from 1 to 2.
    EXPECT_FLOAT_EQ(Size(), 1.5f);
    player->SelfEnable();  // ignored, since the animation still plays
    EXPECT_FLOAT_EQ(Size(), 1.5f);
    Run(0.6f);
    // 1.1 seconds have passed of an animation of 1 second, so the loop has taken over.
    EXPECT_EQ(player->GetTweenSelfState(), eTweenSelfState::Loop);
    player->SelfToggle();
    Run(1.1f);
    EXPECT_FALSE(piece->IsActive());
    EXPECT_EQ(player->GetTweenSelfState(), eTweenSelfState::None);
    // "come" is there once, so the ignored second call didn't play it again. The loop has no sound
    // name and adds nothing.
    EXPECT_THAT(sounds, testing::ElementsAre("come", "go"));

    player->SetActiveWithTween(true, true, true);  // jumps to the animation's end, and no loop follows
    EXPECT_EQ(Size(), 2);
    EXPECT_EQ(player->GetTweenSelfState(), eTweenSelfState::None);
    // An animation without duration ends within the call, so the loop starts right away.
    player->self_EnableData->Duration = 0;
    player->SelfEnable();
    EXPECT_EQ(player->GetTweenSelfState(), eTweenSelfState::Loop);
    player->self_DisableData = {};
    // The piece has no animation for disappearing and is told to stay active, but SelfDisable must
    // still stop the loop, which would never end by itself.
    player->selfDisableWithInActive = false;
    player->SelfDisable();
    EXPECT_TRUE(piece->IsActive());
    EXPECT_FALSE(VtUITweenTransform::IsTweenEnabled(*piece));
}

TEST_F(AnimPlayerTest, TheLastRequestCounts) {
    player->self_EnableData = Scale(2, 0.2f);
    player->self_DisableData = Scale(0.5f, 0.2f);
    player->selfDisableDelaySeconds = player->selfEnableDelaySeconds = 0.5f;
    // The delay counts as part of the duration: 0.5 + 0.2.
    EXPECT_FLOAT_EQ(player->SelfDisableTotalDuration(), 0.7f);
    player->SelfDisable();
    EXPECT_TRUE(player->IsSelfTweenWaiting());
    player->SetActiveWithTween(true, true, false);  // shown again before it began to disappear
    // Long enough for the cancelled request to have run completely, if it were still waiting.
    Run(2);
    EXPECT_TRUE(piece->IsActive());
    player->SelfEnable();
    player->SetActiveWithTween(false, true, false);  // hidden again before it began to appear
    Run(2);
    EXPECT_FALSE(piece->IsActive());
    player->SelfEnable();
    // The waiting request is lost with this, and must not make the player ignore the next
    // SelfEnable.
    piece->SetActive(false);  // other code switches the piece off
    Run(2);
    player->SelfEnable();
    EXPECT_TRUE(piece->IsActive());
    // 0.5 seconds of delay and 0.1 of the 0.2 seconds of animation. The next Run takes it past the
    // end at 0.7.
    Run(0.6f);
    EXPECT_EQ(player->GetTweenSelfState(), eTweenSelfState::Enable);
    Run(0.3f);
    EXPECT_EQ(Size(), 2);
}

TEST_F(AnimPlayerTest, AnAnimationThatWasStoppedCanBePlayedAgain) {
    player->self_DisableData = Scale(0, 1);  // the piece has an animation only for disappearing
    // The second round fails if a hide that was broken off halfway still counts as playing.
    for (int i = 0; i < 2; ++i) {
        player->SelfDisable();
        Run(0.5f);
        player->SelfEnable();
    }
    // The end of this animation must not be taken for the end of the hide, which would switch the
    // piece off.
    VtUITweenTransform::Begin(*piece, Scale(1, 0.1f), false);  // other code plays an animation with the same tween
    Run(1);
    EXPECT_TRUE(piece->IsActive());
    player->SelfDisable();
    Run(1.1f);
    EXPECT_FALSE(piece->IsActive());
}

TEST_F(AnimPlayerTest, AWindowThatShowsTakesOverFromAPieceThatGoes) {
    player->self_DisableData = Scale(0, 1);
    player->widget_ShowActionData = Scale(2, 1);
    player->widget_ShowData = Scale(3, 1);
    EXPECT_TRUE(player->IsHaveWidgetTween());
    player->SelfDisable();
    // Stops in the middle of the hide, so the window's animation has to replace one that is
    // running.
    Run(0.5f);
    player->Play_Window_ShowAction(false);
    Run(1.1f);
    // The show animation has replaced the disable animation, so the piece stays active.
    EXPECT_TRUE(piece->IsActive());
    EXPECT_EQ(Size(), 2);
    EXPECT_TRUE(player->Play_Window_ShowActionShow());
    // One Run for each of the two animations of 1 second.
    Run(1.1f);
    Run(1.1f);
    EXPECT_EQ(Size(), 3);  // widget_ShowData plays after widget_ShowActionData
    player->Play_Window_ShowAction(false);
    Run(2);
    EXPECT_EQ(Size(), 2);
    // Neither animation for hiding is set, so there is nothing to play and the duration is 0.
    EXPECT_FALSE(player->Play_Window_HideActionHide());
    EXPECT_EQ(player->WidgetHideActionTotalDuration(), 0);
}

TEST_F(AnimPlayerTest, LayoutsDescribeAnimationsBetweenTheirParts) {
    const Ref<Template> layout = Template::Read("piece", R"(
VtUITweenAnimPlayer
  self_EnableData
    UseData true
    calculateType Pos_Color
    mFrom
      Trans Start
      Pos 1 0 0
    Duration 0.5
object Start
  position 5 0 0
)");
    for (int i = 0; i < 2; ++i) {
        Node& copy = layout->Copy();
        // The animation starts at the position of "Start" plus 1, so the copies begin at 1 and 2.
        // If they referred to the layout's "Start" at 5, both would begin at 6.
        copy.Find("Start")->SetLocalPosition({float(i), 0, 0});
        copy.Get<VtUITweenAnimPlayer>()->SelfEnable();
        EXPECT_EQ(copy.GetLocalPosition().x, i + 1);  // each copy refers to its own "Start"
    }
    layout->Destroy();
}

TEST_F(AnimPlayerTest, AllNamedSetsAreThere) {
    EXPECT_FALSE(VtUITweenAnimManager::IsInstancing());
    // A name is enough for IsHaveWidgetTween, but the animations themselves come from the manager,
    // which can't be loaded before there is a Content.
    player->widgetTypeName = "HUD_Top";
    EXPECT_TRUE(player->IsHaveWidgetTween());
    EXPECT_FALSE(player->IsHaveWidgetData(eTweenWidgetState::Show));
    Content content;
    VtUITweenAnimManager* manager = VtUITweenAnimManager::Get();
    ASSERT_TRUE(manager);
    // Each value except 0 must have its data. These lookups also mark the sets as used, which
    // DicToArray goes by further down.
    for (const EnumValue& set : TypeOf<eVtUITweenButton>().values)
        EXPECT_EQ(manager->GetButtonData(eVtUITweenButton(set.value)) != nullptr, set.value != 0) << set.name;
    for (const EnumValue& set : TypeOf<eVtUITweenWidget>().values) {
        const VtUITweenWidgetData* found = manager->GetWidgetData(eVtUITweenWidget(set.value));
        ASSERT_EQ(found != nullptr, set.value != 0) << set.name;
        if (found)
            EXPECT_TRUE(found->showData.UseData && found->showActionData.UseData && found->hideData.UseData &&
                        found->hideActionData.UseData);
    }
    for (const EnumValue& set : TypeOf<eVtUITweenSelf>().values)
        EXPECT_EQ(manager->GetSelfData(eVtUITweenSelf(set.value)) != nullptr, set.value != 0) << set.name;

    // The animations of "HUD_Top" hide a widget by moving it up.
    player->Play_Window_Hide(true);
    EXPECT_GT(piece->GetLocalPosition().y, 100);
    player->Play_Window_ShowAction(false);
    Run(player->WidgetShowActionTotalDuration() + 0.01f);
    EXPECT_EQ(piece->GetLocalPosition(), glm::vec3(0));
    player->widget_HideData = Scale(5, 0);  // takes precedence over the animation of "HUD_Top"
    player->Play_Window_Hide(false);
    EXPECT_EQ(Size(), 5);
    // Data that is switched off no longer takes precedence, so the animation of the named set
    // plays again.
    player->widget_HideData->UseData = false;
    player->Play_Window_Hide(false);
    EXPECT_GT(piece->GetLocalPosition().y, 100);

    // An unknown name gives null, unless the second argument asks for a new entry.
    EXPECT_FALSE(manager->GetSelfData("New"));
    EXPECT_TRUE(manager->GetSelfData("New", true));
    manager->DicToArray();  // drops animations that nobody has looked up; the test has looked up all of them
    EXPECT_EQ(manager->UITweenCustomDatas.size(), 6u);
    // Reading the lists again forgets which entries were looked up. After that only "New" is, so
    // it alone is kept.
    manager->ArrayToDic();
    manager->GetSelfData("New");
    manager->DicToArray();
    EXPECT_EQ(manager->UITweenCustomDatas.size(), 1u);
    // DicToArray keeps these unused animations, because it never empties a list.
    EXPECT_EQ(manager->UITweenButtonDatas.size(), 10u);
}

TEST_F(AnimPlayerTest, BindingsDriveBarsAndPieces) {
    Node& window = Node::Create("window");
    auto farm = std::make_shared<Farm>();
    window.Add<ContextHolder>().SetContext(farm);
    // The pointer is never used; it just tells the compiler which binding to add. The object is
    // inactive while `prepare` runs, so the binding starts with its path and other settings in
    // place.
    const auto add = [&]<class T>(const char* path, T*, auto&& prepare) -> T& {
        Node& node = Node::CreateInactive("bound", &window);
        T& binding = node.Add<T>();
        binding.Path = path;
        prepare(binding);
        node.SetActive(true);
        return binding;
    };
    ProgressBar* bar = nullptr;
    VtWidgetProgressBarBinding& progress =
        add("Grown", static_cast<VtWidgetProgressBarBinding*>(nullptr), [&](auto& binding) {
            bar = &binding.GetNode().template Add<ProgressBar>();
            binding.MaxPath = "Ripe";
        });
    struct Case {
        int grown, ripe;
        bool fullAtZero, invert;
        float shown;
    };
    // A maximum of 0 can't be divided by, so a flag decides between full and empty. 150 of 100 is
    // limited to 1, and inverting gives 1 - 1 = 0. 1 of 4 is 0.25.
    for (const Case& c : {Case{3, 0, true, false, 1},
                          {3, 0, false, false, 0},
                          {150, 100, true, false, 1},
                          {150, 100, true, true, 0},
                          {1, 4, true, false, 0.25f}}) {
        progress.MaxZeroIsProgressFull = c.fullAtZero;
        progress.InvertProgressValue = c.invert;
        farm->Grown = c.grown;
        farm->Ripe = c.ripe;
        progress.Rebind();
        EXPECT_FLOAT_EQ(bar->GetValue(), c.shown) << c.grown << "/" << c.ripe;
    }
    progress.MaxPath = "Long";  // Long is an int64_t, but Grown is an int
    progress.Rebind();
    farm->Long = 4;
    // Grown is still 1, so the bar would show 1 / 4 if the two types were mixed. It shows 0
    // instead.
    EXPECT_EQ(bar->GetValue(), 0);

    VtWidgetSelfTweenBinding& shown = add("Open", static_cast<VtWidgetSelfTweenBinding*>(nullptr), [](auto&) {});
    VtWidgetVisibilityProgressFGBinding& foreground =
        add("Open", static_cast<VtWidgetVisibilityProgressFGBinding*>(nullptr), [&](auto& binding) {
            binding.GetNode().template Add<UIWidget>();
            binding.ProgressBar = bar;
        });
    for (const bool open : {true, false, true}) {  // bindings follow the value even while their objects are off
        farm->Open = open;
        EXPECT_EQ(shown.GetNode().IsActive(), open);
        EXPECT_EQ(foreground.GetNode().IsActive(), open);
    }
    EXPECT_EQ(bar->foreground, foreground.GetNode().Get<UIWidget>());
    farm->Open = false;
    VtWidgetSelfTweenBinding& slow = add("Open", static_cast<VtWidgetSelfTweenBinding*>(nullptr), [](auto& binding) {
        binding.GetNode().template Add<VtUITweenAnimPlayer>().selfDisableDelaySeconds = 1;
    });
    EXPECT_FALSE(slow.GetNode().IsActive());  // hidden at once, because only later changes wait for the delay
    farm->Open = true;
    // Going from shown to hidden now waits for the delay of 1 second, so the object is still
    // active.
    farm->Open = false;
    EXPECT_TRUE(slow.GetNode().IsActive());
    auto other = std::make_shared<Farm>();
    other->Open = true;
    // A new context has to move the bindings: they take its value at once and leave nothing behind
    // on the old one.
    window.Get<ContextHolder>()->SetContext(other);
    EXPECT_TRUE(shown.GetNode().IsActive());
    EXPECT_TRUE(farm->Open.changed.IsEmpty());
    // Hides the objects first, so that bindings on inactive objects are also seen to let go. The
    // context outlives the window, and would otherwise call bindings that are gone.
    other->Open = false;
    window.DestroyNow();
    EXPECT_TRUE(other->Open.changed.IsEmpty());
}

TEST_F(AnimPlayerTest, AttachedTemplatesComeFromAPoolAndGoBack) {
    Node& original = Node::CreateInactive("balloon");
    original.Add<Panel>();
    VtUITweenAnimPlayer& animation = original.Add<VtUITweenAnimPlayer>();
    animation.self_EnableData = Scale(1, 0.2f);
    animation.self_DisableData = Scale(0, 0.5f);
    // Has no content, because the spawn hook copies `original` instead. The handler just needs a
    // template to be set.
    const Ref<Template> balloon = Template::Read("balloon", "");
    ObjectPool& pool = Node::Create("pool").Add<ObjectPool>();
    Hooks::spawnTemplate = [&](const VtUIPrefabAttachInfo& info) {
        return pool.Spawn(&original, info.AttachTrans.Get())->Get<Panel>();
    };
    Hooks::despawnTemplate = [&](Node& copy) { EXPECT_TRUE(pool.Despawn(copy)); };

    VtUIPanelAttachHandler& handler = Add("button", {0, 0}, {50, 50}).GetNode().Add<VtUIPanelAttachHandler>();
    handler.ShowAction();
    EXPECT_EQ(handler.AttachInfo.CurrentState(), VtUIPrefabAttachInfo::eState::None);  // there is no template yet
    handler.AttachInfo.PrefabObject = balloon;
    handler.AutoHideSeconds = 2;
    handler.ShowAction();
    ASSERT_EQ(pool.CountUsed(), 1);
    EXPECT_EQ(handler.AttachInfo.InstancePanel()->GetNode().GetParent(), &handler.GetNode());
    Run(1.5f);
    handler.ShowAction();  // restarts the 2 seconds of AutoHideSeconds
    // 3 seconds have passed since the first call but 1.5 since the second, so the balloon is still
    // there. The next Run passes 2 seconds, and the hide of 0.5 seconds begins.
    Run(1.5f);
    EXPECT_EQ(handler.AttachInfo.CurrentState(), VtUIPrefabAttachInfo::eState::Spawn);
    Run(0.6f);
    EXPECT_EQ(handler.AttachInfo.CurrentState(), VtUIPrefabAttachInfo::eState::DisableTween);
    EXPECT_EQ(pool.CountUsed(), 1);
    handler.ShowAction();  // shown again while it disappears
    // Longer than the rest of the hide, which must not return the copy to the pool after all.
    Run(1);
    EXPECT_EQ(pool.CountUsed(), 1);
    handler.HideAction();
    Run(0.6f);
    EXPECT_EQ(pool.CountUsed(), 0);
    EXPECT_EQ(handler.AttachInfo.CurrentState(), VtUIPrefabAttachInfo::eState::Despawn);

    handler.ShowAction();
    // The copy isn't returned while the handler is switched off. That happens in the Step after it
    // is switched on again.
    handler.GetNode().SetActive(false);
    EXPECT_EQ(pool.CountUsed(), 1);
    handler.GetNode().SetActive(true);
    Step();
    EXPECT_EQ(pool.CountUsed(), 0);
    balloon->Destroy();
}

TEST_F(AnimPlayerTest, ADelayedShowEndsARunningHide) {
    player->self_EnableData = Scale(2, 0.2f);
    player->self_DisableData = Scale(0.5f, 0.2f);
    player->selfEnableDelaySeconds = 0.5f;
    player->SelfDisable();
    Run(0.1f);
    player->SelfEnable();
    // 0.4 seconds after SelfDisable. The hide would have ended at 0.2 and switched the piece off,
    // but the show has stopped it, even though it is itself still waiting.
    Run(0.3f);
    EXPECT_TRUE(piece->IsActive());
    // Takes the time past the 0.5 seconds of delay, so that the last Run can finish the animation.
    Run(0.3f);
    Run(1);
    EXPECT_FLOAT_EQ(Size(), 2);
}
