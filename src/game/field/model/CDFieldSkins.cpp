// Keeps the wall and floor skins of a field's zones, and shows them in the scene.
#include "core/settings/Constants.h"
#include "game/edit/CDSkinItem.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "game/edit/skins/VtUIRoomSkinSlot.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/grid/VtFieldZone.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDZone.h"
#include "game/field/objects/ObjectManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Type_AtlasType.h"
#include "generated/net/field.h"

namespace {

using Skin = CDField::Skin;

// Packs both ids into one key: the zone key fills the high 32 bits and the item id the low 32, so
// zone 3 with item 5 gives 0x0000000300000005. The cast to uint32_t keeps a negative item id from
// sign-extending over the zone's half.
int64_t SkinMapKey(int32_t zoneUniqueKey, int32_t itemId) { return int64_t(zoneUniqueKey) << 32 | uint32_t(itemId); }

int64_t SkinMapKey(const CDSkinItem& skin) { return SkinMapKey(skin.Zone_UniqueKey, skin.Item_ID); }

// Returns the zone's wall skin for CEILINGSKIN, its floor skin for FLOORSKIN, and null for all other types.
Skin* SlotOf(CDZone& zone, Type_ItemPlaceSkinType skinType) {
    if (skinType == Type_ItemPlaceSkinType::CEILINGSKIN) return &zone.Skin_Wall;
    return skinType == Type_ItemPlaceSkinType::FLOORSKIN ? &zone.Skin_Floor : nullptr;
}

// The areas that show a zone in the scene; none while no field is loaded.
std::vector<Ref<VtFieldArea>> AreasOf(const CDZone& zone) {
    const VtFieldTileMgr* grid = VtFieldTileMgr::Get();
    const VtFieldZone* sceneZone = grid ? grid->GetFieldZone(zone.Zone_ID) : nullptr;
    std::vector<Ref<VtFieldArea>> areas;
    // The projection through Get drops null references, so callers can dereference each area in
    // the list without a check.
    if (sceneZone) std::ranges::copy_if(sceneZone->MyAreaList, std::back_inserter(areas), &Ref<VtFieldArea>::Get);
    return areas;
}

// What one area should show. BareLookOf fills it with the defaults, and UpdateZoneData then
// overwrites the strings for which the skin's item has a value.
struct AreaLook {
    Skin skin;  // null for areas that take no skin
    std::string sprite, icon;
};

// Pairs the zone's skin for this kind of area with the default sprite and icon. A kind other than
// Wall or Floor gets a null skin, which UpdateZoneData treats as having no item.
AreaLook BareLookOf(const CDZone& zone, eVtFieldAreaKind kind) {
    if (kind == eVtFieldAreaKind::Wall)
        return {zone.Skin_Wall, std::string(Constants::DEFAULT_SKIN_WALL), std::string(Constants::DEFAULT_ICON_WALL)};
    if (kind == eVtFieldAreaKind::Floor)
        return {zone.Skin_Floor, std::string(Constants::DEFAULT_SKIN_FLOOR),
                std::string(Constants::DEFAULT_ICON_FLOOR)};
    return {};
}

}  // namespace

// Fills `item` on both paths. On success it is the zone's own skin object and not a copy, so
// changes made through it change the zone. On failure it is a fresh skin of the requested type
// that belongs to no zone.
bool CDField::GetSkinItem(int32_t zoneUniqueKey, Type_ItemPlaceSkinType skinType, Skin& item) const {
    const Zone zone = GetZoneByUniqueKey(zoneUniqueKey);
    const Skin* slot = zone ? SlotOf(*zone, skinType) : nullptr;
    item = slot ? *slot : std::make_shared<CDSkinItem>(skinType);
    // The slot may hold a skin that was created with nothing but its type, as RemoveSkinItem
    // leaves behind, so the zone's key is written here before the caller sees it.
    if (slot) item->Zone_UniqueKey = zoneUniqueKey;
    return slot != nullptr;
}

// Puts a skin into the zone's slot for this type of skin. The previous skin no longer gives decoration points.
bool CDField::ReplaceZoneSkin(CDZone& zone, Skin skin) {
    Skin* slot = SlotOf(zone, skin->placeSkinType);
    if (!slot) return false;
    // The map key is built from the item that the slot still holds, so this must run before the
    // assignment below.
    SkinObjectDic.Remove(SkinMapKey(zone.Zone_UniqueKey, (*slot)->Item_ID));
    *slot = std::move(skin);
    return true;
}

bool CDField::AddSkinItem(const ZoneSkinInfo& record) { return AddSkinItem(std::make_shared<CDSkinItem>(record)); }

