/*
 * Shows what a craft or a reform has brought, and lets the rewards fly off when the window hides.
 * Three setters take the different replies: each fills CDCraftingResult, calls Open, and then
 * passes on a level-up. This order matters, because Open reads the rewards back from
 * CDCraftingResult. The two flags that Open stores decide later which windows OnButton_Close ends
 * and whether it goes on with a chain of crafts.
 */
#include "game/craft/VtUIWindowCraftingResult.h"

#include "engine/asset/Fields.h"
#include "game/craft/CDCraftingResult.h"
#include "game/craft/reform/CDReformMake.h"
#include "game/craft/reform/VtUIWindowGuildReformSelect.h"
#include "game/craft/VtCraftingStepMgr.h"
#include "game/craft/VtUIWindowCraftingDetail.h"
#include "game/hud/CDLevelUpResult.h"
#include "game/items/slots/VtUICommonItemInfo.h"
#include "game/timeline/write/VtUIWindowTimelineWrite.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_OpenContentType.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/developer.h"
#include "generated/net/feeds.h"
#include "generated/net/localitems.h"
#include "generated/net/reward.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowCraftingResult, VtUIWindow, FIELD(m_MainGetItemSlot), FIELD(m_RareGetItemSlots))
HANDLERS(VtUIWindowCraftingResult, HANDLER(OnButton_Share), HANDLER(OnButton_Close))

// Call this before the player's experience is updated, because the window shows the difference.
void VtUIWindowCraftingResult::SetCraftingResultWindow(const CraftItemRes& res, const List<LevelUpInfo>& levelUps,
                                                       int32_t makeCount) {
    CDCraftingResult::Get()->SetCraftingResultContext(res, *this, makeCount);
    Open(false, !levelUps.empty());
    CDLevelUpResult::Get()->ShowWindowByCraftingResult_Nimbo(levelUps);
}

void VtUIWindowCraftingResult::SetCraftingResultWindow(const RES_CRAFTING_MAKEITEM& res, const ResLevelUpInfo* levelUp,
                                                       int32_t makeCount) {
    CDCraftingResult::Get()->SetCraftingResultContext(res, *this, makeCount);
    const Row<DBC_CraftingData> recipe = DBC_CraftingData::GetData(res.CraftingID, false);
    // A recipe id without a row counts as an ordinary craft. If levelUp is null, IsLevelUp becomes
    // false, so the next line doesn't read it.
    Open(recipe && recipe->IsReform, levelUp && levelUp->IsLevelUp);
    if (IsLevelUp) CDLevelUpResult::Get()->ShowWindowByCraftingResult_Client(*levelUp);
}

void VtUIWindowCraftingResult::SetReformResultWindow(const ReformItemRes& res, const List<LevelUpInfo>& levelUps,
                                                     const CDReformDetailSlot& entry) {
    CDCraftingResult::Get()->SetReformResultContext(res, *this, entry);
    Open(true, !levelUps.empty());
    CDLevelUpResult::Get()->ShowWindowByCraftingResult_Nimbo(levelUps);
}

void VtUIWindowCraftingResult::Open(bool isReform, bool isLevelUp) {
    m_bReform = isReform;
    IsLevelUp = isLevelUp;
    CDCraftingResult& result = *CDCraftingResult::Get();
    // Starts empty; otherwise, the rewards of the previous craft would be added to these.
    gains = RewardFlight();
    gains.Add(
        {.rewardType = Ref_RewardType::ITEM, .itemid = result.GetMainItemId, .itemAmount = result.GetMainItemCount});
    gains.Add({.rewardType = Ref_RewardType::EXP, .itemAmount = result.GetCurrentAddExp});
    for (const auto& rare : result.RareGetItemInfoList)
        gains.Add({.rewardType = Ref_RewardType::ITEM, .itemid = rare->ItemId, .itemAmount = rare->ItemCount()});
    result.SetIsBtnShare(true);
    SetContext(CDCraftingResult::Get());
    // The batch lives until the function returns, so it spans both the end of the progress window
    // and the start of this one.
    const VtUIBatch batch("CraftingResultProcess", {eVtUIMode::Craft_Result});
    VtUIMode::End(eVtUIMode::Craft_Loading);
    VtUIMode::Begin(eVtUIMode::Craft_Result, VtUIMode::useWindowTask);
}

void VtUIWindowCraftingResult::OnHideActionStart() {
    VtUIWindow::OnHideActionStart();
    // The rewards start from the slot of the main item, so they set off as hiding begins, while
    // the window is still in view. OnHideAfter lets go of them at the end.
    gains.Fly(m_MainGetItemSlot->GetNode().GetPosition());
}

void VtUIWindowCraftingResult::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    gains.LetGo();
}

void VtUIWindowCraftingResult::OnButton_Share() {
    const CDCraftingResult& result = *CDCraftingResult::Get();
    std::vector<ContentInfo> rareItems;
    for (const auto& rare : result.RareGetItemInfoList)
        rareItems.push_back({rare->ItemId, Ref_OpenContentType::CRAFTING});
    // If there is no window for writing to the timeline, the button does nothing.
    if (VtUIWindowTimelineWrite* writer = VtUIMode::WindowTimelineWrite())
        writer->SetGameFeedWrite_Craft(Ref_GameFeed::CRAFT, result.GetMainItemId, rareItems);
}

void VtUIWindowCraftingResult::OnButton_Close() {
    // An ordinary craft ends just this window. A reform also ends Guild_Craft_Ready, and a guild
    // reform leaves through its own selection window.
    if (!m_bReform) {
        VtUIMode::End(eVtUIMode::Craft_Result);
    } else if (CDReformMake::Get()->IsGuildReformMake) {
        VtUIWindowGuildReformSelect::ReturnFrom({eVtUIMode::Craft_Result, eVtUIMode::Guild_Craft_Ready});
    } else {
        VtUIMode::EndList(VtUIMode::none, {eVtUIMode::Craft_Result, eVtUIMode::Guild_Craft_Ready});
        // The reform may have changed what the list shows, so its entries are built again.
        if (VtUIWindowCraftingDetail* list = VtUIMode::WindowCraftingDetail()) list->UpdateCraftingDetailList();
    }
    // If the player has reached a new level, the level-up window calls CheckStepAfterCrafting when it closes.
    if (!IsLevelUp) VtCraftingStepMgr::Get()->CheckStepAfterCrafting();
}
