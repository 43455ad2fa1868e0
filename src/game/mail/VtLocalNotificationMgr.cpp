/*
 * Turns the waits in a ReminderSources record into reminders and hands them to the device's
 * notification back end. Get makes the instance and the back end, but the text rows stay null
 * until Init has run, and Add drops a reminder without a row. SetNotificationAll cancels what was
 * set before, collects the new reminders through Add, sorts them by delay, and schedules those
 * that the night option lets through.
 */
#include "game/mail/VtLocalNotificationMgr.h"

#include <map>

#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/state/VtNetworkState.h"
#include "data/text/VtString.h"
#include "game/mail/ReminderSources.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PushData.h"
#include "generated/enums/Ref_PushData.h"

std::unique_ptr<VtLocalNotificationMgr> VtLocalNotificationMgr::m_instance;
const VtGameReset VtLocalNotificationMgr::reset(VtGameReset::Application, [] { m_instance.reset(); });

VtLocalNotificationMgr& VtLocalNotificationMgr::Get() {
    if (!m_instance) {
        m_instance = std::make_unique<VtLocalNotificationMgr>();
        // m_instance is already assigned here, so a call of Get during the set-up returns this
        // object and doesn't build a second one.
        m_instance->CreateInstance_LocalNoti();
    }
    return *m_instance;
}

void VtLocalNotificationMgr::CreateInstance_LocalNoti() {
    m_localNoti = std::make_unique<VtLocalNotificationAndroid>();
    m_iconSmall = "ic_velmoranoti";
    m_sound = "push";
    m_localNoti->Init();
}

void VtLocalNotificationMgr::Init() {
    const auto find = [](Ref_PushData id) { return DBC_PushData::GetData(int32_t(id), true); };
    m_dbcPush_Farm = find(Ref_PushData::FARMING_PUSH);
    m_dbcPush_Upgrade = find(Ref_PushData::UPGRADE_PUSH);
    m_dbcPush_NpcShop = find(Ref_PushData::NPCSHOP_PUSH);
    m_dbcPush_FreeLuckyBox = find(Ref_PushData::GACHA_PUSH);
    m_dbcPush_AirBalloon = find(Ref_PushData::ARRIVAL_HAB_NOTICE);
    SetPushAlarm();
}

void VtLocalNotificationMgr::SetPushAlarm() {
    VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
    if (!files) return;
    m_bUsePush = files->GameOption().Push_Alarm_ON();
    m_bUsePushAtNight = files->GameOption().Push_Night_ON();
}

void VtLocalNotificationMgr::RemoveNotificationAll() {
    if (m_localNoti) m_localNoti->RemoveAll();
    m_index = 0;
}

void VtLocalNotificationMgr::SetNotificationAll(const ReminderSources& sources) {
    // Cancelling comes before the check of the option, so a player who has turned reminders off
    // also loses those set earlier.
    RemoveNotificationAll();
    if (!m_bUsePush || !m_localNoti) return;
    AddFieldObjects(sources);
    // The minimum of an empty list is undefined, hence the check. Add cuts off the fraction, so
    // the added half rounds to the nearest second: 59.6 becomes 60.1, then 60.
    if (!sources.npcShopWaits.empty()) Add(m_dbcPush_NpcShop, std::ranges::min(sources.npcShopWaits) + 0.5, 0);
    AddLuckyBoxes(sources);
    if (sources.airBalloonWait) Add(m_dbcPush_AirBalloon, *sources.airBalloonWait, 1);
    std::ranges::stable_sort(m_NotificationList, {}, &VtLocalNotificationData::delaySeconds);

    // Some devices show only the latest notification. For them, each message also contains all earlier messages.
    const bool isJoined = m_localNoti->IsSupportedInboxStyle() && !m_localNoti->IsSupportedStackNotification();
    std::string joined;
    for (VtLocalNotificationData& data : m_NotificationList) {
        // A reminder due at night is dropped, not postponed, and its text doesn't enter the joined
        // messages either.
        if (!m_bUsePushAtNight && IsInNight(data.delaySeconds)) continue;
        if (isJoined) {
            // The joined text grows with each reminder, latest first. For A, B and C in order of
            // delay, B shows "B, A" and C shows "C, B, A", one per line.
            if (!joined.empty()) data.message += "\n" + joined;
            joined = data.message;
        }
        data.badgeNumber = 1;
        m_localNoti->Set(data);
    }
    m_NotificationList.clear();
}

