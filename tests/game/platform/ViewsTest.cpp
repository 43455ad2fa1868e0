/*
 * Checks the places where the platform code meets the world outside the game: permissions, the
 * platform's own screens, logs, friends' profiles, links, mails and support. Each test prepares
 * the scripted device, services or server, calls the manager or a helper, and reads back the
 * recorded calls or the text from Told. Tests that need a platform session call Login, which also
 * forgets the calls recorded up to then.
 */
#include "data/GameTables.h"
#include "game/GameWindows.h"
#include "game/platform/PlatformTest.h"
#include "game/platform/VtDeepLinkUrl.h"
#include "game/platform/VtHelpDeskManager.h"
#include "game/platform/VtMailSender.h"
#include "game/player/NewPlayer.h"
#include "game/shop/VtUIWindowShop.h"
#include "game/social/friends/CDFriend.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_ShopTapType.h"
#include "generated/enums/Type_VelmoralinkType.h"
#include "generated/net/player.h"
#include "generated/net/profile.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The using declarations make Open and Reset public here, so that a test can fill the tables with
// its own rows and drop them at its end.
struct Tables : GameTables {
    using GameTables::Open;
    using GameTables::Reset;
};

struct ViewsTest : PlatformTest {
    // The names keep the order of the requests, so a comparison with this list checks the order
    // too.
    std::vector<std::string> AskedPermissions() {
        std::vector<std::string> names;
        for (const StandIn::Call& call : device.GetCalls("RequestPermission"))
            names.push_back(call.arguments[0].ToText());
        return names;
    }
};

TEST_F(ViewsTest, NeededPermissionsAreAskedForAtTheStart) {
    const std::string read = "android.permission.READ_EXTERNAL_STORAGE",
                      write = "android.permission.WRITE_EXTERNAL_STORAGE",
                      images = "android.permission.READ_MEDIA_IMAGES";
    struct Case {
        int32_t sdkLevel;
        std::set<std::string> granted;
        std::vector<std::string> asked;
    };
    // Below Android 6 (level 23) permissions are granted at installation, so level 22 asks for
    // nothing. From level 33 a single permission for images takes the place of the two for
    // storage. What is already granted isn't asked for again.
    for (const Case& c : {Case{22, {}, {}}, Case{32, {}, {read, write}}, Case{32, {read}, {write}},
                          Case{33, {}, {images}}, Case{33, {images}, {}}}) {
        SCOPED_TRACE(testing::Message() << c.sdkLevel << ", " << c.granted.size() << " granted");
        // Each case needs a manager in its first state, since IsAndroidPermissionOk would
        // otherwise still be true from the case before. The device is a member and outlives this,
        // so its calls are forgotten separately.
        TearDown();
        SetUp();
        device.ForgetCalls();
        device.sdkLevel = c.sdkLevel;
        device.permissions = c.granted;
        manager->Start(manager->_CheckAndroidPermission());
        Wait(1);
        EXPECT_EQ(AskedPermissions(), c.asked);
        EXPECT_TRUE(manager->IsAndroidPermissionOk);
    }
    // The level is still 33 from the last case, so the permission for images is asked for and
    // refused. At the start of the game a refusal brings a message and then ends the game.
    device.permissions.clear();
    device.Answer("RequestPermission", {.code = PzResultCode::Failure});
    manager->Start(manager->_CheckAndroidPermission());
    Wait(1);
    EXPECT_FALSE(manager->IsAndroidPermissionOk);
    EXPECT_EQ(Told(), "box7002 ");
    EXPECT_TRUE(Engine::IsQuitting());
}

