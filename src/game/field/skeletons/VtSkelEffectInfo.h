// A VtSkelAnimControl's record of an effect that loops or follows the skeleton. The record can outlive the effect.
#pragma once

#include "game/field/effects/VtEffectOwner.h"

class VtSkelEffectInfo final : public VtEffectOwner {
public:
    // Where an effect comes from. The values are bits, so that they can be combined.
    enum eKind : int32_t { Normal = 1, Skin = 2, Buff = 4, PetBuff = 8, All = 2147483647 };

    VtSkelEffectInfo(std::string templateName, std::string uniqueKey, eKind kind);
    ~VtSkelEffectInfo() override;

    // Despawns the record's previous effect, and makes the record the owner of `effect`.
    void SetEffect(VtEffectControl& effect, int32_t type, std::string targetName, bool isMirror);
    void Despawn();
    void Show(bool isShow);
    bool IsFollowing() const;
    void OnDespawnedEffect(VtEffectControl& ctrl) override;

    const std::string TemplateName;  // without the "_r" of a mirrored variant
    const std::string UniqueKey;
    const eKind effectKind;
    Ref<VtEffectControl> effectControl;
    int32_t attachType = 0;  // flags of VtSkel::Event::eAttachType
    std::string attachTargetName;
    bool isRealMirror = false;  // the effect is the mirrored variant
};
