// What the way from the logo to the home asks of the rooms above start-up. Each fills in its part when its feature exists;
// what is empty is passed over, and the way goes on.
#pragma once

#include "core/VtTask_Base.h"
#include "data/Neighbour.h"
#include "engine/bind/Context.h"
#include "engine/scene/Callback.h"

class CDFriendHome;
class CDUser;
struct CheckInGamePromotionRes;
struct GetTodayInGamePromotionsRes;
struct GetWelcomeEventPromotionRes;
struct LevelUpInfo;
struct PeriodicEvent;
struct UserAchievement;
struct UserDailyMissionInfo;
struct UserFieldData;
struct UserInfo;
struct UserQuest;
enum class FieldKind : int32_t;

// The root of all that the game knows of the player. The context room derives from it, and says how one is made.
class ClientData : public Context {
    CLASS_TYPE(ClientData)

public:
    static inline std::function<std::shared_ptr<ClientData>()> make;

    virtual CDUser* MyData() { return nullptr; }
    virtual CDFriendHome* FriendData() { return nullptr; }
    virtual void Clear() {}
    virtual void UpdateHudDisplay() {}  // each frame: its numbers count up
};

// The player, as the login and the replies of the server describe him.
struct PlayerRoom {
    // ---- The login's reply, in this order
    static inline Callback<bool> setShopDailyReset;                                        // the neighbours' shop is new
    static inline Callback<const Box<UserInfo>&, const Box<UserFieldData>&> setPlayer;
    static inline Callback<int32_t> setMarketUses;                                         // purchases left today
    static inline Callback<int32_t> setMarketSlots;                                        // the row of the player's stall
    static inline Callback<const List<PeriodicEvent>&> setPeriodicQuests, setPeriodicAchievements;

    // ---- The home
    static inline Callback<> chooseMainField;      // the player stands in his home's own field
    static inline std::function<int32_t()> countAchievements;
    static inline std::function<int32_t()> getPresentAllowType;   // who may send gifts; -1 for nobody
    static inline std::function<bool()> isReturning;              // the player has been away for long
    static inline std::function<Routine()> getAchievements, getCollectionBook;   // the requests for both lists
    static inline Callback<> showDailyMissionIcon;
    static inline Callback<> startPerfumes, showPetEventHint, checkGuestBookAlarm;
    static inline Callback<> clearAvatarPresets, clearInviteRewards;

    // ---- What any reply may report beside its own data
    static inline Callback<const Dict<int32_t, UserQuest>&> setQuests;
    static inline Callback<const Dict<int32_t, UserAchievement>&> setAchievements;    // with a notice
    static inline Callback<const UserDailyMissionInfo&> setDailyMissions;
    static inline Callback<int32_t> trackLevelUp;                                     // each level that is reached
    static inline std::function<int32_t()> getLevel;
    static inline Callback<> holdHudValues;                                           // until icons have flown there
    static inline Callback<> updateQuestWindows, checkQuestItems, updateAchievementWindow;
    static inline Callback<const List<LevelUpInfo>&> showLevelUp;

    // ---- After the screen has come back to the home
    static inline Callback<> releaseHudValues, clearVisitedHome, clearEditMode;
};

// The story with which a new player begins, and the tutorials.
struct StoryRoom {
    static inline std::function<VtTaskPtr_()> makeLoading;             // what the story needs before its scene
    static inline Callback<> play;
    static inline Callback<const std::string&> goOn;                  // the account has been made; the player's name
    static inline std::function<bool()> isMainRoomTutorialComplete;
    static inline Callback<> startTutorial, resetByReconnect;
    static inline Callback<const Type&> noteReply;                    // a request of a running tutorial went well
};

// The field and everyone in it.
struct FieldRoom {
    // The tasks that set up the field, in their order.
    static inline std::function<std::vector<std::shared_ptr<VtTask_Base>>()> makeSettingTasks;
    static inline Callback<> startCamera;                             // and the grid for moving things
    static inline Callback<> forgetTouches;
    static inline std::function<Routine()> startPets, startNPCs;
    static inline Callback<> spawnMyCharacter, spawnVisitors, despawnNPCs;
    static inline Callback<bool> setWandering;                        // of NPCs: not on slow devices
    // Savings while windows cover the field: its ground and its things hidden, nobody moving.
    static inline Callback<bool> showBackground, showObjects, stopMoving;
    static inline Callback<bool> sortDepth;                           // of the background, or of everything else
    static inline Callback<> stopPanorama;
};
