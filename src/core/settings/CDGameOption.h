// The player's options on this device, and a few things that the game remembers between runs. VtGlobalLocalDBMgr saves
// them in a file, in the order of the members.
#pragma once

#include "engine/base/Date.h"
#include "engine/bind/Context.h"

// Who may send the player gifts.
enum class ALLOW_GIFT : int32_t { Allow_All = 0, Allow_Friend = 1, Deny = 2 };
ENUM_TYPE(ALLOW_GIFT)

class CDGameOption final : public Context {
    CLASS_TYPE(CDGameOption)

public:
    using ALLOW_GIFT = ::ALLOW_GIFT;

    Text LastUserID = "GuestUser";
    bool IsLastServerNetwork = false;   // whether LastUserID played on a server; false for the developer mode
    Date NPC_Visit_Time = Date::Max();  // when villagers last visited, in UTC; Date::Max before the first visit
    Text SavedNGWordURL = "";           // where the stored list of banned words came from

    OBSERVABLE(bool, Sound_BGM_ON, true)
    OBSERVABLE(bool, Sound_FX_ON, true)
    OBSERVABLE(bool, Push_Alarm_ON, true)
    OBSERVABLE(bool, Push_Night_ON, true)
    OBSERVABLE(bool, Title_Show, true)     // names above characters
    OBSERVABLE(bool, High_Spec_ON, false)  // a higher frame rate, and wandering visitors
    OBSERVABLE(bool, Set_High_Texture, true)
    OBSERVABLE(ALLOW_GIFT, Allow_Gift, ALLOW_GIFT::Deny)
    OBSERVABLE(bool, DownloadProfileImg_ON, true)
    OBSERVABLE(bool, Field_Icon_ON, true)
    OBSERVABLE(bool, AllowedMessage, true)  // messages from other players, through the messenger
};
