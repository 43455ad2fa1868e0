// What the messenger's side asks of rooms above: who the player's friends are, the lists that show them, and displays
// of rewards. Where nobody answers, the player has no friends in the game, and nothing is shown.
#pragma once

#include "data/Neighbour.h"
#include "engine/base/Containers.h"
#include "engine/scene/Callback.h"
#include "engine/scene/Routine.h"

enum class Ref_UIString : int32_t;

class FollowedFriends : public Neighbour<FollowedFriends> {
public:
    // Whether the player follows somebody.
    virtual bool IsNimboFriend(const std::string& playerId) const = 0;
};

// The player's settings: whether he follows the game's channel in the messenger, and whether that is offered.
class ChannelSettings : public Neighbour<ChannelSettings> {
public:
    virtual bool IsOrrinChannelFriend() const = 0;
    virtual void SetOrrinChannelFriend(bool isFriend, bool isShowAdd) = 0;
};

struct SocialLinks {
    // A message to a friend has been sent (0), or has failed with a code that changes what can be done with him.
    // Windows that list friends listen while they exist, and show it if they are shown.
    static inline Event<const std::string& /*uuid*/, int32_t /*code*/> friendMessaged;

    // Follows a messenger friend; the request. Afterwards VtUIWindowFriendAdd::SetFriendSlotByplayerId marks him.
    static inline std::function<Routine(std::string /*playerId*/)> followSocialFriend;

    // The reward for invitations: the steps to the next one, and what one of them has brought.
    static inline Callback<> setInviteRewardInfo;
    static inline Callback<int32_t /*itemId*/, int32_t /*amount*/, const Text& /*description*/,
                           Ref_UIString /*message*/>
        showReward;

    // The day's rewards for sharing, beside the buttons that share: a new level, the title, a photo of the room. And
    // whether the player has had them.
    static inline Callback<int32_t /*itemId*/, int32_t /*amount*/> setLevelUpShareReward, setBadgeShareReward,
        setRoomShareReward;
    static inline Callback<bool> setDailyBadgeShareReward, setDailyRoomShareReward;
    static inline Callback<bool> setCaptureShareReward;  // the same for the camera, while it is used
    static inline Callback<> hideLevelUpShare;
    static inline std::function<Text()> getTitle;  // the player's, as he wears it

    // Analytics.
    static inline Callback<> trackInvite;
    static inline Callback<int32_t /*level*/, int32_t /*before*/> tpLevelUp;
};
