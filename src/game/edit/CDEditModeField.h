// The field that an edit changes instead of the real one. It shares nothing with the real field, remembers what was
// sold, and tells how the two differ when the edit is saved.
#pragma once

#include <optional>

#include "engine/base/Geometry.h"
#include "game/field/grid/TileCoord.h"
#include "game/field/model/CDField.h"

class CDProfile;

// The objects that an edit has changed and a save sends to the server, by client key.
struct FieldChanges {
    using Objects = Dict<int64_t, CDField::FieldObject>;

    bool Any() const;

    Objects newFieldObjectDic;       // placed from the inventory
    Objects removeFieldObjectDic;    // put away
    Objects sellFieldObjectDic;      // sold
    Objects modifiedFieldObjectDic;  // moved, flipped, put on another object, or locked
};

class CDEditModeField final : public CDField {
    CLASS_TYPE(CDEditModeField)

public:
    // Takes a new copy of a field, with the animals where they stand now. A rollback first sends them back to where
    // they stood when the edit began.
    void Init(const std::shared_ptr<CDField>& field, bool isRollback);
    // Clears only the records of what was sold.
    void Clear() override;
    void ClearAll();

    // Places a piece from the inventory. A piece that was put away in this edit comes back as it was, with its keys,
    // its crop and its lock, since it has only moved.
    FieldObject EditMode_PlaceItem(int32_t itemId, int64_t parentClientKey, bool isFlip, TileCoord tile);

    // Remove an object or a zone's skin from the copy, and credit its price. False when it is missing or has no row.
    bool EditMode_SellFieldObject(const CDFieldObject& fieldObject, CDProfile& profile);
    bool EditMode_SellSkinItem(const Skin& skinItem, CDProfile& profile);

    // Compares the copy with the real field and changes neither. If an object was put away and one of the same item
    // placed, that counts as a move. Leaves out gathering spots and IsInvented objects. Returns nullopt on an error.
    std::optional<FieldChanges> GetEditMode_ModifiedInfo() const;
    // Whether the edit has changed the wall or the floor of any zone.
    bool GetEditMode_SkinItem_ModifiedInfo() const;
    // Restores the real field's skins, both on the screen and in SkinObjectDic.
    bool RollBackToOriginZoneDic();

    std::shared_ptr<CDField> originalField;  // the real field; null while there is no copy of it
    // What was sold in this edit, by client key.
    Dict<int64_t, FieldObject> SellDic;
    Dict<int64_t, Skin> SellSkinDic;

private:
    // Where an animal that wanders stood when the edit began.
    struct Wanderer {
        int64_t uniqueKey;
        glm::vec3 DynamicObjBackupPosition;
        TileCoord DynamicObjBackupCoord;
        bool DynamicObjBackupIsFlip;
    };

    void TakeWanderersWhereTheyStand(bool isRollback);
    FieldObject FindPutAway(int32_t itemId) const;
    FieldChanges Compare() const;

    std::vector<Wanderer> wanderers;
};
