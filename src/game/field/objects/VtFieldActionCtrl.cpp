#include "game/field/objects/VtFieldActionCtrl.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Template.h"
#include "game/field/objects/ObjectManager.h"
#include "game/NotBuilt.h"
#include "game/sound/VtBGMPlay.h"
#include "generated/enums/Ref_SquareObjectIcon.h"

ENUM_VALUES(VtFieldActionCtrl_eMoveType, {"None", 0}, {"Instant", 1}, {"Walk", 2})
ENUM_VALUES(VtFieldActionCtrl_eActionType, {"TargetToAttach", 0}, {"Only_Animation", 1}, {"RoomOut_Host", 2},
            {"RoomOut_Guest", 3}, {"RoomOut_Npc", 4}, {"Play_Crafting", 5}, {"UI_BeginMode", 6}, {"UI_EndMode", 7},
            {"UI_ShowWindow", 8}, {"UI_HideWindow", 9}, {"GoHome", 10}, {"ShowLuckyBox", 11}, {"PetTaming", 12},
            {"GoAssociation", 13}, {"PlayBGM", 14}, {"Visit_MainField", 15})
DESCRIBE(VtFieldActionCtrl, Component, FIELD(MoveType), FIELD(ActionType), FIELD(CraftingType), FIELD(UIMode),
         FIELD(CraftObjItemId), FIELD(PlayTargetBGM), FIELD(MoveToFieldGroupType), FIELD(animStateName),
         FIELD(UIWindowType), FIELD(LuckyBoxGroupId), FIELD(mSortingLayerName), FIELD(SortingOrder),
         FIELD(IsDirLeft_AtRoomOut), FIELD(IsLookRightSide), FIELD(SquareObjectIcon))

void VtFieldActionCtrl::DoAttachAction(VtObjectHandler& handler, ePlayType playType) { NotBuilt(); }

VtBGMPlay* VtFieldActionCtrl::LoadTargetBGM() const {
    if (!PlayTargetBGM) return nullptr;
    if (VtBGMPlay* playing = VtBGMPlay::GetCurrentPlayBGM()) playing->StopBGM();
    VtBGMPlay* music = PlayTargetBGM->CopyAs(PlayTargetBGM->name).Get<VtBGMPlay>();
    const bool isVisit = ObjectManager::GetCurFieldType() == FieldType::FriendHome;
    if (music) music->BgmType = isVisit ? VtBGMPlay::eBGMType::FriendObjectBGM : VtBGMPlay::eBGMType::MyObjectBGM;
    return music;
}
void VtFieldActionCtrl::OnCreated() {}
void VtFieldActionCtrl::CheckFinishUpgrade() {}
void VtFieldActionCtrl::DoActionStart(VtObjectHandler* handler, TileCoord target, bool isValidTargetCoord,
                                      DoActionResultFunc resultFunc) {
    NotBuilt();
}
void VtFieldActionCtrl::DoAction(VtObjectHandler* handler) { NotBuilt(); }
void VtFieldActionCtrl::DoAnimation(VtObjectHandler* handler) { NotBuilt(); }
void VtFieldActionCtrl::DoAttach(VtObjectHandler* handler, ePlayType playType) { NotBuilt(); }
void VtFieldActionCtrl::SetAttachedHandler(VtObjectHandler* handler) { NotBuilt(); }
void VtFieldActionCtrl::SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) { NotBuilt(); }
void VtFieldActionCtrl::SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3& zPos) {
    NotBuilt();
}
