// Shows four arrows around the object that the player is placing. Dims the object on tiles where the object can't
// stand. Plays a sound when the player puts the object down.
#pragma once

#include <span>

#include "game/field/grid/VtFieldDepthChecker.h"

class LineRenderer;
enum class Type_ItemPlaceLocateType : int32_t;

class EditAreaCtrl final : public VtFieldDepthChecker {
    CLASS_TYPE(EditAreaCtrl)

public:
    static inline Ref<EditAreaCtrl> instance;  // null outside the home's scene
    static inline int32_t Debug_Count = 0;     // how many exist

    // Uses only x and y of `pos`. The node's z is fixed.
    void SetPosition(const glm::vec3& pos);
    void SetAngle(const glm::vec3& angle);
    void SetArrowsActive(bool flag);
    // World positions, one for each arrow.
    void SetArrrowsPosition(std::span<const glm::vec3> pos);
    // Lays the arrows on the floor or on a wall. isFlip: the object is flipped, like all objects on a right wall.
    void SetArrowAngle(Type_ItemPlaceLocateType type, bool isFlip);

    // Returns the renderer for lines around the held object. The first call creates it.
    LineRenderer& Line();

    void SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) override;
    eLayerKind GetRoomLayerKind() override { return eLayerKind::EditMode_EditArea; }

    bool isItemOnImpossible = false;  // the held object can't be put down where it is now

    // Set by EditArea.template.
    List<Ref<Node>> arrows;
    glm::vec3 oPos{0, -20, 0};  // where this component's node waits while the component is disabled
    glm::vec3 arrow_Lotate_Floor{45, 0, 0}, arrow_Lotate_Wall{0, 40, 0};

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override { CheckState(); }
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    void CheckState();

    Ref<LineRenderer> mLine;
    bool isCarried = false;
};
