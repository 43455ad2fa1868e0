/*
 * Turns a value from 0 to 1 into a bar's geometry, and touches back into values. A new value goes
 * through ProgressBar::Set, which limits and rounds it, redraws with the virtual ForceUpdate and
 * then runs the listeners. Drawing and touch both measure against GetTrack, the bar's full-size
 * rectangle in its parent's space. Slider's touch handlers ask the virtual FindValue, which
 * ScrollBar overrides because its bar has a length of its own.
 */
#include "engine/ui/Slider.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UIRoot.h"

ENUM_VALUES(BarDirection, {"LeftToRight", 0}, {"RightToLeft", 1}, {"BottomToTop", 2}, {"TopToBottom", 3})
DESCRIBE(ProgressBar, Component, FIELD(foreground), FIELD(background), FIELD(thumb), FIELD(direction),
         FIELD(numberOfSteps), FIELD(onChange), PROPERTY(Value))
DESCRIBE(Slider, ProgressBar, FIELD(onDragFinished))
HANDLERS(Slider, HANDLER(StepDown), HANDLER(StepUp))
DESCRIBE(ScrollBar, Slider, PROPERTY(BarSize))

Ref<ProgressBar> ProgressBar::current;

void ProgressBar::Set(float wanted, bool tell) {
    // NaN must not get through: it equals nothing, so the comparison below would report a change
    // on each call.
    wanted = std::isfinite(wanted) ? std::clamp(wanted, 0.0f, 1.0f) : 0;
    // With 5 steps the values are 0.25 apart: 0.6 becomes round(2.4) / 4 = 0.5.
    if (numberOfSteps > 1) wanted = std::round(wanted * float(numberOfSteps - 1)) / float(numberOfSteps - 1);
    if (value == wanted) return;
    value = wanted;
    if (IsRunning()) ForceUpdate();
    if (!tell) return;
    // A listener may set another bar's value, so `current` goes back to the outer bar afterwards,
    // not to null.
    struct Running {
        Ref<ProgressBar> before;
        ~Running() { current = before; }
    } running{std::exchange(current, this)};
    onChange();
}

float ProgressBar::GetAlpha() const {
    return foreground ? foreground->GetAlpha() : background ? background->GetAlpha() : 1;
}

void ProgressBar::SetAlpha(float alpha) {
    if (foreground) foreground->SetAlpha(alpha);
    if (background) background->SetAlpha(alpha);
    if (UIWidget* knob = thumb ? thumb->Get<UIWidget>() : nullptr) knob->SetAlpha(alpha);
}

// ShowPart shrinks the very rectangle that is measured here. An unanchored bar is therefore
// measured once, at full size, and the result is kept. An anchored bar gets its full size back
// from UpdateAnchors, so it can be measured on each call.
Rect ProgressBar::GetTrack() {
    UIWidget* bar = foreground ? foreground.Get() : background.Get();
    if (!bar) return {};
    const bool follows = bar->IsAnchored();
    if (whole && !follows) return *whole;
    if (follows) {  // updates the anchors only here, because automatic updates would undo ShowPart
        bar->UpdateAnchors();
        bar->anchorUpdate = AnchorUpdate::OnEnable;
    }
    Rect place = bar->GetLocalRect();
    place.x += bar->GetNode().GetLocalPosition().x, place.y += bar->GetNode().GetLocalPosition().y;
    whole = place;
    return place;
}

// Shows only the part of the bar between two values from 0 to 1.
void ProgressBar::ShowPart(float from, float to) {
    const Rect track = GetTrack();
    // Mirrors the range: 0.2 to 0.5 becomes 0.5 to 0.8.
    if (IsTurned()) from = 1 - std::exchange(to, 1 - from);
    if (foreground) {
        Sprite* filled = foreground->Get<Sprite>();
        if (filled && filled->GetShape() == SpriteShape::Filled) {
            filled->SetFillAmount(to - from);
        } else {
            Rect part = track;
            if (IsUpright())
                part.y += track.height * from, part.height *= to - from;
            else
                part.x += track.width * from, part.width *= to - from;
            foreground->SetRect(part);
        }
    }
}

