/*
 * Shows the stored options as switches and applies the player's changes. init copies the options
 * to the switches. A switch's handler compares its value with the stored option, stores the new
 * one and updates what depends on it, such as sounds, icons or characters. On a live server, the
 * push options wait for the platform's answer, and the gift choice is sent only when the window
 * hides or before a logout or a change of textures. SubmitGameOption writes the options to their
 * file.
 */
#include "game/options/VtUIWindowGameOption.h"

#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/settings/VtServerConstants.h"
#include "core/state/VtGameStatus.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/device/Device.h"
#include "engine/device/FileWriting.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/objects/ObjectManager.h"
#include "game/hud/VtUIWindowRoomTop.h"
#include "game/mail/VtLocalNotificationMgr.h"
#include "game/options/VtRequestGameOption.h"
#include "game/platform/VtHelpDeskManager.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDSetting.h"
#include "game/player/Me.h"
#include "game/server/IsLive.h"
#include "game/social/guestbook/VtFriendAvatarManager.h"
#include "game/sound/CDMusicBox.h"
#include "game/sound/VtBGMPlay.h"
#include "game/sound/VtSoundMgr.h"
#include "game/startup/content/PatchFiles.h"
#include "game/startup/content/VtPatcher.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/startup/VtRequestAccount.h"
#include "game/startup/VtUIRootSplash.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "net/PacketWait.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUISwipeToggle.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowGameOption, VtUIWindow, FIELD(Toggle_Sound_FX), FIELD(Toggle_Sound_BGM), FIELD(Toggle_Push),
         FIELD(Toggle_Push_Night), FIELD(Toggle_ShowTitle), FIELD(Toggle_Spec_High), FIELD(Toggle_HighTexture),
         FIELD(Toggle_DownloadProfileImg), FIELD(Toggle_Field_Icon), FIELD(Toggle_Allowe_Orrin_Message),
         FIELD(Text_UserID), FIELD(Text_CurrentVersion), FIELD(Text_LatestVersion), FIELD(Group_Btn_Align),
         FIELD(Text_Orrin), FIELD(Text_Google), FIELD(SubState), FIELD(Text_LogOut_Leave), FIELD(Toggle_AllowGift),
         FIELD(Group_Setting_Frame), FIELD(Group_Gift_Option))
HANDLERS(VtUIWindowGameOption, HANDLER(SetSoundFX), HANDLER(SetSoundBGM), HANDLER(SetPushAlarm),
         HANDLER(SetNightPushAlarm), HANDLER(SetShowTitle), HANDLER(SetHighSpecMode), HANDLER(SetHighTexture),
         HANDLER(SetDownloadProfileImg), HANDLER(SetFieldIcon), HANDLER(SetAllowedMessage), HANDLER(SetAllowGift),
         HANDLER(SubmitGameOption), HANDLER(OnClickNotice), HANDLER(OnClickCoupon), HANDLER(OnClickCS),
         HANDLER(OnClickOrrinPlus), HANDLER(OnClickOrrinLogIn), HANDLER(OnClickGoogleLogin), HANDLER(OnClickLogOut),
         HANDLER(OnClickSignOut), HANDLER(OnClickBlockFriends))

