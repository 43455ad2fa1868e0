// Sounds and the component that plays them. The game's clock, not the audio device, decides when a sound ends. So the
// game behaves the same without audio, as in tests.
#pragma once

#include <span>

#include "engine/scene/Asset.h"
#include "engine/scene/Component.h"

// A sound or piece of music. An OGG file stays packed until it is first heard.
class Sound final : public Asset {
    CLASS_TYPE(Sound)

public:
    // Makes a sound from an OGG or WAV file. If the file can't be read, logs an error and returns null.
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

    // Plays from the beginning. Does nothing without a sound, or while IsRunning is false.
    void Play();
    void Pause();
    void Resume();
    void Stop();
    // Whether the sound plays: false once it has ended, and while it is paused.
    bool IsPlaying() const { return state == State::Playing; }
    bool IsPaused() const { return state == State::Paused; }
    float GetTime() const { return time; }
    // Fades the volume over some seconds of real time, then optionally stops.
    void FadeTo(float wanted, float seconds, bool thenStop = false);

protected:
    void OnFrame() override;
    void OnDisabled() override { Stop(); }

private:
    enum class State : uint8_t { Stopped, Playing, Paused };
    void TakeChannel();
    void Silence();
    void ApplyVolume() const;
    bool HasChannel() const;

    State state = State::Stopped;
    float time = 0;
    int channel = -1;
    int opening = 0;  // compared with `openings` in Sound.cpp, to notice that the device was reopened
    float fadeFrom = 0, fadeTo = 0, fadeTime = 0, fadeLength = 0;
    bool stopAfterFade = false;
};

namespace Audio {

// Opens the audio device. Without a device, or if `silent` is set, sounds play silently. Call Open before making any
// Sound. A lost device is reopened as soon as possible. Looped and long sounds then start again.
void Open(bool silent = false);
void Close();
// Pauses all sounds, for when the application is in the background.
void SetPaused(bool paused);

}  // namespace Audio
