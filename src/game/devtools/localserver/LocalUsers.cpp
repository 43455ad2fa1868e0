/*
 * Loads the local server's players from its database, stores them, and carries out payments, mail
 * rewards and checks of opening conditions on them. GetUserInfo fills a separate object, so
 * changes to it last only once SaveUserInfo or SetUserInfo has written it back. Access to the
 * player database goes through a short-lived LocalUsers object, which marks the local database as
 * available for as long as it exists. The market searches work differently: they go through the
 * stored players directly, without the completion and update that GetUserInfo performs.
 */
#include "game/devtools/localserver/LocalUsers.h"

#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/files/VtLocalFileDB.h"
#include "engine/base/Format.h"
#include "game/devtools/localdb/LocalGoodFeeling.h"
#include "game/devtools/localdb/LocalHome.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalPlayer.h"
#include "game/devtools/localdb/LocalQuests.h"
#include "game/devtools/localdb/LocalWallet.h"
#include "game/platform/VtPlatformMgr.h"
#include "generated/data/DBC_InventoryExpandData.h"
#include "generated/data/DBC_OpenData.h"
#include "generated/enums/eMarketItemState.h"
#include "generated/enums/Ref_OpenType.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/dbhome.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "generated/net/localprogress.h"
#include "generated/net/mailbox.h"
#include "net/VtNetRandom.h"

using namespace LocalDB;

// Tells VtGlobalLocalDBMgr the type and the file name of the local server's player database.
[[maybe_unused]] static const Type* const usersType = VtGlobalLocalDBMgr::UserDBType =
    &TypeOf<VtLocalFileDB<VtDBUser>>();
// The variable exists only so that the assignment runs during static initialisation. Nothing reads
// it, hence the attribute.
[[maybe_unused]] static const std::string_view usersFile = VtGlobalLocalDBMgr::UserDBFile = "LocalUserData.xml";

// The earlier value is kept, so these objects can be nested: an inner one finds true and puts true
// back, and only the outermost one restores the value from before.
LocalUsers::LocalUsers() : wasOpen(std::exchange(VtGlobalLocalDBMgr::IsLocalDbAvailable, true)) {}
LocalUsers::~LocalUsers() { VtGlobalLocalDBMgr::IsLocalDbAvailable = wasOpen; }
VtLocalFileDB<VtDBUser>& LocalUsers::operator*() const { return *VtGlobalLocalDBMgr::Get()->UserDB(); }

