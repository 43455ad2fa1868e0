/*
 * Records an effect's scale and particle systems when it is created.
 */
#include "game/field/effects/FMEffect.h"

#include "engine/gfx/ParticleSystem.h"
#include "engine/scene/Node.h"

DESCRIBE(FMEffectExtraParams, Component, FIELD(ApplyColliderHeight))
DESCRIBE_EMPTY(FMEffectScaleControl, Component)

void FMEffectScaleControl::OnCreated() {
    for (ParticleSystem* system : GetNode().GetAllBelow<ParticleSystem>()) Particles.push_back(system);
    InitLossyScale = GetNode().GetScale();
    // A scale of (2, 2, 2) gives 2, and (1, 1, 1) gives 1.
    CurrentParticleScale = glm::length(InitLossyScale) / glm::length(glm::vec3(1));
}
