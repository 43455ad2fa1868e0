/*
 * Controls a balloon that shows a name, a title, a text and an emotion icon. Init resets it for
 * its next use. SetDialogText then opens the speech balloon, changes its text or closes it;
 * PlayBubble runs the animation and keeps `status` in step, and OnUpdateUI closes the balloon when
 * its time is up. ShiftBubble moves the speech balloon away from its resting place and remembers
 * the offset in bubbleShift, which GetBubbleArea subtracts and ReAlign resets. At the end,
 * OnHideAfter hands the balloon back to VtUIGlobalDialogMgr.
 */
#include "ui/window/VtUIWindowBalloonDialog.h"

#include "core/files/VtGlobalLocalDBMgr.h"
#include "engine/asset/Fields.h"
#include "engine/base/Utf16.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowBalloonDialog, VtUIWindow, FIELD(Label_Name), FIELD(Label_Title), FIELD(Label_Dialog), FIELD(Align),
         FIELD(Dialog_TweenPlayerList), FIELD(Dialog_SubState), FIELD(EmotionBalloon), FIELD(EmotionIcon))
HANDLERS(VtUIWindowBalloonDialog, HANDLER(OnClick_Dialog), HANDLER(OnSpawned), HANDLER(OnDespawned))

namespace {

constexpr const char* BubbleAnimationEnd = "BubbleAnimationEnd";

// Hides the label if the text is empty, so that it takes no space.
void ShowText(const Ref<Label>& label, const std::string& text) {
    if (!label) return;
    // Undoes the fading of ShowLine, which may have left the label transparent.
    label->SetAlpha(1);
    label->SetText(text);
    label->GetNode().SetActive(!text.empty());
}

}  // namespace

void VtUIWindowBalloonDialog::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    std::vector<Panel*> panels = GetNode().GetAllBelow<Panel>(true);
    // SetPanelDepth numbers the panels in this order. The stable sort keeps panels of equal depth
    // in the order in which they were found.
    std::stable_sort(panels.begin(), panels.end(),
                     [](const Panel* a, const Panel* b) { return a->GetDepth() < b->GetDepth(); });
    PanelList.assign(panels.begin(), panels.end());
    const std::vector<Collider*> colliders = GetNode().GetAllBelow<Collider>(true);
    MyColliders.assign(colliders.begin(), colliders.end());
}

// Lays out the texts that were set while the balloon was disabled, for example during a photo.
void VtUIWindowBalloonDialog::OnEnabled() {
    VtUIWindow::OnEnabled();
    ReAlign();
}

void VtUIWindowBalloonDialog::Init(ePrefabKind wantedKind) {
    kind = wantedKind;
    status = eDialogStatus::None;
    AutoHideDialogDuration = Forever;
    // A call left over from an earlier PlayBubble would otherwise change `status` after the reset.
    CancelCalls(BubbleAnimationEnd);
    IsPlayer = false;
    ShowText(Label_Name, {});
    ShowText(Label_Title, {});
    CloseEmotion();
    SettingCollider(false);
    // While the first piece is inactive, GetBubbleArea returns no area.
    for (const Ref<VtUITweenAnimPlayer>& piece : Dialog_TweenPlayerList)
        if (piece) piece->GetNode().SetActive(false);
    ReAlign();
}

// Advances the caller's counter, so that the next balloon can continue from there. With a depth of
// 10 and three panels, the panels get 10, 11 and 12, and the caller gets 13 back.
void VtUIWindowBalloonDialog::SetPanelDepth(int& depth) {
    for (const Ref<Panel>& panel : PanelList)
        if (panel) panel->SetDepth(depth++);
}

void VtUIWindowBalloonDialog::SettingCollider(bool enable) {
    for (const Ref<Collider>& collider : MyColliders)
        if (collider) collider->SetEnabled(enable);
}

void VtUIWindowBalloonDialog::ReAlign() {
    // Comes before the layout, which must start from the resting place. Otherwise bubbleShift
    // would no longer match the real position.
    ShiftBubble(glm::vec2(0));
    if (Align) Align->ReAlign();
}

