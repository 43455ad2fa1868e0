// Plays sound effects: short audio objects that a pool lends out.
#pragma once

#include "core/Singleton.h"

class SoundSource;

class VtSoundMgr final : public VtSingleton<VtSoundMgr> {
    CLASS_TYPE(VtSoundMgr)

public:
    // Plays the template of that name from the bundle "Sound". Null when effects are switched off, the play limit is
    // reached or there is no such template. A Ref to the source reads null once it has gone back to the pool.
    SoundSource* Play(const std::string& templateName);
};