bool VtLocalNotificationMgr::IsInNight(int32_t delaySeconds) {
    const int hour = VtTimeSystem::UtcToLocal(VtTimeSystem::UtcNow() + std::chrono::seconds(delaySeconds)).Hour();
    // The night spans midnight, so one of the two tests is enough: 23 passes the first and 3 the
    // second, while 8 and 20 pass neither.
    return hour >= nightBegin || hour < nightEnd;
}

VtLocalNotificationData VtLocalNotificationMgr::CreateLocalNotificationData() {
    return {.index = ++m_index, .group = Group};
}

// Adds a reminder to the list, unless it would be due sooner than leastDelay.
template <class... Inserted>
void VtLocalNotificationMgr::Add(Row<DBC_PushData> text, double delaySeconds, int32_t leastDelay,
                                 const Inserted&... inserted) {
    // Converting a double that is out of range to int32_t is undefined, so it is clamped first. An
    // hour-old end time, -3600, becomes -1, which is below both limits used here, 0 and 1.
    const int32_t delay = int32_t(std::clamp(delaySeconds, -1.0, double(INT32_MAX)));
    if (!text || delay < leastDelay) return;
    VtLocalNotificationData data = CreateLocalNotificationData();
    data.title = text->GetPushTitle();
    data.message = text->GetPushDesc();
    if constexpr (sizeof...(inserted) > 0) data.message = VtString::GetWithFormat(text->GetPushDesc(), inserted...);
    data.ticker = data.message;
    data.delaySeconds = delay;
    m_NotificationList.push_back(std::move(data));
}

void VtLocalNotificationMgr::AddFieldObjects(const ReminderSources& sources) {
    // All plots with the same crop share one reminder, which is due when the first of them is ready.
    Dict<int32_t, float> crops;
    for (const ReminderSources::Crop& crop : sources.crops) {
        const float* first = crops.Find(crop.Farm_ID);
        // For plots with 300 and 120 seconds left, the crop keeps 120.
        if (!first || crop.remainSeconds < *first) crops.Set(crop.Farm_ID, crop.remainSeconds);
    }
    for (const auto& [farmId, remain] : crops)
        if (const Row<DBC_FarmData> farm = remain > 0 ? DBC_FarmData::GetData(farmId, true) : nullptr)
            Add(m_dbcPush_Farm, remain + 0.5, 0, std::string(farm->GetName()));

    Dict<int32_t, Date> upgrades;
    for (const ReminderSources::Upgrade& upgrade : sources.upgrades) upgrades.Set(upgrade.Item_ID, upgrade.endTime);
    for (const auto& [itemId, endTime] : upgrades) {
        const double remain = std::chrono::duration<double>(endTime - VtTimeSystem::UtcNow()).count();
        if (const Row<DBC_ItemData> item = remain > 0 ? DBC_ItemData::GetData(itemId, true) : nullptr)
            Add(m_dbcPush_Upgrade, remain + 0.5, 1, std::string(item->GetName()), int32_t(item->Grade) + 1);
    }
}

void VtLocalNotificationMgr::AddLuckyBoxes(const ReminderSources& sources) {
    const Date now = VtNetworkState::CalculateServerUtcNow();
    for (const VtLuckyBoxMgr::FreeBox& box : sources.freeLuckyBoxes)
        if (box.remainCount >= 1 && box.remainCount < box.maxCount)
            Add(m_dbcPush_FreeLuckyBox, std::chrono::duration<double>(box.rechargeTime - now).count(), 1);
}
