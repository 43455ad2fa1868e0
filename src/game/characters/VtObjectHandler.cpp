#include "game/characters/VtObjectHandler.h"

#include "core/VtGameLayer.h"
#include "engine/asset/References.h"
#include "game/characters/VtObjectChar.h"
#include "game/field/objects/VtFieldObject.h"
#include "game/NotBuilt.h"
#include "ui/render/VtUIOrderSetting.h"

ENUM_VALUES(VtObjectHandler_eDisplay, {"MyChar", 0}, {"Friend", 1}, {"Npc", 2}, {"CloneMyChar", 3},
            {"CustomCharWithID", 4}, {"FieldObject", 5}, {"FarmObject", 6}, {"RandomTestChar", 7}, {"VisitChar", 8},
            {"SquareChar", 9}, {"Pet", 10}, {"GuildChar", 11})
ENUM_VALUES(VtObjectHandler_eOption, {"UsePool", 1}, {"AttachToChild", 2}, {"ClippingByWidget", 4}, {"UnDefined0", 8},
            {"UnDefined1", 16}, {"AlwaysUpdateTransfromRect", 32}, {"TransformByUIRect", 64}, {"UseColor", 128},
            {"IgnoreSound", 256}, {"IgnoreEffect", 512}, {"IgnoreUnregisterMaterialAtDisable", 1024},
            {"IgnoreDialogIdea", 2048}, {"ZValueAutoSetting", 4096})
DESCRIBE(VtObjectHandler, Component, FIELD(DisplayType), FIELD(DisplayNpcID), FIELD(DisplayFieldObjectID),
         FIELD(DisplayFarmObjectID), FIELD(DisplayPetID), FIELD(DisplayPetEvolutionLv), FIELD(SpawnOption),
         FIELD(ClippingRectFirst), FIELD(ClippingRectSecond), FIELD(ClippingFirstSoftness),
         FIELD(ClippingSecondSoftness), FIELD(TransformRect), FIELD(TargetWidgetRectKind), FIELD(VisibleColor),
         FIELD(SpawnAtActive), FIELD(DespawnAtInActive), FIELD(IsUniqueRoomChar), FIELD(StartDirIsLeft),
         FIELD(StartDirIsFront), FIELD(StartAniState), FIELD(StartAttachedSkin), FIELD(SortingLayerName),
         FIELD(SortingOrder), FIELD(ApplyMyLossyScale))

void VtObjectHandler::OnCreated() {
    MySortingOrderSetting = Get<VtUISortingOrderSetting>();
    if (MySortingOrderSetting) {
        MySortingOrderSetting->OnChangeSortingOrder.Add({this, &VtObjectHandler::SettingSortingOrder});
        MySortingOrderSetting->GetUpdateRendererTarget = [self = Ref<VtObjectHandler>(this)] {
            return self ? self->GetUpdateRendererTarget() : nullptr;
        };
    }
    Register(*this);
}

void VtObjectHandler::OnEnabled() {
    if (SpawnAtActive) SpawnObject();
    if (!HasOption(eOption::ZValueAutoSetting)) return;
    ZValueAutoSettingList.push_back(this);
    IsModified_ZValueAutoSettingList = true;
}

void VtObjectHandler::OnFrame() {
    UpdateZValueAutoSetting();
    UpdateObjectTransform();
}

void VtObjectHandler::OnDisabled() {
    if (mCharObject) HideTitle(true);
    IsDirtyDespawnProcess = true;
    std::erase(ZValueAutoSettingList, Ref<VtObjectHandler>(this));
}

void VtObjectHandler::OnDestroyed() { UnRegister(*this); }

void VtObjectHandler::Register(VtObjectHandler& handler) {
    if (std::exchange(handler.IsRegistered, true)) return;
    if (handler.IsUniqueRoomChar) {
        if (handler.DisplayType == eDisplay::MyChar && !UniqueRoomCharHandler) UniqueRoomCharHandler = handler;
        if (handler.DisplayType == eDisplay::Friend && !UniqueRoomFriendHandler) UniqueRoomFriendHandler = handler;
    }
    std::vector<Ref<VtObjectHandler>>& handlers = HandlerDic[handler.DisplayType];
    handlers.insert(handlers.begin(), handler);
}

void VtObjectHandler::UnRegister(VtObjectHandler& handler) {
    if (!std::exchange(handler.IsRegistered, false)) return;
    for (Ref<VtObjectHandler>* unique : {&UniqueRoomCharHandler, &UniqueRoomFriendHandler})
        if (unique->Get() == &handler) *unique = nullptr;
    for (auto& [kind, handlers] : HandlerDic)
        std::erase_if(handlers, [&](const Ref<VtObjectHandler>& other) { return !other || other.Get() == &handler; });
    handler.DespawnObject(false);
}

void VtObjectHandler::SetDisplayType(eDisplay display) {
    UnRegister(*this);
    DisplayType = display;
    Register(*this);
}

