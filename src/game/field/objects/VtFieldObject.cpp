#include "game/field/objects/VtFieldObject.h"

#include "engine/scene/Node.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/NotBuilt.h"

ENUM_VALUES(eVtFieldObjectKind, {"Carpet", 0}, {"Furniture_Wall", 1}, {"Furniture_Floor", 2}, {"Produce_Static", 3},
            {"Produce_Dynamic", 4}, {"CollectFarm", 5})
ENUM_VALUES(eVtPutonAreaKind, {"None", 0}, {"Floor", 1}, {"Wall", 2}, {"Child", 3})
DESCRIBE_EMPTY(VtFieldObjectPutOn, Component)
DESCRIBE(VtFieldObject, VtFieldDepthTrigger, FIELD(ObjectKind), FIELD(PlaceWidth), FIELD(PlaceHeight),
         FIELD(underDrawObjects), FIELD(MyDrawObject), FIELD(MyFoodEmptyObject), FIELD(overDrawObjects),
         FIELD(PutonAreaKind), FIELD(PutonAreaWidth), FIELD(PutonAreaHeight))

void VtFieldObject::PrepareForUI(Node& copy) { NotBuilt(); }

void VtFieldObject::SetSpawnedForUI(Node& copy, int32_t SpawnUI_ItemID) {
    VtFieldObject* object = copy.Get<VtFieldObject>();
    if (!object) return;
    object->SetSpawnType(eVtSpawnType::UI);
    object->SpawnUI_ItemID = SpawnUI_ItemID;
}

std::vector<VtFieldActionCtrl*> VtFieldObject::ActionCtrls() const {
    return GetNode().GetAllBelow<VtFieldActionCtrl>(true);
}

std::vector<VtFieldActionCtrl*> VtFieldObject::GetUsableActionCtrls() const {
    std::vector<VtFieldActionCtrl*> spots = ActionCtrls();
    std::erase_if(spots, [](const VtFieldActionCtrl* spot) { return !spot->IsEnabled() || spot->AttachedHandler(); });
    return spots;
}

void VtFieldObject::SetIsFlip(bool flip) { NotBuilt(); }

void VtFieldObject::SettingAreaInfo(eVtFieldObjectKind, VtFieldAreaInfo&, bool, TileCoord, int32_t, int32_t) {
    NotBuilt();
}
eVtPlaceOption VtFieldObject::PlaceOption() const { return NotBuilt(eVtPlaceOption::None); }
void VtFieldObject::SettingPutonAreaRotation(const glm::vec3&) { NotBuilt(); }
bool VtFieldObject::RayCastPutonArea(const Ray&, bool, TileCoord&) { return NotBuilt(false); }
bool VtFieldObject::RayCast(eVtRayCastKind, const Ray&, Physics::Hit&) { return NotBuilt(false); }
