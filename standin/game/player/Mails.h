// The mails that a player receives. The game server keeps them in the player's file. A game in the same process reads
// them there, with StandInServices::getMessages. Other games get copies through PlatformLink.
#pragma once

#include "engine/device/Services.h"
#include "standin/game/Rules.h"

enum class Ref_MailBox : int32_t;
struct UserProfile;

PLAIN_TYPE(PzItem)
PLAIN_TYPE(PzMessage)

struct NewMail {
    std::string body;  // if empty, the game shows its own text for this kind of mail
    int32_t itemId = 0;
    int64_t quantity = 0;
    Value about;  // the kind of mail, and details such as the sender; none for mails from the operators
};

// These two make values for NewMail::about. With AboutSender, the mail shows who sent it.
Value AboutKind(Ref_MailBox kind);
Value AboutSender(Ref_MailBox kind, const UserProfile& sender);
// How many friends the ready-made rich account has invited. A letter in its mailbox thanks the player for them.
constexpr int32_t friendsInvitedByRich = 3;

// Sends a mail to `context.player`, and notifies the player's game at once. Mails with the player's own things never
// expire, for example mails with items that didn't fit into the bag.
void SendMail(RequestContext& context, const NewMail& mail);