namespace {

using Message = Ref_MessageBox;

// Gives the options in memory, so a setter takes effect for all readers at once, without a save.
// The manager must exist. Code that may run late, such as the answer in SwitchPush, checks this
// first.
CDGameOption& Options() { return VtGlobalLocalDBMgr::Get()->GameOption(); }
bool IsPlatform(DevicePlatform platform) { return Device::Get().platform == platform; }

void Notify(bool isOn, Message on, Message off) { VtString::Notice(VtString::Get(isOn ? on : off)); }

// Any other kind of account gives an empty text.
std::string UserIdOf(const VtPlatformMgr& platform) {
    if (platform.IsIdpOrrin2()) return std::to_string(platform.OrrinUserId());
    if (platform.IsIdpSIWA()) return std::to_string(platform.SIWAUserId());
    return platform.IsIdpDevice() ? std::to_string(platform.DeviceUserId()) : std::string();
}

bool IsPushOn(PzPushOption push) {
    return push == PzPushOption::Player ? Options().Push_Alarm_ON() : Options().Push_Night_ON();
}

void StorePush(PzPushOption push, bool isOn) {
    push == PzPushOption::Player ? Options().SetPush_Alarm_ON(isOn) : Options().SetPush_Night_ON(isOn);
    // Called after the option has been stored, so that the local notifications follow the new
    // value.
    VtLocalNotificationMgr::Get().SetPushAlarm();
}

// Announces the stored state and not the requested one. After a failed attempt to turn push on,
// the player is therefore told that it is off.
void TellPush(PzPushOption push) {
    if (push == PzPushOption::Player)
        Notify(IsPushOn(push), Message::Option_Push_On, Message::Option_Push_Off);
    else
        Notify(IsPushOn(push), Message::Option_NightPush_On, Message::Option_NightPush_Off);
}

// Asks the platform to turn a kind of push notification on or off, then shows the actual setting and tells the player.
// An answer that comes after the timeout still counts.
Routine SwitchPush(PzPushOption push, bool state, Ref<VtUISwipeToggle> toggle) {
    if (!IsLive()) co_return;
    PacketWait wait(eVtLock::CheckOnce);
    co_await EndOfFrame();
    co_await Seconds(VtPlatformMgr::NormalWaitSeconds);

    // Shared between the coroutine and the callback. The callback can come after the timeout, when
    // the coroutine's own variables are gone, so it holds its own reference to the flag.
    const auto isAnswered = std::make_shared<bool>(false);
    Services::Get().push->EnablePush(push, state, [=](const PzResult& result) {
        *isAnswered = true;
        // A late answer can arrive after the options have been destroyed, and the lines below need
        // them.
        if (!VtGlobalLocalDBMgr::IsInstancing()) return;
        // After a failure the old value is stored again, so the switch goes back to it in the next
        // step.
        StorePush(push, result.isSuccess ? state : IsPushOn(push));
        if (toggle) toggle->SetValue(IsPushOn(push));
        TellPush(push);
    });
    // Unscaled time makes the timeout independent of the game's time scale.
    const double deadline = Clock::UnscaledTime() + VtUIWindowGameOption::PushTimeoutSeconds;
    while (!*isAnswered && Clock::UnscaledTime() < deadline) co_await NextFrame();
    // After a timeout this puts the switch back to the stored value. After an answer the callback
    // has already done so, and the value stays the same.
    if (toggle) toggle->SetValue(IsPushOn(push));
    // Only for the timeout, because the callback has already told the player otherwise.
    if (!*isAnswered) TellPush(push);
}

void ShowFieldIcons(VtUIPanelFieldBalloon& balloons, bool isShown) {
    using enum Ref_BalloonIconType;
    const std::shared_ptr<CDField> field = MyField();
    if (isShown) {
        balloons.SettingUILinkBalloon(field, ObjectManager::IsEditing());
        balloons.SettingSummonNPCBalloon(field, ObjectManager::IsEditing());
        balloons.SettingMusicBoxBalloons(ObjectManager::IsEditing());
    } else {
        for (Ref_BalloonIconType kind : {CRAFTING, UI_LINK, SUMMONNPC, UNSUMMONNPC, MUSICBOX})
            balloons.RemoveBalloon(kind);
    }
    // These balloons are refreshed whether the icons are shown or not. A visit to a friend's home
    // is passed on as if the field were being edited.
    const bool isVisit = ObjectManager::GetCurFieldType() == FieldType::FriendHome;
    balloons.SettingUpgradeObjectBalloon(field, ObjectManager::IsEditing() || isVisit);
}

}  // namespace

