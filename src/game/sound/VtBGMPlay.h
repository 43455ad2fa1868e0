// A piece of background music, made from a template of the bundle "BGM". It plays one of its clips, fades in and out,
// and removes its object at the end. CDMusicBox chooses the music for each field.
//
// Looping music ends the music that played before. Music that plays only once interrupts looping music. The looping
// music resumes afterwards.
#pragma once

#include "core/state/VtGameReset.h"
#include "engine/audio/Sound.h"

class VtBGMPlay final : public Component {
    CLASS_TYPE(VtBGMPlay)

public:
    // The field's own music, or that of a music box at home or in a visited home.
    enum class eBGMType : int32_t { FieldBGM = 0, MyObjectBGM = 1, FriendObjectBGM = 2 };
    enum class eStatus : int32_t { None = 0, Playing = 1, Waiting = 2, Stopping = 3, Remove = 4 };

    // The most recent music, even if it has stopped.
    static VtBGMPlay* Get() { return instance.Get(); }
    // The music that is playing, or null.
    static VtBGMPlay* GetCurrentPlayBGM();

    // Fades in a random clip, and fades out other music. Does nothing if music is switched off in the options.
    void Play();
    // Like Play, for the placed music box with this client key.
    void PlayByMusicBox(int64_t clientKey);
    int64_t GetMusicBoxClientKey() const { return m_musicboxClientKey; }  // 0 for the field's music
    // Stops the music at once, without fading.
    void StopBGM();
    // Pauses the music until Play is called, for example during a preview.
    void PauseBGM();

    eStatus CurrentStatus() const { return mCurrentStatus; }
    void SetCurrentStatus(eStatus status);

    eBGMType BgmType = eBGMType::FieldBGM;
    List<Ref<SoundSource>> AudioSourceList;  // Play() chooses one source, and uses its clip and volume
    bool IsPlayOnAwake = true;
    bool IsDontDestroyOnLoad = true;
    bool IsLoop = true;
    float m_fadeInSeconds = 1, m_fadeOutSeconds = 1;

private:
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnQuit() override;
    void OnDestroyed() override;

    void OnChangeStatus();
    void StopOtherBGM();
    void BeginFade(float endVolume);
    void StepFade();
    void OnFinishFadeMode();
    // If no other music is playing, resumes the first waiting music. Returns whether any music was resumed.
    bool ResumeWaitingBGM() const;
    VtBGMPlay* FindOther(eStatus status, bool onlyLooping = false) const;
    static void DestroyAll();

    static inline Ref<VtBGMPlay> instance;
    static inline std::vector<Ref<VtBGMPlay>> CurrentPlayList;  // in the order of creation
    static const VtGameReset reset;

    Ref<SoundSource> currentSource;
    eStatus mCurrentStatus = eStatus::None;
    bool IsFadeMode = false;
    bool IsPauseMode = false;
    bool isPausedInBackground = false;
    int64_t m_musicboxClientKey = 0;
    float m_maxVolume = 1, m_startVolume = 0, m_endVolume = 1, m_currentVolume = 0;
    float m_elapsedSeconds = 0;
};
