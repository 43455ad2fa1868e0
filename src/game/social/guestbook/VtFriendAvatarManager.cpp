/*
 * Turns guest book entries into avatars in the player's home. New entries are stored in
 * CDGuestBook's recentGuestBooks, and a queued task later checks the home again before SpawnAvatar
 * creates a visitor or gives a present one new words. AvatarList links player ids to handlers
 * borrowed from ObjectPoolManager, so a visitor who leaves must be handed back to that pool.
 * Opening the guest book with a tap or closing its window at home clears the recent entries.
 */
#include "game/social/guestbook/VtFriendAvatarManager.h"

#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/settings/Constants.h"
#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "engine/base/JsonMapper.h"
#include "game/characters/FadeAway.h"
#include "game/characters/ObjectPoolManager.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/characters/VtSkelAnimWanderInfo.h"
#include "game/dress/CDChar.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/social/friends/VtUtilFriend.h"
#include "game/social/guestbook/BallonDialogCtrl.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "game/social/guestbook/VtRequestGuestBook.h"
#include "game/tutorial/CDTutorial.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtFriendAvatarManager, Component, FIELD(testJsonData))

namespace {

// Whether visitors may come now. New players get none until the main tutorial is over.
bool IsHomeOpen() {
    const ObjectManager* objects = ObjectManager::instance.Get();
    const CDUser* me = CDUser::Mine();
    // The order matters: `objects` and `me` are tested before they are used. If either is missing,
    // the home counts as closed.
    return objects && objects->IsVelmora() && !objects->isEditMode && me && me->Tutorial->isTutorialComplete_MainRoom();
}

// Visitors stand still if the player has chosen to save power.
bool MayWander() {
    VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
    return files && files->GameOption().High_Spec_ON();
}

void Wander(const VtObjectHandler& visitor, bool isWandering) {
    // The handler can lack a character, and the character can lack wander info. In both cases
    // there is nothing to start or stop.
    VtSkelAnimWanderInfo* wanderInfo = visitor.mCharObject ? visitor.mCharObject->Get<VtSkelAnimWanderInfo>() : nullptr;
    if (!wanderInfo) return;
    if (isWandering)
        wanderInfo->StartWandering(true);
    else
        wanderInfo->StopWandering();
}

std::optional<TileCoord> FindFreeFloor() {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    if (!tiles) return std::nullopt;
    return tiles->GetRandomWalkableTileCoord(eVtWalkableKind::CharObject, false,
                                             {eVtFieldAreaKind::Floor, eVtFieldAreaKind::RegionFloor});
}

}  // namespace

void FriendAvatarVisit::SetActive(bool isActive) const {
    if (!handler) return;
    handler->SetIsObjectActive(isActive);
    // A hidden visitor stops wandering. One who is shown again starts only if the power setting
    // allows it.
    SetWandering(isActive && MayWander());
}

void FriendAvatarVisit::SetWandering(bool isWandering) const {
    if (handler) Wander(*handler, isWandering);
}

void FriendAvatarVisit::DespawnImmediate() const {
    // The pool is looked up only if the handler still exists, so a visit whose avatar is already
    // gone is simply skipped.
    if (ObjectPoolManager* pool = handler ? ObjectPoolManager::instance.Get() : nullptr)
        pool->DespawnFriend(handler.Get());
}

void VtFriendAvatarManager::OnCreated() {
    VtUIWindow::OnWindowStateChanged.Add({this, &VtFriendAvatarManager::OnWindowStateChanged});
}

void VtFriendAvatarManager::OnDestroyed() {
    // Must name the same object and method as the Add in OnCreated. Otherwise the event would keep
    // calling a manager that has been destroyed.
    VtUIWindow::OnWindowStateChanged.Remove({this, &VtFriendAvatarManager::OnWindowStateChanged});
}

void VtFriendAvatarManager::init() {
    // Old visitors go first, because SpawnAvatar would only change the words of a writer who is
    // still listed. LetIn then starts with an empty list.
    DespawnAllImmediate();
    areHidden = false;
    LetIn();
}

