// Common checks for the start of a rule. A check that fails refuses the request.
#pragma once

#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/player.h"
#include "standin/game/Rules.h"

struct DBC_FieldList;
struct DBC_ItemData;
enum class Ref_PriceType : int32_t;

// Refuses a request that is well-formed but not allowed. For malformed requests, use Require.
inline void RefuseUnless(bool isAllowed, Ref_CmdResult code) {
    if (!isAllowed) throw Refusal{code};
}

// Refuses the request if a text has more than `longest` UTF-16 units or contains a banned word.
void RequireText(const Text& text, size_t longest);
// The requesting player's record. Its gameData is never null. Refuses the request of a player who has no account.
UserInfo& InfoOf(RequestContext& context);
const DBC_ItemData& RequireItem(int32_t itemId);
// Returns an object in the requesting player's home. Refuses the request if the object or its item doesn't exist.
UserFieldObject& RequireHomeObject(RequestContext& context, int64_t objectId, Ref_CmdResult refusal);
// Finds one of the home's fields, and returns the field's row in FieldList. Refuses the request if the field or the row
// doesn't exist.
const DBC_FieldList& RequireFieldRow(const UserFieldData& home, int32_t fieldSeq, Ref_CmdResult refusal);
// Takes a price from the player's money. Refuses the request if the player can't pay.
void Charge(UserGameData& wallet, Ref_PriceType currency, int64_t price);
