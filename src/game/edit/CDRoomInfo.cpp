/*
 * Holds a room's record, fills it from one of two kinds of server data, and works out from the
 * field table what the next level costs. Both SetByDB overloads give the room a name to show,
 * falling back on the table's name. The table queries start from Field_ID and m_Level, so the
 * record has to be filled before they mean anything. HasUpgradeMaterial and HasUpgradePrice both
 * build on NextUpgrade, which makes them false when there is no further level.
 */
#include "game/edit/CDRoomInfo.h"

#include "engine/base/Members.h"
#include "game/items/CDInventory.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/net/dbhome.h"
#include "generated/net/field.h"

DESCRIBE(CDRoomInfo, Context, OBSERVED(RoomName), FIELD(Field_UniqueKey), FIELD(Field_ID), FIELD(m_LimitedDeco),
         FIELD(m_TotalDeco), FIELD(m_Level), FIELD(m_UseTileCount), FIELD(OpenZoneGroupIds))

// The name that the player has given to a room, or else the name of its kind in the current language.
static Text NameOf(int32_t fieldId, const Text& given) {
    // The table is read only when the given name is empty. If there is no row either, the result
    // is the empty name.
    const Row<DBC_FieldList> row = given.empty() ? DBC_FieldList::GetData(fieldId, true) : nullptr;
    return row ? row->GetName() : given;
}

void CDRoomInfo::SetByDB(const UserField& field, std::span<const UserZone> zones) {
    Field_ID = field.fieldId;
    Field_UniqueKey = field.fieldSeq;
    SetRoomName(NameOf(Field_ID, field.fieldName));
    SetDecoValues(field);
    // Zones from an earlier call must go first, or the room would keep zones that the new data
    // doesn't list.
    OpenZoneGroupIds.clear();
    for (const UserZone& zone : zones) OpenZoneGroupIds.Set(zone.zoneSeq, zone.zoneGroupId);
}

void CDRoomInfo::SetByDB(const VtDBRoomInfo& record) {
    ::CopyTo(*this, record);
    // Replaces an empty name in the record with the table's name.
    SetRoomName(NameOf(Field_ID, record.RoomName));
}

void CDRoomInfo::SetDecoValues(const UserField& field) {
    m_LimitedDeco = field.decoPoint;
    m_TotalDeco = field.originDecoPoint;
    m_UseTileCount = field.filledTileCount;
    m_Level = field.level;
}

void CDRoomInfo::SetDecoValues(const VtDBRoomInfo& record) {
    m_LimitedDeco = record.m_LimitedDeco;
    m_TotalDeco = record.m_TotalDeco;
    m_UseTileCount = record.m_UseTileCount;
    m_Level = record.m_Level;
}

Row<DBC_FieldList> CDRoomInfo::FieldData() const { return DBC_FieldList::GetData(Field_ID, true); }

Type_FieldType CDRoomInfo::FieldType() const {
    const Row<DBC_FieldList> row = FieldData();
    return row ? row->FieldType : Type_FieldType::Field;
}

int32_t CDRoomInfo::MaxDeco() const {
    const Row<DBC_FieldList> row = FieldData();
    // The list starts with level 1, so level 3 reads index 2.
    const int32_t* cap = row ? row->MaxDecoPointEachLevelListArray.At(int64_t(m_Level) - 1) : nullptr;
    return cap ? *cap : 0;
}

std::optional<RoomUpgrade> CDRoomInfo::NextUpgrade() const {
    const Row<DBC_FieldList> row = FieldData();
    if (!row || m_Level >= row->MaxLv) return std::nullopt;
    // Prices and materials are stored under the level that the room leaves, but the decoration
    // limit under the level it reaches. At level 3, step is 2, while index 3 of the limits belongs
    // to level 4.
    const int64_t step = int64_t(m_Level) - 1;
    const Ref_PriceType* priceType = row->UpgradePriceTypeListArray.At(step);
    const int32_t* price = row->UpgradePriceValueArray.At(step);
    const int32_t* maxDeco = row->MaxDecoPointEachLevelListArray.At(m_Level);
    if (!priceType || !price || !maxDeco) return std::nullopt;
    const auto material = [step](const List<int32_t>& ids, const List<int32_t>& counts) {
        // A missing id or count doesn't cancel the upgrade. It yields a material with count 0,
        // which IsHeld accepts because 0 >= 0.
        return ids.At(step) && counts.At(step) ? RoomUpgrade::Material{*ids.At(step), *counts.At(step)}
                                               : RoomUpgrade::Material();
    };
    return RoomUpgrade{{material(row->UpgradeMat1ItemIdListArray, row->Upgrademat1ItemCntListArray),
                        material(row->UpgradeMat2ItemIdListArray, row->Upgrademat2ItemCntListArray)},
                       *priceType,
                       *price,
                       *maxDeco};
}

bool CDRoomInfo::HasUpgradeMaterial() const {
    const std::optional<RoomUpgrade> upgrade = NextUpgrade();
    return upgrade && std::ranges::all_of(upgrade->materials, &RoomUpgrade::Material::IsHeld);
}

bool CDRoomInfo::HasUpgradePrice(bool bShowMsgbox) const {
    const std::optional<RoomUpgrade> upgrade = NextUpgrade();
    const CDUser* me = CDUser::Mine();
    if (!upgrade || !me) return false;
    if (me->Profile->PaymentPrice(upgrade->priceType, upgrade->price, true)) return true;
    // Only a price that the player can't pay brings up the message. Without a next level or a
    // user, the method has already returned false silently.
    if (bShowMsgbox) VtUtil::ShowNotEnoughValueMsgBox(upgrade->priceType);
    return false;
}

int32_t RoomUpgrade::Material::Held() const {
    const CDUser* me = CDUser::Mine();
    return me && itemId > 0 ? me->Inventory->GetMyItemCount(itemId) : 0;
}
