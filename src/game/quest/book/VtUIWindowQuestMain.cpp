/*
 * Shows one quest at a time, identified by mQuestID, and sends the player's choices to the server.
 * Opening by ID decides between the cut scene and the page, and the overload that takes the quest
 * fills the shared CDQuestMain, the context of the window. After a change in CDQuest,
 * UpdateQuestInfo looks the quest up again by its ID and refills the page, while OnUpdateUI runs
 * the countdown. OutQuestNpc works with mQuestID, so it has to be called before that ID changes.
 */
#include "game/quest/book/VtUIWindowQuestMain.h"

#include "core/state/VtNetworkState.h"
#include "core/tasks/VtTask.h"
#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/characters/VtNPCManager.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/player/CDUser.h"
#include "game/quest/book/CDQuest.h"
#include "game/quest/book/CDQuestInfo.h"
#include "game/quest/book/CDQuestMain.h"
#include "game/quest/book/CDQuestStepInfo.h"
#include "game/quest/book/QuestActions.h"
#include "game/quest/book/QuestPage.h"
#include "game/quest/book/VtRequestQuest.h"
#include "game/quest/book/VtUIWindowQuestCutScene.h"
#include "game/quest/book/VtUIWindowRoomQuest.h"
#include "game/shop/CDShop.h"
#include "game/shop/gift/VtUIWindowPopupPurchase.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/quest.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowQuestMain, VtUIWindow, FIELD(ObjectHandler), FIELD(ObjectHandlerStepIcon), FIELD(RewardInfos),
         FIELD(objMinusItem))
HANDLERS(VtUIWindowQuestMain, HANDLER(OnClickShortCut1), HANDLER(OnClickShortCut2), HANDLER(OnClickShortCut3),
         HANDLER(OnClickPassStep1), HANDLER(OnClickPassStep2), HANDLER(OnClickPassStep3), HANDLER(OnClickPrevQuest),
         HANDLER(OnClickNextQuest), HANDLER(OnClickCutScene), HANDLER(OnClickExit), HANDLER(OnClickQuestComplete),
         HANDLER(Call_StepComplete))

void VtUIWindowQuestMain::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    SetContext(CDQuestMain::Get());
}

void VtUIWindowQuestMain::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(CDQuestMain::Get());  // again, because a new login creates a new CDQuestMain
    CDShop::Get()->CheckShopItemInfo();
    // OnHideAfter doesn't remove this handler, so UpdateQuestInfo itself checks that the window is
    // shown.
    if (CDUser* me = CDUser::Mine()) me->Quest->OnChanged.AddOnce({this, &VtUIWindowQuestMain::UpdateQuestInfo});
    UpdateQuestInfo();
}

VtUIWindowQuestMain::eSetQuestInfoResult VtUIWindowQuestMain::SetQuestInfo(int32_t QuestID) {
    const CDUser* me = CDUser::Mine();
    const std::shared_ptr<CDQuestInfo> quest = me ? me->Quest->GetQuestInfo(QuestID) : nullptr;
    // The quest that was opened before stays the current one.
    if (!quest) return eSetQuestInfoResult::None;
    mQuestID = QuestID;
    // A step chosen in the previous quest must not be paid for under the new mQuestID.
    PassStepId = 0;
    // While this is set, the page can be filled behind the cut scene without reporting the quest
    // as read. QuestStepCheck clears it, and when the scene's window hides, it fills the page
    // again, which sends the report.
    isBeforeCutScene = quest->IsNew && QuestActions::HasCutScene(QuestID);
    if (isBeforeCutScene) {
        if (VtUIWindowQuestCutScene* scene = VtUIMode::WindowQuestCutScene()) scene->OpenCutScene(quest);
        return eSetQuestInfoResult::CutSceneMode;
    }
    VtUIMode::Begin(eVtUIMode::Quest, VtUIMode::useWindowTask);
    SetQuestInfo(quest);
    return eSetQuestInfoResult::QuestMode;
}

void VtUIWindowQuestMain::SetQuestInfo(const std::shared_ptr<CDQuestInfo>& QuestInfo) {
    if (!QuestInfo || !QuestInfo->QuestData()) return;
    CDQuestMain& page = *CDQuestMain::Get();
    QuestPage{page, ObjectHandlerStepIcon, RewardInfos}.Show(*QuestInfo);
    ShowNpc(*QuestInfo);
    page.SetIsLimitTime(QuestInfo->HasLimitTime());
    QuestShortCut();
    // Comes last, when all values of the page are set.
    EventExecuteUpdateInfo();
    constexpr bool mayRepeat = true;  // this function can run again before the server replies
    if (QuestInfo->IsNew && !isBeforeCutScene)
        VtTask::Request(VtRequest::_ReadQuestReq(QuestInfo->m_QuestId), mayRepeat);
}

