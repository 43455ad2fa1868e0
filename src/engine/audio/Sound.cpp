#include "engine/audio/Sound.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include "engine/asset/Assets.h"
#include "engine/asset/Fields.h"
#include "engine/base/Log.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"

DESCRIBE_EMPTY(Sound, Asset)
DESCRIBE(SoundSource, Component, FIELD(sound), FIELD(volume), FIELD(loop))

namespace {
constexpr int rate = 44100, channels = 2, channelCount = 48;
bool open = false, audible = false;
int openings = 0;  // how often the device was reopened
std::string driver;
// Whether the sound server has ended or the headphones were pulled out. Any thread may set it.
std::atomic<bool> isLost = false;

int NoteLoss(void*, SDL_Event* event) {
    if (event->type == SDL_AUDIODEVICEREMOVED && !event->adevice.iscapture && event->adevice.which != 0) isLost = true;
    return 1;
}

// Opens the device of a named audio driver; null lets the library choose one.
bool OpenWith(const char* name) {
    if (name) SDL_setenv("SDL_AUDIODRIVER", name, 1);
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    if (Mix_OpenAudio(rate, AUDIO_S16SYS, channels, 1024) == 0) return true;
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
}

// The source of the latest sound on each channel. The mixer reuses a channel as soon as its sound is over.
std::array<const SoundSource*, channelCount> players{};

// A stopped sound fades out over fadeSamples, to avoid a click. The channel stops after fadeMilliseconds.
// fadeMilliseconds is longer than the fade, because the mixer stands still while music is decoded.
constexpr int fadeSamples = rate / 40, fadeMilliseconds = 500;
std::array<int, channelCount> fadedSamples{};

void FadeOut(int channel, void* stream, int bytes, void*) {
    int& faded = fadedSamples[size_t(channel)];
    const std::span samples(static_cast<int16_t*>(stream), size_t(bytes) / sizeof(int16_t));
    for (size_t i = 0; i < samples.size(); i += channels, faded = std::min(faded + 1, fadeSamples))
        for (int16_t& sample : samples.subspan(i, std::min<size_t>(channels, samples.size() - i)))
            sample = int16_t(sample * (fadeSamples - faded) / fadeSamples);
}

// The length of an OGG Vorbis file in seconds; 0 for any other file. The first page of the file holds the sample rate,
// and the last page holds the sample count.
float OggSeconds(std::span<const std::byte> file) {
    constexpr size_t headerAt = 28, rateAt = 40, sampleCountAt = 6;
    constexpr std::string_view pageMark("OggS\0", 5);
    const std::string_view bytes(reinterpret_cast<const char*>(file.data()), file.size());
    if (bytes.size() < rateAt + 4 || !bytes.starts_with(pageMark) || !bytes.substr(headerAt).starts_with("\1vorbis"))
        return 0;
    const size_t lastPage = bytes.rfind(pageMark, bytes.size() - sampleCountAt - 8);
    uint32_t samplesPerSecond = 0;
    int64_t samples = 0;
    std::memcpy(&samplesPerSecond, &bytes[rateAt], 4);
    std::memcpy(&samples, &bytes[lastPage + sampleCountAt], 8);
    return samplesPerSecond > 0 && samples > 0 ? float(samples) / float(samplesPerSecond) : 0;
}

Mix_Chunk* Decode(const std::string& name, std::span<const std::byte> file) {
    Mix_Chunk* chunk = open ? Mix_LoadWAV_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1) : nullptr;
    if (!chunk) LogError("The sound \"" + name + "\" can't be read: " + (open ? Mix_GetError() : "sound is not open"));
    return chunk;
}

Ref<Asset> MakeSound(const AssetFile& file) { return Sound::Make(file.name, std::as_bytes(std::span(file.content))); }
const bool registered = (AssetKinds::Register(".ogg", {&Sound::type, MakeSound}), true);
}  // namespace

void Audio::Open(bool silent) {
    if (open) return;
    if (silent) SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // so that Ctrl-C still ends the program
    audible = !silent && OpenWith(nullptr);
    if (audible) {
        driver = SDL_GetCurrentAudioDriver();
        SDL_AddEventWatch(NoteLoss, nullptr);
    }
    open = audible || OpenWith("dummy");
    if (!open) return LogWarning(std::string("No sound: ") + Mix_GetError());
    Mix_AllocateChannels(channelCount);
}

void Audio::Close() {
    if (!open) return;
    Mix_HaltChannel(-1);
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    open = audible = false;
}

// Tries to reopen a lost audio device from time to time. Until this succeeds, the sounds go to a dummy device, and
// nothing is heard.
static void FindLostDevice() {
    constexpr Uint64 pause = 2000;  // milliseconds
    static Uint64 due = 0;
    if (!isLost || SDL_GetTicks64() < due) return;
    due = SDL_GetTicks64() + pause;
    Audio::Close();
    players.fill(nullptr);
    audible = OpenWith(driver.c_str());
    open = audible || OpenWith("dummy");
    if (!open) return;
    Mix_AllocateChannels(channelCount);
    if (!audible) return;
    isLost = false;
    ++openings;
}
static const bool joined = (Engine::On(Engine::Stage::Input, FindLostDevice), true);

