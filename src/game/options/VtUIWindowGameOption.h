// The options window: the switches for CDGameOption, the choice of who may send gifts, the account and the versions.
// Most switches take effect at once. The platform must confirm the switches for push notifications and messages. The
// gift choice is sent when the window hides.
#pragma once

#include "core/settings/CDGameOption.h"
#include "ui/window/VtUIWindow.h"

class Label;
class Toggle;
class VtUIChildWidgetAlign;
class VtUIMessageBox;
class VtUISwipeToggle;
enum class Type_MessageBoxResult : int32_t;

class VtUIWindowGameOption final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGameOption)

public:
    Ref<VtUISwipeToggle> Toggle_Sound_FX, Toggle_Sound_BGM, Toggle_Push, Toggle_Push_Night, Toggle_ShowTitle,
        Toggle_Spec_High, Toggle_HighTexture, Toggle_DownloadProfileImg, Toggle_Field_Icon, Toggle_Allowe_Orrin_Message;
    Ref<Label> Text_UserID, Text_CurrentVersion, Text_LatestVersion;
    Ref<VtUIChildWidgetAlign> Group_Btn_Align;  // the row with the coupon button
    Ref<Label> Text_Orrin, Text_Google;
    Ref<VtUISubState> SubState;  // selects which account buttons are shown
    Ref<Label> Text_LogOut_Leave;
    List<Ref<Toggle>> Toggle_AllowGift;  // in the order of ALLOW_GIFT
    Ref<VtUIChildWidgetAlign> Group_Setting_Frame;
    Ref<Node> Group_Gift_Option;

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnHideBefore() override;

    // Sets the switches from the options.
    void init();
    // Shows who may send gifts. Called again after a change, since the server may refuse it.
    void ShowAllowGift();
    // Shows the buttons that fit the kind of login.
    void InitSubState();
    // Tells the server whose gifts the player accepts, if this choice has changed. Called before the window closes,
    // before the game pauses or ends, and before a new login.
    void SendAllowGift();
    // Refills the labels of the account and the versions.
    void SettingLabel();
    void SettingGoogleLoginButton();

    // Called when a switch changes. Each function applies the value of its switch.
    void SetSoundFX();
    void SetSoundBGM();
    void SetPushAlarm();
    void SetNightPushAlarm();
    void SetShowTitle();
    void SetHighSpecMode();
    void SetHighTexture();
    void SetDownloadProfileImg();
    void SetFieldIcon();
    void SetAllowedMessage();
    // Called by the toggles of the gift option. Stores the player's new choice.
    void SetAllowGift();

    // Saves the options.
    void SubmitGameOption();
    void OnClickNotice();
    void OnClickCoupon();
    void OnClickCS();
    void OnClickOrrinPlus();
    // Links a guest's account to the messenger.
    void OnClickOrrinLogIn();
    void OnClickGoogleLogin();
    void OnClickLogOut();
    // Deletes the account.
    void OnClickSignOut();
    void OnClickBlockFriends() {}

    // How long the window waits for the platform to turn push notifications on or off.
    static constexpr double PushTimeoutSeconds = 10;

private:
    static void SetToggleValue(const Ref<VtUISwipeToggle>& toggle, bool value);
    static Routine _SetPushAlarm(Ref<VtUIWindowGameOption> window, bool state);
    static Routine _SetNightPushAlarm(Ref<VtUISwipeToggle> toggle, bool state);
    void OnHighTextureAnswer(VtUIMessageBox*, Type_MessageBoxResult answer);
    void Success_Google_Login();
    void Success_Google_Logout();

    ALLOW_GIFT tempAllowType = ALLOW_GIFT::Deny;  // the choice that the server knows
    bool ignorePushAlarmForNimbo = false;         // the platform is turning push notifications on or off
    bool isInitMode = false;                      // true during init(), which must not send requests
};
