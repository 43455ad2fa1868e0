// The mailbox and the reminders on the way through start-up.
#include "platform/mail/VtLocalNotificationMgr.h"
#include "platform/mail/VtNetNimboMsg_Post.h"
#include "startup/GameRooms.h"

namespace {

// Initializing this constant runs the lambda once during static initialization, so the hooks are
// filled without a call from outside. Each manager is fetched only when its hook is called, not
// here.
const bool isInstalled = [] {
    PlayerRoom::loadUnreadMail = VtNetNimboMsg_Post::LoadUnreadMessage;
    PlayerRoom::startLocalNotifications = [] { VtLocalNotificationMgr::Get().Init(); };
    PlayerRoom::readPushOptions = [] { VtLocalNotificationMgr::Get().SetPushAlarm(); };
    PlayerRoom::setLocalNotifications = [] { VtLocalNotificationMgr::Get().SetNotificationAll(); };
    PlayerRoom::cancelLocalNotifications = [] { VtLocalNotificationMgr::Get().RemoveNotificationAll(); };
    return true;
}();

}  // namespace
