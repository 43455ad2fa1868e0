// Keeps a marker over a tile while the camera moves. VtTask_TutorialStep_Arrow adds this component to each marker that
// it makes over the field.
#pragma once

#include "engine/scene/Component.h"
#include "game/field/grid/TileCoord.h"

enum class TArrowDirection : int32_t;

class VtTutorialArrowCtrl final : public Component {
    CLASS_TYPE(VtTutorialArrowCtrl)

public:
    // Points at a tile from now on. The offset is in world units.
    void Attach(TileCoord coord, glm::vec2 worldOffset);
    void SetDirection(TArrowDirection direction);
    void SetArrowAngle(float degrees);
    void SetActive(bool active) { GetNode().SetActive(active); }

    TileCoord myCoord;
    bool isAttatchField = false;
    glm::vec2 targetPos{0};  // the tile's place in the world
    glm::vec2 offset{0};     // in world units

protected:
    void OnLateFrame() override { Follow(); }

private:
    void Follow();
};

// Moves its object with a constant velocity for `duration` seconds.
class VtTutorialDragCtrl final : public Component {
    CLASS_TYPE(VtTutorialDragCtrl)

public:
    void MoveTo(glm::vec3 target, float seconds);

    glm::vec3 targetPos{0};  // not a position, despite its name: the object moves by targetPos * duration per second
    float duration = 0;

protected:
    void OnFrame() override;

private:
    float elapsed = 0;
    bool isMoving = false;
};
