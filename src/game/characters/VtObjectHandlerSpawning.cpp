/*
 * Decides what a handler shows, and spawns, starts and releases the matching character or object.
 * ObjectLook and ObjectID turn DisplayType into data; SpawnObject replaces the visual if that data
 * calls for another one, starts it in either case and passes it to PresentObject. DespawnObject
 * resets the visual's colour, clipping and listeners before giving it back, because another
 * handler may show it next. Animation settings that arrive before a spawn wait in the Setting_
 * fields until there is a visual to take them.
 */
#include "core/text/VtEnum.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDChar.h"
#include "game/dress/VtCharLookDefault.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/player/CDUser.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/startup/content/VtPrefabPool.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_AnimationLists.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/OtherUserType.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "ui/render/VtRendererClippingByWidget.h"
#include "ui/render/VtUIOrderSetting.h"

bool VtObjectHandler::DisplayIsCustom() const {
    using enum eDisplay;
    return DisplayType == CustomCharWithID || DisplayType == RandomTestChar || DisplayType == VisitChar ||
           DisplayType == SquareChar || DisplayType == GuildChar;
}

// Returns null if the display type isn't a character or its data isn't there yet. Callers must
// treat null as "nothing to show now", not as an error.
std::shared_ptr<const ICharLook> VtObjectHandler::ObjectLook() {
    if (!DisplayIsChar()) return nullptr;
    if (DisplayIsCustom()) return CustomCharLook;
    if (DisplayType == eDisplay::Npc || DisplayIsPet()) {
        const eVtCharKind kind = DisplayIsPet() ? eVtCharKind::Pet : eVtCharKind::Npc;
        const int32_t id = ObjectID(), level = DisplayIsPet() ? DisplayPetEvolutionLv : 0;
        // The look is kept while kind, ID and level match, so repeated calls don't allocate. When
        // a pet goes from level 1 to 2, the level differs and a new look is built.
        if (!NpcLook || NpcLook->GetCharKind() != kind || NpcLook->GetCharID() != id ||
            NpcLook->GetCharEolutionLv() != level)
            NpcLook = std::make_shared<VtCharLookDefault>(kind, id, 0, level);
        return NpcLook;
    }
    const CDUser* me = CDUser::Mine();
    // Until the user's data is initialised there is no look, and SpawnObject then spawns no new
    // character.
    if (!me || !me->IsInit) return nullptr;
    if (DisplayType != eDisplay::Friend) return me->Char;
    const CDFriendHome* visited = VtGlobalUserMgr::Get()->FriendData();
    return visited ? visited->Char : nullptr;
}

// NPCs and pets must return before the call to ObjectLook below, because ObjectLook calls this
// method for them and the two would otherwise call each other without end.
int32_t VtObjectHandler::ObjectID() {
    if (DisplayType == eDisplay::Npc) return DisplayNpcID;
    if (DisplayIsPet()) return DisplayPetID;
    if (DisplayIsFieldObject()) return DisplayFieldObjectID;
    if (DisplayIsFarmObject()) return DisplayFarmObjectID;
    const std::shared_ptr<const ICharLook> look = ObjectLook();
    return look ? look->GetCharID() : 0;
}

void VtObjectHandler::SpawnObject() {
    // Nothing spawns under an inactive node, so a call made too early has to be repeated once the
    // node is active.
    if (!GetNode().IsActiveInScene()) return;
    bool isNew = false;
    if (const std::shared_ptr<const ICharLook> look = ObjectLook()) {
        isNew = SpawnCharObject(*look);
        // SpawnCharObject's result doesn't tell whether a character exists: it is false when the
        // old one is kept and true even if no new one could be made. Hence the test of mCharObject
        // itself.
        if (mCharObject) StartCharObject(*look);
        if (IsDrawTitle()) ShowTitle();
        // For other players in a shared field, ChannelPlayerInfo decides whether they get a marker at the screen's
        // edge.
        if (!DisplayIsChannelPlayer()) SpawnOuterBallon(CustomChar_ProfileUrl, OtherUserType::None);
    } else if (!DisplayIsChar()) {
        isNew = SpawnFieldObject();
    }
    if (mFieldObject) StartFieldObject();
    if (HasOption(eOption::UseColor)) SettingVisibleColor(VisibleColor);
    // Presentation comes last, since it needs the finished visual. isNew tells the sorting step
    // that the visual was replaced.
    if (DepthChecker()) PresentObject(isNew);
}

// Compares ID and kind but not the evolution level. A pet that reaches a new level therefore keeps
// its character object and gets the new look through InitObject.
bool VtObjectHandler::IsCharObjectOf(const ICharLook& look) const {
    return mCharObject && mCharObject->Char_ID == look.GetCharID() && mCharObject->Char_Kind == look.GetCharKind();
}

