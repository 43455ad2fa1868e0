// Shared code of the farming requests in the files VtRequestFarm*.cpp.
#pragma once

#include "engine/base/Date.h"
#include "game/farm/VtRequestFarm.h"
#include "game/server/OnSuccess.h"

class CDFieldObject;
class CDUser;
struct UserFarmData;
struct UserFieldObject;
struct VtPacketFieldModifiedInfo;

// Holds batches of farming changes until the server has answered. For example, one batch holds all plots that the
// player has harvested in one drag.
template <class Batch>
class FarmBatches {
public:
    using Pointer = std::shared_ptr<Batch>;

    // A request holds this object until the server has answered. The destructor then removes the request's batch.
    class Sending {
    public:
        Sending(FarmBatches& batches, Pointer batch) : batches(batches), batch(std::move(batch)) {}
        ~Sending() { batches.Remove(batch); }

    private:
        FarmBatches& batches;
        Pointer batch;
    };

    VtRequest::eBatchState State() const {
        using enum VtRequest::eBatchState;
        return open ? Start : All().empty() ? None : End;
    }
    // Opens a batch. False if one is open already.
    bool Begin() {
        if (open) return false;
        all.push_back(open = std::make_shared<Batch>());
        return true;
    }
    const Pointer& Open() const { return open; }
    // Closes the batch and returns it, so that the caller can send it. If the batch is empty, drops it and returns
    // null.
    Pointer Close() {
        Pointer batch = std::exchange(open, nullptr);
        if (batch && !batch->IsEmpty()) return batch;
        Remove(batch);
        return nullptr;
    }
    std::vector<Pointer> All() const {
        std::vector<Pointer> unanswered;
        for (const std::weak_ptr<Batch>& listed : all)
            if (Pointer batch = listed.lock()) unanswered.push_back(std::move(batch));
        return unanswered;
    }

private:
    void Remove(const Pointer& batch) {
        std::erase_if(all,
                      [&](const std::weak_ptr<Batch>& listed) { return listed.expired() || listed.lock() == batch; });
    }

    Pointer open;
    std::vector<std::weak_ptr<Batch>> all;  // weak, because a batch is deleted with its request
};

// Remembers an object's crop before a change. If the server refuses the change, Restore brings the crop back.
class KeptFarm {
public:
    explicit KeptFarm(std::shared_ptr<CDFieldObject> record);
    // Restores the objects' crops, also on the screen.
    static void Restore(const std::vector<KeptFarm>& farms);

private:
    void Restore() const;

    std::shared_ptr<CDFieldObject> record;
    std::shared_ptr<CDFarm> farm;  // a copy of the crop before the change
    glm::ivec2 tile;
    bool needsTile;
};

namespace VtRequest {

// Returns each entry's ClientSelectTime in milliseconds, relative to the latest one: 0 for the latest, else negative.
template <class Entries>
std::vector<int32_t> OffsetsBeforeLast(const Entries& entries, Date start) {
    std::vector<int32_t> offsets;
    for (const auto& [key, entry] : entries)
        offsets.push_back(
            int32_t(std::chrono::floor<std::chrono::milliseconds>(entry.ClientSelectTime - start).count()));
    const int32_t last = offsets.empty() ? 0 : std::max(0, std::ranges::max(offsets));
    for (int32_t& offset : offsets) offset -= last;
    return offsets;
}

// Wraps the handler of a request that speeds up a crop. If the crop has already ripened by itself, the server reports
// an error, which the wrapper ignores.
template <class RES>
VtNimboEvent<RES> UnlessRipe(VtNimboEvent<RES> handler) {
    return [=](Ref_CmdResult cmdResult, RES& res, const Res_NimboSubInfo* subInfo) {
        return cmdResult == Ref_CmdResult::ALREADY_FULL_GROWN ? eCommonResponse::PassThrough
                                                              : handler.call(cmdResult, &res, subInfo);
    };
}

// Returns the server's key for one of the player's fields, such as the home. Returns 0 if the client has no data for
// this field.
int32_t FieldSeqOf(int32_t fieldId);
// Queues a task that updates the scene after a server's reply has changed objects of the current field.
void ShowChangedObjects(const CDUser& me, const Dict<int64_t, UserFieldObject>& updated);
void ShowChangedObjects(const CDUser& me, const VtPacketFieldModifiedInfo* changes);
// Lets a summoned villager come and watch the player at work.
void LetSummonNPCWatchFarming();
// Fills the slots of a mine or a similar object with the production orders from a server's reply.
void SetReservedFarms(const CDUser& me, int64_t userFieldObjectId, const List<UserFarmData>& orders);
void RefreshMineSlots();

}  // namespace VtRequest
