// The data of the window in which the player ticks the items for the exchange machine.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "game/shop/exchange/VtExchangeData.h"

class CDExchangeSelect final : public Context, public SharedContext<CDExchangeSelect> {
    CLASS_TYPE(CDExchangeSelect)

public:
    using Candidates = std::vector<std::shared_ptr<VtExchangeData>>;

    // Lists the player's items that the machine takes, sorted by kind, with nothing ticked.
    void UpdateExchangeDataListFromInventory();
    bool IsMaxSelect() const { return CurrentSelectCount() >= MaxSelectCount(); }
    // Ticks or unticks a candidate. Returns false if it can't be ticked because the maximum is reached.
    bool Toggle(VtExchangeData& candidate);
    void ResetAllSelectData();
    Candidates ListSelected() const;

    Candidates ExchangeDataList;

    OBSERVABLE(int32_t, CurrentSelectCount, 0)
    OBSERVABLE(int32_t, MaxSelectCount, 0)
    OBSERVABLE(bool, IsSelectEmpty, true)

private:
    void UpdateSelectCount();
};
