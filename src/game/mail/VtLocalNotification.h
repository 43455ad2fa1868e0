// Local notifications: the base class of the back ends, the Android back end, and the bridge to its plug-in.
#pragma once

#include <set>

#include "engine/base/Value.h"

struct VtLocalNotificationData {
    int32_t index = 0;  // the notification's id
    int32_t group = 0;
    std::string title, message;
    std::string ticker;  // the line in the status bar
    int32_t delaySeconds = 0;
    int32_t badgeNumber = 0;
};

class VtLocalNotification {
public:
    virtual ~VtLocalNotification() = default;
    virtual bool IsSupportedNotificationChannel() const { return false; }
    virtual bool IsSupportedStackNotification() const { return false; }
    virtual bool IsSupportedInboxStyle() const { return false; }
    virtual void Init() {}
    virtual void Set(const VtLocalNotificationData& data) = 0;
    virtual void Remove(int32_t id) = 0;
    virtual void RemoveAll() = 0;
};

class VtLocalNotificationAndroid final : public VtLocalNotification {
public:
    bool IsSupportedNotificationChannel() const override;
    bool IsSupportedStackNotification() const override;
    bool IsSupportedInboxStyle() const override;
    void Init() override;
    void Set(const VtLocalNotificationData& data) override;
    void Remove(int32_t id) override;
    void RemoveAll() override;
};

// Calls the functions of the Android plug-in by name. The ids of scheduled notifications are saved to a file, so that
// a later run can cancel them.
class TsNotificationBridge {
public:
    static void Init();
    static void SetMainActivityClassName();
    static void SetStyle(const std::string& iconL, const std::string& iconS, const std::string& soundName, bool vibrate,
                         bool sound);
    static void SetNotification(int32_t groupid, int32_t id, int32_t delaySeconds, const std::string& title,
                                const std::string& message, const std::string& ticker);
    // Like the overload above, but uses a notification channel, if the device has channels.
    static void SetNotification(int32_t groupid, int32_t id, const std::string& channelId,
                                const std::string& channelName, int32_t channelImportance, int32_t delaySeconds,
                                const std::string& title, const std::string& message, const std::string& ticker);
    static void CancelNotification(int32_t id);
    static void CancelAll();
    static void LoadNotification();
    static void SaveNotification();

    static inline std::string m_iconSmall = "app_icon", m_iconLarge = "app_icon", m_soundName;
    static inline bool m_enableSound = false, m_enableVibrate = false;
    static inline bool m_isSupportedNotificationChannel = false;
    static inline bool m_isSupportedStackNotification = false;
    static inline bool m_isSupportedInboxStyle = false;
    // The class names of the plug-in and the main activity in the Android build.
    static inline std::string m_FullClassName = "velmora.notification.NotificationBridge";
    static inline std::string m_MainActivityClassName = "velmora.client.MainActivity";

private:
    static constexpr char PREF_SAPERATOR = '|';

    static Value JavaClassCallStatic(const std::string& methodName, Value::Items args = Value::Items::Empty());
    static void Register(int32_t id);

    static inline std::set<int32_t> m_register;
};
