// The event for new and returning players.
#pragma once

#include "engine/bind/Context.h"

struct GetWelcomeEventPromotionRes;

class CDWelcomeEventPromotion final : public Context {
    CLASS_TYPE(CDWelcomeEventPromotion)

public:
    void SetByNimbo(const GetWelcomeEventPromotionRes& res);
    // Whether the reward of any step can be taken.
    bool HasAbleReward() const;
};
