/*
 * Checks what the player sees while the game loads: tips, pictures, the avatar, the state of the
 * connection, the trip between fields and the question about a download. The fixture clears the
 * CDLoading model before each test, and the tests fill it from a made-up server reply or by a
 * change of the game status. ShowLoading only starts a routine, which moves on as Run plays
 * frames. A frame lasts 0.05 seconds, so the frame counts in the tests are times: twenty frames
 * make one second.
 */
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDChar.h"
#include "game/farm/parking/CDParkingObject.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/VtFieldObject.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/player/NewPlayer.h"
#include "game/startup/content/VtPatcher.h"
#include "game/startup/screens/VtUICustomLoadingWindowMgr.h"
#include "game/startup/screens/VtUIWindowFieldLoading.h"
#include "generated/enums/eVtSceneType.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "net/VtNetworkTypeChecker.h"
#include "standin/platform/StandInDevice.h"
#include "StartScreen.h"

using testing::ElementsAre;

namespace {

LoadingArticle MakeArticle(int id, Type_LoadingType type, const char* text, int progress = 0, bool isShow = true) {
    LoadingArticle article;
    article.id = id, article.loadingType = int(type), article.article = text, article.progress = progress;
    article.isShow = isShow;
    return article;
}
LoadingImage Image(const char* url, int seconds, bool isApp = true, bool isShow = true) {
    LoadingImage image;
    image.imageUrl = url, image.rollingTime = seconds, image.isApp = isApp, image.isShow = isShow;
    // A picture is either for the app or a resource, so one flag is derived from the other.
    image.isResource = !isApp;
    return image;
}

struct LoadingTest : StartScreen {
    void SetUp() override {
        StartScreen::SetUp();
        model = CDLoading::Get().get();
        model->ImageInfos = nullptr;
        model->ArticleInfos = nullptr;
        // An empty optional means that no tips have been given yet. That differs from an empty
        // list, which is what remains when the server hides all tips.
        model->SetTipStringStartAppDic(std::nullopt);
        model->SetTipStringVisitField(std::nullopt);
        model->SetTipStringOpening1(std::nullopt);
    }
    // Begins to load something, and returns the window once it is shown.
    template <class T = VtUIWindowLoading>
    T& ShowLoading(eVtLoadingOption option) {
        common->InitLoadingUI(eVtSceneType::None, option);
        common->Start(common->_Waiting_LoadingWindow_Show());
        Run(12);
        // A loading window may exist without being shown, so the search goes on until it finds one
        // that is.
        for (T* window : common->GetNode().GetAllBelow<T>())
            if (window->IsShowState()) return *window;
        // Throwing lets callers use the reference without a check, and GoogleTest reports the
        // exception as a failure.
        throw std::runtime_error("no loading window");
    }

    CDLoading* model = nullptr;
};

}  // namespace

TEST_F(LoadingTest, TipsFollowTheProgress) {
    GetLoadingImageRes reply;
    using enum Type_LoadingType;
    // Two start tips share the progress 30, and the later one, "A", replaces "old". The hidden tip
    // at 50 has to be left out, or it would appear from 0.3 on.
    reply.loadingArticles = {MakeArticle(5, STARTAPP, "B", 70),  MakeArticle(6, STARTAPP, "old", 30),
                             MakeArticle(7, STARTAPP, "A", 30),  MakeArticle(8, STARTAPP, "hidden", 50, false),
                             MakeArticle(9, OPENING1, "second"), MakeArticle(1, OPENING1, "first"),
                             MakeArticle(2, VISITFILED, "visit")};
    reply.bannedWordUrl = "words.txt";
    model->TakeLoadingInfo(reply);
    EXPECT_EQ(model->NGWordURL(), "words.txt");
    // The opening tips are sorted by id, so 1 comes before 9 although the reply has them the other
    // way round.
    EXPECT_THAT(*model->TipStringOpening1(), ElementsAre("first", "second"));

    // A tip holds until its own progress is reached. With A at 30 and B at 70, 0.29 looks for the
    // first key above 29 and finds A, while 0.3 is past A and finds B. From 0.7 on there is no
    // higher key, so the last tip stays.
    for (const auto& [progress, tip] :
         std::map<float, const char*>{{0, "A"}, {0.29f, "A"}, {0.3f, "B"}, {0.7f, "B"}, {1, "B"}}) {
        model->SetTipStringByPriority(progress);
        EXPECT_EQ(model->TipDesc(), tip) << progress;
    }
    // There is only one tip for visits, so even a random choice has a fixed result.
    model->SetTipStringByRandom();
    EXPECT_EQ(model->TipDesc(), "visit");

    // If the server hides all tips, the game shows no tips, not even those from the tables.
    reply.loadingArticles = {MakeArticle(1, STARTAPP, "A", 30, false)};
    model->TakeLoadingInfo(reply);
    EXPECT_TRUE(model->TipStringStartAppDic()->empty() && model->TipStringVisitField()->empty());
}

