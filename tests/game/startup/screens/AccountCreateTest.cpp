#include "engine/device/TempFolder.h"
#include "engine/scene/Until.h"
#include "engine/ui/UIInput.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/player/NewPlayer.h"
#include "game/startup/screens/VtUIWindowAccountCreate.h"
#include "game/startup/VtRequestLogin.h"
#include "generated/data/DBC_CharData.h"
#include "generated/data/DBC_CharPartData.h"
#include "generated/net/player.h"
#include "generated/net/session.h"
#include "net/VtGameServer.h"
#include "net/VtNetwork.h"
#include "standin/game/StandInGameServer.h"
#include "standin/platform/StandInServices.h"
#include "StartScreen.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUISubState.h"

using enum Type_CharPartType;

namespace {

struct AccountCreateTest : StartScreen {
    // The base has to run first, since it loads the content and prepares the UI mode that the
    // window comes from. If the window is missing, the assertion returns before the model is set.
    // GoogleTest then skips the test body but still calls TearDown, which copes with a null model.
    void SetUp() override {
        StartScreen::SetUp();
        window = VtUIMode::WindowAccountCreate().Get();
        ASSERT_TRUE(window);
        window->ShowWindow();
        // Twenty frames of 0.05 seconds give the window one second to open before a test taps it.
        Run(20);
        model = CDAccountCreate::Get();
    }
    void TearDown() override {
        model = nullptr;
        StartScreen::TearDown();
    }
    // The visible slots of the list.
    std::vector<VtUILayoutCharPartSlot*> Slots() {
        return window->CharacterEditSlotLayout->FindDrawItems<VtUILayoutCharPartSlot>(true, false);
    }
    // Returns null if no visible slot holds the part. The tests use the result without a check, so
    // the right tab has to be open.
    VtUILayoutCharPartSlot* FindSlot(int32_t partId) {
        for (VtUILayoutCharPartSlot* slot : Slots())
            if (slot->GetDrawData<VtUILayoutCharPartSlot::SlotData>()->m_CharPartData->CharPartId == partId)
                return slot;
        return nullptr;
    }
    // Taps the first slot that isn't chosen, and returns the id of its part.
    int32_t TapAnother() {
        for (VtUILayoutCharPartSlot* slot : Slots()) {
            const auto* data = slot->GetDrawData<VtUILayoutCharPartSlot::SlotData>();
            if (data->IsSelected()) continue;
            // The id is read before the tap, because the frames that follow may change the list
            // and the slot's data.
            const int32_t id = data->m_CharPartData->CharPartId;
            TouchPlayer().Tap(slot->GetNode());
            Run(12);
            return id;
        }
        // Zero means that there is no slot left to choose.
        return 0;
    }

    Ref<VtUIWindowAccountCreate> window;
    std::shared_ptr<CDAccountCreate> model;
};

}  // namespace

TEST_F(AccountCreateTest, EachBodyHasItsOwnLooks) {
    const int32_t girl = model->Char_ID();
    EXPECT_EQ(model->EquipItems().size(), 1);
    Tap(window.Get(), "Looks/Card/Hair");
    const int32_t dyed = TapAnother();
    ASSERT_TRUE(dyed);
    EXPECT_EQ(model->HairColorDataID(), dyed);
    EXPECT_TRUE(window->IsSelectedSlot(dyed) && FindSlot(dyed)->SelectedObject->IsActive());

    Tap(window.Get(), "Looks/Card/BodyType");
    // A tap on the body that is already chosen isn't a change, so the dyed hair has to survive it.
    TouchPlayer().Tap(FindSlot(girl)->GetNode());
    Run(12);
    EXPECT_EQ(model->HairColorDataID(), dyed);
    const int32_t boy = TapAnother();
    ASSERT_NE(boy, girl);
    EXPECT_EQ(model->Char_ID(), boy);
    // A real change of body drops the dyed hair for the default colour in the new body's data.
    EXPECT_EQ(model->HairColorDataID(), DBC_CharData::GetData(boy, true)->DefaultHairColorPartId);
    EXPECT_TRUE(model->EquipItems().empty());
    for (const char* tab : {"BodyColor", "Face", "Hair", "Clothes"}) {
        Tap(window.Get(), (std::string("Looks/Card/") + tab).c_str());
        EXPECT_FALSE(Slots().empty()) << tab;
        // ReqBodyType is compared with the id of the body, so a part made for the other body fails
        // here.
        for (VtUILayoutCharPartSlot* slot : Slots())
            EXPECT_EQ(int(slot->GetDrawData<VtUILayoutCharPartSlot::SlotData>()->m_CharPartData->ReqBodyType), boy);
    }

    // The button for a random look may change everything but the body.
    std::set<int32_t> faces;
    // One roll may repeat a face by chance. With just two equally likely faces, forty equal rolls
    // would have a chance of 1 in 2^39.
    for (int i = 0; i < 40; ++i) {
        window->OnClickRandomSelect();
        EXPECT_EQ(model->Char_ID(), boy);
        EXPECT_EQ(int(window->GetCurrentPartData(FACESKIN)->ReqBodyType), boy);
        faces.insert(model->FaceSkinDataID());
    }
    EXPECT_GT(faces.size(), 1);
}

