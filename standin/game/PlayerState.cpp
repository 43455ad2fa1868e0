#include "standin/game/PlayerState.h"

#include "engine/base/JsonMapper.h"
#include "engine/base/Log.h"
#include "engine/device/Files.h"
#include "standin/game/Mails.h"
#include "standin/game/Records.h"

RECORD_LIFE_HERE(PlayerState)
DESCRIBE(PlayerState, void, FIELD(playerId), FIELD(deviceId), FIELD(info), FIELD(fields), FIELD(dailyMission),
         FIELD(achievements), FIELD(requests), FIELD(tutorials), FIELD(sales), FIELD(etcData), FIELD(mails),
         FIELD(features))

void* PlayerState::Open(const Type& type, std::any fresh, void* (*reach)(std::any&)) const {
    if (const auto found = openRecords.find(type.name); found != openRecords.end()) return reach(found->second.value);
    if (features.Contains(type.name)) JsonMapper::ToObject(type, reach(fresh), JsonMapper::ToJson(features[type.name]));
    return reach(openRecords.emplace(type.name, OpenRecord{&type, std::move(fresh), reach}).first->second.value);
}

void PlayerState::StoreOwnRecords() {
    for (auto& [name, record] : openRecords)
        features[name] = ParseJson(JsonMapper::ToJson(*record.type, record.reach(record.value)));
}

namespace {

constexpr std::string_view ending = ".json";

std::string ToText(const PlayerState& player) {
    JsonWriter writer;
    writer.PrettyPrint = true;
    writer.IndentValue = 2;
    JsonMapper::ToJson(TypeOf<PlayerState>(), &player, writer);
    return std::string(writer.ToString());
}

}  // namespace

PlayerFiles::PlayerFiles(std::string folder) : folder(std::move(folder)) {
    for (const std::string& name : Files::List(this->folder)) {
        std::string text, path = this->folder + "/" + name;
        if (!name.ends_with(ending) || Files::Read(path, text) != FileResult::Done) continue;
        try {
            std::optional<PlayerState> player = JsonMapper::ToObject<PlayerState>(text);
            if (!player || player->playerId.empty()) throw JsonException("It names no player.");
            written[player->playerId] = text;
            players[player->playerId] = std::move(*player);
        } catch (const JsonException& error) {
            LogError("A player's file can't be read and is put aside: " + path + ": " + error.what());
            Files::Rename(path, path + ".broken");
        }
    }
}

PlayerState& PlayerFiles::Get(const std::string& playerId) {
    PlayerState& player = players[playerId];
    player.playerId = playerId;
    return player;
}

void PlayerFiles::Save(PlayerState& player) {
    player.StoreOwnRecords();
    std::string text = ToText(player);
    std::string& last = written[player.playerId];
    if (last == text) return;
    std::string path = folder + "/" + FileName(player.playerId) + std::string(ending);
    if (Files::Write(path, text) == FileResult::Done)
        last = std::move(text);
    else
        LogError("A player's file can't be written: " + path);
}

std::string PlayerFiles::FileName(std::string_view name) {
    std::string safe;
    for (unsigned char sign : name) {
        bool isPlain = std::isalnum(sign) || sign == '-' || sign == '_' || (sign == '.' && !safe.empty());
        safe += isPlain ? std::string(1, char(sign))
                        : "%" + std::string{"0123456789ABCDEF"[sign >> 4], "0123456789ABCDEF"[sign & 15]};
    }
    return safe.empty() ? "%" : safe;
}
