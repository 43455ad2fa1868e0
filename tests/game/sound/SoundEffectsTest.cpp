/*
 * Plays sound effects in the running game and checks when they start, repeat or stay silent.
 * SetUp() waits for the field's music, which is why "home" appears among the expected names. Short
 * sounds may be over before a check, so some tests collect names frame by frame or compare the
 * time of the last play. Others use the SoundSource that Play() returns, which is null when no new
 * source is handed out.
 */
#include "core/files/VtGlobalLocalDBMgr.h"
#include "data/text/VtLanguage.h"
#include "game/GameTest.h"
#include "game/sound/Heard.h"
#include "game/sound/VtLanguageSoundControl.h"
#include "game/sound/VtSoundMgr.h"
#include "game/sound/VtSoundPlay.h"
#include "game/sound/VtUISoundManager.h"
#include "generated/enums/eVtUISound.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

using testing::ElementsAre;

class SoundEffectsTest : public GameTest {
protected:
    void SetUp() override { Play("wait 3"); }
    static VtSoundMgr& Sounds() { return *VtSoundMgr::Get(); }
    static Ref<Sound> Clip(const std::string& name) {
        return VtUtil::ResourcesLoad<Sound>(name, eBundleNameType::AudioClip);
    }
};

TEST_F(SoundEffectsTest, TapsAndWindowsAreHeard) {
    std::set<std::string> all;
    // The effects can end while Play() is still working through its steps, so this component
    // gathers the audible names during the frames.
    struct Listener : Component {
        std::set<std::string>* all = nullptr;
        void OnLateFrame() override {
            for (const std::string& name : Heard()) all->insert(name);
        }
    };
    Node& ear = Node::Create("Ear");
    ear.Add<Listener>().all = &all;
    Play(R"(open Setting_main
            tap Setting_main/Balloons/Switch
            tap Setting_main/Close)");
    // The component points to a local set, so it is destroyed before the set goes out of scope.
    ear.DestroyNow();
    EXPECT_THAT(all, testing::IsSupersetOf({"open", "check_on", "click_light", "close"}));
}

TEST_F(SoundEffectsTest, AWindowIsHeardWhenItOpensAndNotWhenItIsMade) {
    VtUIGlobalWindowMgr::Get()->MakeWindow(eVtWindowType::Shop_Main);
    game.Wait(0.1);
    EXPECT_THAT(Heard(), ElementsAre("home"));
    VtUIGlobalWindowMgr::Get()->ShowWindow(eVtWindowType::Shop_Main, true);
    game.Wait(0.1);
    EXPECT_THAT(Heard(), testing::Contains("shop"));
}

TEST_F(SoundEffectsTest, APurchaseIsHeardWhenItIsPaidAndNotWhenItIsAskedForOrRefused) {
    Play("open Shop_Main\n tap Shop_Main/Tabs/Fashion");  // the player has 1,000 gold
    double last = Sounds().LastPlayTime("buy");
    // Compares the time of the last "buy" before and after the steps, which works even when the
    // sound has already ended. std::exchange keeps the new time for the next call.
    const auto isHeard = [&](std::string_view steps) {
        Play(steps);
        const double before = std::exchange(last, Sounds().LastPlayTime("buy"));
        return last != before;
    };
    constexpr const char* BUY = "tap Shop_Main/Fashion[2]\n tap invenroty_popup_info/Buy\n wait 3";  // costs 380 gold
    EXPECT_TRUE(isHeard(BUY));
    EXPECT_TRUE(isHeard(BUY));
    // Two purchases leave 1,000 - 380 - 380 = 240 gold, too little for a third, so the game
    // refuses it without the sound.
    EXPECT_FALSE(isHeard(BUY));
    // Continues from the NotEnough_Gold window that the refused purchase opened. Cancelling the
    // payment must stay silent.
    EXPECT_FALSE(isHeard("tap NotEnough_Gold/Ok\n tap Shop_Cash/Bundle[1]\n tap Cash_Pay_Ask/Cancel"));
    EXPECT_TRUE(isHeard("tap Shop_Cash/Bundle[1]\n tap Cash_Pay_Ask/Ok"));
}

