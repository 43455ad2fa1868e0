// Plays sound effects if they are switched on in the options. Limits how often the same sound can start. Each sound is
// a copy of an audio template. When the sound ends, the copy returns to a pool.
//
//     if (VtSoundMgr* sounds = VtSoundMgr::Get()) sounds->Play("harvest");
#pragma once

#include "game/sound/BundledSingleton.h"

class ObjectPool;
class SoundSource;

// Limits how often the same sound can start. Looping sounds have no limit.
enum class PlayLimitType : int32_t {
    None = 0,
    FixedTimeLimit = 1,  // the sound can't start again for m_FixedTimeLimit seconds
    SkipPrevSound = 2    // the sound restarts if it is still playing
};
ENUM_TYPE(PlayLimitType)

class VtSoundMgr final : public BundledSingleton<VtSoundMgr, eBundleNameType::Singleton_SoundMgr> {
    CLASS_TYPE(VtSoundMgr)

public:
    // Play returns the sound's source. It returns null if effects are off, the play limit forbids a new source, or the
    // template doesn't exist. When the sound ends, Refs to the source become null.
    SoundSource* Play(Ref<Template> sound, Node* parent = nullptr);
    SoundSource* Play(Ref<Template> sound, const glm::vec3& position, const glm::quat& rotation);
    // Plays the template with this name in the bundle "Sound", which is loaded on first use.
    SoundSource* Play(const std::string& templateName);
    // Plays a sound regardless of the effects switch and the play limit.
    SoundSource* PlayImmediate(Ref<Template> sound);

    // Stop one sound, or all, and return them to the pool.
    void Stop(Node& audioObject);
    void StopFXSounds();
    // The value of Clock::RealTime() when an effect was last started. 0 for loops, and for effects that weren't played
    // or were stopped.
    double LastPlayTime(const std::string& name) const;

    PlayLimitType m_PlayLimitType = PlayLimitType::SkipPrevSound;
    float m_FixedTimeLimit = 0.5f;  // seconds

private:
    struct VtSound {
        double m_LastPlayTime = 0;  // real time
        Ref<SoundSource> m_source;
    };

    void OnCreated() override;
    void OnLateFrame() override;

    bool MayPlay(const std::string& name);
    // Applies the play limit to a sound. Returns true if no new copy may start.
    bool IsPlayLimit(const std::string& name);
    SoundSource* SetPlayLimit(const std::string& name, SoundSource* source);
    SoundSource* StartCopy(const std::string& name, Node* copy);

    Ref<ObjectPool> Pool;
    std::unordered_map<std::string, VtSound> m_PlayList;
    std::vector<Ref<SoundSource>> lent;
};
