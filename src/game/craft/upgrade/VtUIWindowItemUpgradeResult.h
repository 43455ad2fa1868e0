// Shows a workbench at its new grade, with the recipes that the grade opens.
#pragma once

#include "game/player/SharedContext.h"
#include "ui/window/VtUIWindow.h"

class CDCommonItemInfo;
class CDCraftingDetailSlot;
class VtPlacementObject;
class VtUICommonItemInfo;
class VtUILayoutScrollView;
enum class Ref_CraftType : int32_t;
struct DBC_ItemData;

class CDItemUpgradeResult final : public Context, public SharedContext<CDItemUpgradeResult> {
    CLASS_TYPE(CDItemUpgradeResult)

public:
    CDItemUpgradeResult();
    void SetItemUpgradeResultUI(const DBC_ItemData& workbench, Ref_CraftType craftType, VtUICommonItemInfo& panel);

    OBSERVABLE(int32_t, ItemGrade, 0)
    OBSERVABLE(bool, IsOpenCraftingByUpgrade, false)
    OBSERVABLE(bool, IsBtnShare, false)  // whether the player can still post the upgrade on the timeline
    std::shared_ptr<CDCommonItemInfo> MainUpgradeItemSlot;
    std::vector<std::shared_ptr<CDCraftingDetailSlot>> OpenCraftingList;
};

class VtUIWindowItemUpgradeResult final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowItemUpgradeResult)

public:
    // Asks the server to end the upgrade. With IsPass, the player pays to end it early. The reply opens the window.
    void Request_ItemUpgradeResult(VtPlacementObject* object, Ref_CraftType craftType, bool IsPass);
    void ShowResult(const DBC_ItemData& workbench, Ref_CraftType craftType);

    void OnShowAfter() override;
    void OnHideAfter() override;

    void OnButton_Share();
    void OnButton_Close();

    // Set by the layout.
    Ref<VtUICommonItemInfo> m_MainUpgradeItemSlot;
    Ref<VtUILayoutScrollView> ItemUpgradeResultLayout;
};
