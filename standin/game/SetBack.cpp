#include "standin/game/SetBack.h"

#include <charconv>

#include "core/time/VtTimeSystem.h"
#include "engine/device/Files.h"
#include "generated/net/expedition.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/pet.h"
#include "generated/net/player.h"
#include "generated/net/shop.h"
#include "standin/game/Day.h"
#include "standin/game/NotStored.h"
#include "standin/game/player/PlayerState.h"

namespace {

std::string PathIn(const std::string& folder) { return folder + "/time"; }

void MoveBack(PlayerState& player, int64_t milliseconds, Date now) {
    const auto move = [&](auto&... times) { ((times -= times > 0 ? milliseconds : 0), ...); };
    if (UserFieldData* home = player.fields.Get()) {
        for (UserFieldObject& object : home->velmoraFieldObjects)
            move(object.seedTime, object.harvestTime, object.upgradeTime);
        for (auto& [objectId, queue] : home->reservedFarmDataList)
            for (UserReservedFarmingData& crop : queue) move(crop.seedTime, crop.harvestTime);
    }
    UserInfo* info = player.info.Get();
    if (!info) return;
    if (info->gameData) info->gameData->dailyResetTime = std::min(info->gameData->dailyResetTime, NextDay(now));
    if (info->userInviteNpcFood) move(info->userInviteNpcFood->releaseCoolTime);
    for (auto& [boxId, box] : info->userLuckyBoxInfos) move(box.releaseCoolTime);
    for (auto& [petUid, pet] : info->userPetInfo) move(pet.exploreStartTime);
    if (info->userHabExpedition) move(info->userHabExpedition->startTime, info->userHabExpedition->endTime);
    if (info->userVoyExpedition) move(info->userVoyExpedition->startTime, info->userVoyExpedition->endTime);
}

}  // namespace

void NoteTime(const std::string& folder) {
    Files::Write(PathIn(folder), std::to_string(VtTimeSystem::UtcNow().ToUnixMilliseconds()));
}

void MakeUpForSetBack(const std::string& folder, PlayerFiles& players) {
    std::string note;
    int64_t noted = 0;
    Files::Read(PathIn(folder), note);
    std::from_chars(note.data(), note.data() + note.size(), noted);
    const Date now = VtTimeSystem::UtcNow();
    const int64_t setBack = noted - now.ToUnixMilliseconds();
    if (setBack <= 0 || players.All().empty()) return;
    for (const auto& [playerId, player] : players.All()) {
        MoveBack(players.Get(playerId), setBack, now);
        players.MarkChanged(player);
    }
    try {
        players.Save(players.All().begin()->second);
        NoteTime(folder);
    } catch (const NotStored&) {  // was logged
    }
}
