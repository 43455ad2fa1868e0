/*
 * Fills one row from the CDQuestRetention in its draw data and passes the clicks on to
 * QuestActions. The click handlers and ActionMinusItem get the quest through Page(), and do
 * nothing while the row has no data. A finished quest is shown in two stages: ActionMinusItem
 * plays the hand-in and tells how long to wait, and PlayReward then shows the rewards.
 */
#include "game/quest/book/VtUILayoutQuestRetentionSlot.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/quest/book/CDQuestInfo.h"
#include "game/quest/book/CDQuestRetention.h"
#include "game/quest/book/FinishedQuest.h"
#include "game/quest/book/QuestActions.h"
#include "game/quest/book/QuestPage.h"
#include "game/quest/book/VtRequestQuest.h"
#include "game/quest/book/VtUIWindowQuestRetentionMain.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutQuestRetentionSlot, VtUILayoutDrawItem, FIELD(ObjectHandlerStepIcon), FIELD(RewardInfos),
         FIELD(objMinusItem))
HANDLERS(VtUILayoutQuestRetentionSlot, HANDLER(OnClickShortCut1), HANDLER(OnClickShortCut2), HANDLER(OnClickShortCut3),
         HANDLER(OnClickPassStep1), HANDLER(OnClickPassStep2), HANDLER(OnClickPassStep3), HANDLER(OnClickQuestComplete))

namespace {

// Paying for a step and finishing a quest require this. The shortcuts don't, so they work without
// it.
bool IsOfferOpen() {
    const VtUIWindowQuestRetentionMain* window = VtUIMode::WindowQuestRetentionMain().IfShown();
    return window && window->IsOpen();
}

}  // namespace

eVtLayoutSpawnResult VtUILayoutQuestRetentionSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    SetContext(data->Context);
    // QuestPage only refers to the lists and the page, so it is built for this one call and not
    // kept.
    QuestPage{*data->Context, ObjectHandlerStepIcon, RewardInfos, GetListRect(*this)}.Show(*data->Context->QuestInfo);
    EventExecuteUpdateInfo();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutQuestRetentionSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    // The objects were spawned for this quest's steps. They must go before the row is used for
    // another quest.
    for (const Ref<VtObjectHandler>& icon : ObjectHandlerStepIcon)
        if (icon) icon->DespawnObject(false);
}

CDQuestRetention* VtUILayoutQuestRetentionSlot::Page() const {
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    return data ? data->Context.get() : nullptr;
}

void VtUILayoutQuestRetentionSlot::OnClickShortCut(int32_t index) {
    if (const CDQuestRetention* page = Page()) QuestActions::OpenShortCut(*page->QuestInfo, index, *page, true);
}

void VtUILayoutQuestRetentionSlot::SetPopupPass(int32_t index) {
    if (const CDQuestRetention* page = Page(); page && IsOfferOpen())
        QuestActions::PassStep(*page->QuestInfo, index, this);
}

void VtUILayoutQuestRetentionSlot::OnClickQuestComplete() {
    const CDQuestRetention* page = Page();
    if (!page || !IsOfferOpen()) return;
    // The id is copied for the callback, because the row may show another quest, or none, by the
    // time the player confirms.
    const int32_t questId = page->QuestInfo->m_QuestId;
    QuestActions::ConfirmCompletion(questId, this,
                                    [questId] { VtTask::Request(VtRequest::_CompleteFinishQuestReq(questId)); });
}

float VtUILayoutQuestRetentionSlot::ActionMinusItem() {
    CDQuestRetention* page = Page();
    if (!page) return 0;
    // The quest is already finished, so the page stops offering its completion before the effect
    // starts.
    page->SetIsEnableComplate(false);
    return QuestActions::PlayHandIn(*page->QuestInfo, objMinusItem);
}

void VtUILayoutQuestRetentionSlot::PlayReward(FinishedQuest& done) {
    done.ShowRewardsIn(RewardInfos, GetListRect(*this));
    done.gains.Fly(GetNode().GetPosition());
}