void VtUIWindowQuestMain::ShowNpc(const CDQuestInfo& quest) {
    // The caller has checked that QuestData isn't null.
    const DBC_QuestInfoTable& row = *quest.QuestData();
    const Row<DBC_NpcData> npc = DBC_NpcData::GetData(row.ReqNpcId, true);
    CDQuestMain::Get()->SetNpcName(npc ? npc->GetNpcName() : Text(""));
    CDQuestMain::Get()->SetNpcIconName(npc ? npc->NpcIcon : Text(""));
    // This runs at each update of the page. The villager is spawned again only if a different one
    // is needed, so an update doesn't restart him.
    if (!ObjectHandler || ObjectHandler->DisplayNpcID == row.ReqNpcId) return;
    ObjectHandler->SetDisplayType(VtObjectHandler::eDisplay::Npc);
    ObjectHandler->DisplayNpcID = row.ReqNpcId;
    if (!row.ReqNpcAnim.empty()) ObjectHandler->SettingStartAnimInfo(row.ReqNpcAnim);
    ObjectHandler->SpawnObject();
}

void VtUIWindowQuestMain::UpdateQuestInfo() {
    if (IsShowWindow()) SetQuestInfo(GetQuest());
}

std::shared_ptr<CDQuestInfo> VtUIWindowQuestMain::GetQuest() const {
    const CDUser* me = CDUser::Mine();
    return me && mQuestID != 0 ? me->Quest->GetQuestInfo(mQuestID) : nullptr;
}

// Finds the previous and the next quest in the HUD's list. The list isn't updated while it is folded, so it may still
// contain finished quests, which are skipped.
void VtUIWindowQuestMain::QuestShortCut() {
    // 0 means that there is no neighbour, and MoveToQuest ignores it. If the HUD holds the quests
    // 10, 20 and 30, where 10 is finished and 20 is open, previous stays 0 and next becomes 30. If
    // the open quest isn't in the list, both stay 0.
    int32_t previous = 0, next = 0;
    const CDUser* me = CDUser::Mine();
    if (const VtUIWindowRoomQuest* list = me ? VtUIMode::WindowRoomQuest().Get() : nullptr) {
        // This is a copy, because erase_if would otherwise remove quests from the HUD's own list.
        auto quests = list->QuestInfoList;
        std::erase_if(quests, [me](const auto& quest) { return !me->Quest->GetQuestInfo(quest->m_QuestId); });
        const auto here = std::ranges::find(quests, mQuestID, [](const auto& quest) { return quest->m_QuestId; });
        if (here != quests.end()) {
            if (here != quests.begin()) previous = (*std::prev(here))->m_QuestId;
            if (std::next(here) != quests.end()) next = (*std::next(here))->m_QuestId;
        }
    }
    CDQuestMain::Get()->SetPrevQuestID(previous);
    CDQuestMain::Get()->SetNextQuestID(next);
}

void VtUIWindowQuestMain::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    CDQuestMain& page = *CDQuestMain::Get();
    if (mQuestID == 0 || !page.IsLimitTime()) return;
    const std::shared_ptr<CDQuestInfo> quest = GetQuest();
    // A quest that is gone counts as having no time left. The cast below drops fractions, so the
    // time is up as soon as less than one second remains.
    const TimeSpan left = quest ? quest->endDateTime - VtNetworkState::CalculateServerUtcNow() : TimeSpan();
    const int64_t seconds = std::chrono::duration_cast<std::chrono::seconds>(left).count();
    if (seconds >= 1) return page.SetRemainTime(VtUtil::GetLabelTime(seconds));
    page.SetRemainTime(VtString::Get(Ref_GameString::Time_Expired));
    // A quest that can be finished stays open after its time, so that the player can still
    // complete it.
    if (quest && quest->IsEnableComplete) return;
    // Makes the next frames return at the top. Otherwise each frame during the 0.2 seconds would
    // schedule another exit.
    page.SetIsLimitTime(false);
    CallLater(0.2f, [this] { OnClickExit(); });
}

void VtUIWindowQuestMain::OnClickPrevQuest() { MoveToQuest(CDQuestMain::Get()->PrevQuestID()); }

