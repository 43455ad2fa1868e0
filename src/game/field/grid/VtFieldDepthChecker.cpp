/*
 * Keeps the state that decides when an object on the tile grid is drawn, and requests a depth sort
 * when this state changes. Collider events fill a list of overlapping objects, and a change in it
 * leads to a new sort only for objects that can move. The lists of colliders and of clipped parts
 * are built on first use and kept while their loan references are valid. A change of the spawn
 * type uses the second of these to switch between the look in a window and the look in the field.
 */
#include "game/field/grid/VtFieldDepthChecker.h"

#include "core/settings/Constants.h"
#include "engine/asset/Fields.h"
#include "game/field/balloons/VtUIFieldBalloonInfo.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/skeletons/SkeletonRenderer.h"
#include "ui/render/VtRendererClippingByWidget.h"

DESCRIBE(VtFieldDepthChecker, Component, FIELD(WidgetDrawRectInfoList))

void VtFieldDepthChecker::OnCreated() {
    for (const Ref<Collider>& each : MyColliders()) {
        // The listeners are destroyed together with the collider, so they can hold a plain pointer to the collider.
        const auto tell = [own = each.Get()](void (VtFieldDepthChecker::*told)(VtFieldDepthChecker*)) {
            return [=](Collider& other) {
                // The owner is looked up at each event, so a collider that has moved to another
                // object reports to that object.
                if (auto* owner = own->GetAbove<VtFieldDepthChecker>())
                    (owner->*told)(other.GetAbove<VtFieldDepthChecker>());
            };
        };
        each->entered.Add(tell(&VtFieldDepthChecker::OnOverlapEnter));
        each->left.Add(tell(&VtFieldDepthChecker::OnOverlapExit));
    }
}

void VtFieldDepthChecker::OnEnabled() {
    Register();
    // If the kind is the same as before the object was disabled, this requests no sort.
    ResetRoomLayerKind();
}

void VtFieldDepthChecker::OnDisabled() {
    Unregister();
    // A hidden object's colliders don't report the end of an overlap, so clear the list of overlaps here.
    if (!GetNode().IsActiveInScene()) ClearStayTriggerByDespawn();
}

void VtFieldDepthChecker::SetMyCoord(TileCoord coord) {
    // Setting the same tile again does nothing, so a change of size or flip needs its own call of
    // CalculateAreaInfo.
    if (std::exchange(mMyCoord, coord) != coord) CalculateAreaInfo();
}

bool VtFieldDepthChecker::IsTileCountOne() const {
    const TileCoord first = GetFirstTileCoordinate();
    return first == GetLeftTileCoordinate() && first == GetRightTileCoordinate();
}

VtFieldTileMgr* VtFieldDepthChecker::MyTileMgr() const { return VtFieldTileMgr::Get(); }

int32_t VtFieldDepthChecker::DepthPriority() const {
    const auto [x, y] = mMyCoord;
    const TileCoord::eWallKind wall = GetWallKind();
    // On the floor, tile (2, 3) gives -5 steps and tile (1, 1) gives -2. On a wall, a step up adds
    // 1 to both x and y, so all tiles of a column get the same value.
    const int32_t steps = wall == TileCoord::eWallKind::None   ? -(x + y)
                          : wall == TileCoord::eWallKind::Left ? y - x
                                                               : x - y;
    return steps * Constants::ROOM_DEPTH_PRIORITY_GAP;
}

void VtFieldDepthChecker::SetCurrentRoomLayerKind(eLayerKind kind) {
    if (std::exchange(m_CurrentRoomLayerKind, kind) != kind) SettingDepth(CalculateLayerKind);
}

void VtFieldDepthChecker::OnOverlapEnter(VtFieldDepthChecker* other) {
    // An object with several colliders can report the same neighbour repeatedly, but the list
    // holds it once.
    if (!other || other == this || IsStayTrigger(other)) return;
    std::erase(StayTriggerDic, nullptr);
    StayTriggerDic.push_back(other);
    if (IsDynamicObject()) SettingDepth(DynamicObject);
}

void VtFieldDepthChecker::OnOverlapExit(VtFieldDepthChecker* other) {
    // The sort is requested only if `other` was really in the list.
    if (other && std::erase(StayTriggerDic, other) && IsDynamicObject()) SettingDepth(DynamicObject);
}

bool VtFieldDepthChecker::IsStayTrigger(const VtFieldDepthChecker* other) const {
    return other && std::find(StayTriggerDic.begin(), StayTriggerDic.end(), other) != StayTriggerDic.end();
}

