/*
 * Keeps a toggle's value, shows it through a sprite's alpha and reports changes. SetValue, clicks
 * and the first frame lead to Set, which turns off the other toggles of the group, updates the
 * sprite and then runs onChange. ToggledObjects listens there and switches nodes to match. Groups
 * are found through a shared list of enabled toggles.
 */
#include "engine/ui/Toggle.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"

DESCRIBE(Toggle, Component, FIELD(group), FIELD(canBeNone), FIELD(startsActive), FIELD(activeSprite),
         FIELD(invertsSprite), FIELD(instant), FIELD(onChange))
DESCRIBE(ToggledObjects, Component, FIELD(activate), FIELD(deactivate))
HANDLERS(Toggle, HANDLER(OnClick))
HANDLERS(ToggledObjects, HANDLER(Toggle))

namespace {
constexpr float FadeSeconds = 0.15f;
// The list is never deleted, so toggles disabled during program exit can still use it.
std::vector<Toggle*>& Running() {
    static auto& all = *new std::vector<Toggle*>;
    return all;
}
}  // namespace

void Toggle::OnEnabled() { Running().push_back(this); }
void Toggle::OnDisabled() {
    std::erase(Running(), this);
    if (started) ShowValue(true);
}

void Toggle::OnFirstFrame() {
    if (started) return;
    started = true;
    // Starts from the opposite value, so that Set sees a change and runs the listeners. With
    // startsActive true, value goes from false to true.
    value = !startsActive;
    const bool wasInstant = std::exchange(instant, true);
    Set(startsActive, true);
    instant = wasInstant;
}

Toggle* Toggle::GetActive(int group) {
    for (Toggle* toggle : Running())
        if (toggle->group == group && toggle->GetValue()) return toggle;
    return nullptr;
}

void Toggle::Set(bool wanted, bool tell) {
    if (!started) {
        startsActive = wanted;
        return;
    }
    if (value == wanted) return;
    value = wanted;
    if (value && group != 0) {
        // Collected first, because listeners run by the inner Set may change the list. A member
        // that hasn't started only gets startsActive = false, so of two that start active, the
        // first to start stays on.
        std::vector<Ref<Toggle>> others;
        for (Toggle* other : Running())
            if (other != this && other->group == group && other->GetValue()) others.push_back(other);
        for (const Ref<Toggle>& other : others)
            if (other) other->Set(false, tell);
    }
    ShowValue(instant);
    if (tell) TellChange();
}

void Toggle::TellChange() {
    // The destructor below puts the previous toggle back, also after nested calls.
    const Ref<Toggle> before = std::exchange(current, this);
    struct Running {
        Ref<Toggle> before;
        ~Running() { current = before; }
    } running{before};
    onChange();
}

void Toggle::OnClick() {
    if (!IsRunning() || (value && group != 0 && !canBeNone)) return;
    if (Touch::Current().isSecond && Get<ToggledObjects>()) return;  // a double tap must not switch the objects back
    Set(!value, true);
}

void Toggle::ShowValue(bool atOnce) {
    fading.Stop();
    if (!activeSprite) return;
    const float to = value != invertsSprite ? 1 : 0;
    if (atOnce || !IsRunning())
        activeSprite->SetAlpha(to);
    else if (activeSprite->GetAlpha() != to)
        fading = Start(Fade(to));
}

Routine Toggle::Fade(float to) {
    while (activeSprite && activeSprite->GetAlpha() != to) {
        co_await NextFrame();
        if (!activeSprite) co_return;
        // A frame of 0.03 s gives a step of 0.2. From 0.9, min then gives exactly 1, which ends
        // the loop.
        const float step = Clock::UnscaledFrameTime() / FadeSeconds, now = activeSprite->GetAlpha();
        activeSprite->SetAlpha(to > now ? std::min(now + step, to) : std::max(now - step, to));
    }
}

void ToggledObjects::OnCreated() {
    if (::Toggle* toggle = Get<::Toggle>()) toggle->onChange.AddOnce({this, &ToggledObjects::Toggle});
}

void ToggledObjects::Toggle() {
    const ::Toggle* toggle = Get<::Toggle>();
    if (toggle && IsEnabled()) SetActive(toggle->GetValue(), toggle->instant);
}

void ToggledObjects::Set(Node* object, bool state, bool) {
    if (object && object->IsActive() != state) object->SetActive(state);
}

void ToggledObjects::SetActive(bool active, bool instant) {
    for (const Ref<Node>& object : List<Ref<Node>>(activate)) Set(object.Get(), active, instant);
    for (const Ref<Node>& object : List<Ref<Node>>(deactivate)) Set(object.Get(), !active, instant);
}
