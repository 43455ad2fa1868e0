// Owns the placed objects of the field on screen, by client key. It spawns and despawns them, and knows the kind of the
// field and whether it is being edited.
#pragma once

#include "engine/scene/Component.h"
#include "generated/enums/FieldType.h"

class CDFieldObject;
class VtPlacementObject;

enum class eVtWanderingLock : int32_t {
    EditMode = 1,
    ShopMain = 2,
    ShopEdit = 4,
    FlatMode = 8,
    UIPerformance = 16,
    LowSpec = 32
};

enum class ViewModeType : int32_t { NORMAL = 0, CARPET = 1, FLAT = 2 };

class ObjectManager final : public Component {
    CLASS_TYPE(ObjectManager)

public:
    static inline Ref<ObjectManager> instance;  // null outside the field's scene

    // The kind of the field on screen; None without a manager.
    static FieldType GetCurFieldType() { return instance ? instance->m_CurFieldType : FieldType::None; }
    FieldType m_CurFieldType = FieldType::None;
    bool isEditMode = false;
    bool IgnoreTimer = false;  // set by the tutorial: farms that are filled don't start their countdowns

    // The displayed object whose record has this server key, or null.
    VtPlacementObject* GetFurnitureByFieldObjectUniqueKey(int64_t uniqueKey) const;
    std::vector<VtPlacementObject*> GetFurnituresByItemId(int32_t itemId) const;

    void SetObjectActiveAll(bool active);
    // Wandering objects stand still while any lock is set.
    void SetWanderingLock(eVtWanderingLock lock, bool isLock);

    // The ring that fills during a long press. It appears after ShowTime and is full after CoolTime, in seconds.
    void showTimer(int layer, const glm::vec3& centre, float ShowTime, float CoolTime);
    void closeTimer();
    bool isShowTimer = false;

    // Makes the displayed object with this server key show a changed record.
    void ApplyContextDataByFieldObjectUniqueKey(int64_t uniqueKey, const std::shared_ptr<CDFieldObject>& record);

    // How placed objects are drawn. Each of the three applies its mode to all of them.
    ViewModeType CurrentViewMode = ViewModeType::NORMAL;
    void SetViewMode_Normal();
    void SetViewMode_Carpet();
    void SetViewMode_Flat();

private:
    void OnCreated() override { instance = this; }
};
