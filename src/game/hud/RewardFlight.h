// Rewards that fly to the HUD as icons. The server's reply changes the player at once, but a flight freezes the HUD's
// numbers until its icons fly. The numbers then count up as the icons land:
//
//     RewardFlight gains;
//     gains.Add(me.Profile->GetAdjustValue(res.money));  // before the reply is applied
//     me.Profile->SetByDB(res.money);
//     gains.Fly(place);                                  // icons fly, and the numbers are released
//
// A window that shows the rewards first keeps the flight, as RewardWindow does. A flight releases its numbers when it
// is destroyed, as when a routine is stopped. Several flights may freeze the same number; the last one releases it.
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
    Ref<Node> Obj_position = nullptr;   // where the icon starts; if null, at the place that Fly is given
    std::optional<int64_t> total = {};  // the number that the HUD counts to; if unset, what the player has by then
};

// Converts a reply's reward, choosing the item that fits the player's body.
RewardActionInfo ToFlight(const Reward& reward, Node* start = nullptr);
// Whether an item that a reply gives is among the reply's changes to the bag or the wardrobe. If not, there was no
// room: the item came by mail, and no icon flies.
bool HasArrived(int32_t itemId, const ModifiedInfo<int32_t, UserStackItem>* bag,
                const ModifiedInfo<int64_t, UserDressroomItem>* clothes);

class RewardFlight {
public:
    RewardFlight() = default;
    RewardFlight(RewardFlight&& other) noexcept { Swap(other); }
    RewardFlight& operator=(RewardFlight&& other) noexcept;
    ~RewardFlight() { LetGo(); }

    // Adding a reward also freezes its number in the HUD. Kinds without a number (affection, zones) don't fly.
    void Add(const RewardActionInfo& reward);
    void Add(const std::vector<RewardActionInfo>& more);
    // Adds a reward for each currency that rises.
    void Add(const UserMoney& gained);
    // Only freezes the HUD's number, for rewards that are not known yet, or whose icons other code launches.
    void Hold(Ref_RewardType type);
    void HoldAll();

    // Launches the icons one after another, and lets the HUD's numbers change again.
    void Fly(const glm::vec3& from) { Launch(from, false); }
    void FlyFromField(const glm::vec3& from) { Launch(from, true); }
    // Drops the rewards that have not flown. The HUD's numbers then show what the player has.
    void LetGo();

    std::vector<RewardActionInfo> rewards;  // what is to fly; the owner may set where each one starts
    bool startsTogether = false;            // the icons don't wait for each other

private:
    void Swap(RewardFlight& other);
    void Launch(const glm::vec3& from, bool isFieldPosition);

    std::vector<Ref<CDHudValue>> held;
    int32_t createIndex = 0;  // the number of icons so far; each starts a little later than the one before
};