void VtUIWindowGameOption::OnAwakeUI() {
    SetContext(CDSetting::Get());
    init();
}

void VtUIWindowGameOption::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    // The options may have changed since the window was created, so the switches are filled again
    // at each show.
    init();
    SettingLabel();
}

void VtUIWindowGameOption::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    SendAllowGift();
}

// Sends the gift choice if it differs from the one last shown or sent. tempAllowType takes over
// the new choice in the same step, so when a logout has already sent it, the call from
// OnHideBefore sends nothing more.
void VtUIWindowGameOption::SendAllowGift() {
    const ALLOW_GIFT choice = Options().Allow_Gift();
    if (std::exchange(tempAllowType, choice) == choice || !IsLive()) return;
    // The request has its own number for Deny, which is -1. The other choices are sent as their
    // enum values.
    VtTask::Request(VtRequest::EditAllowGift(choice == ALLOW_GIFT::Deny ? -1 : int32_t(choice)));
}

void VtUIWindowGameOption::init() {
    // Filling the switches can run their handlers. This flag makes the push handlers return, so
    // that opening the window starts no request to the platform. It must stay set until all
    // switches are filled.
    isInitMode = true;
    const CDGameOption& options = Options();
    SetToggleValue(Toggle_Sound_FX, options.Sound_FX_ON());
    SetToggleValue(Toggle_Sound_BGM, options.Sound_BGM_ON());
    SetToggleValue(Toggle_Push, options.Push_Alarm_ON());
    SetToggleValue(Toggle_Push_Night, options.Push_Night_ON());
    SetToggleValue(Toggle_ShowTitle, options.Title_Show());
    SetToggleValue(Toggle_Spec_High, options.High_Spec_ON());
    SetToggleValue(Toggle_HighTexture, options.Set_High_Texture());
    SetToggleValue(Toggle_DownloadProfileImg, options.DownloadProfileImg_ON());
    SetToggleValue(Toggle_Field_Icon, options.Field_Icon_ON());
    SetToggleValue(Toggle_Allowe_Orrin_Message, options.AllowedMessage());

    // The coupon button is hidden only on an iPhone, and only while the server's constant is off.
    // The buttons are aligned afterwards, so that a hidden one leaves no gap.
    CDSetting::Get()->SetShowCoupon(!IsPlatform(DevicePlatform::IPhone) ||
                                    VtServerConstants::Get().COUPON_BTN_STATUS());
    if (Group_Btn_Align) Group_Btn_Align->ReAlign();
    ShowAllowGift();
    InitSubState();
    isInitMode = false;
}

// Sets a switch. For `false`, calls onChange even if the switch was off already.
void VtUIWindowGameOption::SetToggleValue(const Ref<VtUISwipeToggle>& toggle, bool value) {
    if (toggle) toggle->SetValue(value);
    // This lets a handler such as SetSoundBGM apply a stored "off" when the window opens, for
    // example by stopping the music.
    if (toggle && !value) toggle->onChange();
}

void VtUIWindowGameOption::ShowAllowGift() {
    // The shown choice also becomes the reference for SendAllowGift, so merely opening and closing
    // the window sends nothing.
    const ALLOW_GIFT choice = tempAllowType = Options().Allow_Gift();
    // A choice without a switch of its own leaves the switches as they are. The cast turns a
    // negative value into a huge one, so this single comparison covers both ends.
    if (size_t(choice) >= Toggle_AllowGift.size()) return;
    for (size_t i = 0; i < Toggle_AllowGift.size(); ++i)
        if (Toggle_AllowGift[i]) Toggle_AllowGift[i]->Set(i == size_t(choice), false);
}