void VtFriendAvatarManager::LetIn() {
    // SetSpawnAvatar takes its entry by value, so recentGuestBooks may change or be cleared before
    // the queued tasks run.
    for (const GuestBook& entry : CDGuestBook::Get()->recentGuestBooks)
        VtTask::AddTaskAtNext(AsTask(SetSpawnAvatar(entry)));
}

void VtFriendAvatarManager::SpawnGuestBookAvatar(const GuestBook& book) {
    List<GuestBook>& recent = CDGuestBook::Get()->recentGuestBooks;
    // During a tutorial, nobody may visit. So a few entries are kept for LetIn, which is called after the tutorial.
    const size_t mostKept = Constants::IsStartTutorial ? 3 : 0;
    // The size is tested before the new entry is added, so a tutorial can collect 4 entries: with
    // 3 nothing is erased, with 4 the oldest makes room. Outside a tutorial one old entry is
    // replaced. A single entry is erased per call, so a longer list keeps its length.
    if (recent.size() > mostKept) recent.erase(recent.begin());
    recent.push_back(book);
    // The entry stays stored even if no visit is possible now, so that LetIn can still use it.
    if (!Constants::IsStartTutorial && IsHomeOpen()) VtTask::AddTaskAtNext(AsTask(SetSpawnAvatar(book)));
}

// Lets an entry's writer visit the player's home. Does nothing if the player has left home while this task was waiting.
Routine VtFriendAvatarManager::SetSpawnAvatar(GuestBook entry) {
    // This function is static and calls Get() when it runs, so a waiting task holds no pointer to
    // a manager that may be gone by then.
    VtFriendAvatarManager* visitors = IsHomeOpen() ? Get() : nullptr;
    if (visitors) visitors->SpawnAvatar(entry);
    co_await EndOfFrame();
}

void VtFriendAvatarManager::SpawnAvatar(const GuestBook& entry) {
    const std::optional<GuestBookWords> text = ReadGuestBookText(entry.content);
    // Loops over a copy, because Remove changes AvatarList itself. This comes before the count
    // below, so that destroyed visitors don't take up places.
    for (const auto& [playerId, visitor] : Dict(AvatarList))
        if (!visitor.handler) AvatarList.Remove(playerId);  // unloading the field has destroyed the visitor
    if (!text || VtUtil::IsBlockOrBlocker(entry.guestId)) return;
    // A writer who is already here gets the new words in their balloon. This needs no free place
    // and no readable look.
    if (FriendAvatarVisit* here = AvatarList.Find(entry.guestId)) {
        here->words = text->words;
        return Say(*here);
    }
    // An avatar needs a look to wear and an id to be listed under. Ids that begin with "npc" are
    // turned away.
    const bool isPlayer = text->look && !entry.guestId.empty() && !entry.guestId.starts_with("npc");
    // When three visitors are present, a fourth writer is not let in. Nobody who is already here
    // has to leave.
    if (!isPlayer || AvatarList.size() >= MostVisitors) return;
    VtObjectHandler* visitor = SpwanPlayerChar(entry, *text);
    if (!visitor) return;
    // While visitors are hidden, a new one is still created and listed, so that SetActiveAll can
    // show them later.
    if (areHidden) visitor->SetIsObjectActive(false);
    Say(AvatarList.Set(entry.guestId, {visitor, text->words}));
}

VtObjectHandler* VtFriendAvatarManager::SpwanPlayerChar(const GuestBook& entry, const GuestBookWords& text) {
    ObjectPoolManager* pool = ObjectPoolManager::instance.Get();
    const std::optional<TileCoord> tile = FindFreeFloor();
    // The tile is found before a handler is taken, so a floor without free tiles leaves the pool
    // untouched.
    VtObjectHandler* visitor = pool && tile ? pool->SpawnFriendHandler() : nullptr;
    if (!visitor) return nullptr;
    // Name and photo come from the server's record. Only the look is taken from the text.
    visitor->CustomChar_NickName = entry.nickname;
    visitor->CustomChar_ProfileUrl = entry.profileUrl;
    visitor->InitCustomObject(text.look);
    VtObjectChar* character = visitor->mCharObject.Get();
    if (!character) {
        // Without a character the handler is of no use. It must go back here, because the caller
        // gets null and couldn't return it.
        pool->DespawnFriend(visitor);
        return nullptr;
    }
    character->OnClickPlayer = {this, &VtFriendAvatarManager::OnBallonDialogClick};
    character->SetPositionByTileCoord(*tile, false);
    character->GetNode().GetOrAdd<VtSkelAnimWanderInfo>().MoveKind = VtSkelAnimWanderInfo::eMoveKind::GuestbookUser;
    // Both the manager's switch and the power setting must allow wandering.
    Wander(*visitor, mRandomCharMoveProcess && MayWander());
    return visitor;
}

