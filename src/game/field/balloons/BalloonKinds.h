// The balloon widgets that show more than an icon. VtUIPanelFieldBalloon spawns them from their templates.
#pragma once

#include "game/field/balloons/VtUIFieldBalloon.h"

class Label;
class ProgressBar;
class VtUIChildWidgetAlign;
class VtUISubState;
enum class eVtUISubState : int32_t;

// A speech balloon, which shows a line of a VtUIDialogBalloonHandler.
class VtUIDialogFieldBalloon final : public VtUIFieldBalloon {
    CLASS_TYPE(VtUIDialogFieldBalloon)

public:
    void SetText(const std::string& line);

    Ref<Label> text;
    Ref<VtUIChildWidgetAlign> Align;

private:
    void OnLateFrame() override { ShiftBubble(GetShiftIntoView()); }
    float GetShiftIntoView() const;
    void ShiftBubble(float offset);

    float bubbleShift = 0;
};

// The sign of a closed zone. Its layout is bound to the zone's CDZone.
class VtUIZoneOpenFieldBalloon final : public VtUIFieldBalloon {
    CLASS_TYPE(VtUIZoneOpenFieldBalloon)

public:
    void Prepare(Ref_BalloonIconType kind, int64_t key) override { SetUniqueKey(key); }
    // Binds the sign to the zone with this id on the player's current field.
    void SetUniqueKey(int64_t key);
    void SetContext(std::shared_ptr<Context> wanted) override;

    Ref<Label> Label_ZoneName;
};

// The sign over a music box. It shows whether this box is playing.
class VtUIMusicBoxFieldBalloon final : public VtUIFieldBalloon {
    CLASS_TYPE(VtUIMusicBoxFieldBalloon)

public:
    void OnSpawned() override;
    void Init(Ref_BalloonIconType kind, int64_t key, const VtBalloonCallbacks& callbacks) override;
    void UpdateBalloonIcon();
    void OnDespawned() override;

    Ref<Node> m_widgetGroupBGMPlay, m_widgetGroupBGMStop;
};

struct BalloonResizeInfo {
    Ref_BalloonIconType balloonIconType = Ref_BalloonIconType::Max;
    int32_t resizeValue = 0;  // the icon's width and height
    RECORD_TYPE(BalloonResizeInfo)
};

// The sign over the hot-air balloon or the ship. While the vehicle is away, an arrow points at its empty place.
class VtUIExploreFieldBalloon final : public VtUIFieldBalloon {
    CLASS_TYPE(VtUIExploreFieldBalloon)

public:
    void Prepare(Ref_BalloonIconType kind, int64_t key) override { InitSetting(kind); }
    void InitSetting(Ref_BalloonIconType kind);
    void ResizeSprite(Ref_BalloonIconType kind);

    List<BalloonResizeInfo> BalloonResizeSetting;
    Ref<Node> backBalloonImage, arrowImage;
};

// The sign over a request board during its event. The bar shows how much of the event is over.
class VtUIHottimeEventBalloon final : public VtUIFieldBalloon {
    CLASS_TYPE(VtUIHottimeEventBalloon)

public:
    Ref<class ProgressBar> ProgressBar;

private:
    void OnFrame() override;
};

// The sign over an object whose window opens at a tap. Over a workbench, the sign also shows the state of the upgrade.
class VtUIUILinkBalloon final : public VtUIFieldBalloon {
    CLASS_TYPE(VtUIUILinkBalloon)

public:
    void SetState(eVtUISubState state);

    Ref<VtUISubState> SubState;
    Ref<Node> UpgradeNow, UpgradeLater;  // UpgradeNow is shown if the player can pay, else UpgradeLater

private:
    void OnFrame() override;

    bool offersUpgrade = false;
};

// An arrow that points at an object from which an item can be obtained, or at the sign over that object.
class VtUIShortCutBalloon final : public VtUIFieldBalloon {
    CLASS_TYPE(VtUIShortCutBalloon)

private:
    void OnFrame() override;

    bool isAboveSign = false;
};

// The heart over a friend's crop.
class VtUIFriendVisitHeartBalloon final : public VtUIFieldBalloon {
    CLASS_TYPE(VtUIFriendVisitHeartBalloon)
};
