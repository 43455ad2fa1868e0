// Plays the effects and sounds of animation events, skins and buffs.
#include "core/scene/VtGameLayer.h"
#include "engine/audio/Sound.h"
#include "game/field/effects/VtEffectControl.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/field/skeletons/VtUISkelEventHandler.h"
#include "game/sound/VtSoundMgr.h"
#include "ui/tween/VtUtilTween.h"

namespace {

using Attach = VtSkel::Event::eAttachType;

// AddEffect appends this to a template name to spawn the mirrored variant, and WantsMirrorVariant
// looks the variant up under the same name, so both depend on this one ending.
constexpr const char* mirrorEnding = "_r";

void SwitchInterface(const VtSkel::Event& e) {
    const Ref<VtUISkelEventHandler> handler = VtUISkelEventHandler::GetHandler(e.TemplateName);
    if (!handler) return;
    // Without a targetObject, the handler's own node is shown or hidden.
    Node* target = handler->targetObject ? handler->targetObject.Get() : &handler->GetNode();
    // A looping animation repeats its events. If the target is shown already, don't play its tweens again.
    const bool isNewText = !e.CustomString0.empty() && handler->SetText(e.CustomString0);
    // Only a show request can be dropped here. A hide request goes on to the tweens even if the
    // target is already hidden.
    if (e.IsAddTemplate && !isNewText && target->IsActiveInScene()) return;
    VtUtil::SetActiveWithTweenPlayerInChildren(target, e.IsAddTemplate, false);
}

}  // namespace

void VtSkelAnimControl::AddEventAction(eEventType eventType, Callback<const VtSkel::Event&> listener) {
    AniEventActionDic[eventType].Add(std::move(listener));
}

void VtSkelAnimControl::ExecuteEventAction(VtSkel::AnimationState& state, int trackIndex, const VtSkel::Event& e) {
    // A listener may destroy this control. The Ref is then null, and the function must return
    // before it touches another member.
    const Ref<VtSkelAnimControl> self = this;
    if (const auto listeners = AniEventActionDic.find(e.EventType); listeners != AniEventActionDic.end())
        listeners->second(e);
    if (!self) return;
    if (e.EventType == eEventType::sfx_ && !ignoreSound) PlayEventSound(e);
    if (e.EventType == eEventType::sui_) SwitchInterface(e);
    if (e.EventType != eEventType::eff_) return;

    // PoseFirstFrame sets ignoreEffect, so that the first frame adds no effects. But an animation of length 0 has no
    // other frame, so its effects are added anyway.
    const auto entry = state.GetCurrent(trackIndex);
    // This check comes before the one for IsAddTemplate, so while ignoreEffect is set, events that
    // remove an effect are skipped as well.
    if (ignoreEffect && !(entry && entry->animation->duration == 0)) return;
    if (!e.IsAddTemplate) return RemoveEffectInfo(e.TemplateName, e.UniqueKey);
    // Update the bones first. Otherwise, the effect would appear where the bones were in the last frame.
    if (const SkeletonAnimation* shown = CurrentSkeleton(); shown && shown->GetSkeleton())
        shown->GetSkeleton()->UpdateWorldTransform();
    AddEffect(e.TemplateName, e.UniqueKey, e.AttachType, e.AttachTargetName, VtSkelEffectInfo::Normal);
}

// Only effects of the kind Normal end with the animation. Skin and buff effects stay, and so do
// one-shot effects, because they have no record in EffectDatas.
void VtSkelAnimControl::OnAnimationStartOrEnd(VtSkel::AnimationState&, int) {
    DespawnAllEffect(VtSkelEffectInfo::Normal);
    DespawnAllSound();
}

void VtSkelAnimControl::PlayEventSound(const VtSkel::Event& e) {
    if (!e.IsAddTemplate) return StopSoundSource(e.TemplateName);
    VtSoundMgr* sounds = VtSoundMgr::Get();
    SoundSource* source = sounds ? sounds->Play(e.TemplateName) : nullptr;
    // If no sound could be started, an earlier sound of the same name plays on and keeps its entry
    // in SoundDic.
    if (!source) return;
    StopSoundSource(e.TemplateName);
    SoundDic[e.TemplateName] = source;
}

void VtSkelAnimControl::StopSoundSource(const std::string& soundName) {
    const auto found = SoundDic.find(soundName);
    if (found == SoundDic.end()) return;
    // The entry is set to null but not erased. DespawnAllSound relies on this, because it calls
    // this function while it iterates over SoundDic and passes the entry's own key.
    if (const Ref<SoundSource> source = std::exchange(found->second, nullptr); source && source->IsPlaying())
        source->Stop();
}

void VtSkelAnimControl::DespawnAllSound() {
    for (const auto& [soundName, source] : SoundDic) StopSoundSource(soundName);
    SoundDic.clear();
}

