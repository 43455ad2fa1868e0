// The marker at the screen's edge, which shows where the hot-air balloon or the ship is. The marker is placed anew in
// every frame.
#pragma once

#include "game/field/balloons/VtUIOuterPointer.h"
#include "generated/enums/Type_ObjectWithBalloon.h"

class Sprite;
class VtPlacementObjectWithBalloon;

class VtUIObjectOuterPosBalloon final : public VtUIOuterPointer {
    CLASS_TYPE(VtUIObjectOuterPosBalloon)

public:
    void SetBalloonType(Type_ObjectWithBalloon type);     // shows an icon; the first call also sets the usual icon
    void ChangeBalloonType(Type_ObjectWithBalloon type);  // shows another icon
    void ReturnBalloonType();                             // shows the usual icon again
    // Shows the icon as usual if `onOff` is true, and dimmed if it is false.
    void ChangeState(bool onOff);
    void SetDirection(OuterSide side);
    // Moves to the given side of the screen, as near to the target as possible.
    void PointAt(const glm::vec3& target, OuterSide side);
    void SetActive(bool flag);
    // Brings the camera to the object.
    void OnClickItem();

    Ref<VtPlacementObjectWithBalloon> targetHandler;

    // Set by the layout.
    Ref<Node> topSprite, bottomSprite, leftSprite, rightSprite;  // the arrows, which begin hidden
    Ref<Sprite> iconSprite;

private:
    Type_ObjectWithBalloon m_defaultBalloonType = Type_ObjectWithBalloon::Max;
};
