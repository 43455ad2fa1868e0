/*
 * Draws season rewards, ranked players and single items as list rows. A spawned row runs the base
 * class first and then writes its SlotData into labels and icons; rows that hold item icons or a
 * face clear them when they are despawned. Both kinds of season reward row pass through ToRewards,
 * which brings the reward into the form that ShowRewards draws. A tap on the receive button goes
 * to the row's own window, and a tap on an item opens the common item information window.
 */
#include "game/pet/expedition/VtUILayoutExploreSlots.h"

#include "core/text/VtUtilText.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/hud/RewardFlight.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/player/Me.h"
#include "game/social/profile/VtUIFace.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/reward.h"
#include "net/RewardColumns.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutExploreCountRewardSlot, VtUILayoutDrawItem, FIELD(m_titleLabel), FIELD(m_descLabel),
         FIELD(m_clearIcon), FIELD(m_btnReceive), FIELD(m_baseItem))
HANDLERS(VtUILayoutExploreCountRewardSlot, HANDLER(OnButton_Receive))
DESCRIBE(VtUILayoutExploreRankingInfoSlot, VtUILayoutDrawItem, FIELD(face), FIELD(m_eCount), FIELD(m_ePoint),
         FIELD(m_UserName), FIELD(m_rank), FIELD(isMine))
DESCRIBE(VtUILayoutExploreRewardInfoSlot, VtUILayoutDrawItem, FIELD(m_rankingLabel), FIELD(m_itemSlots), FIELD(items))
HANDLERS(VtUILayoutExploreRewardInfoSlot, HANDLER(OnButton_Item01), HANDLER(OnButton_Item02), HANDLER(OnButton_Item03),
         HANDLER(OnButton_Item04), HANDLER(OnButton_Item05), HANDLER(OnButton_Item06))
DESCRIBE(VtUILayoutExploreRewardSlot, VtUILayoutDrawItem, FIELD(m_countLabel), FIELD(m_itemNameLabel))

namespace {

// Gives one Reward for each item in the same order, and an empty list for a reward without items.
// ShowItemInfo relies on that order, since it uses a button's index to look up the item.
List<Reward> ToRewards(const SeasonReward& reward) {
    List<Reward> rewards = List<Reward>::Empty();
    for (const auto& [itemId, count] : reward.items) rewards.push_back(MakeItemReward(itemId, count));
    return rewards;
}

}  // namespace

eVtLayoutSpawnResult VtUILayoutExploreCountRewardSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const SlotData* data = GetDrawData<SlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    VtUtil::SetLabelText(
        m_titleLabel.Get(),
        VtString::GetWithFormat(VtString::Get(Ref_UIString::Dsc_AirBalloon_Reward_Num), data->m_reward.from));
    VtUtil::SetLabelText(m_descLabel.Get(), data->m_reward.words);
    ShowRewards({m_baseItem}, ToRewards(data->m_reward), GetListRect(*this));
    // The state decides between three looks: isAbleReceive shows the button, Received shows the
    // clear icon, and disable shows neither.
    VtUtil::SetActive(m_btnReceive.Get(), data->m_state == Reward_State::isAbleReceive);
    VtUtil::SetActive(m_clearIcon.Get(), data->m_state == Reward_State::Received);
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutExploreCountRewardSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_baseItem) m_baseItem->Clear();
}

int32_t VtUILayoutExploreCountRewardSlot::GetRewardId() const {
    const SlotData* data = GetDrawData<SlotData>();
    return data ? data->m_reward.id : 0;
}

// Falls back to the row's own position if the layout has no item slot, so the caller always gets a
// point to work with.
glm::vec3 VtUILayoutExploreCountRewardSlot::GetIconPosition() const {
    return m_baseItem ? m_baseItem->GetNode().GetPosition() : GetNode().GetPosition();
}

void VtUILayoutExploreCountRewardSlot::OnButton_Receive() {
    // The request doesn't say which row was tapped, so the choice of what to claim lies with the
    // window.
    if (const SlotData* data = GetDrawData<SlotData>(); data && data->window) data->window->RequestReceiveReward();
}

eVtLayoutSpawnResult VtUILayoutExploreRankingInfoSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const SlotData* data = GetDrawData<SlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    const RankedUserInfo& user = data->userInfo;
    if (face) face->Show(user);
    VtUtil::SetLabelText(m_eCount.Get(), VtUtil::GetComma(user.ecount));
    VtUtil::SetLabelText(m_ePoint.Get(), VtUtil::GetComma(user.epoint));
    VtUtil::SetLabelText(m_UserName.Get(), user.nickname);
    VtUtil::SetLabelText(m_rank.Get(), VtString::GetWithFormat(VtString::Get(Ref_UIString::Title_Rank), user.rank));
    // Set on each spawn, for the player's own row as well as for others, so that a mark from an
    // earlier player doesn't stay.
    VtUtil::SetActive(isMine.Get(), IsMe(user.playerId));
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutExploreRankingInfoSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (face) face->Clear();
}

eVtLayoutSpawnResult VtUILayoutExploreRewardInfoSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const SlotData* data = GetDrawData<SlotData>()) {
        VtUtil::SetLabelText(m_rankingLabel.Get(), data->m_dbcSeasonReward.words);
        ShowRewards(m_itemSlots, ToRewards(data->m_dbcSeasonReward), GetListRect(*this));
        // The number of item slots that fit at full size. Three items stay at scale 1, four shrink
        // to 3.4 / 4 = 0.85, and six to about 0.57.
        constexpr float places = 3.4f;
        // The lower limit prevents a division by zero for a reward without items. The upper limit
        // is the number of slots, so further items don't shrink the row any more.
        const size_t count = std::clamp<size_t>(data->m_dbcSeasonReward.items.size(), 1, ItemSlotCount);
        if (items) items->SetLocalScale(glm::vec3(std::min(1.0f, places / float(count))));
        EventExecuteUpdateInfo();
    }
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutExploreRewardInfoSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    // Goes through all the slots, not just as many as the reward has items, and skips those that
    // the layout left unset.
    for (const Ref<VtUIRewardInfoSetter>& slot : m_itemSlots)
        if (slot) slot->Clear();
}

void VtUILayoutExploreRewardInfoSlot::ShowItemInfo(size_t index) {
    const SlotData* data = GetDrawData<SlotData>();
    // There are six buttons however many items the reward has. With two items, a tap on the third
    // button has index 2 and does nothing.
    if (!data || index >= data->m_dbcSeasonReward.items.size()) return;
    const auto& [itemId, count] = data->m_dbcSeasonReward.items[index];
    if (VtUIWindowItemInfo* window = VtUIMode::WindowItemInfo())
        window->SetShowItemInfo({.Item_ID = itemId, .Item_State = eItemState::None, .Item_Count = count});
}

// This row has only labels, which the next spawn overwrites, so it needs no despawn step of its
// own.
eVtLayoutSpawnResult VtUILayoutExploreRewardSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const SlotData* data = GetDrawData<SlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(data->reward.itemId, true);
    // An item without a data row gets an empty name, so the label can't keep the name of an
    // earlier item. The count is shown either way.
    VtUtil::SetLabelText(m_itemNameLabel.Get(), item ? item->GetName() : Text(""));
    VtUtil::SetLabelText(m_countLabel.Get(), VtUtil::GetComma(data->reward.count));
    return eVtLayoutSpawnResult::None;
}