UIWidget* VtUIWindowBalloonDialog::GetBubble() const {
    // The first piece of the list is the speech balloon itself.
    const Ref<VtUITweenAnimPlayer> bubble = Dialog_TweenPlayerList.empty() ? nullptr : Dialog_TweenPlayerList.front();
    return bubble ? bubble->Get<UIWidget>() : nullptr;
}

std::optional<Rect> VtUIWindowBalloonDialog::GetBubbleArea(const Node& space) const {
    const UIWidget* bubble = GetBubble();
    if (!bubble || !bubble->GetNode().IsActive() || !bubble->GetNode().GetParent()) return std::nullopt;
    // Takes the shift out, so that the result doesn't depend on earlier calls of ShiftBubble. At a
    // local y of 50 with a shift of 30, the resting place is at 20.
    const glm::vec3 place = bubble->GetNode().GetLocalPosition() - glm::vec3(bubbleShift, 0);
    const glm::vec2 centre = space.ToLocal(bubble->GetNode().GetParent()->ToWorld(place));
    const Rect size = bubble->GetLocalRect();  // without the scale of its animation
    return Rect{centre.x + size.x, centre.y + size.y, size.width, size.height};
}

std::optional<Rect> VtUIWindowBalloonDialog::GetLineArea(bool ofTitle, const Node& space) const {
    const Ref<Label>& line = ofTitle ? Label_Title : Label_Name;
    if (!line || !line->GetNode().IsActive()) return std::nullopt;
    const Rect size = line->GetLocalRect();
    const glm::vec2 place = space.ToLocal(line->GetNode().GetPosition());
    return Rect{place.x + size.x, place.y + size.y, size.width, size.height};
}

void VtUIWindowBalloonDialog::ShowLine(bool ofTitle, bool isFree) {
    // If the speech balloon has moved down by more than its tail's height, it covers the label. The label then fades
    // out.
    constexpr float RoomForTail = 26, FadeSeconds = 0.2f;
    const Ref<Label>& line = ofTitle ? Label_Title : Label_Name;
    // At a shift of -26 the label is still wanted, at -27 no longer. `step` is the part of a full
    // fade that fits into this frame, for example 0.1 for a frame of 0.02 seconds.
    const float wanted = isFree && bubbleShift.y >= -RoomForTail ? 1 : 0, step = Clock::FrameTime() / FadeSeconds;
    // Without a label, alpha equals the wanted value, so the last line doesn't touch the null
    // reference.
    const float alpha = line ? line->GetAlpha() : wanted;
    const bool isNew = std::exchange(ofTitle ? isTitleNew : isNameNew, false);
    // Fades out four times as fast as it fades in. With a step of 0.1, alpha goes from 1 to 0.6,
    // but from 0 to 0.1. The first call after SetName jumps to the wanted value.
    if (alpha != wanted) line->SetAlpha(isNew ? wanted : std::clamp(wanted, alpha - 4 * step, alpha + step));
}

