// Objects such as the mine, which take several production orders and carry them out one at a time. The first order is
// stored in the object itself, the others in the home's list of reservations.
#include "data/rules/FarmMath.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_FarmSlotData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Conditions.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/homes/Crops.h"
#include "standin/game/player/Bag.h"
#include "standin/game/player/Levels.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/Rules.h"

namespace {

// A copy of a mine's production orders. Commit writes it back after the request has been checked.
struct Mine {
    // Puts the object's own order first and the reserved ones behind it in their stored order.
    // Commit relies on this sequence, because the front order goes back into the object.
    Mine(RequestContext& context, int64_t objectId)
        : object(RequireFarmObject(context, objectId)),
          item(*DBC_ItemData::GetData(object.itemId, false)),
          home(*context.player.fields),
          now(context.now.ToUnixMilliseconds()) {
        if (!HasFarmSlots(item.FarmType)) throw Refusal{Ref_CmdResult::INVALID_FIELD_OBJECT};
        // An object without a regTime gets one now. This goes straight into the object rather than
        // the copy, so it doesn't depend on Commit. The value later serves as the key of the front
        // order.
        if (object.regTime == 0) object.regTime = now;
        // A farmingDataId of 0 means that the object holds no order. Otherwise only its
        // UserFarmData part is copied.
        if (object.farmingDataId != 0) orders.push_back(object);
        if (const auto* waiting = home.reservedFarmDataList.Find(objectId))
            for (const UserFarmData& order : *waiting) orders.push_back(order);
    }

    // The table row for the number of slots that the object has.
    const DBC_FarmSlotData& Step() const {
        // Several rows share a FarmSlotId, one for each size. Before the first purchase the row
        // with SortIndex 1 applies; afterwards it is the row whose index was stored by BuySlot.
        const UserFarmSlotData* bought = home.userFarmSlotDataMap.Find(object.id);
        for (const Row<DBC_FarmSlotData> step : DBC_FarmSlotData::GetAll())
            if (step->FarmSlotId == item.FarmSlotId &&
                (bought ? step->FarmSlotIndex == bought->farmSlotIndex : step->SortIndex == 1))
                return *step;
        throw Refusal{Ref_CmdResult::INVALID_FARM_SLOT};
    }

    // Orders are identified by regTime within one mine. The result is an iterator into the orders,
    // so adding or erasing orders can invalidate it.
    auto Find(int64_t regTime) {
        const auto order = std::ranges::find(orders, regTime, &UserFarmData::regTime);
        if (order == orders.end()) throw Refusal{Ref_CmdResult::UNKNOWN_RESERVED_FARM_DATA};
        return order;
    }

    // Lets each waiting order begin when the previous order ends. Then stores all orders in the player's home.
    const List<UserFarmData>& Commit() {
        // The time at which the mine can begin its next order. It starts at now, so finished
        // orders don't let a waiting order begin in the past.
        int64_t free = now;
        for (UserFarmData& order : orders) {
            // A start time after now marks a waiting order. Start and end move by the same amount,
            // which keeps the duration. For example, with now 100 and a running order that ends at
            // 150, a waiting order from 101 to 131 becomes 150 to 180, and the next one begins at
            // 180.
            if (order.seedTime > now) order.harvestTime += free - std::exchange(order.seedTime, free);
            free = std::max(free, order.harvestTime);
        }
        // With no orders left, the default value clears the production data in the object, and the
        // constructor then finds no order there.
        UserFarmData first = orders.empty() ? UserFarmData() : orders.front();
        // The object keeps its own regTime whichever order moves into it. After the front order is
        // harvested, the next one is therefore found under the object's regTime.
        first.regTime = object.regTime;
        static_cast<UserFarmData&>(object) = first;
        // The reservations are rebuilt from scratch. Without this removal the old entries would
        // remain and the orders would be doubled. With one order or none, no list is stored at
        // all.
        home.reservedFarmDataList.Remove(object.id);
        for (size_t i = 1; i < orders.size(); ++i) {
            UserReservedFarmingData& reserved = home.reservedFarmDataList[object.id].emplace_back();
            static_cast<UserFarmData&>(reserved) = orders[i];
            reserved.userFieldObjectId = object.id;
        }
        return orders;
    }

