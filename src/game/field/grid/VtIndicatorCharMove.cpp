/*
 * Marks a place on the field with one of two markers, for success or for failure. The manager is
 * created on first use and is kept across scenes until the field is reset. Its calls with a
 * success flag hide both markers, show the chosen one and restart the countdown that can hide it
 * again. A marker places itself, takes a tile coordinate for depth sorting, and only then switches
 * its sprites on. While it points at an object, the two refer to each other, and hiding the marker
 * breaks that link.
 */
#include "game/field/grid/VtIndicatorCharMove.h"

#include "core/scene/VtUtilTemplate.h"
#include "core/settings/Constants.h"
#include "core/state/VtGameReset.h"
#include "engine/asset/Fields.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/objects/VtPlacementObject.h"
#include "generated/enums/eBundleNameType.h"
#include "ui/tween/VtUITweenTransform.h"

DESCRIBE(VtIndicatorCharMove, VtFieldDepthChecker, FIELD(spritePointer), FIELD(spritePlate), FIELD(UseAutoHide),
         FIELD(AutoHideTime))
DESCRIBE(VtIndicatorCharMoveMgr, Component, FIELD(m_MoveSuccess), FIELD(m_MoveFail))

static const VtGameReset reset(VtGameReset::Field, [] {
    // Get would create the manager just to destroy it, so IsInstancing must be tested first.
    if (VtIndicatorCharMoveMgr::IsInstancing())
        if (VtIndicatorCharMoveMgr* markers = VtIndicatorCharMoveMgr::Get()) markers->GetNode().DestroyNow();
});

// Shows the marker in the middle of a tile, whose bottom corner is `position`.
void VtIndicatorCharMove::Show(const glm::vec3& position) {
    VtFieldTileMgr* field = MyTileMgr();
    const glm::vec3 middle = position + (field ? glm::vec3(glm::vec2(field->TileCenterDir()), 0) : glm::vec3(0));
    GetNode().SetPosition(middle);
    if (field) SetMyCoord(field->GetTileCoordByWorldPos(middle, true));
    // SetActive reads this flag, so it must be set before that call. Without a target, the plate
    // is shown too.
    m_hasTarget = false;
    SetActive(true);
}

void VtIndicatorCharMove::Show(VtFieldActionCtrl* actionCtrl) {
    // The old target must drop its reference to this marker before m_target is overwritten.
    Unlink();
    m_target = actionCtrl ? actionCtrl->ParentPlacementObject() : nullptr;
    if (m_target) m_target->SetIndicatorCharMove(this);
    if (actionCtrl) GetNode().SetPosition(m_target ? m_target->BalloonPosition() : actionCtrl->GetNode().GetPosition());
    // The marker is drawn in front of what it points at.
    if (const VtFieldDepthChecker* owner = actionCtrl ? actionCtrl->ParentOwner() : nullptr) {
        const VtFieldDepthChecker* below = owner->GetParentDepthChecker();
        // If the owner has a parent depth checker, the parent's coordinate counts. A coordinate of
        // (5, 7) there gives the marker (4, 6).
        SetMyCoord((below ? below : owner)->MyCoord().Sub({1, 1}));
    }
    m_hasTarget = true;
    SetActive(true);
}

void VtIndicatorCharMove::Hide() {
    Unlink();
    m_hasTarget = false;
    SetActive(false);
}

void VtIndicatorCharMove::Unlink() {
    if (m_target) m_target->SetIndicatorCharMove(nullptr);
    m_target = nullptr;
}

void VtIndicatorCharMove::SetActive(bool state) {
    if (spritePointer) spritePointer->GetNode().SetActive(state);
    if (spritePlate) spritePlate->GetNode().SetActive(state && !m_hasTarget);
    if (!state) return;
    // The tweens start over on every showing, even if the marker was already visible.
    for (VtUITweenTransform* tween : GetNode().GetAllBelow<VtUITweenTransform>(true)) tween->ResetToBeginning();
    SettingDepth(Field, "VtIndicatorCharMove.Enable");
}

