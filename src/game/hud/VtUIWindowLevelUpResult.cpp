/*
 * Carries a level-up from the received data to the closing of its window. One of the
 * SetLevelUpResultWindow overloads stores the level and the reward in CDLevelUpResult, and
 * ShowLevelUpResultWindow reads them from there, so storing must come first. Hiding has two steps
 * that share hasBeenSeen and isHiddenByCraft. OnHideActionStart records why the window closes and
 * sends off the cash, then OnHideAfter either arranges another showing or drops the reward and
 * refreshes what the level has unlocked.
 */
#include "game/hud/VtUIWindowLevelUpResult.h"

#include "core/settings/VtServerConstants.h"
#include "core/state/VtGameStatus.h"
#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "data/rules/GuildTerms.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/craft/VtCraftingStepMgr.h"
#include "game/craft/Workbench.h"
#include "game/farm/lists/VtUIWindowFarmingBottomList.h"
#include "game/farm/mine/VtUIWindowMineMultiSlot.h"
#include "game/field/change/VtFieldChange.h"
#include "game/field/objects/ObjectManager.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/CDLevelUpResult.h"
#include "game/hud/CDMainMenu.h"
#include "game/hud/VtUILayoutOpenContentsSlot.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/items/ItemsChanged.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/VtUtilOpenContents.h"
#include "game/player/Wallets.h"
#include "game/shop/npc/VtRequestShopNpc.h"
#include "game/shop/promotion/VtCashPromotionMgr.h"
#include "game/startup/VtRequestLogin.h"
#include "game/startup/VtTask_HomeStart.h"
#include "game/timeline/write/VtUIWindowTimelineWrite.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_OpenType.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/developer.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
#include "ui/layout/CenterRow.h"
#include "ui/layout/ListRows.h"
#include "ui/render/UIAtlas.h"
#include "ui/render/VtUIAtlasManager.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowLevelUpResult, VtUIWindow, FIELD(m_ObjectHandler), FIELD(OpenContentsLayout), FIELD(RewardIcon),
         FIELD(TitleSprite), FIELD(ContentsWidgets), FIELD(NoContentsWidget), FIELD(m_txtLevel), FIELD(m_txtReward))
HANDLERS(VtUIWindowLevelUpResult, HANDLER(OnButton_CloseLevelUpResultWindow), HANDLER(OnButton_Share),
         HANDLER(OnButton_ShareOrrinFeed))

namespace {

// The name under which the repeated call is registered. CancelCalls must get the same name to stop
// it.
constexpr std::string_view AnimationCall = "SetAnimation";
constexpr float AnimationSeconds = 5;

// Without money in the data, the wallet stays as it is and only the level changes.
void ApplyLevelUp(CDUser& me, const LevelUpInfo& info) {
    me.LevelInfo->SetByDB(info.level, info.exp);
    if (const UserMoney* money = info.userMoney.Get()) {
        // Comes before the new balances are written, because the HUD may add the cash only after
        // the window has closed. OnHideAfter ends this with ForgetReward.
        CDLevelUpResult::Get()->HoldReward();
        // A copy taken before the setters run. UpdateEditWallet needs the old amounts beside the
        // new ones.
        const UserMoney before = me.Profile->GetCurrentMoney();
        me.Profile->SetGold(money->gold);
        me.Profile->SetHeart(money->heart);
        me.Profile->SetMPoint(money->mPoint);
        me.Profile->SetCash_Free(money->cashFree);
        me.Profile->SetCash_Pay(money->cashPay);
        UpdateEditWallet(me, before);
    }
    me.LateUpdateInfo();
    if (info.level == VtServerConstants::Get().MISSIONBOARD_FIRST_CREATE_LEVEL()) VtRequest::Do_RefreshDailyMission();
}

// Refreshes the open windows, so that newly unlocked things no longer look locked.
void ShowUnlocked() {
    // The balloons are rebuilt only in this type of field, and the two lists only if they are on
    // the screen. The last call runs in any case.
    if (ObjectManager::GetCurFieldType() == FieldType::Velmora) Workbench::RebuildBalloons();
    if (VtUIWindowMineMultiSlot* orders = VtUIMode::WindowMineMultiSlot().IfShown()) orders->UpdateMineSlot(true);
    if (VtUIWindowFarmingBottomList* seeds = VtUIMode::WindowFarmingBottomList().IfShown()) seeds->ShowChanges();
    VtUtil::UpdateUIByChange();
}

// Whether the player is crafting or sees the crafting result. Returns false while a shop covers the result.
bool IsCrafting() {
    const eVtUIMode mode = VtUIMode::Current();
    return mode == eVtUIMode::Craft_Loading || mode == eVtUIMode::Craft_Result;
}

// Checks once per frame until crafting is over and no batch is coming. Then it queues the usual
// task instead of showing the window directly, so the window also waits for reward icons that are
// still flying.
Routine ShowAfterCrafting() {
    while (IsCrafting() || VtUIWindow::IsBatchComing()) co_await NextFrame();
    VtTask::AddTaskAtNext(AsTask(VtUIWindowLevelUpResult::Task_ShowLevelUpResultWindow()));
}

}  // namespace

