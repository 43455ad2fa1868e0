// For some goods, the player places copies on the field before paying for them. This class stores these copies, and the
// values that VtUIWindowShopEditBottom shows.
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
    // Enables or disables the plus and minus buttons. The plus button is disabled while the player holds a copy over a
    // blocked tile.
    void CheckButton();

    void AddBuyItem(VtPlacementObject& object);
    int32_t GetContinuousBuyGoodsCount() const;
    // Returns a record for each copy of the goods that the player has placed. Each record contains the price of one
    // copy. The list is empty if the goods have no price.
    List<ContinuousBuyGoods> GetContinuousBuyGoods(const DBC_ShopGoods& goods) const;
    // If there are several copies, removes the last one. The player can then move the copy before it.
    void SetPrevBuyItem();
    void ClearAllBuyItem();
    // Called after a purchase. Forgets the copies that the player has placed. They stay on the field as bought objects.
    void LeaveBoughtItems();

    // If the tree disappears after this harvest, stores its place, so that the player can put a new tree there.
    void AddHarvestList(const VtPlacementObject& object, const CDFarm& farm, int32_t fieldId);
    // Returns the tiles of the current field from which harvested trees of this item have disappeared. The tiles are in
    // the order of the harvests.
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
