/*
 * Draws one icon from a table row, an id or a sprite name. The overloads that take a row start
 * with Reset, which clears what was shown before, and then either spawn an object through
 * ObjectHandler or fill the Icon sprite. The overloads that take an id look up the row and hand it
 * on. A null row leaves the node active with its icon layers hidden.
 */
#include "game/items/slots/VtUIItemIcon.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_IconDataType.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_OpenContentType.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUtilItemDisplay.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIItemIcon, Component, FIELD(ObjectHandler), FIELD(Icon), FIELD(IconA), FIELD(IconB), FIELD(shadow))

void VtUIItemIcon::SetItem(Row<DBC_ItemData> item, int32_t colorIdA, int32_t colorIdB, UIRect* clippingRect) {
    Reset(true);
    // An item shown as an object needs no sprite, so the layers stay hidden as Reset left them.
    if (!item || ShowAsObject(*item, clippingRect)) return;
    ShowSprite(item->AtlasType, item->IconId);
    // A layer gets its colour only if the item's flag for it is set. With IsSkinColorA set and
    // IsSkinColorB clear, ids 5 and 7 are passed on as 5 and 0.
    VtUtil::SetIconSkinColorBGLayer(item, IconA.Get(), IconB.Get(), item->IsSkinColorA ? colorIdA : 0,
                                    item->IsSkinColorB ? colorIdB : 0);
}

void VtUIItemIcon::SetItem(int32_t itemId, int32_t colorIdA, int32_t colorIdB, UIRect* clippingRect) {
    SetItem(DBC_ItemData::GetData(itemId, true), colorIdA, colorIdB, clippingRect);
}

void VtUIItemIcon::SetItem(int32_t id, Ref_IconDataType kind, UIRect* clippingRect) {
    // The kinds exclude each other. For a kind other than these three nothing runs, not even
    // Reset, so the previous icon stays.
    if (kind == Ref_IconDataType::ITEM) SetItem(id, clippingRect);
    if (kind == Ref_IconDataType::ZONE) SetItem(DBC_ZoneList::GetData(id, true));
    if (kind == Ref_IconDataType::FARM) SetItem(DBC_FarmData::GetData(id, true));
}

void VtUIItemIcon::SetItem(int32_t id, Ref_OpenContentType kind, UIRect* clippingRect) {
    if (kind == Ref_OpenContentType::FARM) return SetItem(id, Ref_IconDataType::FARM, clippingRect);
    if (kind == Ref_OpenContentType::ZONEOPEN) return SetItem(id, Ref_IconDataType::ZONE, clippingRect);
    SetItem(id, clippingRect);
}

void VtUIItemIcon::SetItem(Row<DBC_ZoneList> zone) {
    Reset(true);
    if (zone) ShowSprite(zone->AtlasType, zone->IconId);
}

void VtUIItemIcon::SetItem(Row<DBC_FarmData> farm) {
    Reset(true);
    if (farm) ShowSprite(farm->AtlasType, farm->IconId);
}

void VtUIItemIcon::SetSprite(Type_AtlasType atlasType, const std::string& name) {
    Reset(true);
    ShowSprite(atlasType, name);
}

void VtUIItemIcon::SetAlpha(float alpha) {
    for (const Ref<Sprite>& sprite : {Icon, IconA, IconB, shadow})
        if (sprite) sprite->SetAlpha(alpha);
}

// Returns false if the caller must draw a sprite instead. A MONEYITEM row counts as a pet only if
// its GetPetId is above 0.
bool VtUIItemIcon::ShowAsObject(const DBC_ItemData& item, UIRect* clippingRect) {
    const bool isPet = item.ItemType == Ref_ItemType::MONEYITEM && item.GetPetId > 0;
    if (!ObjectHandler || !(isPet || VtUtil::IsShownAsObject(&item))) return false;
    // A null rectangle is not passed on, so this call leaves the handler's clipping as it was.
    if (clippingRect) ObjectHandler->SetClippingRect(clippingRect);
    ObjectHandler->SetDisplayType(isPet ? VtObjectHandler::eDisplay::Pet : VtObjectHandler::eDisplay::FieldObject);
    if (isPet)
        ObjectHandler->SpawnPetObjectInUI(item.GetPetId, 1, eWidgetRectKind::Small);
    else
        ObjectHandler->SpawnFieldObjectInUI(item.ItemId, 0, eWidgetRectKind::Small);
    return true;
}

void VtUIItemIcon::ShowSprite(Type_AtlasType atlasType, const std::string& name) {
    VtUtil::SetActive(Icon.Get(), true);
    VtUtil::SetAtlasSprite(Icon.Get(), atlasType, name);
}

void VtUIItemIcon::Reset(bool isShown) {
    GetNode().SetActive(isShown);
    DespawnObject();
    // The shadow is left alone here, although SetAlpha does fade it.
    for (const Ref<Sprite>& sprite : {Icon, IconA, IconB}) VtUtil::SetActive(sprite.Get(), false);
}

void VtUIItemIcon::DespawnObject() {
    if (ObjectHandler) ObjectHandler->DespawnObject(false);
}

bool VtUIItemIcon::IsShowingObject() const { return ObjectHandler && ObjectHandler->IsShowingObject(); }
