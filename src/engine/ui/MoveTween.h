// Moves an object to a place in the world, in game time. The camera uses it to glide to a place, for example. StopAll
// stops all MoveTweens, but no tweens of the interface.
#pragma once

#include "engine/ui/Tween.h"

class MoveTween final : public Component {
    CLASS_TYPE(MoveTween)

public:
    // Starts to move an object to `target`. An earlier move of the object ends. onStep is called after every change of
    // the position. onComplete is called when the object has arrived.
    static void Begin(Node& object, glm::vec3 target, float seconds, TweenMethod method, Callback<> onStep = {},
                      Callback<> onComplete = {});
    // Stops all moves; the objects stay where they are. May be called from onStep.
    static void StopAll();

protected:
    void OnFrame() override;

private:
    glm::vec3 from{0}, to{0};
    float duration = 0, elapsed = 0;
    TweenMethod method = TweenMethod::Linear;
    Callback<> onStep, onComplete;
};
