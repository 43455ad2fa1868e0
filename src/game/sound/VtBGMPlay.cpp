/*
 * Runs each piece of music as a small state machine. Play chooses a clip, sets the status Playing,
 * and lets StopOtherBGM move the other pieces to Waiting or Stopping. Each change of status passes
 * through SetCurrentStatus to OnChangeStatus, which begins a fade or destroys the object. OnFrame
 * advances the fade, and OnFinishFadeMode decides what happens to a piece that has become silent.
 * The pieces find each other through the static CurrentPlayList.
 */
#include "game/sound/VtBGMPlay.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "game/sound/CDMusicBox.h"
#include "net/VtNetRandom.h"

DESCRIBE(VtBGMPlay, Component, FIELD(AudioSourceList), FIELD(IsPlayOnAwake), FIELD(IsDontDestroyOnLoad), FIELD(IsLoop),
         FIELD(m_fadeInSeconds), FIELD(m_fadeOutSeconds))

// Every login unloads the bundles with the clips, so the music has to go, too.
const VtGameReset VtBGMPlay::reset(VtGameReset::Content, DestroyAll);

void VtBGMPlay::DestroyAll() {
    // The list is emptied before the loop, because OnDestroyed erases from CurrentPlayList.
    for (const Ref<VtBGMPlay>& music : std::exchange(CurrentPlayList, {}))
        if (music) music->GetNode().DestroyNow();
}

VtBGMPlay* VtBGMPlay::GetCurrentPlayBGM() {
    if (instance && instance->mCurrentStatus == eStatus::Playing) return instance.Get();
    // The latest piece may have stopped while an older one plays. The older one then becomes
    // `instance`, so the next call finds it at once.
    for (const Ref<VtBGMPlay>& music : CurrentPlayList)
        if (music && music->mCurrentStatus == eStatus::Playing) return (instance = music).Get();
    return nullptr;
}

void VtBGMPlay::OnCreated() {
    instance = this;
    currentSource = GetNode().GetOrAdd<SoundSource>();
    currentSource->sound = nullptr;
    currentSource->SetEnabled(false);
    CurrentPlayList.push_back(this);
    if (IsDontDestroyOnLoad) GetNode().KeepAcrossScenes();
}

// Starts the music if the code that created this object has called neither Play nor StopBGM.
void VtBGMPlay::OnFirstFrame() {
    if (IsPlayOnAwake && mCurrentStatus == eStatus::None) Play();
}

void VtBGMPlay::Play() {
    IsPauseMode = isPausedInBackground = false;
    if (!CDMusicBox::IsMusicSwitchedOn() || !currentSource || AudioSourceList.empty()) return;
    // This piece has left the list and its node is being destroyed, so it can't start again.
    if (mCurrentStatus == eStatus::Remove) return;
    const Ref<SoundSource> chosen =
        AudioSourceList[size_t(VtNetRandom::CreateRandomNumber(0, int32_t(AudioSourceList.size())))];
    if (!chosen) return;

    // OnChangeStatus uses this as the goal of the fade-in, so it must be set before
    // SetCurrentStatus.
    m_maxVolume = chosen->volume;
    // With the same clip and loop setting, the source isn't stopped, so paused music goes on from
    // where it was.
    if (currentSource->sound != chosen->sound || currentSource->loop != IsLoop) currentSource->Stop();
    currentSource->sound = chosen->sound;
    currentSource->loop = IsLoop;
    SetCurrentStatus(eStatus::Playing);
    currentSource->Resume();
    // If the status was already Playing, SetCurrentStatus hasn't started the sound.
    if (!currentSource->IsPlaying()) currentSource->Play();
    StopOtherBGM();
    CDMusicBox::Get()->OnChangedBGM();
}

void VtBGMPlay::PlayByMusicBox(int64_t clientKey) {
    m_musicboxClientKey = BgmType == eBGMType::FieldBGM ? 0 : clientKey;
    Play();
}

void VtBGMPlay::StopBGM() {
    if (!currentSource || mCurrentStatus == eStatus::Remove) return;
    currentSource->Stop();
    SetCurrentStatus(eStatus::Stopping);
    CDMusicBox::Get()->OnChangedBGM();
}

void VtBGMPlay::PauseBGM() {
    if (!currentSource || mCurrentStatus == eStatus::Remove) return;
    currentSource->Pause();
    SetCurrentStatus(eStatus::Stopping);
    currentSource->volume = m_currentVolume = 0;  // the music will fade in again
    // OnFrame returns early in this mode. A fade that SetCurrentStatus has just begun therefore
    // can't finish, and the piece isn't removed at its end.
    IsPauseMode = true;
    isPausedInBackground = false;
}

void VtBGMPlay::SetCurrentStatus(eStatus status) {
    // Setting the same status again doesn't restart the fade.
    if (std::exchange(mCurrentStatus, status) != status) OnChangeStatus();
}

