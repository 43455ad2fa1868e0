// The player. Owns the contexts of many features, such as the profile and the bag, and has functions that need several
// contexts. After login, SetByDB fills the contexts. Later, the UpdateBy... functions apply the server's replies.
//
//     if (CDUser* me = CDUser::Mine(); me && me->IsEnoughItem(itemId, 3)) ...
//
// If a reply lacks some records, SetByDB and the UpdateBy... functions still apply the others. Records named RES_...
// and VtDB... belong to the developer mode, and all other records belong to the live service.
#pragma once

#include <unordered_set>

#include "data/store/Row.h"
#include "engine/bind/Context.h"
#include "game/player/PlayerRecords.h"

class CDAchievement;
class CDAvatar;
class CDChar;
class CDGFInfo;
class CDHome;
class CDInventory;
class CDInventoryItem;
class CDLastGame;
class CDLevelInfo;
class CDLoginBonus;
class CDLoginBonusMonthly;
class CDLoginBonusRetention;
class CDPerfume;
class CDPetHouse;
class CDPostBox;
class CDProfile;
class CDProfileGreeting;
class CDQuest;
class CDTutorial;
class CDUICheatConsole;
class CDWelcomeEventPromotion;
enum class Ref_BuffDesc : int32_t;
enum class Ref_ItemType : int32_t;
enum class Type_PetBuffType : int32_t;
struct DBC_ItemData;
template <class K, class V>
struct ModifiedInfo;

class CDUser final : public Context {
    CLASS_TYPE(CDUser)

public:
    CDUser();

    // The player, the same as VtGlobalUserMgr::Get()->MyData(). Null before the game's managers exist and while the
    // application quits. Don't keep the pointer: another login makes another CDUser.
    static CDUser* Mine();
    // The player's nickname; empty while there is no player.
    static std::string MyNickName();

    // Loading the player's data (CDUser.cpp)

    // Set all data of the player from the login reply.
    void SetByDB(const Box<UserInfo>& userInfo, const Box<UserFieldData>& userFieldData,
                 const List<UserFoodTableEx>& foodInfos);
    void SetByDB(const VtDBUser& dbUser);
    // Replaces the profile, avatar look, level, bag, tutorial and quests. The home, pets and perfumes stay.
    void SetByModifiedInfo(const UserInfo& userInfo);

    void SetGFInfoByDB(const Box<VtDBGFInfo>& record);
    void SetAchieveByDB(const Box<VtDBAchievement>& record);
    void SetFriendByDB(const Box<VtDBFriend>& record);
    void SetMarketByDB(const Box<VtDBMarket>& record);
    void SetRequestByDB(const Box<VtDBRequest>& record);
    void SetShopNpcByDB(const Box<VtDBShopNpc>& record);
    void SetInventoryByDB(const Box<VtDBInventory>& record);
    void SetPerfumeByDB(const Box<VtDBPerfume>& record);
    void SetInviteNPCFoodByDB(const Box<VtDBInviteNPCFood>& record);
    void SetInviteNPCFood(const Box<UserInviteNpcFood>& record);
    // Sets the foods that the player has eaten today, keyed by the id of the friend who served them.
    void SetUserFoodTable(const Dict<Text, List<UserFoodTable>>& todayEatenFoods);
    void SetLevelUpResult();

    // Updates everything that depends on the player's data, such as the quests' progress. Call this function after each
    // change. The functions below with a parameter `res` call it themselves.
    void LateUpdateInfo();
    // Shows the effects of equipment, perfumes and the pet on the player's character.
    void LateUpdateEffectBuff();

    // Replies of the live service (CDUserServerResults.cpp)

