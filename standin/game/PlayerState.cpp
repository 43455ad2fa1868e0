/*
 * Keeps all players in memory and each of them in a JSON file. The constructor reads the folder
 * and remembers the text of each file in written, which Save uses to skip unchanged players and to
 * undo a failed change. A feature's record lies as JSON in features and, once opened, as an object
 * in openRecords; StoreOwnRecords has to copy it back before a state is turned into text.
 */
#include "standin/game/PlayerState.h"

#include <set>

#include "engine/base/JsonMapper.h"
#include "engine/base/Log.h"
#include "engine/device/Files.h"
#include "standin/game/Mails.h"
#include "standin/game/NotStored.h"

RECORD_LIFE_HERE(PlayerState)
DESCRIBE(PlayerState, void, FIELD(playerId), FIELD(deviceId), FIELD(info), FIELD(fields), FIELD(dailyMission),
         FIELD(achievements), FIELD(requests), FIELD(tutorials), FIELD(sales), FIELD(etcData), FIELD(mails),
         FIELD(features))

void* PlayerState::Open(const Type& type, std::any fresh, void* (*reach)(std::any&)) const {
    // An open record takes precedence, since its JSON in features is out of date until
    // StoreOwnRecords has run.
    if (const auto found = openRecords.find(type.name); found != openRecords.end()) return reach(found->second.value);
    if (features.Contains(type.name)) JsonMapper::ToObject(type, reach(fresh), JsonMapper::ToJson(features[type.name]));
    // reach is applied to the value inside openRecords, not to fresh, so the pointer outlives this
    // call.
    return reach(openRecords.emplace(type.name, OpenRecord{&type, std::move(fresh), reach}).first->second.value);
}

void PlayerState::StoreOwnRecords() {
    for (auto& [name, record] : openRecords)
        features[name] = ParseJson(JsonMapper::ToJson(*record.type, record.reach(record.value)));
}

namespace {

constexpr std::string_view ending = ".json", before = ".before";

// Rules take for granted that an account has these.
bool IsWhole(const PlayerState& player) {
    // A state without info passes, because Get creates states that have nothing but an id.
    return !player.playerId.empty() && (!player.info || (player.info->gameData && player.info->profile));
}

std::string ToText(const PlayerState& player) {
    JsonWriter writer;
    writer.PrettyPrint = true;
    writer.IndentValue = 2;
    JsonMapper::ToJson(TypeOf<PlayerState>(), &player, writer);
    return std::string(writer.ToString());
}

// None without a file, and for one that can't be read, which is put aside.
std::optional<PlayerState> Read(const std::string& path, std::string& text) {
    const FileResult result = Files::Read(path, text);
    if (result == FileResult::Missing) return std::nullopt;
    try {
        // Thrown to share the handler below, so that a failed read and bad content end the same
        // way.
        if (result != FileResult::Done) throw JsonException("The device can't read it.");
        std::optional<PlayerState> player = JsonMapper::ToObject<PlayerState>(text);
        if (!player || !IsWhole(*player)) throw JsonException("It lacks a part that every player has.");
        return player;
    } catch (const JsonException& error) {
        LogError("A player's file can't be read and is put aside: " + path + ": " + error.what());
        // The new ending matches neither ".json" nor ".before", so the constructor passes over the
        // file at the next start.
        Files::Rename(path, path + ".broken");
        return std::nullopt;
    }
}

}  // namespace

PlayerFiles::PlayerFiles(std::string folder) : folder(std::move(folder)) {
    std::set<std::string> paths;
    for (std::string name : Files::List(this->folder)) {
        // A file and its earlier state lead to the same path, and the set keeps it once. A player
        // of whom only the ".before" file is left is found, too.
        if (name.ends_with(before)) name.resize(name.size() - before.size());
        if (name.ends_with(ending)) paths.insert(this->folder + "/" + name);
    }
    for (const std::string& path : paths) {
        std::string text;
        std::optional<PlayerState> player = Read(path, text);
        // This second Read replaces text as well, so written gets the text of the state that is
        // really in use.
        if (!player && (player = Read(path + std::string(before), text)))
            LogWarning("A player goes back to the state before the last change: " + path);
        if (!player) continue;
        const std::string playerId = player->playerId;
        players[playerId] = std::move(*player);
        written[playerId] = std::move(text);
    }
}

PlayerState& PlayerFiles::Get(const std::string& playerId) {
    // Creates an empty state for an unknown id. Code that must not do so searches All() instead.
    PlayerState& player = players[playerId];
    player.playerId = playerId;
    return player;
}

// Beside each file lies the state before its last change.
void PlayerFiles::Save(PlayerState& player) {
    // Must come before ToText, or changes in open records would be missing from both the
    // comparison and the file.
    player.StoreOwnRecords();
    std::string text = ToText(player);
    // Skipping equal text also keeps the ".before" file from becoming a mere copy of the present
    // state.
    if (const auto last = written.find(player.playerId); last != written.end() && last->second == text) return;
    const std::string path = folder + "/" + FileName(player.playerId) + std::string(ending);
    const std::string earlier = path + std::string(before);
    // At a player's first save there is no file to rename, so isKept is false and a failure has
    // nothing to put back.
    const bool isKept = Files::Rename(path, earlier) == FileResult::Done;
    if (Files::Write(path, text) == FileResult::Done) {
        written[player.playerId] = std::move(text);
        return;
    }
    if (isKept) Files::Rename(earlier, path);
    // The request that led here may have changed others, too.
    for (auto& [playerId, changed] : players) {
        const auto last = written.find(playerId);
        // Assigned in place, so a PlayerState reference held by a caller stays valid but shows the
        // last written state. A player who was never written becomes empty apart from the id.
        changed = last == written.end() ? PlayerState() : *JsonMapper::ToObject<PlayerState>(last->second);
        changed.playerId = playerId;
    }
    const std::string message = "A player's file can't be written: " + path;
    LogError(message);
    throw NotStored(message);
}

std::string PlayerFiles::FileName(std::string_view name) {
    std::string safe;
    // Unsigned, because isalnum and the shift below need a value that is not negative.
    for (unsigned char sign : name) {
        // Other signs become "%" and two hex digits: "a/b" gives "a%2Fb", and a leading dot gives
        // "%2E". As "%" itself is escaped, different names stay different.
        bool isPlain = std::isalnum(sign) || sign == '-' || sign == '_' || (sign == '.' && !safe.empty());
        safe += isPlain ? std::string(1, char(sign))
                        : "%" + std::string{"0123456789ABCDEF"[sign >> 4], "0123456789ABCDEF"[sign & 15]};
    }
    // A lone "%" can't come from any other name, since an escape has two digits after it.
    return safe.empty() ? "%" : safe;
}
