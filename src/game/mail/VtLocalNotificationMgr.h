// Schedules reminders for what finishes while the game is closed: crops, upgrades, shops, free lucky boxes, the hot-air
// balloon. The reminders are set when the game goes to the background, and cancelled when it returns. So they always
// match the home's state.
#pragma once

#include "core/state/VtGameReset.h"
#include "data/store/Row.h"
#include "game/mail/VtLocalNotification.h"

struct DBC_PushData;
struct ReminderSources;

class VtLocalNotificationMgr {
public:
    // The only instance. It is made on first use, with the back end for this device.
    static VtLocalNotificationMgr& Get();

    // Loads the reminders' texts from the tables, and reads the player's notification options.
    void Init();
    // Call after the player changes the options for reminders or night-time reminders.
    void SetPushAlarm();
    // Replaces all reminders.
    void SetNotificationAll(const ReminderSources& sources);
    void RemoveNotificationAll();

    // Whether the time after this delay is between 21:00 and 08:00 local time.
    static bool IsInNight(int32_t delaySeconds);

    // The names of the application's icon resources.
    const std::string& iconBig() const { return m_iconBig; }
    const std::string& iconSmall() const { return m_iconSmall; }
    const std::string& soundName() const { return m_sound; }

private:
    static constexpr int32_t nightBegin = 21, nightEnd = 8;
    static constexpr int32_t Group = -1000;

    void CreateInstance_LocalNoti();
    VtLocalNotificationData CreateLocalNotificationData();
    template <class... Inserted>
    void Add(Row<DBC_PushData> text, double delaySeconds, int32_t leastDelay, const Inserted&... inserted);
    void AddFieldObjects(const ReminderSources& sources);
    void AddLuckyBoxes(const ReminderSources& sources);

    static std::unique_ptr<VtLocalNotificationMgr> m_instance;
    static const VtGameReset reset;
    Row<DBC_PushData> m_dbcPush_Farm = nullptr, m_dbcPush_Upgrade = nullptr, m_dbcPush_NpcShop = nullptr,
                      m_dbcPush_FreeLuckyBox = nullptr, m_dbcPush_AirBalloon = nullptr;
    std::string m_iconBig = "app_icon", m_iconSmall = "app_icon", m_sound;
    std::unique_ptr<VtLocalNotification> m_localNoti;
    std::vector<VtLocalNotificationData> m_NotificationList;  // about to be scheduled
    int32_t m_index = 0;                                      // the id of the latest reminder
    bool m_bUsePush = false, m_bUsePushAtNight = false;
};
