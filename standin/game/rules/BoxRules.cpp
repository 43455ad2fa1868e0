// Treasure boxes with random contents, and those from which the player chooses. What doesn't fit into the bag or the
// dress room comes by mail.
#include <set>

#include "data/rules/BoxGroups.h"
#include "generated/data/DBC_BoxData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Type_ItemUseAloneType.h"
#include "generated/net/items.h"
#include "generated/net/reward.h"
#include "standin/game/Draw.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/goals/Prizes.h"
#include "standin/game/player/Bag.h"
#include "standin/game/player/PlayerState.h"

namespace {

// Follows the item's BoxId to its box. `isSelect` must match the kind of box, so a random box
// can't be opened with a choice, nor a box of choices by a draw. An unknown item and an item
// without a box get the same refusal.
const DBC_BoxData& GetBox(RequestContext& context, int32_t itemId, bool isSelect) {
    if (!context.player.info) throw Refusal{Ref_CmdResult::UNKNOWN_USER};
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
    const Row<DBC_BoxData> box = item ? DBC_BoxData::GetData(item->BoxId, false) : nullptr;
    if (!box || item->UseAloneType != Type_ItemUseAloneType::BOXITEM || IsSelectBox(*box) != isSelect)
        throw Refusal{Ref_CmdResult::INVALID_BOX_TYPE};
    return *box;
}

template <class RES>
RES Open(RequestContext& context, int32_t boxItemId, const std::vector<BoxEntry>& contents) {
    RES res;
    // The rewards are listed first as plain contents. The loop below then replaces each with what
    // GivePrize returns for it.
    for (const BoxEntry& entry : contents) res.givenRewards.emplace_back().reward = ToReward(entry.itemId, entry.count);
    Bag bag(*context.player.info);
    // The box leaves the bag before the prizes go in, so they meet a bag that no longer holds it.
    bag.Take(boxItemId, 1);
    ClothesChanges& clothes = res.modifiedUserDressroomItems.Make();
    for (GivenReward& given : res.givenRewards) given = GivePrize(context, *given.reward, bag, clothes);
    res.modifiedStackItems = bag.Commit();
    Note(context, Ref_StepType::USE_ITEM, boxItemId);
    return res;
}

// Draws one entry from each group, weighted by the entries' rates, so a box with three groups
// gives three prizes. The box is only used up in Open, after the check for empty contents.
OpenRandomBoxRes OpenRandomBox(RequestContext& context, const OpenRandomBoxReq& req) {
    std::vector<BoxEntry> contents;
    for (const BoxGroup& group : GetRandomGroups(GetBox(context, req.boxItemId, false))) {
        std::vector<int32_t> rates;
        for (const BoxEntry& entry : group.entries) rates.push_back(entry.rate);
        contents.push_back(group.entries[Draw(rates)]);
    }
    if (contents.empty()) throw Refusal{Ref_CmdResult::NOT_EQUAL_RANDOM_BOX_SIZE};
    return Open<OpenRandomBoxRes>(context, req.boxItemId, contents);
}

SelectBoxRes OpenSelectBox(RequestContext& context, const SelectBoxReq& req) {
    const DBC_BoxData& box = GetBox(context, req.boxItemId, true);
    if (req.selectItemIdList.empty() || std::ssize(req.selectItemIdList) != GetChoiceCount(box))
        throw Refusal{Ref_CmdResult::NOT_EQUAL_SELECT_BOX_SIZE};
    const std::vector<BoxEntry> offered = GetChoices(box);
    std::vector<BoxEntry> contents;
    std::set<int32_t> chosen;
    for (const int32_t itemId : req.selectItemIdList) {
        const auto entry = std::ranges::find(offered, itemId, &BoxEntry::itemId);
        // The ids must be on offer and differ from each other. If two choices are due, the list 7,
        // 7 has the right length but fails here at the second 7.
        Require(entry != offered.end() && chosen.insert(itemId).second);
        contents.push_back(*entry);
    }
    return Open<SelectBoxRes>(context, req.boxItemId, contents);
}

const Rules rules{OpenRandomBox, OpenSelectBox};

}  // namespace
