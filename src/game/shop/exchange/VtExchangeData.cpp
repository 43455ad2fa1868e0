/*
 * Builds the list of candidates from the inventory of the current player, first the stackable
 * items and then the clothes. The caller's function decides which items qualify. Without a player
 * the list is empty.
 */
#include "game/shop/exchange/VtExchangeData.h"

#include "game/items/CDInventory.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"

Row<DBC_ItemData> VtExchangeData::ItemData() const { return DBC_ItemData::GetData(m_itemId, false); }

std::vector<std::shared_ptr<VtExchangeData>> VtExchangeData::ListOwned(FindRow find) {
    std::vector<std::shared_ptr<VtExchangeData>> owned;
    const CDUser* me = CDUser::Mine();
    if (!me) return owned;
    const auto add = [&](const CDInventoryItem& item) -> VtExchangeData& {
        const auto data = std::make_shared<VtExchangeData>();
        data->m_itemId = item.Item_ID;
        data->m_count = item.Item_Count();
        owned.push_back(data);
        return *data;
    };
    // Points to the entry already made for an item, so two stacks of 30 and 12 become one entry of
    // 42. The pointers stay valid while the vector grows, because it holds shared pointers to the
    // entries.
    Dict<int32_t, VtExchangeData*> stacks;
    for (const CDInventory::Stack& stack : me->Inventory->StackItemList) {
        if (!find(stack->Item_ID)) continue;
        if (VtExchangeData** same = stacks.Find(stack->Item_ID))
            (*same)->m_count += stack->Item_Count();
        else
            stacks.Set(stack->Item_ID, &add(*stack));
    }
    for (const CDInventory::Unique& clothes : me->Inventory->UniqItems()) {
        if (clothes->IsEquipItem() || !find(clothes->Item_ID)) continue;
        VtExchangeData& data = add(*clothes);
        data.m_UniqueKey = clothes->Item_UniqueKey;
        data.m_colorA = clothes->SkinColorIdA();
        data.m_colorB = clothes->SkinColorIdB();
    }
    return owned;
}