TEST_F(ViewsTest, APhotoNeedsAPermission) {
    const auto check = [this](Ref_MessageBox message) {
        manager->CheckPermission("photos", [this] { Tell("photo"); }, message);
        Wait(0.5);
        return Told();
    };
    EXPECT_EQ(check(Ref_MessageBox::Device_Picture_Auth_Failed), "photo ");
    device.permissions.clear();
    device.Answer("RequestPermission", {.code = PzResultCode::Failure});
    EXPECT_EQ(check(Ref_MessageBox::Device_Picture_Auth_Failed), "box7190 ");
    // Max stands for no message: the refusal stays silent, and the action isn't run. Unlike at the
    // start, a refusal here doesn't end the game.
    EXPECT_EQ(check(Ref_MessageBox::Max), "");
    EXPECT_FALSE(Engine::IsQuitting());
}

TEST_F(ViewsTest, ThePlatformsScreensNeedItsSession) {
    manager->ShowNoticeView();
    manager->ShowCouponPopup();
    manager->ShowWebPage("");
    manager->ShowTermsWebPage();
    Wait(1);
    // Without a session none of the four calls reaches the services.
    EXPECT_THAT(services.GetCalls(), IsEmpty());
    services.appOptions["TermsServiceUrl"] = "https://terms.example/";
    Login();
    services.Answer("ShowNoticeView", {.after = 1});
    manager->ShowTermsWebPage();
    manager->ShowNoticeView();
    manager->ShowCouponPopup();
    Wait(1);
    EXPECT_FALSE(manager->IsPauseToReConnectCheck) << "the notices pause the game themselves";
    Wait(1);
    // Once the notices are closed the check must be on again, or later pauses would never lead to
    // a reconnect.
    EXPECT_TRUE(manager->IsPauseToReConnectCheck);
    EXPECT_EQ(Told(), "box7173 ");
    // A player who closes the coupon screen has made no mistake, so no message follows.
    services.Answer("ShowCouponPopup", {.code = PzResultCode::UserCanceled});
    manager->ShowCouponPopup();
    Wait(1);
    EXPECT_EQ(Told(), "");
    ASSERT_EQ(services.GetCalls("ShowInAppWebView").size(), 1);
    EXPECT_EQ(services.GetCalls("ShowInAppWebView")[0].arguments[0].ToText(), "https://terms.example/");
}

TEST_F(ViewsTest, LogsNameCategoriesAndActions) {
    manager->Write_SummaryLog(eSummaryLog::NPC_INVITE);
    // Before the login the entry is dropped rather than kept for later, as the single call counted
    // below shows.
    EXPECT_THAT(services.GetCalls(), IsEmpty());
    Login();
    manager->Write_SummaryLog(eSummaryLog::timeline_write, "label");
    manager->Write_ActionLog(eActionLog::opening, "", "", "custom");
    manager->Write_ActionLog(eActionLog::petLevelUp, "3", "7", "1001");
    const auto counted = services.GetCalls("AccumulateValue");
    ASSERT_EQ(counted.size(), 1);
    // The name of the enum value is split at the underscore: timeline_write gives the category
    // "timeline" and the action "write".
    EXPECT_EQ(counted[0].arguments[0].ToText() + "/" + counted[0].arguments[1].ToText(), "timeline/write");
    const auto logs = services.GetCalls("WriteActionLog");
    ASSERT_EQ(logs.size(), 2);
    EXPECT_EQ(logs[0].arguments[0]["action"].ToText(), "skip");
    // The two texts are joined for the comparison: the action "1001" and the value "7" give
    // "10017".
    EXPECT_EQ(logs[1].arguments[0]["action"].ToText() + logs[1].arguments[0]["valueStr"].ToText(), "10017");
}

TEST_F(ViewsTest, FriendsWithoutAProfileAreNotOffered) {
    Login();
    manager->notFollowOrrinFriendPlayerIdList = {"a", "b", "c"};
    server->Spoil<GetBriefUserProfilesReq>({.body = Reply(R"({"briefProfiles":[{"playerId":"c"},{"playerId":"a"}]})")});
    const RoutineHandle request = manager->Start(manager->_GetBrifeUserProfile());
    EXPECT_TRUE(Until([&] { return !request.IsRunning(); }));
    // The list keeps its own order, not that of the reply, which names c before a. Only b, who has
    // no profile, is removed.
    EXPECT_THAT(manager->notFollowOrrinFriendPlayerIdList, ElementsAre("a", "c"));
}

