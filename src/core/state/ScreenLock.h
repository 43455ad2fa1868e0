// A lock on the player's input that a routine holds: a PacketWait, a VtUIInputLock or a VtUIPlatformWait. It is
// released when the routine ends, however it ends. To hold it longer, give a copy to the next step.
//
// A reply's handler gets no copy, which would keep the screen locked until the reply comes. It gets an Offer: Take()
// holds the lock on if the routine still holds it, and otherwise holds nothing.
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
        // Goes on holding the lock. Holds nothing if the routine has already released it.
        ScreenLock Take() const { return ScreenLock(hold.lock()); }

    private:
        friend class ScreenLock;
        explicit Offer(std::weak_ptr<const Hold> hold) : hold(std::move(hold)) {}
        std::weak_ptr<const Hold> hold;
    };
    Offer ForHandler() const { return Offer(hold); }

protected:
    // Several locks may hold one key: it is free when all are gone.
    using Set = void (*)(eVtLock key, bool isHeld);
    ScreenLock(Set set, eVtLock key);

private:
    explicit ScreenLock(std::shared_ptr<const Hold> hold) : hold(std::move(hold)) {}
    std::shared_ptr<const Hold> hold;
};
