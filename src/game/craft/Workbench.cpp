/*
 * Finds placed workbenches, works out what their next grade costs and which recipes a grade opens,
 * and hides the field's characters while the player crafts. FindBest leads from an item group to a
 * record, GetObject from the record to the object in the scene, and GetSpot from there to its
 * action control; each answers null with null. BeginCrafting starts a routine that watches the
 * window modes and brings the characters back when crafting is over. The routine's handle is
 * shared state, so only one runs at a time.
 */
#include "game/craft/Workbench.h"

#include "data/indexes/VtNetGameData.h"
#include "data/text/VtString.h"
#include "game/characters/VtNPCManager.h"
#include "game/craft/CDCraftingDetailSlot.h"
#include "game/craft/VtCraftingStepMgr.h"
#include "game/craft/VtUIWindowCraftingDetail.h"
#include "game/dress/FieldAvatars.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/items/VtUtilItem.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_OpenData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_OpenType.h"
#include "generated/enums/Type_SummonNpcActionType.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/window/VtUIMode.h"

namespace Workbench {
namespace {

// Running for as long as the characters are hidden for crafting; BeginCrafting tests it to avoid a
// second routine.
RoutineHandle crafting;
// Empties the handle before stopping the routine, so that the next player's first BeginCrafting
// isn't turned away by an old one.
const VtGameReset reset{VtGameReset::Player, [] { std::exchange(crafting, {}).Stop(); }};

// A craft that completes while the villagers are hidden leaves hasCraftComplete set. The flag is
// read and cleared only on showing them, so one villager action follows and isn't repeated next
// time.
void ShowCharacters(bool isShown) {
    ShowFieldAvatars(isShown);
    if (!VtNPCManager::IsInstancing()) return;
    VtNPCManager& villagers = *VtNPCManager::Get();
    villagers.SetSummonNPCActive(isShown, true);
    if (isShown && std::exchange(villagers.hasCraftComplete, false))
        villagers.SetRandomSummonNPCAction(Type_SummonNpcActionType::CRAFT, 0);
}

// The list's IsMoveAterEnd counts as crafting even when none of the three modes is on, which keeps
// the characters hidden and the steps uncleared meanwhile.
bool IsCrafting() {
    using enum eVtUIMode;
    const VtUIWindowCraftingDetail* list = VtUIMode::WindowCraftingDetail();
    return VtUtil::IsExistModeNow({Craft_Select, Craft_Ready, Guild_Craft_Ready}) || (list && list->IsMoveAterEnd);
}

// Waits until the player stops crafting. Polls, because an already hidden window gets no event when its mode ends.
Routine _EndCrafting() {
    // Waits a frame before the first test, so that a mode requested just before BeginCrafting has
    // time to start. Testing at once could end the routine immediately.
    do co_await NextFrame();
    while (IsCrafting());
    ShowCharacters(true);
    VtCraftingStepMgr::Get()->ClearStep();
    if (VtUIWindowCraftingDetail* list = VtUIMode::WindowCraftingDetail()) list->Leave();
}

// True if a condition of the recipe names its own workbench group at exactly this grade. With a
// required value of 3, grade 3 matches but grade 4 doesn't, since the recipe was already open by
// then. The arrays are read in pairs, up to the shorter length.
bool AsksForGrade(const DBC_CraftingData& recipe, int32_t grade) {
    for (size_t i = 0; i < std::min(recipe.OpenDataIdArray.size(), recipe.OpenValueArray.size()); ++i) {
        const Row<DBC_OpenData> condition = DBC_OpenData::GetData(recipe.OpenDataIdArray[i], false);
        if (condition && condition->OpenType == Ref_OpenType::HAVEITEMGRADE &&
            condition->ItemGroupId == recipe.CraftObjGroupId && recipe.OpenValueArray[i] == grade)
            return true;
    }
    return false;
}

}  // namespace

// At a friend's home this is the friend's field, or null if that home isn't available; anywhere
// else it is the player's own.
std::shared_ptr<CDField> GetShownField() {
    if (ObjectManager::GetCurFieldType() != FieldType::FriendHome) return MyField();
    const CDFriendHome* visited = VtGlobalUserMgr::Get()->FriendData();
    return visited && visited->Home ? visited->Home->CurrentField() : nullptr;
}

// A group ID of 0 means no workbench, so it gives null without a search.
Record FindBest(int32_t itemGroupId, const std::shared_ptr<CDField>& field) {
    return field && itemGroupId ? VtUtil::FindMaxGradeObject(field->GetFieldObjectsByItemGroupId(itemGroupId))
                                : nullptr;
}

VtPlacementObject* GetObject(const Record& workbench) {
    const ObjectManager* objects = ObjectManager::instance.Get();
    return objects && workbench ? objects->GetFurnitureByClientKey(workbench->FieldObject_ClientKey) : nullptr;
}

VtFieldActionCtrl* GetSpot(const VtPlacementObject* object) {
    return object ? object->GetBelow<VtFieldActionCtrl>(true) : nullptr;
}

// Also true when there is nothing to check, that is, without an object manager or a workbench of
// this type. Only a workbench in the wrong position is reported and gives false.
bool CheckPosition(Ref_CraftType craftType) {
    const ObjectManager* objects = ObjectManager::instance.Get();
    VtPlacementObject* object = objects ? objects->GetCraftObject(craftType) : nullptr;
    if (!object || objects->CheckPositionCorrect(object, VtObjectType::CRAFTING)) return true;
    ObjectManager::Crash_Exception_CheckPositionCorrect("CRAFTING");
    return false;
}

int32_t GetNextGradeId(Row<DBC_ItemData> item) {
    return item ? VtNetGameData::Get().GetSubGroupGradeItemID(item, item->Grade + 1) : -1;
}

// Null at the top grade as well as for a null item: GetNextGradeId signals a missing item with -1,
// and only positive IDs are looked up.
Row<DBC_ItemData> GetNextGrade(Row<DBC_ItemData> item) {
    const int32_t nextId = GetNextGradeId(item);
    return nextId > 0 ? DBC_ItemData::GetData(nextId, false) : nullptr;
}

// The cost of an upgrade stands in the row of the next grade, not the present one. If that row
// asks for 5 of a material and the player has 4, the answer is false before the price is
// considered.
bool CanPayNextGrade(Row<DBC_ItemData> item) {
    const CDUser* me = CDUser::Mine();
    const Row<DBC_ItemData> next = GetNextGrade(item);
    if (!me || !next) return false;
    for (size_t i = 0; i < std::min(next->ReqItemIdArray.size(), next->ReqItemValueArray.size()); ++i)
        if (CountMine(next->ReqItemIdArray[i], true, true) < next->ReqItemValueArray[i]) return false;
    return me->Profile->PaymentPrice(next->BuyPriceType, next->BuyPriceValue, true);
}

// Gives the recipes that open at the workbench's present grade, not those that lower grades
// opened. Empty if the workbench has no recipes.
std::vector<std::shared_ptr<CDCraftingDetailSlot>> GetRecipesOfGrade(Ref_CraftType craftType,
                                                                     const DBC_ItemData& workbench) {
    std::vector<std::shared_ptr<CDCraftingDetailSlot>> opened;
    if (const RowList<DBC_CraftingData> recipes = VtNetGameData::Get().GetCraftList(craftType, workbench.ItemId))
        for (const Row<DBC_CraftingData> recipe : *recipes)
            if (AsksForGrade(*recipe, workbench.Grade))
                opened.push_back(std::make_shared<CDCraftingDetailSlot>(recipe));
    return opened;
}

// Returns true if the workbench is being upgraded or waits for its upgrade to be completed. The
// player is then taken back to the room, with the camera on the workbench. A null record or one
// without an object in the scene counts as not upgrading.
bool ShowIfUpgrading(const Record& workbench) {
    VtPlacementObject* object = GetObject(workbench);
    const eFieldObjectState state = object ? workbench->UpgradeState() : eFieldObjectState::None;
    if (state != eFieldObjectState::UpgradeProgress && state != eFieldObjectState::UpgradeFinish) return false;
    VtUIMode::Begin(eVtUIMode::Room, VtUIMode::useWindowTask);
    if (VtUIWindowCraftingDetail* list = VtUIMode::WindowCraftingDetail()) list->Leave();
    if (CameraCtrl::instance) CameraCtrl::instance->FocusTarget(object->GetNode(), 0);

    VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get();
    // A finished upgrade has no progress to explain, but the camera has already moved, so the
    // answer is still true.
    if (!balloons || state != eFieldObjectState::UpgradeProgress) return true;
    // Must come before GetBallon, which looks up the balloon that this call sets up.
    balloons->SettingUpgradeProgressBalloon(workbench, false, true);
    VtUIFieldBalloon* balloon =
        balloons->GetBallon(Ref_BalloonIconType::UPGRADEPROGRESS, workbench->FieldObject_ClientKey);
    if (VtUIWindowTooltipString* tooltip = balloon ? VtUIMode::WindowTooltipString().Get() : nullptr)
        tooltip->ShowTooltip(VtString::Get(Ref_GameString::Dsc_Object_upgrade_Notice), balloon->GetNode(),
                             Pivot::Bottom, true, true);
    return true;
}

// The balloons are fetched only if the object manager exists, because its edit and friend's home
// flags are read in the call.
void RebuildBalloons() {
    const ObjectManager* objects = ObjectManager::instance.Get();
    if (VtUIPanelFieldBalloon* balloons = objects ? VtUIPanelFieldBalloon::instance.Get() : nullptr)
        balloons->SettingUpgradeObjectBalloon(GetShownField(), objects->isEditMode || objects->isFriendHome());
}

// May be called again while crafting goes on, for example for each recipe opened; only the first
// call hides the characters and starts the routine that shows them again.
void BeginCrafting() {
    if (crafting.IsRunning()) return;
    ShowCharacters(false);
    crafting = Routines::Free().Start(_EndCrafting());
}

}  // namespace Workbench
