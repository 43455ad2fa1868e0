/*
 * Runs the game and checks which music is audible while the field, the login, a jingle and a music
 * box compete for it. Heard() gives the names of the audible clips, and the VtBGMPlay objects show
 * what waits or has been removed. Time has to pass between an action and its check, because music
 * fades and objects disappear in later frames. The last test follows the chosen music box through
 * a restart into the saved player data.
 */
#include <SDL_mixer.h>

#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/scene/VtUtilTemplate.h"
#include "core/state/VtGameStatus.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/GameTest.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/sound/CDMusicBox.h"
#include "game/sound/Heard.h"
#include "game/sound/VtBGMPlay.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/net/field.h"

using testing::ElementsAre;
using testing::IsEmpty;

class MusicTest : public GameTest {
protected:
    static Ref<Template> Music(const std::string& name) {
        return VtUtil::ResourcesLoad<Template>(name, eBundleNameType::BGM);
    }
    // A few seconds of music that doesn't loop.
    static Ref<VtBGMPlay> PlayJingle() {
        // Works on a copy, so that the other clip and the loop flag stay out of the "square"
        // template.
        VtBGMPlay* jingle = Music("square")->Copy().Get<VtBGMPlay>();
        jingle->AudioSourceList[0]->sound = VtUtil::ResourcesLoad<Sound>("level_up", eBundleNameType::AudioClip);
        jingle->IsLoop = false;
        jingle->Play();
        return jingle;
    }
    // Heard() skips silent sources. This count ignores the volume, so it also finds music objects
    // that were left behind.
    static size_t CountMusicObjects() { return Engine::FindAll<VtBGMPlay>().size(); }
};

TEST_F(MusicTest, TheFieldsMusicReachesTheMixerAfterEveryLogin) {
    // SDL reads SDL_AUDIODRIVER when it opens the audio, so the device is closed first. The dummy
    // driver mixes without needing sound hardware.
    Audio::Close();
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    Audio::Open();
    Play("wait 3");
    EXPECT_THAT(Heard(), ElementsAre("home"));
    // With -1, Mix_Playing counts over all channels. Heard() lists one name here because it leaves
    // out VtAmbience.
    EXPECT_EQ(Mix_Playing(-1), 2);  // the music and the birds

    const Ref<VtBGMPlay> music = VtBGMPlay::GetCurrentPlayBGM();
    // Asking for the music that already plays must keep its object and not start another one.
    CDMusicBox::Get()->PlayCurrentUserBGM();
    EXPECT_EQ(music, VtBGMPlay::GetCurrentPlayBGM());

    VtGameStatus::Set(eVtGameStatus::ReLogin);
    // A Ref turns false when its object is gone. This waits until the old music has been removed
    // and new music has taken its place.
    Until([&] { return !music && VtBGMPlay::GetCurrentPlayBGM(); });
    Play("wait 3");
    EXPECT_THAT(Heard(), testing::Contains("home").Times(1));  // the sound for a new guest book entry may play, too
    game.Close();
    Audio::Close();
}

TEST_F(MusicTest, TheLoginHasMusicThatGivesWayToTheStory) {
    LogIn(Account::None);
    Play("wait 2");
    EXPECT_THAT(Heard(), ElementsAre("login"));
    Play(R"(tap Messenger
            until Game_Update
            tap text:확인
            until Prologue/Skip
            wait 2)");
    EXPECT_THAT(Heard(), ElementsAre("evening"));
}

TEST_F(MusicTest, AJingleInterruptsTheFieldsMusicUntilItEnds) {
    Play("wait 3");
    const Ref<VtBGMPlay> field = VtBGMPlay::GetCurrentPlayBGM(), jingle = PlayJingle();
    // The wait must outlast the change of music, but end before the jingle does.
    game.Wait(1.2);
    EXPECT_THAT(Heard(), ElementsAre("level_up"));
    // The field's music keeps its object and waits, so it can go on after the jingle.
    EXPECT_EQ(field->CurrentStatus(), VtBGMPlay::eStatus::Waiting);
    Until([&] { return !jingle; });
    game.Wait(0.2);
    EXPECT_THAT(Heard(), ElementsAre("home"));

    const Ref<VtBGMPlay> stopped = PlayJingle();
    game.Wait(0.2);
    // This jingle is stopped before its end. The count of 1 below shows that its object is
    // removed, not just silenced.
    stopped->StopBGM();
    game.Wait(1.5);
    EXPECT_THAT(Heard(), ElementsAre("home"));
    EXPECT_EQ(CountMusicObjects(), 1u);
}