    void UpdateByCraftingMakeItem_Nimbo(const CraftItemRes& res);
    void UpdateByReformMakeItem_Nimbo(const ReformItemRes& res);
    void UpdateByPresentGoods_Nimbo(const BuyPresentGoodsRes& res);
    void UpdateByLuckyboxTicket_Nimbo(const BuyLuckyBoxTicketRes& res);
    void UpdateByLuckyboxFree_Nimbo(const BuyFreeLuckyBoxRes& res);
    void UpdateByLuckyboxGoods_Nimbo(const BuyLuckyBoxMoneyRes& res);
    void UpdateByLuckyBoxMPoint_Nimbo(const BuyLuckyBoxGoodsRes& res);
    void UpdateByItemUpgrade(const BeginUpgradeFieldObjectRes& res);
    void UpdateByItemUpgradeResult(const CompleteUpgradeFieldObjectRes& res);
    void UpdateByGoodsBuy(const BuyGoodsRes& res);
    void UpdateByContinuousGoodsBuy(const ContinuousBuyGoodsRes& res);
    void UpdateByCashGoodsBuy(const BuyCashGoodsRes& res);
    void UpdateByGuildSetItems(const BuyGuildShopSetItemsRes& res);
    void UpdateBySetGoodsBuy(const BuySetGoodsRes& res);
    void UpdateBySeasonShopSetItems(const BuySeasonShopSetItemsRes& res);
    void UpdateByFieldEdit(const FieldEditRes& res);
    void UpdateByFieldEdit(const GuildFieldEditRes& res);
    void UpdateByOpenZone(const OpenZoneRes& res);
    void UpdateByFarmingHarvest(const HarvestFarmedObjectRes& res);
    void UpdateByFarmingSelect(const SelectFarmObjectRes& res);
    void UpdateByFarmingComplete(const CompleteFarmingObjectRes& res);
    void UpdateUseAmpoule(const UseAmpouleFarmObjectRes& res);
    void UpdateRoomBuy(const BuyFieldRes& res);
    void UpdateFieldBuy(const BuyFieldRes& res);
    void UpdateRoomUpgrade(const FieldUpgradeRes& res);
    void UpdateRoomSwap(const SwapZoneRes& res);
    // Takes the level and the experience from a reply. Levels begin at 1, so level 0 means that the reply has neither.
    void SetLevelByReply(int32_t level, int64_t exp);
    // Applies a reward of a quest, an achievement or a daily mission. Call LateUpdateInfo after the last reward.
    void SetByReward_Nimbo(const GivenReward& gReward);

    // Replies of the developer mode (CDUserDeveloperResults.cpp)

    void UpdateByRequestAccept(const RES_REQUEST_ACCEPT& res);
    void UpdateByMarketSignUp(const RES_MARKET_SIGNUP& res);
    void UpdateByMarketCancel(const RES_MARKET_CANCEL& res);
    void UpdateByMarketPurchase(const RES_MARKET_PURCHASE& res);
    void UpdateByCraftingMakeItem_Client(const RES_CRAFTING_MAKEITEM& res);
    void UpdateByItemUpgrade(const RES_ITEM_UPGRADE& res);
    void UpdateByItemUpgradeResult(const RES_ITEM_UPGRADE_RESULT& res);
    void UpdateByGoodsBuy(const RES_GOODS_BUY& res);
    void UpdateByContinuorusGoodsBuy(const RES_CONTINUORUS_GOODS_BUY& res);
    void UpdateBySetGoodsBuy(const RES_SETGOODS_BUY& res);
    void UpdateBySeasonGoodsBuy(const RES_SEASONGOODS_BUY& res);
    void UpdateByFieldEdit(const RES_FIELD_EDIT& res);
    void UpdateByOpenZone(const RES_OPEN_ZONE& res);
    void UpdateByFarmingHarvest(const RES_FARMING_HARVEST& res);
    void UpdateByFarmingSelect(const RES_FARMING_SELECT& res);
    void UpdateByFarmingComplete(const RES_FARMING_COMPLETE& res);
    void UpdateUseAmpoule(const RES_USE_AMPOULE& res);
    void UpdateRoomBuy(const RES_ROOM_ADD& res);
    void UpdateFieldBuy(const RES_FIELD_ADD& res);
    void UpdateRoomUpgrade(const RES_ROOM_UPGRADE& res);
    void UpdateRoomSwap(const RES_ROOM_SWAP& res);
    void UpdateByCheat(const RES_CHEAT_COMMAND& res);

    // The garage and the greenhouse (CDUserParking.cpp). UpdateByFieldEdit calls these functions. They update
    // ParkingObjectUniqueKey and GreenHouseObjectUniqueKey in the profile.

    void UpdateParkingObject(const ModifiedInfo<int64_t, UserFieldObject>& changes);
    void UpdateParkingObject(const VtPacketFieldModifiedInfo& changes);
    void UpdateGreenHouseObject(const ModifiedInfo<int64_t, GuildFieldObject>& changes);

    // Item counts and limits (CDUserInventory.cpp). For an unknown item, counts are 0 and checks return false.

