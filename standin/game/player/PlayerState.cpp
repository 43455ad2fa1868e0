/*
 * Holds the players' states in memory and keeps one JSON file per player in step with them. The
 * constructor first finishes or drops an interrupted save, then loads each file or, if that fails,
 * its earlier version. Requests change the states that Get returns, and Save writes those whose
 * text differs from `written`, either all of them or none. If writing fails, GoBack rebuilds the
 * states from `written`, so that map must match the files.
 */
#include "standin/game/player/PlayerState.h"

#include <set>

#include "engine/base/JsonMapper.h"
#include "engine/base/Log.h"
#include "engine/device/Files.h"
#include "generated/net/field.h"
#include "generated/net/market.h"
#include "generated/net/player.h"
#include "generated/net/quest.h"
#include "generated/net/requestboard.h"
#include "standin/game/NotStored.h"
#include "standin/game/player/Mails.h"

RECORD_LIFE_HERE(PlayerState)
DESCRIBE(PlayerState, void, FIELD(playerId), FIELD(deviceId), FIELD(info), FIELD(fields), FIELD(dailyMission),
         FIELD(achievements), FIELD(requests), FIELD(tutorials), FIELD(sales), FIELD(etcData), FIELD(mails),
         FIELD(features), FIELD(doneRequests))

void* PlayerState::Open(const Type& type, std::any fresh, void* (*reach)(std::any&)) const {
    // A record in memory comes before the JSON in `features`, because it may hold changes that
    // StoreOwnRecords hasn't copied yet.
    if (const auto found = openRecords.find(type.name); found != openRecords.end()) return reach(found->second.value);
    if (features.Contains(type.name)) JsonMapper::ToObject(type, reach(fresh), JsonMapper::ToJson(features[type.name]));
    // `fresh` is moved into the map, so the pointer has to come from the stored value. Map entries
    // stay in place, so earlier references from Own remain valid when other records are opened.
    return reach(openRecords.emplace(type.name, OpenRecord{&type, std::move(fresh), reach}).first->second.value);
}

void PlayerState::StoreOwnRecords() {
    for (auto& [name, record] : openRecords)
        features[name] = ParseJson(JsonMapper::ToJson(*record.type, record.reach(record.value)));
}

namespace {

// Save() first writes all new files with the ending ".next", and then the marker file "/next". Only then do the new
// files replace the old ones, which get the ending ".before".
const std::string ending = ".json", before = ".before", next = ".next", allNext = "/next";

constexpr size_t notedRequests = 100;

// Whether a player's file has the parts that the request handlers need.
bool IsWhole(const PlayerState& player) {
    // A player without an account is whole. With an account, gameData and profile are required,
    // because code such as FillWallet uses them unchecked.
    return !player.playerId.empty() && (!player.info || (player.info->gameData && player.info->profile));
}

std::string ToText(const PlayerState& player) {
    JsonWriter writer;
    writer.PrettyPrint = true;
    writer.IndentValue = 2;
    JsonMapper::ToJson(TypeOf<PlayerState>(), &player, writer);
    return std::string(writer.ToString());
}

// Reads a player's file, or its previous version if `state` is ".before". An unreadable file is put aside, and counts
// as missing.
std::optional<PlayerState> Read(const std::string& folder, const std::string& name, std::string& text,
                                const std::string& state = "") {
    const std::string path = folder + "/" + name + state;
    const FileResult result = Files::Read(path, text);
    if (result == FileResult::Missing) return std::nullopt;
    try {
        if (result != FileResult::Done) throw JsonException("The device can't read it.");
        std::optional<PlayerState> player = JsonMapper::ToObject<PlayerState>(text);
        if (!player || !IsWhole(*player)) throw JsonException("It lacks a part that every player has.");
        // Without this check, a copy of p1.json named p2.json would load the same player twice,
        // and one would overwrite the other.
        if (PlayerFiles::FileName(player->playerId) + ending != name) throw JsonException("It is another player's.");
        return player;
    } catch (const JsonException& error) {
        LogError("A player's file can't be read and is put aside: " + path + ": " + error.what());
        Files::Rename(path, path + ".broken");
        return std::nullopt;
    }
}

void TakeNext(const std::string& path) {
    // If a crash comes between these renames, Recover repeats both: the first finds no file, and
    // the second completes the swap.
    Files::Rename(path, path + before);
    Files::Rename(path + next, path);
}

// Cleans up after a crash that interrupted a change of the players' files. If all new files have been written, they
// replace the old ones. Otherwise, they are deleted.
void Recover(const std::string& folder) {
    const bool isWhole = Files::Exists(folder + allNext);
    for (const std::string& name : Files::List(folder)) {
        if (!name.ends_with(next)) continue;
        const std::string path = folder + "/" + name;
        isWhole ? TakeNext(path.substr(0, path.size() - next.size())) : void(Files::Delete(path));
    }
    // The marker goes last, so that after a crash in the loop the next start goes on with the same
    // choice.
    Files::Delete(folder + allNext);
}

}  // namespace

