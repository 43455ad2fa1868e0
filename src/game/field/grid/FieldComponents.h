// Small components that the .template files of fields and effects can use.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Curve.h"
#include "game/field/grid/TileCoord.h"

// Marks a point to which harvested items should fly. The game has no code that uses these points.
class VtTargetPos final : public Component {
    CLASS_TYPE(VtTargetPos)

public:
    enum class eKind : int32_t { None = 0, FarmingResultObject_Goal = 1 };

    // The enabled markers of a kind, in the order in which they were enabled.
    static std::vector<VtTargetPos*> GetTargetPosList(eKind kind);

    eKind MyKind = eKind::None;

private:
    void OnEnabled() override { registry.push_back(this); }
    void OnDisabled() override;

    static inline std::vector<Ref<VtTargetPos>> registry;
};
using VtTargetPos_eKind = VtTargetPos::eKind;
ENUM_TYPE(VtTargetPos_eKind)

// A tile in the form that older .template files use. The loaded field keeps its tiles as VtFieldTileInfo.
enum class TileType : int32_t { WALL_LEFT = 0, WALL_RIGHT = 1, FLOOR = 2, PUT_ON = 3 };
ENUM_TYPE(TileType)

struct Tile {
    bool IsWalkable() const { return !onObject; }

    TileType tileType = TileType::FLOOR;
    int32_t tileNumber = 0;
    glm::vec2 size{0};
    glm::vec3 position{0};
    TileCoord coordinate, FloorCoordinate;
    int32_t spriteDepth = 0;
    std::string spriteName;
    bool isItemOn = false, isCarpetOn = false, isCanPutOnObejct = false, isPressFloor = false;
    Ref<Node> onObject, onCarpetObject;  // what stands on the tile, and the carpet there
    double ownItemId = 0;
    RECORD_TYPE(Tile)
};

// The parts of a room, as its .template file lists them.
class RoomCtrl final : public Component {
    CLASS_TYPE(RoomCtrl)

public:
    int32_t GetWallCount() const { return int32_t(Walls.size()); }

    Ref<Node> RoomFloorTransform, floor, backGround;
    List<Ref<Node>> Walls;
};

// Shows or hides its own node. The events of layouts and animations can call these two functions.
class VtShowHideHandler final : public Component {
    CLASS_TYPE(VtShowHideHandler)

public:
    void Show();
    void Hide();
};

// A duration with an easing curve.
struct VtCurveParam {
    float Seconds = 0;
    Curve animationCurve = Curve::Linear();
    RECORD_TYPE(VtCurveParam)
};