    // How many of an item the player has. Items that share a limit with this item are counted, too. onlyInventory
    // leaves out placed objects, and isCheckColor leaves out dyed clothes. isAddEquipItem adds worn clothes and the
    // skins of floors and walls.
    int32_t GetItemCurrentCount(int32_t itemId, bool onlyInventory = false, bool isCheckColor = false,
                                bool isAddEquipItem = false) const;
    int32_t GetUniqItemCount(Row<DBC_ItemData> item, bool isCheckColor, bool isAddEquipItem) const;
    int32_t GetUniqItemCount(int32_t itemId, bool isCheckColor, bool isAddEquipItem) const;
    // Whether the bag and the dress room together hold at least `count` units of the item with this id. Worn clothes
    // don't count.
    bool IsEnoughItem(int32_t itemId, int32_t count, bool isCheckColor = false) const;
    // Returns how many of an item the player may hold at the current level.
    int32_t GetItemLimitCount(const List<int32_t>& limitLevels, const List<int32_t>& limitCounts) const;
    // Whether the player may own `addCount` more of an item. If addCount is 0, returns whether the player is still
    // below the limit.
    bool IsEnoughLimitCount(int32_t itemId, int32_t addCount) const;
    // The player's count of an item and the required count, such as "3/10", with the caller's colour codes.
    std::string GetItemCountTextApplyColor(int32_t itemId, int32_t maxCountValue, std::string_view enoughColor,
                                           std::string_view enoughColorEvent, std::string_view notEnoughColorCurrent,
                                           std::string_view notEnoughColorRequire, bool onlyInventory,
                                           bool isCheckColor, bool isEvent) const;
    // The player's count of an item plus addCount, as "3", or as "3/10" if the item's limit is 10.
    std::string GetItemCountText(Row<DBC_ItemData> item, int32_t addCount) const;
    // How many times the player can make a recipe before the materials run out, or before the first item on the
    // recipe's list of products reaches its limit.
    int32_t GetMakePossibleCount(const List<int32_t>& getItemIds, const List<int32_t>& getItemValues,
                                 const List<int32_t>& reqItemIds, const List<int32_t>& reqItemValues) const;
    int32_t GetMakePossibleCount(int32_t getItemId, const List<int32_t>& getItemValues, const List<int32_t>& reqItemIds,
                                 const List<int32_t>& reqItemValues) const;
    // The tradeable items of one tab, sorted by SortIndex, with the stacks of an item merged into one entry.
    std::vector<std::shared_ptr<CDInventoryItem>> GetInventoryItemByItemType(Ref_ItemType itemType) const;
    // Whether items of this type turn into gold, hearts, experience or the like when the player gets them.
    static bool IsItemTypeGET(Ref_ItemType itemType);

    // Space in the bag (CDUserInventory.cpp)

    // Whether `addCount` more of an item fit into the bag after reqItemIds have been consumed.
    bool IsEnoughInventorySlotCount(int32_t itemId, int32_t addCount, const List<int32_t>& reqItemIds = {},
                                    const List<int32_t>& reqItemValues = {}) const;
    // Whether `needSlotCount` slots are free after reqItemIds have been consumed.
    bool IsEnoughInventorySlotCount(Ref_ItemType itemType, int32_t needSlotCount, const List<int32_t>& reqItemIds,
                                    const List<int32_t>& reqItemValues) const;
    enum eEnoughItemSlotResult : int32_t {
        StackItemOver = 1,
        UniqueItemOver = 2,
        IsCanInventoryExpand = 4,  // only with StackItemOver
        IsCanDressroomExpand = 8,  // only with UniqueItemOver
        ArrayMissmatch = 16,
        ItemDataIsNull = 32
    };
    // Returns 0 if all these items fit, else the flags above. Also tells how many new slots the items need.
    int32_t IsEnoughItemSlotCount(const List<int32_t>& itemIds, const List<int32_t>& itemStacks,
                                  int32_t& needStackItemSlotCount, int32_t& needUniqueItemSlotCount) const;
    int32_t IsEnoughItemSlotCount(const List<int32_t>& itemIds, const List<int32_t>& itemStacks) const;

    // Sends the crash service a list of the items that exceed their limits, if any do (CDUserLimitAudit.cpp).
    void CheckItemLimitCount() const;

    // Decoration and buffs (CDUserDecoration.cpp). With addTestItemId, the functions count this item as a part of the
    // home.