TEST_F(MusicTest, AMusicBoxAndTheFieldTakeTurns) {
    Play("wait 3");
    CDMusicBox& box = *CDMusicBox::Get();
    int changes = 0;
    const Callback<> listener = [&] { ++changes; };
    box.AddBGMChangeEvent(listener);
    // Adding the same listener again must have no effect: changes would otherwise reach 4 below,
    // not 2.
    box.AddBGMChangeEvent(listener);
    VtFieldActionCtrl& action = Node::Create("MusicBox").Add<VtFieldActionCtrl>();
    action.PlayTargetBGM = Music("evening");

    // The box reports the key 7 given here until the field's music takes over, which sets it back
    // to 0.
    action.LoadTargetBGM()->PlayByMusicBox(7);
    game.Wait(1.5);
    EXPECT_THAT(Heard(), ElementsAre("evening"));
    EXPECT_EQ(box.GetCurrentMusicboxClientKey(), 7);
    EXPECT_EQ(changes, 2);  // one stop and one start

    box.MyBGMOffInEditmode();
    game.Wait(1.5);
    EXPECT_THAT(Heard(), ElementsAre("home"));
    EXPECT_EQ(box.GetCurrentMusicboxClientKey(), 0);
    EXPECT_EQ(CountMusicObjects(), 1u);
    // The listener refers to a local variable, so it must not stay registered after this test.
    box.RemoveBGMChangeEvent(listener);

    // The field's music replaces the music box, even if both play the same tune.
    action.PlayTargetBGM = Music("home");
    action.LoadTargetBGM()->PlayByMusicBox(7);
    box.PlayCurrentFieldBGM();
    EXPECT_EQ(box.GetCurrentMusicboxClientKey(), 0);
}

TEST_F(MusicTest, AfterAPauseOnlyMusicThatWasPlayingGoesOn) {
    Play("wait 3\n pause 2");
    EXPECT_THAT(Heard(), ElementsAre("home"));

    const Ref<VtBGMPlay> music = VtBGMPlay::GetCurrentPlayBGM();
    // Music that was paused before the game's own pause has to stay silent when the game resumes,
    // until Play() is called.
    music->PauseBGM();
    Play("pause 2\n wait 3");
    EXPECT_THAT(Heard(), IsEmpty());
    music->Play();
    // After 0.2 seconds the volume is above 0, as Heard() requires, but the fade has not reached
    // half.
    game.Wait(0.2);
    EXPECT_THAT(Heard(), ElementsAre("home"));
    EXPECT_LT(music->GetNode().Get<SoundSource>()->volume, 0.5f);  // it fades in
}

TEST_F(MusicTest, BirdsAreHeardWhileEffectsAreOn) {
    Start();
    const Ref<VtAmbience> birds = Engine::FindAll<VtAmbience>().at(0);
    CDGameOption& options = VtGlobalLocalDBMgr::Get()->GameOption();
    // With the music off, the birds must still follow the effects option. Their source is asked
    // directly, since Heard() leaves out VtAmbience.
    options.SetSound_BGM_ON(false);
    for (const bool isOn : {true, false, true}) {
        options.SetSound_FX_ON(isOn);
        game.Wait(0.1);
        EXPECT_EQ(birds->Get<SoundSource>()->IsPlaying(), isOn);
    }
}

TEST_F(MusicTest, TheServerKeepsOnlyAPlacedMusicBox) {
    constexpr int32_t MusicBoxItem = 4124;
    LogIn(Account::Rich);
    Start();
    int64_t musicBox = 0, other = 0;
    // Objects that are not music boxes overwrite one another in other, which ends up with the id
    // of the last one.
    for (const UserFieldObject& object : Player().fields->velmoraFieldObjects)
        (object.itemId == MusicBoxItem ? musicBox : other) = object.id;

    CDMusicBox::Get()->RequestMusicChange(musicBox);
    Settle();
    EXPECT_EQ(CDUser::Mine()->Profile->MusicObjectKey(), musicBox);
    Play("restart");
    EXPECT_EQ(CDUser::Mine()->Profile->MusicObjectKey(), musicBox);
    CDMusicBox::Get()->ConfirmEditMyBGMOff();
    Settle();
    EXPECT_EQ(Player().info->gameData->bgmObjectId, 0);

    // An object that is not a music box must be refused. The refusal causes an error, which is
    // allowed here, and the saved id stays 0.
    AllowError("ChangeMusicObject");
    CDMusicBox::Get()->RequestMusicChange(other);
    Settle();
    EXPECT_EQ(Player().info->gameData->bgmObjectId, 0);
}
