/*
 * Fills a progress bar over a set time while a character acts beside it. An opening function
 * passes its row to CDCraftingLoading, calls Begin to clear the previous run, and then starts its
 * own animation; what it sets itself must come after Begin, which resets it. From then on,
 * OnUpdateUI moves the bar through AddPercentValue, and for a recipe a tap adds an extra share.
 * The bar stops at 100 until _Finish sets IsProcessEnd; the next update then sets IsComplete,
 * which ends the wait in _Finish.
 */
#include "game/craft/VtUIWindowCraftingLoading.h"

#include "core/settings/Constants.h"
#include "core/settings/VtServerConstants.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Fields.h"
#include "engine/gfx/Texture.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Touch.h"
#include "game/characters/VtNPCAICtrl.h"
#include "game/characters/VtNPCManager.h"
#include "game/characters/VtObjectHandler.h"
#include "game/craft/CDCraftingDetail.h"
#include "game/craft/CDCraftingLoading.h"
#include "game/craft/CDCraftingMake.h"
#include "game/dress/CDEditModeCharacterEquip.h"
#include "game/edit/CDEditMode.h"
#include "game/field/effects/VtUIEffectHandler.h"
#include "game/field/objects/ObjectManager.h"
#include "game/items/slots/VtUICommonItemInfo.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "generated/data/DBC_CraftingAnimData.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneAreaInfo.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/eVtFieldAreaKind.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "net/VtNetRandom.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowCraftingLoading, VtUIWindow, FIELD(m_MainGetItemSlot), FIELD(CharacterHandler),
         FIELD(SummonNPCHandler), FIELD(Outdoors), FIELD(TouchHint), FIELD(TouchSubState), FIELD(TouchEffectHandler),
         FIELD(TouchSubStateDuration), FIELD(SummonNPCAnimName), FIELD(DyeAnimName), FIELD(DyeAnimAttachedSkin),
         FIELD(DyeAnimTime))

namespace {

constexpr float ShortestAnimTime = 0.1f;  // for table rows without a time
constexpr float DeveloperTouchBonus = 0.005f, DeveloperTouchMaxBonus = 5;

// Returns the background picture for the zone that the player opens.
std::string GetScene(const DBC_ZoneList& zone) {
    const auto group = Ref_FieldGroup(zone.FieldGroupId);
    bool isShore = group == Ref_FieldGroup::Villa;
    for (const Row<DBC_ZoneAreaInfo>& area : DBC_ZoneAreaInfo::GetAll(zone.ZoneId))
        isShore |= eVtFieldAreaKind(area->AreaKind) == eVtFieldAreaKind::BeachFloor;
    // A shore wins over the other scenes: a guild zone with one BeachFloor area gets
    // CutSceneBg_05, not CutSceneBg_06.
    if (isShore) return "Pictures/CutSceneBg_05";
    const bool isLane = zone.PlaceableTileCount == 0;
    return isLane || group == Ref_FieldGroup::Guild ? "Pictures/CutSceneBg_06" : "Pictures/CutSceneBg_04";
}

size_t RandomIndex(size_t count) { return size_t(VtNetRandom::CreateRandomNumber(0, int32_t(count))); }

}  // namespace

void VtUIWindowCraftingLoading::ShowCraftingLoadingWindow(Row<DBC_CraftingData> dbcCraftingData) {
    if (!dbcCraftingData) return;
    const DBC_CraftingData& recipe = *dbcCraftingData;
    CDCraftingLoading::Get()->SetCraftingLoadingWindow(*m_MainGetItemSlot, recipe);
    Begin(recipe.AnimTime, dbcCraftingData);
    // Must follow Begin, which sets AnimTime and zeroes the touch values. The next line turns the
    // seconds saved by one tap into a share of the bar: with AnimTime 20 and TouchBonus 0.5, a tap
    // adds 100 / 20 * 0.5 = 2.5 percent.
    InitCraftingTouch();
    TouchBonusPercent = 100 / AnimTime * TouchBonus;

    const bool hasWorkbench = !CDCraftingMake::Get()->IsRecipeCrafting() || recipe.IsReform;
    // An id of 0 means that there is no workbench. If the recipe has no animation of its own
    // either, the character just keeps standing.
    if (const int32_t workbenchId = hasWorkbench ? CDCraftingDetail::Get()->CraftingItemId : recipe.CraftObjItemId) {
        CurrentCraftingAnimData = DBC_CraftingAnimData::GetData(workbenchId, false);
        if (!CurrentCraftingAnimData) return;
        SummonNPCAnimName = CurrentCraftingAnimData->NpcCheerAnimName;
    }
    // The recipe's animation comes first, and the workbench's is the fallback. GetCraftingSkin
    // chooses separately, so a recipe with an animation but no skin plays it with the workbench's
    // skin.
    const bool usesBenchAnim = recipe.AnimName.empty() && CurrentCraftingAnimData;
    Play(usesBenchAnim ? CurrentCraftingAnimData->AnimName : recipe.AnimName, GetCraftingSkin());
    ShowCheeringNpc();
}

