/*
 * Ties a spawned effect to its record: SetEffect replaces the old effect and makes the record the
 * owner, and OnDespawnedEffect drops the reference when the effect ends.
 */
#include "game/field/skeletons/VtSkelEffectInfo.h"

#include "engine/skeleton/Event.h"
#include "game/field/effects/VtEffectControl.h"

VtSkelEffectInfo::VtSkelEffectInfo(std::string templateName, std::string uniqueKey, eKind kind)
    : TemplateName(std::move(templateName)), UniqueKey(std::move(uniqueKey)), effectKind(kind) {}

VtSkelEffectInfo::~VtSkelEffectInfo() = default;

void VtSkelEffectInfo::SetEffect(VtEffectControl& effect, int32_t type, std::string targetName, bool isMirror) {
    // This must come first, while effectControl still refers to the old effect, which would
    // otherwise be left without a record.
    Despawn();
    effectControl = effect;
    effect.SetMyOwner(this);
    attachType = type;
    attachTargetName = std::move(targetName);
    isRealMirror = isMirror;
}

void VtSkelEffectInfo::Despawn() { VtEffect::DeSpawnEffectCtrl(effectControl, false, false); }

void VtSkelEffectInfo::Show(bool isShow) {
    if (effectControl) effectControl->GetNode().SetActive(isShow);
}

bool VtSkelEffectInfo::IsFollowing() const { return effectControl && VtSkel::Event::IsFollow(attachType); }

void VtSkelEffectInfo::OnDespawnedEffect(VtEffectControl& ctrl) {
    // A late notice from an effect that was already replaced must not clear its successor.
    if (effectControl == &ctrl) effectControl = nullptr;
}
