/*
 * Decides between the music box that the owner of a home has chosen and the field's own music, and
 * starts the result through VtBGMPlay. PlayCurrentUserBGM looks up the key of the chosen box,
 * tries PlayMusicBox, and falls back to PlayCurrentFieldBGM if that returns false. The edit mode
 * calls MyBGMOffInEditmode first, and then either RollbackMyBGM or ConfirmEditMyBGMOff; the three
 * share the flag _isBGMOffByEditmode. Which music is playing isn't stored here, but read from
 * VtBGMPlay each time.
 */
#include "game/sound/CDMusicBox.h"

#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/scene/VtUtilTemplate.h"
#include "data/indexes/VtNetGameData.h"
#include "engine/scene/Clock.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/model/CDField.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/sound/VtBGMPlay.h"
#include "game/sound/VtRequestMusicBox.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/enums/eBundleNameType.h"

DESCRIBE_EMPTY(CDMusicBox, Context)

using eBGMType = VtBGMPlay::eBGMType;

namespace {

const CDFriendHome* VisitedFriend() {
    return VtGlobalUserMgr::IsInstancing() ? VtGlobalUserMgr::Get()->FriendData() : nullptr;
}

int64_t MyMusicObjectKey() {
    const CDUser* me = CDUser::Mine();
    return me ? me->Profile->MusicObjectKey() : 0;
}

const CDHome* HomeOnScreen() {
    if (ObjectManager::GetCurFieldType() == FieldType::FriendHome)
        return VisitedFriend() ? VisitedFriend()->Home.get() : nullptr;
    return CDUser::Mine() ? CDUser::Mine()->Home.get() : nullptr;
}

// The name of the music of the field on screen; empty if it has none.
std::string FieldMusicName() {
    const CDHome* home = HomeOnScreen();
    if (!home || !home->CurrentField()) return {};
    Row<DBC_FieldList> row = home->CurrentField()->FieldData();
    // A room takes the row of its main field, so both give the same music name.
    if (row && row->FieldType == Type_FieldType::Room)
        row = DBC_FieldList::GetData(VtNetGameData::Get().GetMainFieldID(row->FieldId), false);
    return row ? std::string(row->BGMPrefabName) : std::string();
}

// Plays the music of a placed music box. False when no music box with this key stands on the field.
bool PlayMusicBox(int64_t uniqueKey, eBGMType type) {
    if (uniqueKey == 0 || !ObjectManager::instance) return false;
    const Ref<VtPlacementObject> object = ObjectManager::instance->GetFurnitureByFieldObjectUniqueKey(uniqueKey);
    VtFieldActionCtrl* action = CDMusicBox::GetMusicBoxFieldAction(object.Get());
    if (!action) return false;
    const int64_t clientKey = object->FieldObject_ClientKey();
    VtBGMPlay* music = action->LoadTargetBGM();
    if (!music) return false;
    // Must be set before PlayByMusicBox, which stores the client key 0 if the type is FieldBGM.
    music->BgmType = type;
    music->PlayByMusicBox(clientKey);
    return true;
}

}  // namespace

void CDMusicBox::AddBGMChangeEvent(const Callback<>& listener) {
    RemoveBGMChangeEvent(listener);
    m_actionBGMChangeEvent.Add(listener);
}

bool CDMusicBox::IsMusicSwitchedOn() {
    VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
    return files && files->GameOption().Sound_BGM_ON();
}

bool CDMusicBox::IsBGMOff() const { return !VtBGMPlay::GetCurrentPlayBGM(); }

int64_t CDMusicBox::GetCurrentMusicboxClientKey() const {
    const VtBGMPlay* music = VtBGMPlay::GetCurrentPlayBGM();
    return music ? music->GetMusicBoxClientKey() : 0;
}

int64_t CDMusicBox::GetCurrentUserMusicUniqueKey() const {
    const FieldType kind = ObjectManager::GetCurFieldType();
    if (kind == FieldType::Velmora || kind == FieldType::Room) return MyMusicObjectKey();
    const CDFriendHome* visited = kind == FieldType::FriendHome ? VisitedFriend() : nullptr;
    return visited && visited->Profile ? visited->Profile->MusicObjectKey() : 0;
}

