/*
 * Keeps the registry of handlers by display type, and decides when the visual of each one is shown
 * or despawned. A handler is registered when it is created and leaves the registry when it is
 * destroyed; a change of display type takes it out and files it again. The static functions loop
 * over copies of the lists, so handlers may come and go meanwhile. Disabling a handler only sets a
 * flag, and DespawnProcess does the despawning later.
 */
#include "game/characters/VtObjectHandler.h"

#include "core/scene/VtGameLayer.h"
#include "engine/asset/References.h"
#include "game/characters/VtObjectChar.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/objects/VtFieldObject.h"
#include "game/pet/care/VtUIWindowPetCare.h"
#include "game/pet/field/VtPetAICtrl.h"
#include "game/pet/field/VtPetManager.h"
#include "game/social/profile/VtUIWindowSquareMenuFocusChar.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/render/VtUIOrderSetting.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/VtUIWindowBalloonDialog.h"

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
         FIELD(SortingOrder), FIELD(ApplyMyLossyScale), FIELD(TitleTransform))

Ref<VtObjectHandler> VtObjectHandler::UniqueRoomCharHandler, VtObjectHandler::UniqueRoomFriendHandler;
std::map<VtObjectHandler::eDisplay, std::vector<Ref<VtObjectHandler>>> VtObjectHandler::HandlerDic;
std::vector<Ref<VtObjectHandler>> VtObjectHandler::ZValueAutoSettingList;

namespace {

VtObjectHandler* MyPetHandler() {
    return VtPetManager::MyPetAICtrl ? VtPetManager::MyPetAICtrl->Get<VtObjectHandler>() : nullptr;
}

}  // namespace

void VtObjectHandler::OnCreated() {
    MySortingOrderSetting = Get<VtUISortingOrderSetting>();
    if (MySortingOrderSetting) {
        MySortingOrderSetting->OnChangeSortingOrder.Add({this, &VtObjectHandler::SettingSortingOrder});
        // Holds a Ref and tests it at each call, so that the function returns null once the
        // handler is gone.
        MySortingOrderSetting->GetUpdateRendererTarget = [self = Ref<VtObjectHandler>(this)] {
            return self ? self->GetUpdateRendererTarget() : nullptr;
        };
    }
    // Remembers the value from the layout or template before other code changes StartAniState.
    // ResetForPool restores it.
    templateAniState = StartAniState;
    Register(*this);
}

void VtObjectHandler::OnEnabled() {
    if (SpawnAtActive) SpawnObject();
    if (!HasOption(eOption::ZValueAutoSetting)) return;
    // OnDisabled takes the handler out again, so enabling it repeatedly leaves one entry in the
    // list.
    ZValueAutoSettingList.push_back(this);
    IsModified_ZValueAutoSettingList = true;
}

void VtObjectHandler::OnFrame() {
    // Runs before the transform is copied, so that a new z value can reach the visual in the same
    // frame.
    UpdateZValueAutoSetting();
    UpdateObjectTransform();
    CheckOuterBallon();
    UpdateIntervalEffectBuff();
}

void VtObjectHandler::OnDisabled() {
    HideTitle(true);
    HideOuterBallon();
    // The visual isn't despawned here. If the node is active again by the time DespawnProcess
    // runs, the visual survives and needn't be spawned anew.
    IsDirtyDespawnProcess = true;
    std::erase(ZValueAutoSettingList, Ref<VtObjectHandler>(this));
}

void VtObjectHandler::OnDestroyed() { UnRegister(*this); }

void VtObjectHandler::ResetForPool() {
    // Comes first, so that a call still waiting, such as a delayed walk, can't run for the next
    // user of the handler.
    CancelCalls();
    UpdateEffectBuff({}, {});
    DespawnObject(false);
    // Sets the two flags directly. Their setters would call ApplyObjectActive, which shows the
    // title and restarts the animation, although the visual has just been despawned.
    mIsObjectActive = true;
    mIsOcclusionByUI = false;
    DisplayNpcID = DisplayPetID = DisplayPetEvolutionLv = 0;
    CustomCharLook = NpcLook = nullptr;
    CustomChar_NickName = CustomChar_ProfileUrl = CustomChar_Title = {};
    CustomChar_NameColor = Color(1);
    StartAniState = templateAniState;
    StartAttachedSkin.clear();
    Setting_State = eAnimSettingState::None;
    OnMoveStart.Clear();
    OnMoveComplete.Clear();
    OnMoveDirectly.Clear();
    OnLastMoveTargetCoordChanged.Clear();
    m_onActionArrivedTargetCoord = nullptr;
}

