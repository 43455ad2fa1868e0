// The data of the window that shows the result of a craft or a reform. Fill it before the server's reply changes the
// player's experience, because the gain is calculated from the old value.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDCommonItemInfo;
class CDReformDetailSlot;
class VtUIWindowCraftingResult;
struct CraftItemRes;
struct ReformItemRes;
struct RES_CRAFTING_MAKEITEM;

class CDCraftingResult final : public Context, public SharedContext<CDCraftingResult> {
    CLASS_TYPE(CDCraftingResult)

public:
    CDCraftingResult();

    // These functions store the data of the server's reply here, and fill the item panels of `window`.
    void SetCraftingResultContext(const CraftItemRes& res, VtUIWindowCraftingResult& window, int32_t makeCount);
    void SetCraftingResultContext(const RES_CRAFTING_MAKEITEM& res, VtUIWindowCraftingResult& window,
                                  int32_t makeCount);
    void SetReformResultContext(const ReformItemRes& res, VtUIWindowCraftingResult& window,
                                const CDReformDetailSlot& entry);

    std::shared_ptr<CDCommonItemInfo> MainGetItemInfo;
    std::vector<std::shared_ptr<CDCommonItemInfo>> RareGetItemInfoList;
    int32_t GetMainItemId = 0, GetMainItemCount = 0;
    int64_t GetCurrentAddExp = 0;

    OBSERVABLE(int32_t, CraftingID, 0)
    OBSERVABLE(std::string, ItemName, "")
    OBSERVABLE(std::string, NoticeMessage, "")
    OBSERVABLE(std::string, UserExp, "")  // experience, like "+20"; after a reform, decoration points instead
    OBSERVABLE(std::string, UserBuffExp, "")
    OBSERVABLE(bool, IsReduceGetExp, false)
    OBSERVABLE(bool, IsShowBuffExp, false)
    OBSERVABLE(bool, IsShowBuffExpIcon, false)
    OBSERVABLE(bool, IsShowDecoIcon, false)
    OBSERVABLE(std::string, DecoPoint, "")        // of the reformed item
    OBSERVABLE(int32_t, GetMainItemBuffCount, 0)  // extra products from buffs
    OBSERVABLE(bool, IsShowGetMainItemBuffCount, false)
    OBSERVABLE(bool, IsShowRareItemWindow, false)
    OBSERVABLE(bool, IsBtnShare, false)  // whether the player can still post the craft on the timeline

private:
    struct Gain {
        int32_t makeCount = 1;
        int64_t exp = 0;
        int32_t buffExp = 0, buffCount = 0;
        Dict<int32_t, int32_t> rareItems = {};
        bool isPartlyMailed = false;
    };

    void Fill(VtUIWindowCraftingResult& window, int32_t craftId, const Gain& gain);
    void SetRareItems(VtUIWindowCraftingResult& window, const Dict<int32_t, int32_t>& items);
};
