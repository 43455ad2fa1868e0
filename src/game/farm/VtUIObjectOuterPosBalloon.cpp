/*
 * SetActive switches the node that carries this component. The other methods call NotBuilt and
 * read none of their arguments, so targetHandler plays no part in them.
 */
#include "game/farm/VtUIObjectOuterPosBalloon.h"

#include "engine/scene/Node.h"
#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIObjectOuterPosBalloon, Component)

void VtUIObjectOuterPosBalloon::SetBalloonType(Type_ObjectWithBalloon type) { NotBuilt(); }

void VtUIObjectOuterPosBalloon::ChangeBalloonType(Type_ObjectWithBalloon type) { NotBuilt(); }

void VtUIObjectOuterPosBalloon::ReturnBalloonType() { NotBuilt(); }

void VtUIObjectOuterPosBalloon::ChangeState(bool onOff) { NotBuilt(); }

void VtUIObjectOuterPosBalloon::SetDirection(OuterSide side) { NotBuilt(); }

void VtUIObjectOuterPosBalloon::SetActive(bool flag) { GetNode().SetActive(flag); }