TEST_F(SoundEffectsTest, EveryInterfaceSoundHasAClip) {
    for (const EnumValue& sound : TypeOf<eVtUISound>().values) {
        // An effect left over from the previous round would raise the count below.
        Sounds().StopFXSounds();
        VtUISoundManager::Get()->PlaySound(eVtUISound(sound.value));
        // Heard() counts the music, too.
        EXPECT_EQ(Heard().size(), eVtUISound(sound.value) == eVtUISound::None ? 1u : 2u) << sound.name;
    }
}

TEST_F(SoundEffectsTest, ARepeatRestartsTheSoundAndThePoolTakesItBack) {
    const std::string name = "sfx_ig_se_chr_happy";
    const Ref<SoundSource> first = Sounds().Play(name);
    ASSERT_TRUE(first);
    // The raw pointer still reaches the pooled source after the Ref in first has turned false.
    const SoundSource* copy = first.Get();
    game.Wait(0.1);
    // A repeat during playback restarts the same source at 0 and returns null. The earlier Ref
    // loses its hold on the source, too.
    EXPECT_EQ(Sounds().Play(name), nullptr);
    EXPECT_FALSE(first);
    EXPECT_EQ(copy->GetTime(), 0);
    EXPECT_THAT(Heard(), ElementsAre("chr_happy", "home"));

    // By now the sound has ended and its source is back in the pool, so the next Play() hands out
    // the same object.
    game.Wait(5);
    EXPECT_EQ(Sounds().Play(name), copy);

    Sounds().StopFXSounds();
    VtGlobalLocalDBMgr::Get()->GameOption().SetSound_FX_ON(false);
    Sounds().Play(name);
    VtUISoundManager::Get()->PlaySound("coin");
    EXPECT_THAT(Heard(), ElementsAre("home"));
}

TEST_F(SoundEffectsTest, AFixedTimeLimitRefusesEarlyRepeats) {
    Sounds().m_PlayLimitType = PlayLimitType::FixedTimeLimit;
    // The calls come at about 0, 0.3 and 0.6 seconds. The third succeeds just 0.3 seconds after
    // the refused one, so a refusal does not restart the limit.
    for (const bool plays : {true, false, true}) {
        EXPECT_EQ(Sounds().Play("level_up") != nullptr, plays);
        game.Wait(0.3);
    }
}

TEST_F(SoundEffectsTest, AnObjectHoldsItsLoopOnlyWhileItReallyPlays) {
    CDGameOption& options = VtGlobalLocalDBMgr::Get()->GameOption();
    // The node starts inactive, so that soundPrefab is set before activation tries to play it.
    Node& mill = Node::CreateInactive("Mill");
    VtSoundPlay& player = mill.Add<VtSoundPlay>();
    player.soundPrefab = Template::Read("Hum", "SoundSource\n  loop true\n  sound @AudioClip/water\n");

    options.SetSound_FX_ON(false);
    mill.SetActive(true);
    EXPECT_EQ(player.soundInst(), nullptr);
    options.SetSound_FX_ON(true);
    player.Play();
    // A second Play() must not add a second loop: "water" is expected once.
    player.Play();
    game.Wait(10);
    EXPECT_THAT(Heard(), ElementsAre("home", "water"));
    mill.SetActive(false);
    EXPECT_THAT(Heard(), ElementsAre("home"));
}

TEST_F(SoundEffectsTest, AVoiceSpeaksTheLanguageOfTheTexts) {
    // No Japanese clip is set, so Japanese has to fall back to sound_Eng, which is "buy".
    for (const auto& [language, clip] : {std::pair{VtLanguage::_Kor, "coin"}, {VtLanguage::_Jpn, "buy"}}) {
        VtLanguage::CurrentLanguage = language;
        Node& voice = Node::CreateInactive("Voice");
        const SoundSource& source = voice.Add<SoundSource>();
        VtLanguageSoundControl& control = voice.Add<VtLanguageSoundControl>();
        control.sound_Kor = Clip("coin");
        control.sound_Eng = Clip("buy");
        voice.SetActive(true);
        EXPECT_EQ(source.sound->name, clip);
        // One of the two clips must remain and the other must be released, so the two flags
        // differ.
        EXPECT_NE(bool(control.sound_Kor), bool(control.sound_Eng));
    }
}
