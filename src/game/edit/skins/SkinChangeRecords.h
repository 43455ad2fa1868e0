// Keeps track of the wall and floor skins that the player moves in one edit. If the player moves a skin back, its
// record is removed. VtFieldSkinManager makes the records, and the save request sends them to the server.
#pragma once

#include "generated/net/packets.h"

enum class SkinDataType : int32_t { INVENtoZONE = 0, ZONEtoINVEN = 1, ZONEtoSELL = 2 };

// In all functions of this class, uniqueKey is the unique key of a zone.
class SkinChangeRecords {
public:
    void AddInvenToZoneList(int64_t clientKey, int32_t uniqueKey, int32_t itemID);
    void AddZoneToInvenList(int64_t clientKey, int32_t uniqueKey, int32_t itemID);
    // Records the sale of a zone's skin. A skin that the zone got in the same edit is recorded as sold from the
    // inventory, because the server still has it there.
    void AddZoneToSellList(int64_t clientKey, int32_t uniqueKey, int32_t itemID, int64_t price);
    void AddInvenToSellList(int64_t clientKey, int32_t itemID, int32_t count, int64_t price);

    void RemoveInvenToZoneList(int32_t uniqueKey, int32_t itemID);
    void RemoveZoneToInvenList(int32_t uniqueKey, int32_t itemID);
    void RemoveZoneToSellList(int32_t uniqueKey, int32_t itemID);

    // Whether there is a pending record of this type for this zone and skin.
    bool isContainItemTemps(SkinDataType type, int32_t uniqueKey, int32_t itemID) const;
    // The first pending record that puts a skin of this type on this zone, or null.
    const VtPacketInvenToZoneSkinItem* isSameTypeItem(int32_t uniqueKey, Type_ItemPlaceSkinType type) const;
    bool HasSkinChanges() const {
        return HasSkinsTakenOffZones() || !tempInvenToZoneSkins.empty() || !tempInvenToSellSkins.empty();
    }
    bool HasSkinsTakenOffZones() const { return !tempZoneToInvenSkins.empty() || !tempZoneToSellSkins.empty(); }

    // Confirms the pending records. The save reads only confirmed ones.
    void ConfirmSkinEdit();
    // Called after every save. If the save has failed, its records become pending again.
    void ReopenSkinEdit();
    void ClearSkinRecords() { *this = SkinChangeRecords(); }

    const List<VtPacketInvenToZoneSkinItem>& GetInvenToZoneList() const { return InvenToZoneSkins; }
    const List<VtPacketZoneToInvenSkinItem>& GetZoneToInvenList() const { return ZoneToInvenSkins; }
    const List<VtPacketZoneToSellSkinItem>& GetZoneToSellList() const { return ZoneToSellSkins; }
    const List<VtPacketInvenToSellSkinItem>& GetInvenToSellList() const { return InvenToSellSkins; }

protected:
    List<VtPacketInvenToZoneSkinItem> tempInvenToZoneSkins, InvenToZoneSkins;
    List<VtPacketZoneToInvenSkinItem> tempZoneToInvenSkins, ZoneToInvenSkins;
    List<VtPacketZoneToSellSkinItem> tempZoneToSellSkins, ZoneToSellSkins;
    List<VtPacketInvenToSellSkinItem> tempInvenToSellSkins, InvenToSellSkins;
};
