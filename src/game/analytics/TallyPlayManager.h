// Reports the player's actions to the analytics service, and shows the service's personalised offers. A report is
// skipped if its table row is missing.
//
// The service identifies things by "slugs". A slug is usually the name that the game's tables give to a thing. Each
// report queues its events with the TPStash_ functions, and then calls UploadData.
#pragma once

#include "data/store/Row.h"
#include "engine/scene/Callback.h"
#include "engine/scene/Routine.h"
#include "game/analytics/TallyRecords.h"
#include "game/analytics/TPStashEvent.h"
#include "game/player/SharedContext.h"
#include "generated/data/fwd.h"

class CDFieldObject;
class CDRequestItem;
class TallyPlayOffer;
enum class Ref_MailBox : int32_t;
enum class Ref_PriceType : int32_t;
enum class TPEntity : int32_t;
enum class TPEquipStatus : int32_t;
enum class TPQuestStatus : int32_t;
struct TPBuffModifiedInfo;
struct TPCharPartsModifiedInfo;
struct TPCraftInfo;
struct TPEquipItemModifiedInfo;
struct TPFieldEditInfo;
struct TPShopBuyInfo;
template <class K, class V>
struct ModifiedInfo;

// The action through which the player has gained or spent something.
struct TPSource {
    TPEntity entity;
    std::string category_slug;
    std::string slug;
};

class TallyPlayManager : private SharedContext<TallyPlayManager> {
public:
    enum class ItemType : int32_t {
        Equipment,
        Consumable,
        Cosmetic,
        Token,
        Material,
        Infrastructure,
        RandomBox,
        Currency,
        Etc
    };
    using ItemCounts = Dict<int32_t, int32_t>;
    using StackChanges = Box<ModifiedInfo<int32_t, UserStackItem>>;

    static TallyPlayManager& Instance() { return *Get(); }

    // These functions report events of the account, and then call UploadData.
    void Join();
    void LoginApp();
    void GetCharacter(int32_t avatarId, const std::string& from_category_slug);
    // Uploads the queued events if enough time has passed since the last upload.
    void UploadData();

    // Named values that one request stores for a later request. Remove a value before adding another one with the same
    // name.
    static constexpr const char* TALLY_GET_CHARACTER = "TALLY_GT";  // stored when the game creates an account
    void AddTallyDictionary(const std::string& remName, const std::string& remValue);
    std::string GetTallyDictionary(const std::string& remName) const;
    void RemoveTallyDictionary(const std::string& remName);

    // These functions report items that the player gets, uses, loses or equips. Some item types aren't reported. If a
    // function takes the unique key of an item, call it before the item is removed from the inventory.
    void TPStash_GetItem(int32_t itemId, float item_quantity, const TPSource& from);
    void TPStash_GetItem(const List<int32_t>& itemIds, const List<int32_t>& itemCounts, const TPSource& from);
    void TPStash_GetItem(const ItemCounts& stackitems, const TPSource& from);
    void TPStash_GetItem(const Box<ItemEntry>& itemEntry, const TPSource& from);
    void TPStash_GetItem(const GivenReward& givenReward, const TPSource& from);
    void TPStash_GetItem(const List<GivenReward>& givenRewards, const TPSource& from);
    void TPStash_GetRandomBoxReward(int32_t rewardId, const TPSource& from);
    void TPStash_GetRandomBoxReward(const List<int32_t>& rewardIds, const TPSource& from);
    void TPStash_UseItem(int32_t itemId, float item_quantity, const TPSource& where);
    void TPStash_UseUniqItem(int64_t itemKey, const TPSource& where);
    void TPStash_DismissItem(int32_t itemId, float item_quantity);
    void TPStash_DismissItem(const ItemCounts& stackitems);
    void TPStash_DismissUniqItem(int64_t itemKey);
    void TPStash_DismissUniqItem(const List<int64_t>& uniqueKeys);
    void TPStash_EquipItem(int32_t itemId, TPEquipStatus equip_status);

