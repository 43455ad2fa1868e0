/*
 * Tests the settings window together with what lies behind it: the stored options, the sound, the
 * platform and the server. A script taps a switch or button, and the test then compares the
 * option, the toggle on the screen and the calls that reached the platform. Several settings need
 * another side to agree, so the tests plant refusals, late answers or none at all and expect the
 * switch to go back. The gift choice is different, as it goes to the server when the player closes
 * the window or logs out.
 */
#include "core/files/VtGlobalLocalDBMgr.h"
#include "engine/device/Preferences.h"
#include "game/GameTest.h"
#include "game/options/VtSettings.h"
#include "game/options/VtUIWindowGameOption.h"
#include "game/platform/social/VtOrrinFriendInfo.h"
#include "game/sound/CDMusicBox.h"
#include "game/sound/Heard.h"
#include "game/startup/content/PatchFiles.h"
#include "game/startup/content/VtLoadAsset.h"
#include "ui/widgets/VtUISwipeToggle.h"
#include "ui/window/VtUIMode.h"

using testing::ElementsAre;
using testing::IsEmpty;

class OptionsTest : public GameTest {
protected:
    // Both helpers look their object up at each use. A reference kept from before a restart could
    // point to a window that is gone.
    static CDGameOption& Options() { return VtGlobalLocalDBMgr::Get()->GameOption(); }
    static VtUIWindowGameOption& Window() { return *VtUIMode::WindowGameOption(); }
};

TEST_F(OptionsTest, EverySwitchSurvivesARestart) {
    using W = VtUIWindowGameOption;
    // Each row names the switch in the script, a way to read its option, and the member that holds
    // its toggle. The member pointer is applied to the current window, so the same rows also serve
    // after the restart.
    const struct {
        std::string name;
        std::function<bool()> option;
        Ref<VtUISwipeToggle> W::* toggle;
    } switches[] = {
        {"Music", [] { return Options().Sound_BGM_ON(); }, &W::Toggle_Sound_BGM},
        {"Effects", [] { return Options().Sound_FX_ON(); }, &W::Toggle_Sound_FX},
        {"Always", [] { return Options().Push_Alarm_ON(); }, &W::Toggle_Push},
        {"Night", [] { return Options().Push_Night_ON(); }, &W::Toggle_Push_Night},
        {"Smooth", [] { return Options().High_Spec_ON(); }, &W::Toggle_Spec_High},
        {"Names", [] { return Options().Title_Show(); }, &W::Toggle_ShowTitle},
        {"Balloons", [] { return Options().Field_Icon_ON(); }, &W::Toggle_Field_Icon},
        {"Photos", [] { return Options().DownloadProfileImg_ON(); }, &W::Toggle_DownloadProfileImg},
        {"Messages", [] { return Options().AllowedMessage(); }, &W::Toggle_Allowe_Orrin_Message},
    };
    Play("open Setting_main");
    std::map<std::string, bool> wanted;
    for (const auto& one : switches) {
        // The goal is the opposite of the value found, so the test doesn't depend on the defaults.
        // The values are kept for the comparison after the restart.
        wanted[one.name] = !one.option();
        Play("tap Setting_main/" + one.name + "/Switch\n wait 3");
        EXPECT_EQ(one.option(), wanted[one.name]) << one.name;
    }
    // Music and effects have both been switched by now, and silence shows that they are off.
    EXPECT_THAT(Heard(), IsEmpty());
    // The switch Smooth chooses between 30 and 15 frames per second, and the engine must follow at
    // once as well as after the restart.
    const int frameRate = wanted["Smooth"] ? 30 : 15;
    EXPECT_EQ(Engine::GetTargetFrameRate(), frameRate);

    Play("restart\n open Setting_main");
    for (const auto& one : switches) {
        EXPECT_EQ(one.option(), wanted[one.name]) << one.name;
        EXPECT_EQ((Window().*one.toggle)->GetValue(), wanted[one.name]) << one.name;
    }
    EXPECT_THAT(Heard(), IsEmpty());
    EXPECT_EQ(Engine::GetTargetFrameRate(), frameRate);
}

TEST_F(OptionsTest, MusicComesBackAlsoDuringItsFadeOut) {
    Play("wait 2\n open Setting_main");
    Window().Toggle_Sound_BGM->SetValue(false);
    game.Wait(0.3);
    // The music counts as off after 0.3 seconds, before its fade-out has ended. Switching it on
    // again must bring it back and not let the old fade silence it.
    EXPECT_TRUE(CDMusicBox::Get()->IsBGMOff());
    Window().Toggle_Sound_BGM->SetValue(true);
    game.Wait(3);
    EXPECT_THAT(Heard(), ElementsAre("home"));
}

