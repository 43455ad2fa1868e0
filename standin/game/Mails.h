// Mails to players. They lie in the mailboxes of the platform; in the stand-ins these are a part of the player's file,
// and whoever runs the platform's stand-in shows them there (StandInServices::getMessages).
#pragma once

#include "engine/device/Services.h"
#include "standin/game/Rules.h"

PLAIN_TYPE(PzItem)
PLAIN_TYPE(PzMessage)

struct NewMail {
    std::string body;  // none for mails whose kind has a text
    int32_t itemId = 0;
    int64_t quantity = 0;
    Value about;        // the kind ("mailboxSendingType") and what its text takes; none for mails of the operators
    int32_t days = 30;  // until it expires
};

// To the player who is being answered. Mails without a kind and friends' presents go into the operators' box.
void SendMail(Visit& visit, const NewMail& mail);
