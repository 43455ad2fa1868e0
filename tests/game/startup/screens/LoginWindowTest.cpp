/*
 * Checks which page the login window shows, and which game status and network kind each way to log
 * in leads to. The fixture builds a UI root with a camera and gets the window from a prefab
 * holder. Show chooses the page before it opens the window, as a page chosen earlier has to
 * survive until then.
 */
#include "engine/gfx/Camera.h"
#include "engine/ui/UIInput.h"
#include "engine/ui/UIRoot.h"
#include "game/devtools/VtUILocalLogin.h"
#include "game/startup/screens/VtUIWindowLoginMain.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "net/VtNetwork.h"
#include "StartScreen.h"

namespace {

using enum eVtUISubState;

struct LoginWindowTest : StartScreen {
    void SetUp() override {
        StartScreen::SetUp();
        // Has to follow the base's SetUp, which sets the status to Prologue.
        VtGameStatus::Set(eVtGameStatus::Login);
        VtNetwork::Kind = eVtNetworkKind::None;
        Node& root = Node::Create("Login");
        root.Add<UIRoot>();
        Node& camera = Node::Create("Camera", &root);
        camera.Add<UICamera>();
        holder.PrefabObject = Assets::Load<Template>("Prefabs_Login/LoginWindow");
        window = holder.GetWindow<VtUIWindowLoginMain>(camera.Get<Camera>());
        ASSERT_TRUE(window);
    }
    void TearDown() override {
        // The kind is global and the tests change it. TearDown also runs after a failed test, so
        // the next one starts without a network.
        VtNetwork::Kind = eVtNetworkKind::None;
        StartScreen::TearDown();
    }
    // The names of the visible pages.
    std::string Pages() const {
        std::string all;
        // A page counts only if its parents are active too. Each name brings a space, so two pages
        // shown at once would give "Logo Orrin " and fail a comparison with one.
        for (const char* page : {"Logo", "Orrin", "Input"})
            if (window->GetNode().Find(page)->IsActiveInScene()) all += std::string(page) + " ";
        return all;
    }
    void Show(eVtUISubState state) {
        window->SetTargetSubState(state);
        window->ShowWindow();
        Run(12);
    }

    VtUIWindowPrefab holder;
    Ref<VtUIWindowLoginMain> window;
};

}  // namespace

TEST_F(LoginWindowTest, ShowsThePageThatWasAskedForLast) {
    // Of two requests before the window opens, the later one has to win.
    window->SetTargetSubState(Login_Input);
    Show(Login_Orrin);
    EXPECT_EQ(Pages(), "Orrin ");
    window->SetTargetSubState(Login_Logo);  // the window is shown, so the page changes at once
    Run(12);
    EXPECT_EQ(Pages(), "Logo ");

    // If a page is chosen while the window is closed, the window opens with this page.
    window->CloseWindow();
    Run(12);
    Show(Login_Orrin);
    EXPECT_EQ(Pages(), "Orrin ");
    EXPECT_FALSE(window->GuestLoginButtonGroup->IsActive());
    EXPECT_FALSE(window->AppleLoginButtonGroup->IsActive());
}

TEST_F(LoginWindowTest, LogsInByTheMessenger) {
    Show(Login_Orrin);
    Tap(window.Get(), "Orrin/Messenger");
    EXPECT_EQ(VtGameStatus::Get(), eVtGameStatus::Login_Orrin);
    EXPECT_EQ(VtNetwork::Kind, eVtNetworkKind::Nimbo);
}

TEST_F(LoginWindowTest, AsksGuestsWhetherTheyMeanIt) {
    Show(Login_Orrin);
    // Declining comes first, because it must leave the status and the kind untouched, which can't
    // be seen any more once the player has agreed.
    for (const bool agrees : {false, true}) {
        // Called directly, because the group with this button is hidden on the page.
        window->OnButton_LoginGuest();
        Run(12);
        VtUIMessageBox* box = common->GetMsgBox(Ref_FreeBundleString::Guest_User_Login_Ask);
        ASSERT_TRUE(box);
        TouchPlayer().Tap((agrees ? box->m_Type2_Button_Ok : box->m_Type2_Button_Cancel)->GetNode());
        Run(12);
        EXPECT_EQ(VtGameStatus::Get(), agrees ? eVtGameStatus::Login_Device : eVtGameStatus::Login);
        EXPECT_EQ(VtNetwork::Kind, agrees ? eVtNetworkKind::Nimbo : eVtNetworkKind::None);
    }
}

TEST_F(LoginWindowTest, TakesADevelopersId) {
    Show(Login_Input);
    VtUILocalLogin* login = window->GetNode().GetBelow<VtUILocalLogin>();
    ASSERT_TRUE(login);
    login->InputName->SetValue("tester7");
    Tap(window.Get(), "Input/LocalLogin/Local");
    EXPECT_EQ(VtGameStatus::Get(), eVtGameStatus::VersionCheck);
    EXPECT_EQ(VtNetwork::m_userID, "tester7");
}