    // These report what a reply changes in the inventory. Call them before the inventory is updated.
    void TPStash_GetItemModified(const StackChanges& modifiedInfo, const TPSource& from);
    void TPStash_UseItemModified(const StackChanges& modifiedInfo, const TPSource& where);
    void TPStash_DissItemModified(const StackChanges& modifiedInfo);
    void TPStash_GetUniqItemModified(const Box<ModifiedInfo<int64_t, UserDressroomItem>>& dressroomItem,
                                     const TPSource& from);

    // The reports about currencies. Each event includes the player's balance. TPStash_GetCurrency reports only the
    // positive amounts in `adjustMoney`, and TPStash_UseCurrency only the negative amounts.
    void TPStash_GetCurrencyByPriceType(Ref_PriceType priceType, float currency_quantity, const TPSource& from);
    void TPStash_UseCurrencyByPriceType(Ref_PriceType priceType, float currency_quantity, const TPSource& where);
    void TPStash_GetCurrency(const UserMoney& adjustMoney, const TPSource& from);
    void TPStash_UseCurrency(const UserMoney& adjustMoney, const TPSource& where);
    // Reports the money that an item gives to the player. For a bundle of gifts (MONEYITEM), `quantity` is ignored.
    void TPStash_GetCurrencyByItemID(int32_t itemId, float quantity, const TPSource& from);
    void TPStash_DecoModify(int32_t deltaDeco, const TPSource& source);

    void TPStash_GetPet(int32_t petId, float item_quantity, const TPSource& from);
    void TPStash_EquipPet(const UserPetInfo& petInfo);
    void TPStash_DismissPet(const std::string& item_slug, float item_quantity);

    void TPStash_PlayQuest(const std::string& quest_slug, TPQuestStatus questStatus_,
                           const std::string& quest_category_slug);
    void TPStash_GetBonus(const std::string& bonus_slug, const std::string& bonus_category_slug);
    void TPStash_GetRandomBox(const std::string& item_slug, float item_quantity, const TPSource& from);
    void TPStash_ChangeCustomAbility(const std::string& custom_ability_slug,
                                     const std::string& custom_ability_category_slug, int32_t custom_ability_to,
                                     int32_t custom_ability_from);
    void TPStash_EquipInfrastructure(const std::string& item_slug, TPEquipStatus equip_status);
    // Reports a saved layout of the home. Call it after the reply has been applied.
    void TPStash_FieldEdit(const TPFieldEditInfo& fieldEditInfo);

    // The reports about the bag. Report a sale after updating the wallet, but before updating the inventory. Report a
    // purchase of bag space after both updates.
    void TPStashWarehouse_ItemSell(const SellItemReq& req, const SellItemRes& res, const UserMoney& adjustMoney);
    void TPStashWarehouse_ExpandStackItemInventory(int32_t prevSlotCount, const ExpandStackItemInventoryRes& res,
                                                   const UserMoney& adjustMoney);

    // The reports about dishes. Call them after updating the wallet, but before updating the inventory and the home.
    void TPStashWarehouse_InviteNPCFood(const InviteNpcFoodRes& res);
    void TPStashWarehouse_ClearFoodCooltime(const BuyInviteNpcFoodCoolTimeRes& res, const UserMoney& adjustMoney);
    void TPStashWarehouse_RemoveEmptyPlate(const PutAwayEmptyPlateReq& req, const PutAwayEmptyPlateRes& res,
                                           const UserMoney& adjustMoney);
    void TPStashWarehouse_RemoveEmptyPlateList(const List<int64_t>& emptyFoodUniqueKeyList);
    void TPStashWarehouse_PutAwayPlate(const PutAwayRemainedFoodReq& req, const PutAwayRemainedFoodRes& res,
                                       const UserMoney& adjustMoney);
    // Reports the potions that have sped up a mine's work. Call it before the inventory is updated.
    void TPStashWarehouse_UseAmple(const UseAmpouleFarmObjectWithReservationRes& res);

