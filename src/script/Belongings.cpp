#include "script/Belongings.h"

#include "engine/base/Format.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/items/CDInventory.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"

namespace {

std::string ReadWallet(const CDProfile& profile) {
    return Format("gold {0}, hearts {1}, cash {2}+{3}, star jewels {4}, mileage {5}, badges {6}", profile.Gold(),
                  profile.Heart(), profile.Cash_Free(), profile.Cash_Pay(), profile.StarJewel(), profile.MPoint(),
                  profile.BadgePoint());
}

// How an item's count is split into stacks is the client's own affair.
std::set<std::string> ReadBag(const CDInventory& inventory) {
    std::set<std::string> bag;
    for (const auto& stack : inventory.StackItemList)
        bag.insert(Format("{0} of item {1}", inventory.StackItemList.CountOf(stack->Item_ID), stack->Item_ID));
    for (const auto& clothes : inventory.UniqueItemList)
        bag.insert(Format("clothes {0}: item {1}, colours {2} and {3}", clothes->Item_UniqueKey, clothes->Item_ID,
                          clothes->SkinColorIdA(), clothes->SkinColorIdB()));
    return bag;
}

// The fields that every login loads. Gathering spots and pets to tame get their places from the client.
std::set<std::string> ReadHome(const CDHome& home) {
    using enum CDFieldObject::eFarmingKind;
    std::set<std::string> objects;
    for (const auto& [key, field] : home.FieldDic()) {
        if (field->FieldType() != Type_FieldType::Field) continue;
        for (const auto& [clientKey, object] : field->FieldObjectDic()) {
            if (object->LockedZone_ID > 0 || object->FarmingKind() == CollectFarming ||
                object->FarmingKind() == TamingFarming)
                continue;
            objects.insert(Format("object {0}: item {1} at {2},{3}{4} in field {5}", object->FieldObject_UniqueKey(),
                                  object->Item_ID(), object->baseTileCoord_X, object->baseTileCoord_Y,
                                  object->isFlip ? " flipped" : "", field->Field_ID));
        }
    }
    return objects;
}

}  // namespace

Belongings Belongings::Read() {
    const CDUser* me = CDUser::Mine();
    if (!me) return {};
    return {ReadWallet(*me->Profile), ReadBag(*me->Inventory), ReadHome(*me->Home)};
}

std::string Belongings::Compare(const Belongings& later) const {
    std::string lines;
    const auto addMissing = [&lines](const char* title, const std::set<std::string>& these,
                                     const std::set<std::string>& others) {
        for (const std::string& entry : these)
            if (!others.contains(entry)) lines += std::string("\n  ") + title + entry;
    };
    addMissing("wallet before: ", {wallet}, {later.wallet});
    addMissing("wallet after:  ", {later.wallet}, {wallet});
    addMissing("bag before: ", bag, later.bag);
    addMissing("bag after:  ", later.bag, bag);
    addMissing("home before: ", home, later.home);
    addMissing("home after:  ", later.home, home);
    return lines;
}