// Each face is seen with the hair and the skin that the player has chosen.
TEST_F(AccountCreateTest, FacesAreOfferedOnThePlayersOwnHead) {
    Tap(window.Get(), "Looks/Card/Hair");
    TapAnother();
    Tap(window.Get(), "Looks/Card/BodyColor");
    TapAnother();
    Tap(window.Get(), "Looks/Card/Face");
    // With a single face, the comparison of sizes at the end would prove nothing.
    ASSERT_GT(Slots().size(), 1);
    std::set<std::string> faces;
    for (VtUILayoutCharPartSlot* slot : Slots()) {
        // The cast gives null if the head has no look of its own or one of another type, and the
        // assertion stops the test before it is used.
        const auto* shown = dynamic_cast<const CDChar*>(slot->Head->CustomCharLook.get());
        ASSERT_TRUE(shown && slot->Head->mCharObject && !slot->ItemIconSprite->GetNode().IsActive());
        EXPECT_EQ(shown->HairColorDataID(), model->HairColorDataID());
        EXPECT_EQ(shown->BodyColorDataID(), model->BodyColorDataID());
        faces.insert(shown->GetSkinName(SkeletonRenderer_eParts::face));
    }
    // The set drops duplicates, so equal sizes mean that no two slots show the same face.
    EXPECT_EQ(faces.size(), Slots().size());
    Tap(window.Get(), "Looks/Card/Clothes");
    // Clothes are shown as icons, so the same kind of slot now has no character on its head and an
    // active sprite instead.
    EXPECT_FALSE(Slots()[0]->Head->mCharObject);
    EXPECT_TRUE(Slots()[0]->ItemIconSprite->GetNode().IsActive());
}

TEST_F(AccountCreateTest, TheCharacterTurnsAround) {
    // Joins the two direction flags into one string, such as "left front", so that a whole turn
    // can be compared as a list.
    const auto look = [&] {
        const VtSkelAnimControl& figure = *window->CharHandler->SkelAnimControl();
        return std::string(figure.IsDirLeft() ? "left" : "right") + (figure.IsDirFront() ? " front" : " back");
    };
    std::vector<std::string> seen{look()};
    // The comma puts both calls into the loop, so the direction is noted after each tap. Four
    // quarter turns end where they began, which makes five entries with the first.
    for (int i = 0; i < 4; ++i) Tap(window.Get(), "Looks/Stage/TurnLeft"), seen.push_back(look());
    EXPECT_THAT(seen, testing::ElementsAre("left front", "left back", "right back", "right front", "left front"));
    Tap(window.Get(), "Looks/Stage/TurnRight");
    EXPECT_EQ(look(), "right front");
}

TEST_F(AccountCreateTest, TheNameComesAfterTheTree) {
    EXPECT_FALSE(model->IsTreeSelectOk());
    Tap(window.Get(), "Looks/Card/Next");
    EXPECT_FALSE(common->IsHaveMsgBox(Ref_MessageBox::Make_Account_Confirm_Tree));
    Tap(window.Get(), "Looks/Stage/Stars/Blue");
    EXPECT_EQ(model->StarTreeID(), 3002);
    EXPECT_TRUE(model->IsTreeSelectOk());
    // Declines first and agrees second. The page for the name has to be hidden after the first
    // answer and active after the second, so its state equals the answer.
    for (const bool agrees : {false, true}) {
        Tap(window.Get(), "Looks/Card/Next");
        ASSERT_TRUE(Answer(Ref_MessageBox::Make_Account_Confirm_Tree, agrees));
        EXPECT_EQ(window->GetNode().Find("NamePage")->IsActive(), agrees);
    }
    // A window that is opened again begins with the page for the looks.
    window->CloseWindow();
    Run(12);
    window->ShowWindow();
    Run(12);
    EXPECT_TRUE(window->GetNode().Find("Looks")->IsActive());
    EXPECT_EQ(model->StarTreeID(), CDAccountCreate::NoStarTree);
}

