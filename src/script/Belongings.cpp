/*
 * Turns the client's state into sets of short texts and finds the differences between two such
 * readings. Read calls a helper for each part of the state and adds two times. A changed value
 * makes a different text, so Compare needs no knowledge of the parts: it looks for texts that only
 * one of the readings has. This works as long as an unchanged state gives the same texts again.
 * Because the texts are in sets, the order of the client's lists doesn't matter, and equal texts
 * merge into one.
 */
#include "script/Belongings.h"

#include "core/state/VtNetworkState.h"
#include "engine/base/Format.h"
#include "game/dress/CDAvatar.h"
#include "game/dress/CDChar.h"
#include "game/dress/CDEquipItem.h"
#include "game/edit/CDRoomInfo.h"
#include "game/edit/CDSkinItem.h"
#include "game/farm/CDFarm.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/hud/CDHudDisplay.h"
#include "game/hud/CDLevelInfo.h"
#include "game/items/CDInventory.h"
#include "game/pet/expedition/CDExpedition.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDGFInfo.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/achievements/CDAchievement.h"
#include "game/quest/book/CDQuest.h"
#include "game/quest/book/CDQuestInfo.h"
#include "game/quest/book/CDQuestStepInfo.h"
#include "game/quest/missions/CDDailyMissionMain.h"
#include "game/shop/market/CDMarket.h"
#include "generated/net/farming.h"

