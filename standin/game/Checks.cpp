/*
 * Each check either throws or returns something that the rule can use without testing it again.
 * The player's record and the home object are returned as references into the stored state, so
 * writing to them changes the player. Charge takes the money at once, so a rule should make its
 * other checks before it.
 */
#include "standin/game/Checks.h"

#include "engine/base/Utf16.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/net/field.h"
#include "generated/net/player.h"
#include "standin/game/BannedWords.h"
#include "standin/game/homes/HomeFields.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"

void RequireText(const Text& text, size_t longest) {
    Require(!text.IsNone() && Utf16Length(text) <= longest);
    // The code is the PARTIAL one even if the banned word is the whole text.
    RefuseUnless(FindBannedWord(text).empty(), Ref_CmdResult::NICKNAME_BANNED_WORD_PARTIAL);
}

UserInfo& InfoOf(RequestContext& context) {
    // A made-up player may act before having a record, so RequirePlayer is called before the test
    // below can refuse them.
    if (!context.player.info && IsMadeUp(context.player.playerId)) RequirePlayer(context, context.player.playerId);
    RefuseUnless(context.player.info && context.player.info->gameData, Ref_CmdResult::UNKNOWN_USER);
    return *context.player.info;
}

const DBC_ItemData& RequireItem(int32_t itemId) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
    RefuseUnless(item != nullptr, Ref_CmdResult::UNKNOWN_ITEM);
    return *item;
}

UserFieldObject& RequireHomeObject(RequestContext& context, int64_t objectId, Ref_CmdResult refusal) {
    List<UserFieldObject>& objects = HomeOf(context).velmoraFieldObjects;
    const auto found = std::ranges::find(objects, objectId, &UserFieldObject::id);
    RefuseUnless(found != objects.end() && DBC_ItemData::GetData(found->itemId, false), refusal);
    // The reference points into the home's list. Don't keep it while adding or removing objects.
    return *found;
}

const DBC_FieldList& RequireFieldRow(const UserFieldData& home, int32_t fieldSeq, Ref_CmdResult refusal) {
    const auto field = std::ranges::find(home.fields, fieldSeq, &UserField::fieldSeq);
    // `fieldSeq` identifies the field within this home, while the table is searched by the field's
    // `fieldId`. The two numbers aren't interchangeable.
    const Row<DBC_FieldList> row = field != home.fields.end() ? DBC_FieldList::GetData(field->fieldId, false) : nullptr;
    RefuseUnless(row != nullptr, refusal);
    return *row;
}

void Charge(UserGameData& wallet, Ref_PriceType currency, int64_t price) {
    RefuseUnless(Pay(wallet, currency, price), Ref_CmdResult::NOT_ENOUGH_PRICE);
}
