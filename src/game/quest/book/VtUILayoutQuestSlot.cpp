/*
 * Draws one quest in the list and keeps its countdown running. Spawning the row fills it through
 * SetSlotInfo, which ends with ShowRemainTime; that method then calls itself again through a timer
 * until the time is up or the row is despawned. An expired quest is removed from the player's book
 * by a delayed call, unless it can be finished. The flags bNewAnim and bClearAnim live in the
 * quest, not in the row, so an announcement isn't repeated when the row is filled again.
 */
#include "game/quest/book/VtUILayoutQuestSlot.h"

#include "core/state/VtNetworkState.h"
#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/player/CDUser.h"
#include "game/quest/book/CDQuest.h"
#include "game/quest/book/CDQuestInfo.h"
#include "game/quest/book/VtUIWindowQuestMain.h"
#include "game/quest/book/VtUIWindowRoomQuest.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Type_QuestType.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutQuestSlot, VtUILayoutDrawItem, FIELD(ObjectHandler), FIELD(NpcShieldFg), FIELD(NpcFg),
         FIELD(QuestGaugeFg), FIELD(Title), FIELD(LeftTimeValue), FIELD(WidgetRemainTime), FIELD(TagTimeAlarm),
         FIELD(TagClear), FIELD(TagNew), FIELD(eventTag), FIELD(GroupEvent), FIELD(QuestType), FIELD(GaugeProgress),
         FIELD(ColorTimeNormal), FIELD(ColorTimeAlarm))
HANDLERS(VtUILayoutQuestSlot, HANDLER(OnDrawItemClick), HANDLER(Empty))

using VtUtil::SetActive;
using VtUtil::SetLabelText;

namespace {

constexpr std::string_view Countdown = "Countdown";
// The last hour. The limit itself counts: 3600 seconds show the alarm, 3601 don't.
constexpr int64_t AlarmSeconds = 3600;

// Removes an expired quest, but not at once. The removal refills the list, and the list may still be filling this row.
// If the countdown has just ended, the row stays for one more second.
void RemoveExpired(VtUILayoutQuestSlot& slot, int32_t questId, bool wasCounting) {
    // Captures only the id and looks the quest up again, since the book may have changed by the
    // time the call runs.
    slot.CallLater(wasCounting ? 1 : 0, [questId] {
        CDUser* me = CDUser::Mine();
        const std::shared_ptr<CDQuestInfo> quest = me ? me->Quest->GetQuestInfo(questId) : nullptr;
        // A quest that is ready to be finished stays in the book, even after its time is up.
        if (quest && !quest->IsEnableComplete) me->Quest->RemoveQuest(questId);
    });
}

}  // namespace

eVtLayoutSpawnResult VtUILayoutQuestSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const ItemSlotData* data = GetDrawData<ItemSlotData>(); data && data->QuestInfo) {
        SetSlotInfo(*data->QuestInfo, data->Rect.Get());
        EventExecuteUpdateInfo();
    }
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutQuestSlot::SetSlotInfo(CDQuestInfo& quest, UIRect* rect) {
    const Row<DBC_QuestInfoTable> row = quest.QuestData();
    if (!row) return;
    if (ObjectHandler) {
        // The clipping, the display type and the villager's id are set first, because SpawnObject
        // uses them.
        ObjectHandler->ClippingRectSecond = rect;
        ObjectHandler->SetDisplayType(VtObjectHandler::eDisplay::Npc);
        ObjectHandler->DisplayNpcID = row->ReqNpcId;
        ObjectHandler->SpawnObject();
    }
    SetLabelText(Title.Get(), row->GetQuestTitle());
    const Color color = GetQuestTypeColor(row->QuestType);
    for (const Ref<Sprite>& part : {NpcFg, NpcShieldFg, QuestGaugeFg})
        if (part) part->SetColor(color);
    const bool isReady = quest.IsEnableComplete;
    SetActive(eventTag.Get(), row->QuestType == Type_QuestType::EVENTQUEST);
    SetActive(QuestType.Get(), row->QuestType == Type_QuestType::MAINQUEST);
    // At most one of the next three tags is shown: ready comes before new, and new before the
    // group. A new quest that is ready shows only TagClear; a read, unfinished quest with
    // QuestGroupId 5 shows only GroupEvent.
    SetActive(TagClear.Get(), isReady);
    SetActive(TagNew.Get(), quest.IsNew && !isReady);
    SetActive(GroupEvent.Get(), !quest.IsNew && !isReady && row->QuestGroupId != 0);
    // A ready quest shows a full gauge, whatever GetProgressValue returns.
    if (GaugeProgress) GaugeProgress->SetValue(isReady ? 1 : quest.GetProgressValue());
    PlayAnnouncement(quest);
    ShowRemainTime();
}