void VtUIWindowCraftingLoading::ShowZoneOpenLoadingWindow(Row<DBC_ZoneList> dbcZoneList) {
    if (!dbcZoneList) return;
    CDCraftingLoading::Get()->SetZoneOpenLoadingWindow(*m_MainGetItemSlot, *dbcZoneList);
    Begin(dbcZoneList->AnimTime);
    if (Outdoors) Outdoors->SetTexture(Assets::Load<Texture>(GetScene(*dbcZoneList)));
    VtUtil::SetActive(Outdoors.Get(), true);
    Play(dbcZoneList->AnimName, dbcZoneList->AnimAttachedSkin);
}

void VtUIWindowCraftingLoading::ShowDyeItemLoadingWindow(Row<DBC_ItemData> dbcItemdata) {
    if (!dbcItemdata) return;
    CDCraftingLoading::Get()->SetDyeItemLoadingWindow(*m_MainGetItemSlot, *dbcItemdata);
    Begin(DyeAnimTime);
    // Replaces the look that Begin has just given the character with the one from edit mode, if
    // there is one.
    if (const auto& look = CDEditMode::Get()->EditCharactrEquip; look && CharacterHandler)
        CharacterHandler->InitCustomObject(look);
    Play(DyeAnimName, DyeAnimAttachedSkin);
}

void VtUIWindowCraftingLoading::ShowRoomUpgradeLoadingWindow(Row<DBC_FieldList> dbcField) {
    if (!dbcField) return;
    CDCraftingLoading::Get()->SetRoomUpgradeLoadingWindow(*m_MainGetItemSlot, *dbcField);
    Begin(dbcField->AnimTime);
    Play(dbcField->AnimName, dbcField->AnimAttachedSkin);
}

Routine VtUIWindowCraftingLoading::_Finish() {
    const Ref<VtUIWindowCraftingLoading> window = VtUIMode::WindowCraftingLoading().Get();
    // IsComplete isn't set here but by a later AddPercentValue, so even a full bar needs one more
    // update. The loop also ends when Craft_Loading is no longer running; otherwise, a window
    // closed early would leave the caller waiting forever.
    if (window) window->IsProcessEnd = true;
    while (window && !window->IsComplete && VtUtil::IsExistModeNow({eVtUIMode::Craft_Loading})) co_await NextFrame();
}

void VtUIWindowCraftingLoading::Close() {
    if (VtUIWindowCraftingLoading* window = VtUIMode::WindowCraftingLoading()) {
        // Set before replyWait is released, so that a late AddPercentValue doesn't set it again.
        window->IsProcessEnd = true;
        window->replyWait.reset();
    }
    VtUIMode::End(eVtUIMode::Craft_Loading);
}