VtFieldActionCtrl* CDMusicBox::GetMusicBoxFieldAction(const VtFieldObject* object) {
    if (!object) return nullptr;
    for (VtFieldActionCtrl* action : object->ActionCtrls())
        if (action->ActionType == VtFieldActionCtrl::eActionType::PlayBGM) return action;
    return nullptr;
}

VtFieldActionCtrl* CDMusicBox::GetMusicBoxFieldAction(const VtObjectHandler* handler) {
    return handler ? GetMusicBoxFieldAction(handler->mFieldObject.Get()) : nullptr;
}

void CDMusicBox::PlayCurrentFieldBGM() {
    const std::string name = FieldMusicName();
    if (name.empty()) return;
    const VtBGMPlay* playing = VtBGMPlay::GetCurrentPlayBGM();
    // Field music is recognised by the client key 0 and by its node's name, which is the name
    // passed to CopyAs below. Without this check, each call would start the same music from the
    // beginning.
    if (playing && playing->GetMusicBoxClientKey() == 0 && playing->GetNode().name == name) return;
    // Cuts off the latest music at once, so it doesn't fade out under the new one.
    if (VtBGMPlay* last = VtBGMPlay::Get()) last->StopBGM();

    const Ref<Template> stored = VtUtil::ResourcesLoad<Template>(name, eBundleNameType::BGM);
    VtBGMPlay* music = stored ? stored->CopyAs(name).Get<VtBGMPlay>() : nullptr;
    if (!music) return;
    music->BgmType = eBGMType::FieldBGM;
    music->Play();
}

void CDMusicBox::PlayCurrentUserBGM() {
    // The flag is used up by this call, even if the next line returns because music is switched
    // off.
    const bool isPassed = std::exchange(IsPassBGMCheck, false);
    if (!IsMusicSwitchedOn() || (isPassed && !IsBGMOff())) return;
    const FieldType kind = ObjectManager::GetCurFieldType();
    if (kind == FieldType::Room) {
        if (IsBGMOff()) PlayCurrentFieldBGM();
        return;
    }
    const eBGMType type = kind == FieldType::Velmora      ? eBGMType::MyObjectBGM
                          : kind == FieldType::FriendHome ? eBGMType::FriendObjectBGM
                                                          : eBGMType::FieldBGM;
    // Only Velmora and FriendHome can have a key other than 0 here. For other fields,
    // GetCurrentUserMusicUniqueKey returns 0, PlayMusicBox returns false, and the field's music
    // plays.
    if (!PlayMusicBox(GetCurrentUserMusicUniqueKey(), type)) PlayCurrentFieldBGM();
}

void CDMusicBox::MyBGMOffInEditmode() {
    // Set first, because PlayCurrentFieldBGM can call the listeners, and they may ask
    // IsMyBGMOffByEditmode.
    _isBGMOffByEditmode = true;
    PlayCurrentFieldBGM();
}

void CDMusicBox::RollbackMyBGM() {
    // The profile still holds the key of the box, because MyBGMOffInEditmode sends nothing to the
    // server. After ConfirmEditMyBGMOff, the flag is false and nothing is played.
    if (_isBGMOffByEditmode) PlayMusicBox(MyMusicObjectKey(), eBGMType::MyObjectBGM);
    _isBGMOffByEditmode = false;
}

void CDMusicBox::ConfirmEditMyBGMOff() {
    _isBGMOffByEditmode = false;
    RequestMusicChange(0);
}

void CDMusicBox::RequestMusicChange(int64_t objectUniqueKey) { VtRequest::ChangeMusicBoxReq(objectUniqueKey); }

// Unscaled time doesn't depend on the speed of the game. If a box is used at 10.0,
// IsWaitMusicBoxDelay is true until 10.5.
void CDMusicBox::StartMusicBoxDelay() { delayEndTime = Clock::UnscaledTime() + 0.5; }

bool CDMusicBox::IsWaitMusicBoxDelay() const { return Clock::UnscaledTime() < delayEndTime; }