TEST_F(OptionsTest, APushSwitchGoesBackUnlessThePlatformConfirms) {
    Play("open Setting_main");
    for (const StandInAnswer& answer : {StandInAnswer{.code = PzResultCode::NetworkFailure}, {.never = true}}) {
        // Answers and calls of the previous round are dropped, so that the count of one belongs to
        // this tap.
        Platform().ForgetAnswers();
        Platform().ForgetCalls();
        Platform().Answer("EnablePush", answer);
        // The platform fails in the first round and never answers in the second. Both times the
        // alarm ends up on again, in the option as well as on the toggle.
        Play("hurry tap Setting_main/Always/Switch\n until Toast 알림을 켰어요.\n wait 3");  // the toast says "on"
        EXPECT_EQ(Platform().GetCalls("EnablePush").size(), 1u);
        EXPECT_TRUE(Options().Push_Alarm_ON());
        EXPECT_TRUE(Window().Toggle_Push->GetValue());
    }

    Platform().ForgetAnswers();
    // A confirmation that takes 20 seconds still counts, so the game must not give up before that.
    Platform().Answer("EnablePush", {.after = 20});
    Play("tap Setting_main/Always/Switch\n wait 21");
    EXPECT_FALSE(Options().Push_Alarm_ON());
    EXPECT_FALSE(Window().Toggle_Push->GetValue());
}

TEST_F(OptionsTest, TheMessageSwitchGoesBackWhenThePlayerLeavesTheMessengersView) {
    Play("open Setting_main");
    for (const bool isAllowed : {false, true}) {
        // Option and toggle are set together, so that each round starts from a consistent state.
        // The calls are forgotten afterwards, and the two that are counted come from the two taps.
        Options().SetAllowedMessage(isAllowed);
        Window().Toggle_Allowe_Orrin_Message->Set(isAllowed, true);
        Platform().ForgetCalls();
        Platform().Answer("ShowAllowMessageSettingView", {.code = PzResultCode::UserCanceled});
        Play("tap Setting_main/Messages/Switch\n wait 2\n tap Setting_main/Messages/Switch\n wait 2");
        EXPECT_EQ(Platform().GetCalls("ShowAllowMessageSettingView").size(), 2u) << "each tap leads there";
        EXPECT_EQ(Window().Toggle_Allowe_Orrin_Message->GetValue(), isAllowed);
    }
}

TEST_F(OptionsTest, TheGiftChoiceIsSentOnClosingAndOnlyWhenItChanged) {
    // Each choice differs from the one before, so there is something to send each time. The server
    // must still have the old value before the window is closed. The last round leaves Everyone,
    // which the refused choice below falls back to.
    for (const auto& [choice, sent] : {std::pair{"Nobody", -1}, {"Friends", 1}, {"Everyone", 0}}) {
        Play("open Setting_main\n tap Setting_main/" + std::string(choice));
        EXPECT_NE(Player().info->profile->presentAllowType, sent);
        Play("tap Setting_main/Close");
        EXPECT_EQ(Player().info->profile->presentAllowType, sent);
    }
    Play(
        "open Setting_main\n tap Setting_main/Nobody\n fail CANNOT_SWAP_FIELD\n tap Setting_main/Close\n"
        "tap QvGameServer_Error/One");
    EXPECT_EQ(Options().Allow_Gift(), ALLOW_GIFT::Allow_All) << "refused";
    // The server's value is changed behind the game's back. Closing the window without a choice
    // must send nothing, or the game's old value would overwrite the 1. After the restart the game
    // has read it as Allow_Friend.
    Player().info->profile->presentAllowType = 1;
    Play("open Setting_main\n tap Setting_main/Close\n restart");
    EXPECT_EQ(Options().Allow_Gift(), ALLOW_GIFT::Allow_Friend);
}

TEST_F(OptionsTest, TheGiftChoiceIsSentEvenIfThePlayerLogsOutInTheWindow) {
    Play("open Setting_main\n tap Setting_main/Nobody\n tap Setting_main/LogOut\n tap Option_Logout_Ask/Ok");
    EXPECT_EQ(Player().info->profile->presentAllowType, -1);
}

