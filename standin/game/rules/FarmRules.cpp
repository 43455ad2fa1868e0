// Plots, trees, animals and wild gathering spots. A request that names several objects is carried out whole or not at
// all.
#include "data/rules/FarmMath.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Type_GatherFarmType.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/homes/Crops.h"
#include "standin/game/homes/Decoration.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/Bag.h"
#include "standin/game/player/Levels.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/Rules.h"

// Remembers the last harvest so that Plant can't date a sowing before it. BeginFarming sets the
// time for a new account, and Harvest moves it to the present. Each handler here opens copies of
// the named objects through a Batch, changes the copies, and calls Commit once nothing is left to
// check, so a refusal halfway leaves the stored objects as they were.
struct FarmRecord {
    int64_t lastHarvest = 0;  // in Unix milliseconds; for a new account, the time of its creation
    RECORD_TYPE(FarmRecord)
};
DESCRIBE(FarmRecord, void, FIELD(lastHarvest))

namespace {

constexpr int64_t longestDragPause = 5000;  // milliseconds between two plots, when the player drags across several

// Copies of the objects that a request names. Commit writes them back, after the whole request has been checked.
class Batch {
public:
    Batch(RequestContext& context, int32_t fieldSeq, size_t count)
        : context(context), fieldSeq(fieldSeq), count(count) {
        // Refusing an empty request also keeps count - 1 in TimeOf from wrapping round, since
        // count is unsigned. The handlers rely on this check when they dereference info, so they
        // create the Batch first.
        Require(context.player.info && context.player.fields && count > 0);
    }

