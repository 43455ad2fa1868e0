/*
 * Turns a player's simulated steps into input events and engine frames. The steps that send input
 * end in Play, which stamps the event with the pointer and the last position, queues it in Touch
 * and runs the frame that dispatches it. The position persists between calls, so Release lets go
 * wherever the last Press or MoveTo ended.
 */
#include "engine/ui/TouchPlayer.h"

#include "engine/scene/Engine.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIWidget.h"

glm::vec2 TouchPlayer::PointOf(const Node& object) {
    const UICamera* camera = UICamera::FindForLayer(object.GetLayer());
    if (!camera) return glm::vec2(0);
    const UIWidget* widget = object.Get<UIWidget>();
    // A widget's node need not lie at the middle of its rectangle, so the rectangle's centre is
    // converted instead.
    const glm::vec3 middle = widget ? object.ToWorld({widget->GetLocalRect().Center(), 0}) : object.GetPosition();
    return glm::vec2(camera->GetCamera().WorldToScreen(middle));
}

TouchPlayer& TouchPlayer::Play(InputEvent event) {
    event.pointer = pointer;
    event.position = position;
    Touch::Feed(event);
    Engine::Frame(frameSeconds);
    return *this;
}

TouchPlayer& TouchPlayer::Press(glm::vec2 point) {
    position = point;
    return Play({.kind = InputEvent::Kind::PointerDown});
}

TouchPlayer& TouchPlayer::MoveTo(glm::vec2 point, int steps) {
    const glm::vec2 from = position;
    for (int step = 1; step <= steps; ++step) {
        position = glm::mix(from, point, float(step) / float(steps));
        Play({.kind = InputEvent::Kind::PointerMove});
    }
    return *this;
}

TouchPlayer& TouchPlayer::Wait(float seconds) {
    // Runs whole frames, so the time is rounded up: 0.04 seconds at 60 frames per second take 3
    // frames.
    for (float passed = 0; passed < seconds; passed += frameSeconds) Engine::Frame(frameSeconds);
    return *this;
}

TouchPlayer& TouchPlayer::Release() { return Play({.kind = InputEvent::Kind::PointerUp}); }

TouchPlayer& TouchPlayer::Scroll(const Node& object, float amount) {
    position = PointOf(object);
    return Play({.kind = InputEvent::Kind::Wheel, .amount = amount});
}

TouchPlayer& TouchPlayer::Strike(Key key, bool shift, bool control) {
    // Both events are queued before the single frame runs, so the key goes down and up within it.
    Touch::Feed({.kind = InputEvent::Kind::KeyDown, .key = key, .shift = shift, .control = control});
    return Play({.kind = InputEvent::Kind::KeyUp, .key = key});
}

TouchPlayer& TouchPlayer::Type(std::string_view text) {
    return Play({.kind = InputEvent::Kind::Text, .text = std::string(text)});
}
