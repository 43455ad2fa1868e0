/*
 * Turns gains into pooled icons that fly to markers on the HUD. AddExp, AddItem and AddPrice
 * describe a gain and give Spawn a callback that fills in each icon; Spawn finds the target,
 * converts the start position and takes the icons from the pool. A finished icon returns to the
 * pool through OnFarmingResultFinished. Quest effects share the pool and the panel, but are
 * collected by the next call of QuestItemMinus. Callers keep createIndex between calls so that the
 * icons start in turn.
 */
#include "game/hud/VtUIPanelResultObjMgr.h"

#include "core/scene/VtCamera.h"
#include "core/settings/Constants.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Panel.h"
#include "game/farm/VtFarmingResultExp.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/hud/CDHudDisplay.h"
#include "game/hud/VtUIResultTargetHandler.h"
#include "game/quest/book/VtQuestMinusItem.h"
#include "game/sound/VtSoundMgr.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_RewardType.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIPanelResultObjMgr, Component, FIELD(Farming_Exp), FIELD(Farming_Item), FIELD(Farming_Price),
         FIELD(Farming_Sounds), FIELD(Famring_Gold_TintColor), FIELD(Famring_Cash_TintColor),
         FIELD(Famring_Heart_TintColor), FIELD(UI_Exp), FIELD(UI_Item), FIELD(UI_Gold), FIELD(UI_Cash), FIELD(UI_Heart),
         FIELD(Quest_ItemMinus), FIELD(TestPos), FIELD(TestEffect_HarvestBonus))

using Target = eVtUIResultTargetKind;

void VtUIPanelResultObjMgr::OnCreated() {
    // Set first, so that code reached from SelectHandler below can already find the manager
    // through Get.
    current = this;
    mObjPool.SetNodes(GetNode(), "UseNode", "UnUseNode");
    VtUIResultTargetHandler::SelectHandler();
}

void VtUIPanelResultObjMgr::AddExp(int64_t exp, int64_t totalExp, int32_t& createIndex, bool isFieldWorldPos,
                                   const glm::vec3& worldPos) {
    const Gain gain{Ref_RewardType::EXP, Target::Exp, isFieldWorldPos ? FarmingResultExp : UIRewardExp, exp};
    // Spawn calls this function before it returns and doesn't store it, so capturing the arguments
    // by reference is enough.
    Spawn(gain, createIndex, isFieldWorldPos, worldPos,
          [&](VtFarmingResultExp& icon, const VtResultFlight& flight, int64_t amount) {
              icon.InitText(flight, Ref_RewardType::EXP, amount, totalExp);
          });
}

void VtUIPanelResultObjMgr::AddItem(int32_t itemID, int32_t itemCount, int64_t usedSlots, int32_t& createIndex,
                                    bool isFieldWorldPos, const glm::vec3& worldPos) {
    // `usedSlots` is the HUD's number after the flight, like the totals of the other functions,
    // and not a count of this item.
    const Gain gain{Ref_RewardType::ITEM, Target::Item, isFieldWorldPos ? FarmingResultItem : UIRewardItem, itemCount,
                    isFieldWorldPos};
    Spawn(gain, createIndex, isFieldWorldPos, worldPos,
          [&](VtFarmingResultExp& icon, const VtResultFlight& flight, int64_t amount) {
              icon.InitItem(flight, itemID, int32_t(amount), usedSlots, isFieldWorldPos ? 2 : 1);
          });
}

void VtUIPanelResultObjMgr::AddPrice(Ref_PriceType priceType, int64_t priceValue, int64_t totalValue,
                                     int32_t& createIndex, bool isFieldWorldPos, const glm::vec3& worldPos) {
    // The gain is taken by value so that its kind can be replaced. Icons from the field share one
    // template and differ by tint, while each currency has its own template for windows and needs
    // no tint.
    const auto add = [&](Gain gain, const Color& tint) {
        if (isFieldWorldPos) gain.kind = FarmingResultPrice;
        Spawn(gain, createIndex, isFieldWorldPos, worldPos,
              [&](VtFarmingResultExp& icon, const VtResultFlight& flight, int64_t amount) {
                  if (isFieldWorldPos) return icon.InitPrice(flight, priceType, amount, totalValue, tint);
                  icon.InitText(flight, gain.rewardType, amount, totalValue);
              });
    };
    if (priceType == Ref_PriceType::GOLD)
        add({Ref_RewardType::GOLD, Target::Gold, UIRewardGold, priceValue}, Famring_Gold_TintColor);
    if (priceType == Ref_PriceType::CASH)
        add({Ref_RewardType::CASH, Target::Cash, UIRewardCash, priceValue}, Famring_Cash_TintColor);
    // Hearts are the only currency that splits, and only from the field: 5 hearts fly as five
    // icons of 1, but 5 gold as one icon of 5.
    if (priceType == Ref_PriceType::HEART)
        add({Ref_RewardType::HEART, Target::Heart, UIRewardHeart, priceValue, isFieldWorldPos},
            Famring_Heart_TintColor);
}

