// Gives a player rewards, often in exchange for items. Nothing changes before Finish is called.
//
//     Claim claim(context);
//     claim.Take(itemId, count);
//     claim.Finish(res, GetRewards(*row));
#pragma once

#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
#include "standin/game/player/Bag.h"
#include "standin/game/Rules.h"

class Claim {
public:
    explicit Claim(RequestContext& context);

    // Takes items from the bag and the dress room. Refuses the request if the player can't hand over enough.
    void Take(int32_t itemId, int64_t count);
    // Takes the items and gives the rewards. Reports the changes in `res`, if its type has members for them.
    template <class RES>
    void Finish(RES& res, const List<Reward>& rewards = {}) {
        const List<GivenReward> given = HandOut(rewards);
        if constexpr (requires { res.givenRewards; }) res.givenRewards = given;
        if constexpr (requires { res.givenReward; })
            if (!given.empty()) res.givenReward = given.front();
        if constexpr (requires { res.deletedDressroomItems; }) {
            res.deletedDressroomItems = clothes;
            res.subratedUserStackItems = stacks;
        }
        if constexpr (requires { res.modifiedStackItems; }) {
            res.modifiedStackItems = stackChanges;
            res.modifiedDressroomItems = clothesChanges;
        }
        if constexpr (requires { res.userExp; }) {
            res.userExp = info.gameData->exp;
            res.userLevel = info.gameData->level;
        }
    }

private:
    List<GivenReward> HandOut(const List<Reward>& rewards);

    RequestContext& context;
    UserInfo& info;
    Bag bag;
    List<int64_t> clothes = List<int64_t>::Empty();
    Dict<int32_t, int32_t> stacks = Dict<int32_t, int32_t>::Empty();
    ModifiedInfo<int32_t, UserStackItem> stackChanges;
    ModifiedInfo<int64_t, UserDressroomItem> clothesChanges;
};
