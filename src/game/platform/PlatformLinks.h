// What the platform manager asks of the rooms above its own. Each room installs its part; what nobody installed does
// nothing.
#pragma once

#include "data/Neighbour.h"
#include "engine/base/Containers.h"
#include "engine/scene/Callback.h"
#include "engine/scene/Routine.h"

class Value;
struct PzPlayer;
struct UserBriefProfile;
enum class eVtUISubState : int32_t;

// The login scene's start component, for as long as it exists.
class LoginScreen : public Neighbour<LoginScreen> {
public:
    virtual void SetSubState(eVtUISubState subState, bool instant) = 0;
};

struct PlatformLinks {
    // Start-up: the splash goes once the platform has started, or failed to; the notice bar asks for news while there
    // is a connection.
    static inline Callback<> destroySplash;
    static inline Callback<bool> settingNoticeBarProcess;

    // Analytics: who has logged in, and by which provider.
    static inline Callback<const Text& /*userId*/, const std::string& /*idpCode*/> trackLogin;

    // Characters that walk the player's home and must not outlive the login: visitors with their entries, and NPCs.
    static inline Callback<> despawnEveryAvartars;

    // After a pause the game goes on, and the place where the player is (PushResults::curFieldType) is refreshed: the
    // square and the guild hall their exchanges and chat channels, the home its food.
    static inline Callback<> refreshSquare;
    static inline Callback<> refreshGuild;
    static inline Callback<bool /*checkServerTimeGap*/, double /*backupPacketRecvTimeGap*/> getFoodInfos;

    // The options window shows the account.
    static inline Callback<> settingOptionLabel;

    // The window that adds friends lists the messenger's: the ids of those to show, all who play, and their profiles in
    // the game. Three nones say that there are no more; those that it has stay.
    static inline Callback<const List<std::string>&, const List<PzPlayer>&, const List<UserBriefProfile>&>
        updateSocialFriends;

    // Notices of the platform to the player.
    static inline Callback<const Value&> recvOnlinePush;
};