TEST_F(LoadingTest, TipsComeFromTheTablesOnceThereAreAny) {
    VtGameStatus::Set(eVtGameStatus::VersionCheck);
    EXPECT_FALSE(model->TipStringVisitField());
    // The change of status is what fills the tips: at VersionCheck there were none.
    VtGameStatus::Set(eVtGameStatus::InitGame);
    ASSERT_TRUE(model->TipStringVisitField());
    EXPECT_FALSE(model->TipStringVisitField()->empty());
    model->SetTipStringByPriority(0.5f);
    // 0.5 is looked up as 50, and the tip belongs to the first key above that.
    EXPECT_EQ(model->TipDesc(), model->TipStringStartAppDic()->upper_bound(50)->second);
}

TEST_F(LoadingTest, PicturesTakeTurnsWhileTheWindowIsThere) {
    VtUIWindowLoading& window = ShowLoading(eVtLoadingOption::MainLoadingWindow);
    common->SetMainLoadingProgressValue(0.5f, true);
    EXPECT_FLOAT_EQ(model->CurPercent(), 40);  // the main loading is half done, and makes up 80 % of the bar
    EXPECT_EQ(model->MaxPercent(), 100);
    const auto shown = [&] { return window.ImageLoader->ProfileImageURL(); };
    common->SettingLoadingImage();
    EXPECT_EQ(shown(), "");  // the server has sent no picture

    GetLoadingImageRes reply;
    // Only the first two may take turns: the third isn't for the app and the fourth is hidden. The
    // test compares addresses, so no picture has to arrive.
    reply.loadingImages = {Image("http://127.0.0.1:1/one.png", 0), Image("http://127.0.0.1:1/two.png", 0),
                           Image("visit.png", 0, false), Image("hidden.png", 0, true, false)};
    model->TakeLoadingInfo(reply);
    common->SettingLoadingImage();
    // Half a second puts the check in the middle of a turn. The next checks come at about 1.5 and
    // 2.5 seconds, again in the middle, so a frame more or less doesn't matter.
    Run(10);
    const std::string first = shown();
    common->SettingLoadingImage();  // changes nothing, because the pictures already take turns
    Run(20);                        // each picture stays for one second at least
    // Either picture may come first, so the test compares the sorted set of both.
    EXPECT_THAT((std::set{first, shown()}), ElementsAre("http://127.0.0.1:1/one.png", "http://127.0.0.1:1/two.png"));
    Run(20);
    EXPECT_EQ(shown(), first);

    window.CloseWindow();
    Run(50);
    EXPECT_EQ(shown(), "");

    // When the window opens again, it shows a picture at once, and later the next one.
    ShowLoading(eVtLoadingOption::MainLoadingWindow);
    const std::string next = shown();
    // Slightly more than one second, the shortest time that a picture stays.
    Run(21);
    EXPECT_NE(next, "");
    EXPECT_NE(shown(), next);
}

TEST_F(LoadingTest, TheAvatarWalksOnceThereIsOne) {
    const auto show = [this]() -> VtObjectHandler& {
        return *ShowLoading(eVtLoadingOption::MainLoadingWindow).GetNode().GetBelow<VtObjectHandler>();
    };
    EXPECT_FALSE(show().mCharObject);
    // Closes the window, so that the next show() opens it afresh, now with a player.
    common->MainLoadingWindowPrefab.GetWindow(common->MyCamera())->CloseWindow();
    Run(50);
    CDUser& me = NewPlayer();
    me.Char->SetChar_ID(100);
    me.IsInit = true;
    ASSERT_TRUE(show().mCharObject);
    EXPECT_EQ(show().SkelAnimControl()->CurrentAniStateName(), "walk01");
}

TEST_F(LoadingTest, ShowsTheConnectionAlsoAfterThePrologue) {
    StandInDevice device;
    ShowLoading(eVtLoadingOption::MainLoadingWindow).CloseWindow();
    Run(50);
    VtNetworkTypeChecker::Get()->Stop();  // as the prologue does at its end
    // The connection is lost while the checker is stopped, so "lost" shows that the second opening
    // has looked at it again.
    device.reachability = Reachability::None;
    ShowLoading(eVtLoadingOption::MainLoadingWindow);
    EXPECT_EQ(model->NetworkConnectionType(), "lost");
}