// The enum value is the index, so the array has to follow the order of Kind, which differs from
// the order of the fields. UIRewardGold, for example, is 4 and picks UI_Gold. A new kind needs its
// entry at the same position.
Template* VtUIPanelResultObjMgr::GetTemplate(Kind kind) const {
    return std::array{&Farming_Exp, &Farming_Item, &Farming_Price, &UI_Exp,         &UI_Gold,
                      &UI_Cash,     &UI_Heart,     &UI_Item,       &Quest_ItemMinus}[kind]
        ->Get();
}

// Icons that come from an open popup are drawn above popups. Icons that come from the game's field are drawn below
// popups.
void VtUIPanelResultObjMgr::SetAbovePopups(bool isAbove) {
    constexpr int32_t above = 850, below = 695;  // content/KIT.md lists the depths
    // The depth belongs to the whole panel, so a launch also moves icons that are still flying
    // above or below the popups.
    if (Panel* panel = GetNode().Get<Panel>()) panel->SetDepth(isAbove ? above : below);
}

// Launches the icons of one gain. The HUD's number doesn't change until the first icon has landed.
void VtUIPanelResultObjMgr::Spawn(const Gain& gain, int32_t& createIndex, bool isFieldWorldPos, glm::vec3 worldPos,
                                  const Starter& start) {
    constexpr int64_t splitThreshold = 10;
    // If the marker is gone, its last known position still serves as the target, and the handler
    // in the flight is null.
    const std::optional<glm::vec3> targetPos = GetHandlerPos(gain.target);
    // Leaving here changes nothing: the panel's depth, the sound and createIndex stay as they
    // were.
    if (gain.amount < 1 || !targetPos) return;
    SetAbovePopups(!isFieldWorldPos && VtUtil::IsPopupShown());
    if (isFieldWorldPos) worldPos = VtCamera::FieldPos_To_UIPos(worldPos, true);
    // Start and target are both converted to this panel's local space. A field position must have
    // become an interface position first.
    VtResultFlight flight{.handler = GetHandler(gain.target),
                          .currentPos = {glm::vec2(GetNode().ToLocal(worldPos)), 0},
                          .targetPos = GetNode().ToLocal(*targetPos),
                          .templateKind = gain.kind,
                          .finished = {this, &VtUIPanelResultObjMgr::OnFarmingResultFinished}};
    // One sound is enough for all icons from one place in the field. Experience makes no sound.
    if (isFieldWorldPos && createIndex == 0 && gain.kind != FarmingResultExp) PlayFarmingSound();
    // A split gain of 7 gives 7 icons of 1. A gain of 10 or more, or one that isn't split, gives
    // one icon with the whole amount. The division below therefore leaves no remainder.
    const int64_t icons = gain.isSplit && gain.amount < splitThreshold ? gain.amount : 1;
    for (int64_t i = 0; i < icons; ++i) {
        auto* icon = mObjPool.UseItem<VtFarmingResultExp>(GetTemplate(gain.kind), flight.currentPos, gain.kind);
        // If the pool gives no icon, the rest of the gain is not shown. createIndex has counted
        // just the icons that were launched.
        if (!icon) return;
        if (CDHudValue* value = CDHudDisplay::FindValue(gain.rewardType)) value->SetStatus(eVtHudStatus::HaveResultObj);
        flight.createIndex = createIndex++;
        start(*icon, flight, gain.amount / icons);
    }
}

// Plays a harvest sound. If the player harvests many plots quickly, the pitch rises and falls in steps. Harvests at the
// same moment share one sound.
void VtUIPanelResultObjMgr::PlayFarmingSound() {
    constexpr double atOnce = 0.08, sweepPause = 0.8;
    const double passed = Clock::RealTime() - lastSoundTime;
    VtSoundMgr* sounds = VtSoundMgr::Get();
    // A call that leaves here doesn't touch lastSoundTime, so the 0.08 seconds count from the last
    // sound played. At least two sounds are required, because with one the divisor below would be
    // 0.
    if (!sounds || Farming_Sounds.size() < 2 || passed < atOnce) return;
    lastSoundTime += passed;
    // A pause of 0.8 seconds or more starts again at the lowest pitch.
    soundsInSweep = passed < sweepPause ? soundsInSweep + 1 : 0;
    // With four sounds, `top` is 3 and `step` runs from 0 to 5, which plays the sounds 0, 1, 2, 3,
    // 2, 1 and then repeats.
    const size_t top = Farming_Sounds.size() - 1, step = soundsInSweep % (2 * top);
    sounds->Play(Farming_Sounds[std::min(step, 2 * top - step)]);
}

