// Plays a sound when its object is enabled. A looping sound stops when the object is disabled. The sound starts at the
// end of the frame, so that windows make no sound when they are created and hidden again at once.
#pragma once

#include "engine/asset/Template.h"
#include "engine/audio/Sound.h"

class VtSoundPlay final : public Component {
    CLASS_TYPE(VtSoundPlay)

public:
    // Starts the sound. Does nothing while an earlier loop is still running.
    void Play();
    // The looping sound that Play has started, or null.
    SoundSource* soundInst() const { return mWeaksoundInst.Get(); }
    void SetSoundInst(SoundSource* source) { mWeaksoundInst = source; }

    Ref<Template> soundPrefab;

private:
    void OnEnabled() override { isDue = true; }
    void OnLateFrame() override;
    void OnDisabled() override;

    Ref<SoundSource> mWeaksoundInst;
    bool isDue = false;
};
