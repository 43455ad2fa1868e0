/*
 * Ends an upgrade and shows what it brought. Request_ItemUpgradeResult starts the request; when it
 * succeeds, the reply's handler calls ShowResult, which fills the shared CDItemUpgradeResult and
 * then begins the result mode. OnShowAfter lists the recipes from that shared data, and the share
 * button passes the same recipes to the timeline window. The data must therefore be filled before
 * the window is shown.
 */
#include "game/craft/upgrade/VtUIWindowItemUpgradeResult.h"

#include "core/tasks/VtTask.h"
#include "data/rules/CraftMath.h"
#include "engine/asset/Fields.h"
#include "game/craft/CDCraftingDetailSlot.h"
#include "game/craft/upgrade/VtRequestUpgrade.h"
#include "game/craft/VtUILayoutCraftEntrySlot.h"
#include "game/craft/Workbench.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/items/slots/VtUICommonItemInfo.h"
#include "game/timeline/write/VtUIWindowTimelineWrite.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_OpenContentType.h"
#include "generated/net/feeds.h"
#include "ui/layout/CenterRow.h"
#include "ui/layout/ListRows.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDItemUpgradeResult, Context, OBSERVED(ItemGrade), OBSERVED(IsOpenCraftingByUpgrade), OBSERVED(IsBtnShare),
         FIELD(MainUpgradeItemSlot))
DESCRIBE(VtUIWindowItemUpgradeResult, VtUIWindow, FIELD(m_MainUpgradeItemSlot), FIELD(ItemUpgradeResultLayout))
HANDLERS(VtUIWindowItemUpgradeResult, HANDLER(OnButton_Share), HANDLER(OnButton_Close))

CDItemUpgradeResult::CDItemUpgradeResult() : MainUpgradeItemSlot(std::make_shared<CDCommonItemInfo>()) {}

// `workbench` is the row of the grade just reached, not of the old one. A grade may open no
// recipes; then the list is empty and IsOpenCraftingByUpgrade is false. The context is shared by
// successive results, so every value is set anew, the share button included.
void CDItemUpgradeResult::SetItemUpgradeResultUI(const DBC_ItemData& workbench, Ref_CraftType craftType,
                                                 VtUICommonItemInfo& panel) {
    MainUpgradeItemSlot->SetItemDataInfo(panel, &workbench, 1);
    panel.SetContext(MainUpgradeItemSlot);
    SetItemGrade(workbench.Grade);
    OpenCraftingList = Workbench::GetRecipesOfGrade(craftType, workbench);
    SetIsOpenCraftingByUpgrade(!OpenCraftingList.empty());
    SetIsBtnShare(true);
}

// Passes on the object's data rather than the placement object, so the request doesn't depend on
// the latter while it waits for the server. Without an object or its data nothing is sent, and no
// window opens.
void VtUIWindowItemUpgradeResult::Request_ItemUpgradeResult(VtPlacementObject* object, Ref_CraftType craftType,
                                                            bool IsPass) {
    if (object && object->contextData)
        VtTask::Request(VtRequest::_UpgradeItemResult(object->contextData, craftType, IsPass));
}

// Begins the mode last, because OnShowAfter reads the recipes that are set here.
void VtUIWindowItemUpgradeResult::ShowResult(const DBC_ItemData& workbench, Ref_CraftType craftType) {
    CDItemUpgradeResult::Get()->SetItemUpgradeResultUI(workbench, craftType, *m_MainUpgradeItemSlot);
    SetContext(CDItemUpgradeResult::Get());
    VtUIMode::Begin(eVtUIMode::Upgrade_Result);
}

void VtUIWindowItemUpgradeResult::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    if (ItemUpgradeResultLayout) {
        FillList<VtUILayoutCraftEntrySlot::ItemSlotData>(ItemUpgradeResultLayout.Get(), false,
                                                         CDItemUpgradeResult::Get()->OpenCraftingList);
        CenterRow(*ItemUpgradeResultLayout);
    }
    EventExecuteUpdateInfo();
}

// Empties the list, so that the next result doesn't start with this one's recipes.
void VtUIWindowItemUpgradeResult::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (ItemUpgradeResultLayout) ItemUpgradeResultLayout->ClearLayout();
}

void VtUIWindowItemUpgradeResult::OnButton_Share() {
    const CDItemUpgradeResult& result = *CDItemUpgradeResult::Get();
    std::vector<ContentInfo> opened;
    // A recipe whose product ID is 0 is left out of the post: products 501, 0 and 502 give two
    // entries. The list may end up empty, and the post is offered all the same.
    for (const auto& recipe : result.OpenCraftingList)
        if (const int32_t productId = ProductOf(*recipe->dbcCraftingData))
            opened.push_back({productId, Ref_OpenContentType::UPGRADE});
    if (VtUIWindowTimelineWrite* writer = VtUIMode::WindowTimelineWrite())
        writer->SetGameFeedWrite_Upgrade(Ref_GameFeed::UPGRADE, result.MainUpgradeItemSlot->ItemId, opened);
}

// Ends the mode that ShowResult began, instead of hiding the window directly.
void VtUIWindowItemUpgradeResult::OnButton_Close() {
    VtUIMode::End(eVtUIMode::Upgrade_Result, VtUIMode::useWindowTask);
}