PlayerFiles::PlayerFiles(std::string folder) : folder(std::move(folder)) {
    Recover(this->folder);
    std::set<std::string> names;
    for (std::string name : Files::List(this->folder)) {
        // p1.json and p1.json.before give one name. The second may be the only one left after Read
        // has put the first aside.
        if (name.ends_with(before)) name.resize(name.size() - before.size());
        if (name.ends_with(ending)) names.insert(name);
    }
    for (const std::string& name : names) {
        std::string text;
        std::optional<PlayerState> player = Read(this->folder, name, text);
        if (!player && (player = Read(this->folder, name, text, before)))
            LogWarning("A player goes back to the state before the last change: " + name);
        if (!player) continue;
        const std::string playerId = player->playerId;
        players[playerId] = std::move(*player);
        written[playerId] = std::move(text);
    }
}

PlayerState& PlayerFiles::Get(const std::string& playerId) {
    PlayerState& player = players[playerId];
    player.playerId = playerId;
    return player;
}

std::string PlayerFiles::PathOf(const std::string& playerId) const {
    return folder + "/" + FileName(playerId) + ending;
}

void PlayerFiles::Save(const PlayerState& player, int64_t requestKey) {
    MarkChanged(player);
    std::map<std::string, std::string> texts;
    // Takes the marks out at once, so that a failed save leaves none for the next request.
    for (const std::string& playerId : std::exchange(changed, {})) {
        PlayerState& one = Get(playerId);
        one.StoreOwnRecords();
        std::string text = ToText(one);
        if (text == written[playerId]) continue;
        // The key is added after the comparison, so that the key alone doesn't cause a write.
        // `player` must be the object that Get returned, because a copy would fail this test.
        if (&one == &player && requestKey != 0) {
            if (one.doneRequests.size() >= notedRequests) one.doneRequests.erase(one.doneRequests.begin());
            one.doneRequests.push_back(requestKey);
            text = ToText(one);
        }
        texts[playerId] = std::move(text);
    }
    if (texts.empty()) return;
    const auto isStored = [this](const auto& entry) {
        return Files::Write(PathOf(entry.first) + next, entry.second) == FileResult::Done;
    };
    // The marker may exist only once all new files are written, because Recover takes it as the
    // sign to swap them in.
    if (!std::ranges::all_of(texts, isStored) || Files::Write(folder + allNext, "") != FileResult::Done ||
        Files::Flush(folder) != FileResult::Done) {
        // The marker is deleted before the new files. Otherwise, a crash here could make Recover
        // install only some of them.
        Files::Delete(folder + allNext);
        for (const auto& [playerId, text] : texts) Files::Delete(PathOf(playerId) + next);
        GoBack();
        const std::string message = "The players' files can't be written: " + folder;
        LogError(message);
        throw NotStored(message);
    }
    for (auto& [playerId, text] : texts) {
        TakeNext(PathOf(playerId));
        written[playerId] = std::move(text);
    }
    Files::Delete(folder + allNext);
}

void PlayerFiles::GoBack() {
    for (auto& [playerId, player] : players) {
        const std::string& text = written[playerId];
        // Assigns to the existing entries, so that references from Get stay valid. A player who
        // was never written becomes blank.
        player = text.empty() ? PlayerState() : *JsonMapper::ToObject<PlayerState>(text);
        player.playerId = playerId;
    }
}

std::string PlayerFiles::FileName(std::string_view name) {
    std::string safe;
    for (unsigned char sign : name) {
        // A leading dot is encoded, so ".." becomes "%2E.", and "a/b" becomes "a%2Fb". The percent
        // sign is encoded too, so different ids give different names.
        bool isPlain = std::isalnum(sign) || sign == '-' || sign == '_' || (sign == '.' && !safe.empty());
        safe += isPlain ? std::string(1, char(sign))
                        : "%" + std::string{"0123456789ABCDEF"[sign >> 4], "0123456789ABCDEF"[sign & 15]};
    }
    return safe.empty() ? "%" : safe;
}
