#include <gtest/gtest.h>
#include <SDL_mixer.h>

#include "engine/audio/Sound.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"

namespace {

// A WAV file of silence, 8 bits and one channel at 8000 a second.
std::vector<std::byte> Silence(float seconds) {
    uint32_t count = uint32_t(seconds * 8000);
    std::string file = "RIFF";
    auto add = [&file](auto number) { file.append(reinterpret_cast<const char*>(&number), sizeof(number)); };
    add(uint32_t(36 + count));
    file += "WAVEfmt ";
    add(uint32_t(16)), add(uint16_t(1)), add(uint16_t(1)), add(uint32_t(8000)), add(uint32_t(8000)), add(uint16_t(1)),
        add(uint16_t(8));
    file += "data";
    add(count);
    file.append(count, char(0x80));
    auto* bytes = reinterpret_cast<const std::byte*>(file.data());
    return {bytes, bytes + file.size()};
}

}  // namespace

TEST(Sound, FollowsTheClockWithoutADevice) {
    Clock::Manual::Begin();
    Engine::Reset();
    Audio::Open(true);
    EXPECT_FALSE(Sound::Make("broken", Silence(1).size() ? std::vector<std::byte>(50) : std::vector<std::byte>()));
    Ref<Sound> sound = Sound::Make("quiet", Silence(1));
    ASSERT_TRUE(sound);
    EXPECT_NEAR(sound->GetLength(), 1, 0.01f);

    SoundSource& source = Node::Create("source").Add<SoundSource>();
    source.sound = sound;
    source.Play();
    Engine::Frame(0.6f);
    EXPECT_TRUE(source.IsPlaying());
    source.Pause();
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
    EXPECT_NEAR(source.volume, 0.5f, 1e-5f);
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
    for (int i = 0; i < 3000 && Mix_Playing(-1) > 0; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    ASSERT_EQ(Mix_Playing(-1), 0);  // for the loudspeaker it is over, for the game not yet
    next.Play();
    first.Stop();
    EXPECT_EQ(Mix_Playing(-1), 1);
    Engine::Reset();
    Audio::Close();
}
