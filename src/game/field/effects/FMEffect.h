// Components that effect templates may carry for whoever spawns them. Neither does anything by itself.
#pragma once

#include "engine/scene/Component.h"

class ParticleSystem;

class FMEffectExtraParams final : public Component {
    CLASS_TYPE(FMEffectExtraParams)

public:
    bool ApplyColliderHeight = false;
};

// Notes how large the effect was when it was created.
class FMEffectScaleControl final : public Component {
    CLASS_TYPE(FMEffectScaleControl)

public:
    glm::vec3 InitLossyScale{1};
    float CurrentParticleScale = 1;
    std::vector<Ref<ParticleSystem>> Particles;

protected:
    void OnCreated() override;
};