namespace {

using Entries = std::set<std::string>;

// Free and paid cash are printed apart, so a change from 100+50 to 50+100 is a difference although
// the sum stays 150.
std::string ReadWallet(const CDProfile& profile) {
    return Format("gold {0}, hearts {1}, cash {2}+{3}, star jewels {4}, mileage {5}, badges {6}", profile.Gold(),
                  profile.Heart(), profile.Cash_Free(), profile.Cash_Pay(), profile.StarJewel(), profile.MPoint(),
                  profile.BadgePoint());
}

Entries ReadPlayer(const CDUser& me) {
    const CDChar& look = *me.Char;
    const CDInventory& bag = *me.Inventory;
    // Separate facts are separate entries, so that Compare shows little besides what changed.
    // Level and experience share an entry, so a gain of experience replaces both.
    Entries entries{
        Format("name {0}", me.Profile->NickName()),
        Format("level {0}, exp {1}", me.LevelInfo->UserLevel(), me.LevelInfo->UserExp()),
        Format("avatar {0}: body {1} in {2}, hair {3} in {4}, face {5}, eyes {6}, underwear {7}", me.Avatar->AvatarId,
               look.Char_ID(), look.BodyColorDataID(), look.HairSkinDataID(), look.HairColorDataID(),
               look.FaceSkinDataID(), look.EyeColorDataID(), look.ClothSkinDataID()),
        Format("{0} slots in the bag, {1} in the dress room", bag.InventorySlotCount(), bag.MaxUniqueSlotCount())};
    for (const auto& [slot, worn] : look.EquipItems())
        entries.insert(Format("wears clothes {0} in slot {1}, colours {2} and {3}", worn->Item_UniqueKey, int(slot),
                              worn->SkinColorIdA(), worn->SkinColorIdB()));
    for (const ExpeditionKind kind : {ExpeditionKind::Voyage, ExpeditionKind::Balloon}) {
        const CDExpedition& expedition = CDExpedition::Of(kind);
        entries.insert(Format("expedition {0}: worth {1}, brings {2} of item {3}", int(kind), expedition.expectPoint(),
                              expedition.rewardItemCount(), expedition.rewardItemId()));
        // The number after "season" is the expedition's kind, as in the entry above, and not the
        // number of a season.
        entries.insert(Format("season {0}: {1} trips, {2} points, {3} rewarded", int(kind),
                              expedition.seasonExploreCount(), expedition.seasonExplorePoint(),
                              expedition.countRewardPoint()));
    }
    return entries;
}

// Adds up the stacks of each item, because the server doesn't know how the client splits them.
Entries ReadBag(const CDInventory& inventory) {
    Entries bag;
    // The loop visits stacks, but the text has the item's total. Stacks of 99 and 21 of item 7009
    // both give "120 of item 7009", and the set keeps one of them. Printing a stack's own count
    // here would report a difference whenever stacks are split in another way.
    for (const auto& stack : inventory.StackItemList)
        bag.insert(Format("{0} of item {1}", inventory.StackItemList.CountOf(stack->Item_ID), stack->Item_ID));
    // The unique key keeps two pieces with the same item and colours apart. Without it, they would
    // merge into one entry, and the loss of one of them would go unnoticed.
    for (const auto& clothes : inventory.UniqueItemList)
        bag.insert(Format("clothes {0}: item {1}, colours {2} and {3}, avatar {4}", clothes->Item_UniqueKey,
                          clothes->Item_ID, clothes->SkinColorIdA(), clothes->SkinColorIdB(), clothes->AvatarId));
    return bag;
}

// Optional parts are added only if they apply, so a parent key or remaining count of 0 leaves no
// words. A result can be "object 12: item 7009 at 3,4 flipped in field 1, on object 5".
std::string Describe(const CDFieldObject& object, const CDField& field) {
    std::string text =
        Format("object {0}: item {1} at {2},{3}{4} in field {5}", object.FieldObject_UniqueKey(), object.Item_ID(),
               object.baseTileCoord_X, object.baseTileCoord_Y, object.isFlip ? " flipped" : "", field.Field_ID);
    if (object.Parent_UniqueKey) text += Format(", on object {0}", object.Parent_UniqueKey);
    if (object.RemainCount) text += Format(", {0} left", object.RemainCount);
    // Both states give the same words, so an upgrade that finishes between two readings isn't
    // reported as a difference.
    const eFieldObjectState upgrade = object.UpgradeState();
    if (upgrade == eFieldObjectState::UpgradeProgress || upgrade == eFieldObjectState::UpgradeFinish)
        text += ", being upgraded";
    // Prints the time of the harvest instead of the time left, which would differ from one reading
    // to the next while the crop grows.
    for (const auto& farm : object.GetAllFarmingData()) {
        const UserFarmData& crop = *farm->ServerRecord();
        text +=
            Format(", crop {0} until {1} with potion {2}", crop.farmingDataId, crop.harvestTime, crop.ampouleItemId);
    }
    return text;
}

// Lists what the home contains. Leaves out gathering spots and wild pets, because the client moves them by itself.
Entries ReadHome(const CDHome& home) {
    using enum CDFieldObject::eFarmingKind;
    Entries entries;
    for (const auto& [key, room] : home.RoomDic)
        if (room->FieldType() == Type_FieldType::Room)
            entries.insert(Format("room {0}: field {1}, level {2}, called {3}", key, room->Field_ID, room->m_Level,
                                  room->RoomName()));
    // Zones and objects come only from fields of the type Field. A room is described by its one
    // entry from the loop above.
    for (const auto& [key, field] : home.FieldDic()) {
        if (field->FieldType() != Type_FieldType::Field) continue;
        // A zone whose unique key is 0 is skipped before its skins are read.
        for (const auto& [id, zone] : field->ZoneDic)
            if (zone->Zone_UniqueKey != 0)
                entries.insert(
                    Format("zone {0}: wall {1}, floor {2}", id, zone->Skin_Wall->Item_ID, zone->Skin_Floor->Item_ID));
        // Objects that belong to a locked zone are skipped too. The map's key isn't printed, since
        // Describe names an object by its own unique key.
        for (const auto& [clientKey, object] : field->FieldObjectDic())
            if (object->LockedZone_ID == 0 && object->FarmingKind() != CollectFarming &&
                object->FarmingKind() != TamingFarming)
                entries.insert(Describe(*object, *field));
    }
    return entries;
}

Entries ReadStall(const CDMarket& market) {
    // The number of slots is an entry even if nothing is on sale, so a change of it is noticed
    // with an empty stall as well.
    Entries entries{Format("{0} slots", market.SignUpMaxSlotCount)};
    for (const UserMarketSale& sale : market.GetNimboMySales())
        entries.insert(
            Format("sale {0}: {1} of item {2} at {3}", sale.saleId, sale.itemCount, sale.itemId, sale.itemPrice));
    return entries;
}

Entries ReadPets(const CDPetHouse& house) {
    Entries entries{Format("house {0}", house.mPetHouseId())};
    // Used for the pets in the list and for the temporary one, so both are described in the same
    // form. A pet found in both places would give the same text twice and be listed once.
    const auto add = [&entries](const CDPet& pet) {
        entries.insert(Format("pet {0}: kind {1}, called {2}, step {3}, exp {4}, buff {5}{6}{7}{8}{9}", pet.PetUid,
                              pet.PetId, pet.PetName(), pet.PetEvolutionStep(), pet.PetExp(), pet.PetBuffId,
                              pet.IsEquip() ? ", walks along" : "", pet.IsLocked() ? ", locked" : "",
                              pet.IsTemp ? ", waits to be kept" : "", pet.IsTakePareHE ? ", away" : ""));
    };
    for (const auto& pet : house.PetList) add(*pet);
    // There may be no temporary pet.
    if (house.TempPet()) add(*house.TempPet());
    return entries;
}

// What the player is asked to do. Steps that ask for items are left out, since ReadBag lists the items.
Entries ReadGoals(const CDUser& me) {
    Entries goals;
    for (const auto& [id, quest] : me.Quest->QuestInfoDict()) {
        // The steps are added to the quest's own text. Progress from 4 to 5 in one step therefore
        // shows the whole quest twice, once before and once after.
        std::string text = Format("quest {0}: state {1}", id, quest->m_State);
        for (const auto& step : quest->QuestStepInfoList)
            if (!step->IsGiveItemStep()) text += Format(", step {0} at {1}", step->StepId, step->ProgressValue);
        goals.insert(text);
    }
    for (const auto& [id, achievement] : me.Achievement->AchievementInfoDict())
        goals.insert(Format("achievement {0}: {1} of {2}{3}{4}", id, achievement->ProgressValue,
                            achievement->CompleteValue, achievement->IsEnableComplete ? ", reached" : "",
                            achievement->RewardComplete ? ", rewarded" : ""));
    // A villager with 1 point or less is treated like one without an entry. A rise from 1 to 2
    // thus gives only an "after" line, and a new entry with 1 point gives none.
    for (const auto& [npcId, points] : me.GFInfo->GF_Dic)
        if (points > 1) goals.insert(Format("liked by {0}: {1}", npcId, points));
    return goals;
}

Entries ReadTasks(const CDDailyMissionMain& today) {
    Entries tasks;
    for (const auto& [id, mission] : today.Missions())
        tasks.insert(
            Format("mission {0} on place {1}: state {2}, {3} done", id, mission.boardId, mission.state, mission.val));
    return tasks;
}

}  // namespace

