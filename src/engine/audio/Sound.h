// Sounds and the objects that play them. Where a sound is in its course follows the game's clock; the loudspeaker
// only follows along. So everything works, and takes the same time, on a device without sound and in tests.
#pragma once

#include <span>

#include "engine/scene/Asset.h"
#include "engine/scene/Component.h"

// A sound or piece of music. An OGG file stays packed until it is first heard.
class Sound final : public Asset {
    CLASS_TYPE(Sound)

public:
    // From the bytes of an OGG or WAV file; none, and a line in the log, when they are no such thing.
    static Ref<Sound> Make(std::string name, std::span<const std::byte> file);
    ~Sound() override;
    float GetLength() const { return length; }  // in seconds

private:
    friend class SoundSource;
    Sound() = default;
    void* GetChunk();  // decodes if need be; null when there is nothing to hear

    std::vector<std::byte> packed;
    void* chunk = nullptr;
    float length = 0;
};

// Plays one sound at a time.
class SoundSource final : public Component {
    CLASS_TYPE(SoundSource)

public:
    ~SoundSource() override;

    Ref<Sound> sound;
    float volume = 1;
    bool loop = false;

    // From the beginning. Nothing without a sound, or on an object that is switched off.
    void Play();
    void Pause();
    void Resume();
    void Stop();
    // False from the sound's natural end on, and while it is paused.
    bool IsPlaying() const { return state == State::Playing; }
    bool IsPaused() const { return state == State::Paused; }
    float GetTime() const { return time; }
    // Brings the volume to a value over some seconds of real time, and stops there if asked to.
    void FadeTo(float wanted, float seconds, bool thenStop = false);

protected:
    void OnFrame() override;
    void OnDisabled() override { Stop(); }

private:
    enum class State : uint8_t { Stopped, Playing, Paused };
    void Silence();
    bool HasChannel() const;

    State state = State::Stopped;
    float time = 0;
    int channel = -1;
    float fadeFrom = 0, fadeTo = 0, fadeTime = 0, fadeLength = 0;
    bool stopAfterFade = false;
};

namespace Audio {

// Opens the loudspeaker, or a silent stand-in when there is none or none is wanted. Sounds can be made only after it.
void Open(bool silent = false);
void Close();
// For all sounds together, while the application is in the background.
void SetPaused(bool paused);

}  // namespace Audio