// Places a new copy, so the caller's object isn't shared with the zone. Returns false if the item
// is null, its zone is unknown, or its type has no slot.
bool CDField::AddSkinItem(const Skin& item) {
    const Zone zone = item ? GetZoneByUniqueKey(item->Zone_UniqueKey) : nullptr;
    if (!zone) return false;
    auto placed = std::make_shared<CDSkinItem>(item->placeSkinType);
    // An item id of 0 stands for no skin: the slot gets an empty skin, the previous one is
    // unregistered, and nothing new goes into the map.
    if (item->Item_ID == 0) {
        placed->Clear();
        return ReplaceZoneSkin(*zone, placed);
    }
    placed->SetItem(*item);
    // Replacing comes before registering. If the same item is placed again in the same zone, both
    // skins have the same map key, and the opposite order would remove the new entry.
    if (!ReplaceZoneSkin(*zone, placed)) return false;
    AddSkinItemToSkinDic(placed);
    return true;
}

void CDField::AddSkinItemToSkinDic(const Skin& item) {
    // The test is on the kind of field on screen, not on this field. Without an ObjectManager the
    // kind is None, so the skin is registered.
    const ::FieldType shown = ObjectManager::GetCurFieldType();
    if (item && shown != ::FieldType::FriendHome && shown != ::FieldType::Square)
        SkinObjectDic.Set(SkinMapKey(*item), item);
}

bool CDField::RemoveSkinItem(const CDSkinItem* item) {
    return item &&
           RemoveSkinItem(item->Zone_UniqueKey, item->GetItemPlaceSkinType(), item->Item_ClientKey, item->Item_ID);
}

// Empties the slot for this type, whichever item it holds. The client key and item id don't select
// the slot; they serve just to drop a map entry.
bool CDField::RemoveSkinItem(int32_t zoneUniqueKey, Type_ItemPlaceSkinType skinType, int64_t clientKey,
                             int32_t itemId) {
    const Zone zone = GetZoneByUniqueKey(zoneUniqueKey);
    if (!zone) return false;
    // ReplaceZoneSkin unregisters the item that is in the slot. This line also covers a caller's
    // item that differs from it.
    if (clientKey > 0) SkinObjectDic.Remove(SkinMapKey(zoneUniqueKey, itemId));
    return ReplaceZoneSkin(*zone, std::make_shared<CDSkinItem>(skinType));
}

// Starts from an empty map, so entries for skins that no zone holds any more disappear. Empty
// slots have no positive item id and are skipped.
void CDField::RebuildSkinMap() {
    SkinObjectDic.clear();
    for (const auto& [zoneId, zone] : ZoneDic)
        for (const Skin& skin : {zone->Skin_Wall, zone->Skin_Floor})
            if (skin->Item_ID > 0) SkinObjectDic.Set(SkinMapKey(*skin), skin);
}

void CDField::UpdateZoneData() {
    for (const Zone& zone : ZoneList()) {
        Type_AtlasType atlas = Type_AtlasType::Max;
        for (const Ref<VtFieldArea>& area : AreasOf(*zone)) {
            AreaLook look = BareLookOf(*zone, area->Info.AreaKind);
            const bool hasSkin = look.skin && look.skin->Item_ID > 0;
            // Refreshing the scene also registers the skins it shows, subject to the field kinds
            // that AddSkinItemToSkinDic excludes.
            if (hasSkin) AddSkinItemToSkinDic(look.skin);
            if (const Row<DBC_ItemData> item = hasSkin ? look.skin->ItemData() : nullptr) {
                // An item row may lack a sprite or an icon. Each one is checked separately, so a
                // row with just a sprite still gets the default icon.
                if (!item->ResId.empty()) look.sprite = item->ResId;
                if (!item->IconId.empty()) look.icon = item->IconId;
                atlas = item->AtlasType;
            }
            area->SetAreaSprite(look.sprite);
            // The skin manager or the area's slot may be absent. The sprite in the scene has been
            // set by then, and just the icon is left out.
            const VtFieldSkinManager* editor = VtFieldSkinManager::instance.Get();
            if (VtUIRoomSkinSlot* slot = editor ? editor->GetSkinSlot(*area) : nullptr)
                slot->SetSlotIcon(area->Info.AreaKind, atlas, look.icon);
        }
    }
}

// True as soon as no area is still loading. That includes the case where no field is loaded,
// because AreasOf then returns an empty list for each zone.
bool CDField::IsZoneSkinLoadComplete() const {
    for (const auto& [zoneId, zone] : ZoneDic)
        for (const Ref<VtFieldArea>& area : AreasOf(*zone))
            if (!area->IsAreaSpriteLoadingCompleate()) return false;
    return true;
}
