// An effect at a widget, as described in the window's layout. Window code spawns and despawns it.
//
//     VtUIEffectHandler
//       effectInfo
//         TemplateObj @effect/eff_Confetti
//         Panel /Panel
//         AttachTrans .
//         Scale 0.4          # in world units: the interface is 2 high
#pragma once

#include "game/field/effects/VtEffect.h"
#include "game/field/effects/VtEffectOwner.h"
#include "ui/render/VtUIOrderSetting.h"

// Holds one of the effects that a VtUIEffectAttachInfo has spawned.
class VtUIEffectSpawnInfo final : public VtEffectOwner {
public:
    void OnDespawnedEffect(VtEffectControl& ctrl) override;

    Ref<VtEffectControl> effectCtrl;
};

struct VtUIEffectAttachInfo {
    // Starts an effect. If MaxSpawnCount effects already exist, the new effect replaces the oldest.
    void Spawn();
    // ForceDespawn always ends all effects. If DespawnOnlyLoop is true, Despawn ends only the looping effects.
    void Despawn() { Release(DespawnOnlyLoop); }
    void ForceDespawn() { Release(false); }
    // Show and hide the effects without despawning them.
    void Enable() { SetActive(true); }
    void Disable() { SetActive(false); }
    int CurrentEffectCount() const;

    Ref<Template> TemplateObj;
    // Where the effect is drawn: behind or in front of the panel or the widget, or at SortingOrderValue.
    eSettingType SettingType = eSettingType::Panel_Front;
    Ref<::Panel> Panel;
    Ref<UIWidget> Widget;
    int32_t SortingOrderValue = 20000;

    Ref<Node> AttachTrans;
    VtEffect::eAttachType AttachType = VtEffect::eAttachType::FollowPos_AutoHudScale;
    glm::vec3 Pos{0}, Angle{0};
    float Scale = 1;

    bool DespawnOnlyLoop = false;
    bool SpawnOnlyActive = true;  // nothing is spawned while AttachTrans is switched off
    int32_t MaxSpawnCount = 1;
    RECORD_TYPE(VtUIEffectAttachInfo)

private:
    void Release(bool onlyLoop);
    void SetActive(bool active);

    size_t NextSpawnIndex = 0;
    std::vector<std::shared_ptr<VtUIEffectSpawnInfo>> mEffectSpawnInfos;
};

class VtUIEffectHandler final : public Component {
    CLASS_TYPE(VtUIEffectHandler)

public:
    void Effect_Spawn() { effectInfo.Spawn(); }
    void Effect_Despawn() { effectInfo.Despawn(); }
    void Effect_Enable() { effectInfo.Enable(); }
    void Effect_Disable() { effectInfo.Disable(); }

    VtUIEffectAttachInfo effectInfo;
    bool DespawnEffectByDisable = false;

protected:
    void OnDisabled() override;
};
