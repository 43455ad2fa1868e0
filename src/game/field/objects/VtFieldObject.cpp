#include "game/field/objects/VtFieldObject.h"

#include "engine/scene/Node.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtFieldObject, VtFieldDepthTrigger)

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
    std::erase_if(spots, [](const VtFieldActionCtrl* spot) { return !spot->IsEnabled() || spot->AttachedHandler; });
    return spots;
}

void VtFieldObject::SetIsFlip(bool flip) { NotBuilt(); }