TEST_F(LoadingTest, TheTripToTheVillaTakesItsTimeAndLeavesOtherLoadingsAlone) {
    NewPlayer().Char->SetChar_ID(100);
    CDParkingObject::Get()->ParkingObjectContext = std::make_shared<CDFieldObject>();
    CDParkingObject::Get()->ParkingObjectContext->SetItem_ID(4301);
    // The trip borrows this value: it is 0 at first, then the length of the animation and the
    // fade, and has to return to the usual value at the end.
    const float usual = common->LoadingMinSeconds;
    common->Init();
    // The groups have to be set before InitLoadingUI, because they decide whether the window for a
    // trip is used.
    model->SetVisitFieldGroups(Ref_FieldGroup::Home, Ref_FieldGroup::Villa);
    common->InitLoadingUI(eVtSceneType::None, eVtLoadingOption::FieldLoadingWindow);
    EXPECT_EQ(common->LoadingMinSeconds, 0);
    auto* window = common->GetNode().GetBelow<VtUIWindowFieldLoading>(true);
    ASSERT_TRUE(window);
    // The loading window stays until its animation has ended. The test lets it play a star tree's animation.
    Node& roadside = Node::CreateInactive("Tree");
    auto& tree = roadside.Add<VtObjectHandler>();
    tree.DisplayType = VtObjectHandler::eDisplay::FieldObject;
    tree.DisplayFieldObjectID = 3000;
    roadside.SetActive(true);
    ASSERT_TRUE(tree.mFieldObject);
    window->loadingAnimationDepthTrigger = {tree.mFieldObject};
    window->loadingAnimation = Ref_AnimationLists::stand01;

    common->Start(common->_Waiting_LoadingWindow_Show());
    Run(12);
    ASSERT_TRUE(window->IsShowState());
    EXPECT_FLOAT_EQ(common->LoadingMinSeconds,
                    tree.SkelAnimControl()->GetDuration("stand01") + window->fadeOutDuration);
    VtObjectHandler& car = *window->carObjectHandler;
    ASSERT_TRUE(car.mFieldObject);
    ASSERT_TRUE(window->myCharObjectHandler->DoAttachTargetCtrl());
    const VtFieldActionCtrl& seat = *window->myCharObjectHandler->DoAttachTargetCtrl();
    // The avatar has to sit in the car itself, so its seat must belong to the car's field object.
    EXPECT_EQ(seat.ParentOwner(), car.mFieldObject.Get());
    EXPECT_EQ(window->myCharObjectHandler->StartAniState, "sitchairstand01");
    EXPECT_EQ(seat.animStateName, "sitchairstart01");

    common->Start(common->_Waiting_LoadingWindow_Hide());
    // Stops at the first frame without the loading group, because the next checks are about the
    // short time before the window closes. The limit of 40 frames ends the loop even if the group
    // stays.
    for (int frame = 0; frame < 40 && window->loadingGroup->IsActive(); ++frame) Run(1);
    EXPECT_TRUE(window->IsShowState());
    EXPECT_TRUE(window->GetNode().GetAllBelow<UIWidget>().empty());  // nothing covers the field while it fades in
    Run(40);
    EXPECT_FALSE(window->IsShowState());
    EXPECT_EQ(common->LoadingMinSeconds, usual);
    EXPECT_EQ(model->VisitToFieldGroupType(), Ref_FieldGroup::Max);
    EXPECT_FALSE(car.mFieldObject);

    // A trip from the home to the square doesn't show the window.
    model->SetVisitFieldGroups(Ref_FieldGroup::Home, Ref_FieldGroup::Square);
    // ShowLoading throws if no loading window is shown, so another one has to take the place of
    // the trip's window.
    ShowLoading(eVtLoadingOption::FieldLoadingWindow);
    EXPECT_FALSE(window->IsShowState());
    CDParkingObject::Get()->ParkingObjectContext = nullptr;
}

// The question about the download is still open from an earlier login. The patcher waits until the player closes this
// question, and then asks again.
TEST_F(LoadingTest, TheDownloadWaitsForThePlayersOwnAnswer) {
    VtString::MsgBox(Ref_FreeBundleString::Game_Update, {}, "1.00 MB");
    const Ref<VtPatcher> patcher = VtPatcher::Get();
    const RoutineHandle question = patcher->Start(patcher->ShowDownloadPatchSize());
    // The first tap only closes the older question, so the routine has to be still running in the
    // second round. The second tap answers the patcher's own question, and only then may the
    // routine end.
    for (int box = 0; box < 2; ++box) {
        Run(12);
        EXPECT_TRUE(question.IsRunning());
        ASSERT_TRUE(common->IsHaveMsgBox(Ref_FreeBundleString::Game_Update));
        TouchPlayer().Tap(common->GetMsgBox(Ref_FreeBundleString::Game_Update)->m_Type1_Button_Ok->GetNode());
        Run(12);
    }
    EXPECT_FALSE(question.IsRunning());
    patcher->Finish();
}