    // Returns the working copy of an object, not the stored one. An object that is named twice is
    // refused, since the second copy would replace the changes made to the first.
    UserFieldObject& Open(int64_t objectId) {
        Require(!objects.Contains(objectId));
        const UserFieldObject& object = RequireFarmObject(context, objectId);
        const List<UserZone>& zones = context.player.fields->zones;
        const auto zone = std::ranges::find(zones, object.zoneSeq, &UserZone::zoneSeq);
        // An object knows only its zone, so the zone is what ties it to the field in the request.
        // Objects in other fields are refused, and so are those whose item has farm slots.
        if (zone == zones.end() || zone->fieldSeq != fieldSeq ||
            HasFarmSlots(DBC_ItemData::GetData(object.itemId, false)->FarmType))
            throw Refusal{Ref_CmdResult::INVALID_FIELD_OBJECT};
        return objects.Set(objectId, object);
    }
    // Returns the time of a touch that was -offset milliseconds ago. Limits the offset to the longest possible drag.
    int64_t TimeOf(int32_t offset) const {
        Require(offset <= 0);
        // The offset counts as milliseconds here, whatever the name offsetSecond suggests. With
        // three plots, an offset of -12000 is limited to -2 * 5000 = -10000, which gives ten
        // seconds ago. With a single plot the limit is 0, so the result is the present.
        return context.now.ToUnixMilliseconds() + std::max<int64_t>(offset, -int64_t(count - 1) * longestDragPause);
    }
    // Looks each object up again and overwrites it with its copy. The result refers to the batch's
    // own list, so it is valid only as long as the batch; callers copy it into their reply.
    const Dict<int64_t, UserFieldObject>& Commit() {
        for (const auto& [objectId, object] : objects) RequireFarmObject(context, objectId) = object;
        return objects;
    }

private:
    RequestContext& context;
    int32_t fieldSeq;
    size_t count;
    Dict<int64_t, UserFieldObject> objects;
};

SelectFarmObjectRes Plant(RequestContext& context, const SelectFarmObjectReq& req) {
    Batch batch(context, req.fieldSeq, req.selectedFarmObjects.size());
    UserInfo& info = *context.player.info;
    // A cheating client could send a false offsetSecond. Even then, the sowing can't be dated before the last harvest.
    const int64_t earliest = std::min(context.player.Own<FarmRecord>().lastHarvest, context.now.ToUnixMilliseconds());
    // The seeds are paid from this copy. It replaces gameData only after the loop, so a refusal at
    // a later plot costs nothing.
    UserGameData wallet = *info.gameData;
    Bag bag(info);
    for (const SelectedFarmObject& entry : req.selectedFarmObjects) {
        UserFieldObject& plot = batch.Open(entry.fieldObjectId);
        // A farmingDataId of 0 marks an empty plot, the only kind that can be sown.
        if (plot.farmingDataId != 0) throw Refusal{Ref_CmdResult::CANNOT_FARMING_SELECT};
        const DBC_FarmData& row = PayForSeed(context, plot.itemId, entry.selectedFarmDataId, wallet, bag);
        // Takes the later of the two times. If the last harvest was 2 seconds ago and the drag
        // offset says 4 seconds, the plot counts as sown 2 seconds ago.
        Sow(context, plot, row, std::max(batch.TimeOf(entry.offsetSecond), earliest));
    }
    SelectFarmObjectRes res;
    res.fieldSeq = req.fieldSeq;
    res.modifiedStackItems = bag.Commit();
    res.updatedUserFieldObjects = batch.Commit();
    res.money = GetMoney(*info.gameData = wallet);
    // Goals are told only after everything is stored, so a refused request can't advance them.
    for (const SelectedFarmObject& entry : req.selectedFarmObjects) NoteSown(context, entry.selectedFarmDataId);
    return res;
}

UseAmpouleFarmObjectRes UsePotions(RequestContext& context, const UseAmpouleFarmObjectReq& req) {
    Batch batch(context, req.fieldSeq, req.usedAmpouleFarmObjects.size());
    Bag bag(*context.player.info);
    std::optional<int32_t> farmId;
    for (const UsedAmpouleFarmObject& entry : req.usedAmpouleFarmObjects) {
        UserFieldObject& plot = batch.Open(entry.fieldObjectId);
        PourPotion(plot, entry.usedAmpouleItemId, batch.TimeOf(entry.offsetSecond), bag);
        // The first plot sets farmId, and the others must match it. With crops 7, 7 and 9, the
        // third plot causes a refusal, and the potions already poured touched only the copies.
        if (farmId && farmId != plot.farmingDataId) throw Refusal{Ref_CmdResult::CANNOT_SELECT_DIFFERENT_FARMING};
        farmId = plot.farmingDataId;
    }
    UseAmpouleFarmObjectRes res;
    res.fieldSeq = req.fieldSeq;
    res.stackItemInfo = bag.Commit();
    res.updatedUserFieldObjects = batch.Commit();
    for (const UsedAmpouleFarmObject& entry : req.usedAmpouleFarmObjects)
        Note(context, Ref_StepType::USE_ITEM, entry.usedAmpouleItemId);
    return res;
}

CompleteFarmingObjectRes Finish(RequestContext& context, const CompleteFarmingObjectReq& req) {
    Batch batch(context, req.fieldSeq, 1);
    UserFieldObject& plot = batch.Open(req.farmingObjectId);
    // No copy of the wallet is involved here, so the reply reads the money from gameData
    // afterwards.
    PayToFinish(context, plot);
    batch.Commit();
    CompleteFarmingObjectRes res;
    res.fieldSeq = req.fieldSeq;
    res.money = GetMoney(*context.player.info->gameData);
    // The reference points into the batch, which still holds the object after Commit.
    res.userFieldObject = plot;
    return res;
}

// Harvests objects. Plots are empty afterwards. Other objects grow again, but timber trees vanish after a few harvests.
HarvestFarmedObjectRes Harvest(RequestContext& context, const HarvestFarmedObjectReq& req) {
    Batch batch(context, req.fieldSeq, req.harvestFarmObjects.size());
    UserInfo& info = *context.player.info;
    Bag bag(info);
    CropYield yield;
    List<int64_t> usedUp;
    for (const HarvestFarmObject& entry : req.harvestFarmObjects) {
        // Offsets must not be negative here, the reverse of planting. The value is only checked:
        // regrowth below starts at the present.
        Require(entry.offsetSecond >= 0);
        UserFieldObject& object = batch.Open(entry.fieldObjectId);
        // Looked up before Reap gets the object for changing, because the choice below depends on
        // what was growing until now.
        const Row<DBC_FarmData> row = DBC_FarmData::GetData(object.farmingDataId, false);
        Reap(context, object, bag, yield);
        // The count goes down only for CONSUMETYPE, because && stops earlier for the others. With
        // remainedCount at 3, the first two harvests leave 2 and 1 and the object is sown again;
        // the third leaves 0 and it is listed for removal.
        if (row->FarmType == Type_FarmType::CONSUMETYPE && --object.remainedCount < 1)
            usedUp.push_back(object.id);
        else if (row->FarmType != Type_FarmType::ONETOMULTITYPE && row->FarmType != Type_FarmType::USEITEMTYPE)
            Sow(context, object, *row, context.now.ToUnixMilliseconds());
    }
    HarvestFarmedObjectRes res;
    res.fieldSeq = req.fieldSeq;
    res.stackItemInventory = bag.Commit();
    ModifiedInfo<int64_t, UserFieldObject>& changes = res.fieldObjects.Make();
    changes.updated = batch.Commit();
    changes.removed = usedUp;
    UserFieldData& home = *context.player.fields;
    // Runs after Commit, which writes to every opened object and so needs them all to be still in
    // place. Taking the object out of updated keeps the reply from reporting it as both changed
    // and removed.
    for (const int64_t objectId : usedUp) {
        changes.updated.Remove(objectId);
        home.velmoraFieldObjects.erase(std::ranges::find(home.velmoraFieldObjects, objectId, &UserFieldObject::id));
    }
    context.player.Own<FarmRecord>().lastHarvest = context.now.ToUnixMilliseconds();
    // Must come before the reply reads exp and level, or it would show the values from before the
    // harvest.
    GiveExp(context, yield.exp);
    NoteYield(context, yield);
    res.userExp = info.gameData->exp;
    res.userLevel = info.gameData->level;
    // Calculated after the used-up objects are erased, so they no longer count.
    res.decoInfo = CalculateDecoInfo(info, home);
    return res;
}

// Starts the harvest clock at the creation of the account, which bounds how far back its first
// sowing can be dated. The wild spots go into the first zone; without zones, none are added.
void BeginFarming(RequestContext& context) {
    context.player.Own<FarmRecord>().lastHarvest = context.now.ToUnixMilliseconds();
    StartProducing(context);
    if (const List<UserZone>& zones = context.player.fields->zones; !zones.empty())
        AddWildSpots(context, zones.front(), Type_GatherFarmType::FORESTCOLLECT, wildSpotsInYard);
}

const StartsWith farming(Account::New, BeginFarming);
const Rules rules{Plant, UsePotions, Finish, Harvest};

}  // namespace