bool VtIndicatorCharMove::IsShown() const { return spritePointer && spritePointer->GetNode().IsActive(); }

// Numbers the plate before the pointer, so the pointer is drawn over it. If depth is 100 and both
// sprites exist, the plate gets 100, the pointer 101, and the caller gets back 102 plus the gap. A
// missing sprite uses up no number.
void VtIndicatorCharMove::SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) {
    MyLastSortingLayerName = sortinglayerName;
    MyStartSortingOrder = depth;
    for (const Ref<SpriteRenderer>& sprite : {spritePlate, spritePointer}) {
        if (!sprite) continue;
        sprite->SetSortingLayerName(sortinglayerName);
        sprite->SetOrder(depth++);
    }
    MyLastSortingOrder = depth;
    depth += Constants::FIELD_OBJECT_SPRITE_DEPTH_GAP;
}

void VtIndicatorCharMove::SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3& zPos) {
    for (const Ref<SpriteRenderer>& sprite : {spritePlate, spritePointer}) {
        if (!sprite) continue;
        sprite->SetSortingLayerName(sortinglayerName);
        sprite->SetOrder(depth);
    }
}

VtIndicatorCharMoveMgr* VtIndicatorCharMoveMgr::Get() {
    if (Engine::IsQuitting()) return nullptr;
    if (m_Instance) return m_Instance.Get();
    Node* made = VtUtil::InstantiateTemplate("Indicator_Chr_move", eBundleNameType::Etc);
    if (!made) return nullptr;
    made->KeepAcrossScenes();
    m_Instance = made->Get<VtIndicatorCharMoveMgr>();
    // Both markers start hidden, whatever state the template gave them.
    if (m_Instance) m_Instance->Hide();
    return m_Instance.Get();
}

void VtIndicatorCharMoveMgr::Show(const glm::vec3& position, bool isSuccess) {
    Hide();
    Show(MarkerOf(isSuccess), position);
}

void VtIndicatorCharMoveMgr::Show(VtFieldActionCtrl* actionCtrl, bool isSuccess) {
    Hide();
    Show(MarkerOf(isSuccess), actionCtrl);
}

void VtIndicatorCharMoveMgr::Show(TileCoord tileCoord, bool isSuccess) {
    // Hiding comes before the lookup, so both markers are gone even if the tile isn't found.
    Hide();
    const VtFieldTileMgr* field = VtFieldTileMgr::Get();
    if (const VtFieldTileInfo* tile = field ? field->GetTileInfo(tileCoord) : nullptr)
        Show(MarkerOf(isSuccess), tile->position());
}

void VtIndicatorCharMoveMgr::Show(VtIndicatorCharMove* marker, const glm::vec3& position) {
    if (marker) marker->Show(position);
    SetAutoHide(marker);
}

void VtIndicatorCharMoveMgr::Show(VtIndicatorCharMove* marker, VtFieldActionCtrl* actionCtrl) {
    if (marker) marker->Show(actionCtrl);
    SetAutoHide(marker);
}

void VtIndicatorCharMoveMgr::SetAutoHide(const VtIndicatorCharMove* marker) {
    if (!marker) return;
    m_bAutoHide = marker->UseAutoHide;
    m_timer = marker->AutoHideTime;
}

void VtIndicatorCharMoveMgr::Hide() {
    if (m_MoveSuccess) m_MoveSuccess->Hide();
    if (m_MoveFail) m_MoveFail->Hide();
}

void VtIndicatorCharMoveMgr::OnLateFrame() {
    // The timer runs only while auto-hide is on, because the first test skips the subtraction.
    // With a timer of 3 and frames of 0.5 seconds, the sixth frame reaches 0 and hides the
    // markers.
    if (!m_bAutoHide || (m_timer -= Clock::UnscaledFrameTime()) > 0) return;
    m_bAutoHide = false;
    Hide();
}
