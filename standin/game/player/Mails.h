// Mails to players. The real platform stores them; the stand-ins keep them in the player's file, and the platform's
// stand-in reads them from there (StandInServices::getMessages).
#pragma once

#include "engine/device/Services.h"
#include "standin/game/Rules.h"

enum class Ref_MailBox : int32_t;
struct UserProfile;

PLAIN_TYPE(PzItem)
PLAIN_TYPE(PzMessage)

struct NewMail {
    std::string body;  // none for mails whose kind has a text
    int32_t itemId = 0;
    int64_t quantity = 0;
    Value about;  // the kind ("mailboxSendingType") and its text's arguments; none for the operators' mails
};

// Makes the member `about` of a NewMail whose text has no arguments.
Value AboutKind(Ref_MailBox kind);
// Makes the member `about` of a NewMail. The mail will show who sent it.
Value AboutSender(Ref_MailBox kind, const UserProfile& sender);
// How many friends the ready-made rich account has invited. A letter in its mailbox thanks the player for them.
constexpr int32_t friendsInvitedByRich = 3;

// Sends a mail to the requesting player, and tells their game at once. A mail with the player's own things, such as a
// filled order, never expires. It goes into the operators' mailbox, since the game deletes the oldest mails from the
// system's mailbox.
void SendMail(RequestContext& context, const NewMail& mail);