void Audio::SetPaused(bool paused) {
    static bool isPaused = false;
    if (std::exchange(isPaused, paused) == paused) return;
    static std::array<bool, channelCount> heard;  // the channels that were playing when everything was paused
    for (int channel = 0; open && channel < channelCount; ++channel) {
        bool& wasHeard = heard[size_t(channel)];
        if (paused)
            wasHeard = Mix_Playing(channel) && !Mix_Paused(channel), Mix_Pause(channel);
        else if (std::exchange(wasHeard, false))
            Mix_Resume(channel);
    }
}

Ref<Sound> Sound::Make(std::string name, std::span<const std::byte> file) {
    const float oggSeconds = OggSeconds(file);
    Mix_Chunk* chunk = oggSeconds > 0 ? nullptr : Decode(name, file);
    if (oggSeconds == 0 && !chunk) return nullptr;
    Sound* sound = new Sound;
    sound->name = std::move(name);
    sound->chunk = chunk;
    sound->length = chunk ? float(chunk->alen) / (rate * channels * 2) : oggSeconds;
    if (!chunk) sound->packed.assign(file.begin(), file.end());
    return sound;
}

void* Sound::GetChunk() {
    if (audible && !packed.empty()) chunk = Decode(name, std::exchange(packed, {}));
    return chunk;
}

Sound::~Sound() {
    if (chunk && open) Mix_FreeChunk(static_cast<Mix_Chunk*>(chunk));  // also halts the channels that play it
}

SoundSource::~SoundSource() { Silence(); }

bool SoundSource::HasChannel() const { return open && channel >= 0 && players[size_t(channel)] == this; }

void SoundSource::ApplyVolume() const {
    if (HasChannel()) Mix_Volume(channel, int(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME));
}

void SoundSource::Silence() {
    if (HasChannel()) {
        const bool isHeard = time > 0 && sound && time < sound->GetLength() && !Mix_Paused(channel);
        fadedSamples[size_t(channel)] = 0;
        if (isHeard && Mix_RegisterEffect(channel, FadeOut, nullptr, nullptr))
            Mix_ExpireChannel(channel, fadeMilliseconds);
        else
            Mix_HaltChannel(channel);
        players[size_t(channel)] = nullptr;
    }
    channel = -1;
}

void SoundSource::Play() {
    Stop();
    if (!sound || !IsRunning()) return;
    state = State::Playing;
    TakeChannel();
}

void SoundSource::TakeChannel() {
    opening = openings;
    if (!open || !sound->GetChunk()) return;
    channel = Mix_PlayChannel(-1, static_cast<Mix_Chunk*>(sound->GetChunk()), loop ? -1 : 0);
    if (channel < 0) return;
    players[size_t(channel)] = this;
    Mix_UnregisterAllEffects(channel);  // the channel's previous sound may have left its FadeOut behind
    ApplyVolume();
}

void SoundSource::Pause() {
    if (state != State::Playing) return;
    state = State::Paused;
    if (HasChannel()) Mix_Pause(channel);
}

void SoundSource::Resume() {
    if (state != State::Paused) return;
    state = State::Playing;
    ApplyVolume();
    if (HasChannel()) Mix_Resume(channel);
}

void SoundSource::Stop() {
    Silence();
    state = State::Stopped;
    time = 0;
    fadeLength = 0;
}

void SoundSource::FadeTo(float wanted, float seconds, bool thenStop) {
    fadeFrom = volume;
    fadeTo = wanted;
    fadeTime = 0;
    fadeLength = std::max(seconds, 1e-3f);
    stopAfterFade = thenStop;
}

void SoundSource::OnFrame() {
    if (state != State::Playing) return;
    if (!sound) return Stop();
    constexpr float longSound = 5;
    // Looped and long sounds start again after a lost device was reopened. Other sounds are not repeated.
    if (opening != openings && (loop || sound->GetLength() > longSound)) {
        time = 0;
        TakeChannel();
    }
    float passed = Clock::UnscaledFrameTime();
    time += passed;
    if (fadeLength > 0) {
        fadeTime = std::min(fadeTime + passed, fadeLength);
        volume = fadeFrom + (fadeTo - fadeFrom) * fadeTime / fadeLength;
        if (fadeTime == fadeLength) {
            fadeLength = 0;
            if (stopAfterFade) return Stop();
        }
    }
    if (time >= sound->GetLength()) {
        if (!loop) return Stop();
        time = std::fmod(time, std::max(sound->GetLength(), 0.01f));
    }
    ApplyVolume();
}
