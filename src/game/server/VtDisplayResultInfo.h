// The rewards of a reply: hearts from a friend's tree, food, a cleared plate. Create it before the reply is applied to
// the wallet and inventory. It is shown later, when the field object is done, as icons that fly to the HUD's counters,
// which hold their old values until then.
#pragma once

#include "net/ModifiedInfo.h"

struct EatFoodRes;
struct HarvestHeartRes;
struct InviteNpcFoodRes;
struct PutAwayEmptyPlateRes;
struct PutAwayPlateRes;
struct PutAwayRemainedFoodRes;
struct UserMoney;
struct UserStackItem;

class VtDisplayResultInfo {
public:
    // The gains; losses are negative.
    int64_t Gold = 0;
    int32_t Cash_Free = 0;
    int32_t Cash_Pay = 0;
    int32_t Heart = 0;
    int64_t StarJewel = 0;
    // The balances after the reply.
    int64_t TotalGold = 0;
    int32_t TotalCash_Free = 0;
    int32_t TotalCash_Pay = 0;
    int32_t TotalHeart = 0;
    int64_t TotalStarJewel = 0;
    Dict<int32_t, int32_t> ItemDic = Dict<int32_t, int32_t>::Empty();  // counts by item

    // Replaces the gains with those of a reply.
    void SetReward(const HarvestHeartRes& reply);
    void SetReward(const EatFoodRes& reply);
    void SetReward(const PutAwayPlateRes& reply);
    void SetReward(const PutAwayEmptyPlateRes& reply);
    void SetReward(const PutAwayRemainedFoodRes& reply);
    void SetReward(const InviteNpcFoodRes& reply);
    // Forgets the gains; the balances stay.
    void Clear();

    // Computes the gains against the player's wallet, and holds the HUD counters that will rise.
    void SetMoney(const Box<UserMoney>& money);
    // Adds what the inventory doesn't hold yet.
    void SetItemModified(const Box<ModifiedInfo<int32_t, UserStackItem>>& modifiedInfo);
    // Adds rewards as the developer mode lists them: counts by item, and hearts under a key of their own.
    void SetRewards(const Dict<int32_t, int32_t>& rewards);
    static constexpr int32_t HEART_KEY = -99;

    // Launches the icons.
    void Play(bool isFieldWorldPos, const glm::vec3& worldPos) const;

private:
    void CheckHudDisplay() const;
};