    // The reports about the dress room. Call them after the reply has been applied. The buffs may be null.
    void TPStashZone_CharEdit(const UserMoney& adjustMoney, const TPCharPartsModifiedInfo& charModifiedInfo);
    void TPStashZone_EquipItemChanged(const TPEquipItemModifiedInfo& equipModifiedInfo,
                                      const TPBuffModifiedInfo* buffModifiedInfo);
    void TPStashZone_ExpandAvatarSlot(const UserAvatar& userAvatar, const UserMoney& adjustMoney);
    // Call OpenZone after updating the wallet, but before updating the inventory. Call BuyRoom after all updates.
    void TPStashZone_OpenZone(const OpenZoneRes& res, const UserMoney& adjustMoney);
    void TPStashZone_BuyRoom(int32_t fieldId, const UserMoney& adjustMoney);
    // Reports a dyed item. Call it before the item gets its new colour.
    void TPStashZone_DyeItem(const ItemChangeColorRes& itemChangeColor);

    // The reports about farming. Report a harvest before updating the home. Report everything else after the update.
    void TPStashFruit_FarmStart(const Dict<int64_t, UserFieldObject>& dicUpdatedUserFieldObjects,
                                const UserMoney& adjustMoney);
    void TPStashFruit_FarmStart_One(int32_t itemId, int32_t farmDataId, const UserMoney& adjustMoney);
    void TPStashFruit_FarmCashComplete(const UserFieldObject& farmUserFieldObject, const UserMoney& adjustMoney);
    void TPStashFruit_FarmHarvest(const ModifiedInfo<int64_t, UserFieldObject>& fieldObjectModifiedInfo);
    void TPStashFruit_FarmHarvest_One(const CDFieldObject& farmCDFieldObject);

    // The reports about crafting and upgrades. Call them after the reply has been applied.
    void TPStashWork_Crafting(const TPCraftInfo& craftInfo, const UserMoney& adjustMoney);
    void TPStashWarehouse_RecipeCrafting(const TPCraftInfo& craftInfo, const UserMoney& adjustMoney);
    void TPStashSquare_ItemMake(const TPCraftInfo& craftInfo, const UserMoney& adjustMoney);
    void TPStashWork_UpgradeStart(const TPCraftInfo& upgradeCraftInfo, int32_t priceValue, Ref_PriceType priceType);
    void TPStashWork_UpgradePass(int32_t itemId, int64_t priceValue, Ref_PriceType priceType);
    void TPStashWork_UpgradeComplete(int32_t itemId, int32_t upgradedItemId);

    // The reports about shops. Call them after the reply has been applied.
    void TPStashEvent_CashShop_UseCurrency(int32_t itemId, Ref_PriceType priceType, int64_t currency_quantity);
    void TPStashEvent_CashShop_GetCurrency(int32_t itemId, int32_t item_quantity);
    // Reports a purchase of goods or of a set, depending on the shop's tab.
    void TPStashShop_Buy(const TPShopBuyInfo& shopBuyInfo, bool isGuildShop);
    void TPStashShop_EquipItem(const TPShopBuyInfo& editShopBuyInfo, int32_t deltaDeco);
    // Reports a payment. If DBC_PriceType has no row for the currency, the currency's name is empty.
    void TPStashShop_ShopBuy_UseCurrency(int64_t currency_quantity, Ref_PriceType priceType, const TPSource& where);

    // The reports about lucky boxes. Call them after the wallet is updated.
    void TPStashMachine_BuyLuckyBox_Free(const BuyFreeLuckyBoxReq& req, const BuyFreeLuckyBoxRes& res,
                                         const UserMoney& adjustMoney);
    void TPStashMachine_BuyLuckyBox_Ticket(const BuyLuckyBoxTicketReq& req, const BuyLuckyBoxTicketRes& res,
                                           const UserMoney& adjustMoney);
    void TPStashMachine_BuyLuckyBox_Goods(const BuyLuckyBoxMoneyReq& req, const BuyLuckyBoxMoneyRes& res,
                                          const UserMoney& adjustMoney);
    void TPStashMachine_BuyLuckyBox_Goods_MPoint(const BuyLuckyBoxGoodsReq& req, const BuyLuckyBoxGoodsRes& res,
                                                 const UserMoney& adjustMoney);

