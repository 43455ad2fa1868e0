// A sound that plays while a lucky box is opened or while its result is shown.
#pragma once

#include "engine/scene/Node.h"

class SoundSource;
class Template;

struct LuckyBoxSound {
    void Play();
    // Ends the sound if it loops.
    void Stop();

    Ref<Template> SoundAsset;
    float SoundDelay = 0;  // in seconds; the window waits that long before it calls Play
    bool isBGM = true;     // obeys the music switch instead of the effects switch
    RECORD_TYPE(LuckyBoxSound)

private:
    Ref<SoundSource> m_instance;
};