void VtSkelAnimControl::AddEffect(const std::string& templateName, const std::string& uniqueKey, int32_t attachType,
                                  const std::string& attachTargetName, VtSkelEffectInfo::eKind kind) {
    // A running effect with the same name and key blocks a second one, so a looping animation that
    // repeats its event doesn't stack effects.
    if (!SkelAnimOwner || GetEffectInfo(templateName, uniqueKey)) return;
    glm::vec3 position;
    glm::quat rotation;
    // The result can be ignored. The owner isn't null here, so position and rotation hold at least
    // the owner's values, and an effect whose bone or slot is missing appears at the owner.
    GetEffectTransform(attachTargetName, attachType, position, rotation);
    const Node& owner = SkelAnimOwner->MyObject();
    const bool isMirror = WantsMirrorVariant(templateName);
    // The scale is made positive because a flipped owner has a negative x scale. The flip is
    // expressed by the choice of the variant instead.
    VtEffectControl* effect = VtEffect::Spawn(isMirror ? templateName + mirrorEnding : templateName, position, rotation,
                                              glm::abs(owner.GetScale()), false);
    if (!effect) return;
    effect->SettingLayer(owner);
    effect->SettingSortingOrder(EffectSortingLayerName, GetEffectOrder(attachType));
    if (!VtSkel::Event::IsFollow(attachType) && !effect->IsLoopEffect()) {  // the effect ends by itself
        if (owner.GetLayer() == VtGameLayer::UI || owner.GetLayer() == VtGameLayer::UI_Common) {
            // Refs of one-shot effects that are gone have become null. Dropping them before each
            // insertion keeps the list from growing while the window stays open.
            std::erase_if(effectsInWindow, [](const Ref<VtEffectControl>& earlier) { return !earlier; });
            effectsInWindow.emplace_back(effect);
        }
        return;
    }

    // GetEffectInfo found nothing above, so a record found here has no running effect and can be
    // reused. UpdateEffectMirror needs this: it calls AddEffect from a loop over EffectDatas, and
    // its record gets the new effect without a second record being added.
    VtSkelEffectInfo* record = FindEffectRecord(templateName, uniqueKey);
    if (!record) record = &EffectDatas.emplace_back(templateName, uniqueKey, kind);
    record->SetEffect(*effect, attachType, attachTargetName, isMirror);
    record->Show(owner.IsActiveInScene());
    // Makes the next UpdateEffectTransform place the new effect even if the owner stands still.
    IsDirtyEffectDatas = true;
    OnEffectAdded();
}

bool VtSkelAnimControl::WantsMirrorVariant(const std::string& templateName) const {
    // With a scale of x = -1, the result is true if the variant exists. With x = 1 or 0 it is
    // false. A template without a variant gives false in both directions, so it is never respawned
    // on a flip.
    return !(SkelAnimOwner->MyObject().GetScale().x >= 0) && VtEffect::IsHaveEffect(templateName + mirrorEnding);
}

int32_t VtSkelAnimControl::GetEffectOrder(int32_t attachType) const {
    return attachType & Attach::DrawBack ? EffectSortingOrderBack : EffectSortingOrderFront;
}

void VtSkelAnimControl::AddBuffEffectInfo(const std::string& templateName, const std::string& attachTargetName,
                                          bool useFollow, bool useRot, VtSkelEffectInfo::eKind buffKind) {
    if (templateName.empty()) return;
    // A buff's key is never used again, so the records of buffs that have ended are of no use.
    EffectDatas.remove_if(
        [&](const VtSkelEffectInfo& record) { return record.effectKind == buffKind && !record.effectControl; });
    // With useFollow and useRot both false, only the Bone flag is left. GetEffectTransform then
    // keeps the owner's position and rotation, and the effect gets a record only if it loops.
    const int32_t attachType = Attach::Bone | (useFollow ? Attach::FollowPos : 0) | (useRot ? Attach::FollowRot : 0);
    // The counter is shared by all controls and raised before use, so the first key is "17001".
    // Each call has a new key, so the same buff template can run several times at once.
    AddEffect(templateName, std::to_string(++BuffTypeUniqueKey), attachType,
              attachTargetName.empty() ? "root" : attachTargetName, buffKind);
}

void VtSkelAnimControl::OnChangeSkinEffects(SkeletonRenderer& skeleton,
                                            const std::vector<VtSkinEffectInfo>& skinEffectInfos) {
    // A change on an inactive skeleton is ignored, so it can't replace the skin effects of the
    // active one.
    if (skeleton.GetNode().IsActive()) ApplySkinEffectInfos(skinEffectInfos);
}