// Changes the player's data first, then fills the window's model. If there is no player yet, only
// the model is filled.
void VtUIWindowLevelUpResult::SetLevelUpResultWindow(const LevelUpInfo& info) {
    if (VtCashPromotionMgr* promotions = VtCashPromotionMgr::Get())
        promotions->SetPromotion_Nimbo(info.userPopupPromotions);
    if (CDUser* me = CDUser::Mine()) ApplyLevelUp(*me, info);
    CDLevelUpResult::Get()->SetLevelValue(info.level);
    CDLevelUpResult::Get()->SetLevelUpResultRewardValue(info.reward.Get());
    SetContext(CDLevelUpResult::Get());
}

// Fills only the window's model. The player's level and wallet stay untouched, unlike in the other
// overload.
void VtUIWindowLevelUpResult::SetLevelUpResultWindow(const ResLevelUpInfo& info) {
    CDLevelUpResult::Get()->SetLevelValue(info.Level);
    CDLevelUpResult::Get()->SetLevelUpResultRewardValue(info.LevelUpRewardValue);
    SetContext(CDLevelUpResult::Get());
}

// Can run more than once for the same level-up, because OnHideAfter brings back a window that the
// player has missed. The level and the reward must still be in CDLevelUpResult then.
void VtUIWindowLevelUpResult::ShowLevelUpResultWindow() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    SetOpenContents();
    // Ends the repetition of an earlier showing. Otherwise, two of them would run side by side.
    CancelCalls(AnimationCall);
    CallRepeatedly(0, AnimationSeconds, [this] { SetAnimation(); }, AnimationCall);
    ShowWindow();
    UpdateOpenContentsLayout();
    me->LevelInfo->LateUpdateLevelInfo();
    VtTask::Request(VtRequest::_GetShopNpc_GoodsList(false, true, false));
    CDLevelUpResult::Get()->SetIsBtnShare(true);
    CDLevelUpResult::Get()->SetIsShowOrrinShare(false);
    // Only switches the button on. A level below the limit leaves it as it was.
    if (me->LevelInfo->UserLevel() >= GuildTerms::EntryLevel) CDMainMenu::Get()->SetIsOpenGuild(true);
    UpdateLabels();
}

// Looks up the window only after the wait, so it uses the one that exists then. If there is none,
// the task just ends a frame later.
Routine VtUIWindowLevelUpResult::Task_ShowLevelUpResultWindow() {
    co_await VtUIPanelResultObjMgr::_WaitForAll();
    if (VtUIWindowLevelUpResult* window = VtUIMode::WindowLevelUpResult()) window->ShowLevelUpResultWindow();
    co_await NextFrame();
}

// Collects what the level stored in CDLevelUpResult unlocks. The list is emptied first, so nothing
// from an earlier level-up remains. Either ContentsWidgets or NoContentsWidget is active
// afterwards, never both.
void VtUIWindowLevelUpResult::SetOpenContents() {
    OpenContents.clear();
    VtUtil::FindOpenContents(Ref_OpenType::USERLEVEL, OpenContents, CDLevelUpResult::Get()->LevelValue(), 0, true);
    for (const Ref<UIWidget>& widget : ContentsWidgets) VtUtil::SetActive(widget.Get(), !OpenContents.empty());
    VtUtil::SetActive(NoContentsWidget.Get(), OpenContents.empty());
}

void VtUIWindowLevelUpResult::UpdateOpenContentsLayout() {
    // Fills the row before centring it, so that the centring takes the new slots into account.
    FillList<VtUILayoutOpenContentsSlot::ItemSlotData>(OpenContentsLayout.Get(), false, OpenContents);
    if (OpenContentsLayout) CenterRow(*OpenContentsLayout);
}

