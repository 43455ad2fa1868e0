// Rewards on their way to the HUD. The server's reply changes the player at once, but the HUD's numbers for the rewards
// in a flight stay as they are until their icons fly, and count up as these land:
//
//     RewardFlight gains;
//     gains.Add(me.Profile->GetAdjustValue(res.money));  // before the reply is applied
//     me.Profile->SetByDB(res.money);
//     gains.Fly(place);                                  // icons fly, and the numbers are let go
//
// A window that shows the rewards first keeps the flight, as RewardWindow does. A flight that is destroyed lets go, so
// a routine that is stopped leaves nothing held. Several flights may hold the same number; it is free after the last.
#pragma once

#include <optional>

#include "engine/base/Geometry.h"
#include "engine/scene/Node.h"

class CDHudValue;
enum class Ref_RewardType : int32_t;
struct Reward;
struct UserDressroomItem;
struct UserMoney;
struct UserStackItem;
template <class K, class V>
struct ModifiedInfo;

// One reward, and where its icon starts.
struct RewardActionInfo {
    Ref_RewardType rewardType{};
    int32_t itemid = 0;
    int64_t itemAmount = 0;
    int32_t npcID = 0;
    Ref<Node> Obj_position = nullptr;   // where the icon starts; null: at the place that Fly is given
    std::optional<int64_t> total = {};  // the number that the HUD counts to; none: what the player has by then
};

// Converts a reply's reward, choosing the item for the player's body.
RewardActionInfo ToFlight(const Reward& reward, Node* start = nullptr);
// Whether an item that a reply gives is among its changes. If not, it had no room and came by mail, so it doesn't fly.
bool HasArrived(int32_t itemId, const ModifiedInfo<int32_t, UserStackItem>* bag,
                const ModifiedInfo<int64_t, UserDressroomItem>* clothes);

class RewardFlight {
public:
    RewardFlight() = default;
    RewardFlight(RewardFlight&& other) noexcept { Swap(other); }
    RewardFlight& operator=(RewardFlight&& other) noexcept;
    ~RewardFlight() { LetGo(); }

    // These hold the number that a reward raises. Kinds that the HUD doesn't count (affection, zones) don't fly.
    void Add(const RewardActionInfo& reward);
    void Add(const std::vector<RewardActionInfo>& more);
    // Adds a reward for each currency that rises.
    void Add(const UserMoney& gained);
    // Holds a number for rewards that are not known yet, or that fly by themselves.
    void Hold(Ref_RewardType type);
    void HoldAll();

    // Launches the icons one after another, and lets go.
    void Fly(const glm::vec3& from) { Launch(from, false); }
    void FlyFromField(const glm::vec3& from) { Launch(from, true); }
    // Drops the rewards that have not flown. Their numbers show what the player has.
    void LetGo();

    std::vector<RewardActionInfo> rewards;  // what is to fly; the owner may set where each one starts
    bool startsTogether = false;            // the icons don't wait for each other

private:
    void Swap(RewardFlight& other);
    void Launch(const glm::vec3& from, bool isFieldPosition);

    std::vector<Ref<CDHudValue>> held;
    int32_t createIndex = 0;  // the number of icons so far, which delays the next one
};