    // The reports about missions, quests and achievements. Call them while the inventory still contains the clothes
    // that the player hands in.
    void TPStashDaily_GetDailyMissionEachReward(const ReceiveEachMissionRewardRes& data);
    void TPStashDaily_GetDailyMissionTotalReward(const ReceiveCompleteMissionRewardRes& data);
    void TPStashQuest_CompleteQuestStepsUsingMoney(const CompleteQuestStepUsingMoneyReq& req,
                                                   const CompleteQuestStepUsingMoneyRes& data);
    void TPStashQuest_CompleteQuest(const FinishQuestRes& data);
    void TPStashAchive_Complete(int32_t completeId, const FinishAchievementRes& res);

    // The reports about the request board. Functions that take `adjustMoney` must be called after the wallet is
    // updated.
    void TPStashSquare_ReadyUserRequest(const UserPlayerRequest& playerRequest, const UserMoney& adjustMoney);
    void TPStashPet_MyRequestCancel(const UserPlayerRequest& myPlayerRequest, const UserMoney& adjustMoney);
    void TPStashPet_RequestAccept(const CDRequestItem& requestItem);
    void TPStashPet_RequestGiveUp(const CDRequestItem& requestItem);
    void TPStashPet_ShareTimelineRequest(Ref_PriceType priceType, int32_t priceValue, const Text& requestId);
    void TPStashSquare_FinishUserRequest(const AccomplishUserPlayerRequestRes& res, const UserMoney& adjustMoney);
    void TPStashSquare_FinishNPCRequest(const AccomplishUserNpcRequestRes& res, const UserMoney& adjustMoney);

    // The reports about pets. Call EvolvePet before updating the inventory. Call DismissPet before updating the pets.
    void TPStashPet_ExplorePet(const ConfirmExplorePetRes& res);
    void TPStashPet_PassFoodCoolTime(const PassPetFoodCoolTimeRes& res, const UserMoney& adjustMoney);
    void TPStashPet_ExpandPetHouse(const ExpendPetHouseRes& res);
    void TPStashPet_GiveFood(int32_t foodItemId, const UserPetInfo& fedPet);
    void TPStashPet_GiveFoods(int32_t foodItemId, const List<UserPetInfo>& fedPets);
    void TPStashPet_EquipPet(const Dict<int64_t, UserPetInfo>& changedUserPetInfoMap);
    void TPStashPet_EvolvePet(const EvolvePetRes& res, const UserMoney& adjustMoney);
    void TPStashPet_DismissPet(const ReleasePetRes& res);
    void TPStashSquare_PutPetFood(const PutFoodReq& req);
    void TPStashSquare_CatchPet(const UserPetInfo& petInfo);

    // Reports a use of the exchange machine. `usedMoney` is what the player has paid, in positive amounts.
    void TPStashSquare_ItemExchange(const List<ExchangeItemReq>& reqList, const ExchangeItemRes& res,
                                    const UserMoney& usedMoney);
    // The reports about visits to friends. Call DoEatFood before updating the inventory.
    void TPStashFriend_DoEatFood(const UserMoney& money, const EatFoodRes& eatFoodRes);
    void TPStashFriend_DoVisitingHeart(const UserHarvestFriendHeart& userHarvestFriendHeart);

    // These functions report what the player does in the market. Call them after the wallet is updated.
    void TPStashMarket_MarketBuy_UseCurrency(const UserMoney& adjustMoney, const std::string& sale_user_uuid);
    void TPStashMarket_MarketBuy_GetItem(int32_t itemId, int32_t item_quantity, const std::string& sale_user_uuid);
    void TPStashMarket_MarketSale_GetCurrency(const UserMoney& adjustMoney, const std::string& buyer_user_uuid);
    void TPStashMarket_MarketSale_DismissItem(int32_t itemId, int32_t item_quantity);
    void TPStashMarket_ExpandSlot(int32_t marketExpandID);