// The villager moves when the quest is new, and again when the quest can be finished. At other times, the villager
// stands still. This saves frame time, because the list is always on the screen.
void VtUILayoutQuestSlot::PlayAnnouncement(CDQuestInfo& quest) {
    // Each flag is used up only when its state holds, because && skips the exchange otherwise. So
    // bClearAnim stays set while the quest is unfinished, and still triggers the movement later.
    // Both flags are read before the check for ObjectHandler, so they are used up even in a row
    // without one.
    const bool isNew = quest.IsNew && std::exchange(quest.bNewAnim, false);
    const bool isReady = quest.IsEnableComplete && std::exchange(quest.bClearAnim, false);
    if (!ObjectHandler) return;
    if (isNew || isReady)
        ObjectHandler->SettingStartAnimInfo(quest.QuestData()->ReqNpcAnim);
    else if (VtSkelAnimControl* villager = ObjectHandler->SkelAnimControl())
        villager->SetPause(true);
}

void VtUILayoutQuestSlot::ShowRemainTime() {
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    const CDQuestInfo* quest = data ? data->QuestInfo.get() : nullptr;
    const bool hasLimit = quest && quest->HasLimitTime();
    SetActive(WidgetRemainTime.Get(), hasLimit);
    if (!hasLimit) return SetActive(TagTimeAlarm.Get(), false);
    const TimeSpan left = quest->endDateTime - VtNetworkState::CalculateServerUtcNow();
    // The cast cuts off toward zero. With 0.9 seconds left, or 0.5 seconds after the end, the
    // result is 0; 1.2 seconds after the end, it is -1.
    const int64_t seconds = std::chrono::duration_cast<std::chrono::seconds>(left).count();
    const bool isAlarm = seconds >= 1 && seconds <= AlarmSeconds;
    SetActive(TagTimeAlarm.Get(), isAlarm);
    if (LeftTimeValue) LeftTimeValue->SetColor(isAlarm ? ColorTimeAlarm : ColorTimeNormal);
    SetLabelText(LeftTimeValue.Get(),
                 seconds >= 1 ? Text(VtUtil::GetLabelTime(seconds)) : VtString::Get(Ref_GameString::Time_Expired));
    // In the last hour, the time is checked ten times a second, so a running countdown reaches 0
    // before it can skip to -1. Exactly 0 therefore counts as just ended, and the row shows the
    // expired text for a second. A lower value means that the quest had already expired, and its
    // removal isn't delayed further.
    if (seconds >= 1)
        CallLater(isAlarm ? 0.1f : 1, [this] { ShowRemainTime(); }, Countdown);
    else
        RemoveExpired(*this, quest->m_QuestId, seconds == 0);
}

// The colors are set in the window VtUIWindowRoomQuest. Without that window, or for other types,
// the result is Color(1).
Color VtUILayoutQuestSlot::GetQuestTypeColor(Type_QuestType type) {
    const VtUIWindowRoomQuest* list = VtUIMode::WindowRoomQuest();
    if (!list) return Color(1);
    switch (type) {
        case Type_QuestType::MAINQUEST:
            return list->QuestTypeMain;
        case Type_QuestType::SUBQUEST:
            return list->QuestTypeSub;
        case Type_QuestType::EVENTQUEST:
            return list->QuestTypeEvent;
        default:
            return Color(1);
    }
}

void VtUILayoutQuestSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    // Stops the chain of timers, which would otherwise go on updating a row that is no longer
    // shown.
    CancelCalls(Countdown);
    if (!ObjectHandler) return;
    // The villager's figure may be reused, so it mustn't stay paused.
    if (VtSkelAnimControl* villager = ObjectHandler->SkelAnimControl()) villager->SetPause(false);
    ObjectHandler->DespawnObject(false);
}

void VtUILayoutQuestSlot::OnDrawItemClick() {
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    if (!data) return;
    // Hides the tag at once, without waiting for a reply. The quest's own IsNew isn't changed
    // here.
    SetActive(TagNew.Get(), false);
    if (VtUIWindowQuestMain* book = VtUIMode::WindowQuestMain()) book->SetQuestInfo(data->QuestInfo->m_QuestId);
}
