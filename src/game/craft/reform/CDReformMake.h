// The data of the reform window. Reforms are made one at a time, and earn decoration points instead of experience.
#pragma once

#include "game/craft/CDMakeBase.h"
#include "game/player/SharedContext.h"

struct DBC_ReformItemData;

class CDReformMake final : public CDMakeBase, public SharedContext<CDReformMake> {
    CLASS_TYPE(CDReformMake)

public:
    OBSERVABLE(int32_t, DecoPoint, 0)  // of the reformed furniture

    bool IsGuildReformMake = false;  // opened from VtUIWindowGuildReformSelect, not from the crafting list

private:
    void SetProduct(VtUIWindowMakeBase& window, const CDCraftEntry& entry) override;
    void SetValues(int32_t makeCount) override;

    Row<DBC_ReformItemData> m_CurrentReformData = nullptr;
};