// Returns true once the old visual has been given up, whether or not the new one could be spawned.
// An ID below 1 leaves the old visual in place.
bool VtObjectHandler::SpawnCharObject(const ICharLook& look) {
    if (look.GetCharID() < 1 || IsCharObjectOf(look)) return false;
    // Passing true keeps the IDs and looks; false would erase the very data that is about to be
    // shown.
    DespawnObject(true);
    if (VtGlobalUserMgr* users = VtGlobalUserMgr::Get())
        mCharObject = users->SpawnCharacter(look, HasOption(eOption::UsePool));
    return true;
}

// Runs on each SpawnObject, also for a character that was kept, so options and start directions
// changed in the meantime take effect. mCharObject must not be null.
void VtObjectHandler::StartCharObject(const ICharLook& look) {
    mCharObject->OwnerHandler = this;
    mCharObject->InitObject(look);
    mCharObject->StartDirIsFront = StartDirIsFront;
    mCharObject->StartDirIsLeft = StartDirIsLeft;
    VtSkelAnimControl* control = mCharObject->SkelAnimControl();
    if (control) {
        control->IsIgnoreUnregisterMaterialAtDisable = HasOption(eOption::IgnoreUnregisterMaterialAtDisable);
        control->ignoreSound = HasOption(eOption::IgnoreSound);
        control->ignoreEffect = HasOption(eOption::IgnoreEffect);
        control->SetIsDirFront(StartDirIsFront);
        control->SetIsDirLeft(StartDirIsLeft);
    }
    // Settings that are still waiting win over the start animation. ApplyStartAnimInfo copies them
    // into StartAniState and marks them complete, so the next start takes the other branch and
    // plays the same animation from there.
    if (Setting_State == eAnimSettingState::WaitSpawn) {
        ApplyStartAnimInfo();
    } else {
        mCharObject->StartAniState = StartAniState;
        mCharObject->StartAttachedSkin = StartAttachedSkin;
        mCharObject->PlayStartAniState(false);
    }
    OnSpawnEffectBuff();
    // Changing clothes for animations is reserved for the player's own avatar in the room;
    // DespawnObject takes this listener off again.
    if (control && DisplayType == eDisplay::MyChar && IsUniqueRoomChar)
        control->OnAniStateChanged.AddOnce({this, &VtObjectHandler::OnAniStateChanged});
}

bool VtObjectHandler::SpawnFieldObject() {
    const int32_t id = ObjectID();
    // An object with the same item ID is kept, and an ID below 1 spawns nothing.
    if (id < 1 || (mFieldObject && mFieldObject->SpawnUI_ItemID == id)) return false;
    DespawnObject(true);
    VtPrefabPool* pool = VtPrefabPool::Get();
    if (!pool) return true;
    Node* copy =
        DisplayIsFarmObject() ? pool->Spawn_FarmObjectForUI(nullptr, id) : pool->Spawn_FieldObjectForUI(nullptr, id);
    mFieldObject = copy ? copy->Get<VtFieldObject>() : nullptr;
    // A copy without a VtFieldObject couldn't be released through mFieldObject later, so it is
    // handed back at once.
    if (!mFieldObject) pool->Despawn_FieldObjectForUI(copy);
    return true;
}

void VtObjectHandler::StartFieldObject() {
    mFieldObject->OwnerHandler = this;
    // Unlike for characters, settings that were already applied count too, so they are applied
    // again on each start.
    if (Setting_State != eAnimSettingState::None) return ApplyStartAnimInfo();
    VtPlacementObject* placed = mFieldObject->Get<VtPlacementObject>();
    if (!placed) return;
    using enum eVtPlacementAnimState;
    // Large shows the shop animation and the remaining kinds the inventory one. Preview goes on
    // below, where the inventory animation is looped and taken out of pause.
    if (TargetWidgetRectKind != eWidgetRectKind::Preview)
        return placed->SetAniState(TargetWidgetRectKind == eWidgetRectKind::Large ? UI_Shop : UI_Inventory, false);
    placed->SetAniState(UI_Inventory, true, ePlayType::Normal);
    if (VtSkelAnimControl* control = placed->SkelAnimControl()) {
        control->SetLoop(true);
        control->SetPause(false);
    }
}

