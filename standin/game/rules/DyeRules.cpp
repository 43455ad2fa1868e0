// Dyeing: one dye gives one colour area of a piece of clothing a colour that is drawn from the dye's list.
#include "data/rules/DyeRules.h"

#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Type_ItemUseAloneType.h"
#include "standin/game/Bag.h"
#include "standin/game/Checks.h"
#include "standin/game/Draw.h"
#include "standin/game/Goals.h"
#include "standin/game/PlayerState.h"
#include "standin/game/Records.h"

namespace {

ItemChangeColorRes ChangeColor(Visit& visit, const ItemChangeColorReq& req) {
    UserInfo& info = InfoOf(visit);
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
    res.colorId = dye->DyeColorIdListArray[Draw(dye->DyeColorRateArray)];
    Bag bag(info);
    bag.Take(req.dyeItemId, 1);
    bag.Commit();
    (req.dyeColorA ? clothing->skinColorIdA : clothing->skinColorIdB) = res.colorId;
    if (UserDressroomItem* worn = info.equipedDressroomItems.Find(req.dressroomItemId)) *worn = *clothing;
    Note(visit, Ref_StepType::USE_ITEM, req.dyeItemId);
    return res;
}

const Rules rules{ChangeColor};

}  // namespace