void VtUIWindowBalloonDialog::ShiftBubble(glm::vec2 offset, bool takesTail) {
    UIWidget* bubble = GetBubble();
    // The offset counts from the resting place, not from the current position. Going from a shift
    // of 10 to 25 moves the balloon by 15.
    const glm::vec2 change = offset - bubbleShift;
    if (!bubble || change == glm::vec2(0)) return;
    bubbleShift = offset;
    bubble->GetNode().SetLocalPosition(bubble->GetNode().GetLocalPosition() + glm::vec3(change, 0));
    const Node* tail = bubble->GetNode().FindDeep("Tail");
    // Rounds the tail's offset, because anchors store whole pixels.
    const float reach = std::max(0.0f, bubble->GetLocalRect().width / 2 - TailRoom);
    // The tail moves against the shift, so that it keeps pointing at the speaker, but stays within
    // the balloon's width. With a shift of 40 and a reach of 30, it moves to -30. In a very narrow
    // balloon the reach is 0 and the tail stays in its place. With takesTail it simply goes along
    // with the balloon.
    const float tailOffset = takesTail ? 0 : std::round(std::clamp(-offset.x, -reach, reach));
    const float tailChange = tailOffset - std::exchange(tailShift, tailOffset);
    // The tail of a lifted speech balloon grows down to the speaker. The dots below a thought balloon can't be
    // stretched.
    const int growth = takesTail || kind == ePrefabKind::Dialog02 ? 0 : int(std::max(0.0f, offset.y));
    if (UIWidget* widget = tail ? tail->Get<UIWidget>() : nullptr) {
        widget->Move({tailChange, 0});
        // Moves the lower edge by the difference to the last growth. If the growth rises from 5 to
        // 12, the edge goes down by 7.
        widget->bottom.absolute += std::exchange(tailGrowth, growth) - growth;
        constexpr int MostBend = 12;  // how far the bent tail can be stretched before it looks crooked
        if (kind == ePrefabKind::Dialog01)
            VtUtil::SetSpriteName(tail->Get<Sprite>(), growth > MostBend ? "balloon_tail_long" : "balloon_tail");
    }
}

float VtUIWindowBalloonDialog::GlideTo(float wantedLift) {
    constexpr float LeastSpeed = 300, PartPerSecond = 6;
    // A gap of at least one frame since the last call starts a new glide, which jumps to its goal.
    // If the last call was in frame 100, a call in frame 101 glides and a call in frame 102 jumps.
    const bool isNew = std::exchange(lastGlide, Clock::FrameNumber()) < Clock::FrameNumber() - 1;
    // The speed falls with the distance, but not below 300 per second, so the glide does reach its
    // goal. At a distance of 100 the speed is 600, which gives a step of 12 in a frame of 0.02
    // seconds. Call this once per frame, because a further call adds another step.
    const float step = std::max(LeastSpeed, PartPerSecond * std::abs(wantedLift - lift)) * Clock::FrameTime();
    return lift = isNew ? wantedLift : std::clamp(wantedLift, lift - step, lift + step);
}

void VtUIWindowBalloonDialog::SetName(const std::string& charName, const std::string& title, const Color& NameColor,
                                      bool withAlign) {
    VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
    // If the options aren't available, names and titles stay hidden.
    const bool areNamesShown = files && files->GameOption().Title_Show();
    constexpr size_t longestName = 40;  // so that another player's very long name doesn't widen the label too much
    ShowText(Label_Name, areNamesShown ? std::string(Utf16Prefix(charName, longestName)) : std::string());
    if (Label_Name && areNamesShown && !charName.empty()) {
        Label_Name->SetColor(NameColor);
        // A colour counts as dark if its channels average less than 0.6. It then gets a white
        // effect colour, and a brighter one gets brown.
        const bool isDark = NameColor.r + NameColor.g + NameColor.b < 1.8f;
        Label_Name->SetEffectColor(isDark ? Color(1) : Color{0.27f, 0.16f, 0.12f, 1});
    }
    ShowText(Label_Title, areNamesShown ? title : std::string());
    // Makes the next ShowLine set the new texts to their final alpha without a fade.
    isNameNew = isTitleNew = true;
    if (withAlign) ReAlign();
}

void VtUIWindowBalloonDialog::SetBubble(bool active, bool instant, bool isSimulate) const {
    for (const Ref<VtUITweenAnimPlayer>& piece : Dialog_TweenPlayerList)
        if (piece) piece->SetActiveWithTween(active, instant, isSimulate);
}

void VtUIWindowBalloonDialog::PlayBubble(bool shows) {
    status = shows ? eDialogStatus::ShowAction : eDialogStatus::HideAction;
    SetBubble(shows, false, false);
    float duration = 0;
    // The pieces animate together, so the longest one decides when `status` changes.
    for (const Ref<VtUITweenAnimPlayer>& piece : Dialog_TweenPlayerList)
        if (piece)
            duration = std::max(duration, shows ? piece->SelfEnableTotalDuration() : piece->SelfDisableTotalDuration());
    const auto end = [this, shows] { status = shows ? eDialogStatus::Show : eDialogStatus::Hide; };
    // If the balloon is shown again while it is still closing, the old call would set `status` to
    // Hide on an open balloon.
    CancelCalls(BubbleAnimationEnd);
    if (duration > 0)
        CallLater(duration, end, BubbleAnimationEnd);
    else
        end();
}

