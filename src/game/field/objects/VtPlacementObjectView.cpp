/*
 * Switches an object between its normal, carpet and flat looks, and sorts its extra parts together
 * with its sprites. SetViewMode picks one of three mode functions, which combine the same
 * switches: colliders, sprite alpha, sprite visibility and flat tile. SetSpriteDepth and
 * SetSpriteZPos remember the last layer and order, so that initOutLine and ReapplySpriteDepth can
 * sort parts that arrive later. The flat tile and the outline are made on demand and may be
 * missing, so the code tests them for null before use.
 */
#include "core/scene/VtUtilTemplate.h"
#include "core/settings/Constants.h"
#include "engine/scene/Node.h"
#include "game/characters/VtObjectChar.h"
#include "game/field/grid/FlatTileCtrl.h"
#include "game/field/grid/OutlineCtrl.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/grid/VtIndicatorCharMove.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/Type_ItemPlaceType.h"

namespace {

constexpr float DIMMED_ALPHA = 0.3f;

// Returns null if the copy fails or if the copied node has no T, so callers must test the result.
template <class T>
T* MakePart(const std::string& path) {
    Node* copy =
        VtUtil::InstantiateTemplate(VtUtil::ResourcesLoad<Template>(path, eBundleNameType::Etc, false, true), path);
    return copy ? copy->Get<T>() : nullptr;
}

}  // namespace

void VtPlacementObject::initViewMode() {
    // A held object in edit mode ignores the manager's view mode. SetNormalMode then hands it on
    // to ShowAsHeld.
    if (IsHeld() && ObjectManager::instance->isEditMode) return SetNormalMode();
    // While a gathering spot grows, it looks the same in every view mode.
    if (HasAny(PlaceOption(), eVtPlaceOption::IgnoreCheckMove)) return SetNormalMode();
    SetViewMode();
}

void VtPlacementObject::SetViewMode() {
    // Without a manager, the object gets the normal look.
    switch (ObjectManager::instance ? ObjectManager::instance->CurrentViewMode : ViewModeType::NORMAL) {
        case ViewModeType::NORMAL:
            return SetNormalMode();
        case ViewModeType::CARPET:
            return SetCarpetMode();
        case ViewModeType::FLAT:
            return SetFlatMode();
    }
}

void VtPlacementObject::SetNormalMode() {
    CurrentObjectViewMode = ViewModeType::NORMAL;
    // The carpet and flat modes turn the colliders off, so they come back on here, before the held
    // object returns.
    SetCollidersEnabled(true);
    if (IsHeld()) return ShowAsHeld();
    // A carpet's sprite keeps the active state it had. A held carpet has already returned above,
    // with its sprite switched on.
    if (ObjectKind != eVtFieldObjectKind::Carpet) SetSpriteActive(true);
    SetAlpha(1);
    SetFlatTileActive(false);
}

void VtPlacementObject::SetCarpetMode() {
    // Without data nothing changes, not even CurrentObjectViewMode.
    if (!contextData) return;
    CurrentObjectViewMode = ViewModeType::CARPET;
    if (ObjectKind == eVtFieldObjectKind::Carpet) {
        SetAlpha(1);
        return SetFlatTileActive(false);
    }
    // An object whose tile can't be used in flat mode keeps its look, unless it is of PRODUCETYPE.
    // An object without a tile goes on and is dimmed.
    if (flatTile && !flatTile->ableFlatMode && ItemPlaceType != Type_ItemPlaceType::PRODUCETYPE) return;
    SetCollidersEnabled(false);
    SetAlpha(DIMMED_ALPHA);
    // Flat mode may have hidden the sprite, and a dimmed sprite must still be active to be seen.
    SetSpriteActive(true);
    SetFlatTileActive(false);
}

void VtPlacementObject::SetFlatMode() {
    CurrentObjectViewMode = ViewModeType::FLAT;
    if (IsHeld()) return ShowAsHeld();
    if (ObjectKind == eVtFieldObjectKind::Carpet) {
        SetAlpha(DIMMED_ALPHA);
        if (flatTile) flatTile->SetOriginColor();
        return SetFlatTileActive(false);
    }
    // An object that can't be shown flat keeps its sprite at full alpha. For the others, the tile
    // takes the place of the sprite.
    if (!flatTile || !flatTile->ableFlatMode) return SetAlpha(1);
    SetCollidersEnabled(false);
    SetSpriteActive(false);
    flatTile->SetOriginColor();
    SetFlatTileActive(true);
}

