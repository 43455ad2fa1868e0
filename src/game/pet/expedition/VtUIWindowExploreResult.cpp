/*
 * Fills the result window for an expedition, a shared goal or a season, and shows an item's name
 * on a tap. Show sets the texts, keeps the item ids in slot order for the tooltips, and reduces
 * the gains to icons that are shown here before it opens the window. OnShowAfter then spawns the
 * avatar.
 */
#include "game/pet/expedition/VtUIWindowExploreResult.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/reward.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowExploreResult, RewardWindow, FIELD(m_myCharHandler), FIELD(m_titleLabel), FIELD(m_subTitleLabel),
         FIELD(m_rewardDescLabel), FIELD(m_itemSlots), FIELD(items))
HANDLERS(VtUIWindowExploreResult, HANDLER(OnButton_Confirm), HANDLER(OnClick_Slot01), HANDLER(OnClick_Slot02),
         HANDLER(OnClick_Slot03), HANDLER(OnClick_Slot04), HANDLER(OnClick_Slot05), HANDLER(OnClick_Slot06))
DESCRIBE_EMPTY(VtUIWindowExploreResultPopup, VtUIWindowExploreResult)
DESCRIBE_EMPTY(VtUIWindowVoyExploreResultPopup, VtUIWindowExploreResult)

void VtUIWindowExploreResult::Show(CompleteType type, const Rewards& rewards, RewardFlight& newGains) {
    using enum Ref_UIString;
    const Ref_UIString title = type == CompleteType::Explore   ? Title_AirBalloon_Complete_Reward
                               : type == CompleteType::Pioneer ? Btn_AirBalloon_Map_Reward
                                                               : Title_AirBalloon_SeasonOff2;
    VtUtil::SetLabelText(m_titleLabel.Get(), VtString::Get(title));
    VtUtil::SetLabelText(m_subTitleLabel.Get(), VtString::Get(type == CompleteType::Season ? Dsc_AirBalloon_Rank_Reward
                                                                                           : Title_Complete_reward));
    itemIds.clear();
    for (const Reward& reward : rewards) itemIds.push_back(reward.itemId);
    // The gains have to be moved in first, because the filter below compares the slots' icons with
    // them. If two items are shown but only the first is in the gains, only its icon is kept.
    gains = std::move(newGains);
    std::vector<RewardActionInfo> icons = ShowRewards(m_itemSlots, rewards);
    std::erase_if(icons, [this](const RewardActionInfo& icon) {
        return !std::ranges::count(gains.rewards, icon.itemid, &RewardActionInfo::itemid);
    });
    gains.rewards = std::move(icons);
    constexpr float places = 4;  // this many slots fit into the window side by side
    // Up to 4 rewards keep their full size, 5 are scaled to 0.8 and 6 to about 0.67. An empty list
    // counts as 1 to avoid a division by zero.
    if (items) items->SetLocalScale(glm::vec3(std::min(1.0f, places / float(std::max<size_t>(rewards.size(), 1)))));
    // The size is checked before front(), which needs a list that isn't empty. With several
    // rewards or an unknown item, the label is emptied so that no earlier name remains.
    const Row<DBC_ItemData> single =
        rewards.size() == 1 ? DBC_ItemData::GetData(rewards.front().itemId, false) : nullptr;
    VtUtil::SetLabelText(m_rewardDescLabel.Get(), single ? single->GetName() : Text(""));
    ShowWindow();
    EventExecuteUpdateInfo();
}

void VtUIWindowExploreResult::OnShowAfter() {
    RewardWindow::OnShowAfter();
    if (!m_myCharHandler) return;
    m_myCharHandler->SettingStartAnimInfo(Ref_AnimationLists::stand01);
    m_myCharHandler->SpawnObject();
}

void VtUIWindowExploreResult::OnShowNameTooltip(size_t idx) {
    // The index has to fit both lists, since there can be more slots than rewards. With 2 rewards,
    // a tap on the fifth slot passes 4, finds no item id and shows nothing. An item is only looked
    // up if its slot exists, so the tooltip code can use slot.
    const VtUIRewardInfoSetter* slot = idx < m_itemSlots.size() ? m_itemSlots[idx].Get() : nullptr;
    const Row<DBC_ItemData> item = slot && idx < itemIds.size() ? DBC_ItemData::GetData(itemIds[idx], false) : nullptr;
    if (VtUIWindowTooltipString* tooltip = item ? VtUIMode::WindowTooltipString().Get() : nullptr)
        tooltip->ShowTooltip(item->GetName(), slot->GetNode(), Pivot::Top, true, false);
}