namespace VtNetFunction {

std::optional<VtDBUser> GetUserInfo(const Text& userId, bool isMyUserData) {
    std::optional<VtDBUser> user(std::in_place);
    // An unknown id gives an empty result, which callers must test before they use the player.
    if (!LocalUsers()->GetData(userId, *user)) return {};
    // This has to come before the next line, which already reads through Profile, a part that a
    // stored player may lack.
    AddMissingParts(*user);
    user->Profile->UserID = userId;
    UpdateUserInfo(*user, eVtDBUpdate::All, isMyUserData);
    return user;
}

bool RegisterUserInfo(const Text& userId, const VtDBUser& user) {
    VtGlobalLocalDBMgr::Get()->SaveConfigSoon();
    return LocalUsers()->RegisterData(userId, user);
}

// The player is stored under the id in the profile, which GetUserInfo has set to the id it was
// asked for.
void SaveUserInfo(VtDBUser& user, bool isMyUserData) { SetUserInfo(user.Profile->UserID, user, isMyUserData); }

void SetUserInfo(const Text& userId, VtDBUser& user, bool isMyUserData) {
    UpdateUserInfo(user, eVtDBUpdate::All, isMyUserData);
    // The change records describe a single request, so they are not stored. They are also cleared
    // in the caller's object, so a reply that needs them has to take them before this call.
    ClearModifiedInfo(user);
    LocalUsers()->SetData(userId, user);
    VtGlobalLocalDBMgr::Get()->SaveConfigSoon();
}

bool Payment(VtDBUser& user, Ref_PriceType priceType, int32_t priceValue) {
    VtDBProfile& profile = *user.Profile;
    // A price below 1 succeeds for every price type, even one that the switch does not know. With
    // a positive price, an unknown type is refused.
    if (priceValue < 1) return true;
    switch (priceType) {
        case Ref_PriceType::GOLD:
            return SubGold(profile, priceValue);
        case Ref_PriceType::CASH:
            return PaymentPrice(profile, priceType, priceValue);
        case Ref_PriceType::HEART:
            return SubHeart(profile, priceValue);
        case Ref_PriceType::DBADGE:
            return SubBadgePoint(profile, priceValue);
        case Ref_PriceType::STARJEWEL:
            return SubStarJewel(profile, priceValue);
        default:
            return false;
    }
}

bool InventoryExpandPayment(VtDBUser& user, const DBC_InventoryExpandData& step) {
    return Payment(user, step.BuyPriceType, step.BuyPriceValue);
}

bool AddMoney(VtDBProfile& profile, Ref_PriceType priceType, int64_t priceValue) {
    // An amount below 1 counts as added and leaves the profile alone.
    return priceValue < 1 || AddPrice(profile, priceType, priceValue);
}

void GetLevelUpResultReward(VtDBUser& user, const Res_Base& response) {
    if (response.LevelUpInfo && response.LevelUpInfo->LevelUpRewardValue > 0)
        AddCashfree(*user.Profile, response.LevelUpInfo->LevelUpRewardValue);
}

// Hands over what a post contains and then deletes the post. The result is false, and the post
// stays, if it does not exist, its kind is not handled or its item cannot be added.
bool ReceivePost(VtDBUser& user, int64_t postKey, RES_POSTBOX_RECEIVE& response) {
    const VtDBPost* found = user.PostBox->PostDict.Find(postKey);
    if (!found) return false;
    // Working on a copy keeps the post readable whatever the reward calls below do to the player.
    const VtDBPost post = *found;
    ResLevelUpInfo& levelUpInfo = response.LevelUpInfo.Make();
    // A negative amount becomes 0, so a post cannot take anything away.
    const int32_t amount = std::max(0, post.Post_SubValue);
    switch (post.Post_ValueKind) {
        case Ref_RewardType::EXP:
            AddUserExp(user, amount, &levelUpInfo);
            // Experience can raise the level, so quests about levels are checked right after it.
            CheckQuest(user, response.ChangeQuestDict, {{Ref_StepType::LEVELUP}});
            break;
        case Ref_RewardType::GOLD:
        case Ref_RewardType::HEART:
        case Ref_RewardType::CASH:
            GetRewardValue(user, nullptr, post.Post_ValueKind, amount);
            break;
        case Ref_RewardType::STARJEWEL:
            AddStarJewel(*user.Profile, amount);
            break;
        case Ref_RewardType::ITEM:
            // A unique item takes precedence over a stackable one. A post of this kind that holds
            // neither fails like an item that cannot be added.
            if (post.m_UniqItem ? !AddUniqItem(*user.Inventory, *post.m_UniqItem)
                                : !post.m_Stackitem || !AddItem(user, *post.m_Stackitem, &levelUpInfo))
                return false;
            break;
        default:
            return false;
    }
    // The post is removed only after the reward has been given, so that a failed delivery can be
    // tried again.
    return user.PostBox->PostDict.Remove(postKey);
}

static bool IsMet(const VtDBUser& user, const DBC_OpenData& condition, int32_t value) {
    switch (condition.OpenType) {
        case Ref_OpenType::USERLEVEL:
            return user.LevelInfo->UserLevel >= value;
        case Ref_OpenType::HAVEROOM:
            // The size is made signed first. Compared as unsigned, a negative value would turn
            // into a huge number and the condition would fail.
            return int64_t(user.Home->FieldDic.size()) >= value;
        case Ref_OpenType::HAVEITEM:
            return GetItemCurrentCount(user, condition.ItemId, false) >= value;
        case Ref_OpenType::HAVEITEMGRADE:
            return IsCheckPlacementObject(*user.Home, condition.ItemGroupId, value);
        case Ref_OpenType::ZONEOPEN:
            // For a zone only the zone id matters; the value is not used.
            return IsCheckZoneOpen(*user.Home, condition.ZoneId);
        case Ref_OpenType::TOTALDECO:
            return user.Profile->PlusDecoPoint >= value;
        case Ref_OpenType::NPCGFLEVEL:
            Meet(*user.GFInfo, condition.NpcId);
            return GetGFLevelByNPCId(*user.GFInfo, condition.NpcId) >= value;
        default:
            return false;
    }
}

bool IsCheckOpenCondition(const VtDBUser& user, const List<int32_t>& openDataIds, const List<int32_t>& openValues) {
    // Ids and values belong together by position, and surplus entries are ignored: 3 ids with 2
    // values make 2 checks. Empty lists set no condition, so the result is true.
    for (size_t i = 0; i < std::min(openDataIds.size(), openValues.size()); ++i) {
        const Row<DBC_OpenData> condition = DBC_OpenData::GetData(openDataIds[i], false);
        // An id without a row in the table is skipped and does not block the player. All the
        // others must be met.
        if (condition && !IsMet(user, *condition, openValues[i])) return false;
    }
    return true;
}

// Calls `visit` for each market offer of the item, except for the player's own offers.
template <class Visit>
static void ForEachOffer(const Text& userId, int32_t itemId, const Visit& visit) {
    for (const auto& [key, seller] : LocalUsers()->GetDataAll()) {
        // These are the stored records, to which no missing parts have been added, so both parts
        // are tested before use.
        if (!seller.Profile || !seller.Market || seller.Profile->UserID == userId) continue;
        for (const auto& [offerKey, offer] : seller.Market->m_MyMarketProducts)
            if (offer.ItemId == itemId && offer.MarketItemState == eMarketItemState::Normal)
                visit(*seller.Profile, offer);
    }
}

int32_t GetSignMarketItemCount(const Text& userId, int32_t itemId) {
    int32_t count = 0;
    ForEachOffer(userId, itemId, [&](const VtDBProfile&, const VtDBMarketItem&) { ++count; });
    return count;
}

bool SearchSignMarketItem(const Text& userId, int32_t itemId, Dict<int64_t, VtDBMarketItem>& offers,
                          Dict<int64_t, VtDBProfile>& sellers) {
    std::vector<VtDBMarketItem> found;
    bool areKeysUnique = true;
    ForEachOffer(userId, itemId, [&](const VtDBProfile& seller, const VtDBMarketItem& offer) {
        // The seller is filed under the offer's key and not under a user id, so each offer leads
        // to its seller by the same key. A key that is already taken makes the final result false.
        areKeysUnique &= sellers.Add(offer.UniqueKey, seller);
        found.push_back(offer);
    });
    // The cheapest unit price comes first, then the smaller count, then the earlier sign-up.
    // Offers with price and count (10, 5), (8, 20) and (10, 2) come out as (8, 20), (10, 2), (10,
    // 5).
    std::ranges::stable_sort(found, {}, [](const VtDBMarketItem& offer) {
        return std::tuple(offer.RewardUnitValue, offer.ItemCount, offer.SignUpTime);
    });
    for (const VtDBMarketItem& offer : found) areKeysUnique &= offers.Add(offer.UniqueKey, offer);
    return areKeysUnique;
}

Text GetRandomProfileUrl() {
    const std::string& server = VtPlatformMgr::Option().ImageServerAddress();
    const int32_t picture = VtNetRandom::CreateRandomNumber(1, 42);
    // The number is padded to two digits, so picture 7 becomes user07.jpg. Without an image server
    // the result is an empty text, not a path that lacks its server.
    return server.empty() ? Text("") : Text(server + Format("/Profiles/user{0:00}.jpg", picture));
}

}  // namespace VtNetFunction
