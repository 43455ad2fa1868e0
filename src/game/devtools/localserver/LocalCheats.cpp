/*
 * Runs text commands that change a player's items, money, level, zones and quests. The handler
 * CheatCommand loads the record, and the VtNetFunction function of the same name splits the text
 * at its dots and hands the words to Run. Run chooses by their number: one word goes to RunPlain,
 * two go to RunWithText and then RunWithNumber, three to SetLevel or ChangeItems. They share a
 * Cheat, through which they reach the record and the reply, and return Command::None for a command
 * they don't know. The handler then finishes and saves the record, and sends it back whole.
 */
#include "game/devtools/localserver/LocalCheats.h"

#include "core/text/ReadNumber.h"
#include "core/text/VtUtilText.h"
#include "data/indexes/VtNetGameData.h"
#include "game/devtools/localdb/LocalHome.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalPlayer.h"
#include "game/devtools/localdb/LocalQuests.h"
#include "game/devtools/localdb/LocalWallet.h"
#include "game/devtools/localserver/LocalAnswer.h"
#include "game/devtools/localserver/LocalRules.h"
#include "game/devtools/localserver/LocalUsers.h"
#include "game/items/VtUtilItem.h"
#include "game/player/Saturate.h"
#include "generated/data/DBC_DressroomExpandData.h"
#include "generated/data/DBC_InventoryExpandData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LevelTable.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "generated/net/dbhome.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "generated/net/localaccount.h"

using namespace LocalDB;

namespace {

using Command = RES_CHEAT_COMMAND::Command;
using Words = std::vector<std::string_view>;

// What one command works on. It holds references, so it must not outlive the record and the reply.
struct Cheat {
    VtDBUser& user;
    RES_CHEAT_COMMAND& response;
    // Comes from the request's IgnoreInventoryMaxCheck, and is handed on with each item that Add
    // puts into the bag.
    bool ignoreMaxCheck;