void VtSkelAnimControl::ApplySkinEffectInfos(const std::vector<VtSkinEffectInfo>& skinEffectInfos) {
    // The keys are compared in order. After the keys 1, 2, a list with 2, 1 counts as different,
    // and all skin effects are spawned anew.
    if (std::ranges::equal(skinEffectInfos, LastApplySkinEffectsUniqueKeys, {}, &VtSkinEffectInfo::UniqueKey)) return;
    DespawnAllEffect(VtSkelEffectInfo::Skin);
    LastApplySkinEffectsUniqueKeys.clear();
    for (const VtSkinEffectInfo& info : skinEffectInfos) {
        AddEffect(info.EffectTemplateName, std::to_string(info.UniqueKey), info.AttachType, info.AttachTargetName,
                  VtSkelEffectInfo::Skin);
        // The key is stored even if AddEffect spawned nothing. Otherwise, the comparison above
        // would fail for an unchanged list, and each call would respawn the effects.
        LastApplySkinEffectsUniqueKeys.push_back(info.UniqueKey);
    }
}

VtSkelEffectInfo* VtSkelAnimControl::FindEffectRecord(std::string_view templateName, std::string_view uniqueKey) {
    for (VtSkelEffectInfo& record : EffectDatas)
        if (record.TemplateName == templateName && record.UniqueKey == uniqueKey) return &record;
    return nullptr;
}

VtSkelEffectInfo* VtSkelAnimControl::GetEffectInfo(std::string_view templateName, std::string_view uniqueKey) {
    VtSkelEffectInfo* record = FindEffectRecord(templateName, uniqueKey);
    // A record outlives its effect, so a record without an effectControl is reported as null. Use
    // FindEffectRecord to get such a record too.
    return record && record->effectControl ? record : nullptr;
}

void VtSkelAnimControl::RemoveEffectInfo(std::string_view templateName, std::string_view uniqueKey) {
    if (VtSkelEffectInfo* record = GetEffectInfo(templateName, uniqueKey)) record->Despawn();
}

void VtSkelAnimControl::DespawnAllEffect(int32_t kinds) {
    // Records are kept in the list after Despawn, so a later AddEffect with the same name and key
    // finds its old record.
    for (VtSkelEffectInfo& record : EffectDatas)
        if (record.effectKind & kinds) record.Despawn();
}

void VtSkelAnimControl::ShowAllEffect(bool isShow) {
    for (VtSkelEffectInfo& record : EffectDatas) record.Show(isShow);
}

bool VtSkelAnimControl::HasFollowingEffects() const {
    return std::ranges::any_of(EffectDatas, &VtSkelEffectInfo::IsFollowing);
}

void VtSkelAnimControl::UpdateEffectTransform() {
    const bool hasChanged = std::exchange(IsDirtyEffectDatas, false);
    if (!SkelAnimOwner || !HasFollowingEffects()) return;
    const Node& owner = SkelAnimOwner->MyObject();
    // If the flag was set, the comparison is skipped and lastOwnerPosition isn't updated. After a
    // move, the following call therefore still sees a difference and does one more pass.
    if (!hasChanged && std::exchange(lastOwnerPosition, owner.GetPosition()) == owner.GetPosition()) return;
    for (const VtSkelEffectInfo& record : EffectDatas) {
        glm::vec3 position;
        glm::quat rotation;
        // If the bone or slot can't be found, the effect stays where it is. Without this check it
        // would jump to the owner, because GetEffectTransform has already filled in the owner's
        // position.
        if (!record.IsFollowing() || !record.effectControl->IsSpawned ||
            !GetEffectTransform(record.attachTargetName, record.attachType, position, rotation))
            continue;
        if (record.attachType & Attach::FollowPos) record.effectControl->GetNode().SetPosition(position);
        if (record.attachType & Attach::FollowRot) record.effectControl->GetNode().SetRotation(rotation);
        record.effectControl->ApplyCurrentScale(glm::abs(GetAnimOwnerLossyScale()), false);
    }
}

void VtSkelAnimControl::UpdateEffectMirror() {
    if (!SkelAnimOwner) return;
    IsDirtyEffectDatas = true;
    for (VtSkelEffectInfo& record : EffectDatas) {
        // For example, an effect was spawned unmirrored and the owner's x scale has become -1. If
        // the variant exists, false differs from true and the effect is respawned; otherwise it is
        // left alone.
        if (!record.IsFollowing() || record.isRealMirror == WantsMirrorVariant(record.TemplateName)) continue;
        record.Despawn();
        // AddEffect would return at once if the old effect still ran, so Despawn has to come
        // first.
        AddEffect(record.TemplateName, record.UniqueKey, record.attachType, record.attachTargetName, record.effectKind);
    }
}

