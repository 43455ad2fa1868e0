// Rewards that fly to the HUD as icons. Add freezes the HUD's numbers, and Fly releases the numbers:
//
//     RewardFlight gains;
//     gains.Add(me.Profile->GetAdjustValue(res.money));  // before the reply is applied
//     me.Profile->SetByDB(res.money);
//     gains.Fly(place);
//
// If a window shows the rewards before the icons fly, the window keeps the flight (see RewardWindow).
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
    Ref<Node> Obj_position = nullptr;   // where the icon starts; if null, it starts at the point passed to Fly
    std::optional<int64_t> total = {};  // what the HUD shows after the flight; by default, the player's current total
};

// Makes the RewardActionInfo for a reward in a server reply. If the reward has different items for female and male
// avatars, takes the one for the player's avatar.
RewardActionInfo ToFlight(const Reward& reward, Node* start = nullptr);
// Whether a reply has put the item into the bag or the wardrobe. If there was no room, the server has sent the item by
// mail, and no icon flies.
bool HasArrived(int32_t itemId, const ModifiedInfo<int32_t, UserStackItem>* bag,
                const ModifiedInfo<int64_t, UserDressroomItem>* clothes);

class RewardFlight {
public:
    RewardFlight() = default;
    RewardFlight(RewardFlight&& other) noexcept { Swap(other); }
    RewardFlight& operator=(RewardFlight&& other) noexcept;
    ~RewardFlight() { LetGo(); }

    // Adds a reward, and freezes its number in the HUD. Rewards without a number there, such as affection, don't fly.
    void Add(const RewardActionInfo& reward);
    void Add(const std::vector<RewardActionInfo>& more);
    // Adds a reward for each currency that the player gains.
    void Add(const UserMoney& gained);
    // Freezes the HUD's number without adding a reward, for example while the reward is unknown.
    void Hold(Ref_RewardType type);
    void HoldAll();

    // Launches the icons one after another, and lets the HUD's numbers change again.
    void Fly(const glm::vec3& from) { Launch(from, false); }
    void FlyFromField(const glm::vec3& from) { Launch(from, true); }
    // Discards the icons that haven't been launched yet. The HUD's numbers then show what the player has.
    void LetGo();

    std::vector<RewardActionInfo> rewards;  // not launched yet; other code may still set where each icon starts
    bool startsTogether = false;            // the icons don't wait for each other

private:
    void Swap(RewardFlight& other);
    void Launch(const glm::vec3& from, bool isFieldPosition);

    std::vector<Ref<CDHudValue>> held;
    int32_t createIndex = 0;  // the number of icons so far; each starts a little later than the one before
};
