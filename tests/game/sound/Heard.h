// What the audio layer is playing.
#pragma once

#include "engine/audio/Sound.h"
#include "engine/scene/Engine.h"

// The names of the clips that play at a volume above 0, in alphabetical order.
inline std::vector<std::string> Heard() {
    std::vector<std::string> names;
    for (const SoundSource* source : Engine::FindAll<SoundSource>())
        if (source->IsPlaying() && source->volume > 0) names.push_back(source->sound->name);
    std::ranges::sort(names);
    return names;
}