void VtUIWindowGameOption::InitSubState() {
    using enum eVtUISubState;
    if (!SubState) return;
    const bool isAndroid = IsPlatform(DevicePlatform::Android);
    // Without a live server there is no account to look at, so only the platform decides.
    if (!IsLive()) {
        SubState->SetState(isAndroid ? Setting_Local_AOS : Setting_Local);
        return;
    }
    const VtPlatformMgr* platform = VtPlatformMgr::Get();
    if (!platform || (!isAndroid && !IsPlatform(DevicePlatform::IPhone))) return;
    // Android has one layout for all accounts. On the iPhone the layout depends on the account:
    // Orrin gets Setting_Server, SIWA shares Setting_Local with the local mode, and the rest get
    // Setting_Guest.
    SubState->SetState(isAndroid                 ? Setting_Server_AOS
                       : platform->IsIdpOrrin2() ? Setting_Server
                       : platform->IsIdpSIWA()   ? Setting_Local
                                                 : Setting_Guest);
    const VtServerConstants& constants = VtServerConstants::Get();
    if (Group_Gift_Option)
        Group_Gift_Option->SetActive(isAndroid ? constants.PRESENT_OPTION_ISSHOW_AOS()
                                               : constants.PRESENT_OPTION_ISSHOW_IOS());
    // Has to follow the change of Group_Gift_Option, whose visibility affects the layout.
    if (Group_Setting_Frame) Group_Setting_Frame->ReAlign();
}

void VtUIWindowGameOption::SettingLabel() {
    VtUtil::SetLabelText(Text_Orrin.Get(), VtString::Get(Ref_GameString::Btn_Orrin_Logout));
    if (!IsLive()) {
        VtUtil::SetLabelText(Text_UserID.Get(), "");
        VtUtil::SetLabelText(Text_CurrentVersion.Get(), "Local Build");
        VtUtil::SetLabelText(Text_LatestVersion.Get(), "Local Build");
        VtUtil::SetLabelText(Text_LogOut_Leave.Get(), VtString::Get(Ref_GameString::Btn_Orrin_Logout));
        return;
    }
    VtPlatformMgr* platform = VtPlatformMgr::Get();
    if (!platform) return;
    // Comes before UserIdOf, which reads the user ID from the platform.
    platform->CheckOrrinUserID();
    VtUtil::SetLabelText(Text_UserID.Get(), UserIdOf(*platform));
    VtUtil::SetLabelText(Text_LogOut_Leave.Get(), VtString::Get(Ref_UIString::Btn_Account_Revoke));
    const PzApplication* application = Services::Get().application;
    VtUtil::SetLabelText(Text_CurrentVersion.Get(),
                         application ? application->GetConfiguration().appVersion : "configuration is null");
    VtUtil::SetLabelText(Text_LatestVersion.Get(), application ? application->GetAppOption("verRecent") : Text());
    if (IsPlatform(DevicePlatform::Android)) SettingGoogleLoginButton();
}

void VtUIWindowGameOption::SettingGoogleLoginButton() {
    const VtPlatformMgr* platform = VtPlatformMgr::Get();
    VtUtil::SetLabelText(Text_Google.Get(),
                         VtString::Get(platform && platform->IsGoogleGameLogin() ? Ref_GameString::Btn_Google_Logout
                                                                                 : Ref_GameString::Btn_Google_Login));
}

void VtUIWindowGameOption::SetSoundFX() {
    const bool isOn = Toggle_Sound_FX->GetValue();
    // The notice appears only after a real change. The rest of the method also runs while init
    // fills the switches, so that the stored setting is applied again.
    if (isOn != Options().Sound_FX_ON()) Notify(isOn, Message::Option_Sound_On, Message::Option_Sound_Off);
    Options().SetSound_FX_ON(isOn);
    VtUIRootSplash::SetUseSound(isOn);
    if (!isOn && VtSoundMgr::IsInstancing()) VtSoundMgr::Get()->StopFXSounds();
}