void VtUIWindowCraftingLoading::Begin(int32_t seconds, Row<DBC_CraftingData> recipe) {
    IsComplete = IsProcessEnd = EnableTouchBuff = isPressed = false;
    PercentValue = CurrentTouchBonus = TouchBonusPercent = 0;
    // AnimTime is used as a divisor and must stay above zero. A row with 0 seconds fills the bar
    // in 0.1 seconds.
    AnimTime = std::max(float(seconds), ShortestAnimTime);
    CurrentCraftingData = recipe;
    CurrentCraftingAnimData = nullptr;
    VtUtil::SetActive(SummonNPCHandler.Get(), false);
    VtUtil::SetActive(Outdoors.Get(), false);
    VtUtil::SetActive(TouchHint.Get(), bool(recipe));
    if (const CDUser* me = CDUser::Mine(); me && CharacterHandler) {
        // Play ignores an empty name, so a row without an animation leaves the character in this
        // standing pose.
        CharacterHandler->InitCustomObject(me->Char);
        Play("stand01", {});
    }
    SetContext(CDCraftingLoading::Get());
    VtUIMode::Begin(eVtUIMode::Craft_Loading);
}

void VtUIWindowCraftingLoading::Play(const std::string& animName, const std::string& attachedSkin, bool isRestart) {
    if (CharacterHandler && !animName.empty())
        CharacterHandler->SettingStartAnimInfo(animName, attachedSkin, ePlayType::AutoSetting, isRestart);
}

std::string VtUIWindowCraftingLoading::GetCraftingSkin() const {
    const bool usesBenchSkin = CurrentCraftingData->AnimAttachedSkin.empty() && CurrentCraftingAnimData;
    return usesBenchSkin ? CurrentCraftingAnimData->AnimAttachedSkin : CurrentCraftingData->AnimAttachedSkin;
}

// Picks one of the summoned NPCs at random to cheer. In the tutorial, outside Velmora or with
// nobody summoned, the NPC stays hidden, as Begin left it.
void VtUIWindowCraftingLoading::ShowCheeringNpc() {
    if (!SummonNPCHandler || !VtNPCManager::IsInstancing() || Constants::IsStartTutorial ||
        ObjectManager::GetCurFieldType() != FieldType::Velmora)
        return;
    std::vector<int32_t> npcIds;
    for (const auto& [key, npc] : VtNPCManager::Get()->SpawnedSummonNPCList)
        if (npc) npcIds.push_back(npc->objHandler().DisplayNpcID);
    if (npcIds.empty()) return;
    SummonNPCHandler->DisplayNpcID = npcIds[RandomIndex(npcIds.size())];
    SummonNPCHandler->GetNode().SetActive(true);
    SummonNPCHandler->SettingStartAnimInfo(SummonNPCAnimName);
}

void VtUIWindowCraftingLoading::InitCraftingTouch() {
    const CDUser* me = CDUser::Mine();
    const auto buff = [me](Ref_BuffDesc kind) { return me ? float(me->GetBuffValue(kind)) : 0; };
    // Applies a percentage and keeps the result from going below zero: 0.5 with 20 percent gives
    // 0.5 * 120 / 100 = 0.6, and -100 percent or less gives 0.
    const auto raise = [](float value, float percent) {
        return std::max(0.0f, std::max(0.0f, value) * (percent + 100) / 100);
    };
    const float bonus = IsLive() ? VtServerConstants::Get().CRAFTING_TOUCH_BONUS_TIME() : DeveloperTouchBonus;
    const float cap = IsLive() ? VtServerConstants::Get().CRAFTING_TOUCH_MAX_BONUS_TIME() : DeveloperTouchMaxBonus;
    using enum Ref_BuffDesc;
    // The buff for a single tap counts in hundredths of a second, the one for the maximum in whole
    // seconds. A buff of 20 lifts a tap from 0.5 to 0.7 seconds, while a buff of 2 lifts a maximum
    // of 5 to 7. The percentage is applied after that.
    TouchBonus = raise(bonus + buff(BN_CRAFTTOUCHBONUS) * 0.01f, buff(BN_CRAFTTOUCHBONUS_PERCENTAGE));
    TouchMaxBonus = raise(cap + buff(BN_CRAFTTOUCHMAX), buff(BN_CRAFTTOUCHMAX_PERCENTAGE));
    // The values without buffs go through raise too, so that both sides are clamped and rounded
    // alike. Only a real gain turns on the extra effects of a tap.
    EnableTouchBuff = TouchBonus > raise(bonus, 0) || TouchMaxBonus > raise(cap, 0);
}

