// Lists what will finish while the player is away, so that the game can schedule reminders. Remaining times are in
// seconds.
#pragma once

#include "game/shop/lucky/VtLuckyBoxMgr.h"

class CDUser;

struct ReminderSources {
    // Looks at the player's fields, the shops and the hot-air balloon. Also works while the game quits and
    // some managers are already destroyed.
    static ReminderSources Collect(const CDUser* player);

    // A plot with a growing crop. Gathering spots, where goods regrow by themselves, get no reminder.
    struct Crop {
        int32_t Farm_ID;
        float remainSeconds;
    };
    // An object that is being upgraded.
    struct Upgrade {
        int32_t Item_ID;
        Date endTime;  // UTC
    };

    std::vector<Crop> crops;
    std::vector<Upgrade> upgrades;
    std::vector<float> npcShopWaits;  // one for each sold-out item of the villagers' shop
    std::vector<VtLuckyBoxMgr::FreeBox> freeLuckyBoxes;
    std::optional<float> airBalloonWait;  // until the balloon's expedition ends; nullopt if there is no expedition
};