void VtUIWindowBalloonDialog::SetDialogText(eVtUISubState subState, const std::string& msg, float duration,
                                            Callback<> onClick, bool allowOverlapTweenEnable,
                                            bool allowOverlapTweenDisable) {
    OnClickFunc = std::move(onClick);
    CloseEmotion();
    SettingCollider(bool(OnClickFunc));
    if (Dialog_SubState) Dialog_SubState->SetState(subState);
    // Each new text restarts the countdown, which also runs during the opening animation.
    AutoHideDialogDuration = duration;
    ElapsedDailogSeconds = 0;
    if (msg.empty()) {
        // After Init the status is None, which counts as neither hidden nor shown. An empty text
        // then still plays the closing animation.
        const bool isHidden = status == eDialogStatus::HideAction || status == eDialogStatus::Hide;
        if (!isHidden || allowOverlapTweenDisable) PlayBubble(false);
        return;
    }
    const bool isShown = status == eDialogStatus::ShowAction || status == eDialogStatus::Show;
    // If the balloon is already open, a new text normally just replaces the old one and is laid
    // out again, without a new animation.
    const bool beginsAnew = !isShown || allowOverlapTweenEnable;
    // ReAlign must measure the fully open speech balloon.
    if (beginsAnew) SetBubble(true, true, true);
    VtUtil::SetLabelText(Label_Dialog.Get(), msg);
    ReAlign();
    if (!beginsAnew) return;
    // Closes the balloon again after measuring, so that PlayBubble opens it from the start.
    SetBubble(false, true, true);
    PlayBubble(true);
}

// In the photo mode, VtInputManager handles the tap.
void VtUIWindowBalloonDialog::OnClick_Dialog() {
    if (VtUIMode::Current() != eVtUIMode::Screenshot) OnClickFunc();
}

void VtUIWindowBalloonDialog::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (AutoHideDialogDuration == Forever) return;
    ElapsedDailogSeconds += Clock::FrameTime();
    if (ElapsedDailogSeconds <= AutoHideDialogDuration) return;
    // Cleared before closing, so that the next frames don't start the closing animation again.
    // With a duration of 2 seconds, the first frame that brings the sum above 2 closes the
    // balloon.
    AutoHideDialogDuration = Forever;
    PlayBubble(false);
}

// Call this after SetDialogText, which closes the emotion icon.
void VtUIWindowBalloonDialog::SetDialogEmotion(eVtUISubState subState, const std::string& IconName) {
    if (Dialog_SubState) Dialog_SubState->SetState(subState);
    VtUtil::SetActive(EmotionBalloon.Get(), true);
    VtUtil::SetSpriteName(EmotionIcon.Get(), IconName);
    // The icon changes what has to be laid out, so the alignment is made anew.
    ReAlign();
}

void VtUIWindowBalloonDialog::CloseEmotion() { VtUtil::SetActive(EmotionBalloon.Get(), false); }

// The instant way goes straight to the last hook, without the window's hide action, and so ignores
// the window's lock. The other way goes through CloseWindow and reaches OnHideAfter when the
// window has been hidden.
void VtUIWindowBalloonDialog::CloseBalloon(bool instant) {
    if (instant)
        OnHideAfter();
    else
        CloseWindow();
}

void VtUIWindowBalloonDialog::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // Lets go of the callback and what it holds, so that it can't be run for the next speaker.
    OnClickFunc = nullptr;
    if (!VtUIGlobalDialogMgr::IsInstancing()) return;
    // The handover comes last, because the manager may reuse the balloon from here on.
    if (VtUIGlobalDialogMgr* dialogs = VtUIGlobalDialogMgr::Get()) dialogs->Despawn_Dialog(this);
}