// Shows the sprite and the flat tile together, while the normal mode hides the tile and the flat
// mode hides the sprite of an object that can be flat.
void VtPlacementObject::ShowAsHeld() {
    SetSpriteActive(true);
    SetAlpha(1);
    SetFlatTileActive(true);
}

void VtPlacementObject::SetCollidersEnabled(bool enabled) {
    if (parentColl) parentColl->SetEnabled(enabled);
    if (col) col->SetEnabled(enabled);
}

// Changes only the alpha of the in-game colour. With IngameVisibleColorIsWhite,
// SetSpriteVisibleColor replaces the whole colour, so an alpha of 0.3 passed here has no effect.
void VtPlacementObject::SetAlpha(float a) {
    Color color = GetSpriteVisibleColor(eVisibleColor::InGame);
    color.a = a;
    SetSpriteVisibleColor(eVisibleColor::InGame, color);
}

void VtPlacementObject::SetSpriteVisibleColor(eVisibleColor kind, const Color& newVisibleColor) {
    const bool staysWhite = HasOption(eVtPlacementOption::IngameVisibleColorIsWhite);
    VtFieldObject::SetSpriteVisibleColor(kind, staysWhite ? Color(1) : newVisibleColor);
}

// While the data has the status CollectFarm_Need_PosSetting, a call with true hides the sprite as
// well. The mode functions can therefore ask for the sprite without checking the status.
void VtPlacementObject::SetSpriteActive(bool active) {
    const bool waitsForTile =
        contextData && contextData->HasStatus(CDFieldObject::eStatus::CollectFarm_Need_PosSetting);
    VtFieldObject::SetSpriteActive(active && !waitsForTile);
}

// Makes the flat tile on first use, and gives it the colour for this item. A pooled object keeps its tile.
void VtPlacementObject::initFlatTile() {
    if (!flatTile) {
        flatTile = MakePart<FlatTileCtrl>("Etc/FlatTile");
        if (!flatTile) return;
        flatTile->GetNode().SetParent(&GetNode(), false);
        // Counts the tiles made, so an object that reuses its tile doesn't raise it.
        ++FlatTileCtrl::Make_Count;
    }
    // These steps also run for a tile kept from earlier use, because its size and colour must fit
    // the present item.
    flatTile->furniture = this;
    UpdateFlatTilePosition();
    flatTile->SetTileColor(contextData.get());
    flatTile->SetOriginColor();
    SetFlatTileLayerKind(eLayerKind::NoSetting);
}

void VtPlacementObject::UpdateFlatTilePosition() {
    if (flatTile) flatTile->SetFlatTile(ObjectKind, PlaceWidth, PlaceHeight);
}

void VtPlacementObject::SetFlatTileLayerKind(eLayerKind kind) {
    if (flatTile) flatTile->SetLayerKind(kind);
}

// Showing or hiding the tile also resets its layer kind. A caller that wants another kind must set
// it after this call.
void VtPlacementObject::SetFlatTileActive(bool isShow) {
    SetFlatTileLayerKind(eLayerKind::NoSetting);
    if (flatTile) flatTile->SetObjectActive(isShow);
}

void VtPlacementObject::initOutLine() {
    if (!contextData || mPutonParent || !MyTileMgr()) return;
    // An existing outline is only switched on again, without a new grid. For a held object it
    // stays as it is.
    if (outLine) {
        if (!IsHeld()) outLine->SetActive(true);
        return;
    }
    outLine = MakePart<OutlineCtrl>("Etc/Outline");
    if (!outLine) return;
    outLine->DrawFloorGrid(AreaInfo, dbcItemData(), *MyTileMgr());
    // The outline takes the order that SetSpriteDepth reserves for it, so the other parts needn't
    // be sorted again.
    outLine->SetSortingOrder(OwnSortingLayer(MyLastSortingLayerName), MyStartSortingOrder);
    outLine->GetNode().name = "Outline_" + std::to_string(contextData->Item_ID());
    outLine->GetNode().SetParent(&GetNode());
    outLine->SetActive(true);
}

