// Three kinds of cells for the items in a treasure box. The first just shows the item, the second also shows the item's
// chance, and the third can be selected.
#pragma once

#include "game/items/boxes/TreasureItemData.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class Sprite;
class VtObjectHandler;
class VtUIBaseItemSlotInfo;

class VtUILayoutTreasureItemSlot : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutTreasureItemSlot)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        explicit ItemSlotData(const TreasureItemData& entry) : entry(entry) {}
        TreasureItemData entry;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnClick() override;

    // Set by the layout; each may be missing.
    Ref<VtUIBaseItemSlotInfo> ItemIcon;
    Ref<VtObjectHandler> m_ObjectHandler;
    Ref<Label> Label_Item_Amount;
    Ref<Node> Group_NPC;  // replaces the icon if the box gives a villager's affection
    Ref<Sprite> Sprite_NPC;
    Ref<Label> Label_GF_Amount;
    Ref<Label> Label_Name, Label_Desc;

protected:
    virtual void ShowEntry(const TreasureItemData& entry);
    // Opens the item's information.
    virtual void OnDrawItemClick(const TreasureItemData& entry);
};

class VtUILayoutTreasureItemRateSlot final : public VtUILayoutTreasureItemSlot {
    CLASS_TYPE(VtUILayoutTreasureItemRateSlot)

public:
    // The entry's chance, such as "33.3333%", with the mark-up for the group's colour in front.
    static std::string GetRateText(const TreasureItemData& entry);

    Ref<Label> Label_Rate;

private:
    void ShowEntry(const TreasureItemData& entry) override;
    void OnDrawItemClick(const TreasureItemData&) override {}
};

class VtUILayoutTreasureItemSelectSlot final : public VtUILayoutTreasureItemSlot {
    CLASS_TYPE(VtUILayoutTreasureItemSelectSlot)

public:
    // Shows whether the player has chosen this item.
    void CheckSelected();

    Ref<Node> Select_On, Select_Off;

private:
    void ShowEntry(const TreasureItemData& entry) override;
    void OnDrawItemClick(const TreasureItemData& entry) override;
};
