// Everything that the game server knows of a player. Each player is one JSON file, made of the protocol's records, so
// that it can be read and changed by hand while the server is off. A feature that needs more state adds a record,
// which the feature's own source file declares:
//
//     struct PetRecord {
//         int64_t lastFedAt = 0;
//         RECORD_TYPE(PetRecord)
//     };
//     DESCRIBE(PetRecord, void, FIELD(lastFedAt))
//
//     context.player.Own<PetRecord>().lastFedAt = now;
#pragma once

#include <any>
#include <map>
#include <set>

#include "engine/device/Services.h"

struct UserAchievementInfo;
struct UserDailyMissionInfo;
struct UserFieldData;
struct UserInfo;
struct UserMarketSale;
struct UserRequestResult;
struct UserTutorial;

struct PlayerState {
    Text playerId;
    Text deviceId;       // the device of the last login; only this device may play
    Box<UserInfo> info;  // none until the player has created an account
    Box<UserFieldData> fields;
    Box<UserDailyMissionInfo> dailyMission;
    Box<UserAchievementInfo> achievements;
    Box<UserRequestResult> requests;
    List<UserTutorial> tutorials;
    List<UserMarketSale> sales;
    Dict<Text, Dict<Text, Text>> etcData;  // texts that the client stores here, by two keys
    List<PzMessage> mails;                 // in both mailboxes of the platform, the newest first
    Value features;                        // each feature's record as JSON, by the name of the record's type
    List<int64_t> doneRequests;            // keys of recent requests, which must not be carried out again

    // Returns a feature's own record, which is saved with the player. A new record has default values.
    template <class Record>
    Record& Own() {
        return *static_cast<Record*>(Open(TypeOf<Record>(), Record(), Reach<Record>));
    }
    template <class Record>
    const Record& Own() const {
        return *static_cast<const Record*>(Open(TypeOf<Record>(), Record(), Reach<Record>));
    }
    // Updates the JSON value `features` from the features' records in memory.
    void StoreOwnRecords();

    RECORD_LIFE(PlayerState)
    RECORD_TYPE(PlayerState)

private:
    struct OpenRecord {
        const Type* type;
        std::any value;
        void* (*reach)(std::any& value);
    };
    template <class Record>
    static void* Reach(std::any& value) {
        return std::any_cast<Record>(&value);
    }
    void* Open(const Type& type, std::any fresh, void* (*reach)(std::any&)) const;

    mutable std::map<std::string, OpenRecord> openRecords;
};

// The players' files in a folder.
class PlayerFiles {
public:
    explicit PlayerFiles(std::string folder);

    // Returns a player's state, which is made if the id is new. The reference is valid as long as this object exists.
    PlayerState& Get(const std::string& playerId);
    const std::map<std::string, PlayerState>& All() const { return players; }
    // If a player's request changes another player, pass the other player here. Save then writes both players' files.
    void MarkChanged(const PlayerState& player) { changed.insert(player.playerId); }
    // Writes the files of `player` and of all players given to MarkChanged. If this fails, throws NotStored and changes
    // no file. Stores `requestKey`, so that the server recognizes a repeated request.
    void Save(const PlayerState& player, int64_t requestKey = 0);

    // Makes a safe file name that cannot escape its folder.
    static std::string FileName(std::string_view name);

private:
    std::string PathOf(const std::string& playerId) const;
    // Resets all players to what their files say.
    void GoBack();

    std::string folder;
    std::map<std::string, PlayerState> players;
    std::set<std::string> changed;
    std::map<std::string, std::string> written;  // the last content written to each file
};
