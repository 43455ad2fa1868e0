/*
 * Gathers the running timers of the player's fields, the villagers' shop, the lucky boxes and the
 * air balloon into one ReminderSources value. Collect walks all fields of the home and lets
 * AddFieldObject sort each object into upgrades and crops.
 */
#include "game/mail/ReminderSources.h"

#include "engine/scene/Engine.h"
#include "game/farm/CDFarm.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/pet/expedition/CDAirBalloon.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "game/shop/npc/CDShopNpc.h"
#include "generated/enums/eFieldObjectState.h"

static void AddFieldObject(ReminderSources& sources, const CDFieldObject& object) {
    if (object.UpgradeState() == eFieldObjectState::UpgradeProgress)
        sources.upgrades.push_back({object.Item_ID(), object.UpgradeTime});
    // One object can add both an upgrade and a crop, as the two checks are independent.
    const CDFarm* farm =
        object.FarmingKind() == CDFieldObject::eFarmingKind::BaseFarming ? object.CurrentFarm().get() : nullptr;
    if (farm &&
        (farm->CurrentStatus() == CDFarm::eStatus::Produce1 || farm->CurrentStatus() == CDFarm::eStatus::Produce2))
        sources.crops.push_back({farm->Farm_ID(), farm->RemainSeconds()});
}

ReminderSources ReminderSources::Collect(const CDUser* player) {
    ReminderSources sources;
    // Without a player, crops and upgrades stay empty, but the other sources are still asked.
    if (player) {
        const CDHome& home = *player->Home;
        for (const auto& [key, field] : home.FieldDic())
            for (const auto& [clientKey, object] : field->FieldObjectDic()) AddFieldObject(sources, *object);
    }
    sources.npcShopWaits = CDShopNpc::Get()->GetWaitStockSeconds();
    // Find can give null, and then the list stays empty.
    if (const VtLuckyBoxMgr* boxes = Engine::Find<VtLuckyBoxMgr>()) sources.freeLuckyBoxes = boxes->GetFreeLBoxList();
    sources.airBalloonWait = CDAirBalloon::Get()->GetExploringRemainSeconds();
    return sources;
}