void VtFriendAvatarManager::Say(const FriendAvatarVisit& visitor) {
    constexpr auto kind = VtObjectHandler::eDialogKind::Visitor;
    // Hidden visitors get an empty text. Their words stay in AvatarList, so Say can show them
    // again later.
    if (areHidden) return visitor.handler->SetDialogText(kind, {}, VtObjectHandler::DialogForever);
    visitor.handler->SetDialogText(kind, ShortenGuestBookText(visitor.words), VtObjectHandler::DialogForever,
                                   {this, &VtFriendAvatarManager::OnBallonDialogClick});
}

// Reached by a tap on a visitor, on their balloon, or on a balloon from ShowBallonDialog. During a
// tutorial the tap does nothing. Otherwise the recent entries are dropped, because the player is
// about to read them.
void VtFriendAvatarManager::OnBallonDialogClick() {
    if (Constants::IsStartTutorial) return;
    CDGuestBook::Get()->recentGuestBooks.clear();
    VtUIMode::Begin(eVtUIMode::Guestbook, VtUIMode::useWindowTask);
}

void VtFriendAvatarManager::OnWindowStateChanged(VtUIWindow&, eVtWindowType type, VtUIWindow::UIState,
                                                 VtUIWindow::UIState now) {
    if (type != eVtWindowType::Guestbook_main || now != VtUIWindow::UIState::Hide) return;
    // In another field the recent entries are kept, since closing the guest book there ends no
    // visit at home.
    if (ObjectManager::GetCurFieldType() != FieldType::Velmora) return;
    CDGuestBook::Get()->recentGuestBooks.clear();
    DespawnAll();
}

void VtFriendAvatarManager::DespawnAll() {
    // AvatarList is emptied before the goodbyes start. Visitors who are leaving therefore no
    // longer count towards MostVisitors, and new ones can come meanwhile.
    for (const auto& [playerId, visitor] : std::exchange(AvatarList, {}))
        if (visitor.handler) Start(Despawn(visitor.handler));
}

Routine VtFriendAvatarManager::Despawn(Ref<VtObjectHandler> visitor) {
    constexpr float GoodbyeSeconds = 1.5f;
    Wander(*visitor, false);
    visitor->SettingStartAnimInfo(Ref_AnimationLists::hi01, {}, ePlayType::AutoSetting, true);
    co_await Seconds(GoodbyeSeconds);
    co_await FadeAway(visitor);
    // The avatar may have been destroyed during the two waits, so the Ref is tested again before
    // it goes back to the pool.
    if (ObjectPoolManager* pool = visitor ? ObjectPoolManager::instance.Get() : nullptr)
        pool->DespawnFriend(visitor.Get());
}

void VtFriendAvatarManager::DespawnAllImmediate() {
    StopAll();  // also ends the goodbyes of visitors who are leaving
    // Handlers are collected by display kind instead of from AvatarList, because DespawnAll has
    // already taken leaving visitors off that list. With their goodbyes stopped above, nothing
    // else would return them to the pool.
    std::vector<Ref<VtObjectHandler>> visitors = VtObjectHandler::GetHandlers(VtObjectHandler::eDisplay::VisitChar);
    AvatarList.clear();
    ObjectPoolManager* pool = ObjectPoolManager::instance.Get();
    for (const Ref<VtObjectHandler>& visitor : visitors)
        if (pool && visitor) pool->DespawnFriend(visitor.Get());
}