void VtUIPanelResultObjMgr::OnFarmingResultFinished(VtFarmingResultMove& move) {
    // An icon has to go back under the kind it was taken with, or the pool could hand it out for
    // another template.
    if (auto* icon = dynamic_cast<VtFarmingResultExp*>(&move)) mObjPool.UnUseItem(*icon, icon->TemplateKind);
}

// Counts the icons that are in use, so one that has been launched but still waits for its turn is
// included.
int32_t VtUIPanelResultObjMgr::GetResultObjectCount(Ref_RewardType rewardType) const {
    return int32_t(
        std::ranges::count(mObjPool.GetUsedItems<VtFarmingResultExp>(), rewardType, &VtFarmingResultExp::RewardType));
}

Routine VtUIPanelResultObjMgr::_WaitForAll() {
    constexpr double longestFlight = 3;  // don't wait longer, because icons on a hidden panel never land
    for (const double start = Clock::GameTime(); Clock::GameTime() < start + longestFlight;) {
        // The manager is looked up again in each frame, because it can disappear while the routine
        // waits.
        if (!Get() || Get()->mObjPool.GetUsedItems<VtFarmingResultExp>().empty()) co_return;
        co_await NextFrame();
    }
}

float VtUIPanelResultObjMgr::QuestItemMinus(int32_t ItemID, int32_t count, const glm::vec3& pos) {
    // Return finished effects to the pool. A finished effect has made its node inactive.
    for (VtQuestMinusItem* used : mObjPool.GetUsedItems<VtQuestMinusItem>())
        if (!used->GetNode().IsActive()) mObjPool.UnUseItem(*used, QuestMinusItem);
    auto* effect =
        mObjPool.UseItem<VtQuestMinusItem>(GetTemplate(QuestMinusItem), GetNode().ToLocal(pos), QuestMinusItem);
    if (!effect) return 0;
    SetAbovePopups(VtUtil::IsPopupShown());
    effect->SetItem(ItemID, count);
    // Without a tween player there is nothing to wait for, so the caller goes on at once, as it
    // does when the pool gives no effect.
    return effect->tweenPlayer ? effect->WaitTime : 0;
}

void VtUIPanelResultObjMgr::SetTargetObject(Target kind, VtUIResultTargetHandler* handler) {
    if (!handler) return;
    ResultTargetDic[kind] = handler;
    // Kept separately because ClearTargetObject empties just ResultTargetDic. Gains that arrive
    // before a new marker is set can then still fly.
    ResultTargetLastPosDic[kind] = handler->GetNode().GetPosition();
}

VtUIResultTargetHandler* VtUIPanelResultObjMgr::GetHandler(Target kind) const {
    const auto found = ResultTargetDic.find(kind);
    // The result is null both for a kind without an entry and for an entry whose reference is
    // empty.
    return found != ResultTargetDic.end() ? found->second.Get() : nullptr;
}

std::optional<glm::vec3> VtUIPanelResultObjMgr::GetHandlerPos(Target kind) const {
    // A present marker is asked for its position now, so it may have moved since it was set. The
    // stored position dates from SetTargetObject.
    if (const VtUIResultTargetHandler* handler = GetHandler(kind)) return handler->GetNode().GetPosition();
    const auto last = ResultTargetLastPosDic.find(kind);
    return last != ResultTargetLastPosDic.end() ? std::optional(last->second) : std::nullopt;
}

glm::vec3 VtUIPanelResultObjMgr::TestUIWorldPos() const { return (TestPos ? *TestPos : GetNode()).GetPosition(); }

glm::vec3 VtUIPanelResultObjMgr::TestFieldWorldPos() const {
    glm::vec3 fieldWorldPos = VtCamera::UIPos_To_FieldPos(TestUIWorldPos(), true);
    // The depth is taken from the tile map plus the offset for field objects, not from the
    // conversion. Without a tile map, the converted depth stays.
    if (const VtFieldTileMgr* tiles = VtFieldTileMgr::Get())
        fieldWorldPos.z = tiles->GetNode().GetPosition().z + Constants::FIELD_OBJECT_Z_VALUE;
    return fieldWorldPos;
}
