/*
 * Draws start-up windows offscreen and saves them as PNG files in /tmp/sc, once for each window
 * size in the list at the end. Each test shows a window, runs some frames so that it can change,
 * and calls Shot() for every state of interest. There are no expectations: the pictures are meant
 * to be looked at.
 */
#include "StartScreen.h"
#include "engine/asset/Template.h"
#include "engine/device/Files.h"
#include "engine/gfx/Drawing.h"
#include "engine/gfx/Window.h"
#include "engine/ui/UIInput.h"
#include "generated/enums/eVtSceneType.h"
#include "ui/widgets/VtUISubState.h"
#include "startup/screens/VtUICustomLoadingWindowMgr.h"
#include "startup/screens/VtUIWindowAccountCreate.h"
#include "startup/screens/VtUIWindowFieldLoading.h"
#include "startup/screens/VtUIWindowLoginMain.h"
#include "startup/screens/VtUIWindowRoomSwapLoading.h"

struct Shots : StartScreen, testing::WithParamInterface<std::pair<int, int>> {
    std::unique_ptr<Window> window;
    // The window is opened before anything is set up and, in TearDown(), is closed after
    // everything else. The screen size comes last, so it holds whatever StartScreen::SetUp() has
    // set.
    void SetUp() override {
        window = Window::Open({.title = "x", .width = GetParam().first, .height = GetParam().second, .offscreen = true});
        StartScreen::SetUp();
        Drawing::Install();
        Screen::SetSize({GetParam().first, GetParam().second});
    }
    void TearDown() override { StartScreen::TearDown(); Drawing::Install(); window.reset(); }
    // The name ends with the width alone, as in "swap_720.png", so two sizes of equal width would
    // overwrite each other's pictures.
    void Shot(const std::string& name) {
        // Draws one more frame, so that the picture shows the state that the test has just set.
        Engine::Frame(0.02f);
        glm::vec2 size(Screen::Size());
        Ref<Texture> picture = Drawing::ReadScreen({0, 0, size.x, size.y});
        Files::Write("/tmp/sc/" + name + "_" + std::to_string(GetParam().first) + ".png", picture->EncodePng());
    }
};
TEST_P(Shots, Login) {
    VtGameStatus::Set(eVtGameStatus::Login);
    Node* scene = &Assets::Load<Template>("Scenes/MainLogin")->Copy();
    Camera* camera = scene->GetBelow<Camera>(true);
    if (Node* waiting = scene->Find("Waiting")) waiting->SetActive(false);
    VtUIWindowPrefab prefab; prefab.PrefabObject = Assets::Load<Template>("Prefabs_Login/LoginWindow");
    auto* login = prefab.GetWindow<VtUIWindowLoginMain>(camera);
    login->ShowWindow();
    Run(20);
    for (auto [state, name] : {std::pair(eVtUISubState::Login_Logo, "login_logo"), {eVtUISubState::Login_Orrin, "login_orrin"}, {eVtUISubState::Login_Input, "login_input"}}) {
        login->SetTargetSubState(state);
        Run(20);
        Shot(name);
    }
}
TEST_P(Shots, Account) {
    auto* window = (VtUIWindowAccountCreate*)VtUIMode::WindowAccountCreate();
    window->ShowWindow();
    Run(30);
    Shot("account1");
    window->OnClickTreeBlue();
    window->OnClickItemPartHairColor();
    // Just 5 frames pass before this picture, while the others in this test wait for at least 20.
    Run(5);
    Shot("account2");
    Run(20);
    window->OnClickItemPartClothesSkin();
    window->OnClickCharRotCW();
    Run(20);
    Shot("account3");
    // Goes to the name step directly instead of through the window's buttons.
    window->SubState->SetState(eVtUISubState::CreateAccount_InputName);
    Run(20);
    Shot("account4");
    window->InputNickName->SetValue("별하나");
    Run(20);
    Shot("account5");
}
TEST_P(Shots, Loading) {
    CDLoading::Get()->SetTipDesc("빵이 부풀기를 기다리고 있어요.");
    common->InitLoadingUI(eVtSceneType::None, eVtLoadingOption::MainLoadingWindow);
    common->Start(common->_Waiting_LoadingWindow_Show());
    Run(10);
    common->SetMainLoadingProgressValue(0.5f, true);
    Run(10);
    Shot("loading");
}
TEST_P(Shots, Trip) {
    common->Init();
    CDLoading::Get()->SetTipStringByRandom();
    // The two places are set before the loading window is initialised and shown, so that they are
    // known by then.
    CDLoading::Get()->SetVisitFieldGroups(Ref_FieldGroup::Home, Ref_FieldGroup::Villa);
    common->InitLoadingUI(eVtSceneType::None, eVtLoadingOption::FieldLoadingWindow);
    common->Start(common->_Waiting_LoadingWindow_Show());
    Run(10);
    common->SetMainLoadingProgressValue(0.5f, true);
    Run(10);
    Shot("trip");
}
TEST_P(Shots, Swap) {
    auto* window = (VtUIWindowRoomSwapLoading*)VtUIMode::WindowRoomSwapLoading();
    // The callback is empty, because only the look of the window matters here.
    window->ShowRoomSwapLoading(1, [] {});
    Run(18);
    Shot("swap");
}
// Two upright sizes and one lying on its side. A further size needs a width of its own because of
// the file names.
INSTANTIATE_TEST_SUITE_P(All, Shots, testing::Values(std::pair(720, 1280), std::pair(1080, 2340), std::pair(1280, 720)));
