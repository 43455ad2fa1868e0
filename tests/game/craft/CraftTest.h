// The fixture for tests of crafting: Account::Rich, with only a carpenter's bench and a reform bench in its yard.
#pragma once

#include "game/AgreeUntilQuiet.h"
#include "game/field/HomeTest.h"
#include "game/items/CDInventory.h"
#include "game/player/CDProfile.h"
#include "ui/window/VtUIMode.h"

class CraftTest : public HomeTest {
protected:
    static constexpr int32_t Bench = 4501, BetterBench = 4502, ReformBench = 4571;
    static constexpr int32_t Log = 1031, Plank = 1041, Basket = 1049;
    static constexpr int32_t PlankRecipe = 5101, BasketRecipe = 5103, BedRecipe = 5107;

    void SetUp() override {
        LogIn(Account::Rich);
        ClearHome();
        bench = Put(Bench, {18, 20});
        reformBench = Put(ReformBench, {23, 20});
    }

    // How many of an item the player has. Fails if the game and the server don't agree.
    int32_t Owned(int32_t itemId) {
        const UserStackItem* stack = Player().info->stackItemInventory.Find(itemId);
        EXPECT_EQ(CDUser::Mine()->Inventory->GetMyStackItemCount(itemId), stack ? stack->count : 0) << itemId;
        return stack ? stack->count : 0;
    }
    int64_t Gold() {
        EXPECT_EQ(CDUser::Mine()->Profile->Gold(), ServerWallet().gold);
        return ServerWallet().gold;
    }

    // The names of the analytics events so far.
    std::vector<std::string> Reported() {
        std::vector<std::string> events;
        for (const StandIn::Call& call : Platform().GetCalls("Stash")) events.push_back(call.arguments[0].ToString());
        return events;
    }

    int64_t bench = 0, reformBench = 0;
};