    // The reports about a new level, and about what the player receives from the mailbox.
    void TPStashMail_LevelUp(int32_t newLevel, std::optional<int32_t> oldLevel);
    void TPStashMail_Request_GetItem(int32_t itemId, int64_t item_quantity);
    void TPStashMail_GuildAttendance_GetItem(int32_t itemId, int64_t item_quantity);
    void TPStashMail_Promotion_GetBonus(int32_t day, Ref_MailBox sendType);
    void TPStashMail_Promotion_GetItem(int32_t itemId, int64_t item_quantity, int32_t day, Ref_MailBox sendType,
                                       const Dict<Ref_PriceType, int64_t>& moneyInfo);

    // These functions show the service's personalised offers. If the service doesn't answer, the callbacks never run.
    void GetOfferAsync(Callback<int32_t> callback);
    Routine ShowAllOfferRoutine();  // only writes a log line
    void ShowLatestOffer(Callback<> callback);
    void ShowOfferById(int32_t offerId, Callback<> callback);
    void GetTestAndShowOfferAsync(Callback<> callback);  // only makes the window, and never calls back
    // Finds or makes the offer window. Returns false if this fails.
    bool CheckPersonalizedOfferController();
    void CloseOfferWindow() { closeCalledFlag = true; }
    Ref<TallyPlayOffer> tpPersonalizedOfferController;
    int32_t lastOfferSuccess = 0;  // the last result of GetOfferAsync; reset to 0 after an offer was shown
    bool closeCalledFlag = false;

    // The player's data for reports, and the names of the categories of actions.
    static std::string player_uuid();
    static std::string character_uuid();
    static std::string app_version();
    static int32_t character_level();
    static constexpr const char* first_select_category_slug = "최초 선택";
    static constexpr const char* characger_manage_category_slug = "캐릭터 관리소";
    static constexpr const char* event_category_slug = "이벤트";
    static constexpr const char* cashshop_category_slug = "재화상점";
    static std::string inventory_category_slug();
    static std::string craft_category_slug();
    static std::string farm_category_slug();
    static std::string deco_currency_slug();

    // These translate the game's items and currencies into the service's terms.
    template <class T>
    static std::string GetTPGameDataName(const T* row) {
        if constexpr (requires { row->GetName(); })
            if (row) return UseName_Kor ? row->Name_Kor : row->GetName();
        return "";
    }
    static ItemType GetTPItemType(Row<DBC_ItemData> itemData);
    static TPEntity GetTPGetItemEntity(ItemType tpItemType);
    static TPEntity GetTPDismissItemEntity(ItemType tpItemType);
    static TPEntity GetTPEquipEntity(Row<DBC_ItemData> itemData);
    static TPEntity GetTPItemLevelUpEntity(Row<DBC_ItemData> itemData);
    static bool GetTPIsUsableItemType(ItemType tpItemType);
    // Returns the given price type if the service knows its currency, otherwise gold.
    static Ref_PriceType GetPriceType(Ref_PriceType priceType);
    static std::optional<float> GetTPCurrencyTotalQuantity(Ref_PriceType priceType);
    // An item's level and its decoration points. The values for a reformed item come from DBC_ReformItemData.
    static int32_t GetTPItemLevel(int32_t itemId);
    static int32_t GetTPDecoPoint(int32_t itemId);
    static int32_t GetPetLevel(const UserPetInfo& petInfo);

    static inline bool UseName_Kor = false;  // if true, reports use Korean names

private:
    void StashRequest(const CDRequestItem& request, TPQuestStatus status);
    void StashDelivery(const std::string& requester, const DBC_ItemData& item, int32_t count,
                       const UserMoney& adjustMoney);
    // Queues an event of the player's current avatar.
    template <class... Arguments>
    void Stash(TPOperation operation, const Arguments&... arguments) {
        myStashEvent.Stash(operation, player_uuid(), character_uuid(), arguments...);
    }
    void StashCurrency(TPOperation operation, Ref_PriceType priceType, float quantity, const TPSource& source);
    void StashBundle(const DBC_ItemData& bundle, const TPSource& from, std::vector<int32_t> enclosing);

    TPStashEvent myStashEvent;
    Dict<std::string, std::string> m_tallyDict;
};
