// A piece of clothing that a character wears. SkinName is the skin that the character's skeleton shows for it.
#pragma once

#include "game/items/CDInventoryItem.h"

struct VtDBEquipItem;

class CDEquipItem final : public CDInventoryUniqItem {
    CLASS_TYPE(CDEquipItem)

public:
    std::shared_ptr<CDInventoryItem> Clone() const override { return std::make_shared<CDEquipItem>(*this); }

    // Each SetByDB also copies SkinName from the item's row in DBC_ItemData.
    void SetByDB(const UserDressroomItem& record) override;
    void SetByDB(const VtDBEquipItem& record);
    void SetByDB(int32_t itemId, int32_t colorIdA, int32_t colorIdB);
    void SetByDB();

    Text SkinName = "";
    bool IsDirtySkinColorID = false;  // a dye colour was set

protected:
    void OnChangeSkinColorID() override { IsDirtySkinColorID = true; }
};
