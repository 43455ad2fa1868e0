// Chooses the Korean or the English clip for the object's audio source, by the language of the texts.
#pragma once

#include "engine/audio/Sound.h"

class VtLanguageSoundControl final : public Component {
    CLASS_TYPE(VtLanguageSoundControl)

public:
    // The clip for the current language: the English one for every language but Korean.
    Ref<Sound> GetAudioClip() const;
    // Releases the clip that isn't selected, so that it can be unloaded.
    void RemoveUnUsedAudioClip(Ref<Sound> selected);

    Ref<Sound> sound_Kor, sound_Eng;

private:
    void OnCreated() override;
};
