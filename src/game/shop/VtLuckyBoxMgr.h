// The catalogue of the lucky boxes on sale.
#pragma once

#include "core/Singleton.h"
#include "engine/base/Date.h"

struct LuckyBox;
struct UserLuckyBoxInfo;

class VtLuckyBoxMgr final : public VtSingleton<VtLuckyBoxMgr> {
    CLASS_TYPE(VtLuckyBoxMgr)

public:
    // The group that the list window shows. Whoever opens it sets this first.
    static inline int32_t ShowLuckyBoxGroup = 0;

    void SetByNimbo(const List<LuckyBox>& luckyBoxes, const Dict<int32_t, UserLuckyBoxInfo>& userLuckyBoxInfos);
    // When the catalogue was last applied, in seconds of real time.
    double m_LastRefreshTime = 0;
    // Loads the "new" tags from the server's store.
    Routine _Request_EtcData();

    struct FreeBox {
        int32_t remainCount;  // free draws that are left
        int32_t maxCount;
        Date rechargeTime;  // UTC, on the server's clock
    };
    std::vector<FreeBox> GetFreeBoxes() const;

    // A box on sale that offers the item, or 0.
    int32_t GetLuckyBoxId(int32_t itemid) const;
};
