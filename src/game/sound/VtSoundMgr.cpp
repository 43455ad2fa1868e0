/*
 * Plays pooled copies of audio templates and keeps two records of them. The Play overloads ask
 * MayPlay first, let StartCopy play the spawned copy, and then let SetPlayLimit note its time and
 * source in m_PlayList under the template's name. The list lent holds started copies until
 * OnLateFrame finds them finished and despawns them. PlayImmediate skips m_PlayList, so it neither
 * obeys nor affects the limit.
 */
#include "game/sound/VtSoundMgr.h"

#include "core/diagnostics/VtDebug.h"
#include "core/diagnostics/VtUtilCrash.h"
#include "core/files/VtGlobalLocalDBMgr.h"
#include "engine/asset/ObjectPool.h"
#include "engine/audio/Sound.h"
#include "engine/scene/Clock.h"

ENUM_VALUES(PlayLimitType, {"None", 0}, {"FixedTimeLimit", 1}, {"SkipPrevSound", 2})
DESCRIBE(VtSoundMgr, Component, FIELD(m_PlayLimitType), FIELD(m_FixedTimeLimit))

void VtSoundMgr::OnCreated() { Pool = GetNode().GetOrAdd<ObjectPool>(); }

SoundSource* VtSoundMgr::Play(Ref<Template> sound, Node* parent) {
    if (!sound || !Pool || !MayPlay(sound->name)) return nullptr;
    return SetPlayLimit(sound->name, StartCopy(sound->name, Pool->Spawn(sound.Get(), parent)));
}

SoundSource* VtSoundMgr::Play(Ref<Template> sound, const glm::vec3& position, const glm::quat& rotation) {
    SoundSource* source = Play(std::move(sound));
    // Null also comes back when IsPlayLimit has restarted a running copy. That copy keeps its old
    // position and rotation.
    if (!source) return nullptr;
    source->GetNode().SetPosition(position);
    source->GetNode().SetRotation(rotation);
    return source;
}

SoundSource* VtSoundMgr::Play(const std::string& templateName) {
    if (!VtGlobalLocalDBMgr::Get() || !Pool) {
        VtUtil::Crash_Exception("VtSoundMgr.Play", templateName, 0);
        return nullptr;
    }
    if (!MayPlay(templateName)) return nullptr;
    // A template that the pool already has needs no load from the bundle.
    if (Pool->Has(templateName)) return SetPlayLimit(templateName, StartCopy(templateName, Pool->Spawn(templateName)));

    const Ref<Template> sound = VtUtil::ResourcesLoad<Template>(templateName, eBundleNameType::Sound);
    if (!sound) return nullptr;
    if (!sound->Has<SoundSource>()) {
        VtDebug::Crash_Critical_Exception("VtSoundMgr.Play: the template {0} has no audio source", templateName);
        return nullptr;
    }
    return SetPlayLimit(templateName, StartCopy(templateName, Pool->Spawn(sound.Get())));
}

SoundSource* VtSoundMgr::PlayImmediate(Ref<Template> sound) {
    return sound && Pool ? StartCopy(sound->name, Pool->Spawn(sound.Get())) : nullptr;
}

void VtSoundMgr::Stop(Node& audioObject) {
    // Without its entry, the sound can start again at once, even under FixedTimeLimit.
    m_PlayList.erase(audioObject.name);
    if (Pool) Pool->Despawn(audioObject);
}

void VtSoundMgr::StopFXSounds() {
    if (Pool) Pool->DespawnAll();
    m_PlayList.clear();
    lent.clear();
}

double VtSoundMgr::LastPlayTime(const std::string& name) const {
    const auto found = m_PlayList.find(name);
    return found != m_PlayList.end() ? found->second.m_LastPlayTime : 0;
}

// Returns finished sounds to the pool.
void VtSoundMgr::OnLateFrame() {
    for (size_t i = 0; i < lent.size() && Pool; ++i)
        if (SoundSource* source = lent[i].Get(); source && !source->IsPlaying() && !source->IsPaused())
            Pool->Despawn(source->GetNode());
    std::erase(lent, nullptr);
}

bool VtSoundMgr::MayPlay(const std::string& name) {
    VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
    // IsPlayLimit comes last because it can restart a running copy, which must not happen while
    // effects are off.
    return files && files->GameOption().Sound_FX_ON() && !IsPlayLimit(name);
}

bool VtSoundMgr::IsPlayLimit(const std::string& name) {
    const auto found = m_PlayList.find(name);
    if (found == m_PlayList.end()) return false;
    VtSound& last = found->second;
    // With a limit of 0.5 and a last start at 10.0, a call at 10.3 is refused and one at 10.5
    // passes. Refused calls leave m_LastPlayTime alone, so they don't prolong the wait.
    if (m_PlayLimitType == PlayLimitType::FixedTimeLimit)
        return Clock::RealTime() - last.m_LastPlayTime < m_FixedTimeLimit;
    if (m_PlayLimitType != PlayLimitType::SkipPrevSound || !last.m_source || !last.m_source->IsPlaying()) return false;

    // TakeBack nulls the Refs that earlier callers of Play have. Otherwise, these callers could stop the new sound.
    SoundSource* source = last.m_source.Get();
    source->TakeBack();
    source->Lend();
    source->Play();
    // TakeBack has nulled the older Refs, so lent and the entry in m_PlayList need new ones.
    // Without the one in lent, OnLateFrame wouldn't return the copy to the pool.
    lent.push_back(source);
    last = {Clock::RealTime(), source};
    return true;
}

SoundSource* VtSoundMgr::SetPlayLimit(const std::string& name, SoundSource* source) {
    // Nameless sounds are left out, since they would all share one entry and limit each other.
    if (!name.empty() && source && !source->loop) m_PlayList[name] = {Clock::RealTime(), source};
    return source;
}

SoundSource* VtSoundMgr::StartCopy(const std::string& name, Node* copy) {
    if (!copy) return nullptr;
    SoundSource* source = copy->Get<SoundSource>();
    if (!source) {
        // Only sources get into lent, so OnLateFrame would never return this copy.
        Pool->Despawn(*copy);
        return nullptr;
    }
    copy->name = name;  // Stop uses this name to find the entry in m_PlayList
    source->Play();
    lent.push_back(source);
    return source;
}
