// The camera. It photographs the field without the interface, and adds a watermark. The photo is a file in the game's
// folder and can go into a timeline post. The player can also share the view in the messenger, which earns a reward
// once a day.
#pragma once

#include "game/field/scenery/VtFieldGroupCaptureProperty.h"
#include "ui/window/VtUIWindow.h"

class Label;
class ScreenCapture;
class Sprite;
class Toggle;
class VtUIButton;

class VtCaptureManager final : public VtUIWindow {
    CLASS_TYPE(VtCaptureManager)

public:
    // The camera window that was created or shown last, or null.
    static VtCaptureManager* GET() { return instance.Get(); }

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnHideBefore() override;

    // Take a photo of what the screen shows, or of the whole field.
    void OnScreenShot();
    void SetFullShot();
    // Shows or hides the rewards' flying icons and, unless Hide_UIBallons is true, the balloons above objects.
    void OnTogglePanelResultOBject();
    // Opens the window for writing a post, with the last photo in it.
    void OnTimeLineShare();
    // Photographs the middle of the screen for a post in the messenger.
    void OnShareOrrinFeed();

    // Tell the player whether the photo was saved.
    void OnSaveComplete();
    void OnSaveFail();
    void OnSaveFailPermission();

    // Whether the player has had today's reward for sharing a photo.
    bool IsGetDailyRoomShareReward() const { return m_IsGetDailyRoomShareReward; }
    void SetIsGetDailyRoomShareReward(bool value);

    // Set by the layout.
    Ref<Node> SceenshotGroup;  // the controls, hidden while a photo is taken
    Ref<Node> WaterMark;       // seen on photos only
    Ref<Node> Button_Share, Ballon_Share;
    Ref<Node> OrrinShareObject, OrrinShareReward;
    Ref<Sprite> OrrinShareRewardIcon;
    Ref<Label> OrrinShareRewardLabel;
    Ref<VtUIButton> btnCaptureFullShot;
    Ref<Toggle> ToggleBallons;
    bool Hide_UIBallons = true;                            // the balloons above objects stay hidden in this window
    float ZoomFactor_Min = 0.125f, ZoomFactor_Max = 0.9f;  // the field camera's zoom range in the photo window
    float duration_FadeIn = 0.2f;                          // of the flash
    int32_t OrrinFeedTextureWidth = 690, OrrinFeedTextureHeight = 380;
    List<VtFieldGroupCaptureProperty> FieldGroupCaptureProperties;  // for photos of a whole field

private:
    class Pose;

    Routine _Capture(bool isFullShot);
    Routine OnShareOrrinFeedProcess();
    void ShowPanels(bool isShown) const;
    void ShowShare(bool hasPhoto);
    void ShowReward();

    static inline Ref<VtCaptureManager> instance;
    Ref<ScreenCapture> facility;
    Ref<Node> iOSReceiver;
    glm::vec2 originZoomFactor{0};
    std::string lastSavePath;  // empty after a failure
    double ballonShowtime = 0;
    bool m_IsGetDailyRoomShareReward = false;
    bool isTaking = false;
};

// Tells VtCaptureManager whether the device's album has saved a photo.
class VtCaptureReceiver final : public Component {
    CLASS_TYPE(VtCaptureReceiver)

public:
    void OnSaveComplete() { Tell(&VtCaptureManager::OnSaveComplete); }
    void OnSaveFail() { Tell(&VtCaptureManager::OnSaveFail); }
    void OnSaveFailPermission() { Tell(&VtCaptureManager::OnSaveFailPermission); }

private:
    static void Tell(void (VtCaptureManager::*outcome)());
};
