// Scenery that characters can use: a bench on the square, a signpost, the guild's notice board.
#pragma once

#include "game/field/scenery/VtFieldStaticObject.h"

class VtFieldSharedObject final : public VtFieldStaticObject {
    CLASS_TYPE(VtFieldSharedObject)

public:
    // Whether a ray hits the object. An object without action spots can't be touched, so no ray hits it.
    bool RayCast(eVtRayCastKind kind, const Ray& ray, Physics::Hit& hit) override;
    // Sends the avatar to a free spot, or next to the object if no spot is free.
    bool OnReleaseObject(bool isCancel) override;

    eVtPlaceOption PlaceOption() const override { return EditorPlaceOption; }
    eVtFrontSide FrontSide() const override { return DefaultFrontSide; }

    // The .template file sets these members.
    eVtPlaceOption EditorPlaceOption{};
    eVtFrontSide DefaultFrontSide = eVtFrontSide::LEFT;

private:
    void OnCreated() override;

    bool IsHaveSharedActionCtrl = false;
};