void VtUIWindowGameOption::SetSoundBGM() {
    const bool isOn = Toggle_Sound_BGM->GetValue();
    if (isOn != Options().Sound_BGM_ON()) Notify(isOn, Message::Option_BGM_On, Message::Option_BGM_Off);
    Options().SetSound_BGM_ON(isOn);
    // Turning the music on starts the current user's track. Turning it off has an effect only if
    // something is playing.
    if (isOn)
        CDMusicBox::Get()->PlayCurrentUserBGM();
    else if (VtBGMPlay* music = VtBGMPlay::GetCurrentPlayBGM())
        music->StopBGM();
    if (VtUIPanelFieldBalloon::instance)
        VtUIPanelFieldBalloon::instance->SettingMusicBoxBalloons(ObjectManager::IsEditing());
}

void VtUIWindowGameOption::SetPushAlarm() {
    const bool isOn = Toggle_Push->GetValue();
    // The second check also ends the round trip when SwitchPush sets the switch back: by then the
    // switch equals the stored option, and no new request starts.
    if (isInitMode || isOn == Options().Push_Alarm_ON()) return;
    if (!IsLive()) {
        // Without a live server nobody has to agree, so the option is stored and announced at
        // once.
        StorePush(PzPushOption::Player, isOn);
        TellPush(PzPushOption::Player);
    } else if (!ignorePushAlarmForNimbo) {
        VtTask::StartRoutine(_SetPushAlarm(this, isOn));
    }
}

// Static and with a Ref, because the routine can outlive the window. While it runs,
// ignorePushAlarmForNimbo makes SetPushAlarm ignore further changes. SwitchPush sets the switch to
// the stored value at the end.
Routine VtUIWindowGameOption::_SetPushAlarm(Ref<VtUIWindowGameOption> window, bool state) {
    struct Switching {
        Ref<VtUIWindowGameOption> window;
        // The destructor clears the flag however the coroutine ends, including when it is
        // destroyed while waiting. Otherwise the push switch would stay without effect.
        ~Switching() {
            if (window) window->ignorePushAlarmForNimbo = false;
        }
    } switching{window};
    if (!window) co_return;
    window->ignorePushAlarmForNimbo = true;
    co_await SwitchPush(PzPushOption::Player, state, window->Toggle_Push);
}

void VtUIWindowGameOption::SetNightPushAlarm() {
    const bool isOn = Toggle_Push_Night->GetValue();
    if (isInitMode || isOn == Options().Push_Night_ON()) return;
    if (IsLive()) {
        VtTask::StartRoutine(_SetNightPushAlarm(Toggle_Push_Night, isOn));
    } else {
        StorePush(PzPushOption::Night, isOn);
        TellPush(PzPushOption::Night);
    }
}

// Not a coroutine itself: it just hands on the Routine of SwitchPush. It needs only the switch,
// since there is no flag in the window to reset.
Routine VtUIWindowGameOption::_SetNightPushAlarm(Ref<VtUISwipeToggle> toggle, bool state) {
    return SwitchPush(PzPushOption::Night, state, std::move(toggle));
}

void VtUIWindowGameOption::SetShowTitle() {
    const bool isOn = Toggle_ShowTitle->GetValue();
    if (isOn != Options().Title_Show()) Notify(isOn, Message::Option_Name_On, Message::Option_Name_Off);
    Options().SetTitle_Show(isOn);
    VtObjectHandler::SetActiveTitleAll(isOn);
}

void VtUIWindowGameOption::SetHighSpecMode() {
    const bool isOn = Toggle_Spec_High->GetValue();
    // Returns before the message box, so filling the switches in init shows none.
    if (isOn == Options().High_Spec_ON()) return;
    Options().SetHigh_Spec_ON(isOn);
    if (VtGlobalGameStatusMgr* status = VtGlobalGameStatusMgr::Get()) status->SetFrame();
    if (VtFriendAvatarManager::IsInstancing()) VtFriendAvatarManager::Get()->SetAllWandering(isOn);
    // The lock is the opposite of the option: low spec sets it and high spec releases it. The
    // LowSpec key keeps it apart from other reasons for a lock.
    if (ObjectManager::instance) ObjectManager::instance->SetWanderingLock(eVtWanderingLock::LowSpec, !isOn);
    VtString::MsgBox(isOn ? Message::Option_IsHighFrame_True : Message::Option_IsHighFrame_False);
}

