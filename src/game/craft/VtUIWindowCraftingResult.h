// Shows the items that the player has crafted or reformed (CDCraftingResult). When the window closes, the items fly to
// the HUD as icons.
#pragma once

#include "game/hud/RewardFlight.h"
#include "ui/window/VtUIWindow.h"

class CDReformDetailSlot;
class VtUICommonItemInfo;
struct CraftItemRes;
struct LevelUpInfo;
struct ReformItemRes;
struct RES_CRAFTING_MAKEITEM;
struct ResLevelUpInfo;

class VtUIWindowCraftingResult final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowCraftingResult)

public:
    // Call these before you update CDUser from the reply, because they need the player's old experience. If the player
    // has reached a new level, the level-up window opens after this window has closed.
    void SetCraftingResultWindow(const CraftItemRes& res, const List<LevelUpInfo>& levelUps, int32_t makeCount);
    void SetCraftingResultWindow(const RES_CRAFTING_MAKEITEM& res, const ResLevelUpInfo* levelUp, int32_t makeCount);
    void SetReformResultWindow(const ReformItemRes& res, const List<LevelUpInfo>& levelUps,
                               const CDReformDetailSlot& entry);

    void OnHideActionStart() override;
    void OnHideAfter() override;

    void OnButton_Share();
    void OnButton_Close();

    // Set by the layout.
    Ref<VtUICommonItemInfo> m_MainGetItemSlot;
    List<Ref<VtUICommonItemInfo>> m_RareGetItemSlots;

private:
    void Open(bool isReform, bool isLevelUp);

    bool m_bReform = false, IsLevelUp = false;
    RewardFlight gains;
};
