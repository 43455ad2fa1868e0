/*
 * Collects the skin changes of an edit as moves between inventory, zone and sale. New moves go to
 * the temp lists, where opposite moves of the same item in the same zone cancel out, so that the
 * net change remains. ConfirmSkinEdit moves the temp lists to the confirmed ones, and
 * ReopenSkinEdit puts them back.
 */
#include "game/edit/skins/SkinChangeRecords.h"

#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Type_ItemPlaceSkinType.h"

namespace {

// A record is identified by zone and item id; the client key is not compared. The record types
// given to Has and Erase must be usable as a VtPacketInvenToZoneSkinItem.
auto IsOf(int32_t zoneKey, int32_t itemId) {
    return [=](const VtPacketInvenToZoneSkinItem& record) {
        return record.SkinItem_ZoneUniqueKey == zoneKey && record.Item_ID == itemId;
    };
}

template <class Record>
bool Has(const List<Record>& records, int32_t zoneKey, int32_t itemId) {
    return std::ranges::any_of(records, IsOf(zoneKey, itemId));
}

template <class Record>
bool Erase(std::vector<Record>& records, int32_t zoneKey, int32_t itemId) {
    // The result tells the callers whether an opposite move was cancelled.
    return std::erase_if(records, IsOf(zoneKey, itemId)) > 0;
}

template <class Record>
Record& Append(List<Record>& records, int32_t zoneKey, int32_t itemId, int64_t clientKey) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
    // The returned reference points into the list, so use it before the list changes again.
    Record& record = records.emplace_back();
    record.SkinItem_ZoneUniqueKey = zoneKey;
    record.Item_ID = itemId;
    record.ClientKey = clientKey;
    // An unknown item gets Max, so a search for a real skin type doesn't find it.
    record.SkinType = item ? item->PlaceSkinType : Type_ItemPlaceSkinType::Max;
    return record;
}

template <class Record>
void Reopen(List<Record>& confirmed, List<Record>& pending) {
    // Confirmed records go first to keep the order of the edits: confirmed A, B and pending C
    // become A, B, C.
    pending.insert(pending.begin(), confirmed.begin(), confirmed.end());
    confirmed.clear();
}

}  // namespace

void SkinChangeRecords::AddInvenToZoneList(int64_t clientKey, int32_t uniqueKey, int32_t itemID) {
    // If item 70 was taken out of zone 4 in this edit, putting it back erases that record and adds
    // nothing. A repeated placement is ignored.
    if (Erase(tempZoneToInvenSkins, uniqueKey, itemID) || Has(tempInvenToZoneSkins, uniqueKey, itemID)) return;
    Append(tempInvenToZoneSkins, uniqueKey, itemID, clientKey);
}

void SkinChangeRecords::AddZoneToInvenList(int64_t clientKey, int32_t uniqueKey, int32_t itemID) {
    // The mirror case: removing a skin that was placed in this edit just erases the placement.
    if (Erase(tempInvenToZoneSkins, uniqueKey, itemID) || Has(tempZoneToInvenSkins, uniqueKey, itemID)) return;
    Append(tempZoneToInvenSkins, uniqueKey, itemID, clientKey);
}

void SkinChangeRecords::AddZoneToSellList(int64_t clientKey, int32_t uniqueKey, int32_t itemID, int64_t price) {
    // A skin placed in this edit still counts as inventory, so its placement is dropped and one
    // piece is sold from there under its client key. Otherwise it is sold from the zone, with
    // client key 0.
    if (Erase(tempInvenToZoneSkins, uniqueKey, itemID))
        AddInvenToSellList(clientKey, itemID, 1, price);
    else
        Append(tempZoneToSellSkins, uniqueKey, itemID, 0).ItemPrice = price;
}

void SkinChangeRecords::AddInvenToSellList(int64_t clientKey, int32_t itemID, int32_t count, int64_t price) {
    // Sales are not merged: counts of 1 and 2 for the same item give two records.
    VtPacketInvenToSellSkinItem& record = tempInvenToSellSkins.emplace_back();
    record.ClientKey = clientKey;
    record.Item_ID = itemID;
    record.Count = count;
    record.ItemPrice = price;
}

void SkinChangeRecords::RemoveInvenToZoneList(int32_t uniqueKey, int32_t itemID) {
    Erase(tempInvenToZoneSkins, uniqueKey, itemID);
}

void SkinChangeRecords::RemoveZoneToInvenList(int32_t uniqueKey, int32_t itemID) {
    Erase(tempZoneToInvenSkins, uniqueKey, itemID);
}

void SkinChangeRecords::RemoveZoneToSellList(int32_t uniqueKey, int32_t itemID) {
    Erase(tempZoneToSellSkins, uniqueKey, itemID);
}

bool SkinChangeRecords::isContainItemTemps(SkinDataType type, int32_t uniqueKey, int32_t itemID) const {
    switch (type) {
        case SkinDataType::INVENtoZONE:
            return Has(tempInvenToZoneSkins, uniqueKey, itemID);
        case SkinDataType::ZONEtoINVEN:
            return Has(tempZoneToInvenSkins, uniqueKey, itemID);
        case SkinDataType::ZONEtoSELL:
            return Has(tempZoneToSellSkins, uniqueKey, itemID);
    }
    return false;
}

const VtPacketInvenToZoneSkinItem* SkinChangeRecords::isSameTypeItem(int32_t uniqueKey,
                                                                     Type_ItemPlaceSkinType type) const {
    // The pointer leads into the pending list and is valid until that list changes.
    for (const VtPacketInvenToZoneSkinItem& record : tempInvenToZoneSkins)
        if (record.SkinItem_ZoneUniqueKey == uniqueKey && record.SkinType == type) return &record;
    return nullptr;
}

void SkinChangeRecords::ConfirmSkinEdit() {
    // The confirmed lists are replaced, not extended, so records of an earlier confirmation are
    // gone unless they were reopened first.
    InvenToZoneSkins = std::exchange(tempInvenToZoneSkins, {});
    InvenToSellSkins = std::exchange(tempInvenToSellSkins, {});
    ZoneToInvenSkins = std::exchange(tempZoneToInvenSkins, {});
    ZoneToSellSkins = std::exchange(tempZoneToSellSkins, {});
}

void SkinChangeRecords::ReopenSkinEdit() {
    // Moves are joined without cancelling opposites between the confirmed and the pending records.
    Reopen(InvenToZoneSkins, tempInvenToZoneSkins);
    Reopen(InvenToSellSkins, tempInvenToSellSkins);
    Reopen(ZoneToInvenSkins, tempZoneToInvenSkins);
    Reopen(ZoneToSellSkins, tempZoneToSellSkins);
}