void VtUIWindowLevelUpResult::SetAnimation() {
    if (m_ObjectHandler) m_ObjectHandler->SettingStartAnimInfo(Ref_AnimationLists::happy01);
}

void VtUIWindowLevelUpResult::UpdateLabels() {
    VtUtil::SetLabelText(m_txtLevel.Get(), std::to_string(CDLevelUpResult::Get()->LevelValue()));
    VtUtil::SetLabelText(m_txtReward.Get(), std::to_string(CDLevelUpResult::Get()->RewardValue()));
}

void VtUIWindowLevelUpResult::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    UpdateLabels();
    // Exchanges the title's atlas for the one that the manager returns for it.
    if (const VtUIAtlasManager* atlases = VtUIAtlasManager::Get(); atlases && TitleSprite)
        TitleSprite->SetAtlas(atlases->GetTextAtlas(dynamic_cast<UIAtlas*>(TitleSprite->GetAtlas().Get())));
}

void VtUIWindowLevelUpResult::OnHideActionStart() {
    VtUIWindow::OnHideActionStart();
    CancelCalls(AnimationCall);
    // Remembered here, because the mode can change before OnHideAfter runs.
    isHiddenByCraft = IsCrafting();
    hasBeenSeen = !isHiddenByCraft;
    // The player hasn't really seen the window, so the cash doesn't fly yet. It stays stored for
    // the next showing.
    if (isHiddenByCraft) return;
    CDLevelUpResult& result = *CDLevelUpResult::Get();
    result.reward.Add({.rewardType = Ref_RewardType::CASH, .itemAmount = result.RewardValue()});
    // The icons start at the reward icon, or at the window itself if the layout has no such icon.
    result.reward.Fly((RewardIcon ? RewardIcon->GetNode() : GetNode()).GetPosition());
}

void VtUIWindowLevelUpResult::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // Stop the animation here, too, because a forced close skips OnHideActionStart.
    CancelCalls(AnimationCall);
    if (OpenContentsLayout) OpenContentsLayout->ClearLayout();
    // If the window was closed because the player is moving to another field or is crafting, show it again afterwards.
    const bool wasMissed = !std::exchange(hasBeenSeen, false) && VtGameStatus::IsPlaying();
    // Both flags are cleared whatever happens next, so the next showing starts afresh.
    const bool wasHiddenByCraft = std::exchange(isHiddenByCraft, false);  // IsCrafting() may be false again by now
    // After a forced close, OnHideActionStart hasn't run, so hasBeenSeen is still false and the
    // window counts as missed. It goes to the end of the queue, and the reward is kept for it.
    if (wasMissed && VtFieldChange::IsChanging()) {
        VtTask::AddTaskAtLast(AsTask(Task_ShowLevelUpResultWindow()));
        return;
    }
    // For example, if crafting hides the window, isHiddenByCraft is true and hasBeenSeen false.
    // The routine then starts even if the crafting mode has ended during the hide animation.
    if (wasMissed && (wasHiddenByCraft || IsCrafting())) {
        VtTask::StartRoutine(ShowAfterCrafting());
        return;
    }
    // Reached if the player has closed the window, or if the game closed it for a reason other
    // than the two above. No further showing follows, so the reward is no longer needed.
    CDLevelUpResult::Get()->ForgetReward();
    // During a new login, stop here. The login refreshes everything itself.
    if (!VtGameStatus::IsPlaying()) return;
    ShowUnlocked();
    VtTask::AddTaskAtNext(std::make_shared<VtTask_CashPromotionLvUp>());
}

void VtUIWindowLevelUpResult::OnButton_CloseLevelUpResultWindow() {
    CloseWindow();
    // Checked after closing. If the player was preparing to craft, the crafting steps go on from
    // here.
    if (VtUtil::IsExistModeNow({eVtUIMode::Craft_Ready})) VtCraftingStepMgr::Get()->CheckStepAfterCrafting();
}

void VtUIWindowLevelUpResult::OnButton_Share() {
    const CDUser* me = CDUser::Mine();
    // Shares the player's current level from LevelInfo, not the level stored for this window.
    if (VtUIWindowTimelineWrite* window = VtUIMode::WindowTimelineWrite(); window && me)
        window->SetGameFeedWrite_Levelup(Ref_GameFeed::LEVELUP, me->LevelInfo->UserLevel());
}

void VtUIWindowLevelUpResult::OnButton_ShareOrrinFeed() { VtUIMode::WindowOrrinShare().GetWindow(); }
