/*
 * Passes a record's changes on: a position that differs from the stored one goes to the panel,
 * depths go to the widget, if any.
 */
#include "game/field/balloons/VtUIFieldBalloonInfo.h"

#include "game/field/balloons/VtUIPanelFieldBalloon.h"

void VtUIFieldBalloonInfo::SetSrcWorldPos(const glm::vec3& position) {
    if (std::exchange(srcWorldPos, position) != position && VtUIPanelFieldBalloon::instance)
        VtUIPanelFieldBalloon::instance->UpdateBalloonTransform(*this);
}

void VtUIFieldBalloonInfo::SetSpriteDepth(int32_t& depth) {
    if (Balloon) Balloon->SetSpriteDepth(depth);
}
