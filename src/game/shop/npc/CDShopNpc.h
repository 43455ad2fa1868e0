// The data of the NPC shop: the list of goods, which the server chooses anew each day, and the shopkeeper's words.
// The requests in VtRequestShopNpc.h load the list, and VtUIWindowShopNpc shows it.
#pragma once

#include "data/store/Row.h"
#include "game/player/CDUpdateTimer.h"
#include "game/player/SharedContext.h"
#include "game/shop/npc/ShopNpcMarks.h"
#include "generated/enums/Ref_PriceType.h"

class CDShopNpcItem;
class VtPlacementObject;
enum class Ref_AnimationLists : int32_t;
struct DBC_NpcData;
struct DBC_ShopGoods;
struct DBC_ShopScriptData;
struct VtDBShopNpc;
struct VtDBShopNpcItem;

namespace VtNetFunction {
// Whether the player's good-feeling level with an NPC lies in a range. A bound of 0 means no limit.
bool IsRangeNpcGF(int32_t npcId, int32_t minLevel, int32_t maxLevel);
}  // namespace VtNetFunction

class CDShopNpc final : public Context, public SharedContext<CDShopNpc> {
    CLASS_TYPE(CDShopNpc)

public:
    using Entry = std::shared_ptr<CDShopNpcItem>;
    static constexpr Ref_PriceType ForceUpdateGoodsPriceType = Ref_PriceType::HEART;

    ~CDShopNpc() override;

    // Called at login, once ShopNpcMarks is loaded. Starts the refresh timer, and shows whether there are new goods.
    void SetShopNpcObject(bool dailyReset);
    // Sets the time of the list's next refresh, in Korean time. Ignores a time that isn't after the last refresh.
    void SetUpdateTime(Date time);
    Date UpdateTime() const { return m_UpdateTime; }
    // Whether the list is incomplete, or its daily refresh has failed.
    bool CheckIsUpdateNow() const;

    // Replaces the list. The goods that are always sold on this weekday come first. Goods that DBC_ShopGoods doesn't
    // contain are left out.
    void SetShopNpcGoods(const List<UserNpcShopItem>& goods, Date serverTime);
    // These two take the developer mode's record.
    void SetShopNpcGoods(const VtDBShopNpc& record);
    void SetByDB(const VtDBShopNpc& record);
    const std::vector<Entry>& GetShopNpcGoods() const { return ShopNpcGoods; }
    bool IsOffered(int32_t goodsId) const { return Find(goodsId); }
    // Looks for this item on the list. Returns the item's DBC_ShopGoods row, or null.
    Row<DBC_ShopGoods> IsContainItem(int32_t itemId) const;
    bool IsContainItemId(int32_t itemId) const { return IsContainItem(itemId); }
    // Whether any goods are in stock. If all are sold out, the player can't pay for a new list.
    bool IsChangePossibleNpcItem() const;
    // For each of the sold-out goods, the seconds until it is back in stock.
    std::vector<float> GetWaitStockSeconds() const;

    // Replace the entry that has the given id. False if nothing was replaced.
    bool ChangeShopGoodsbyBuying(int32_t boughtId, const UserNpcShopItem* successor, Date serverTime);
    bool ChangeShopGoodsbyBuying(int32_t boughtId, const VtDBShopNpcItem* successor);
    bool SetGoodsByInvalidStockTime(int32_t goodsId, const UserNpcShopItem* entry, Date serverTime);
    // Called when the player has paid to skip the wait for sold-out goods. Puts them back in stock. Returns false if
    // the goods aren't sold out.
    bool SetGoodsPassStockTime(int32_t goodsId, std::optional<Date> endTime = {});
    // Called by an entry that is back in stock.
    void OnRestocked(int32_t goodsId);

    // Shows or removes the main menu's badge, and changes the look of the NPC's cart.
    void SetNewGoodsStocked(bool isNew);
    bool IsNewGoodsStocked() const { return isNewGoodsStocked; }
    // Shows on the NPC's cart whether there are new goods. If `object` is null, uses the cart that was set before.
    void SetShopNpcAnimObject(VtPlacementObject* object);
    void ChangeAnimObject(Ref_AnimationLists animation);
    // Returns ShopNpcEtcData in the live mode, and localMarks in the developer mode.
    ShopNpcMarks& Marks();

    // Picks what the shopkeeper says: a random line that fits the player and the goods.
    void SetShopNpc();
    void SetForceUpdateGoodsInfo();

    // A log for developers, kept on the device. It records when goods sell out and when they are back in stock.
    static bool IsLogging();
    static void WriteLog(const std::string& line);

    OBSERVABLE(Text, NpcName, "")
    OBSERVABLE(Text, NpcScript, "")
    OBSERVABLE(Text, ForceUpdateGoodsIcon, "")
    OBSERVABLE(Text, ForceUpdateGoodsValue, "")
    Row<DBC_NpcData> NpcData = nullptr;
    Row<DBC_ShopScriptData> ShopScriptData = nullptr;

    ShopNpcEtcInfo ShopNpcEtcData;
    LocalShopNpcMarks localMarks;
    bool IsUpdateList = false;        // the window asked for the goods when it opened, and the reply will fill it
    bool LoginResDailyReset = false;  // whether the latest login was the day's first

private:
    void _GetShopNpc_GoodsList();
    CDShopNpcItem* Find(int32_t goodsId) const;
    void Add(Entry entry);
    bool Replace(int32_t goodsId, Entry successor);
    void Clear();

    std::vector<Entry> ShopNpcGoods;  // in the order in which they are shown
    CDUpdateTimer UpdateTimer;
    Date m_UpdateTime, lastUpdateTime;
    bool isRefreshDue = false;  // the new day's list hasn't come yet
    bool isNewGoodsStocked = false;
    Ref<VtPlacementObject> ShopNpcObject;
};
