// The icon, dye layers, count, name and marks of one item. The layout part Item/BoundSlot binds to these values.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Geometry.h"
#include "engine/bind/Context.h"
#include "generated/enums/Type_AtlasType.h"
#include "generated/enums/Type_ItemGradeType.h"

class CDInventoryStackItem;
struct DBC_ItemData;
struct DBC_ReformItemData;

class CDOutGameItemSlot : public Context {
    CLASS_TYPE(CDOutGameItemSlot)

public:
    CDOutGameItemSlot() = default;
    // With the item id 0, IsEmpty is set. For an unknown item, everything stays at its default.
    explicit CDOutGameItemSlot(const CDInventoryStackItem* stack);
    CDOutGameItemSlot(int32_t itemId, int32_t count);
    CDOutGameItemSlot(Row<DBC_ItemData> item, int32_t count);

    // A colour id of 0 means the item's own colour. Only reformed items have reformData.
    void InitItemSlot(Row<DBC_ItemData> item, int32_t Item_Count, int32_t SkinColorAId = 0, int32_t SkinColorBId = 0,
                      Row<DBC_ReformItemData> reformData = nullptr);
    // Sets the slot's count. Also updates the text that shows how many of these items the player owns.
    void UpdateItemSlotCount(int32_t Item_Count);
    bool bReform() const { return bool(dbcReformmData); }

    OBSERVABLE(std::string, ItemIconName, "")
    OBSERVABLE(Type_AtlasType, ItemIconAtlas, Type_AtlasType{})
    OBSERVABLE(int32_t, ItemCount, 0)
    OBSERVABLE(std::string, ItemGrade, "")
    OBSERVABLE(bool, IsShowCount, false)
    OBSERVABLE(std::string, TotalHaveItemCount, "")
    OBSERVABLE(bool, IsShowTotalHaveCount, false)
    OBSERVABLE(bool, IsShowGrade, false)
    OBSERVABLE(bool, IsEmpty, false)
    OBSERVABLE(Type_ItemGradeType, ItemGradeType, Type_ItemGradeType{})
    OBSERVABLE(std::string, ItemName, "")
    OBSERVABLE(std::string, ItemDesc, "")
    OBSERVABLE(bool, IsShowSizeInfo, false)
    OBSERVABLE(std::string, ItemSize, "")
    OBSERVABLE(bool, FreeSlot_Inven, false)  // the item takes no slot in the bag
    OBSERVABLE(bool, FreeSlot_DressRoom, false)
    OBSERVABLE(Color, ItemSkinColorA, Color(1))
    OBSERVABLE(Type_AtlasType, ItemSkinA_AtlasType, Type_AtlasType{})
    OBSERVABLE(std::string, ItemSkinA_SpriteName, "")
    OBSERVABLE(bool, ItemSkinA_IsShow, false)
    OBSERVABLE(int32_t, ItemSkinColorAId, 0)
    OBSERVABLE(Color, ItemSkinColorB, Color(1))
    OBSERVABLE(Type_AtlasType, ItemSkinB_AtlasType, Type_AtlasType{})
    OBSERVABLE(std::string, ItemSkinB_SpriteName, "")
    OBSERVABLE(bool, ItemSkinB_IsShow, false)
    OBSERVABLE(int32_t, ItemSkinColorBId, 0)
    OBSERVABLE(std::string, ItemBuildUp, "")  // the reform level

    Row<DBC_ItemData> dbcItemData = nullptr;
    Row<DBC_ReformItemData> dbcReformmData = nullptr;

private:
    void SetColorLayers(int32_t colorIdA, int32_t colorIdB);
};
