// What the audio layer is playing.
#pragma once

#include "engine/audio/Sound.h"
#include "engine/scene/Engine.h"
#include "game/sound/VtAmbience.h"
#include "game/sound/VtBGMPlay.h"

// The names of the clips that play at a volume above 0, in alphabetical order, except for the birds on the field, which
// never stop. The home's music counts as "home", whichever piece the player has chosen.
inline std::vector<std::string> Heard() {
    std::vector<std::string> names;
    for (const SoundSource* source : Engine::FindAll<SoundSource>())
        if (source->IsPlaying() && source->volume > 0 && !source->Get<VtAmbience>())
            names.push_back(source->Get<VtBGMPlay>() && source->GetNode().name == "home" ? "home"
                                                                                         : source->sound->name);
    std::ranges::sort(names);
    return names;
}
