// Shows what a craft or a reform has produced (CDCraftingResult), in place of the progress window. When it closes, the
// gains fly to the HUD.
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
    // Call these before the reply is applied to the player. A level-up is shown once the result has been closed.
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