    void Add(int32_t itemId, int32_t count) { AddItemToInventory(user, itemId, count, ignoreMaxCheck); }
    // Rechecks quest steps of one kind, and reports changed quests in the reply.
    void Check(Ref_StepType kind) { CheckQuest(user, response.ChangeQuestDict, {{kind}}); }
};

// Splits a text, and leaves out empty words.
Words Split(std::string_view text, char separator) {
    // The words are views into the text, so they are valid only as long as the text is.
    Words words;
    while (!text.empty()) {
        // Without another separator, find returns npos, which min turns into the length of the
        // text: the rest is the last word.
        const size_t end = std::min(text.find(separator), text.size());
        if (end > 0) words.push_back(text.substr(0, end));
        // Skips the word and its separator. After the last word there is no separator, so min
        // keeps the step within the text. In "a..b", the second round finds end at 0, adds no word
        // and drops one dot.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return words;
}

// Adds `count` of each item whose row fits. The quests are checked once at the end, not after each
// item.
template <class Table, class Fits>
void AddAll(Cheat& cheat, int32_t count, const Fits& fits) {
    for (const Row<Table> row : Table::GetAll())
        if (fits(*row)) cheat.Add(row->ItemId, count);
    cheat.Check(Ref_StepType::HAVE_ITEM);
}

// Removes all matching items, except clothes that a saved avatar wears.
template <class Fits>
void RemoveAll(Cheat& cheat, const Fits& fits) {
    VtDBInventory& inventory = *cheat.user.Inventory;
    // The matches are collected first and removed afterwards, because removing them inside the
    // loops would change the dictionaries being walked.
    std::vector<std::pair<int32_t, int32_t>> stacks;
    std::vector<int64_t> clothes;
    for (const auto& [itemId, stack] : inventory.m_InventoryItemDict)
        if (fits(itemId)) stacks.emplace_back(itemId, stack.ItemStackCount);
    // A piece counts as worn only if its AvatarId belongs to a saved avatar. Clothes with any
    // other AvatarId are removed.
    for (const auto& [key, item] : inventory.m_InventoryBuffItemDict)
        if (fits(item.Item_ID) && !cheat.user.AvatarStorage->AvatarDic.Contains(item.AvatarId)) clothes.push_back(key);
    for (const auto& [itemId, count] : stacks) SubtractItem(inventory, itemId, count);
    for (const int64_t key : clothes) RemoveUniqItem(inventory, key);
    cheat.Check(Ref_StepType::HAVE_ITEM);
}

Command OpenAllZones(Cheat& cheat) {
    // Starts with an empty dictionary, so the reply doesn't depend on any zone being opened.
    cheat.response.zoneOpenDic = decltype(cheat.response.zoneOpenDic)::Empty();
    for (auto& [fieldKey, field] : cheat.user.Home->FieldDic) {
        const auto zones = VtNetGameData::Get().GetZoneList(field.Field_ID);
        if (!zones) continue;
        for (const auto& entry : *zones) {
            const DBC_ZoneList& row = *entry.second;
            // Leaves alone a zone group that the field already has.
            if (GetZoneByGroupID(field, row.ZoneGroupId)) continue;
            // CreateZone only tells whether it worked, so the objects it has placed are found by
            // comparing keys: 1 and 2 before, and 1, 2 and 3 after, mean that 3 is new.
            const auto before = field.FieldObjectDic;
            if (!CreateZone(cheat.user, field, row.ZoneId)) continue;
            List<VtDBFieldObject>& placed = cheat.response.zoneOpenDic[row.ZoneId];
            // A new zone gets its entry even if no objects came with it, so the client still
            // learns that it is open.
            placed = List<VtDBFieldObject>::Empty();
            for (const auto& [key, object] : field.FieldObjectDic)
                if (!before.Contains(key)) placed.push_back(object);
        }
    }
    return Command::ZoneOpen;
}

// Returns the row with the highest MaxCnt, the first one if several are equal, and null if the
// table is empty.
template <class Expansion>
Row<Expansion> FindLargest() {
    Row<Expansion> largest = nullptr;
    for (const Row<Expansion> row : Expansion::GetAll())
        if (!largest || row->MaxCnt > largest->MaxCnt) largest = row;
    return largest;
}

Command RunPlain(Cheat& cheat, std::string_view word) {
    VtDBInventory& inventory = *cheat.user.Inventory;
    if (word == "zoneopenall") return OpenAllZones(cheat);
    if (word == "invenslot") {
        // Goes straight to the largest size, without the payment and the step-by-step order that
        // ExpandBag insists on.
        if (const auto bag = FindLargest<DBC_InventoryExpandData>()) SetInventoryExpandId(inventory, bag->InvenId);
        if (const auto room = FindLargest<DBC_DressroomExpandData>())
            SetDressRoomExpandId(inventory, room->DressroomId);
        return Command::AddInventorySlotCount;
    }
    if (word == "questclear") {
        QuestRemoveAll(*cheat.user.Quest);
        return Command::QuestAdd;
    }
    if (word != "rmitemall") return Command::None;
    // Everything matches, but RemoveAll still spares the clothes of saved avatars.
    RemoveAll(cheat, [](int32_t) { return true; });
    return Command::RemoveItem;
}

Command RunWithText(Cheat& cheat, std::string_view word, std::string_view text) {
    // Only the second word may be in any case: "item.DYE" works, "ITEM.dye" doesn't.
    if (word == "item" && (VtUtil::ToLower(text) == "dye")) {
        AddAll<DBC_ItemData>(cheat, 1, [](const DBC_ItemData& item) { return VtUtil::IsColorPotionItem(item.ItemId); });
        return Command::GetItem;
    }
    if (word == "itemver") {
        AddAll<DBC_ItemData>(cheat, 1, [text](const DBC_ItemData& item) { return item.UpdateVersion == text; });
        return Command::GetItem;
    }
    if (word != "rmitemver") return Command::None;
    // An item without a row in the table has no version to compare, so it stays in the bag.
    RemoveAll(cheat, [text](int32_t itemId) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
        return item && item->UpdateVersion == text;
    });
    return Command::RemoveItem;
}

// A cheat that adds all items of one kind.
struct ItemKind {
    // The command's first word. RunWithNumber looks it up here before it tries its own commands.
    std::string_view word;
    Command result;  // becomes the reply's cheatCommand
    // A plain function pointer is enough, since the lambdas in the table capture nothing.
    bool (*fits)(const DBC_ItemData& item);
};
// Of the items that can be placed, only furniture and skins count. Those of PRODUCETYPE have their
// own command, "pitem".
bool IsFurniture(const DBC_ItemData& item) {
    return item.ItemType == Ref_ItemType::PLACEITEM &&
           (item.PlaceType == Type_ItemPlaceType::FUNITURETYPE || item.PlaceType == Type_ItemPlaceType::SKINTYPE);
}
// The kinds may overlap: "eitem" adds the eatable part of what "fitem" adds. Different words may
// also give the same result, as the first three do.
constexpr ItemKind ItemKinds[] = {
    {"mitem", Command::GetAllMaterialItems,
     [](const DBC_ItemData& item) { return item.ItemType == Ref_ItemType::MATERIALITEM; }},
    {"uitem", Command::GetAllMaterialItems,
     [](const DBC_ItemData& item) { return item.ItemType == Ref_ItemType::USEITEM; }},
    {"pitem", Command::GetAllMaterialItems,
     [](const DBC_ItemData& item) {
         return item.ItemType == Ref_ItemType::PLACEITEM && item.PlaceType == Type_ItemPlaceType::PRODUCETYPE;
     }},
    {"fitem", Command::GetAllFurnitureItems, IsFurniture},
    {"citem", Command::GetAllClothItems,
     [](const DBC_ItemData& item) { return item.ItemType == Ref_ItemType::CLOTHITEM; }},
    {"eitem", Command::GetAllEatableItems, [](const DBC_ItemData& item) { return IsFurniture(item) && item.Eatable; }},
};

Command RunWithNumber(Cheat& cheat, std::string_view word, int32_t number) {
    VtDBUser& user = cheat.user;
    // For these commands, the number is the count for each item: "mitem.50" adds 50 of every
    // material item.
    if (const auto kind = std::ranges::find(ItemKinds, word, &ItemKind::word); kind != std::end(ItemKinds)) {
        AddAll<DBC_ItemData>(cheat, number, kind->fits);
        return kind->result;
    }
    // The comma runs the call first and then returns the command. The next two lines work the same
    // way.
    if (word == "gold") return AddGold(*user.Profile, number), Command::GetGold;
    if (word == "cash_f") return AddCashfree(*user.Profile, number), Command::GetCash_free;
    if (word == "heart") return AddHeart(*user.Profile, number), Command::GetHeart;
    if (word == "ulv") {
        SetUserLevelWithExp(user, number);
        // Comes after the level is set, because it looks for quests that the player can now start.
        FindEnableQuest(user, &cheat.response.ChangeQuestDict);
        cheat.Check(Ref_StepType::LEVELUP);
        return Command::SetUserLevel;
    }
    if (word == "uexp") {
        // Make creates the reply's LevelUpInfo, so that AddUserExp has something to fill.
        AddUserExp(user, number, &cheat.response.LevelUpInfo.Make());
        cheat.Check(Ref_StepType::LEVELUP);
        return Command::AddUserExp;
    }
    if (word == "dayofweek") {
        user.ShopNpc->CheatDayofWeek = number;
        return Command::SetShopNpcDayofWeek;
    }
    if (word == "quest") {
        QuestAdd(user, number);
        QuestRewardExtraAdd(user, number);
        return Command::QuestAdd;
    }
    if (word != "rmitem") return Command::None;
    // Here the number is an item id, and the whole amount the player has is taken. The form with
    // three words takes a given count instead.
    SubtractItem(*user.Inventory, number, GetItemCount(user, number));
    cheat.Check(Ref_StepType::HAVE_ITEM);
    return Command::RemoveItem;
}

// Sets the level. `remainWord` is the experience that is missing for the next level, at least 1.
Command SetLevel(Cheat& cheat, std::string_view levelWord, std::string_view remainWord) {
    const std::optional<int32_t> level = ReadNumber<int32_t>(levelWord), remain = ReadNumber<int32_t>(remainWord);
    // Both words are read before anything changes, so a bad number leaves the level as it was.
    if (!level || !remain) return Command::None;
    SetUserLevelWithExp(cheat.user, *level);
    VtDBLevelInfo& info = *cheat.user.LevelInfo;
    // Uses the level now in the record, not the one asked for, in case SetUserLevelWithExp has
    // settled on another. At the last level there is no next row, and the experience stays as set.
    const Row<DBC_LevelTable> next = DBC_LevelTable::GetData(info.UserLevel + 1, false);
    // Say the level starts at 1000 and the next one at 1500. A remainder of 200 gives 1300, 0
    // gives 1499, and 900 gives 1000, so the player never leaves the level. Each level must need
    // more experience than the one before, because std::clamp requires ordered bounds.
    if (next) info.UserExp = std::clamp<int64_t>(next->UserExp - *remain, info.UserExp, next->UserExp - 1);
    return Command::SetUserLevel;
}

// Adds or takes items. An item without a count is added or taken once. Stops at an id that can't be read.
Command ChangeItems(Cheat& cheat, bool isAdding, std::string_view idWords, std::string_view countWords) {
    // The lists are matched by position: "item.101,102.5" adds 5 of item 101 and 1 of item 102.
    // Split drops empty words, so a count can't be skipped by leaving it blank.
    const Words ids = Split(idWords, ','), counts = Split(countWords, ',');
    for (size_t i = 0; i < ids.size(); ++i) {
        const std::optional<int32_t> itemId = ReadNumber<int32_t>(ids[i]);
        // Changes made for earlier ids remain, since the handler saves the record whatever the
        // command returns.
        if (!itemId) return Command::None;
        // A missing count means 1, but one that can't be read means 0.
        const int32_t count = i < counts.size() ? ReadNumber<int32_t>(counts[i]).value_or(0) : 1;
        if (isAdding)
            cheat.Add(*itemId, count);
        else
            SubtractItem(*cheat.user.Inventory, *itemId, count);
    }
    cheat.Check(Ref_StepType::HAVE_ITEM);
    return Command::GetItem;
}

Command Run(Cheat& cheat, const Words& words) {
    if (words.size() == 1) return RunPlain(cheat, words[0]);
    if (words.size() == 2) {
        // Text commands come first, so "itemver.12" compares versions even though 12 is a number.
        // Only a word unknown there, followed by a readable number, goes on to RunWithNumber.
        const Command result = RunWithText(cheat, words[0], words[1]);
        const std::optional<int32_t> number = ReadNumber<int32_t>(words[1]);
        return result != Command::None || !number ? result : RunWithNumber(cheat, words[0], *number);
    }
    if (words.size() != 3) return Command::None;
    // With three words, "ulv" also sets the missing experience. With two, RunWithNumber handles
    // it.
    if (words[0] == "ulv") return SetLevel(cheat, words[1], words[2]);
    const bool isAdding = words[0] == "item";
    return isAdding || words[0] == "rmitem" ? ChangeItems(cheat, isAdding, words[1], words[2]) : Command::None;
}

VtCmdResult CheatCommand(const REQ_CHEAT_COMMAND& req) {
    std::optional<VtDBUser> user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return VtCmdResult(Ref_CmdResult::DB_USER_FIND_FAILED);
    RES_CHEAT_COMMAND res;
    // Taken before the command runs, so that FinishAnswer can notice a level gained through it.
    const int32_t levelBefore = user->LevelInfo->UserLevel;
    VtNetFunction::CheatCommand(*user, req.cheatMessage, req.IgnoreInventoryMaxCheck, res);
    FinishAnswer(*user, res, levelBefore);
    VtNetFunction::SaveUserInfo(*user, true);
    // Has to stay last, as the record is moved into the reply and can't be used or saved
    // afterwards.
    res.dbUser = std::move(*user);
    return VtCmdResult(std::move(res));
}

const LocalRules rules{CheatCommand};

}  // namespace

// Works on a record that the caller has loaded, and leaves finishing and saving it to the caller.
void VtNetFunction::CheatCommand(VtDBUser& user, std::string_view command, bool ignoreMaxCheck,
                                 RES_CHEAT_COMMAND& response) {
    Cheat cheat{user, response, ignoreMaxCheck};
    response.cheatCommand = Run(cheat, Split(command, '.'));
}
