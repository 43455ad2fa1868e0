// Locks the player's input while a routine runs. Routines create a PacketWait, a VtUIInputLock or a VtUIPlatformWait.
// The lock ends with the routine. To keep the input locked during the next routine, give that routine a copy.
//
// Give a reply's handler an Offer, not a copy. A copy would keep the input locked after the routine was stopped.
// The handler calls Offer::Take to get a copy.
//
//     Routine _FinishQuest(int32_t questId) {
//         const PacketWait wait(eVtLock::CheckOnce);
//         ...
//         co_await VtNetwork::RequestNimbo(req, OnSuccess(Res_FinishQuest, questId, wait.ForHandler()));
//     }
//
//     void Res_FinishQuest(CDUser& me, const FinishQuestRes& res, int32_t questId, const ScreenLock::Offer& wait) {
//         VtTask::StartRoutine(_PlayHandIn(questId, wait.Take()));  // released at the end of that routine
//     }
#pragma once

#include <cstdint>
#include <memory>

enum class eVtLock : int32_t;

class ScreenLock {
    struct Hold;

public:
    ScreenLock() = default;  // holds nothing

    class Offer {
    public:
        // Returns a copy of the routine's lock, or an empty lock if the routine has already released it.
        ScreenLock Take() const { return ScreenLock(hold.lock()); }

    private:
        friend class ScreenLock;
        explicit Offer(std::weak_ptr<const Hold> hold) : hold(std::move(hold)) {}
        std::weak_ptr<const Hold> hold;
    };
    Offer ForHandler() const { return Offer(hold); }

protected:
    // Calls set(key, true) now, and set(key, false) when the last lock with this key ends.
    using Set = void (*)(eVtLock key, bool isHeld);
    ScreenLock(Set set, eVtLock key);

private:
    explicit ScreenLock(std::shared_ptr<const Hold> hold) : hold(std::move(hold)) {}
    std::shared_ptr<const Hold> hold;
};