void VtFriendAvatarManager::Dismiss(const Text& playerId) {
    // The entries of the dismissed player may be part of the unread count, so the server is asked
    // for it again. With nothing unread there is no need.
    if (IsLive() && CDGuestBook::Get()->UnreadCount() > 0)
        VtTask::Request(VtRequest::GetGuestBook_UnreadCount(), VtTask::ALLOW_SAME_NAME);
    std::erase_if(CDGuestBook::Get()->recentGuestBooks,
                  [&](const GuestBook& entry) { return entry.guestId == playerId; });
    const FriendAvatarVisit* listed = AvatarList.Find(playerId);
    // Copies the visit, because `listed` points into AvatarList and can't be used after Remove.
    // For a player who isn't visiting, the empty visit makes DespawnImmediate do nothing.
    const FriendAvatarVisit visitor = listed ? *listed : FriendAvatarVisit();
    AvatarList.Remove(playerId);
    visitor.DespawnImmediate();
}

void VtFriendAvatarManager::SetAllWandering(bool isWandering) {
    for (const auto& [playerId, visitor] : AvatarList) visitor.SetWandering(isWandering);
}

void VtFriendAvatarManager::CheckLastAvatars() {
    // Only unread articles bring visitors, not notices. Without any, the stored entries have been
    // read and are forgotten.
    if (CDGuestBook::Get()->UnreadArticleCount() > 0)
        init();
    else
        CDGuestBook::Get()->recentGuestBooks.clear();
}

void VtFriendAvatarManager::SetActiveAll(bool isActive) {
    // Must be set before the loop, because Say reads it to choose between clearing a balloon and
    // restoring its words.
    areHidden = !isActive;
    for (const auto& [playerId, visitor] : AvatarList) {
        // Say uses the handler without a test, so visits whose avatar is gone must be skipped
        // here.
        if (!visitor.handler) continue;
        visitor.SetActive(isActive);
        Say(visitor);
    }
}

void VtFriendAvatarManager::SetRandomCharMoveProcess(bool isWandering) {
    // Stores the new value and stops if it equals the old one, so that characters aren't told to
    // start or stop twice.
    if (std::exchange(mRandomCharMoveProcess, isWandering) == isWandering) return;
    for (const Ref<VtObjectHandler>& character :
         VtObjectHandler::GetHandlers(VtObjectHandler::eDisplay::RandomTestChar))
        if (character) Wander(*character, isWandering);
}

VtObjectHandler* VtFriendAvatarManager::SpawnNPCChar(int32_t npcId) {
    ObjectPoolManager* pool = ObjectPoolManager::instance.Get();
    const std::optional<TileCoord> tile = FindFreeFloor();
    VtObjectHandler* npc = pool && tile ? pool->SpawnNPCHandler() : nullptr;
    if (!npc) return nullptr;
    // The id must be set before SpawnObject, which receives no id itself.
    npc->DisplayNpcID = npcId;
    npc->SpawnObject();
    if (!npc->mCharObject) {
        // Handlers from SpawnNPCHandler go back through DespawnNPC, not through DespawnFriend as
        // visitors do.
        pool->DespawnNPC(npc);
        return nullptr;
    }
    npc->mCharObject->SetPositionByTileCoord(*tile, false);
    return npc;
}

BallonDialogCtrl& VtFriendAvatarManager::ShowBallonDialog(Node& anchor, const std::string& text) {
    // An anchor keeps a single balloon component, so calling this again for the same node replaces
    // the text.
    BallonDialogCtrl& balloon = anchor.GetOrAdd<BallonDialogCtrl>();
    balloon.SetContent(text, {this, &VtFriendAvatarManager::OnBallonDialogClick});
    return balloon;
}

void VtFriendAvatarManager::SpawnTest() {
    CDGuestBook& book = *CDGuestBook::Get();
    book.SetUnreadCounts(book.UnreadArticleCount() + 1, book.NoticeCount());
    // Calls SpawnAvatar directly, so neither IsHomeOpen nor recentGuestBooks plays a part. If the
    // JSON can't be read, only the unread count has changed.
    if (const std::optional<GuestBook> entry = JsonMapper::ToObject<GuestBook>(testJsonData)) SpawnAvatar(*entry);
}