std::vector<Ref<VtObjectHandler>> VtObjectHandler::GetHandlers(eDisplay displayType) {
    const auto found = HandlerDic.find(displayType);
    return found == HandlerDic.end() ? std::vector<Ref<VtObjectHandler>>() : found->second;
}

std::vector<Ref<VtObjectHandler>> VtObjectHandler::GetAllHandlers() {
    std::vector<Ref<VtObjectHandler>> all;
    for (const auto& [kind, handlers] : HandlerDic) all.insert(all.end(), handlers.begin(), handlers.end());
    return all;
}

int32_t VtObjectHandler::HandlerCount() { return int32_t(HandlerDic.size()); }

VtObjectHandler* VtObjectHandler::GetUniqueRoomChar(eDisplay displayType) {
    for (const Ref<VtObjectHandler>& handler : GetHandlers(displayType))
        if (handler && handler->IsUniqueRoomChar) return handler.Get();
    return nullptr;
}

void VtObjectHandler::InitObjectAll(eDisplay displayType) {
    for (const Ref<VtObjectHandler>& handler : GetHandlers(displayType))
        if (handler) handler->InitCharObject();
}

void VtObjectHandler::DespawnAllObject() {
    for (const Ref<VtObjectHandler>& handler : GetAllHandlers())
        if (handler) handler->DespawnObject(true);
}

void VtObjectHandler::DespawnProcess() {
    if (!std::exchange(IsDirtyDespawnProcess, false)) return;
    for (const Ref<VtObjectHandler>& handler : GetAllHandlers())
        if (handler && handler->DespawnAtInActive && !handler->GetNode().IsActiveInScene())
            handler->DespawnObject(true);
}

void VtObjectHandler::StopAllRoutinesInDic() {
    for (const Ref<VtObjectHandler>& handler : GetAllHandlers()) {
        if (!handler) continue;
        handler->StopAll();
        if (!handler->mCharObject) continue;
        handler->mCharObject->StopMoveRoutine();
        handler->mCharObject->StopAll();
    }
}

void VtObjectHandler::SetOcclusionByUI(bool occlusion) {
    for (const Ref<VtObjectHandler>& handler : GetAllHandlers())
        if (handler && !handler->IsLayerUI()) handler->SetIsOcclusionByUI(occlusion);
}

void VtObjectHandler::SetIsObjectActive(bool active) {
    mIsObjectActive = active;
    ApplyObjectActive();
}

void VtObjectHandler::SetIsOcclusionByUI(bool occlusion) {
    mIsOcclusionByUI = occlusion;
    ApplyObjectActive();
}

void VtObjectHandler::ApplyObjectActive() {
    const bool isShown = mIsObjectActive && !mIsOcclusionByUI;
    if (VtFieldDepthTrigger* visual = DepthChecker()) visual->SetObjectActive(isShown);
    if (!isShown) return HideTitle(true);
    ShowTitle();
    initCharAnimation();
}

bool VtObjectHandler::IsLayerUI() const { return GetNode().GetLayer() == VtGameLayer::UI; }

bool VtObjectHandler::IsLayerUICommon() const { return GetNode().GetLayer() == VtGameLayer::UI_Common; }

VtFieldDepthTrigger* VtObjectHandler::DepthChecker() const {
    if (mCharObject) return mCharObject.Get();
    return mFieldObject.Get();
}

VtSkelAnimControl* VtObjectHandler::SkelAnimControl() const {
    VtFieldDepthTrigger* visual = DepthChecker();
    return visual ? visual->SkelAnimControl() : nullptr;
}

void VtObjectHandler::SetRoomOut(VtFieldActionCtrl::eActionType actionType) { NotBuilt(); }

void VtObjectHandler::ObjectClick() { NotBuilt(); }

void VtObjectHandler::ShowTitle() { NotBuilt(); }

void VtObjectHandler::HideTitle(bool instant) { NotBuilt(); }

void VtObjectHandler::SetTitle(const Text& charName, const Text& title, const Color& NameColor) { NotBuilt(); }

void VtObjectHandler::SetActiveTitleAll(bool activeTitle) { NotBuilt(); }

void VtObjectHandler::UpdateEffectBuff(const List<int32_t>& itemIDList, const List<int32_t>& effectPetID) {
    NotBuilt();
}

void VtObjectHandler::OnSpawnEffectBuff() { NotBuilt(); }

void VtObjectHandler::SetHideBallonDialog(bool instant) { NotBuilt(); }

void VtObjectHandler::OnSkelAnimEvent(eSkelAnimEvent animEvent, const std::string& prevStateName,
                                      const std::string& nextStateName) {
    NotBuilt();
}

void VtObjectHandler::OnFieldDepthTriggerStatusChanged(VtFieldDepthTrigger::eStatus prevStatus,
                                                       VtFieldDepthTrigger::eStatus newStatus) {
    NotBuilt();
}

VtObjectHandler::eMoveResult VtObjectHandler::Move(TileCoord targetCoord, VtFieldActionCtrl* actionCtrl,
                                                   float waitSeconds) {
    NotBuilt();
    return {};
}