    // Members are initialized in the order of their declaration, and item is looked up through
    // object, so object must stay first.
    UserFieldObject& object;
    const DBC_ItemData& item;
    UserFieldData& home;
    const int64_t now;
    List<UserFarmData> orders;
};

SelectFarmObjectWithReservationRes Order(RequestContext& context, const SelectFarmObjectWithReservationReq& req) {
    Mine mine(context, req.userFieldObjectId);
    Require(!req.reservedFarmIds.empty());
    // Running, finished and waiting orders all occupy a slot until they are harvested. With 4
    // slots and 3 orders, a request for one more passes and a request for two is refused.
    if (int64_t(mine.orders.size() + req.reservedFarmIds.size()) > mine.Step().FarmSlotCnt)
        throw Refusal{Ref_CmdResult::INVALID_FARM_SLOT};
    UserInfo& info = *context.player.info;
    // Seeds are paid from this copy, and it is written back only after all orders have been
    // accepted. A refusal halfway through the list leaves the player's money as it was.
    UserGameData wallet = *info.gameData;
    Bag bag(info);
    for (const int32_t farmId : req.reservedFarmIds) {
        UserFarmData order;
        // Each new regTime is greater than the one before, so Find can tell apart orders from the
        // same request. If an empty mine has regTime 1000 and now is 1000, three orders get 1000,
        // 1001 and 1002.
        order.regTime = mine.orders.empty() ? mine.object.regTime : std::max(mine.now, mine.orders.back().regTime + 1);
        // Any start time in the future will do, because Commit sets the real start time.
        Sow(context, order, PayForSeed(context, mine.object.itemId, farmId, wallet, bag), mine.now + 1);
        mine.orders.push_back(order);
    }
    SelectFarmObjectWithReservationRes res;
    res.userFieldObjectId = req.userFieldObjectId;
    res.modifiedStackItems = bag.Commit();
    res.reservedFarmData = mine.Commit();
    res.money = GetMoney(*info.gameData = wallet);
    for (const int32_t farmId : req.reservedFarmIds) NoteSown(context, farmId);
    return res;
}

// Pours one potion for each listed regTime, on the copied orders. An unknown regTime refuses the
// whole request before the orders are stored. Commit then works out the start times again, so
// waiting orders move up if an order before them now ends sooner.
UseAmpouleFarmObjectWithReservationRes UsePotions(RequestContext& context,
                                                  const UseAmpouleFarmObjectWithReservationReq& req) {
    Mine mine(context, req.userFieldObjectId);
    Require(!req.targetFarmDataRegTimes.empty());
    Bag bag(*context.player.info);
    for (const int64_t regTime : req.targetFarmDataRegTimes)
        PourPotion(*mine.Find(regTime), req.usedAmpouleItemId, mine.now, bag);
    UseAmpouleFarmObjectWithReservationRes res;
    res.userFieldObjectId = req.userFieldObjectId;
    res.stackItemInfo = bag.Commit();
    res.reservedFarmData = mine.Commit();
    Note(context, Ref_StepType::USE_ITEM, req.usedAmpouleItemId, std::ssize(req.targetFarmDataRegTimes));
    return res;
}

CompleteReservedFarmingObjectRes Finish(RequestContext& context, const CompleteReservedFarmingObjectReq& req) {
    Mine mine(context, req.userFieldObjectId);
    // Changes the copied order, and Commit then lets the orders behind it start according to its
    // new end.
    PayToFinish(context, *mine.Find(req.reservedFarmRegTime));
    CompleteReservedFarmingObjectRes res;
    res.userFieldObjectId = req.userFieldObjectId;
    res.reservedFarmData = mine.Commit();
    res.money = GetMoney(*context.player.info->gameData);
    return res;
}

HarvestFarmedObjectWithReservationRes Harvest(RequestContext& context,
                                              const HarvestFarmedObjectWithReservationReq& req) {
    Mine mine(context, req.harvestFarmObjectId);
    UserInfo& info = *context.player.info;
    Bag bag(info);
    const auto order = mine.Find(req.reservedFarmRegTime);
    CropYield yield;
    Reap(context, *order, bag, yield);
    HarvestFarmedObjectWithReservationRes res;
    res.stackItemInventory = bag.Commit();
    // The iterator from Find is still valid here because nothing has been added to the orders
    // since. Erasing before Commit moves the next order up into the object.
    mine.orders.erase(order);
    mine.Commit();
    // Must come before the experience and level are copied to the response, so that they include
    // this harvest.
    GiveExp(context, yield.exp);
    NoteYield(context, yield);
    res.removedFarmRegTime = req.reservedFarmRegTime;
    res.userExp = info.gameData->exp;
    res.userLevel = info.gameData->level;
    res.money = GetMoney(*info.gameData);
    return res;
}

ExpandFarmSlotSizeRes BuySlot(RequestContext& context, const ExpandFarmSlotSizeReq& req) {
    // Only reads the orders and never calls Commit. The home is held by reference, so the new slot
    // size can still be stored through a const Mine.
    const Mine mine(context, req.userFieldObjectId);
    // The sizes of one object have consecutive indexes. If the row after the current one has
    // another FarmSlotId, the object is already at its largest size. The request must name exactly
    // this next index, so no size can be skipped.
    const Row<DBC_FarmSlotData> next = DBC_FarmSlotData::GetData(mine.Step().FarmSlotIndex + 1, false);
    if (!next || next->FarmSlotId != mine.item.FarmSlotId || next->FarmSlotIndex != req.farmSlotIndex ||
        !IsOpen(context.player, next->SlotOpenId, next->SlotOpenValue))
        throw Refusal{Ref_CmdResult::INVALID_FARM_SLOT};
    const List<int32_t>& currencies = next->SlotOpenPriceTypeArray;
    // Currencies and prices are parallel arrays. With currencies 1 and 2, a request for 2 gives
    // choice 1 and so the second price. A currency that isn't listed gives the array's size, which
    // the next check refuses.
    const size_t choice = size_t(std::ranges::find(currencies, req.priceType) - currencies.begin());
    Require(choice < std::min(currencies.size(), next->SlotOpenPriceValueArray.size()));
    UserGameData& wallet = *context.player.info->gameData;
    Charge(wallet, Ref_PriceType(req.priceType), next->SlotOpenPriceValueArray[choice]);
    ExpandFarmSlotSizeRes res;
    res.money = GetMoney(wallet);
    // Step finds the current size through this entry, so the next purchase continues from here.
    res.userFarmSlotData = mine.home.userFarmSlotDataMap.Set(
        mine.object.id, {mine.object.id, next->FarmSlotId, next->FarmSlotIndex, next->FarmSlotCnt});
    return res;
}

const Rules rules{Order, UsePotions, Finish, Harvest, BuySlot};

}  // namespace
