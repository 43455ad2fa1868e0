// The lines with which players greet their visitors: three for those who take a heart, and three for those who eat. It
// has the player's own lines, and those that the visited host's avatar says.
#pragma once

#include "engine/bind/Context.h"
#include "generated/enums/Type_FriendScriptType.h"

struct GetGreetingsRes;
struct UserInfo;
struct VisitToOtherHomeRes;

class CDProfileGreeting final : public Context {
    CLASS_TYPE(CDProfileGreeting)

public:
    // The player's own lines

    // The login's reply only says whether the server has any lines of the player.
    void SetByDB(const UserInfo& userInfo);
    bool isSetGreeting() const { return m_bGreetingSetting; }
    // Whether the lines have to be fetched before they are shown.
    bool isNeedReqGreeting() const { return m_bNeedReqGreetring; }
    void SetGreetingMessage(const GetGreetingsRes& res);
    // Chooses six lines for a new player, and shows them once the server has stored them.
    void SetRandomMessage();
    void SetRandomMessageResult();

    // Get and set a line by its occasion and its index from 0 to 2. Other indexes give an empty text and set nothing.
    Text GetGreetingMessage(Type_FriendScriptType kind, int32_t index) const;
    void SetGreetingMessage(Type_FriendScriptType kind, const Text& text, int32_t index);

    OBSERVABLE(Text, PopupEdit_Title, "")
    OBSERVABLE(Text, HeartMessage01, "")
    OBSERVABLE(Text, HeartMessage02, "")
    OBSERVABLE(Text, HeartMessage03, "")
    OBSERVABLE(Text, FoodMessage01, "")
    OBSERVABLE(Text, FoodMessage02, "")
    OBSERVABLE(Text, FoodMessage03, "")

    // The visited host's lines

    // Takes the host's lines. If the host has none, the game's own lines are used.
    void SetVisitMessage(const VisitToOtherHomeRes& res);
    // One of the host's lines of a kind, at random; empty when there is none.
    Text GetVisitMessage(Type_FriendScriptType kind) const;

private:
    Observable<Text> CDProfileGreeting::* FindLine(Type_FriendScriptType kind, int32_t index) const;

    Dict<Type_FriendScriptType, List<Text>> m_VisitMsg;
    bool m_bGreetingSetting = false, m_bNeedReqGreetring = true;
};
