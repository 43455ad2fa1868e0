// The local server's answers about crops. A request for several crops succeeds if it works for at least one.
#include "game/devtools/localdb/LocalFarming.h"
#include "game/devtools/localdb/LocalHome.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localserver/LocalAnswer.h"
#include "game/devtools/localserver/LocalRules.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/enums/Ref_StepType.h"

using namespace LocalDB;

namespace {

// Finds the player and the field, calls `rule` to change them, and answers with the changes.
template <class RES, class REQ, class Rule>
VtCmdResult AnswerOnField(const REQ& req, const Rule& rule) {
    // `user` is a local object, and changes last only through SaveUserInfo near the end. The rule
    // returns nothing: it reports through `res`, and the user is saved even if the rule reports a
    // failure. Without a field, the rule isn't run and nothing is saved.
    std::optional<VtDBUser> user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return VtCmdResult(Ref_CmdResult::DB_USER_FIND_FAILED);
    RES res;
    res.Field_ID = req.Field_ID;
    VtDBField* field = GetFieldByFieldID(*user->Home, req.Field_ID);
    // Set before the test for the field, so that the early reply already carries it. It applies
    // only to replies whose result type has this value. The rule overwrites it, but a request with
    // an empty list leaves it in place.
    if constexpr (requires { res.Result = decltype(res.Result)::Unknown_Field; })
        res.Result = decltype(res.Result)::Unknown_Field;
    if (!field) return VtCmdResult(std::move(res));

    // Both records are made before the rule runs, because they are copied into the reply after it.
    field->ModifiedInfo.Make();
    user->Inventory->ModifiedInfo.Make();
    // Must be read before the rule, which may raise the level. FinishAnswer gets it along with the
    // changed user.
    const int32_t levelBefore = user->LevelInfo->UserLevel;
    rule(*user, *field, res);
    res.FieldModifiedInfo = field->ModifiedInfo;
    res.FieldModifiedInfo->Field_UniqueKey = field->Field_UniqueKey;
    res.FieldModifiedInfo->Field_ID = field->Field_ID;
    if constexpr (requires { res.InventoryModifiedInfo; }) res.InventoryModifiedInfo = user->Inventory->ModifiedInfo;
    FinishAnswer(*user, res, levelBefore);
    VtNetFunction::SaveUserInfo(*user, true);
    // Copied after FinishAnswer, so that the reply has the final values.
    res.Profile = user->Profile;
    if constexpr (requires { res.LevelInfo; }) res.LevelInfo = user->LevelInfo;
    return VtCmdResult(std::move(res));
}

// Merges one crop's result into the request's result: Success if any crop has succeeded, otherwise the first failure.
template <class Result>
void Note(Result& whole, Result one, bool isFirst) {
    // Failure A, then Success, then failure B gives A, Success, Success. Failure A, then failure B
    // stays A.
    if (isFirst || one == Result::Success) whole = one;
}

// Sowing can count as two deeds: starting the crop and, if the crop's row names an item, using
// that item. A UseItemId of 0 means that there is none.
void NoteSown(VtDBUser& user, Res_Base& res, int32_t farmId) {
    NoteDeed(user, res, Ref_StepType::START_FARMING, farmId);
    const Row<DBC_FarmData> row = DBC_FarmData::GetData(farmId, false);
    if (row && row->UseItemId != 0) NoteDeed(user, res, Ref_StepType::USE_ITEM, row->UseItemId);
}

// Each choice is tried on its own. A failure is listed under the request's key and doesn't stop
// the choices after it.
VtCmdResult FarmingSelect(const REQ_FARMING_SELECT& req) {
    return AnswerOnField<RES_FARMING_SELECT>(req, [&](VtDBUser& user, VtDBField& field, RES_FARMING_SELECT& res) {
        bool isFirst = true;
        for (const auto& [key, choice] : req.SelectEntityDic) {
            const auto result = DoFarmingSelect(user, field, choice, {req.ClientStartTime, req.ClientEndTime});
            if (result == RES_FARMING_SELECT_eResult::Success)
                NoteSown(user, res, choice.Select_FarmID);
            else
                res.FailedEntityDic.Set(key, result);
            // std::exchange hands over the old value and stores false, so only the first round
            // passes true.
            Note(res.Result, result, std::exchange(isFirst, false));
        }
    });
}

VtCmdResult UseAmpoule(const REQ_USE_AMPOULE& req) {
    return AnswerOnField<RES_USE_AMPOULE>(req, [&](VtDBUser& user, VtDBField& field, RES_USE_AMPOULE& res) {
        bool isFirst = true;
        int32_t used = 0;
        for (const auto& [key, choice] : req.AddEntityDic) {
            const auto result =
                DoUseAmpoule(user, field, choice, {req.ClientStartTime, req.ClientEndTime}, req.AmpouleItemId);
            // An ampoule is taken only after it has worked on a crop. `used` grows by the result
            // of SubtractItem, so it counts the ampoules that were really taken: if one of three
            // crops fails, it ends at 2.
            if (result == RES_USE_AMPOULE_eResult::Success)
                used += SubtractItem(*user.Inventory, req.AmpouleItemId);
            else
                res.FailedEntityDic.Set(key, result);
            Note(res.Result, result, std::exchange(isFirst, false));
        }
        // One deed with the total, instead of one for each crop.
        if (used > 0) NoteDeed(user, res, Ref_StepType::USE_ITEM, req.AmpouleItemId, used);
    });
}

// Handles a single object, so its result is stored directly, without Note.
VtCmdResult FarmingComplete(const REQ_FARMING_COMPLETE& req) {
    return AnswerOnField<RES_FARMING_COMPLETE>(req, [&](VtDBUser& user, VtDBField& field, RES_FARMING_COMPLETE& res) {
        res.FieldObject_UniqueKey = req.FieldObject_UniqueKey;
        res.Result = DoFarmingComplete(user, field, req.FieldObject_UniqueKey, req.PassPriceType, req.PassPriceValue);
    });
}

// The rare items that a crop will give.
Dict<int32_t, int32_t> ListFinds(const VtDBField& field, const VtPacketHarvestInfo& harvest) {
    // Looks for an object on the field first, and only if there is none for a collectable crop
    // under its own key. If no crop or no data row turns up, the result is empty.
    const VtDBFieldObject* object = field.FieldObjectDic.Find(harvest.FieldObject_UniqueKey);
    const VtDBFarm* crop = object ? object->FarmInfo.Get() : field.CollectFarmDic.Find(harvest.CollectFarm_UniqueKey);
    const Row<DBC_FarmData> row = crop ? DBC_FarmData::GetData(crop->Farm_ID, false) : nullptr;
    Dict<int32_t, int32_t> finds;
    if (!row) return finds;
    // Keeps only the items that the crop's data row also lists as rare, with the counts stored in
    // the crop.
    for (const auto& [itemId, count] : crop->RareItemDic)
        if (row->RareItemIdArray.Contains(itemId)) finds.Set(itemId, count);
    return finds;
}

VtCmdResult FarmingHarvest(const REQ_FARMING_HARVEST& req) {
    return AnswerOnField<RES_FARMING_HARVEST>(req, [&](VtDBUser& user, VtDBField& field, RES_FARMING_HARVEST& res) {
        bool isFirst = true;
        for (const VtPacketHarvestInfo& harvest : req.HarvestList) {
            // Has to be read before DoHarvest, which gets the field to change it. The finds are
            // noted as deeds only if the harvest succeeds.
            const Dict<int32_t, int32_t> finds = ListFinds(field, harvest);
            const auto result = DoHarvest(user, field, harvest, &res.Res_Base::LevelUpInfo.Make());
            if (result == RES_FARMING_HARVEST_eResult::Success)
                for (const auto& [itemId, count] : finds)
                    NoteDeed(user, res, Ref_StepType::GET_RAREITEM_FROM_FARMING, itemId, count);
            Note(res.Result, result, std::exchange(isFirst, false));
        }
        // Runs once after the loop, so the gains of all harvested crops are covered together.
        NoteGains(user, res, Ref_StepType::GET_ITEM_FROM_FARMING);
        NoteGains(user, res, Ref_StepType::GET_ITEM_FROM_LIST);
    });
}

// Built at program start, and the only place that passes these four handlers on. A new one must be
// listed here too.
const LocalRules rules{FarmingSelect, UseAmpoule, FarmingComplete, FarmingHarvest};

}  // namespace
