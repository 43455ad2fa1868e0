/*
 * Sorts result codes into kinds, so that a reply's handler can choose between a message, an undo
 * and the common error handling. Some checks compare fixed codes, while others read the action
 * from the result table, where a code without a row has no action. The Tell functions also show
 * the message for the codes they recognize, and return true to tell the caller that the failure is
 * dealt with.
 */
#include "game/server/RequestRules.h"

#include "data/rules/TrustTerms.h"
#include "data/text/VtString.h"
#include "generated/data/DBC_CmdResult.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Type_CmdResultAction.h"
#include "generated/net/paid.h"

bool VtRequest::IsConnectionFailure(Ref_CmdResult cmdResult) {
    return cmdResult == Ref_CmdResult::SERVER_TIMEOUT || cmdResult == Ref_CmdResult::CONNECT_ERROR ||
           cmdResult == Ref_CmdResult::SERVER_CONNECT_FAILED;
}

bool VtRequest::IsSessionFailure(Ref_CmdResult cmdResult) {
    const Row<DBC_CmdResult> row = DBC_CmdResult::GetData(cmdResult, false);
    return row &&
           (row->ResultAction == Type_CmdResultAction::ReLogin || row->ResultAction == Type_CmdResultAction::ReConnect);
}

bool VtRequest::IsOutcomeUnknown(Ref_CmdResult cmdResult) {
    // These two codes count as unknown whatever action the table gives them.
    if (cmdResult == Ref_CmdResult::GAMESERVER_CALLBACK_TIMEOUT || cmdResult == Ref_CmdResult::NIMBO_CLIENTEXCEPTION)
        return true;
    const Row<DBC_CmdResult> row = DBC_CmdResult::GetData(cmdResult, false);
    return row && row->ResultAction == Type_CmdResultAction::Retry;
}

// The opposite of IsOutcomeUnknown among failures. A failure without a row in the table therefore
// counts as a refusal, unless it is one of the two codes named there.
bool VtRequest::IsRefusal(Ref_CmdResult cmdResult) {
    return cmdResult != Ref_CmdResult::SUCCESS && !IsOutcomeUnknown(cmdResult);
}

bool VtRequest::TellIfGone(Ref_CmdResult cmdResult) {
    using enum Ref_CmdResult;
    if (cmdResult != NIMBO_NOTEXISTDATA && cmdResult != GUESTBOOK_NOT_FOUND &&
        cmdResult != GUILD_BOARD_COMMENT_NOT_EXIST)
        return false;
    VtString::MsgBox(cmdResult);
    return true;
}

bool VtRequest::TellIfUnsent(Ref_CmdResult cmdResult) {
    if (cmdResult != Ref_CmdResult::NIMBO_SERVERCONNECTIONFAILED) return false;
    VtString::MsgBox(cmdResult);
    return true;
}

bool VtRequest::TellIfTooEarlyToPay(Ref_CmdResult cmdResult) {
    if (cmdResult != Ref_CmdResult::OPEN_CONDITION_FAIL) return false;
    VtString::MsgBoxOk(VtString::Get(cmdResult) + "\n" + VtString::Get(Ref_GameString::Shop_Limit_Level, LevelOfTrust));
    return true;
}

bool VtRequest::IsPaidReply(const Type& replyType) { return PAID_REPLIES.contains(replyType.name); }
