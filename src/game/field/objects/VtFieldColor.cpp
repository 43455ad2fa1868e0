/*
 * Multiplies a part's own tint by the colour of the whole object and writes the product to the
 * node's sprite, skeleton and particles.
 */
#include "game/field/objects/VtFieldColor.h"

#include "engine/base/GeometryTypes.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/scene/Node.h"
#include "game/field/skeletons/SkeletonAnimation.h"

DESCRIBE(VtFieldColor, Component, FIELD(TintColor), FIELD(VisibleColor))

void VtFieldColor::SetSpriteVisibleColor(const Color& color) {
    // Stores the unmultiplied colour, from which SetTintColor computes again later: 0.5 under a
    // tint of 0.5 shows as 0.25.
    VisibleColor = color;
    const Color shown = color * TintColor;
    if (SpriteRenderer* sprite = Get<SpriteRenderer>()) sprite->SetColor(shown);
    if (SkeletonAnimation* skeleton = Get<SkeletonAnimation>()) skeleton->TintColor = shown;
    if (ParticleSystem* particles = Get<ParticleSystem>()) particles->startColor = shown;
}

void VtFieldColor::SetTintColor(const Color& color) {
    TintColor = color;
    SetSpriteVisibleColor(VisibleColor);
}