void VtUIWindowGameOption::SetHighTexture() {
    const bool isOn = Toggle_HighTexture->GetValue();
    if (isOn == Options().Set_High_Texture()) return;
    // The option hasn't been changed yet, so the opposite of the switch is the stored value.
    if (!RequireServer()) return Toggle_HighTexture->SetValue(!isOn);
    // Sent before the question, because a yes leads to a new login.
    SendAllowGift();
    VtString::MsgBox(isOn ? Message::Option_IsHighTexture_True : Message::Option_IsHighTexture_False,
                     {this, &VtUIWindowGameOption::OnHighTextureAnswer});
}

// Switches the quality of the textures, and logs in again. The login downloads and loads the new textures.
void VtUIWindowGameOption::OnHighTextureAnswer(VtUIMessageBox*, Type_MessageBoxResult answer) {
    // The option was not touched while the question was open, so it still holds the value to which
    // the switch returns.
    if (answer != Type_MessageBoxResult::OkYes) return Toggle_HighTexture->SetValue(Options().Set_High_Texture());
    Options().SetSet_High_Texture(Toggle_HighTexture->GetValue());
    if (VtPatcher* patcher = VtPatcher::Get()) patcher->isSwitch_High_Texture = true;
    PatchFiles::DeleteLocalPatchVersion();  // so that an interrupted download continues at the next start
    // Comes last, because the login that it starts depends on the option, the patcher's flag and
    // the deleted version above.
    VtGameStatus::Set(eVtGameStatus::ReLogin);
}

void VtUIWindowGameOption::SetDownloadProfileImg() {
    const bool isOn = Toggle_DownloadProfileImg->GetValue();
    if (isOn == Options().DownloadProfileImg_ON()) return;
    Options().SetDownloadProfileImg_ON(isOn);
    // Follows the setter, so that the images are loaded again under the new option.
    if (VtUIWindowRoomTop* top = VtUIMode::WindowRoomTop()) top->ReLoadUrlImageLoader();
    Notify(isOn, Message::Option_Profile_On, Message::Option_Profile_Off);
}

void VtUIWindowGameOption::SetFieldIcon() {
    const bool isOn = Toggle_Field_Icon->GetValue();
    if (isOn == Options().Field_Icon_ON()) return;
    Options().SetField_Icon_ON(isOn);
    Notify(isOn, Message::Option_Indicator_On, Message::Option_Indicator_Off);
    if (VtUIPanelFieldBalloon::instance) ShowFieldIcons(*VtUIPanelFieldBalloon::instance, isOn);
}

// The switch only opens a page of the messenger. There, the player allows messages or forbids them.
void VtUIWindowGameOption::SetAllowedMessage() {
    if (Toggle_Allowe_Orrin_Message->GetValue() == Options().AllowedMessage()) return;
    Services::Get().messenger->ShowAllowMessageSettingView(
        [toggle = Toggle_Allowe_Orrin_Message](const PzResult& result, bool isAllowed) {
            // The player may have closed the window while the messenger's page was open.
            if (!toggle) return;
            if (!result.isSuccess) return toggle->Set(Options().AllowedMessage(), true);
            // Stored before the switch is set. If SetValue runs SetAllowedMessage again, that
            // method finds both equal and doesn't open the page a second time.
            Options().SetAllowedMessage(isAllowed);
            toggle->SetValue(isAllowed);
            Notify(isAllowed, Message::Allowed_Message_On, Message::Allowed_Message_Off);
        });
}