// With IsSaveObjectId, the handler remembers what it showed and can spawn it again. Without it,
// the IDs are set to 0, and if there was a character, its looks are dropped as well.
void VtObjectHandler::DespawnObject(bool IsSaveObjectId) {
    // This must come before the members are emptied below, as DepthChecker() is the way to reach
    // the visual.
    if (VtFieldDepthTrigger* visual = DepthChecker()) {
        visual->SetSpriteVisibleColor(eVisibleColor::InGame, Color(1));
        for (const auto& clipping : visual->GetClippingByWidgets(false))
            if (clipping) clipping->SetEnabled(false);
    }
    HideTitle(true);
    SetHideBallonDialog(true);
    DestroyOuterBallon();
    SetDoAttachTargetCtrl(nullptr);
    // The member is emptied first, so that code called during the release no longer finds the old
    // character through this handler.
    if (const Ref<VtObjectChar> character = std::exchange(mCharObject, nullptr)) {
        // Stop listening, or this handler would still dress the pooled character when another handler shows it.
        if (VtSkelAnimControl* control = character->SkelAnimControl()) {
            control->OnAniStateChanged.Remove({this, &VtObjectHandler::OnAniStateChanged});
            control->OnAniStateChanged.Remove({this, &VtObjectHandler::OnDialogEmotionHide});
        }
        if (VtGlobalUserMgr::IsInstancing()) VtGlobalUserMgr::Get()->DespawnCharacter(character.Get());
        if (!IsSaveObjectId) {
            DisplayNpcID = 0;
            CustomCharLook = NpcLook = nullptr;
        }
    }
    if (const Ref<VtFieldObject> object = std::exchange(mFieldObject, nullptr)) {
        if (VtPrefabPool::IsInstancing()) VtPrefabPool::Get()->Despawn_FieldObjectForUI(&object->GetNode());
    }
    if (!IsSaveObjectId) DisplayFieldObjectID = DisplayFarmObjectID = DisplayPetID = 0;
    // Comes after the release, so that the setting refreshes its renderer without the old visual.
    if (MySortingOrderSetting) MySortingOrderSetting->UpdateRenderer();
}

bool VtObjectHandler::InitCustomObject(std::shared_ptr<const ICharLook> look) {
    if (!DisplayIsCustom()) return false;
    CustomCharLook = std::move(look);
    return InitCharObject();
}

// The result says whether this handler shows characters at all: it is also true when the look is
// still missing and nothing was spawned.
bool VtObjectHandler::InitCharObject() {
    if (!DisplayIsChar()) return false;
    const std::shared_ptr<const ICharLook> look = ObjectLook();
    if (!look) return true;
    // The same character is only given its look again, which spares a respawn and the loss of its
    // place and seat.
    if (IsCharObjectOf(*look)) {
        mCharObject->InitObject(*look);
        return true;
    }
    // Place and seat must be read before SpawnObject, because DespawnObject clears the seat and
    // the new character knows nothing of the old one's tile.
    const std::optional<TileCoord> tile = mCharObject ? std::optional(mCharObject->MyCoord()) : std::nullopt;
    const Ref<VtFieldActionCtrl> seat = DoAttachTargetCtrl();
    SpawnObject();
    if (mCharObject && tile) mCharObject->SetMyCoord(*tile);
    if (mCharObject && seat)
        seat->DoAttachAction(*this, ePlayType::AutoSetting);  // or the character would stand in its chair
    return true;
}

// Recolours the character in place, without a respawn. Returns false if there is no look or no
// character.
bool VtObjectHandler::UpdateCharColor() {
    const std::shared_ptr<const ICharLook> look = ObjectLook();
    if (!look || !mCharObject) return false;
    mCharObject->InitObjectColor(*look);
    return true;
}

// The ID is stored before SpawnObject, which reads it through ObjectID. Without a rectKind, the
// current one stays.
void VtObjectHandler::SpawnFieldObjectInUI(int32_t itemID, int64_t itemUniqueKey,
                                           std::optional<eWidgetRectKind> rectKind) {
    if (!DisplayIsFieldObject()) return;
    DisplayFieldObjectID = itemID;
    FieldObjectUniqueKey = itemUniqueKey;
    TargetWidgetRectKind = rectKind.value_or(TargetWidgetRectKind);
    SpawnObject();
}

void VtObjectHandler::SpawnFarmObjectInUI(int32_t farmID, eWidgetRectKind rectKind) {
    if (!DisplayIsFarmObject()) return;
    DisplayFarmObjectID = farmID;
    TargetWidgetRectKind = rectKind;
    SpawnObject();
}

void VtObjectHandler::SpawnPetObjectInUI(int32_t petID, int32_t petEvolutionLv, eWidgetRectKind rectKind) {
    if (!DisplayIsPet()) return;
    DisplayPetID = petID;
    DisplayPetEvolutionLv = petEvolutionLv;
    if (StartAniState == "stand01") StartAniState = "Pet_stand01";  // pets have their own standing animation
    TargetWidgetRectKind = rectKind;
    SpawnObject();
}

