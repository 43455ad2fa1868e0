// Keeps a reply's rewards until an animation has ended, for example until the player's avatar has eaten. Until then,
// the HUD shows its old numbers.
#pragma once

#include "game/hud/RewardFlight.h"
#include "net/ModifiedInfo.h"

struct EatFoodRes;
struct HarvestHeartRes;
struct InviteNpcFoodRes;
struct PutAwayEmptyPlateListRes;
struct PutAwayEmptyPlateRes;
struct PutAwayPlateRes;
struct PutAwayRemainedFoodRes;
struct RES_EATFOOD;
struct RES_INVITENPCFOOD;
struct RES_PUTAWAYPLATE;
struct RES_VISIT_HEART_ACQUIRE;
struct UserMoney;
struct UserStackItem;
struct VtDBProfile;
struct VtPacketInventoryModifiedInfo;

class VtDisplayResultInfo {
public:
    // Replaces the rewards with those of a reply. Call this before the reply changes the wallet and the inventory.
    void SetReward(const HarvestHeartRes& reply);
    void SetReward(const EatFoodRes& reply);
    void SetReward(const PutAwayPlateRes& reply);
    void SetReward(const PutAwayEmptyPlateRes& reply);
    void SetReward(const PutAwayEmptyPlateListRes& reply);
    void SetReward(const PutAwayRemainedFoodRes& reply);
    void SetReward(const InviteNpcFoodRes& reply);
    // Replaces the rewards with those of a reply of the developer mode.
    void SetReward(const RES_VISIT_HEART_ACQUIRE& reply);
    void SetReward(const RES_EATFOOD& reply);
    void SetReward(const RES_PUTAWAYPLATE& reply);
    void SetReward(const RES_INVITENPCFOOD& reply);

    // The rewards whose icons will fly to the HUD. The owner may set where each icon starts.
    std::vector<RewardActionInfo>& GetRewards() { return gains.rewards; }
    // Lets the icons fly to the HUD, and clears the rewards.
    void Play(bool isFieldWorldPos, const glm::vec3& worldPos);

private:
    void Set(const Box<UserMoney>& money, const Box<ModifiedInfo<int32_t, UserStackItem>>& items = {});
    void Set(const Box<VtDBProfile>& profile, const Box<VtPacketInventoryModifiedInfo>& items);
    // `rewards` has counts by item id. The key FRIEND_VISIT_REW_HEARTID stands for hearts.
    void Set(const Box<VtDBProfile>& profile, const Dict<int32_t, int32_t>& rewards);
    void AddMoney(const UserMoney& gained);
    void AddItem(int32_t itemId, int64_t count);

    RewardFlight gains;
};