void VtUIWindowGameOption::SetAllowGift() {
    // Choosing one switch turns another off, and that one may report a change too. Only the switch
    // that is now on counts.
    if (!Toggle::current || !Toggle::current->GetValue()) return;
    // The position in the array is the enum value, so the switch at index 2 stores ALLOW_GIFT(2).
    // The order of the switches in the window's asset must match the enum. The server learns of
    // the choice later, through SendAllowGift.
    for (size_t i = 0; i < Toggle_AllowGift.size(); ++i)
        if (Toggle_AllowGift[i] == Toggle::current) Options().SetAllow_Gift(ALLOW_GIFT(i));
}

static Routine SaveOptions() {
    VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
    if (!files) co_return;
    // The shared pointer keeps the writing job alive, so its result can still be read after the
    // wait.
    const std::shared_ptr<FileWriting> saving = files->SaveOption();
    co_await saving;
    // Any result other than Done is reported as a lack of storage.
    if (saving->result != FileResult::Done) VtString::MsgBox(Ref_FreeBundleString::NOT_ENOUGH_STORAGE);
}

void VtUIWindowGameOption::SubmitGameOption() { VtTask::StartRoutine(SaveOptions()); }

void VtUIWindowGameOption::OnClickNotice() {
    if (VtPlatformMgr* platform = VtPlatformMgr::Get(); platform && RequireServer()) platform->ShowNoticeView();
}

void VtUIWindowGameOption::OnClickCoupon() {
    if (VtPlatformMgr* platform = VtPlatformMgr::Get(); platform && RequireServer()) platform->ShowCouponPopup();
}

void VtUIWindowGameOption::OnClickCS() {
    if (VtHelpDeskManager* support = VtHelpDeskManager::Get(); support && RequireServer()) support->ShowFAQs();
}

void VtUIWindowGameOption::OnClickOrrinPlus() {
    if (VtPlatformMgr* platform = VtPlatformMgr::Get(); platform && RequireServer()) platform->AddOrrinChannelFriend();
}

void VtUIWindowGameOption::OnClickOrrinLogIn() {
    VtPlatformMgr* platform = VtPlatformMgr::Get();
    // Only a device account can be connected to another one. For other accounts the button does
    // nothing.
    if (platform && platform->IsIdpDevice()) platform->DoAccountConnect();
}

void VtUIWindowGameOption::OnClickGoogleLogin() {
    VtPlatformMgr* platform = VtPlatformMgr::Get();
    if (!platform) return;
    // One button serves both directions. Each callback refreshes its text, because the login state
    // changes only when the platform has finished.
    if (platform->IsGoogleGameLogin())
        platform->DoGoogleLogout({this, &VtUIWindowGameOption::Success_Google_Logout});
    else
        platform->DoGoogleLogin({this, &VtUIWindowGameOption::Success_Google_Login});
}

void VtUIWindowGameOption::Success_Google_Login() { SettingGoogleLoginButton(); }

void VtUIWindowGameOption::Success_Google_Logout() {
    SettingGoogleLoginButton();
    VtString::MsgBox(Message::Option_Google_Logout_Success);
}

void VtUIWindowGameOption::OnClickLogOut() {
    // The local mode logs out at once, without a question.
    if (!IsLive()) return VtGameStatus::Set(eVtGameStatus::LogOut);
    // Sent while the player is still logged in, and even if the question is then answered with no.
    SendAllowGift();
    VtString::MsgBox(Message::Option_Logout_Ask, OnOkYes([] {
                         if (VtPlatformMgr* platform = VtPlatformMgr::Get()) platform->DoLogout(false);
                     }));
}

void VtUIWindowGameOption::OnClickSignOut() {
    // Do_Leave runs only after the player has confirmed.
    VtString::MsgBox(Message::Option_Deactivate_Ask, OnOkYes(VtRequest::Do_Leave));
}
