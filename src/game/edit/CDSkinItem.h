// The skin of a zone's wall or floor. Item id 0 means a bare wall or floor.
#pragma once

#include "game/items/CDInventoryItem.h"
#include "generated/enums/Type_ItemPlaceSkinType.h"

struct VtDBSkinItem;
struct ZoneSkinInfo;

class CDSkinItem final : public CDInventoryItem {
    CLASS_TYPE(CDSkinItem)

public:
    // Both constructors assign a new client key.
    explicit CDSkinItem(Type_ItemPlaceSkinType skinType = Type_ItemPlaceSkinType::Max);
    explicit CDSkinItem(const ZoneSkinInfo& record);
    std::shared_ptr<CDInventoryItem> Clone() const override { return std::make_shared<CDSkinItem>(*this); }

    void SetByDB(int32_t zoneUniqueKey, int32_t itemId);
    void SetByDB(const VtDBSkinItem& record);
    // Copies another skin, but takes the skin type from the item's row.
    void SetItem(const CDSkinItem& other);
    // Forgets the item. The zone and the skin type stay, so that the slot can be filled again.
    void Clear();

    // The skin type in the item's row, or placeSkinType if the item has no row.
    Type_ItemPlaceSkinType GetItemPlaceSkinType() const;
    std::string ToString() const;

    int32_t Zone_UniqueKey = 0;
    int64_t FieldObject_UniqueKey = 0;  // the object that carries the skin, if any
    int64_t Item_UniqueKey = 0;
    Type_ItemPlaceSkinType placeSkinType;
};