Belongings Belongings::Read() {
    const CDUser* me = CDUser::Mine();
    // Without a user, the sets are empty and both times are 0.
    if (!me) return {};
    const CDDailyMissionMain& today = *CDDailyMissionMain::Get();
    // The values fill the members in the order of their declaration in the header. Seven of them
    // have the same type, so the compiler wouldn't notice if two were swapped, and Compare would
    // print them under the wrong titles.
    return {ReadWallet(*me->Profile),
            ReadPlayer(*me),
            ReadBag(*me->Inventory),
            ReadHome(*me->Home),
            ReadStall(*CDMarket::Get()),
            ReadPets(*me->PetHouse),
            ReadGoals(*me),
            ReadTasks(today),
            VtNetworkState::CalculateServerUtcNow().ToUnixMilliseconds(),
            today.mainMissionTime()};
}

bool Belongings::IsHudUpToDate() {
    const CDHudDisplay* hud = CDHudDisplay::Get();
    const CDUser* me = CDUser::Mine();
    // Without a HUD or a user, there is no copy that could be out of date.
    if (!hud || !me) return true;
    const CDProfile& profile = *me->Profile;
    // Compares the numbers that the HUD displays with the current ones. The level display is
    // compared by experience, not by level.
    return hud->Gold->DisplayValue() == profile.Gold() && hud->Cash->DisplayValue() == profile.Cash() &&
           hud->Heart->DisplayValue() == profile.Heart() && hud->StarJewel->DisplayValue() == profile.StarJewel() &&
           hud->LevelInfo->DisplayValue() == me->LevelInfo->UserExp();
}

std::string Belongings::Compare(const Belongings& later) const {
    std::string lines;
    // Looks for missing entries in both directions. If the bag goes from 3 to 5 of item 7, the
    // lines are "bag before: 3 of item 7" and "bag after:  5 of item 7". Something gained or lost
    // gives a single line. Each line starts with a line break, so the result can follow a heading
    // directly.
    const auto compare = [&lines](const char* title, const Entries& before, const Entries& after) {
        for (const std::string& entry : before)
            if (!after.contains(entry)) lines += Format("\n  {0} before: {1}", title, entry);
        for (const std::string& entry : after)
            if (!before.contains(entry)) lines += Format("\n  {0} after:  {1}", title, entry);
    };
    // The wallet is a single text, so it is wrapped in a set with one entry.
    compare("wallet", {wallet}, {later.wallet});
    compare("player", player, later.player);
    compare("bag", bag, later.bag);
    compare("home", home, later.home);
    compare("stall", stall, later.stall);
    compare("pets", pets, later.pets);
    compare("goals", goals, later.goals);
    // A different dayEnd means that the missions were replaced, unless the first reading's dayEnd
    // had already passed when it was read. With dayEnd 2000 and later.dayEnd 3000, a reading at
    // 1500 skips the tasks, but one at 2500 compares them.
    if (dayEnd == later.dayEnd || dayEnd < readAt) compare("tasks", tasks, later.tasks);
    return lines;
}
