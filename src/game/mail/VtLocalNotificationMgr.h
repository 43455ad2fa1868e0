// Reminds the player of what gets done at home while the game is closed: crops, upgrades, shops, boxes, the balloon.
// All reminders are set when the game goes to the background and cancelled when it comes back, so only those for the
// present state of the home are ever pending.
#pragma once

#include "core/VtGameReset.h"
#include "data/Row.h"
#include "game/mail/VtLocalNotification.h"

struct DBC_PushData;
struct ReminderSources;
enum class Ref_PushData : int32_t;

class VtLocalNotificationMgr {
public:
    // Made with the device's back end on first use.
    static VtLocalNotificationMgr& Get();

    // Takes its texts from the tables, and the player's switches.
    void Init();
    // After the player has changed them: whether there are reminders, and whether also at night.
    void SetPushAlarm();
    // Replaces all reminders: with those for the player's present state, or for the given one.
    void SetNotificationAll();
    void SetNotificationAll(const ReminderSources& sources);
    void RemoveNotificationAll();

    // From nine in the evening until eight in the morning, where the device is.
    static bool IsInNight(int32_t delaySeconds);

    // Resources of the application.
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
    std::vector<VtLocalNotificationData> m_NotificationList;  // of the pass that is being made
    int32_t m_index = 0;                                      // the last id
    bool m_bUsePush = false, m_bUsePushAtNight = false;
};