void VtFieldDepthChecker::ClearStayTriggerByDespawn() {
    // Each call removes this object from the other object's list, not from the list in this loop.
    // A neighbour that can move then requests a new sort.
    for (const Ref<VtFieldDepthChecker>& other : StayTriggerDic)
        if (other) other->OnOverlapExit(this);
    StayTriggerDic.clear();
}

const std::vector<Ref<Collider>>& VtFieldDepthChecker::MyColliders() {
    // While the loan is valid, colliders added later don't appear in the list.
    if (collidersLoan) return mMyColliders;
    collidersLoan = this;
    mMyColliders.clear();
    // The nearest VtFieldDepthChecker above a collider owns it, which leaves out the colliders of
    // attached objects.
    for (Collider* collider : GetNode().GetAllBelow<Collider>(true))
        if (collider->GetAbove<VtFieldDepthChecker>() == this) mMyColliders.push_back(collider);
    return mMyColliders;
}

bool VtFieldDepthChecker::RayCast(eVtRayCastKind kind, const Ray& ray, Physics::Hit& hit) {
    constexpr float reach = 1000;
    // The first collider hit in list order wins, even if a later one is nearer. Without a hit,
    // `hit` stays unchanged.
    for (const Ref<Collider>& collider : MyColliders()) {
        const std::optional<float> distance =
            collider && collider->IsRunning() ? collider->Cast(ray, reach) : std::nullopt;
        if (!distance) continue;
        hit = {collider, *distance, ray.origin + glm::normalize(ray.direction) * *distance};
        return true;
    }
    return false;
}

void VtFieldDepthChecker::SetUIBalloonInfo(VtUIFieldBalloonInfo* balloon) {
    mWeakBalloon = balloon;
    OnChanged_UIBalloonInfo(balloon);
}

void VtFieldDepthChecker::SetLayerRecursively(int layer) { GetNode().SetLayer(layer, true); }

void VtFieldDepthChecker::SetObjectActive(bool active) { GetNode().SetActive(active); }

void VtFieldDepthChecker::SetSpawnType(eVtSpawnType spawnType) {
    if (const eVtSpawnType before = std::exchange(mSpawnType, spawnType); before != spawnType) {
        // A change between a window and the pool doesn't concern the field, so it requests no
        // sort.
        if (before == eVtSpawnType::Field || spawnType == eVtSpawnType::Field) SettingDepth(CalculateLayerKind);
        if (spawnType != eVtSpawnType::Pool) {
            const bool isInUI = spawnType == eVtSpawnType::UI;
            // An object that has never been in a window gets no clipping components. After a
            // window, the pool skips this block and the clipping stays on, so isClippingMade makes
            // the lists available again to switch it off on the way back to the field.
            for (const auto& clipping : GetClippingByWidgets(isInUI || isClippingMade))
                if (clipping) clipping->SetEnabled(isInUI);
            // This list is filled by the call of GetClippingByWidgets above, so the order of the
            // loops matters.
            for (const Ref<Node>& hidden : mHideRendererByUI)
                if (hidden) hidden->SetActive(!isInUI);
        }
    }
    OnChangeSpawnType(mSpawnType);
}

const std::vector<Ref<VtRendererClippingByWidget>>& VtFieldDepthChecker::GetClippingByWidgets(bool init) {
    if (init) InitClippingByWidgets();
    return mClippingWidgetRects;
}

const std::vector<Ref<Node>>& VtFieldDepthChecker::GetHideChildByUI(bool init) {
    if (init) InitClippingByWidgets();
    return mHideRendererByUI;
}

void VtFieldDepthChecker::InitClippingByWidgets() {
    if (clippingLoan) return;
    clippingLoan = this;
    isClippingMade = true;
    mClippingWidgetRects.clear();
    mHideRendererByUI.clear();
    for (Renderer* renderer : GetNode().GetAllBelow<Renderer>(true)) {
        Node& object = renderer->GetNode();
        // A part that the window hides needs no clipping, so each renderer goes into just one of
        // the lists.
        if (IsHideRendererByUI(object)) {
            mHideRendererByUI.push_back(object);
            continue;
        }
        // GetOrAdd reuses the component from an earlier pass when the lists are built again.
        mClippingWidgetRects.push_back(object.GetOrAdd<VtRendererClippingByWidget>());
        if (SkeletonRenderer* skeleton = object.Get<SkeletonRenderer>()) skeleton->InitClippingByWidget();
    }
}
