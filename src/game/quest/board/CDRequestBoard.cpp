// The request board as an object on the field. Each note on it stands for a request.
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/skeletons/SkeletonAnimation.h"
#include "game/quest/board/CDRequest.h"

namespace {

// Maps a note's position to its slot. On a flipped board, position 0 uses slot 2 and position 3
// uses slot 5, so each row is filled from its other end.
constexpr std::array inOrder{0, 1, 2, 3, 4, 5}, mirrored{2, 1, 0, 5, 4, 3};  // the notes hang in two rows of three

// The notes' animations, in the order of the enumeration Look.
constexpr const char* notes[] = {"so_state03_stand01", "so_state02_stand01", "so_state04_stand01"};
constexpr const char* noNote = "so_state01_stand01";
enum Look : size_t { CanBeFilled, Asked, Resting };

// Waiting takes priority over everything the player owns. A friend's request that is no longer
// Normal looks Asked even if the player has the items.
Look LookOf(const CDRequestItem& item) {
    if (item.RequestState == eOtherRequestState::Wait) return Resting;
    const bool isClosed = item.RequestType == eRequestType::Friend && item.RequestState != eOtherRequestState::Normal;
    return !isClosed && item.IsReady() ? CanBeFilled : Asked;
}

// A board is recognized by the action below it that opens the mode "Request", so any furniture
// with such an action counts.
bool IsRequestBoard(const VtPlacementObject& object) {
    const VtFieldActionCtrl* spot = object.GetBelow<VtFieldActionCtrl>(true);
    return spot && spot->ActionType == VtFieldActionCtrl::eActionType::UI_BeginMode && spot->UIMode == "Request";
}

}  // namespace

void CDRequest::CheckChangeAnimObject(VtPlacementObject* PlacementObject) {
    if (PlacementObject && IsRequestBoard(*PlacementObject)) ChangeAnimObject();
}

void CDRequest::ChangeAnimObject() {
    const ObjectManager* objects = ObjectManager::instance.Get();
    // Searches only while the reference is null, and keeps the first match.
    if (!RequestBoardObject && objects)
        for (VtPlacementObject* object : objects->furnitures())
            if (!RequestBoardObject && IsRequestBoard(*object)) RequestBoardObject = object;
    if (!RequestBoardObject) return;
    std::vector<SkeletonAnimation*> slots = RequestBoardObject->GetNode().GetAllBelow<SkeletonAnimation>(true);
    // Erasing the first element of an empty vector would be undefined behavior.
    if (slots.empty()) return;
    slots.erase(slots.begin());  // the first one is the board, the others are its notes

    Items requests = GetFriendRequests();
    // A friend's home shows no villagers' requests. The type is tested as well, because an item's
    // constructor sets it to Npc only after finding the table row.
    if (!objects || !objects->isFriendHome())
        for (const Item& item : GetRequests(eRequestType::Npc))
            if (item->RequestType == eRequestType::Npc) requests.push_back(item);
    std::array<size_t, std::size(notes)> counts{};
    for (const Item& item : requests) ++counts[LookOf(*item)];

    std::vector<const char*> shown;
    for (size_t look = 0; look < counts.size(); ++look) shown.insert(shown.end(), counts[look], notes[look]);
    // Cuts or fills the list to six notes. With 2 fillable, 3 asked and 4 resting requests, the
    // nine names shrink to 2, 3 and 1: resting requests are the first to lose their place. With
    // only two requests, four places show no note.
    shown.resize(MaxBoardCount, noNote);
    for (size_t i = 0; i < MaxBoardCount; ++i) {
        const size_t slot = size_t((RequestBoardObject->IsFlip() ? mirrored : inOrder)[i]);
        // Slots beyond the ones this board has are skipped.
        if (slot < slots.size()) slots[slot]->SetAnimationName(shown[i]);
    }
}
