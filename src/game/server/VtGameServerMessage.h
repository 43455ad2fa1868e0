// What the game server sends unasked, by the name at the end of its address: each push is read into its record and
// handed to the rooms that it is about. Those install themselves in PushResults.
//
// The pushes that follow a login come before there is a home to show them in. They are held, the latest of each kind,
// until the start of play applies them:
//
//     HoldLoginPushes()     the login's handler
//     MissingLoginPushes()  the start of play waits a while until nothing is missing
//     ApplyLoginPushes()    ... and then lets them through; from then on each push counts at once
#pragma once

#include <map>
#include <memory>

#include "engine/scene/Callback.h"
#include "generated/enums/FieldType.h"

struct ChatMessage2;
struct FriendInfo;
struct GuestBook;
struct GuildMember;
struct UserAchievementInfo;
struct UserFoodTableEx;
struct UserMarketSale;
struct UserQuest;
struct UserRequestResult;
struct UserTutorial;

// How much is new to the player since the last visit: the numbers on badges.
struct AlarmCounts {
    int32_t timelineNotices = 0, timelineArticles = 0;
    int32_t guestBookNotices = 0, guestBookArticles = 0, guildBoard = 0;
    // What belongs together on one badge.
    int32_t Timeline() const { return timelineNotices + timelineArticles; }
    int32_t GuestBook() const { return guestBookNotices + guestBookArticles; }
    int32_t Social() const { return GuestBook() + Timeline(); }
};

// What the pushes bring to the rest of the game. A list can be none, when the server left it out.
struct PushResults {
    static inline Callback<const Dict<int32_t, int32_t>&> setDisCountInfos;  // percent by goods of the shop
    static inline Callback<const List<FriendInfo>&> setNpcFriends, setNimboFriend;
    static inline Callback<const List<Text>&> setBlockNimboPlayerIds;    // whom the player blocks
    static inline Callback<const List<Text>&> setBlockerNimboPlayerIds;  // who blocks the player
    static inline Callback<const UserRequestResult&> setNimboMyRequests;
    static inline Callback<> changeRequestBoardObject;  // the board on the field is to be looked up anew
    static inline Callback<const List<UserMarketSale>&> setNimboMySales;
    static inline Callback<const List<UserFoodTableEx>&> setFoodInfo;  // all food at home; what was there is gone
    static inline Callback<const UserAchievementInfo&> setAchievements;
    static inline Callback<> checkCollectionAchievement;  // without an alarm
    static inline Callback<const List<UserTutorial>&> setTutorials;
    static inline Callback<const AlarmCounts&> setAlarmCounts;
    static inline Callback<const List<GuestBook>&> addRecentGuestBooks;
    static inline Callback<const Dict<int32_t, UserQuest>&> setQuestInfo;
    static inline Callback<const List<GuildMember>&> setNimboGuild;
    // On which field the player is; None without any. Chat goes there, and notices and the end of a pause refresh it.
    static inline std::function<FieldType()> curFieldType;
    static inline Callback<const List<ChatMessage2>&> recvSquareChat, recvGuildChat;
};

enum class eGSMExecuteKind : int32_t { Immediate = 0, SaveValue = 1 };

// One kind of push: its handler, and the text that waits for it.
class GSMDelegate {
public:
    using GSMHandler = std::function<void(void* record)>;
    GSMDelegate(const Type& type, GSMHandler handler) : type(type), handler(std::move(handler)) {}

    // Applies a push, or holds it in place of the one before.
    void RecvMessage(const std::string& json);
    // Applies the one that is held, if there is one. It can then be forgotten, and the kind change.
    void ExecuteLater(bool clear, bool kindChange, eGSMExecuteKind nextKind);
    bool IsHaveValue() const { return !held.IsNone(); }
    void SetExecuteKind(eGSMExecuteKind next) { kind = next; }

private:
    void Execute(const std::string& json);

    const Type& type;
    GSMHandler handler;
    eGSMExecuteKind kind = eGSMExecuteKind::Immediate;
    Text held;
};

class VtGameServerMessage {
public:
    // Made with all its handlers on first use.
    static VtGameServerMessage& Get();
    static bool IsInstancing() { return m_Instance != nullptr; }

    // Takes a push: to be registered with VtGameServer after each login on the platform. Names that nobody handles are
    // passed over, and so are bodies that don't fit their record.
    static void RecvBody(const std::string& key, const std::string& body);

    static void HoldLoginPushes();
    static std::vector<std::string> MissingLoginPushes();
    static void ApplyLoginPushes();

    // The same for one kind: `SetExecuteKind<FriendInfosGsm>(...)`. False for a record that nobody handles.
    template <class GSM>
    static void SetExecuteKind(eGSMExecuteKind kind) {
        if (GSMDelegate* found = Get().Find(TypeOf<GSM>().name)) found->SetExecuteKind(kind);
    }
    template <class GSM>
    static bool IsHaveValue() {
        GSMDelegate* found = Get().Find(TypeOf<GSM>().name);
        return found && found->IsHaveValue();
    }
    template <class GSM>
    static bool ExecuteLater(bool clear, bool kindChange, eGSMExecuteKind nextKind) {
        GSMDelegate* found = Get().Find(TypeOf<GSM>().name);
        if (found) found->ExecuteLater(clear, kindChange, nextKind);
        return found != nullptr;
    }

    // Forgets what is held and how each kind is treated: for the next player, and for tests.
    static void Reset() { m_Instance.reset(); }

private:
    void InitClassGSM();
    template <class GSM>
    void RegisterFunc(void (*handler)(GSM&));
    GSMDelegate* Find(std::string_view name);

    static std::unique_ptr<VtGameServerMessage> m_Instance;
    std::map<std::string, GSMDelegate, std::less<>> m_funcMap;
};