TEST_F(ViewsTest, LinksLeadIntoTheGame) {
    // The three rows differ in their type, which decides whether a link may lead there: fields 10
    // and 20 are accepted and 30 is refused. Field 99 is not in the table at all.
    Tables::Open("INSERT INTO FieldList (FieldId, FieldType) VALUES (10, 0), (20, 1), (30, 2);");
    const GameWindows windows;
    CDFriend::Get()->UpdateByEditFriend("ab.12", eEditState::AddBlock);  // blocked players can't be visited
    struct Case {
        const char* link;
        bool isDone;
        const char* told;
    };
    // A command can be given by name or by number, so SHOPOPEN and 1 do the same. Only the first
    // dot separates it from its value, as the id ab.12 has a dot of its own. Names in small
    // letters, a missing value and a foreign scheme are refused, while the unknown number 77 is
    // accepted without any effect.
    for (const Case& c :
         {Case{"velmoralink://SHOPOPEN.103", true, "shop103 "}, Case{"velmoralink://1.103", true, "shop103 "},
          Case{"nimbolink://VISITFRIEND.ab.12", true, "box7107 "}, Case{"nimbolink://MOVEFIELD.10", true, ""},
          Case{"nimbolink://MOVEFIELD.20", true, ""}, Case{"nimbolink://MOVEFIELD.30", false, ""},
          Case{"nimbolink://MOVEFIELD.99", false, ""}, Case{"velmoralink://SHOPOPEN", false, ""},
          Case{"velmoralink://shopopen.103", false, ""}, Case{"velmoralink://UIOPEN.x", false, ""},
          Case{"velmoralink://77.1", true, ""}, Case{"http://SHOPOPEN.103", false, ""}, Case{"", false, ""}}) {
        SCOPED_TRACE(c.link);
        // The tab is cleared for each case, or a shop opened by an earlier link would be reported
        // again.
        VtUIMode::WindowShop()->OpenTabType = {};
        EXPECT_EQ(VtDeepLinkUrl::VelmoraDeppLinkUrl(c.link), c.isDone);
        if (VtUIWindowShop& shop = *VtUIMode::WindowShop(); shop.OpenTabType != Type_ShopTapType{}) {  // shop opened
            shop.SaveCurrentTabType();
            Tell("shop", int(shop.OpenTabType));
        }
        Settle();
        EXPECT_EQ(Told(), c.told);
    }
    Tables::Reset();
}

TEST_F(ViewsTest, MailsAndSupportKnowThePlayer) {
    EXPECT_EQ(VtMailSender::GetEscapeURL(Text()), "");
    // A space becomes %20 and not a plus sign, and a real plus becomes %2B. The Korean letter is
    // written as its three UTF-8 bytes. The address itself is left as it is.
    EXPECT_EQ(VtMailSender::GetMailToFormat("help@velmora.example", "a b+c", "별&\n"),
              "mailto:help@velmora.example?subject=a%20b%2Bc&body=%EB%B3%84%26%0A");

    // The nickname and the user id must be set before the guide is shown, because they are sent
    // along with it as metadata.
    NewPlayer().Profile->SetNickName("Mira");
    Files::Write(Files::Folders().application + "/services.json", R"({"supportAndroid":{"apiKey":"k","domain":"d"}})");
    VtNetwork::m_userID = "1000001.standin";
    VtHelpDeskManager::Get()->ShowItemRateGuide();
    const auto installed = services.GetCalls("InstallSupport"), shown = services.GetCalls("ShowSingleFAQ");
    ASSERT_EQ(installed.size() + shown.size(), 2);
    EXPECT_EQ(shown[0].arguments[0].ToText(), "508");
    EXPECT_EQ(shown[0].arguments[1]["hd-custom-metadata"]["Nick"].ToText(), "Mira");
    EXPECT_EQ(shown[0].arguments[1]["hd-custom-metadata"]["User ID"].ToText(), "1000001.standin");
}

}  // namespace
