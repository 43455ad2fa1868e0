// Simulates a player's touches, for tests and demonstrations. Each step runs one engine frame, so events are dispatched
// in the usual order.
//
//     TouchPlayer player;
//     player.Tap(*buyButton);
//     player.Press(*row).MoveBy({0, 300}, 10).Release();
#pragma once

#include "engine/ui/Touch.h"

class TouchPlayer {
public:
    // `pointer` is the number of a finger, or a mouse button such as InputEvent::LeftButton.
    explicit TouchPlayer(int pointer = 0) : pointer(pointer) {}
    float frameSeconds = 1 / 60.0f;

    // The middle of a widget or of any other object, on the screen.
    static glm::vec2 PointOf(const Node& object);

    TouchPlayer& Press(glm::vec2 point);
    TouchPlayer& Press(const Node& object) { return Press(PointOf(object)); }
    // Moves in equal steps, one per frame.
    TouchPlayer& MoveTo(glm::vec2 point, int steps = 1);
    TouchPlayer& MoveTo(const Node& object, int steps = 1) { return MoveTo(PointOf(object), steps); }
    TouchPlayer& MoveBy(glm::vec2 way, int steps = 1) { return MoveTo(position + way, steps); }
    TouchPlayer& Wait(float seconds);
    TouchPlayer& Release();
    TouchPlayer& Tap(glm::vec2 point) { return Press(point).Release(); }
    TouchPlayer& Tap(const Node& object) { return Press(object).Release(); }

    TouchPlayer& Scroll(const Node& object, float amount);
    TouchPlayer& Strike(Key key, bool shift = false, bool control = false);
    TouchPlayer& Type(std::string_view text);

private:
    TouchPlayer& Play(InputEvent event);

    int pointer;
    glm::vec2 position{0};
};
