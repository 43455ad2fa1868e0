/*
 * Gives the different balloons of the field their content and their look, on top of what
 * VtUIFieldBalloon does. Some are filled when they get a text, a zone or a kind. The music box
 * balloon also listens for changes of the music, from its spawn to its despawn. The event, upgrade
 * and shortcut balloons compare their state with the game's in OnFrame(), because it can change
 * while they are shown.
 */
#include "game/field/balloons/BalloonKinds.h"

#include "core/scene/VtCamera.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"
#include "game/craft/Workbench.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/pet/expedition/CDAirBalloon.h"
#include "game/pet/expedition/CDVoyage.h"
#include "game/player/Me.h"
#include "game/quest/board/CDRequest.h"
#include "game/sound/CDMusicBox.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/eVtUISubState.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIDialogFieldBalloon, VtUIFieldBalloon, FIELD(text), FIELD(Align))
DESCRIBE(VtUIZoneOpenFieldBalloon, VtUIFieldBalloon, FIELD(Label_ZoneName))
DESCRIBE(VtUIMusicBoxFieldBalloon, VtUIFieldBalloon, FIELD(m_widgetGroupBGMPlay), FIELD(m_widgetGroupBGMStop))
DESCRIBE(BalloonResizeInfo, void, FIELD(balloonIconType), FIELD(resizeValue))
DESCRIBE(VtUIExploreFieldBalloon, VtUIFieldBalloon, FIELD(BalloonResizeSetting), FIELD(backBalloonImage),
         FIELD(arrowImage))
DESCRIBE(VtUIHottimeEventBalloon, VtUIFieldBalloon, FIELD(ProgressBar))
DESCRIBE(VtUIUILinkBalloon, VtUIFieldBalloon, FIELD(SubState), FIELD(UpgradeNow), FIELD(UpgradeLater))
DESCRIBE_EMPTY(VtUIShortCutBalloon, VtUIFieldBalloon)
DESCRIBE_EMPTY(VtUIFriendVisitHeartBalloon, VtUIFieldBalloon)

void VtUIDialogFieldBalloon::SetText(const std::string& line) {
    VtUtil::SetLabelText(text.Get(), line);
    // Takes back the shift that was made for the old text, so that ReAlign() starts from the
    // unshifted position.
    ShiftBubble(0);
    if (Align) Align->ReAlign();
}

// How far to shift the speech balloon to keep it on the screen. The tail doesn't move, so the balloon has to stay above
// it.
float VtUIDialogFieldBalloon::GetShiftIntoView() const {
    constexpr float Margin = 8, TailRoom = 36;
    const Camera* camera = VtCamera::mHudCamera.Get();
    const UIWidget* bubble = Align ? Align->Get<UIWidget>() : nullptr;
    if (!camera || !bubble) return 0;
    // The least distance between the balloon's center and the edge of the screen. A width of 200
    // gives 100 + 8 = 108.
    const float room = bubble->GetLocalRect().width / 2 + Margin;
    // `low` and `high` are the outermost positions for the center, in the coordinates of this
    // node. At 0 the balloon isn't shifted.
    const float low = GetNode().ToLocal(camera->ViewportToWorld({0, 0, 0})).x + room,
                high = GetNode().ToLocal(camera->ViewportToWorld({1, 0, 0})).x - room;
    // Half the width without the room for the tail. For a width of 200 this is 108 - 8 - 36 = 64.
    const float reach = std::max(0.0f, room - Margin - TailRoom);
    // The shift is 0 if 0 lies between `low` and `high`. If the balloon is wider than the screen,
    // `low` wins and the left edge stays visible. The reach comes last, so with a width of 200 a
    // `low` of 90 is cut to 64.
    return std::round(std::clamp(std::max(std::min(0.0f, high), low), -reach, reach));
}

void VtUIDialogFieldBalloon::ShiftBubble(float offset) {
    // Stores the new offset and moves the balloon only by the difference. From 20 to 50, for
    // example, it moves by 30.
    const float change = offset - std::exchange(bubbleShift, offset);
    if (change == 0 || !Align) return;
    Node& bubble = Align->GetNode();
    bubble.SetLocalPosition(bubble.GetLocalPosition() + glm::vec3(change, 0, 0));
    const Node* tail = bubble.FindDeep("Tail");
    // The tail is below the balloon in the node tree and moves along with it, so it is moved back
    // by the same amount.
    if (UIWidget* widget = tail ? tail->Get<UIWidget>() : nullptr) widget->Move({-change, 0});
}

void VtUIZoneOpenFieldBalloon::SetUniqueKey(int64_t key) {
    const std::shared_ptr<CDField> field = MyField();
    SetContext(field ? field->GetZone(int32_t(key)) : nullptr);
}

void VtUIZoneOpenFieldBalloon::SetContext(std::shared_ptr<Context> wanted) {
    // The cast must come before the move below, which may leave `wanted` empty.
    const auto zone = std::dynamic_pointer_cast<CDZone>(wanted);
    VtUIFieldBalloon::SetContext(std::move(wanted));
    const Row<DBC_ZoneList> row = zone ? zone->ZoneListData() : nullptr;
    // Without a row the name falls back to Text(), and the icon isn't touched.
    VtUtil::SetLabelText(Label_ZoneName.Get(), row ? row->GetName() : Text());
    if (row) SetIconImage(row->IconId);
}

