// The base of every object that stands on the tile grid: furniture, carpets, plots, stairs.
#pragma once

#include "engine/physics/Physics.h"
#include "game/field/grid/VtFieldAreaInfo.h"
#include "game/field/grid/VtFieldDepthTrigger.h"

class VtFieldActionCtrl;
enum class eVtRayCastKind : int32_t;

enum class eVtFieldObjectKind : int32_t {
    Carpet = 0,
    Furniture_Wall = 1,
    Furniture_Floor = 2,
    Produce_Static = 3,
    Produce_Dynamic = 4,
    CollectFarm = 5
};
ENUM_TYPE(eVtFieldObjectKind)

// Floor and Wall offer an area to stack on. Child looks for one.
enum class eVtPutonAreaKind : int32_t { None = 0, Floor = 1, Wall = 2, Child = 3 };
ENUM_TYPE(eVtPutonAreaKind)

// Marks the node whose x-y plane is the grid that stacked objects stand on.
class VtFieldObjectPutOn final : public Component {
    CLASS_TYPE(VtFieldObjectPutOn)
};

class VtFieldObject : public VtFieldDepthTrigger {
    CLASS_TYPE(VtFieldObject)

public:
    // Prepares a new copy for display in a window: no additive sprites, no adjusted bounds, no action controls.
    static void PrepareForUI(Node& copy);
    // Marks a copy as shown in a window, under the id by which VtPrefabPool keeps it.
    static void SetSpawnedForUI(Node& copy, int32_t SpawnUI_ItemID);

    // Its action spots; and those that are enabled and free.
    std::vector<VtFieldActionCtrl*> ActionCtrls() const;
    std::vector<VtFieldActionCtrl*> GetUsableActionCtrls() const;
    void SetIsFlip(bool flip);

    static void SettingAreaInfo(eVtFieldObjectKind objectKind, VtFieldAreaInfo& areaInfo, bool isFlip,
                                TileCoord startCoord, int32_t placeWidth, int32_t placeHeight);
    virtual eVtPlaceOption PlaceOption() const;
    VtFieldObject* PutonParent() const { return mPutonParent.Get(); }
    void SettingPutonAreaRotation(const glm::vec3& eulerAngles);
    bool RayCastPutonArea(const Ray& ray, bool wallMousePick, TileCoord& resultCoord);
    bool RayCast(eVtRayCastKind kind, const Ray& ray, Physics::Hit& hit);

    VtFieldAreaInfo AreaInfo;
    Ref<VtFieldObject> mPutonParent;
    int32_t CurrentLockZoneID = 0, PresetCreateIndex = 0;
    int32_t SpawnUI_ItemID = 0;

    // Set by the template.
    eVtFieldObjectKind ObjectKind = eVtFieldObjectKind::Furniture_Floor;
    int32_t PlaceWidth = 1, PlaceHeight = 1;  // on the floor: tiles along y and along x
    List<Ref<Node>> underDrawObjects;         // the drawing parts, in the order in which they are drawn
    Ref<Node> MyDrawObject;
    Ref<Node> MyFoodEmptyObject;  // takes the place of MyDrawObject when the dish is eaten up
    List<Ref<Node>> overDrawObjects;
    eVtPutonAreaKind PutonAreaKind = eVtPutonAreaKind::None;
    int32_t PutonAreaWidth = 1, PutonAreaHeight = 1;
};
