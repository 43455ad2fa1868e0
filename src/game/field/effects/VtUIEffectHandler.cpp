/*
 * Keeps a ring of slots for the effects spawned at one place in the interface. Spawn fills the
 * next slot and makes it the effect's owner, so an effect that ends by itself clears its slot
 * through OnDespawnedEffect. Release, SetActive and CurrentEffectCount work on whatever the slots
 * still hold.
 */
#include "game/field/effects/VtUIEffectHandler.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/asset/Template.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIWidget.h"
#include "game/field/effects/VtEffectControl.h"

DESCRIBE(VtUIEffectAttachInfo, void, FIELD(TemplateObj), FIELD(SettingType), FIELD(Panel), FIELD(Widget),
         FIELD(AttachTrans), FIELD(AttachType), FIELD(Pos), FIELD(Angle), FIELD(DespawnOnlyLoop), FIELD(Scale),
         FIELD(SortingOrderValue), FIELD(SpawnOnlyActive), FIELD(MaxSpawnCount))
DESCRIBE(VtUIEffectHandler, Component, FIELD(effectInfo), FIELD(DespawnEffectByDisable))
HANDLERS(VtUIEffectHandler, HANDLER(Effect_Spawn), HANDLER(Effect_Despawn), HANDLER(Effect_Enable),
         HANDLER(Effect_Disable))

void VtUIEffectSpawnInfo::OnDespawnedEffect(VtEffectControl& ctrl) {
    // The slot may already hold a newer effect, whose reference must stay when the old one ends.
    if (effectCtrl == &ctrl) effectCtrl = nullptr;
}

void VtUIEffectAttachInfo::Spawn() {
    if ((AttachTrans && SpawnOnlyActive && !AttachTrans->IsActiveInScene()) || MaxSpawnCount < 1) return;
    if (mEffectSpawnInfos.size() != size_t(MaxSpawnCount)) {
        mEffectSpawnInfos.resize(size_t(MaxSpawnCount));
        // Each slot is allocated separately, so its address stays the same when the vector grows.
        // Running effects refer to it as their owner.
        for (std::shared_ptr<VtUIEffectSpawnInfo>& slot : mEffectSpawnInfos)
            if (!slot) slot = std::make_shared<VtUIEffectSpawnInfo>();
        NextSpawnIndex = 0;
    }
    if (!TemplateObj) return;
    VtUIEffectSpawnInfo& slot = *mEffectSpawnInfos[NextSpawnIndex];
    // With DespawnOnlyLoop, a one-shot effect plays on after leaving its slot.
    VtEffect::DeSpawnEffectCtrl(slot.effectCtrl, DespawnOnlyLoop);
    slot.effectCtrl = VtEffect::SpawnHud_SortingOrderSetting(TemplateObj.Get(), Panel.Get(), Widget.Get(), SettingType,
                                                             AttachTrans.Get(), Pos, Angle, glm::vec3(Scale), false,
                                                             AttachType, SortingOrderValue);
    // After a failed spawn NextSpawnIndex stays, so the next call tries the same slot again.
    if (!slot.effectCtrl) return;
    slot.effectCtrl->SetMyOwner(&slot);
    // With three slots, the index runs 0, 1, 2, 0.
    NextSpawnIndex = (NextSpawnIndex + 1) % mEffectSpawnInfos.size();
}

void VtUIEffectAttachInfo::Release(bool onlyLoop) {
    for (const auto& slot : mEffectSpawnInfos) VtEffect::DeSpawnEffectCtrl(slot->effectCtrl, onlyLoop);
}

void VtUIEffectAttachInfo::SetActive(bool active) {
    for (const auto& slot : mEffectSpawnInfos)
        if (slot->effectCtrl) slot->effectCtrl->GetNode().SetActive(active);
}

int VtUIEffectAttachInfo::CurrentEffectCount() const {
    return int(std::ranges::count_if(mEffectSpawnInfos, [](const auto& slot) { return bool(slot->effectCtrl); }));
}

void VtUIEffectHandler::OnDisabled() {
    if (DespawnEffectByDisable) effectInfo.ForceDespawn();
}
