// Shows one reward: money, experience, a villager's affection, an item or a pet. It is a list's cell, or stands by
// itself and is filled with SetData. Layouts take it from Item/RewardSlot.
#pragma once

#include "generated/net/fwd.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class Sprite;
class UIRect;
class VtObjectHandler;
class VtUIBaseItemSlotInfo;
enum class Ref_RewardType : int32_t;

class VtUILayoutRewardSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutRewardSlot)

public:
    // The first of these that is set is shown.
    struct ItemSlotData : VtUILayoutItem::DrawData {
        float gold = 0;
        int32_t heart = 0, cash = 0, exp = 0;
        int32_t npcId = 0, gfPoint = 0;
        Box<UserStackItem> item;
        Box<UserDressroomItem> dressroomItem;
        Box<UserPetInfo> pet;

        Ref<UIRect> m_rect;        // clips live objects
        bool isDailyShow = false;  // returning players get more money and experience
    };

    void SetData(const ItemSlotData* data);

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;

    // Set by the layout.
    Ref<Node> Group_Item;
    Ref<Sprite> Icon_Item;
    Ref<Label> Label_Item_Amount;
    Ref<Node> Obejct_Gold;
    Ref<Sprite> Icon_Gold_s;
    Ref<Label> Label_Gold_Amount;
    Ref<VtUIBaseItemSlotInfo> ItemIcon;
    Ref<Node> Group_NPC;
    Ref<Label> Label_GF_Amount;
    Ref<Sprite> Sprite_NPC;
    Ref<VtObjectHandler> m_ObjectHandler;
    Ref<UIRect> mRect;

private:
    void ShowAmount(Ref_RewardType type, double amount);
    void ShowAffection(int32_t npcId, int32_t points);
    void ShowItem(int32_t itemId, int32_t count);
    void ShowPet(int32_t petId);
    void Reset(bool isAffection);
};
