/*
 * Watches an Animator layer by layer and tells the components on its own node when a state ends or
 * starts. OnLateFrame compares each layer with what aniStateInfo remembers of it and passes a
 * change to ReportChange, which calls the listeners. Speeds, routines and flags are found by the
 * state's hash in the dictionaries that the Register functions fill. The animator is looked up
 * once, and aniStateInfo is filled as soon as that animator has layers.
 */
#include "game/field/skeletons/VtAnimControl.h"

#include "engine/base/Format.h"

DESCRIBE(VtAnimControl, Component, FIELD(useLookWeight), FIELD(lookWeight))

std::optional<VtAnimClip> VtAnimClip::Create(const Animator& animator, int layerIndex) {
    const std::span<const AnimatorClip> clips = animator.GetClips(layerIndex);
    // std::ranges::max needs at least one element.
    if (clips.empty()) return std::nullopt;
    return VtAnimClip{std::ranges::max(clips, {}, &AnimatorClip::length).length, {clips.begin(), clips.end()}};
}

// Reads each state's clips once. A registered state without clips still returns true, but nothing
// is stored, so the next call tries again and operator[] keeps throwing for it.
bool VtAnimClipInfo::ReadClipInfo(const Animator& animator, int layerIndex, int32_t nameHash) {
    if (std::ranges::find(hashNames, nameHash) == hashNames.end()) return false;
    if (clipInfos.contains(nameHash)) return true;
    if (std::optional<VtAnimClip> clip = VtAnimClip::Create(animator, layerIndex))
        clipInfos[nameHash] = std::move(*clip);
    return true;
}

const VtAnimClip& VtAnimClipInfo::operator[](int32_t hash) const {
    const auto known = clipInfos.find(hash);
    if (known == clipInfos.end()) throw std::out_of_range(Format("A VtAnimClip with the hashKey='{0}'", hash));
    return known->second;
}

Animator* VtAnimControl::anim() {
    Init();
    return mAnim.Get();
}

void VtAnimControl::Init() {
    // Sets the flag before the lookup, so the lookup isn't repeated even if it finds nothing. The
    // next line, however, tries again on each call until the animator has layers.
    if (!std::exchange(bInit, true)) mAnim = GetBelow<Animator>(true);
    if (aniStateInfo.empty()) ResetStateInfo();
}

void VtAnimControl::ResetStateInfo() {
    if (mAnim && !mAnim->layers.empty()) aniStateInfo.assign(mAnim->layers.size(), {});
}

void VtAnimControl::RegisterHash(int32_t hash, const std::string& BoolFlagName, const std::string& IntFlagName,
                                 float animSpeed) {
    // A second registration throws only if it gives a flag or speed that the state already has.
    // RegisterBoolFlag, RegisterIntFlag and SetAnimationSpeed overwrite instead.
    const auto add = [hash](auto& entries, const auto& value) {
        if (!entries.emplace(hash, value).second)
            throw std::invalid_argument(Format("The state {0} is registered twice", hash));
    };
    clipInfos.InsertHash(hash);
    if (!BoolFlagName.empty()) add(BoolFlagNameDic, BoolFlagName);
    if (!IntFlagName.empty()) add(IntFlagNameDic, IntFlagName);
    if (animSpeed != 1) add(animSpeedDic, animSpeed);
}

void VtAnimControl::Set(Names& names, int32_t hash, const std::string& name) {
    if (!name.empty()) names[hash] = name;
}

int32_t VtAnimControl::GetCurrentHashName(int layer) const {
    // The cast turns a negative layer into a huge number, so one comparison covers both ends of
    // the range.
    return size_t(layer) < aniStateInfo.size() ? aniStateInfo[size_t(layer)].stateInfo.fullPathHash : 0;
}

Animator* VtAnimControl::GetActiveAnimator() {
    Animator* animator = anim();
    return animator && animator->GetNode().IsActiveInScene() ? animator : nullptr;
}

void VtAnimControl::ClearFlag(int32_t hash) {
    if (const auto flag = BoolFlagNameDic.find(hash); flag != BoolFlagNameDic.end()) SetBool(flag->second, false);
    if (const auto flag = IntFlagNameDic.find(hash); flag != IntFlagNameDic.end()) SetInt(flag->second, 0);
}

void VtAnimControl::ClearAllFlag() {
    for (const auto& [hash, name] : BoolFlagNameDic) SetBool(name, false);
    for (const auto& [hash, name] : IntFlagNameDic) SetInt(name, 0);
}

