#include "game/field/grid/VtFieldDepthTrigger.h"

#include "engine/asset/Messages.h"
#include "engine/asset/References.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/render/VtSkelAnimControl.h"
#include "game/NotBuilt.h"
#include "ui/render/VtRendererClippingByWidget.h"

DESCRIBE(VtFieldDepthTrigger, VtFieldDepthChecker, FIELD(SkelFront), FIELD(SkelBack))

HANDLERS(VtFieldDepthTrigger, HANDLER(OnSpawned), HANDLER(OnDespawned))

VtFieldDepthTrigger::VtFieldDepthTrigger() = default;
VtFieldDepthTrigger::~VtFieldDepthTrigger() = default;

void VtFieldDepthTrigger::OnDespawned() {
    for (const auto& clipping : GetClippingByWidgets(false))
        if (clipping) clipping->OnDespawned();
}

VtSkelAnimControl* VtFieldDepthTrigger::SkelAnimControl() {
    if (!mSkelAnimControl && (SkelFront || SkelBack)) {
        mSkelAnimControl = std::make_unique<VtSkelAnimControl>();
        mSkelAnimControl->InitAnimControl(*this, SkelFront, SkelBack);
        OnInitSkelAnimControl();
    }
    return mSkelAnimControl.get();
}

void VtFieldDepthTrigger::SetMeshCashingInfo(bool useCashing, bool isCashingClearAtReset, int32_t kind,
                                             int32_t instID) {
    m_IsCashingMode = useCashing;
    m_IsCashingClearAtReset = isCashingClearAtReset;
    m_CashingKind = kind;
    m_CashingInstID = instID;
    if (VtSkelAnimControl* control = SkelAnimControl()) control->InitSkelMeshCashingInfo();
}

void VtFieldDepthTrigger::SetCurrentStatus(eStatus status) {
    if (status == mCurrentStatus) return;
    if (OwnerHandler) OwnerHandler->OnFieldDepthTriggerStatusChanged(mCurrentStatus, status);
    mCurrentStatus = status;
}

void VtFieldDepthTrigger::SetPositionByTileCoord(TileCoord coord, bool withDirLook) { NotBuilt(); }

bool VtFieldDepthTrigger::SetTileCoordByPosition() { return NotBuilt(false); }

void VtFieldDepthTrigger::StopMoveRoutine() {
    if (IsMoveRoutine) NotBuilt();
}

void VtFieldDepthTrigger::SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) {
    SortingLayerName = sortinglayerName;
    SortingOrder = depth;
}

void VtFieldDepthTrigger::SetLayerRecursively(int layer) {
    VtFieldDepthChecker::SetLayerRecursively(layer);
    if (VtSkelAnimControl* control = SkelAnimControl()) control->SetLayerRecursively(layer);
}

void VtFieldDepthTrigger::OnChangeSpawnType(eVtSpawnType spawnType) {
    if (VtSkelAnimControl* control = SkelAnimControl()) control->SetSpawnType(spawnType);
}

glm::vec3 VtFieldDepthTrigger::GetLossyScale() const { return GetNode().GetScale(); }

glm::vec3 VtFieldDepthTrigger::GetLocalScale() const { return GetNode().GetLocalScale(); }

void VtFieldDepthTrigger::SetLocalScale(const glm::vec3& scale, bool isDirLeft) {
    GetNode().SetLocalScale(scale);
    SettingDirLeftByLocalScale(isDirLeft);
}

void VtFieldDepthTrigger::OnSkelAnimEvent(eSkelAnimEvent animEvent, const std::string& prevStateName,
                                          const std::string& nextStateName) {
    if (OwnerHandler) OwnerHandler->OnSkelAnimEvent(animEvent, prevStateName, nextStateName);
}
