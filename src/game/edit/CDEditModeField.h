// During an edit, the player changes this copy of the real field. When the edit is saved, GetEditMode_ModifiedInfo
// compares the copy with the real field.
#pragma once

#include <optional>

#include "engine/base/Geometry.h"
#include "game/field/grid/TileCoord.h"
#include "game/field/model/CDField.h"

class CDProfile;

// The objects that the player has changed in an edit, by client key. Saving the edit sends them to the server.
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
    // Copies the field for an edit. If isRollback is true, wandering animals return to where they stood when the edit
    // began.
    void Init(const std::shared_ptr<CDField>& field, bool isRollback);
    // Clears only the records of what was sold.
    void Clear() override;
    void ClearAll();

    // Places an item from the inventory. If the player has put away an object of this kind during the edit, that object
    // comes back with its crop and lock.
    FieldObject EditMode_PlaceItem(int32_t itemId, int64_t parentClientKey, bool isFlip, TileCoord tile);

    // Sell an object or a zone's skin, and add the money to `profile`. Return false if it can't be sold.
    bool EditMode_SellFieldObject(const CDFieldObject& fieldObject, CDProfile& profile);
    bool EditMode_SellSkinItem(const Skin& skinItem, CDProfile& profile);

    // Lists the objects that the player has changed. If the player has put an object away and placed another object of
    // the same item, this counts as a move. Leaves out gathering spots and IsInvented objects. Returns nullopt on an
    // error.
    std::optional<FieldChanges> GetEditMode_ModifiedInfo() const;
    // Whether the edit has changed the wall or the floor of any zone.
    bool GetEditMode_SkinItem_ModifiedInfo() const;
    // Shows the original walls and floors again, and puts them into SkinObjectDic. ZoneDic stays as it is.
    bool RollBackToOriginZoneDic();

    std::shared_ptr<CDField> originalField;  // the real field; null before Init and after ClearAll
    // The objects and skins that the player has sold in this edit, by client key.
    Dict<int64_t, FieldObject> SellDic;
    Dict<int64_t, Skin> SellSkinDic;

private:
    // The position of a wandering animal at the beginning of the edit.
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
