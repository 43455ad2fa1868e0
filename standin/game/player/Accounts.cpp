/*
 * Builds the complete starting record of a player, and ready-made accounts that are further along.
 * MakeNewPlayer fills the record from the chosen looks and the preset tables. MakeAccount calls it
 * with default looks and then adds what the later stages need. Other code can add to a stage by
 * creating a StartsWith, whose function GiveShares calls once the record is filled. The numeric
 * order of the Account values matters to both HolderOf and MakeAccount.
 */
#include "standin/game/player/Accounts.h"

#include "core/collections/VtKeyGenerator.h"
#include "data/rules/KnownItems.h"
#include "generated/data/DBC_CharData.h"
#include "generated/data/DBC_DressroomExpandData.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_InvenPreset.h"
#include "generated/data/DBC_InventoryExpandData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_UserPreset.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Type_ItemCharSkinType.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/market.h"
#include "generated/net/player.h"
#include "generated/net/quest.h"
#include "generated/net/requestboard.h"
#include "generated/net/session.h"
#include "standin/game/homes/HomeFields.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/RichAccount.h"
#include "standin/game/Rules.h"

namespace {

constexpr int32_t female = 2;  // the value of UserProfile::gender

using Share = std::pair<Account, void (*)(RequestContext&)>;
// The list is inside a function so that it exists as soon as the first StartsWith needs it, even
// if that is a global object created before main. C++ doesn't fix the order of such objects across
// source files, so the functions of one stage shouldn't depend on each other's order.
std::vector<Share>& Shares() {
    static std::vector<Share> shares;
    return shares;
}

// Calls only the functions of exactly this stage. MakeAccount calls it once for each stage that an
// account passes through.
void GiveShares(RequestContext& context, Account account) {
    for (const auto& [of, give] : Shares())
        if (of == account) give(context);
}

int64_t NewId() { return VtKeyGenerator::Instance().NewKey(); }

// Returns the size of the inventory or dress room with which every player begins. DBC is the table of the sizes.
template <class DBC>
Row<DBC> FirstSize() {
    // Takes the first row with the DEFAULT price type. If there is none, the caller gets null and
    // leaves the id and the slot count unset.
    for (Row<DBC> size : DBC::GetAll())
        if (size->BuyPriceType == Ref_PriceType::DEFAULT) return size;
    return nullptr;
}

UserProfile MakeProfile(const RequestContext& context, const CreateUserReq& looks) {
    UserProfile profile;
    profile.playerId = context.player.playerId;
    profile.nickname = looks.nickname;
    profile.level = 1;
    profile.lastLoginTime = context.now.ToUnixMilliseconds();
    profile.characterId = looks.characterId;
    profile.eyeColorId = looks.eyeColorId;
    profile.hairSkinId = looks.hairSkinId;
    profile.hairColorId = looks.hairColorId;
    profile.clothSkinId = looks.clothSkinId;
    profile.bodyColorId = looks.bodyColorId;
    profile.faceSkinId = looks.faceSkinId;
    profile.starTree = looks.starTree;
    profile.gender = looks.gender;
    profile.orrinUser = looks.orrinUser;
    return profile;
}

UserAvatar MakeAvatar(const CreateUserReq& looks) {
    UserAvatar avatar;
    avatar.avatarId = 1;
    avatar.characterId = looks.characterId;
    avatar.eyeColorId = looks.eyeColorId;
    avatar.hairSkinId = looks.hairSkinId;
    avatar.hairColorId = looks.hairColorId;
    avatar.clothSkinId = looks.clothSkinId;
    avatar.bodyColorId = looks.bodyColorId;
    avatar.faceSkinId = looks.faceSkinId;
    avatar.isUse = true;
    return avatar;
}

UserGameData MakeGameData(const RequestContext& context) {
    UserGameData data;
    data.playerId = context.player.playerId;
    data.level = 1;
    // If the preset row is missing, the player still gets a record, with level 1 and the default
    // amounts of UserGameData.
    if (Row<DBC_UserPreset> preset = DBC_UserPreset::GetData(1, false)) {
        data.exp = preset->UserExp;
        data.gold = preset->Gold;
        data.heart = preset->Heart;
        data.cashFree = preset->CashFree;
        data.cashPay = preset->CashPay;
    }
    return data;
}

// Gives a new player the items of InvenPreset. Leaves out the clothes that are for other characters.
void GiveItems(UserInfo& info, int32_t characterId) {
    info.stackItemInventory = Dict<int32_t, UserStackItem>::Empty();
    info.dressroomItems = Dict<int64_t, UserDressroomItem>::Empty();
    info.equipedDressroomItems = Dict<int64_t, UserDressroomItem>::Empty();
    // Counts over all presets, not per item, so that each worn accessory gets its own slot.
    int32_t accessories = 0;
    for (Row<DBC_InvenPreset> preset : DBC_InvenPreset::GetAll()) {
        Row<DBC_ItemData> item = DBC_ItemData::GetData(preset->ItemId, false);
        // A preset for an item that isn't in the item table is skipped.
        if (!item) continue;
        if (item->ItemType != Ref_ItemType::CLOTHITEM) {
            UserStackItem& stack = info.stackItemInventory[preset->ItemId];
            stack.itemId = preset->ItemId;
            stack.grade = item->Grade;
            // Adds instead of assigning, because several rows can name the same item. Rows with 3
            // and 5 give one stack of 8.
            stack.count += preset->ItemValue;
            continue;
        }
        if (preset->CharId != characterId) continue;
        // Clothes don't stack: a value of 2 gives two entries, each with its own id.
        for (int32_t i = 0; i < preset->ItemValue; ++i) {
            UserDressroomItem cloth;
            cloth.id = NewId();
            cloth.itemId = preset->ItemId;
            cloth.isEquip = preset->IsEquip;
            // 1 is the avatarId that MakeAvatar gives to the first avatar, so the two must stay
            // equal. Clothes that aren't worn get 0.
            cloth.avatarId = preset->IsEquip ? 1 : 0;
            // Only worn ZACC items are numbered: the first gets slot 1, the second slot 2.
            // Everything else gets 0, and the counter doesn't move.
            cloth.slot = preset->IsEquip && item->SkinType == Type_ItemCharSkinType::ZACC ? ++accessories : 0;
            info.dressroomItems.Set(cloth.id, cloth);
            // Worn clothes are entered in both dictionaries under the same id.
            if (cloth.isEquip) info.equipedDressroomItems.Set(cloth.id, cloth);
        }
    }
}

// Makes a new player's home, with all areas that are open from the start.
UserFieldData MakeHome(const RequestContext& context, int32_t starTree) {
    UserFieldData home;
    home.playerId = context.player.playerId;
    home.fields = List<UserField>::Empty();
    home.zones = List<UserZone>::Empty();
    home.velmoraFieldObjects = List<UserFieldObject>::Empty();
    for (Row<DBC_FieldList> row : DBC_FieldList::GetAll())
        if (row->BuyPriceType == Ref_PriceType::DEFAULT) AddField(home, *row, starTree);
    return home;
}

// Uses the same preset row as MakeGameData. If that row or its character is missing, only the star
// tree is set, and the other looks keep their default values.
CreateUserReq MakeDefaultLooks() {
    CreateUserReq looks;
    looks.starTree = VtNetConstants::StarTree_Red;
    const Row<DBC_UserPreset> preset = DBC_UserPreset::GetData(1, false);
    const Row<DBC_CharData> body = preset ? DBC_CharData::GetData(preset->CharId, false) : nullptr;
    if (!body) return looks;
    looks.characterId = body->CharId;
    looks.gender = female;
    looks.eyeColorId = body->DefaultEyeColorPartId;
    looks.hairSkinId = body->DefaultHairSkinPartId;
    looks.hairColorId = body->DefaultHairColorPartId;
    looks.clothSkinId = body->DefaultClothSkinPartId;
    looks.bodyColorId = body->DefaultBodyColorPartId;
    looks.faceSkinId = body->DefaultFaceSkinPartId;
    return looks;
}

}  // namespace

