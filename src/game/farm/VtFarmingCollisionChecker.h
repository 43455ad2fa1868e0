// A trigger that follows the finger over the field while a seed, a potion or a tool is dragged. Until the finger is
// lifted, the trigger remembers which objects it has touched. The camera makes it from the template "FarmingChecker".
#pragma once

#include "game/field/grid/VtFieldDepthChecker.h"

class CapsuleCollider;
class Collider;
class VtFieldObject;
class VtPlacementObject;

class VtFarmingCollisionChecker final : public Component {
    CLASS_TYPE(VtFarmingCollisionChecker)

public:
    using Layers = std::initializer_list<VtFieldDepthChecker::eLayerKind>;
    using Objects = std::vector<Ref<VtPlacementObject>>;

    // Null outside the scene MainRoom.
    static VtFarmingCollisionChecker* Get() { return instance.Get(); }

    // Switches the trigger on or off. Switching it off also clears the list of touched objects.
    void SetActive(bool active);
    // Moves the trigger over the field. It also touches what lies on the way, so that a quick drag skips nothing.
    void SetPosition(const glm::vec3& position);
    void SetSize(float radius);
    // Returns the touched objects on `layers` that react to `kind`, in the order in which they were touched. For
    // potions, returns only objects that were under the finger or close to it; see Touched::isMet.
    Objects GetSelectObjectList(eVtRayCastKind kind, Layers layers) const;
    // Returns SelectObject if it reacts to this kind of touch and lies on one of the layers, else null.
    VtPlacementObject* GetSelectObject(eVtRayCastKind kind, Layers layers) const;
    // One step of a drag: switches the trigger on, moves it under the dragged widget and returns GetSelectObjectList.
    Objects Sweep(const Node& dragged, eVtRayCastKind kind, Layers layers);

    // The object that GetSelectObject checks. SetActive(false) clears it.
    Ref<VtFieldObject> SelectObject;

    // Set by FarmingChecker.template.
    float colliderSize = 1;
    Ref<CapsuleCollider> mCollider;
    glm::vec3 outPos{1000, 1000, 300};  // where the trigger waits between drags

private:
    struct Touched {
        Ref<VtFieldObject> object;
        bool isMet = false;  // the finger has been on the object's picture, or on free ground close to it
    };

    void OnCreated() override;
    void OnFrame() override;
    void OnTouched(Collider& other);
    void Meet(glm::vec2 place);
    void FollowZoom();

    static inline Ref<VtFarmingCollisionChecker> instance;
    std::vector<Touched> SelectObjectList;
    std::optional<glm::vec2> lastPosition;
    glm::vec3 originScale{1};
    float originZoomfactor = 1;
};

// The colliders of the interface that lie under the finger.
std::vector<Ref<Collider>> GetWidgetCollidersAtPointer();