TEST_F(AccountCreateTest, RefusesNamesThatNobodyCanHave) {
    using enum Ref_MessageBox;
    // Goes straight to the page for the name, so no star tree has to be chosen.
    window->SubState->SetState(eVtUISubState::CreateAccount_InputName);
    Run(12);
    model->SetNickName("");
    // Blank names and names with a space get one refusal. The other covers names that are too
    // short, with one letter or one syllable, and those with an underscore, lone consonants or
    // brackets.
    const std::pair<const char*, Ref_MessageBox> cases[] = {
        {"", Make_Account_Failed_Nick_Blank},         {"별 이", Make_Account_Failed_Nick_Blank},
        {"a", Make_Account_Failed_Nick_Letter},       {"별", Make_Account_Failed_Nick_Letter},
        {"ab_c", Make_Account_Failed_Nick_Letter},    {"ㄱㄴ", Make_Account_Failed_Nick_Letter},
        {"[ff0000]", Make_Account_Failed_Nick_Letter}};
    for (const auto& [name, refusal] : cases) {
        window->InputNickName->SetValue(name);
        Run(2);
        window->OnClickCreateComplete();
        Run(12);
        VtUIMessageBox* box = common->GetMsgBox(refusal);
        ASSERT_TRUE(box) << name;
        // Closes the box before the next name, so that a leftover box can't pass for the next
        // refusal.
        TouchPlayer().Tap(box->m_Type1_Button_Ok->GetNode());
        Run(12);
        EXPECT_EQ(model->NickName(), "") << name;
    }
    EXPECT_TRUE(model->ValidNickName());
}

TEST_F(AccountCreateTest, MakesTheAccountThatWasChosen) {
    // Locals are destroyed in reverse order, so the folder outlasts the server that keeps its
    // players there.
    TempFolder folder;
    StandInServices services;
    StandInGameServer server(folder.path + "/players");
    // Both functions refer to locals of this test, so they may only be called while the server and
    // the services exist.
    VtGameServer::settings.gameServerAddress = [&] { return server.Address(); };
    VtGameServer::settings.identity = [&] {
        return VtSessionRequest::Identity{"velmora", "secret", "1000001.standin", services.deviceId, "token"};
    };
    VtNetwork::Kind = eVtNetworkKind::Nimbo;
    VtNetwork::IsCanRequestNimbo = true;
    const CDUser& me = NewPlayer();

    Tap(window.Get(), "Looks/Card/Clothes");
    const int32_t clothes = TapAnother();
    Tap(window.Get(), "Looks/Stage/Stars/Green");
    Tap(window.Get(), "Looks/Card/Next");
    ASSERT_TRUE(Answer(Ref_MessageBox::Make_Account_Confirm_Tree, true));
    window->InputNickName->SetValue("별이네");
    Run(2);
    Tap(window.Get(), "NamePage/Card/Create");
    // The question may need more frames than Tap runs, so the test waits for it and then lets it
    // settle before the answer.
    ASSERT_TRUE(Until([&] { return common->IsHaveMsgBox(Ref_MessageBox::Make_Account_Confirm_Nick); }, 0.05f));
    Run(12);
    ASSERT_TRUE(Answer(Ref_MessageBox::Make_Account_Confirm_Nick, true));
    ASSERT_TRUE(Until([] { return VtGameStatus::Get() == eVtGameStatus::Prologue_AfterCreateAccount; }, 0.05f));
    EXPECT_EQ(me.Profile->NickName(), "별이네");
    ASSERT_TRUE(VtRequest::LoginRes_Nimbo);
    // The server's reply is compared as well as the local profile, which shows that the name and
    // the looks have made the whole trip.
    const UserProfile& profile = *VtRequest::LoginRes_Nimbo->userInfo->profile;
    EXPECT_EQ(profile.nickname, "별이네");
    EXPECT_EQ(profile.characterId, model->Char_ID());
    EXPECT_EQ(profile.clothSkinId, clothes);

    // These settings are global and would otherwise carry over into the next test.
    VtNetwork::Kind = eVtNetworkKind::None;
    VtNetwork::IsCanRequestNimbo = false;
    VtGameServer::Reset();
}