void ProgressBar::ForceUpdate() {
    const Rect track = GetTrack();
    Sprite* picture = foreground ? foreground->Get<Sprite>() : nullptr;
    if (picture && picture->GetShape() == SpriteShape::Sliced && direction == BarDirection::LeftToRight) {
        // A very short bar would squash its round ends, so the left part of a longer bar is shown instead.
        const float length = track.width * value;
        // On a track of 200 by 20, the value 0.05 gives a length of 10. The bar is drawn 40 long,
        // and the fill amount 10 / 40 makes the Sprite cut it off at 10.
        const float drawn = length > 0 && length < track.height ? std::min(track.height * 2, track.width) : length;
        ShowPart(0, drawn > 0 ? drawn / track.width : 0);
        picture->SetFillAmount(drawn > 0 ? length / drawn : 1);
    } else {
        ShowPart(0, value);
    }
    UIWidget* bar = foreground ? foreground.Get() : background.Get();
    if (!thumb || !bar || !bar->GetNode().GetParent()) return;
    const float part = IsTurned() ? 1 - value : value;
    const Node& space = *bar->GetNode().GetParent();
    // The thumb may have a different parent than the bar, so its place goes through world space.
    // Only the coordinate along the bar changes.
    glm::vec3 place = space.ToLocal(thumb->GetPosition());
    if (IsUpright())
        place.y = track.y + track.height * part;
    else
        place.x = track.x + track.width * part;
    thumb->SetPosition(space.ToWorld(place));
}

void Slider::OnCreated() {
    if (!thumb || thumb == &GetNode()) return;
    TouchListener& listener = thumb->GetOrAdd<TouchListener>();
    listener.onPress.AddOnce({this, &Slider::PressThumb});
    listener.onDrag.AddOnce({this, &Slider::DragThumb});
}

void Slider::Step(float direction) {
    // SetValue runs listeners that may destroy this slider, so `self` is checked before
    // onDragFinished is used.
    const Ref<Slider> self(this);
    SetValue(GetValue() + direction / float(numberOfSteps > 1 ? numberOfSteps - 1 : 10));
    if (self) onDragFinished();
}

float Slider::FindValue() {
    const UIWidget* bar = foreground ? foreground.Get() : background.Get();
    const Ref<UICamera> camera = Touch::Current().camera;
    if (!bar || !camera || !bar->GetNode().GetParent()) return GetValue();
    const Rect track = GetTrack();
    const glm::vec3 point =
        bar->GetNode().GetParent()->ToLocal(camera->GetCamera().ScreenToWorld({Touch::Current().position, 0}));
    // Can lie outside 0 to 1 if the touch is beyond the track; Set limits it. The minimum of 1
    // prevents division by zero.
    const float part = IsUpright() ? (point.y - track.y) / std::max(track.height, 1.0f)
                                   : (point.x - track.x) / std::max(track.width, 1.0f);
    return IsTurned() ? 1 - part : part;
}

void Slider::OnPress(bool pressed) {
    if (!IsRunning()) return;
    grip = 0;
    if (pressed)
        SetValue(FindValue());
    else
        onDragFinished();
}

void Slider::OnDrag(glm::vec2) {
    if (IsRunning()) SetValue(FindValue() - grip);
}

// If the value is 0.5 and the touch is at 0.53, grip is 0.03. Dragging to 0.63 then gives 0.6, so
// the thumb keeps its distance from the finger.
void Slider::PressThumb(bool pressed) {
    if (!IsRunning()) return;
    if (pressed)
        grip = FindValue() - GetValue();
    else
        onDragFinished();
}

void Slider::DragThumb(glm::vec2 delta) { OnDrag(delta); }

void ScrollBar::SetBarSize(float wanted) {
    wanted = std::clamp(wanted, 0.0f, 1.0f);
    if (barSize == wanted) return;
    barSize = wanted;
    if (IsRunning()) ForceUpdate();
}

void ScrollBar::ForceUpdate() {
    // The bar travels only over the space it leaves free: with size 0.2, the value 0.5 shows 0.4
    // to 0.6.
    const float begin = GetValue() * (1 - barSize);
    ShowPart(begin, begin + barSize);
}

float ScrollBar::FindValue() {
    if (barSize >= 1) return 0;
    // Inverts ForceUpdate so that the bar's middle lands on the touch: with size 0.2, a touch at
    // 0.7 gives 0.6 / 0.8 = 0.75, which shows 0.6 to 0.8.
    return (Slider::FindValue() - barSize * 0.5f) / (1 - barSize);
}