    int32_t GetCalculateDecoPoint(int32_t addTestItemId = 0, DecoInfo* decoInfo = nullptr,
                                  const List<int32_t>& ignoreFieldIds = {},
                                  const List<int64_t>& ignoreFieldObjectClientKeys = {}) const;
    // The penalty for a crowded home, in percent.
    float GetCalculateDecoPenalty(int32_t addTestItemId = 0, DecoInfo* decoInfo = nullptr,
                                  const List<int32_t>& ignoreFieldIds = {},
                                  const List<int64_t>& ignoreFieldObjectClientKeys = {}) const;
    // True when the penalty exceeds the server's limit.
    bool IsCheckDecoPenalty(int32_t addTestItemId = 0, DecoInfo* decoInfo = nullptr,
                            const List<int32_t>& ignoreFieldIds = {},
                            const List<int64_t>& ignoreFieldObjectClientKeys = {}) const;
    // Sends a report to the crash service when the client and the server calculate different points or penalties.
    void DecoCheckProcess() const;
    // Makes the profile show the decoration points of the current room or, outdoors, of the whole home.
    void UpdateRoomDeconInfo();
    void UpdateWrongPositionPenaltyPoint();
    // The value of a buff, summed over equipment and perfumes.
    int32_t GetBuffValue(Ref_BuffDesc buffDesc) const;
    // The value of the equipped pet's buff of this type, or 0.
    int32_t GetBuffValueByPet(Type_PetBuffType petBuffType) const;
    // Whether the player may edit the guild's field.
    bool HaveEditAuthority() const;

    // The collection books (CDUserCollection.cpp)

    // Takes the server's list of collected items.
    void SetUserCollectionItemData(const Dict<int32_t, UserCollectionBookItem>& items);
    // Works out which items the player hasn't collected yet, and how complete each book is.
    void InitTotalCollectionItem();
    bool IsCollectedItem(int32_t itemId) const { return UserCollectionBookItemList.contains(itemId); }
    bool IsNewCollectionItem(int32_t itemId) const { return TotalCollectionBookItemList.contains(itemId); }
    // CDInventory calls this when the player gets an item. If the item is new, updates the collection books and the
    // achievements.
    void CheckCollectionStatus(int32_t itemId);
    void UpdateCollectionProgressValue(int32_t itemId);
    // Updates the collection achievements if they are out of date or if getNewItem is true.
    void CheckCollectionAchievement(bool needAlarm, bool getNewItem);
    int32_t GetCollectionProgressValue(int32_t bookId) const;

    // Whether the player meets a condition (OpenConditions.cpp). openId is the condition's row in DBC_OpenData. If
    // there is no such row, returns false. For lists of conditions, use ContextUtills::IsCheckOpenCondition.
    bool IsOpenCondition(int32_t openId, int32_t openValue) const;

    bool IsInit = false;  // whether a login has filled this object

    // The contexts of the features. They are never null.
    std::shared_ptr<CDProfile> Profile;
    std::shared_ptr<CDChar> Char;
    std::shared_ptr<CDHome> Home;
    std::shared_ptr<CDInventory> Inventory;
    std::shared_ptr<CDLevelInfo> LevelInfo;
    std::shared_ptr<CDLastGame> LastGame;
    std::shared_ptr<CDUICheatConsole> CheatConsole;
    std::shared_ptr<CDPostBox> PostBox;
    std::shared_ptr<CDQuest> Quest;
    std::shared_ptr<CDGFInfo> GFInfo;
    std::shared_ptr<CDAchievement> Achievement;
    std::shared_ptr<CDTutorial> Tutorial;
    std::shared_ptr<CDLoginBonus> LoginBonus;
    std::shared_ptr<CDLoginBonusMonthly> LoginBonusMonthly;
    std::shared_ptr<CDLoginBonusRetention> LoginBonusRetention;
    std::shared_ptr<CDProfileGreeting> Greeting;
    std::shared_ptr<CDPerfume> Perfume;
    std::shared_ptr<CDPetHouse> PetHouse;
    std::shared_ptr<CDAvatar> Avatar;
    std::shared_ptr<CDWelcomeEventPromotion> WelComeEventPromotion;

    std::unordered_set<int32_t> UserCollectionBookItemList;   // collected items, as the server last listed them
    std::unordered_set<int32_t> TotalCollectionBookItemList;  // items that the player still lacks
    Dict<int32_t, int32_t> CollectionProgressValues;          // how many items are collected, by book id
    int64_t SocialReadTime = 0;                               // sent with requests for timeline articles
    int64_t MinigameStartUniqueKey = 0;

    // What the HUD shows.
    OBSERVABLE(Text, CurrentPosName, "")
    OBSERVABLE(bool, DailyMissionCountShow, false)
    OBSERVABLE(int64_t, DailyMissionCount, 0)
    OBSERVABLE(bool, DailyMissionIconShow, false)
    OBSERVABLE(bool, DailyMissionCompleteIconShow, false)
    OBSERVABLE(bool, GuideBookNewIconShow, false)
    OBSERVABLE(bool, GuideBookCountShow, false)
    OBSERVABLE(int64_t, GuideBookCount, 0)
    OBSERVABLE(bool, CollectionNewIconShow, false)
};
