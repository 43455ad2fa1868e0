// Checks that the rules of many features begin with. Each refuses the request when it fails.
#pragma once

#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/player.h"
#include "standin/game/Rules.h"

struct DBC_FieldList;
struct DBC_ItemData;
enum class Ref_PriceType : int32_t;

// Refuses a request that is well-formed but not allowed. Require refuses malformed ones.
inline void RefuseUnless(bool isAllowed, Ref_CmdResult code) {
    if (!isAllowed) throw Refusal{code};
}

// Refuses a text for other players if it has more than this many UTF-16 units, or a banned word.
void RequireText(const Text& text, size_t longest);
// The record of a player who has an account, or of a made-up one. Its gameData is always set.
UserInfo& InfoOf(RequestContext& context);
const DBC_ItemData& RequireItem(int32_t itemId);
// These find an object of the player's home, whose item then has a row, and the row of one of the home's fields. If
// there is none, they refuse the request with the given code.
UserFieldObject& RequireHomeObject(RequestContext& context, int64_t objectId, Ref_CmdResult refusal);
const DBC_FieldList& RequireFieldRow(const UserFieldData& home, int32_t fieldSeq, Ref_CmdResult refusal);
// Takes a price as Pay does, and refuses the request if the player can't pay it.
void Charge(UserGameData& wallet, Ref_PriceType currency, int64_t price);
