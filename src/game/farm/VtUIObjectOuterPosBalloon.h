// The pointer at the screen's edge to the hot-air balloon or the ship. Its object places it.
#pragma once

#include "engine/scene/Component.h"

class VtPlacementObjectWithBalloon;
enum class OuterSide : int32_t;
enum class Type_ObjectWithBalloon : int32_t;

class VtUIObjectOuterPosBalloon final : public Component {
    CLASS_TYPE(VtUIObjectOuterPosBalloon)

public:
    // The first type that is set becomes the one to return to.
    void SetBalloonType(Type_ObjectWithBalloon type);
    void ChangeBalloonType(Type_ObjectWithBalloon type);
    void ReturnBalloonType();
    // Dims the icon when off.
    void ChangeState(bool onOff);
    void SetDirection(OuterSide side);
    void SetActive(bool flag);

    Ref<VtPlacementObjectWithBalloon> targetHandler;
};
