/*
 * Places an edge marker for an object that is out of view, and turns a tap on it into a camera
 * move to that object. PointAt picks the arrow, lets the base class find a place along the edge,
 * and then corrects that place for the icon. The first balloon type set is remembered, so that a
 * temporary icon can be undone.
 */
#include "game/field/balloons/VtUIObjectOuterPosBalloon.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/Sprite.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/objects/VtPlacementObjectWithBalloon.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIObjectOuterPosBalloon, VtUIOuterPointer, FIELD(topSprite), FIELD(bottomSprite), FIELD(leftSprite),
         FIELD(rightSprite), FIELD(iconSprite))
HANDLERS(VtUIObjectOuterPosBalloon, HANDLER(OnClickItem))

void VtUIObjectOuterPosBalloon::SetBalloonType(Type_ObjectWithBalloon type) {
    if (m_defaultBalloonType == Type_ObjectWithBalloon::Max) m_defaultBalloonType = type;
    ChangeBalloonType(type);
}

void VtUIObjectOuterPosBalloon::ChangeBalloonType(Type_ObjectWithBalloon type) {
    static constexpr const char* icons[] = {"icon_navi_Airballoon", "icon_navi_ship", "icon_navi_reward"};
    // The type's value is the index into the table, so 1 shows icon_navi_ship. The cast turns
    // negative values into huge ones, and a value outside the table leaves the icon as it is.
    if (size_t(type) < std::size(icons)) VtUtil::SetSpriteName(iconSprite.Get(), icons[size_t(type)]);
}

void VtUIObjectOuterPosBalloon::ReturnBalloonType() { ChangeBalloonType(m_defaultBalloonType); }

void VtUIObjectOuterPosBalloon::ChangeState(bool onOff) {
    if (iconSprite) iconSprite->SetAlpha(onOff ? 1 : 0.5f);
}

void VtUIObjectOuterPosBalloon::SetDirection(OuterSide side) {
    // Skips the work while the side stays the same. OuterSide::None matches no arrow and hides all
    // four.
    if (std::exchange(outerSide, side) == side) return;
    VtUtil::SetActive(topSprite.Get(), side == OuterSide::TOP);
    VtUtil::SetActive(bottomSprite.Get(), side == OuterSide::BOTTOM);
    VtUtil::SetActive(leftSprite.Get(), side == OuterSide::LEFT);
    VtUtil::SetActive(rightSprite.Get(), side == OuterSide::RIGHT);
}

void VtUIObjectOuterPosBalloon::PointAt(const glm::vec3& target, OuterSide side) {
    // Has to come before MoveToEdge, which also stores the side in outerSide. In the other order,
    // SetDirection would see no change and leave the old arrow showing.
    SetDirection(side);
    MoveToEdge(target, side);
    // MoveToEdge has put the icon's middle where the arrow's tip belongs. Move the icon inwards.
    glm::vec3 place = GetNode().GetLocalPosition();
    // Inwards means down from the top, up from the bottom, left from the right edge and right from
    // the left edge.
    if (side == OuterSide::TOP || side == OuterSide::BOTTOM) place.y += side == OuterSide::TOP ? -Reach : Reach;
    if (side == OuterSide::LEFT || side == OuterSide::RIGHT) place.x += side == OuterSide::RIGHT ? -Reach : Reach;
    GetNode().SetLocalPosition(place);
}

void VtUIObjectOuterPosBalloon::SetActive(bool flag) { GetNode().SetActive(flag); }

void VtUIObjectOuterPosBalloon::OnClickItem() {
    if (targetHandler && CameraCtrl::instance) CameraCtrl::instance->FocusTarget(targetHandler->GetNode(), 0);
}