void VtObjectHandler::Register(VtObjectHandler& handler) {
    // Makes a second call harmless: without it, the handler would be in the list twice.
    if (std::exchange(handler.IsRegistered, true)) return;
    if (handler.IsUniqueRoomChar) {
        // The first handler keeps this place until it is unregistered. Later ones only join the
        // list.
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
    // Searches the lists of all types, not just the one for DisplayType, and clears out null
    // entries on the way.
    for (auto& [kind, handlers] : HandlerDic)
        std::erase_if(handlers, [&](const Ref<VtObjectHandler>& other) { return !other || other.Get() == &handler; });
    handler.DespawnObject(false);
}

void VtObjectHandler::SetDisplayType(eDisplay display) {
    // The order matters: the visual is despawned under the old type, and Register files the
    // handler by the new one. Nothing is spawned here, so the caller must do that. A handler that
    // isn't registered yet only gets the type and is registered, because UnRegister returns early.
    UnRegister(*this);
    DisplayType = display;
    Register(*this);
}

std::vector<Ref<VtObjectHandler>> VtObjectHandler::GetHandlers(eDisplay displayType) {
    // Uses find because operator[] would add an empty list for an unknown type, and HandlerCount
    // would then count it.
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
    // New handlers are put at the front, so if several are marked as unique, the newest is
    // returned.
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
    // Clears the flag before the loop, so that a handler disabled during the loop causes another
    // pass at the next call.
    if (!std::exchange(IsDirtyDespawnProcess, false)) return;
    for (const Ref<VtObjectHandler>& handler : GetAllHandlers())
        if (handler && handler->DespawnAtInActive && !handler->GetNode().IsActiveInScene())
            handler->DespawnObject(true);
}

void VtObjectHandler::StopAllRoutinesInDic() {
    for (const Ref<VtObjectHandler>& handler : GetAllHandlers()) {
        if (!handler) continue;
        handler->StopAll();
        // A handler that shows a field object, or nothing, has no walk to stop.
        if (!handler->mCharObject) continue;
        handler->mCharObject->StopMoveRoutine();
        handler->mCharObject->StopAll();
    }
}

void VtObjectHandler::SetOcclusionByUI(bool occlusion) {
    // Handlers on the UI layer are left out, so that figures in a window stay visible while it
    // covers the field.
    for (const Ref<VtObjectHandler>& handler : GetAllHandlers())
        if (handler && !handler->IsLayerUI()) handler->SetIsOcclusionByUI(occlusion);
}

void VtObjectHandler::SetIsObjectActive(bool active) {
    mIsObjectActive = active;
    ApplyObjectActive();
    // The pet follows the player's character here. SetIsOcclusionByUI needs no such step, because
    // SetOcclusionByUI reaches the pet's handler through the registry.
    VtObjectHandler* pet = this == UniqueRoomCharHandler.Get() ? MyPetHandler() : nullptr;
    if (pet) pet->SetIsObjectActive(active);
}

void VtObjectHandler::SetIsOcclusionByUI(bool occlusion) {
    mIsOcclusionByUI = occlusion;
    ApplyObjectActive();
}

void VtObjectHandler::ApplyObjectActive() {
    // The two flags are independent. If a character was made inactive and a window then opens and
    // closes, mIsOcclusionByUI returns to false but the character stays hidden.
    const bool isShown = mIsObjectActive && !mIsOcclusionByUI;
    VtFieldDepthTrigger* visual = DepthChecker();
    // Must be read before SetObjectActive, which changes the state that it asks for. Without a
    // visual it is false.
    const bool wasShown = visual && visual->GetNode().IsActive();
    if (visual) visual->SetObjectActive(isShown);
    if (!isShown) {
        HideTitle(true);
        SetHideDialogEmotion();
        if (BalloonDialog && BalloonDialog->PrefabKind() == VtUIWindowBalloonDialog::ePrefabKind::Dialog02)
            SetHideBallonDialog(true);  // closes a thought balloon
        return HideOuterBallon();
    }
    ShowTitle();
    if (wasShown) return;  // the character was visible already, so don't interrupt its animation
    ForgetGesture();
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

void VtObjectHandler::ObjectClick() {
    if (DisplayType == eDisplay::Friend || DisplayIsChannelPlayer()) {
        auto wanted = VtUIMode::WindowSquareMenuFocusChar(), other = VtUIMode::WindowSquareMenuFocusCharObject();
        // If an object is offered, WindowSquareMenuFocusCharObject opens and
        // WindowSquareMenuFocusChar is closed; otherwise it is the other way round. Closing the
        // second one keeps both menus from being open together.
        if (VtUIWindowSquareMenuFocusChar::IsObjectOffered()) std::swap(wanted, other);
        VtUIWindow::CloseWindow(other.IfShown());
        if (VtUIWindowSquareMenuFocusChar* menu = wanted) menu->Open(*this, false, DisplayType == eDisplay::Friend);
    } else if (MyPetHandler() == this) {
        // MyPetAICtrl can't be null here, since MyPetHandler has just returned this handler
        // through it. The pet reacts to each tap, but the camera moves and the care window opens
        // only if care mode isn't running yet.
        VtPetManager::MyPetAICtrl->TouchAnimation();
        if (VtUIMode::Current() == eVtUIMode::Pet_Care) return;
        if (CameraCtrl::instance) CameraCtrl::instance->MoveTweenToTarget(GetNode(), 0.4f);
        if (VtUIWindowPetCare* care = VtUIMode::WindowPetCare()) care->BeginMode();
    }
}
