// Shows visitors in the player's home: up to three players who have written in the guest book. Their avatars stroll
// about, and speech balloons show the beginning of their entries. The visitors leave when the player closes the guest
// book.
#pragma once

#include "core/state/Singleton.h"
#include "game/social/guestbook/GuestBookTexts.h"
#include "ui/window/VtUIWindow.h"

class BallonDialogCtrl;
class VtObjectHandler;

// A visitor who has written in the player's guest book.
struct FriendAvatarVisit {
    // Shows or hides the visitor.
    void SetActive(bool isActive) const;
    void SetWandering(bool isWandering) const;
    void DespawnImmediate() const;

    Ref<VtObjectHandler> handler;  // the visitor's avatar; null after the field was unloaded
    Text words;
};

class VtFriendAvatarManager final : public VtSingleton<VtFriendAvatarManager> {
    CLASS_TYPE(VtFriendAvatarManager)

public:
    static constexpr size_t MostVisitors = 3;

    // Removes all visitors, and then calls LetIn.
    void init();
    // Stores a new entry, and lets its writer visit if the home is open to visitors.
    void SpawnGuestBookAvatar(const GuestBook& book);
    // Lets in the players who wrote in the guest book recently. Called after a tutorial, which keeps visitors out.
    void LetIn();
    // Remove all visitors: after they have waved goodbye, or at once.
    void DespawnAll();
    void DespawnAllImmediate();
    // Removes a visitor whom the player has blocked, or who has blocked the player. Also updates the unread count.
    void Dismiss(const Text& playerId);
    // Shows or hides every visitor, also those who come later.
    void SetActiveAll(bool isActive);
    // Lets every visitor wander, or stand still.
    void SetAllWandering(bool isWandering);
    // Called when the player comes home. If the guest book has unread entries, its latest writers come to visit.
    void CheckLastAvatars();
    size_t CountVisitors() const { return AvatarList.size(); }

    // Whether new visitors wander about.
    bool RandomCharMoveProcess() const { return mRandomCharMoveProcess; }
    void SetRandomCharMoveProcess(bool isWandering);  // also makes every RandomTestChar wander or stand still
    // Puts a villager on a free tile of the floor. Returns null if no tile is free.
    VtObjectHandler* SpawnNPCChar(int32_t npcId);
    // Shows a speech balloon over an object of the field. A tap on the balloon opens the guest book.
    BallonDialogCtrl& ShowBallonDialog(Node& anchor, const std::string& text);
    // For tests: acts as if testJsonData had just been written into the guest book.
    void SpawnTest();
    Text testJsonData;  // a GuestBook as JSON

private:
    void OnCreated() override;
    void OnDestroyed() override;
    void OnWindowStateChanged(VtUIWindow& window, eVtWindowType type, VtUIWindow::UIState, VtUIWindow::UIState now);
    void OnBallonDialogClick();

    static Routine SetSpawnAvatar(GuestBook entry);
    void SpawnAvatar(const GuestBook& entry);
    VtObjectHandler* SpwanPlayerChar(const GuestBook& entry, const GuestBookWords& text);
    // Shows the beginning of a visitor's guest book entry in a speech balloon, unless the visitors are hidden.
    void Say(const FriendAvatarVisit& visitor);
    static Routine Despawn(Ref<VtObjectHandler> visitor);

    bool mRandomCharMoveProcess = true, areHidden = false;
    Dict<Text, FriendAvatarVisit> AvatarList;  // by player id
};
