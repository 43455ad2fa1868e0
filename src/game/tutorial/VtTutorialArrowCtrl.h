// What the guides on the screen are made of: a marker that stays over a tile while the camera moves, and the finger
// that shows a drag. Their templates are named by the tutorial manager's.
#pragma once

#include "engine/scene/Component.h"
#include "game/field/grid/TileCoord.h"

class Sprite;
enum class TArrowDirection : int32_t;

class VtTutorialArrowCtrl final : public Component {
    CLASS_TYPE(VtTutorialArrowCtrl)

public:
    // Points at a tile from now on. The offset is a way in the world.
    void Attach(TileCoord coord, glm::vec2 worldOffset);
    void SetDirection(TArrowDirection direction);
    void SetArrowAngle(float degrees);
    void SetActive(bool active) { GetNode().SetActive(active); }

    TileCoord myCoord;
    bool isAttatchField = false;
    glm::vec2 targetPos{0};  // of the tile, in the world
    glm::vec2 offset{0};     // in the world

protected:
    void OnLateFrame() override { Follow(); }

private:
    void Follow();
};

// The finger's template: what it carries, and what glitters under it while it drags.
class VtTutorialDragIndicator final : public Component {
    CLASS_TYPE(VtTutorialDragIndicator)

public:
    // Shows an item's icon at the finger; none with 0.
    void ShowItem(int32_t itemId);
    void ShowEffect(bool active);

    Ref<Sprite> Icon;
    Ref<Node> Effect;
};

// Moves its object steadily for a while. For templates.
class VtTutorialDragCtrl final : public Component {
    CLASS_TYPE(VtTutorialDragCtrl)

public:
    void MoveTo(glm::vec3 target, float seconds);

    glm::vec3 targetPos{0};  // the way of a second, divided by the duration
    float duration = 0;

protected:
    void OnFrame() override;

private:
    float elapsed = 0;
    bool isMoving = false;
};
