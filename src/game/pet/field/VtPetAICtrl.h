// Makes a pet follow its owner, from the object of the pet's handler.
#pragma once

#include "game/field/grid/VtPathfinder2D.h"

class VtUIFieldBalloonInfo;

class VtPetAICtrl final : public Component {
    CLASS_TYPE(VtPetAICtrl)

public:
    // The pet's path to a tile near its owner's goal, for the other players; empty when there is none.
    VtWaypointMap MoveOnSquare(TileCoord baseCoord);
    void TouchAnimation();

    Ref<Node> TalkBtnPos;  // over its head; set by the template
    Ref<VtUIFieldBalloonInfo> UIBalloonInfo;
};