bool VtSkelAnimControl::GetEffectTransform(std::string_view attachTargetName, int32_t attachType, glm::vec3& pos,
                                           glm::quat& rot) const {
    if (!SkelAnimOwner) return false;
    // These are the defaults for whatever the flags don't take from the bone or slot. They also
    // remain in pos and rot when the function returns false below. Without an owner, both stay
    // unset.
    pos = SkelAnimOwner->MyObject().GetPosition();
    rot = SkelAnimOwner->MyObject().GetRotation();
    if (!(attachType & (Attach::Bone | Attach::Slot))) return true;
    glm::vec3 targetPosition;
    glm::quat targetRotation;
    // Bone takes precedence if both flags are set.
    if (!(attachType & Attach::Bone ? GetBoneTransform(attachTargetName, targetPosition, targetRotation)
                                    : GetSlotTransform(attachTargetName, targetPosition, targetRotation)))
        return false;
    // Position and rotation are taken separately. With Bone and UsePos alone, the effect sits at
    // the bone but keeps the owner's rotation.
    if (attachType & (Attach::UsePos | Attach::FollowPos)) pos = targetPosition;
    if (attachType & (Attach::UseRot | Attach::FollowRot)) rot = targetRotation;
    return true;
}

template <class Locate>
bool VtSkelAnimControl::GetTargetTransform(Locate locate, glm::vec3& pos, glm::quat& rot) const {
    SkeletonAnimation* shown = CurrentSkeleton();
    if (!shown || !shown->GetSkeleton()) return false;
    for (const SkeletonAnimation* skeleton : {shown, SkelFront.Get(), SkelBack.Get()}) {
        const std::optional<glm::vec3> local = skeleton && skeleton->GetSkeleton() ? locate(*skeleton) : std::nullopt;
        if (!local) continue;
        // If only the hidden skeleton has the target, its local position is still converted with
        // the node of the shown skeleton, so the effect appears on the visible figure.
        pos = shown->GetNode().ToWorld(*local);
        // The top of the effect points to the skeleton's right, no matter how the bone is turned.
        const float quarter = glm::radians(shown->GetSkeleton()->flipX ? 90.0f : -90.0f);
        rot = shown->GetNode().GetRotation() * glm::angleAxis(quarter, glm::vec3(0, 0, 1));
        return true;
    }
    return false;
}

bool VtSkelAnimControl::GetBoneTransform(std::string_view boneName, glm::vec3& pos, glm::quat& rot) const {
    const auto locate = [&](const SkeletonAnimation& skeleton) {
        const VtSkel::Bone* bone = skeleton.GetSkeleton()->FindBone(boneName);
        // worldX and worldY are relative to the skeleton, not to the scene. GetTargetTransform
        // converts them with ToWorld.
        return bone ? std::optional(glm::vec3(bone->worldX, bone->worldY, 0)) : std::nullopt;
    };
    return GetTargetTransform(locate, pos, rot);
}

bool VtSkelAnimControl::GetSlotTransform(std::string_view slotName, glm::vec3& pos, glm::quat& rot) const {
    const auto locate = [&](const SkeletonAnimation& skeleton) {
        const VtSkel::Slot* slot = skeleton.GetSkeleton()->FindSlot(slotName);
        return slot ? std::optional(skeleton.GetSlotCenter(slot)) : std::nullopt;
    };
    return GetTargetTransform(locate, pos, rot);
}

void VtSkelAnimControl::SetSpriteDepth(std::string_view sortinglayerName, int32_t backDepth, int32_t frontDepth) {
    EffectSortingLayerName = sortinglayerName;
    EffectSortingOrderBack = backDepth;
    EffectSortingOrderFront = frontDepth;
    for (const VtSkelEffectInfo& record : EffectDatas)
        if (record.effectControl)
            record.effectControl->SettingSortingOrder(sortinglayerName, GetEffectOrder(record.attachType));
}

void VtSkelAnimControl::SetSpriteZPos(std::string_view sortinglayerName, int32_t sortingOrder, glm::vec3 zPos) {
    EffectSortingLayerName = sortinglayerName;
    // Both orders become equal, so the DrawBack flag makes no difference until SetSpriteDepth sets
    // them apart again. zPos isn't stored and reaches only the effects that have a record now.
    EffectSortingOrderBack = EffectSortingOrderFront = sortingOrder;
    for (const VtSkelEffectInfo& record : EffectDatas)
        if (record.effectControl) record.effectControl->SettingSpriteZPos(sortinglayerName, sortingOrder, zPos);
}

void VtSkelAnimControl::SetLayerRecursively(int layer) {
    // The layer isn't stored. Effects added later take theirs from the owner's node in AddEffect,
    // so the owner's layer has to be changed too.
    for (const VtSkelEffectInfo& record : EffectDatas)
        if (record.effectControl) record.effectControl->GetNode().SetLayer(layer, true);
}