void VtUIWindowQuestMain::OnClickNextQuest() { MoveToQuest(CDQuestMain::Get()->NextQuestID()); }

void VtUIWindowQuestMain::MoveToQuest(int32_t questId) {
    if (questId == 0) return;
    // Must run before SetQuestInfo replaces mQuestID, or it would name the wrong quest.
    OutQuestNpc();
    SetQuestInfo(questId);
}

void VtUIWindowQuestMain::OnClickCutScene() {
    if (VtUIWindowQuestCutScene* scene = VtUIMode::WindowQuestCutScene()) scene->OpenCutScene(GetQuest());
}

void VtUIWindowQuestMain::OnClickExit() {
    OutQuestNpc();
    VtUIMode::End(eVtUIMode::Quest, VtUIMode::useWindowTask);
    mQuestID = 0;
}

// Unlike OnClickExit, this keeps mQuestID, so OnShowAfter can show the same quest when the window
// comes back.
void VtUIWindowQuestMain::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    ComesUnasked = false;
    for (const Ref<VtObjectHandler>& icon : ObjectHandlerStepIcon)
        if (icon) icon->DespawnObject(false);
    if (!ObjectHandler) return;
    ObjectHandler->DespawnObject(false);
    // Makes ShowNpc spawn the villager again, even if the same one is needed.
    ObjectHandler->DisplayNpcID = 0;
}

void VtUIWindowQuestMain::OutQuestNpc() {
    if (VtNPCManager* npcs = VtNPCManager::Get()) npcs->OutQuestNPC(mQuestID);
}

void VtUIWindowQuestMain::SetShortCut(int32_t nIndex) {
    const std::shared_ptr<CDQuestInfo> quest = GetQuest();
    // The villager leaves only if OpenShortCut reports success.
    if (quest && QuestActions::OpenShortCut(*quest, nIndex, *CDQuestMain::Get(), false)) OutQuestNpc();
}

void VtUIWindowQuestMain::SetPopupPass(int32_t nIndex) {
    const std::shared_ptr<CDQuestInfo> quest = GetQuest();
    const std::shared_ptr<CDQuestStepInfo>* step = quest ? quest->QuestStepInfoList.At(nIndex) : nullptr;
    if (!step) return;
    // Kept for Call_StepComplete, which takes no arguments. The second skip button passes nIndex
    // 1, so the StepId of the second step is stored. A missing step returns above and leaves the
    // old value.
    PassStepId = (*step)->StepId;
    QuestActions::PassStep(*quest, nIndex, this);
}

void VtUIWindowQuestMain::Call_StepComplete() {
    if (VtUIWindowPopupPurchase* popup = VtUIMode::WindowPopupPurchase().IfShown()) popup->CloseWindow();
    if (mQuestID != 0 && PassStepId != 0)
        VtTask::Request(VtRequest::_CompleteQuestStepUsingMoneyReq(mQuestID, PassStepId));
}

void VtUIWindowQuestMain::QuestStepCheck() {
    // Cleared before the quest is looked up, so the flag doesn't stay set if the quest is gone.
    isBeforeCutScene = false;
    const std::shared_ptr<CDQuestInfo> quest = GetQuest();
    if (!quest) return;
    for (const auto& step : quest->QuestStepInfoList) {
        const Row<DBC_QuestStepTable> row = step->StepData();
        // Steps that are already complete are left out, so watching the scene again sends nothing
        // for them.
        if (!step->IsComplete && row && row->StepType == Ref_StepType::SHOW_CUTSCENE)
            VtTask::Request(VtRequest::_DoQuest(step->StepId, DoQuestReq::Type::showCutscene));
    }
}

void VtUIWindowQuestMain::OnClickQuestComplete() {
    // The ID is copied at the tap, so the request names the quest the player confirmed, even if
    // mQuestID has changed by then.
    QuestActions::ConfirmCompletion(mQuestID, this, [this, questId = mQuestID] {
        OutQuestNpc();
        VtTask::Request(VtRequest::_CompleteFinishQuestReq(questId));
    });
}

float VtUIWindowQuestMain::ActionMinusItem(const CDQuestInfo& quest) {
    CDQuestMain::Get()->SetIsEnableComplate(false);
    return QuestActions::PlayHandIn(quest, objMinusItem);
}

int32_t VtUIWindowQuestMain::CurrentQuestRequireCount(int32_t CurrentTargetItemId) const {
    return CDQuest::RequiredByShortCut(CurrentTargetItemId);
}
