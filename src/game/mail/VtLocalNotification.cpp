/*
 * Schedules and cancels Android notifications through a plug-in and remembers their ids across
 * runs. VtLocalNotificationAndroid forwards its calls to the static TsNotificationBridge, which
 * holds the style settings, the device's abilities and the set of registered ids. Init must run
 * first: it loads the saved ids and asks the plug-in what the device supports. After that, each
 * change to the set is written back to the file.
 */
#include "game/mail/VtLocalNotification.h"

#include <sstream>

#include "core/files/LocalRecords.h"
#include "core/files/VtUtilPath.h"
#include "core/files/VtXmlFiles.h"
#include "core/settings/Constants.h"
#include "core/text/ReadNumber.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "game/mail/VtLocalNotificationMgr.h"

// This and the two below report false until Init has asked the plug-in.
bool VtLocalNotificationAndroid::IsSupportedNotificationChannel() const {
    return TsNotificationBridge::m_isSupportedNotificationChannel;
}
bool VtLocalNotificationAndroid::IsSupportedStackNotification() const {
    return TsNotificationBridge::m_isSupportedStackNotification;
}
bool VtLocalNotificationAndroid::IsSupportedInboxStyle() const { return TsNotificationBridge::m_isSupportedInboxStyle; }

void VtLocalNotificationAndroid::Init() {
    // The manager's settings must be in the bridge before its Init, which sends them on through
    // SetStyle.
    const VtLocalNotificationMgr& manager = VtLocalNotificationMgr::Get();
    TsNotificationBridge::m_iconLarge = manager.iconBig();
    TsNotificationBridge::m_iconSmall = manager.iconSmall();
    TsNotificationBridge::m_soundName = manager.soundName();
    TsNotificationBridge::m_enableSound = TsNotificationBridge::m_enableVibrate = true;
    TsNotificationBridge::Init();
}

void VtLocalNotificationAndroid::Set(const VtLocalNotificationData& data) {
    TsNotificationBridge::SetNotification(data.group, data.index, data.delaySeconds, data.title, data.message,
                                          data.ticker);
}
void VtLocalNotificationAndroid::Remove(int32_t id) { TsNotificationBridge::CancelNotification(id); }
void VtLocalNotificationAndroid::RemoveAll() { TsNotificationBridge::CancelAll(); }

Value TsNotificationBridge::JavaClassCallStatic(const std::string& methodName, Value::Items args) {
    return Device::Get().CallPlugin(m_FullClassName, methodName, args);
}

void TsNotificationBridge::Init() {
    // Restores the ids of earlier runs, without which CancelAll would miss their notifications.
    LoadNotification();
    m_isSupportedNotificationChannel = JavaClassCallStatic("IsSupportedNotificationChannel").ToBool();
    m_isSupportedStackNotification = JavaClassCallStatic("IsSupportedStackNotification").ToBool();
    m_isSupportedInboxStyle = JavaClassCallStatic("IsSupportedInboxStyle").ToBool();
    SetMainActivityClassName();
    SetStyle(m_iconLarge, m_iconSmall, m_soundName, m_enableVibrate, m_enableSound);
}

void TsNotificationBridge::SetMainActivityClassName() {
    JavaClassCallStatic("SetMainActivityClassName", {m_MainActivityClassName});
}

void TsNotificationBridge::SetStyle(const std::string& iconL, const std::string& iconS, const std::string& soundName,
                                    bool vibrate, bool sound) {
    // The two switches go to the plug-in as the numbers 0 or 1.
    JavaClassCallStatic("SetStyle", {iconL, iconS, soundName, int32_t(vibrate), int32_t(sound)});
}

void TsNotificationBridge::SetNotification(int32_t groupid, int32_t id, int32_t delaySeconds, const std::string& title,
                                           const std::string& message, const std::string& ticker) {
    // The delay is sent in milliseconds and widened before multiplying: 30 days are 2,592,000
    // seconds, and 2,592,000,000 no longer fits into 32 bits.
    JavaClassCallStatic("SetNotification", {groupid, id, int64_t(delaySeconds) * 1000, title, message, ticker});
    Register(id);
}

void TsNotificationBridge::SetNotification(int32_t groupid, int32_t id, const std::string& channelId,
                                           const std::string& channelName, int32_t channelImportance,
                                           int32_t delaySeconds, const std::string& title, const std::string& message,
                                           const std::string& ticker) {
    // Without channels the three channel arguments are dropped, and the other overload also
    // registers the id.
    if (!m_isSupportedNotificationChannel) return SetNotification(groupid, id, delaySeconds, title, message, ticker);
    JavaClassCallStatic("SetNotification", {groupid, id, channelId, channelName, channelImportance,
                                            int64_t(delaySeconds) * 1000, title, message, ticker});
    Register(id);
}

void TsNotificationBridge::CancelNotification(int32_t id) {
    JavaClassCallStatic("CancelNotification", {id});
    // The plug-in is asked to cancel even an unregistered id, but the file is rewritten only if
    // the set changed.
    if (m_register.erase(id)) SaveNotification();
}

void TsNotificationBridge::CancelAll() {
    // Cancels one by one, so this reaches only the registered ids; the set may be cleared only
    // afterwards.
    for (int32_t id : m_register) JavaClassCallStatic("CancelNotification", {id});
    m_register.clear();
    SaveNotification();
}

void TsNotificationBridge::Register(int32_t id) {
    // Scheduling an id again leaves the set as it is and saves a write.
    if (m_register.insert(id).second) SaveNotification();
}

void TsNotificationBridge::LoadNotification() {
    m_register.clear();
    const std::string path = VtUtil::pathForDocumentsFile(Constants::FILE_LOCALNOTIFICATION);
    if (!Files::Exists(path)) return;
    const auto stored = VtNetConstants::LoadXml<VtLocalNotificationXml>(path);
    // A file that fails to load is treated like an empty list.
    std::istringstream ids(stored ? std::string(stored->ids) : std::string());
    for (std::string id; std::getline(ids, id, PREF_SAPERATOR);)
        if (const std::optional<int32_t> number = ReadNumber<int32_t>(id)) m_register.insert(*number);
}

void TsNotificationBridge::SaveNotification() {
    std::string ids;
    // The separator goes before each id but the first, so 4 and 7 become "4|7", the form that
    // LoadNotification splits.
    for (int32_t id : m_register) ids += (ids.empty() ? "" : std::string(1, PREF_SAPERATOR)) + std::to_string(id);
    VtNetConstants::SaveXmlLater(VtUtil::pathForDocumentsFile(Constants::FILE_LOCALNOTIFICATION),
                                 VtLocalNotificationXml{ids});
}
