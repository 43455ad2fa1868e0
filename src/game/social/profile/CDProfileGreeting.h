// An avatar greets visitors who take a heart or eat a dish. This class stores the player's own greetings and those of
// the host whom the player visits, up to three for each of the two occasions.
#pragma once

#include "engine/bind/Context.h"
#include "generated/enums/Type_FriendScriptType.h"

struct GetGreetingsRes;
struct UserInfo;
struct VisitToOtherHomeRes;

class CDProfileGreeting final : public Context {
    CLASS_TYPE(CDProfileGreeting)

public:
    // The player's own greetings

    // Stores whether the player has greetings. The login's reply doesn't contain the greetings themselves.
    void SetByDB(const UserInfo& userInfo);
    bool isSetGreeting() const { return m_bGreetingSetting; }
    // Whether the greetings have to be fetched before they are shown.
    bool isNeedReqGreeting() const { return m_bNeedReqGreetring; }
    void SetGreetingMessage(const GetGreetingsRes& res);
    // Chooses six greetings at random for a player who has none. After the server has stored the greetings, call
    // SetRandomMessageResult to open the greetings window.
    void SetRandomMessage();
    void SetRandomMessageResult();

    // Get and set a greeting by its occasion and its index from 0 to 2. Other indexes give "" and set nothing.
    Text GetGreetingMessage(Type_FriendScriptType kind, int32_t index) const;
    void SetGreetingMessage(Type_FriendScriptType kind, const Text& text, int32_t index);

    OBSERVABLE(Text, PopupEdit_Title, "")
    OBSERVABLE(Text, HeartMessage01, "")
    OBSERVABLE(Text, HeartMessage02, "")
    OBSERVABLE(Text, HeartMessage03, "")
    OBSERVABLE(Text, FoodMessage01, "")
    OBSERVABLE(Text, FoodMessage02, "")
    OBSERVABLE(Text, FoodMessage03, "")

    // The greetings of the host whom the player visits

    // Takes the host's greetings, or the game's own greetings if the host has none.
    void SetVisitMessage(const VisitToOtherHomeRes& res);
    // Returns one of the visited host's greetings of this kind at random, or an empty text if there is none.
    Text GetVisitMessage(Type_FriendScriptType kind) const;

private:
    Observable<Text> CDProfileGreeting::* FindLine(Type_FriendScriptType kind, int32_t index) const;

    Dict<Type_FriendScriptType, List<Text>> m_VisitMsg;
    bool m_bGreetingSetting = false, m_bNeedReqGreetring = true;
};
