// Tasks that show bonuses, events and offers. Most run when the player arrives at home after a login. Each bonus waits
// until the window of the previous bonus is closed. If a request fails, the task shows nothing.
#pragma once

#include "core/tasks/VtTask_Base.h"

// Sets up the NPCs that appear in the home.
class VtTask_NPCManagerInit : public VtTask_Base {
    CLASS_TYPE(VtTask_NPCManagerInit)
public:
    Routine _DoTask(VtProgress print) override;
};

// If the first tutorial is over, requests all login bonuses and shows the weekly bonus.
class VtTask_LoginBonus : public VtTask_Base {
    CLASS_TYPE(VtTask_LoginBonus)
public:
    Routine _DoTask(VtProgress print) override;
};

// Show the monthly bonus, and the bonus for returning players.
class VtTask_LoginBonusMonthly : public VtTask_Base {
    CLASS_TYPE(VtTask_LoginBonusMonthly)
public:
    Routine _DoTask(VtProgress print) override;
};
class VtTask_LoginBonusRetention : public VtTask_Base {
    CLASS_TYPE(VtTask_LoginBonusRetention)
public:
    Routine _DoTask(VtProgress print) override;
};

// Shows the event that welcomes players back.
class VtTask_WelcomeEventPromotion : public VtTask_Base {
    CLASS_TYPE(VtTask_WelcomeEventPromotion)
public:
    Routine _DoTask(VtProgress print) override;
};

// Show the offers that pop up after a login, and after a new level.
class VtTask_CashPromotionLogin : public VtTask_Base {
    CLASS_TYPE(VtTask_CashPromotionLogin)
public:
    Routine _DoTask(VtProgress print) override;
};
class VtTask_CashPromotionLvUp : public VtTask_Base {
    CLASS_TYPE(VtTask_CashPromotionLvUp)
public:
    Routine _DoTask(VtProgress print) override;
};

// Requests the lucky boxes if `bError` is true, or if the game last received them at least 30 seconds ago. Then updates
// the window of the lucky boxes.
class VtTask_LuckyBoxList : public VtTask_Base {
    CLASS_TYPE(VtTask_LuckyBoxList)
public:
    explicit VtTask_LuckyBoxList(bool bError) : m_bError(bError) {}
    Routine _DoTask(VtProgress print) override;

private:
    bool m_bError;
};

// Tasks that request or show the offers of the analytics service. If the service doesn't answer, the tasks end anyway.
class VtTask_TallyGetOffer : public VtTask_Base {
    CLASS_TYPE(VtTask_TallyGetOffer)
public:
    Routine _DoTask(VtProgress print) override;
};
class VtTask_TallyShowAllOffer : public VtTask_Base {
    CLASS_TYPE(VtTask_TallyShowAllOffer)
public:
    Routine _DoTask(VtProgress print) override;
};
class VtTask_TallyShowLatestOffer : public VtTask_Base {
    CLASS_TYPE(VtTask_TallyShowLatestOffer)
public:
    Routine _DoTask(VtProgress print) override;
};
class VtTask_TallyShowOfferById : public VtTask_Base {
    CLASS_TYPE(VtTask_TallyShowOfferById)
public:
    explicit VtTask_TallyShowOfferById(int32_t offerId) : offerId(offerId) {}
    Routine _DoTask(VtProgress print) override;

private:
    int32_t offerId;
};