void VtPlacementObject::SetOutLineActive(bool flag) {
    if (outLine) outLine->SetActive(flag);
}

void VtPlacementObject::RemoveOutline() {
    if (outLine) outLine->RemoveOutline();
}

VtFieldDepthChecker::eLayerKind VtPlacementObject::GetRoomLayerKind() {
    if (HasOption(eVtPlacementOption::ForceFurnitureCarpetLayer)) return eLayerKind::Furniture_Carpets;
    return VtFieldObject::GetRoomLayerKind();
}

// Takes the first free order in `depth` and leaves the first order for the next object there. With
// a depth of 10, the tile and the outline get 10 and the object's own parts start at 11. If the
// parts end at 15, MyLastSortingOrder is 15 and `depth` becomes 15 plus the gap.
void VtPlacementObject::SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) {
    MyLastSortingLayerName = sortinglayerName;
    MyStartSortingOrder = depth;
    const std::string& groundLayer = OwnSortingLayer(sortinglayerName);
    // The flat tile and the outline share one sorting order. The other parts of the object get higher orders.
    if (int32_t order = depth; flatTile) flatTile->SetSpriteDepth(groundLayer, order);
    if (outLine) outLine->SetSortingOrder(groundLayer, depth);
    // Counts up even without a tile or an outline, so one that is made later finds its order free.
    ++depth;

    VtFieldObject::SetSpriteDepth(sortinglayerName, depth);
    for (const Ref<VtObjectChar>& farmer : mFarmingActionCharList)
        if (farmer) farmer->SetSpriteDepth(sortinglayerName, depth);
    if (mIndicatorCharMove) mIndicatorCharMove->SetSpriteDepth(sortinglayerName, depth);
    MyLastSortingOrder = depth;
    depth += Constants::FIELD_OBJECT_SPRITE_DEPTH_GAP;
}

// Here `depth` is passed by value and the whole object shares one order, so the start and the last
// order are equal.
void VtPlacementObject::SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3& zPos) {
    MyLastSortingLayerName = sortinglayerName;
    MyStartSortingOrder = MyLastSortingOrder = depth;
    if (outLine) outLine->SetSpriteZPos(sortinglayerName, depth);
    VtFieldObject::SetSpriteZPos(sortinglayerName, depth, zPos);
    for (const Ref<VtObjectChar>& farmer : mFarmingActionCharList)
        if (farmer) farmer->SetSpriteZPos(sortinglayerName, depth, zPos);
    if (mIndicatorCharMove) mIndicatorCharMove->SetSpriteZPos(sortinglayerName, depth, zPos);
}

// Sorts the object's parts again after a character or an indicator was added to them.
void VtPlacementObject::ReapplySpriteDepth() {
    if (MyLastSortingLayerName.empty()) return;  // not sorted yet
    int32_t depth = MyStartSortingOrder;
    // Passes a copy of the name, because SetSpriteDepth writes to the member. The advanced depth
    // is dropped, so the objects sorted after this one keep their orders.
    SetSpriteDepth(std::string(MyLastSortingLayerName), depth);
}

void VtPlacementObject::AddFarmingActionChar(VtObjectChar& charObj) {
    // A character is listed once. Adding it again changes nothing and sorts nothing.
    if (std::ranges::count(mFarmingActionCharList, &charObj, &Ref<VtObjectChar>::Get)) return;
    mFarmingActionCharList.emplace_back(charObj);
    charObj.SetFarmingTargetPlacementObject(this);
    ReapplySpriteDepth();
}

void VtPlacementObject::RemoveFarmingActionChar(VtObjectChar& charObj) {
    // The character may have joined another object since, and then its target must stay. It is
    // cleared only if it still points here.
    if (std::erase(mFarmingActionCharList, &charObj) && charObj.FarmingTargetPlacementObject() == this)
        charObj.SetFarmingTargetPlacementObject(nullptr);
}

// Null takes the indicator away. The parts are sorted again in both cases.
void VtPlacementObject::SetIndicatorCharMove(VtIndicatorCharMove* indicator) {
    if (mIndicatorCharMove == indicator) return;
    mIndicatorCharMove = indicator;
    ReapplySpriteDepth();
}
