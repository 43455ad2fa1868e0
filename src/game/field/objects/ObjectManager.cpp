#include "game/field/objects/ObjectManager.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Node.h"
#include "game/NotBuilt.h"

ENUM_VALUES(RoomViewModeButtonType, {"NORMAL", 0}, {"CARPET", 1}, {"FLAT", 2})
DESCRIBE(ObjectManager, Component, FIELD(EditArea))

void ObjectManager::OnCreated() { instance = this; }
void ObjectManager::SetCurFieldType(FieldType type) { NotBuilt(); }
void ObjectManager::SettingRoom(std::shared_ptr<CDField> room, bool isEditMode, bool dynamicIsFirstSet,
                                bool isEditField) {
    NotBuilt();
}
void ObjectManager::SettingEnviroment(std::shared_ptr<CDField> room, bool isEditMode) { NotBuilt(); }
void ObjectManager::SetRoomSkinItems(CDField& room, bool isEditMode) { NotBuilt(); }
void ObjectManager::AddFurniture(const Record& record, bool isAttatchObject, bool immediateUpdateStatus) { NotBuilt(); }
bool ObjectManager::AddFurnitureToDic(int64_t clientKey, VtPlacementObject& object, bool immediateUpdateStatus) {
    return NotBuilt(bool());
}
void ObjectManager::RemoveFurniture(const Record& record, bool immediateUpdateStatus) { NotBuilt(); }
bool ObjectManager::RemoveFurniture(int64_t clientKey, bool immediateUpdateStatus) { return NotBuilt(bool()); }
bool ObjectManager::RemoveFurniture(VtPlacementObject& object, bool immediateUpdateStatus) { return NotBuilt(bool()); }
bool ObjectManager::RemoveAll_UniqueKeyZeroFurniture(bool immediateUpdateStatus) { return NotBuilt(bool()); }
void ObjectManager::ResetField() { NotBuilt(); }
void ObjectManager::ClearAllObject() { NotBuilt(); }
VtPlacementObject* ObjectManager::GetFurnitureByClientKey(int64_t clientKey, bool IsDebugLog) const {
    return NotBuilt(nullptr);
}
VtPlacementObject* ObjectManager::GetFurnitureByFieldObjectUniqueKey(int64_t uniqueKey) const {
    return NotBuilt(nullptr);
}
ObjectManager::Objects ObjectManager::furnitures() const { return NotBuilt(ObjectManager::Objects()); }
ObjectManager::Objects ObjectManager::GetFurnituresByItemId(int32_t itemId) const {
    return NotBuilt(ObjectManager::Objects());
}
ObjectManager::Objects ObjectManager::GetFarmItemById(int32_t farmId) const {
    return NotBuilt(ObjectManager::Objects());
}
VtPlacementObject* ObjectManager::GetCraftObject(Ref_CraftType craftType, bool IsDebugLog) const {
    return NotBuilt(nullptr);
}
bool ObjectManager::ChangeClientKey(int64_t currentKey, int64_t newKey) { return NotBuilt(bool()); }
VtPlacementObject* ObjectManager::ApplyContextDataByClientKey(int64_t clientKey, const Record& record,
                                                              bool registerKit2dMaterialInfo) {
    return NotBuilt(nullptr);
}
VtPlacementObject* ObjectManager::ApplyContextDataByFieldObjectUniqueKey(int64_t uniqueKey, const Record& record,
                                                                         bool registerKit2dMaterialInfo) {
    return NotBuilt(nullptr);
}
VtPlacementObject* ObjectManager::ApplyContextData(VtPlacementObject& object, const Record& record,
                                                   bool registerKit2dMaterialInfo) {
    return NotBuilt(nullptr);
}
void ObjectManager::SetObjectActiveAll(bool active) { NotBuilt(); }
void ObjectManager::SetEditMode(const std::shared_ptr<CDInventoryStackItem>& item, const Record& record,
                                bool isEditModeOn, bool callFocusEdit) {
    NotBuilt();
}
void ObjectManager::EditModeStart() { NotBuilt(); }
void ObjectManager::SetAttatchObject(VtPlacementObject* object) { NotBuilt(); }
void ObjectManager::OnMouseDown() { NotBuilt(); }
void ObjectManager::OnDrag(glm::vec2 delta) { NotBuilt(); }
void ObjectManager::FlipAttatchObject() { NotBuilt(); }
void ObjectManager::ChangeAlphaOfAttatchObject(float alpha) { NotBuilt(); }
void ObjectManager::MoveCircleUI(Node& menu) const { NotBuilt(); }
bool ObjectManager::SaveEditPosition(bool attachObjectClear) { return NotBuilt(bool()); }
bool ObjectManager::ItemKeep() { return NotBuilt(bool()); }
bool ObjectManager::EditCancel() { return NotBuilt(bool()); }
void ObjectManager::ClearAttatchObject() { NotBuilt(); }
void ObjectManager::EditModeComplete() { NotBuilt(); }
void ObjectManager::AllEditComplete() { NotBuilt(); }
void ObjectManager::SetEditSkinMode() { NotBuilt(); }
void ObjectManager::EndEditSkinMode() { NotBuilt(); }
int32_t ObjectManager::GetUsingSkinItemCount(int32_t itemId) const { return NotBuilt(int32_t()); }
void ObjectManager::SetViewMode(RoomViewModeButtonType button) { NotBuilt(); }
void ObjectManager::SetViewMode_Normal() { NotBuilt(); }
void ObjectManager::SetViewMode_Carpet() { NotBuilt(); }
void ObjectManager::SetViewMode_Flat() { NotBuilt(); }
void ObjectManager::SetWanderingLock(eVtWanderingLock lock, bool isLock) { NotBuilt(); }
Color ObjectManager::GetFlatTileColor(const DBC_ItemData* item) { return NotBuilt(Color()); }
Color ObjectManager::GetFlatTileOutLineColor(const DBC_ItemData* item) { return NotBuilt(Color()); }
void ObjectManager::SettingCollectFarmsVisible(const CDField& field, VtFieldTileMgr& tiles,
                                               bool ignoreHarvestDirection) {
    NotBuilt();
}
void ObjectManager::SetFarmingCompleteObjAnimation(Ref_AnimationLists aniType) { NotBuilt(); }
void ObjectManager::SetFamingAmpouleMode(int32_t ampouleItemId, VtPlacementObject* selected) { NotBuilt(); }
void ObjectManager::EndFarmingAmpouleMode() { NotBuilt(); }
bool ObjectManager::CheckPositionCorrect(VtPlacementObject* target, VtObjectType type) const {
    return NotBuilt(bool());
}
int32_t ObjectManager::CalculateWrongPositionPenalty(VtPlacementObject* object) const { return NotBuilt(int32_t()); }
void ObjectManager::CheckWorngPosition(bool isEditMode) { NotBuilt(); }
Routine ObjectManager::CheckPostionEveryObject() {
    NotBuilt();
    co_return;
}
void ObjectManager::Crash_Exception_CheckPositionCorrect(const std::string& kind) { NotBuilt(); }
void ObjectManager::showTimer(VtPlacementObject* object) { NotBuilt(); }
void ObjectManager::showTimer(int layer, const glm::vec3& centre, float ShowTime, float CoolTime) { NotBuilt(); }
void ObjectManager::closeTimer() { NotBuilt(); }
