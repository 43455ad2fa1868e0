/*
 * Plays sounds made in memory and checks both the game's view and what the mixer puts out. Two
 * clocks matter: SoundSource follows the game's clock, which moves just with Engine::Frame, while
 * the mixer runs in real time on its own thread. The tests therefore step frames for the first and
 * sleep for the second. Each test opens the audio and closes it after the engine's reset.
 */
#include <gtest/gtest.h>
#include <SDL_mixer.h>

#include "engine/audio/Sound.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"

namespace {

// A mono WAV file with 8000 samples per second. Each sample is the byte `value`.
std::vector<std::byte> Constant(float seconds, uint8_t value) {
    // With 8 bits and one channel, a sample is one byte, so this is also the size of the data.
    uint32_t count = uint32_t(seconds * 8000);
    std::string file = "RIFF";
    // Appends the number as it lies in memory. WAV wants the low byte first, as on little-endian
    // machines.
    auto add = [&file](auto number) { file.append(reinterpret_cast<const char*>(&number), sizeof(number)); };
    // The size of what follows this field: 36 bytes of header and the samples.
    add(uint32_t(36 + count));
    file += "WAVEfmt ";
    // The format block has 16 bytes: plain PCM, one channel, 8000 samples and 8000 bytes per
    // second, 1 byte per sample, 8 bits.
    add(uint32_t(16)), add(uint16_t(1)), add(uint16_t(1)), add(uint32_t(8000)), add(uint32_t(8000)), add(uint16_t(1)),
        add(uint16_t(8));
    file += "data";
    add(count);
    file.append(count, char(value));
    auto* bytes = reinterpret_cast<const std::byte*>(file.data());
    return {bytes, bytes + file.size()};
}
// Samples of 8 bits are unsigned in WAV, so the middle, 0x80, is silence, and zero would be the
// lowest point of a wave.
std::vector<std::byte> Silence(float seconds) { return Constant(seconds, 0x80); }

// Records the left channel of everything that is played.
std::mutex lock;
// Written on the mixer's thread and read by the test, so both hold `lock` while they use it.
std::vector<int16_t> heard;
void Listen(void*, uint8_t* stream, int bytes) {
    // Takes the output as 16-bit stereo: two bytes per sample, left and right in turn. Steps of
    // two pick the left ones.
    const std::span samples(reinterpret_cast<const int16_t*>(stream), size_t(bytes) / 2);
    const std::scoped_lock guard(lock);
    for (size_t i = 0; i < samples.size(); i += 2) heard.push_back(samples[i]);
}
// Looks at the newest sample about once per millisecond and returns a copy of everything recorded
// so far. After 3000 tries it gives up and returns an empty list, which the callers take as
// failure.
std::vector<int16_t> ListenUntil(const std::function<bool(int16_t)>& isWanted) {
    for (int i = 0; i < 3000; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        const std::scoped_lock guard(lock);
        if (!heard.empty() && isWanted(heard.back())) return heard;
    }
    return {};
}

}  // namespace

TEST(Sound, FollowsTheClockWithoutADevice) {
    Clock::Manual::Begin();
    Engine::Reset();
    Audio::Open(true);
    // Fifty zero bytes are no sound file, so there is no sound.
    EXPECT_FALSE(Sound::Make("broken", std::vector<std::byte>(50)));
    Ref<Sound> sound = Sound::Make("quiet", Silence(1));
    ASSERT_TRUE(sound);
    EXPECT_NEAR(sound->GetLength(), 1, 0.01f);

    SoundSource& source = Node::Create("source").Add<SoundSource>();
    source.sound = sound;
    source.Play();
    Engine::Frame(0.6f);
    EXPECT_TRUE(source.IsPlaying());
    source.Pause();
    // The 5 seconds of the pause don't count: 0.6 seconds are played before it and 0.6 after,
    // which together exceed the length of 1.
    Engine::Frame(5);
    source.Resume();
    EXPECT_TRUE(source.IsPlaying());
    Engine::Frame(0.6f);
    EXPECT_FALSE(source.IsPlaying());

    source.loop = true;
    source.Play();
    source.FadeTo(0, 4, true);
    Engine::Frame(2);
    EXPECT_TRUE(source.IsPlaying());
    // 2 of the 4 seconds have passed, so the volume is halfway from 1 to 0.
    EXPECT_NEAR(source.volume, 0.5f, 1e-5f);
    // A looping source would go on without end, but it can't outlive its sound.
    sound->Destroy();
    Engine::Frame(0.1f);
    EXPECT_FALSE(source.IsPlaying());
    Engine::Reset();
    Audio::Close();
}

TEST(Sound, LeavesTheNextSoundOnItsChannelAlone) {
    Clock::Manual::Begin();
    Engine::Reset();
    Audio::Open(true);
    SoundSource& first = Node::Create("first").Add<SoundSource>();
    SoundSource& next = Node::Create("next").Add<SoundSource>();
    first.sound = Sound::Make("short", Silence(0.02f));
    next.sound = Sound::Make("long", Silence(60));
    first.Play();
    // Waits in real time and steps no frame, so the source doesn't learn that its sound has ended.
    // The -1 asks for the number of playing channels.
    for (int i = 0; i < 3000 && Mix_Playing(-1) > 0; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    ASSERT_EQ(Mix_Playing(-1), 0);  // the mixer has finished the sound, but the game's clock stands still
    next.Play();
    // `first` still counts as playing, but its channel may belong to `next` by now. Stop must not
    // silence that one.
    first.Stop();
    EXPECT_EQ(Mix_Playing(-1), 1);
    Engine::Reset();
    Audio::Close();
}

// A sound that breaks off in the middle of a wave makes a click.
TEST(Sound, FadesWhenItIsStopped) {
    Clock::Manual::Begin();
    Engine::Reset();
    Audio::Open(true);
    // Needs no lock, since Listen isn't installed yet.
    heard.clear();
    Mix_SetPostMix(Listen, nullptr);
    SoundSource& source = Node::Create("source").Add<SoundSource>();
    // 0xC0 is 64 above the middle of 0x80. In 16 bits this makes 64 * 256 = 16384, a steady level,
    // so a fall in the record comes from stopping.
    source.sound = Sound::Make("hum", Constant(60, 0xC0));
    source.Play();
    Engine::Frame(0.1f);
    const auto isLoud = [](int16_t sample) { return sample > 10000; };
    ASSERT_FALSE(ListenUntil(isLoud).empty());
    source.Stop();
    const std::vector<int16_t> samples = ListenUntil([](int16_t sample) { return sample == 0; });
    int longestFall = 0;
    // The largest drop between two neighbouring samples. A fade spreads the way down to zero over
    // many small drops.
    for (size_t i = 1; i < samples.size(); ++i) longestFall = std::max(longestFall, samples[i - 1] - samples[i]);
    // Fails if the record is empty, so a timeout can't pass for a gentle fade.
    EXPECT_GT(longestFall, 0);
    EXPECT_LT(longestFall, 2000);  // without a fade, the sound would fall by 16384 at once

    source.Play();
    // The fade must not stick to the source: played again, it gets loud again.
    EXPECT_FALSE(ListenUntil(isLoud).empty());
    // Takes the callback away before the audio closes, so later sounds aren't recorded.
    Mix_SetPostMix(nullptr, nullptr);
    Engine::Reset();
    Audio::Close();
}
