// The data context for buying goods by placing them: the copies that stand on the field unpaid, and what the window
// shows about them. It also remembers where harvested trees stood, so that new ones can take their places.
#pragma once

#include "data/store/Row.h"
#include "engine/bind/Context.h"
#include "game/field/grid/TileCoord.h"
#include "game/player/SharedContext.h"

class CDFarm;
class VtPlacementObject;
struct ContinuousBuyGoods;
struct DBC_ItemData;
struct DBC_ShopGoods;

class CDShopEditBottom final : public Context, public SharedContext<CDShopEditBottom> {
    CLASS_TYPE(CDShopEditBottom)

public:
    void SetByShopGoods(const DBC_ShopGoods& goods, int32_t maxCount, int32_t count);
    void UpdateShopEditBottomInfo(int32_t count);
    // Enables or disables the two count buttons. No copy can be added while the held one is on a blocked tile.
    void CheckButton();

    void AddBuyItem(VtPlacementObject& object);
    int32_t GetContinuousBuyGoodsCount() const;
    // One record for each copy, with the price of a single copy. Empty if the goods have no price.
    List<ContinuousBuyGoods> GetContinuousBuyGoods(const DBC_ShopGoods& goods) const;
    // Takes the last copy off the field and holds the one before it. The first copy always stays.
    void SetPrevBuyItem();
    void ClearAllBuyItem();
    // After a purchase: forgets the copies, but leaves them on the field, where they become the bought objects.
    void LeaveBoughtItems();

    // If this harvest uses up the tree, remembers its place, so that the next tree bought can stand there.
    void AddHarvestList(const VtPlacementObject& object, const CDFarm& farm, int32_t fieldId);
    // Where harvested trees of this item stood on the current field, in the order of their harvests.
    std::vector<TileCoord> GetPrevHarvestInfoByItemId(int32_t itemId) const;
    void ClearHarvestItem(int32_t itemId) { m_HarverstList.Remove(itemId); }

    OBSERVABLE(bool, IsShowSlider, false)
    OBSERVABLE(int32_t, SliderMaxCount, 0)
    OBSERVABLE(int32_t, CurrentBuyCount, 0)
    OBSERVABLE(Text, CountInfoText, "")  // the number owned, and the limit
    OBSERVABLE(bool, IsShowCountInfo, false)
    OBSERVABLE(int32_t, DecoInfo, 0)  // the decoration points of all placed copies together
    OBSERVABLE(bool, IsShowDecoInfo, false)
    OBSERVABLE(bool, IsEnableAddCountButton, false)
    OBSERVABLE(bool, IsEnableMinusCountButton, false)

private:
    struct HarvestPlace {
        int32_t fieldId = 0;
        TileCoord tile;
    };

    std::vector<Ref<VtPlacementObject>> m_BuyGoodsList;
    Dict<int32_t, Dict<int64_t, HarvestPlace>> m_HarverstList;  // by item, then by the object's key
    Row<DBC_ItemData> m_CurrentItemData = nullptr;
};