void VtBGMPlay::OnChangeStatus() {
    switch (mCurrentStatus) {
        case eStatus::Playing:
            BeginFade(m_maxVolume);
            if (!currentSource) break;
            currentSource->volume = m_currentVolume;
            currentSource->SetEnabled(true);
            currentSource->IsPaused() ? currentSource->Resume() : currentSource->Play();
            break;
        case eStatus::Waiting:
        case eStatus::Stopping:
            BeginFade(0);
            break;
        case eStatus::Remove:
            // Leaves the list first, so that FindOther and StopOtherBGM no longer find a piece
            // that is about to go.
            std::erase(CurrentPlayList, this);
            GetNode().Destroy();
            break;
        case eStatus::None:
            break;
    }
}

void VtBGMPlay::StopOtherBGM() {
    // Loops over a copy, because the status Remove erases from CurrentPlayList.
    for (const Ref<VtBGMPlay>& other : std::vector(CurrentPlayList)) {
        if (!other || other == this) continue;
        if (other->mCurrentStatus == eStatus::Playing)
            other->SetCurrentStatus(!IsLoop && other->IsLoop ? eStatus::Waiting : eStatus::Stopping);
        else if (IsLoop && other->mCurrentStatus == eStatus::Stopping && !other->IsFadeMode)
            other->SetCurrentStatus(eStatus::Remove);  // `other` faded out before this music began
    }
}

void VtBGMPlay::OnFrame() {
    if (!currentSource) return SetCurrentStatus(eStatus::Remove);
    if (IsPauseMode) return;
    if (IsFadeMode) return StepFade();
    // Music that plays once has ended when its source falls silent. A clip shorter than the
    // fade-in is noticed only after the fade, because StepFade returns first.
    if (mCurrentStatus != eStatus::Playing || IsLoop || currentSource->IsPlaying()) return;
    SetCurrentStatus(eStatus::Remove);
    ResumeWaitingBGM();
}

void VtBGMPlay::BeginFade(float endVolume) {
    m_elapsedSeconds = 0;
    // Starts at the volume reached so far. A piece interrupted halfway through its fade-in fades
    // out from there, without a jump.
    m_startVolume = m_currentVolume;
    m_endVolume = endVolume;
    IsFadeMode = true;
}

void VtBGMPlay::StepFade() {
    const bool isFadingOut = mCurrentStatus == eStatus::Waiting || mCurrentStatus == eStatus::Stopping;
    const float duration = mCurrentStatus == eStatus::Playing ? m_fadeInSeconds : isFadingOut ? m_fadeOutSeconds : 1;
    m_elapsedSeconds += Clock::UnscaledFrameTime();
    // For example, 0.5 seconds into a fade of 2 seconds, t is 0.25, and a fade from 0 to 0.8 has
    // reached 0.2. A duration of 0 gives the end volume at once.
    const float t = duration > 0 ? std::clamp(m_elapsedSeconds / duration, 0.0f, 1.0f) : 1;
    currentSource->volume = m_currentVolume = m_startVolume + (m_endVolume - m_startVolume) * t;
    if (m_elapsedSeconds <= duration) return;
    IsFadeMode = false;
    OnFinishFadeMode();
}

void VtBGMPlay::OnFinishFadeMode() {
    if (CDMusicBox::IsMusicSwitchedOn()) {
        if (mCurrentStatus == eStatus::Playing) return;
        // If no other looping music plays and none could be resumed, the piece stays as it is at
        // volume 0. Waiting music can then be resumed later. A stopping piece can be started again
        // by Play, or is removed by StopOtherBGM when the next looping music begins.
        if (!FindOther(eStatus::Playing, true) && !ResumeWaitingBGM()) return;
    }
    currentSource->SetEnabled(false);  // disabling the source also stops it
    if (mCurrentStatus == eStatus::Stopping) SetCurrentStatus(eStatus::Remove);
}

bool VtBGMPlay::ResumeWaitingBGM() const {
    VtBGMPlay* waiting = FindOther(eStatus::Playing) ? nullptr : FindOther(eStatus::Waiting);
    if (waiting) waiting->Play();
    return waiting;
}

VtBGMPlay* VtBGMPlay::FindOther(eStatus status, bool onlyLooping) const {
    for (const Ref<VtBGMPlay>& other : CurrentPlayList)
        if (other && other != this && other->mCurrentStatus == status && (other->IsLoop || !onlyLooping))
            return other.Get();
    return nullptr;
}

// Pauses the music while the application is paused. If a preview has already paused the music, it stays paused
// afterwards.
void VtBGMPlay::OnPause(bool paused) {
    if (!currentSource || mCurrentStatus == eStatus::Remove) return;
    if (paused && currentSource->IsPlaying()) {
        currentSource->Pause();
        IsPauseMode = isPausedInBackground = true;
    } else if (!paused && isPausedInBackground) {
        IsPauseMode = isPausedInBackground = false;
        currentSource->Resume();
    }
}

void VtBGMPlay::OnQuit() {
    if (currentSource) currentSource->Stop();
    if (instance == this) instance = nullptr;
}

void VtBGMPlay::OnDestroyed() {
    // Also covers a piece whose node was destroyed without the status Remove.
    std::erase_if(CurrentPlayList, [this](const Ref<VtBGMPlay>& music) { return !music || music == this; });
}
