// Dyeing: a dye changes one of the two colours of a piece of clothing. The new colour is picked at random from the
// dye's list.
#include "data/rules/DyeRules.h"

#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Type_ItemUseAloneType.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "standin/game/Checks.h"
#include "standin/game/Draw.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/player/Bag.h"
#include "standin/game/player/PlayerState.h"

namespace {

// Picks one of the dye's colours at random. The item's current colour is picked only if there is no other.
int32_t DrawColor(const DBC_ItemData& dye, int32_t present) {
    std::vector<int32_t> rates(dye.DyeColorRateArray.begin(), dye.DyeColorRateArray.end());
    for (size_t i = 0; i < rates.size(); ++i)
        if (dye.DyeColorIdListArray[i] == present) rates[i] = 0;
    const bool hasOther = std::ranges::any_of(rates, [](int32_t rate) { return rate > 0; });
    return dye.DyeColorIdListArray[Draw(hasOther ? std::span<const int32_t>(rates) : dye.DyeColorRateArray)];
}

ItemChangeColorRes ChangeColor(RequestContext& context, const ItemChangeColorReq& req) {
    UserInfo& info = InfoOf(context);
    UserDressroomItem* clothing = info.dressroomItems.Find(req.dressroomItemId);
    if (!clothing) throw Refusal{Ref_CmdResult::INVALID_ITEM};
    const Row<DBC_ItemData> target = DBC_ItemData::GetData(clothing->itemId, false);
    const Row<DBC_ItemData> dye = DBC_ItemData::GetData(req.dyeItemId, false);
    Require(IsUsableDyeToSkinItem(target, dye) && dye->UseAloneType == Type_ItemUseAloneType::COLORPOTION);
    Require(req.dyeColorA ? target->IsSkinColorA : target->IsSkinColorB);
    Require(dye->DyeColorRateArray.size() == dye->DyeColorIdListArray.size());

    ItemChangeColorRes res;
    res.dyeItemId = req.dyeItemId;
    res.dressroomItemId = req.dressroomItemId;
    res.dyeColorA = req.dyeColorA;
    const int32_t dyed = req.dyeColorA ? clothing->skinColorIdA : clothing->skinColorIdB;
    const int32_t undyed = req.dyeColorA ? target->SkinColorAId : target->SkinColorBId;
    res.colorId = DrawColor(*dye, dyed != 0 ? dyed : undyed);
    Bag bag(info);
    bag.Take(req.dyeItemId, 1);
    bag.Commit();
    (req.dyeColorA ? clothing->skinColorIdA : clothing->skinColorIdB) = res.colorId;
    if (UserDressroomItem* worn = info.equipedDressroomItems.Find(req.dressroomItemId)) *worn = *clothing;
    Note(context, Ref_StepType::USE_ITEM, req.dyeItemId);
    return res;
}

const Rules rules{ChangeColor};

}  // namespace
