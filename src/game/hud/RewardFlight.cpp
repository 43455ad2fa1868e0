/*
 * Collects rewards, holds the matching HUD values while the rewards wait, and later hands each
 * reward to the icon manager. Each Hold that finds a value calls SettingBegin and records the
 * value in `held`, and LetGo calls SettingEnd once per record, so the calls stay paired even if a
 * type is added several times. Launch, the destructor and move assignment all end in LetGo, so a
 * hold doesn't outlive its flight. Moves swap the contents, which leaves each hold with one owner.
 */
#include "game/hud/RewardFlight.h"

#include "game/dress/CDChar.h"
#include "game/hud/CDHudDisplay.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/items/VtUtilItem.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "net/RewardColumns.h"

using enum Ref_RewardType;

// The amount depends on the type: 5 units of an ordinary item give 5, but a pet with the same
// count gives 1. For currencies and experience, a status value of 100 with a buffed value of 20
// gives 120, added in 64 bits.
RewardActionInfo ToFlight(const Reward& reward, Node* start) {
    const auto type = Ref_RewardType(reward.rewardType);
    const int32_t itemId = GetRewardItemId(reward, CDChar::IsGenderGirl());
    const bool isPet = type == ITEM && VtUtil::IsPetItem(DBC_ItemData::GetData(itemId, false));
    return {.rewardType = type,
            .itemid = itemId,
            .itemAmount = isPet                 ? 1  // a pet counts as one, whatever itemCnt says
                          : type == ITEM        ? reward.itemCnt
                          : type == GOODFEELING ? reward.gfValue
                                                : int64_t(reward.statusValue) + reward.buffedValue,
            .npcID = reward.gfNpcId,
            .Obj_position = start};
}

bool HasArrived(int32_t itemId, const ModifiedInfo<int32_t, UserStackItem>* bag,
                const ModifiedInfo<int64_t, UserDressroomItem>* clothes) {
    // The bag's entries are keyed by item ID, so they can be looked up directly. The wardrobe has
    // other keys, so its added entries are searched for the item. A null argument counts as
    // nothing received.
    return (bag && (bag->added.Find(itemId) || bag->updated.Find(itemId))) ||
           (clothes &&
            std::ranges::any_of(clothes->added, [&](const auto& entry) { return entry.second.itemId == itemId; }));
}

RewardFlight& RewardFlight::operator=(RewardFlight&& other) noexcept {
    RewardFlight before;  // its destructor lets go of the old rewards
    Swap(before);
    // This object is empty by now, so `other` ends up empty and has nothing to release later.
    Swap(other);
    return *this;
}

void RewardFlight::Swap(RewardFlight& other) {
    std::swap(rewards, other.rewards);
    std::swap(startsTogether, other.startsTogether);
    std::swap(held, other.held);
    std::swap(createIndex, other.createIndex);
}

void RewardFlight::Add(const RewardActionInfo& reward) {
    // Amounts below 1 leave before Hold, so they freeze nothing. The overload for UserMoney relies
    // on this for currencies that the player didn't gain.
    if (reward.itemAmount < 1) return;
    Hold(reward.rewardType);
    rewards.push_back(reward);
}

void RewardFlight::Add(const std::vector<RewardActionInfo>& more) {
    for (const RewardActionInfo& reward : more) Add(reward);
}

void RewardFlight::Add(const UserMoney& gained) {
    Add({.rewardType = GOLD, .itemAmount = gained.gold});
    Add({.rewardType = HEART, .itemAmount = gained.heart});
    // Free and paid cash fly as one amount: 30 free and 20 paid give 50.
    Add({.rewardType = CASH, .itemAmount = int64_t(gained.cashFree) + gained.cashPay});
    Add({.rewardType = STARJEWEL, .itemAmount = gained.starJewel});
}

void RewardFlight::Hold(Ref_RewardType type) {
    CDHudValue* value = CDHudDisplay::FindValue(type);
    // A type without a HUD value isn't held. Add still stores its reward, and Launch passes over
    // it.
    if (!value) return;
    held.emplace_back(value);
    value->SettingBegin();
}

void RewardFlight::HoldAll() {
    for (const Ref_RewardType type : {EXP, GOLD, CASH, HEART, STARJEWEL, ITEM}) Hold(type);
}

void RewardFlight::Launch(const glm::vec3& from, bool isFieldPosition) {
    VtUIPanelResultObjMgr* icons = VtUIPanelResultObjMgr::Get();
    for (const RewardActionInfo& reward : rewards) {
        const CDHudValue* value = CDHudDisplay::FindValue(reward.rewardType);
        if (!icons || !value) continue;
        const int64_t total = reward.total ? *reward.total : value->GetOriginalValue();
        const glm::vec3 start = reward.Obj_position ? reward.Obj_position->GetPosition() : from;
        // The calls below advance createIndex for each icon. Three rewards with one icon each get
        // 0, 1 and 2; with startsTogether, each gets 0.
        if (startsTogether) createIndex = 0;
        if (reward.rewardType == EXP)
            icons->AddExp(reward.itemAmount, total, createIndex, isFieldPosition, start);
        else if (reward.rewardType != ITEM)
            icons->AddPrice(VtUtil::GetPriceTypeByRewardType(reward.rewardType), reward.itemAmount, total, createIndex,
                            isFieldPosition, start);
        else if (DBC_ItemData::GetData(reward.itemid, false))
            icons->AddItem(reward.itemid, int32_t(reward.itemAmount), total, createIndex, isFieldPosition, start);
    }
    // This also runs if no icon could be launched, so the HUD doesn't stay frozen. It comes after
    // the loop because spawning an icon sets a status on its HUD value, which should happen while
    // the value is still held.
    LetGo();
}

void RewardFlight::LetGo() {
    rewards.clear();
    // The exchange empties `held` first, so calling LetGo again, as RewardWindow does after Fly,
    // doesn't end a hold twice.
    for (const Ref<CDHudValue>& value : std::exchange(held, {}))
        if (value) value->SettingEnd();
}
