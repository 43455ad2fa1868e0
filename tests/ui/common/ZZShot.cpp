/*
 * Draws message boxes, loading screens, tooltips and popups into an offscreen window of 720 by
 * 1280 and writes the pictures as PNG files under /tmp for a person to look at. No picture is
 * compared with an expected one; the assertions here check only that a window or box exists. SetUp
 * opens the window and installs drawing before it runs the base SetUp. A test then opens
 * something, and Shot lets it run for a while before reading the screen.
 */
#include <fstream>

#include "CommonScreen.h"
#include "engine/gfx/Drawing.h"
#include "engine/gfx/Window.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/common/VtUIWindowSearchPopup.h"
#include "ui/common/VtUIWindowTimerHold.h"
#include "engine/ui/UIInput.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
struct ZZShot : CommonScreen {
    void SetUp() override {
        window = Window::Open({.title = "x", .width = 720, .height = 1280, .offscreen = true});
        // If this fails, SetUp ends here, and GoogleTest skips the test body.
        ASSERT_TRUE(window);
        Drawing::Install();
        CommonScreen::SetUp();
        // With an empty layer mask, this camera draws no objects and gives the picture just its
        // background colour.
        Node& cam = Node::Create("Sky"); cam.Add<Camera>().background = Color32(158, 217, 242); cam.Get<Camera>()->layerMask = 0;
    }
    // Runs 40 steps first, so the picture shows a window after it has had time to open. The name
    // "box" gives /tmp/common_box.png, and an older file of that name is overwritten.
    void Shot(const char* name) {
        Run(40);
        std::ofstream(std::string("/tmp/common_") + name + ".png", std::ios::binary) << Drawing::ReadScreen({0, 0, 720, 1280})->EncodePng();
    }
    // Static, so it outlives a test. The next SetUp opens a new window before the assignment
    // destroys the old one.
    static inline std::unique_ptr<Window> window;
};
TEST_F(ZZShot, Boxes) {
    VtUIMode::Init(eVtUIMode::Room);
    VtUIMode::Begin(eVtUIMode::Room);
    Run(20);
    common->MsgBox(Ref_FreeBundleString::Game_Quit_Ask);
    Shot("box");
    // begin() must not be called on an empty map's entry, so a box has to be open here. Closing it
    // leaves the next picture to the next box.
    common->GetMsgBox().begin()->second->CloseMsgBox();
    Run(20);
    Ask(BoxKind::YesNoCancel, "가방에 못 넣은 물건은 우편함으로 보냈어요.\n우편함을 열어 볼까요?");
    Shot("box3");
    common->GetMsgBox().begin()->second->CloseMsgBox();
    Run(20);
    auto* b = Ask(BoxKind::Ok, "문제가 생겼어요.");
    ASSERT_TRUE(b);
    Run(10);
    // These values are printed after 10 steps for reading by eye, and no check depends on them.
    printf("active %d state %d depth %d panel running %d alpha %f draws %zu widgets %zu\n", b->GetNode().IsActiveInScene(), int(b->CurUIState()), b->Get<Panel>()->GetDepth(), b->Get<Panel>()->IsRunning(), b->Get<Panel>()->GetFinalAlpha(), b->Get<Panel>()->GetDraws().size(), b->Get<Panel>()->GetWidgets().size());
    for (UIWidget* w : b->GetNode().GetAllBelow<UIWidget>()) printf("  %s %d panel %p alpha %f scale %f pos %f %f\n", w->GetNode().name.c_str(), w->GetWidth(), (void*)w->GetPanel(), w->GetFinalAlpha(), w->GetNode().GetScale().x, w->GetNode().GetPosition().x, w->GetNode().GetPosition().y);
    common->MsgBox(BoxKind::None, "바꾸고, 쓰던 것은 가방에 넣었어요.", true, {});
    Run(14);
    // Written without Shot, which would run 40 more steps; this picture shows the message after
    // 14.
    std::ofstream("/tmp/common_toast.png", std::ios::binary) << Drawing::ReadScreen({0, 0, 720, 1280})->EncodePng();
}
TEST_F(ZZShot, Loading) {
    common->Loading(eVtSceneType::None, eVtLoadingOption::MainLoadingWindow | eVtLoadingOption::MinSeconds);
    Run(10);
    auto* w = common->GetNode().GetBelow<VtUIWindowLoading>();
    w->model->SetTipDesc("빵이 부풀기를 기다리고 있어요.");
    w->model->SetVersionText("Version : 2.5.0.15522");
    common->LoadingMinSeconds = 100;
    common->SetMainLoadingProgressValue(0.6f, true);
    common->SetResourceLoadingProgressValue(0.2f);
    Shot("loading");
    common->InitLoading();
    common->ShowPermissionWindow(true);
    Shot("permission");
    common->ShowPermissionWindow(false);
    common->SetActivePacketWaitWindow(eVtLock::CheckOnce, true);
    Shot("wait");
}
TEST_F(ZZShot, Tooltip) {
    VtUIMode::Init(eVtUIMode::Room);
    VtUIMode::Begin(eVtUIMode::Shop_NPC);
    Run(20);
    // Without a HUD camera, the target has no parent and becomes a root node.
    Node& target = Node::Create("Target", VtUIGlobalWindowMgr::Get()->GetHudCamera() ? &VtUIGlobalWindowMgr::Get()->GetHudCamera()->GetNode() : nullptr);
    target.Add<Panel>();
    Node& slot = Node::Create("Slot", &target);
    slot.SetLocalPosition({290, 100, 0});
    Sprite& sprite = slot.Add<Sprite>();
    sprite.SetSize({96, 96});
    sprite.SetAtlas(Assets::Load<SpriteSource>("Atlas/ui"));
    sprite.SetSpriteName("slot_a");
    // static_cast doesn't check the type, so the assertion below catches just a null pointer.
    auto* tip = static_cast<VtUIWindowTooltipString*>(VtUIMode::WindowTooltipString());
    ASSERT_TRUE(tip);
    tip->ShowTooltip("농사 레벨 5부터 심을 수 있어요.\n물을 하루에 한 번 주세요.", slot, Pivot::Top, true, false);
    Shot("tip");
    tip->ShowTooltip("짧은 말", slot, Pivot::Bottom, true, true);
    Shot("tip2");
    tip->CloseWindow();
    auto* search = VtUIGlobalWindowMgr::Get()->GetWindow<VtUIWindowSearchPopup>(eVtWindowType::Popup_Common_Search);
    ASSERT_TRUE(search);
    search->ShowSearchPopup({});
    Shot("search");
    search->CloseWindow();
    auto* hold = static_cast<VtUIWindowTimerHold*>(VtUIMode::WindowTimerHold());
    ASSERT_TRUE(hold);
    hold->StartTimer(0.4f, 100);
    Shot("hold0");
    // Started again with just the second argument changed, so "hold0" and "hold" can be compared
    // for that value.
    hold->StartTimer(0.4f, 3);
    Shot("hold");
}