void VtUIMusicBoxFieldBalloon::OnSpawned() {
    VtUIFieldBalloon::OnSpawned();
    // The event holds a pointer to this balloon, so OnDespawned() has to remove the same pair of
    // object and method.
    CDMusicBox::Get()->AddBGMChangeEvent({this, &VtUIMusicBoxFieldBalloon::UpdateBalloonIcon});
}

void VtUIMusicBoxFieldBalloon::Init(Ref_BalloonIconType kind, int64_t key, const VtBalloonCallbacks& callbacks) {
    VtUIFieldBalloon::Init(kind, key, callbacks);
    // Comes after the base's Init(), because UpdateBalloonIcon() relies on CurrentUniqueKey().
    if (key > 0) UpdateBalloonIcon();
}

void VtUIMusicBoxFieldBalloon::UpdateBalloonIcon() {
    // Music can play from another box, so the key has to match too. Exactly one of the two groups
    // is meant to be visible.
    const bool isPlaying =
        !CDMusicBox::Get()->IsBGMOff() && CDMusicBox::Get()->GetCurrentMusicboxClientKey() == CurrentUniqueKey();
    VtUtil::SetActive(m_widgetGroupBGMPlay.Get(), isPlaying);
    VtUtil::SetActive(m_widgetGroupBGMStop.Get(), !isPlaying);
}

void VtUIMusicBoxFieldBalloon::OnDespawned() {
    VtUIFieldBalloon::OnDespawned();
    CDMusicBox::Get()->RemoveBGMChangeEvent({this, &VtUIMusicBoxFieldBalloon::UpdateBalloonIcon});
}

void VtUIExploreFieldBalloon::InitSetting(Ref_BalloonIconType kind) {
    // Each kind looks only at its own trip. A voyage under way, for example, doesn't change the
    // sign of the air balloon.
    const bool isAway = (kind == Ref_BalloonIconType::VOYAGEREADY &&
                         CDVoyage::Get()->GetCurrentExploreState() == eExploreState::Exploring) ||
                        (kind == Ref_BalloonIconType::AIRBALLOONREADY &&
                         CDAirBalloon::Get()->GetCurrentExploreState() == eExploreState::Exploring);
    VtUtil::SetActive(backBalloonImage.Get(), !isAway);
    VtUtil::SetActive(arrowImage.Get(), isAway);
    ResizeSprite(kind);
}

void VtUIExploreFieldBalloon::ResizeSprite(Ref_BalloonIconType kind) {
    // A kind without an entry in BalloonResizeSetting keeps the size of its sprite.
    const auto setting = std::ranges::find(BalloonResizeSetting, kind, &BalloonResizeInfo::balloonIconType);
    if (kind < Ref_BalloonIconType::Max && setting != BalloonResizeSetting.end() && IconWidgetSprite)
        IconWidgetSprite->SetSize(glm::ivec2(setting->resizeValue));
}

void VtUIHottimeEventBalloon::OnFrame() {
    const auto& board = CDRequest::Get();
    if (!ProgressBar || !board->EnableEvent()) return;
    const float remaining = board->EventRemainTime(), total = board->EventTotalTime();
    // Shows the part of the time that has passed: 15 remaining of 60 give 1 - 0.25 = 0.75. The
    // test of `total` prevents a division by zero. Once no time remains, the bar keeps its last
    // value.
    if (remaining > 0 && total > 0) ProgressBar->SetValue(1 - remaining / total);
}

void VtUIUILinkBalloon::SetState(eVtUISubState state) {
    if (SubState) SubState->SetState(state, false);
    offersUpgrade = state == eVtUISubState::Balloon_Crafting_Upgrade;
    // Sets the upgrade signs at once, so they don't show an old state until the next frame.
    OnFrame();
}

void VtUIUILinkBalloon::OnFrame() {
    // Without an offer `field` stays null, which skips the search for the workbench and the check
    // of the costs.
    const std::shared_ptr<CDField> field = offersUpgrade ? MyField() : nullptr;
    const auto workbench = field ? field->GetFieldObjectByClientKey(CurrentUniqueKey()) : nullptr;
    if (!workbench) return;
    const bool canPay = Workbench::CanPayNextGrade(workbench->ItemData());
    VtUtil::SetActive(UpgradeNow.Get(), canPay);
    VtUtil::SetActive(UpgradeLater.Get(), !canPay);
}

void VtUIShortCutBalloon::OnFrame() {
    using enum Ref_BalloonIconType;
    constexpr float SignHeight = 88;
    const VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get();
    UIWidget* arrow = Face ? Face->Get<UIWidget>() : nullptr;
    if (!balloons || !arrow) return;
    // A sign counts only while its face is active. A balloon that exists but is hidden doesn't
    // push the arrow up.
    const bool hasSign = std::ranges::any_of(std::array{CRAFTING, UI_LINK, FARMINGRESULT, AMPOULE}, [&](auto kind) {
        const VtUIFieldBalloon* sign = balloons->GetBallon(kind, CurrentUniqueKey());
        return sign && sign->Face && sign->Face->IsActive();
    });
    // Move() is relative, so the arrow may move only when the state changes. Otherwise it would
    // climb by 88 in every frame with a sign.
    if (std::exchange(isAboveSign, hasSign) != hasSign) arrow->Move({0, hasSign ? SignHeight : -SignHeight});
}