// Can be called before or after the spawn: the settings are applied at once if a visual exists,
// otherwise StartCharObject or StartFieldObject applies them.
void VtObjectHandler::SettingStartAnimInfo(std::string animName, std::string attachedSkin, ePlayType playType,
                                           bool forceAni, std::string prevAniName) {
    Setting_AniName = std::move(animName);
    Setting_AttachedSkinName = std::move(attachedSkin);
    Setting_PlayType = playType;
    Setting_ForceAni = forceAni;
    Setting_PrevAniName = std::move(prevAniName);
    Setting_State = eAnimSettingState::WaitSpawn;
    if (DepthChecker()) ApplyStartAnimInfo();
}

void VtObjectHandler::SettingStartAnimInfo(Ref_AnimationLists aniState, std::string attachedSkin, ePlayType playType,
                                           bool forceAni, std::optional<Ref_AnimationLists> prevAniState) {
    const auto nameOf = [](Ref_AnimationLists state) { return std::string(VtEnum::Ref_AnimationLists_GetName(state)); };
    // A missing previous state is passed on as the name of Max.
    SettingStartAnimInfo(nameOf(aniState), std::move(attachedSkin), playType, forceAni,
                         nameOf(prevAniState.value_or(Ref_AnimationLists::Max)));
}

// Needs a visual. The names are also copied into StartAniState and StartAttachedSkin, so that a
// later respawn shows the same animation.
void VtObjectHandler::ApplyStartAnimInfo() {
    DepthChecker()->StopMoveRoutine();
    Setting_State = eAnimSettingState::SettingComplete;
    StartAniState = Setting_AniName;
    StartAttachedSkin = Setting_AttachedSkinName;
    if (mCharObject) {
        mCharObject->StartAniState = StartAniState;
        mCharObject->StartAttachedSkin = StartAttachedSkin;
    }
    VtSkelAnimControl* control = SkelAnimControl();
    if (!control) return;
    // The skin is assigned to the state before the state starts, so that it is in place when the
    // animation begins.
    control->SetAttachedSkinAtAniState(StartAniState, StartAttachedSkin);
    control->SetAniState(StartAniState, Setting_PlayType, true, Setting_ForceAni, Setting_PrevAniName);
}

// Drops a one-off animation, so that it doesn't play again when the character reappears, for instance after a window
// has closed.
void VtObjectHandler::ForgetGesture() {
    const VtFieldActionCtrl* seat = DoAttachTargetCtrl();
    const Row<DBC_AnimationLists> last = DBC_AnimationLists::GetData(StartAniState, false);
    // A seated character goes back to its seat's animation. Otherwise a state whose AnimLoopType
    // is 0 gives way to templateAniState, while a looping state, or one without a table row,
    // stays.
    if (seat)
        StartAniState = seat->animStateName;
    else if (last && !last->AnimLoopType)
        StartAniState = templateAniState;
}

void VtObjectHandler::initCharAnimation() {
    if (VtSkelAnimControl* control = mCharObject ? SkelAnimControl() : nullptr)
        control->SetAniState(StartAniState, ePlayType::AutoSetting, true, true);
}

// Dresses the player for an animation. The animation's table row may add a tool, change hair and clothes, and hide
// accessories.
void VtObjectHandler::OnAniStateChanged(const std::string& prevStateName, const std::string& newStateName) {
    const auto rowWithSkins = [](const std::string& state) {
        const Row<DBC_AnimationLists> row = DBC_AnimationLists::GetData(state, false);
        return row && row->UseAnimationSkin ? row : nullptr;
    };
    const Row<DBC_AnimationLists> row = rowWithSkins(newStateName);
    const std::shared_ptr<const ICharLook> look = ObjectLook();
    VtSkelAnimControl* control = SkelAnimControl();
    // The previous state matters too: when an animation with skins gives way to one without, the
    // player's own clothes have to come back. If neither has skins, there is nothing to change.
    if (!look || !control || (!row && !rowWithSkins(prevStateName))) return;

    using enum SkeletonRenderer_eParts;
    const auto wear = [&](SkeletonRenderer_eParts part, std::string_view instead) {
        // An empty replacement means the player's own skin for that part.
        control->SetAnimationPartsSkin(part, instead.empty() ? std::string_view(look->GetSkinName(part)) : instead);
    };
    wear(hair, row ? std::string_view(row->HairSkin) : "");
    wear(clothes, row ? std::string_view(row->ClothesSkin) : "");
    // No fallback to an own skin here: an empty name takes the tool away.
    control->SetAnimationPartsSkin(attached, row ? std::string_view(row->AttachedSkin) : "");
    for (const SkeletonRenderer_eParts part : {accessory1, accessory2, accessory3, accessory4}) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(look->GetSkinItemID(part), false);
        // If the array holds 2, an accessory whose AccPartType is 2 is hidden and the others show
        // their own skin. Without a row, all four are restored.
        if (row && item && std::ranges::count(row->HideAccPartTypeArray, int32_t(item->AccPartType)))
            control->SetAnimationPartsSkin(part, "");
        else
            wear(part, "");
    }
}
