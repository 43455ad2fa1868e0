// Data that an effect's .template file can hold for the code that spawns the effect. These components do nothing by
// themselves.
#pragma once

#include "engine/scene/Component.h"

class ParticleSystem;

class FMEffectExtraParams final : public Component {
    CLASS_TYPE(FMEffectExtraParams)

public:
    bool ApplyColliderHeight = false;
};

// Stores the scale and the particle systems that the effect had when it was created.
class FMEffectScaleControl final : public Component {
    CLASS_TYPE(FMEffectScaleControl)

public:
    glm::vec3 InitLossyScale{1};
    float CurrentParticleScale = 1;
    std::vector<Ref<ParticleSystem>> Particles;

protected:
    void OnCreated() override;
};
