// What the way from the logo to the home asks of the rooms above start-up. Each fills in its part when its feature
// exists; what is empty is passed over, and the way goes on.
#pragma once

#include "core/VtTask_Base.h"
#include "engine/bind/Context.h"
#include "engine/scene/Callback.h"

enum class eVtMemory : int32_t;
struct CheckInGamePromotionRes;
struct GetTodayInGamePromotionsRes;
struct GetWelcomeEventPromotionRes;
struct LevelUpInfo;
struct Login2Res;
struct PeriodicEvent;
struct ResLevelUpInfo;
struct UserAchievement;
struct UserDailyMissionInfo;
struct UserQuest;
struct VtDBAchievementInfo;
struct VtDBQuestInfo;
struct VtDBUser;
struct VtInfoDeskOption;

// Pictures from the network.
struct PictureRoom {
    static inline Callback<const std::string& /*url*/> reserveLoadImage;  // unless the device has it already
};

// The player, as the login's reply describes him, and his home.
struct PlayerRoom {
    // ---- The login's reply, told in this order
    static inline Callback<bool> setShopDailyReset;  // the neighbours' shop is new
    static inline Callback<int32_t> setMarketUses;   // purchases that are left today
    static inline Callback<int32_t> setMarketId;     // the row of the player's stall
    static inline Callback<const List<PeriodicEvent>&> setPeriodicQuests, setPeriodicAchievements;
    // The developer mode's record; and the one that a home has which is started without a login, none if that isn't
    // possible.
    static inline std::function<std::shared_ptr<VtDBUser>()> openDeveloperPlayer;

    // ---- The start of play
    static inline std::function<int32_t()> countAchievements;
    static inline std::function<Routine()> getAchievementMap, getCollectionBook;
    static inline std::function<bool()> isShopNpcListKnown;
    static inline Callback<> checkMissionOpenLevel, clearAvatarPresets;
    static inline Callback<> startPerfumes, showTempPetEventTooltip, checkGuestBookAlarm;
    static inline Callback<> clearInviteRewards;
};

// What a reply reports beside its own data. The developer mode has records of its own.
struct ReplyRoom {
    static inline Callback<const Dict<int32_t, UserQuest>&> setQuests;
    static inline Callback<const Dict<int32_t, VtDBQuestInfo>&> setDeveloperQuests;
    static inline Callback<const Dict<int32_t, UserAchievement>&> setAchievements;  // with a notice
    static inline Callback<const Dict<int32_t, VtDBAchievementInfo>&> setDeveloperAchievements;
    static inline Callback<const UserDailyMissionInfo&> setDailyMissions;
    static inline Callback<int32_t> trackLevelUp;  // each level that is reached
    static inline Callback<> holdHudCashAndItems;  // until their icons have flown there
    static inline Callback<const List<LevelUpInfo>&> showLevelUp;
    static inline Callback<const ResLevelUpInfo&> showDeveloperLevelUp;
    static inline Callback<> updateQuestWindows, updateGiveItemSteps, updateAchievementWindow;
};

// The story with which a new player begins, and the tutorials.
struct StoryRoom {
    static inline std::function<std::shared_ptr<VtTask_Base>()> makeLoading;  // what the story needs before its scene
    static inline Callback<> play;  // without a story the player makes the avatar at once
    static inline Callback<> goOn;  // the account has been made; without a story the way home follows
    static inline std::function<bool()> isTutorialComplete_MainRoom;
    static inline Callback<> startTutorial, resetByReconnect;
    static inline Callback<const Type&> setResStatus;  // a request of a running tutorial went well, by its reply
};

// The field, everyone in it, and how it is drawn.
struct FieldRoom {
    static inline Callback<const VtInfoDeskOption&, eVtMemory> applyOptions;
    static inline Callback<const VtInfoDeskOption&, float /*seconds*/>
        applyMaterialOptions;  // how long unused ones stay
    static inline Callback<> clearSkeletons;
    static inline std::function<bool()> isLoadingSkeletons;

    // ---- The start of play
    static inline std::function<std::vector<std::shared_ptr<VtTask_Base>>()> makeSettingTasks;  // set up the home
    static inline Callback<> startCamera;  // and the grid for moving things
    static inline Callback<> clearLastTouchCount;
    static inline Callback<> despawnProcess;  // each frame: what was switched off gives its looks back
    static inline Callback<> spawnMyCharacter, spawnVisitors, despawnNPCs;
    static inline std::function<Routine()> startPets, startNPCs;
    static inline Callback<bool> setWanderingLockLowSpec;

    // ---- While windows cover the field
    static inline Callback<bool> showBackground, showObjects, setWanderingLockUI;
    static inline Callback<> sortBackground, sortField;
    static inline Callback<> panoramaOff;

    // ---- Its template
    static inline std::function<std::optional<int32_t>()> getLoadedField;  // by its id, while there is one
    static inline Callback<> stopObjectRoutines, destroyLoadedField;
    static inline Callback<> destroyDespawnedObjects, destroyDespawnedBalloons;
};

// Bonuses, events and offers of the home's start. Each says whether its window is still open: the next one waits for
// it.
struct BonusRoom {
    static inline std::function<Routine()> loadLuckyBoxTags;
    // The reply about the login bonuses concerns all three, told in this order.
    static inline Callback<const CheckInGamePromotionRes&> setLoginBonus, setLoginBonusMonthly, setLoginBonusRetention;
    static inline Callback<> putOffLoginBonus;  // the first tutorial still runs; the bonus follows it
    static inline std::function<bool()> isShowLoginBonus, isShowLoginBonusMonthly, isShowLoginBonusRetention;
    static inline Callback<> showLoginBonusMonthly;  // with what it has given, if anything
    static inline Callback<const GetTodayInGamePromotionsRes&> setRetentionRewards;
    static inline std::function<bool()> hasRetentionReward;
    // Whether there is anything to take.
    static inline std::function<bool(const GetWelcomeEventPromotionRes&)> setWelcomeEvent;
    static inline std::function<Routine()> showCashPromotions;

    // The developer mode asks the device itself.
    static inline std::function<Routine()> developerLoginBonus, developerLoginBonusMonthly, developerCashPromotionLogin,
        developerCashPromotionLvUp;

    // Lucky boxes: when they were fetched last, in seconds of real time; the request; and the window with their list.
    static inline std::function<double()> getLuckyBoxTime;
    static inline std::function<Routine()> getLuckyBoxes;
    static inline Callback<> updateLuckyBoxWindow;
};

// Analytics and attribution.
struct TrackingRoom {
    static inline Callback<> startAttribution;
    static inline Callback<> queryOffers;
    static inline std::function<Routine()> showAllOffers;
    // Call back when the offer is closed, and perhaps never.
    static inline std::function<void(std::function<void()> closed)> showLatestOffer;
    static inline std::function<void(int32_t offerId, std::function<void()> closed)> showOfferById;
};

// What windows of the player show, and let go of when the screen comes back to the home.
struct HudRoom {
    static inline Callback<> settingEnd;  // numbers that were held for flying icons, which are gone
    static inline Callback<> clearFriendField, clearEditMode;
    static inline Callback<const Text& /*content*/, int64_t /*endTime*/, bool /*isScheduled*/> setNotice;
};