TEST_F(OptionsTest, AGuestWhoJoinsTheMessengerSeesItsButtonsAndFriendsAtOnce) {
    LogIn(Account::Known);
    const auto profile = std::make_shared<PzIdpProfile>();
    profile->idpCode = PzIdpCodeString::Guest;
    // The player is turned into a guest before Start(), so the game logs in as one. The playerId
    // stays the same.
    Platform().player = std::make_shared<PzPlayer>(PzPlayer{Platform().playerId, profile});
    Start();
    Device::Get().platform = DevicePlatform::IPhone;  // on other platforms, the window has no button for guests
    Play(
        "open Setting_main\n expect !Setting_main/LogOut\n tap Setting_main/Link\n"
        "until Guestuser_Orrin_Connect_Success\n tap Guestuser_Orrin_Connect_Success/One\n"
        "expect !Setting_main/Link\n expect Setting_main/LogOut");
    EXPECT_TRUE(VtOrrinFriendInfo::Get().IsResponseDone()) << "the lists of friends wait for it";
    EXPECT_FALSE(VtOrrinFriendInfo::Get().RegisterOrrinFriends.empty());
}

TEST_F(OptionsTest, OtherTexturesNeedConsentAndANewLogin) {
    Play("open Setting_main");
    const bool wasHigh = Options().Set_High_Texture();
    // The script ends in the middle of a name, and the question completes it. The question is
    // named after the wanted state, so from high textures it is the one ending in False.
    const std::string tap = "tap Setting_main/Sharp/Switch\n hurry tap Option_IsHighTexture_",
                      question = wasHigh ? "False" : "True";
    Play(tap + question + "/Cancel\n wait 1");
    EXPECT_EQ(Window().Toggle_HighTexture->GetValue(), wasHigh);

    Play(tap + question + "/Ok");
    // Consent takes effect in two steps: the stored patch version is emptied at once, and the
    // quality changes with the next start.
    EXPECT_EQ(PatchFiles::LoadLocalPatchVersion(), "");  // therefore the next start downloads the new textures
    game.RunToFirstInput();
    EXPECT_NE(PatchFiles::LoadLocalPatchVersion(), "");
    Play("open Setting_main");
    EXPECT_NE(Window().Toggle_HighTexture->GetValue(), wasHigh);
    EXPECT_EQ(VtLoadAsset::Quality, wasHigh ? eBundleQuality::Low : eBundleQuality::High);
}

TEST_F(OptionsTest, TheButtonsReachThePlatform) {
    Play("open Setting_main");
    // Games stands here twice because the same button logs in and then out, so the order of these
    // rows matters.
    for (const auto& [button, call] : {std::pair{"News", "ShowNoticeView"},
                                       {"Support", "ShowFAQs"},
                                       {"Games", "LoginGames"},
                                       {"Games", "LogoutGames"}}) {
        Platform().ForgetCalls();
        Play("tap Setting_main/" + std::string(button) + "\n wait 2");
        EXPECT_EQ(Platform().GetCalls(call).size(), 1u) << call;
    }
    // The message about the logout is still open and has to be closed before the next button can
    // be tapped.
    Play(R"(tap Option_Google_Logout_Success/One
            tap Setting_main/Leave
            tap Option_Deactivate_Ask/Ok)");
    // Leaving is complete when the server no longer has data for the player.
    Until([&] { return !Player().info; });
}

TEST_F(OptionsTest, DeveloperSettingsAreCachedAndCompleted) {
    EXPECT_EQ(VtSettings::editorLog_ForceDrawMask.Get(), 24u);
    Preferences::SetInt("VtSettings.editorLog_ForceDrawMask", 1);
    // The first Get() has cached its value, so writing to the preferences directly changes
    // nothing.
    EXPECT_EQ(VtSettings::editorLog_ForceDrawMask.Get(), 24u);
    VtSettings::SetEditAssetBundleCDNAddr("http://127.0.0.1:9");
    // The slash at the end is added by the setter or the getter, so paths can be appended to the
    // address.
    EXPECT_EQ(VtSettings::EditAssetBundleCDNAddr(), "http://127.0.0.1:9/");
    // Removes the stored settings, which would otherwise remain for whatever runs next.
    Preferences::DeleteAll();
}

TEST_F(OptionsTest, ARefusedGiftChoiceGoesBackOnTheScreen) {
    // The choice is sent as soon as LogOut is tapped, before the player answers the question. The
    // refusal therefore appears first, and after Cancel the window is still open and must show
    // Everyone again.
    Play(R"(open Setting_main
            tap Setting_main/Friends
            fail NIMBO_INVALIDPARAMETER
            tap Setting_main/LogOut
            tap QvGameServer_Error/One
            tap Option_Logout_Ask/Cancel
            expect Setting_main/Everyone/On
            expect !Setting_main/Friends/On)");
}