void VtUIWindowCraftingLoading::TouchAnimEvent() {
    if (!CurrentCraftingData) return;
    const List<Text>* animations = !CurrentCraftingData->AnimName.empty() ? &CurrentCraftingData->TouchAnimNamesArray
                                   : CurrentCraftingAnimData ? &CurrentCraftingAnimData->TouchAnimNamesArray
                                                             : nullptr;
    if (animations && !animations->empty())
        Play((*animations)[RandomIndex(animations->size())], GetCraftingSkin(), true);
    // The maximum is checked before the tap is added, so the last tap may pass it by less than one
    // TouchBonus. With a bonus of 2 and a maximum of 5, the taps at 0, 2 and 4 count and bring the
    // sum to 6; the next one only plays the animation.
    if (TouchBonusPercent <= 0 || CurrentTouchBonus >= TouchMaxBonus) return;
    CurrentTouchBonus += TouchBonus;
    AddPercentValue(TouchBonusPercent);
    if (EnableTouchBuff && TouchEffectHandler) TouchEffectHandler->Effect_Spawn();
}

void VtUIWindowCraftingLoading::AddPercentValue(float addValue) {
    if (IsComplete) return;
    // The sum must pass 100, not just reach it. Without the reply, 99 + 3 is cut to 100 and
    // replyWait is set once. After the reply, the next update gives, say, 100 + 0.3, which
    // completes the bar.
    IsComplete = IsProcessEnd && PercentValue + addValue > 100;
    PercentValue = std::min(PercentValue + addValue, 100.0f);
    if (IsProcessEnd)
        replyWait.reset();
    else if (PercentValue == 100 && !replyWait)
        replyWait.emplace(eVtLock::_Wait_LoadingUI);
    CDCraftingLoading::Get()->SetPercentValue(PercentValue);
}

void VtUIWindowCraftingLoading::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    TouchStateCtrl.Init(TouchSubStateDuration, TouchSubState.Get());
}

void VtUIWindowCraftingLoading::OnEnabled() {
    noBackKey.emplace();
    Touch::OnNewPress().AddOnce({this, &VtUIWindowCraftingLoading::OnPress});
}

void VtUIWindowCraftingLoading::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    // OnPress only sets a flag, so several presses between two frames count as one tap.
    const bool wasPressed = std::exchange(isPressed, false);
    if (wasPressed) TouchAnimEvent();
    if (EnableTouchBuff) TouchStateCtrl.UpdateCtrl(wasPressed);
    AddPercentValue(100 / AnimTime * Clock::SmoothFrameTime());
}

void VtUIWindowCraftingLoading::OnDisabled() {
    Touch::OnNewPress().Remove({this, &VtUIWindowCraftingLoading::OnPress});
    // Releases the wait here too, in case the window is disabled without a call to Close.
    replyWait.reset();
    noBackKey.reset();
}

void VtUIWindowCraftingLoading::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    TouchStateCtrl.Reset();
}

void VtUIWindowCraftingLoading::CraftingLoadingTouchStateCtrl::Init(float duration, VtUISubState* subState) {
    Reset();
    Duration = duration;
    SubState = subState;
}

void VtUIWindowCraftingLoading::CraftingLoadingTouchStateCtrl::Reset() {
    SubStateList.clear();
    PopTime = 0;
}

void VtUIWindowCraftingLoading::CraftingLoadingTouchStateCtrl::UpdateCtrl(bool isMouseDown) {
    // A tap drops what was queued and starts over: the touch state shows at once, and the normal
    // one follows after Duration. With 0.5 seconds, a tap at 10.0 ends at 10.5, but a second tap
    // at 10.3 moves the end to 10.8.
    if (isMouseDown) SubStateList = {eVtUISubState::Craft_Progressbar_Touch, eVtUISubState::Window_Show};
    if (isMouseDown || Clock::GameTime() - PopTime >= Duration) Pop();
}

void VtUIWindowCraftingLoading::CraftingLoadingTouchStateCtrl::Pop() {
    if (SubStateList.empty()) return;
    if (SubState) SubState->SetState(SubStateList.front());
    SubStateList.pop_front();
    PopTime = Clock::GameTime();
}
