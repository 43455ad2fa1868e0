// Lists the sounds and the music that are playing.
#pragma once

#include "engine/audio/Sound.h"
#include "engine/scene/Engine.h"
#include "game/sound/VtAmbience.h"
#include "game/sound/VtBGMPlay.h"

// Returns the names of the clips that can be heard, in alphabetical order. Leaves out the field's ambient sound, which
// plays all the time. The music of the home is always called "home".
inline std::vector<std::string> Heard() {
    std::vector<std::string> names;
    for (const SoundSource* source : Engine::FindAll<SoundSource>())
        if (source->IsPlaying() && source->volume > 0 && !source->Get<VtAmbience>())
            names.push_back(source->Get<VtBGMPlay>() && source->GetNode().name == "home" ? "home"
                                                                                         : source->sound->name);
    std::ranges::sort(names);
    return names;
}