// Flags and integers are passed on as floats, so true becomes 1, and SetFloat's check for an
// active animator covers them too.
void VtAnimControl::SetBool(const std::string& name, bool value) { SetFloat(name, value ? 1 : 0); }
void VtAnimControl::SetInt(const std::string& name, int32_t value) { SetFloat(name, float(value)); }

void VtAnimControl::SetFloat(const std::string& name, float value) {
    if (Animator* animator = GetActiveAnimator()) animator->SetParameter(name, value);
}

void VtAnimControl::SetTrigger(const std::string& name) {
    if (Animator* animator = GetActiveAnimator()) animator->SetTrigger(name);
}

bool VtAnimControl::CanPlay() const {
    // A const function can't call Init, so before Init this looks the animator up without storing
    // it.
    const Animator* animator = bInit ? mAnim.Get() : GetBelow<Animator>(true);
    return animator && animator->IsEnabled() && !animator->layers.empty();
}

void VtAnimControl::RegisterHashes(std::span<const int32_t> hashes) {
    // Keeps OnLateFrame from overwriting the animator's lookAtWeight.
    useLookWeight = false;
    for (const int32_t hash : hashes) RegisterHash(hash);
}

void VtAnimControl::CrossFade(int32_t hash, float blendingTime, int32_t layer) {
    if (Animator* animator = anim()) animator->CrossFade(hash, blendingTime, layer);
}

void VtAnimControl::OnLateFrame() {
    if (!anim()) return;
    if (useLookWeight) mAnim->lookAtWeight = lookWeight;
    // Tests mAnim again in each round, because a listener called by ReportChange may have
    // destroyed the animator.
    for (size_t layer = 0; mAnim && layer < aniStateInfo.size(); ++layer) {
        const AnimatorStateInfo next = mAnim->GetNextState(int(layer));
        // During a transition, the state being entered counts as the layer's state, so its start
        // is reported when the transition begins.
        const AnimatorStateInfo state = next.fullPathHash != 0 ? next : mAnim->GetCurrentState(int(layer));
        const AniStateInfo seen = aniStateInfo[layer];
        // A time that runs backwards, say from 0.9 to 0.1, shows that the same state has started
        // again, which its hash can't.
        if (seen.stateInfo.fullPathHash != state.fullPathHash || seen.normalizedTime > state.normalizedTime)
            ReportChange(int(layer), state);
        aniStateInfo[layer].normalizedTime = state.normalizedTime;
        ClearFlag(state.fullPathHash);
    }
}

void VtAnimControl::ReportChange(int layer, const AnimatorStateInfo& state) {
    // Must be built before stateInfo is overwritten below, since the ending state's hash comes
    // from there. During OnAnimationEnd, GetCurrentHashName therefore still gives the old state,
    // and during OnAnimationStart the new one.
    const VtAnimChangeInfo change{layer, GetCurrentHashName(layer), state.fullPathHash};
    if (const auto speed = animSpeedDic.find(change.startHash); speed != animSpeedDic.end())
        Notify<VtAnimStateListener>([speed = speed->second](auto& listener) { listener.SetAnimSpeed(speed); });
    if (mAnim) clipInfos.ReadClipInfo(*mAnim, layer, change.startHash);
    // The lambda copies the routine's name, because a listener may call ClearRoutine or
    // RegisterRoutine while the others are still being told.
    if (const auto routine = RoutineDic.find(change.endHash); routine != RoutineDic.end())
        Notify<VtAnimStateListener>(
            [name = routine->second](auto& listener) { listener.OnAniState_StopRoutine(name); });
    Notify<VtAnimListener>([&](auto& listener) { listener.OnAnimationEnd(change); });
    aniStateInfo[size_t(layer)].stateInfo = state;
    Notify<VtAnimListener>([&](auto& listener) { listener.OnAnimationStart(change); });
    if (const auto routine = RoutineDic.find(change.startHash); routine != RoutineDic.end())
        Notify<VtAnimStateListener>(
            [name = routine->second](auto& listener) { listener.OnAniState_StartRoutine(name); });
}

template <class Listener, class Call>
void VtAnimControl::Notify(Call&& call) {
    const std::vector<Component*>& components = GetNode().GetComponents();
    // Loops over a copy made of Refs, since listeners may add or remove components. A Ref that has
    // become null fails the dynamic_cast and is skipped.
    for (const Ref<Component>& component : std::vector<Ref<Component>>(components.begin(), components.end()))
        if (Listener* listener = dynamic_cast<Listener*>(component.Get())) call(*listener);
}
