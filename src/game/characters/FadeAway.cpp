/*
 * Lowers the character's alpha in step with the frame time, from 1 through 0.5 after 0.125
 * seconds, and ends early if the character is gone.
 */
#include "game/characters/FadeAway.h"

#include "engine/scene/Clock.h"
#include "game/characters/VtObjectHandler.h"

Routine FadeAway(Ref<VtObjectHandler> character) {
    constexpr float FadeSeconds = 0.25f;
    for (float rest = FadeSeconds; rest > 0 && character; rest -= Clock::FrameTime()) {
        character->SettingVisibleColor({glm::vec3(1), rest / FadeSeconds});
        co_await NextFrame();
    }
}
