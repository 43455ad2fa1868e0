// The name, the level, the decoration values and the open zones of a field. CDHome has a CDRoomInfo for each of the
// player's main fields and rooms, even if the field isn't loaded.
#pragma once

#include <span>

#include "data/store/Row.h"
#include "engine/bind/Context.h"
#include "generated/enums/Type_FieldType.h"

struct DBC_FieldList;
struct UserField;
struct UserZone;
struct VtDBRoomInfo;
enum class Ref_PriceType : int32_t;

// The price of a room's next level, and the room's limit for decoration points at that level. Points above the limit
// don't count.
struct RoomUpgrade {
    struct Material {
        int32_t Held() const;  // how many the player has
        bool IsHeld() const { return Held() >= count; }

        int32_t itemId = 0, count = 0;
    };

    std::array<Material, 2> materials;
    Ref_PriceType priceType{};
    int32_t price = 0;
    int32_t maxDeco = 0;
};

class CDRoomInfo final : public Context {
    CLASS_TYPE(CDRoomInfo)

public:
    void SetByDB(const UserField& field, std::span<const UserZone> zones);
    void SetByDB(const VtDBRoomInfo& record);
    // Copy only the level and the three decoration values.
    void SetDecoValues(const UserField& field);
    void SetDecoValues(const VtDBRoomInfo& record);

    Row<DBC_FieldList> FieldData() const;
    // The room's kind of field; Type_FieldType::Field if the tables don't list the room.
    Type_FieldType FieldType() const;
    // At its current level, the room can add at most this many decoration points to the home's total. 0 if the table
    // lacks this level.
    int32_t MaxDeco() const;

    // The price of the next level. Returns nullopt if the room has the highest level, or if the table has no data for
    // the next level.
    std::optional<RoomUpgrade> NextUpgrade() const;
    bool HasUpgradeMaterial() const;
    bool HasUpgradePrice(bool bShowMsgbox) const;
    bool IsPossibleUpgrade() const { return HasUpgradeMaterial() && HasUpgradePrice(false); }

    OBSERVABLE(Text, RoomName, "")
    int32_t Field_UniqueKey = 0;
    int32_t Field_ID = 0;
    int32_t m_LimitedDeco = 0;  // how many decoration points the room adds to the home's total
    int32_t m_TotalDeco = 0;    // all the room's points, even above MaxDeco
    int32_t m_Level = 0;
    int32_t m_UseTileCount = 0;
    Dict<int32_t, int32_t> OpenZoneGroupIds = Dict<int32_t, int32_t>::Empty();  // from zone key to zone group
    // The item ids of the room's objects, by unique key. While the room isn't loaded, the game counts the room's items
    // with this list.
    Dict<int64_t, int32_t> Furniture = Dict<int64_t, int32_t>::Empty();
};