AccountHolder HolderOf(Account account) {
    // The value of the account is the index, so the rows must stay in the order of the enum. A new
    // Account value needs a row at its position, or the lookup would read past the end.
    constexpr AccountHolder people[] = {{"", ""},
                                        {"1000002.standin", ""},
                                        {"1000004.standin", "Juno"},
                                        {"1000001.standin", "Mori"},
                                        {"1000003.standin", "Hana"},
                                        {"1000005.standin", "Nari"}};
    return people[int(account)];
}

// The names must match exactly. An unknown name gives no value at all, which the caller can tell
// apart from the valid answer Account::None.
std::optional<Account> ReadAccount(std::string_view name) {
    if (name == "none") return Account::None;
    if (name == "new") return Account::New;
    if (name == "settled") return Account::Settled;
    if (name == "known") return Account::Known;
    if (name == "rich") return Account::Rich;
    if (name == "member") return Account::Member;
    return std::nullopt;
}

StartsWith::StartsWith(Account account, void (*give)(RequestContext& context)) { Shares().emplace_back(account, give); }

void MakeNewPlayer(RequestContext& context, const CreateUserReq& looks) {
    PlayerState& player = context.player;
    UserInfo info;
    info.profile = MakeProfile(context, looks);
    info.gameData = MakeGameData(context);
    info.userAvatar = MakeAvatar(looks);
    GiveItems(info, looks.characterId);
    if (Row<DBC_InventoryExpandData> size = FirstSize<DBC_InventoryExpandData>()) {
        info.gameData->inventoryId = size->InvenId;
        info.currentSlotCountOfStackItemInventory = size->MaxCnt;
    }
    if (Row<DBC_DressroomExpandData> size = FirstSize<DBC_DressroomExpandData>()) {
        info.gameData->dressroomId = size->DressroomId;
        info.currentSlotCountOfDressroom = size->MaxCnt;
    }
    info.quests = Dict<int32_t, UserQuest>::Empty();
    UserOrrinIds& ids = info.userOrrinIds.Make();
    ids.playerId = player.playerId;
    ids.userId = looks.orrinUserId;
    ids.serviceUserId = looks.orrinServiceUserId;
    ids.uuid = looks.orrinUUID;
    ids.regTime = context.now.ToUnixMilliseconds();

    player.fields = MakeHome(context, looks.starTree);
    // This needs the home from the line above and must come before `info` is moved into the
    // player. If the home has no fields, mainFieldId keeps its default value.
    if (!player.fields->fields.empty()) info.gameData->mainFieldId = player.fields->fields.front().fieldSeq;
    player.info = std::move(info);
    player.achievements.Make();
    player.requests.Make();
    player.tutorials = List<UserTutorial>::Empty();
    player.sales = List<UserMarketSale>::Empty();
    player.mails = List<PzMessage>::Empty();
    // Comes last, so that the functions find the profile, home, quests and lists already in place.
    // MakeAccount also starts here, so every account gets these shares.
    GiveShares(context, Account::New);
}

void MakeAccount(RequestContext& context, Account account, const std::string& nickname) {
    CreateUserReq looks = MakeDefaultLooks();
    looks.nickname = nickname;
    MakeNewPlayer(context, looks);
    // Settled is a branch of its own: it gets the shares of New and Settled, but not those of
    // Known. Member, in contrast, gets those of New, Known, Rich and Member, in this order.
    if (account == Account::Settled) return GiveShares(context, Account::Settled);
    // Makes the account 30 days old, before the Known shares run, so that they see the earlier
    // time. The product is 2,592,000,000 ms, too large for a 32-bit integer, so the `ll` is
    // needed.
    context.player.info->userOrrinIds->regTime -= 30 * 86'400'000ll;
    GiveShares(context, Account::Known);
    // Relies on Rich and Member having higher values than Known. A new stage must be placed in the
    // enum with this in mind.
    if (account < Account::Rich) return;
    // Runs before the Rich shares, so they work on the record that MakeRich has already changed.
    MakeRich(context);
    GiveShares(context, Account::Rich);
    if (account == Account::Member) GiveShares(context, Account::Member);
}
