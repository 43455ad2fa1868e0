/*
 * Turns a reward of any type into an icon, an amount and optional extras. SetReward converts it
 * with ToFlight, clears the widget, sets a general amount and then lets the branch for the type
 * correct it. ShowRewards does this for a row of widgets and returns the same rewards, with their
 * starting nodes, for the flight to the HUD.
 */
#include "game/items/rewards/VtUIRewardInfoSetter.h"

#include "core/text/VtUtilText.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/hud/RewardFlight.h"
#include "game/items/slots/ItemTexts.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/data/DBC_RewardType.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/enums/Type_AtlasType.h"
#include "generated/net/reward.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIRewardInfoSetter, VtUIItemIcon, FIELD(m_AmountLabel), FIELD(m_EffectGroup), FIELD(m_EffectLabel),
         FIELD(m_Affection))

static bool TakesRate(Ref_RewardType type) {
    using enum Ref_RewardType;
    // Other types, such as items and zones, keep their amount whatever the rate.
    return type == GOLD || type == HEART || type == CASH || type == EXP;
}

void VtUIRewardInfoSetter::SetReward(const Reward& reward, UIRect* clippingRect, int32_t rate) {
    const RewardActionInfo shown = ToFlight(reward);
    // Clearing comes before the test for NONE, so an empty reward leaves an empty widget and not
    // the previous picture.
    Clear();
    hasReward = shown.rewardType != Ref_RewardType::NONE;
    if (!hasReward) return;
    Reset(true);
    // The bonus is split off only if it has its own label. With an amount of 120 and a bonus of
    // 20, the labels get 100 and 20; without m_EffectLabel the amount label gets 120.
    const int32_t bonus = m_EffectLabel ? reward.buffedValue : 0;
    VtUtil::SetLabelText(m_EffectLabel.Get(), ItemTexts::GetSigned(bonus));
    // SetAmount also switches the label on, so it must run before the branches that hide it for
    // single items and zones.
    SetAmount(shown.itemAmount - bonus, TakesRate(shown.rewardType) ? rate : 1);
    if (shown.rewardType == Ref_RewardType::ITEM) {
        itemId = shown.itemid;
        SetItem(itemId, clippingRect);
        VtUtil::SetActive(m_AmountLabel.Get(), shown.itemAmount > 1);
    } else if (shown.rewardType == Ref_RewardType::ZONE) {
        SetItem(DBC_ZoneList::GetData(reward.zoneId, true));
        VtUtil::SetActive(m_AmountLabel.Get(), false);
    } else if (shown.rewardType == Ref_RewardType::GOODFEELING) {
        if (const Row<DBC_NpcData> npc = DBC_NpcData::GetData(shown.npcID, true))
            ShowSprite(npc->AtlasType, npc->NpcIcon);
        VtUtil::SetActive(m_Affection.Get(), true);
        // Replaces the general amount with the affection value, less the bonus that has its own
        // label.
        VtUtil::SetLabelText(m_AmountLabel.Get(), ItemTexts::GetSigned(reward.gfValue - bonus));
    } else if (const Row<DBC_RewardType> row = DBC_RewardType::GetData(shown.rewardType, true)) {
        ShowSprite(row->AtlasType, row->LargeIcon);
    }
}

// hasReward stays false and itemId stays 0, so callers can tell the picture from a real reward.
void VtUIRewardInfoSetter::SetSurprise(const std::string& iconName) {
    Clear();
    Reset(true);
    ShowSprite(Type_AtlasType::ICONATLAS, iconName);
    VtUtil::SetActive(m_AmountLabel.Get(), false);
}

void VtUIRewardInfoSetter::Clear() {
    itemId = 0;
    hasReward = false;
    EmptySlot();
    VtUtil::SetActive(m_Affection.Get(), false);
}

void VtUIRewardInfoSetter::SetActive(bool active) { GetNode().SetActive(active); }

void VtUIRewardInfoSetter::SetAmount(int64_t amount, int32_t rate) {
    VtUtil::SetActive(m_AmountLabel.Get(), true);
    // The product is computed in 64 bits: 2,000,000,000 at rate 2 gives 4,000,000,000, which
    // wouldn't fit in 32.
    VtUtil::SetLabelText(m_AmountLabel.Get(), VtUtil::GetComma(amount * rate));
}

void VtUIRewardInfoSetter::SetActive_EffectGroup(bool active) { VtUtil::SetActive(m_EffectGroup.Get(), active); }

std::vector<RewardActionInfo> ShowRewards(const List<Ref<VtUIRewardInfoSetter>>& row, const List<Reward>& rewards,
                                          UIRect* clippingRect, int32_t rate) {
    std::vector<RewardActionInfo> flying;
    for (const Ref<VtUIRewardInfoSetter>& widget : row)
        if (widget) widget->Clear();
    for (size_t i = 0; i < rewards.size(); ++i) {
        // Rewards beyond the end of the row, or at a null entry, aren't displayed but are still
        // returned, with no starting node. With 3 widgets and 5 rewards, the result has 5 entries.
        VtUIRewardInfoSetter* widget = i < row.size() ? row[i].Get() : nullptr;
        if (widget) widget->SetReward(rewards[i], clippingRect, rate);
        flying.push_back(ToFlight(rewards[i], widget ? &widget->GetNode() : nullptr));
        // The returned amounts carry the rate too: 50 GOLD at rate 2 flies as 100, while 50 of an
        // ITEM stays 50.
        if (TakesRate(flying.back().rewardType)) flying.back().itemAmount *= rate;
    }
    return flying;
}