VtObjectHandler::eMoveResult VtObjectHandler::MoveAndComplete(TileCoord targetCoord, Callback<> action,
                                                              VtFieldActionCtrl* actionCtrl, float waitSeconds) {
    NotBuilt();
    return {};
}

void VtObjectHandler::LastMovePlay() { NotBuilt(); }

void VtObjectHandler::MoveToFieldObject(VtPlacementObject* placementObject, bool instant) { NotBuilt(); }

Routine VtObjectHandler::MoveNPC(TileCoord targetCoord, bool isDirectMove) {
    NotBuilt();
    co_return;
}

void VtObjectHandler::StopMoveNPC() { NotBuilt(); }

void VtObjectHandler::StopMove() { NotBuilt(); }

void VtObjectHandler::SetLastMoveTargetCoord(TileCoord coord) { NotBuilt(); }

bool VtObjectHandler::MoveToActionPos(const Node& NpcObject, const std::string& aniStateName,
                                      std::optional<glm::vec3> actionPos, const std::string& sortinglayerName,
                                      int32_t sortingorder, bool forceAni, const std::string& attachedSkin) {
    NotBuilt();
    return {};
}

bool VtObjectHandler::FarmingAction(VtPlacementObject& placementObject, const std::string& aniStateName,
                                    bool useActionPos, glm::vec3 actionPos, bool forceAni,
                                    const std::string& attachedSkin, VtObjectHandler* mirrorActionHandler) {
    NotBuilt();
    return {};
}

bool VtObjectHandler::FoodAction(VtPlacementObject& placementObject, const std::string& aniStateName, bool forceAni,
                                 const std::string& attachedSkin, VtObjectHandler* mirrorActionHandler) {
    NotBuilt();
    return {};
}

void VtObjectHandler::SetDoAttachTargetCtrl(VtFieldActionCtrl* actionCtrl) { NotBuilt(); }

void VtObjectHandler::Attach(VtFieldActionCtrl* actionCtrl) { NotBuilt(); }

bool VtObjectHandler::IsDrawTitle() const {
    NotBuilt();
    return {};
}

Color VtObjectHandler::GetNickNameColor() const {
    NotBuilt();
    return {};
}

void VtObjectHandler::SetDialogText(eDialogKind kind, const std::string& dialogText, float dialogDuration,
                                    Callback<> onClick) {
    NotBuilt();
}

void VtObjectHandler::SetDialogEmotion(eDialogKind kind, const std::string& IconName) { NotBuilt(); }

void VtObjectHandler::SetHideDialogEmotion() { NotBuilt(); }

void VtObjectHandler::ShowFriendScript(Type_FriendScriptType scriptType) { NotBuilt(); }

bool VtObjectHandler::IsDrawOuterBalloon() const {
    NotBuilt();
    return {};
}

void VtObjectHandler::SpawnOuterBallon(const Text& ProfileUrl, OtherUserType otherUserType) { NotBuilt(); }

void VtObjectHandler::HideOuterBallon() { NotBuilt(); }

OuterSide VtObjectHandler::CheckOutOfCamera() const {
    NotBuilt();
    return {};
}

void VtObjectHandler::StartEffectBuff(int32_t itemId) { NotBuilt(); }

bool VtObjectHandler::AddEffectBuffFromPet(int32_t petID, const std::string& buffEffName) {
    NotBuilt();
    return {};
}

VtObjectHandler::eMoveResult VtObjectHandler::Invoke_Move_Param(TileCoord targetCoord, VtFieldActionCtrl* actionCtrl) {
    NotBuilt();
    return {};
}

bool VtObjectHandler::LeaveAttachTarget() {
    NotBuilt();
    return {};
}

bool VtObjectHandler::StartPathMove(TileCoord targetCoord, VtFieldActionCtrl* actionCtrl) {
    NotBuilt();
    return {};
}

VtObjectHandler::eMoveResult VtObjectHandler::MoveWithoutPath(TileCoord targetCoord, bool isWalkable,
                                                              VtFieldActionCtrl* actionCtrl) {
    NotBuilt();
    return {};
}

void VtObjectHandler::StartFarming(VtPlacementObject& object, glm::vec3 position) { NotBuilt(); }

bool VtObjectHandler::PrepareBalloonDialog(eDialogKind kind) {
    NotBuilt();
    return {};
}

void VtObjectHandler::UpdateBalloonDialog() {}

void VtObjectHandler::OnDialogEmotionHide(const std::string& prevStateName, const std::string& newStateName) {
    NotBuilt();
}

void VtObjectHandler::CheckOuterBallon() { NotBuilt(); }

void VtObjectHandler::DestroyOuterBallon() { NotBuilt(); }

std::optional<float> VtObjectHandler::AddEffectBuff(int32_t itemId, bool isRepeat) {
    NotBuilt();
    return {};
}

void VtObjectHandler::UpdateIntervalEffectBuff() { NotBuilt(); }
