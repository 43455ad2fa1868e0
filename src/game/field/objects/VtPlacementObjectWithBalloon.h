// The hot-air balloon and the ship. In the player's home, a marker at the screen's edge shows where they are while they
// are out of view.
#pragma once

#include "game/field/objects/VtPlacementObject.h"
#include "generated/enums/Type_ObjectWithBalloon.h"

class SoundSource;
class VtUIObjectOuterPosBalloon;
enum class OuterSide : int32_t;

class VtPlacementObjectWithBalloon final : public VtPlacementObject {
    CLASS_TYPE(VtPlacementObjectWithBalloon)

public:
    void OnSpawned() override;
    void OnDespawned() override;

    // Each of these calls the function of OuterBalloon that has the same name.
    void ChangeBalloonType(Type_ObjectWithBalloon balloonType);
    void ReturnBalloonType();
    void ChangeState(bool onOff);
    // The side on which the object is off the screen. OuterSide::None if it is visible, and during the tutorial.
    OuterSide CheckOutOfCamera() const;

    // The .template file sets these members.
    Type_ObjectWithBalloon m_balloonType = Type_ObjectWithBalloon::Max;
    glm::vec3 subBalloonTargetPos{0};  // the icon's place during an expedition, relative to RayPosition()

    Ref<VtUIObjectOuterPosBalloon> OuterBalloon;

private:
    void OnChanged_UIBalloonInfo(VtUIFieldBalloonInfo* balloonInfo) override;
    bool UpdateFrame() override;
    void OnDisabled() override;

    void SpawnOuterBallon();
    void DestroyOuterBallon();
    void CheckOuterBallon();
    bool IsExploring() const;
};

// Holds three sounds, which nothing plays. No template uses this class; the hot-air balloon is a
// VtPlacementObjectWithBalloon.
class VtPlacementObject_AirBalloon final : public VtPlacementObject {
    CLASS_TYPE(VtPlacementObject_AirBalloon)

public:
    Ref<SoundSource> m_touch, m_up, m_down;  // set in the .template file
};
