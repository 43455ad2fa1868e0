/*
 * Shows rewards as a row of slots in a window and lets them fly to the HUD when it closes. Begin
 * clears the previous content and picks the visible parts, the Show functions then fill the shared
 * lists, and Present opens the window. rows holds what is drawn, flight what flies, and m_rewards
 * what a timeline post can list, so a reward may be in one list and not in another. On closing,
 * OnHideActionStart needs the slots as starting points, and only afterwards does OnHideAfter clear
 * them.
 */
#include "game/tutorial/VtUIWindowTutorialReward.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/items/boxes/VtUIWindowTreasureBoxSelect.h"
#include "game/items/CDInventory.h"
#include "game/items/ItemsChanged.h"
#include "game/items/VtUIWindowInventory.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/Saturate.h"
#include "game/timeline/write/VtUIWindowTimelineWrite.h"
#include "generated/data/DBC_BoxData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/dbitems.h"
#include "generated/net/items.h"
#include "generated/net/localprogress.h"
#include "generated/net/packets.h"
#include "generated/net/pet.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
#include "generated/net/tutorial.h"
#include "net/ModifiedInfo.h"
#include "ui/layout/CenterRow.h"
#include "ui/layout/VtUILayoutItem.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowTutorialReward, VtUIWindow, FIELD(m_ObjectHandler), FIELD(PetHandler), FIELD(BoxIcon),
         FIELD(RewardScrollView), FIELD(Label_Title), FIELD(Label_Reward), FIELD(Button_Share), FIELD(ButtonAlign))
HANDLERS(VtUIWindowTutorialReward, HANDLER(OnButton_TutorialRewardWindow), HANDLER(OnClick_GameFeed))

namespace {

// Present registers the repeated cheer under this name, and Begin and OnHideAfter cancel it by the
// same name.
constexpr std::string_view CheerCall = "SetAnimation";
constexpr float CheerSeconds = 5;

void RemovePetBalloon() {
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
        balloons->RemoveBalloon(Ref_BalloonIconType::PETBUFFGETITEM);
}

// For rewards that are an amount, which goes into statusValue, while ItemOf puts its count into
// itemCnt. The 64-bit amount goes through SaturateToInt32 because a plain cast to 32 bits would
// change a large sum.
Reward AmountOf(Ref_RewardType type, int64_t amount) {
    return {.rewardType = int32_t(type), .statusValue = SaturateToInt32(amount)};
}

Reward ItemOf(int32_t itemId, int64_t count) {
    return {.rewardType = Reward::REWARD_TYPE_ITEM, .itemId = itemId, .itemCnt = SaturateToInt32(count)};
}

}  // namespace

void VtUIWindowTutorialReward::ShowTutorialRewardWindow(const SaveTutorialRes& result) {
    Begin(Source::Tutorial, VtString::Get(Ref_UIString::Title_Tutorial_Complete),
          VtString::Get(Ref_UIString::Title_Complete_reward));
    if (const UserMoney* money = result.money.Get()) {
        Add(AmountOf(Ref_RewardType::GOLD, money->gold));
        Add(AmountOf(Ref_RewardType::HEART, money->heart));
        // Free and paid cash get separate slots of the same type. Only the free part joins the
        // flight.
        Add(AmountOf(Ref_RewardType::CASH, money->cashFree));
        AddRow(AmountOf(Ref_RewardType::CASH, money->cashPay));
    }
    if (result.stackItemInventory)
        for (const auto& [itemId, stack] : result.stackItemInventory->added) Add(ItemOf(itemId, stack.count));
    // Each piece of clothing gets a slot with a count of 1, so the same itemId can fill several
    // slots. Clothing is shown but doesn't fly.
    for (const UserDressroomItem& clothing : result.dressroom) AddRow(ItemOf(clothing.itemId, 1));
    Present();
}

void VtUIWindowTutorialReward::ShowPetExploreResult(const ConfirmExplorePetRes& res) {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    Dict<int32_t, int64_t> gained;
    if (const auto& changes = res.stackItemInventory) {
        for (const auto& [itemId, stack] : changes->added) gained[itemId] += stack.count;
        // An updated stack carries the new total, so the gain is the difference from what the
        // inventory holds now: a stack of 12 with 9 in the bag gives 3. If the reply were already
        // applied, the difference would be 0.
        for (const auto& [itemId, stack] : changes->updated)
            gained[itemId] += int64_t(stack.count) - me->Inventory->GetMyStackItemCount(itemId);
    }
    ShowFinds(gained, res.rewardItemInfo);
}

void VtUIWindowTutorialReward::ShowPetExploreResult(const RES_CONFIRM_EXPLORE_PET& res) {
    Dict<int32_t, int64_t> gained;
    if (const auto& changes = res.stackItemInventory) {
        for (const VtDBItem& item : changes->AddItemList) gained[item.Item_ID] += item.ItemStackCount;
        // This reply carries the old and the new stack, so the gain doesn't depend on the
        // inventory: 9 and 12 give 3. The sum also merges several entries of one item.
        for (const auto& [itemId, stack] : changes->UpdateStackList)
            gained[itemId] += int64_t(stack.NewStack) - stack.PrevStack;
    }
    ShowFinds(gained, res.rewardItemInfo);
}

void VtUIWindowTutorialReward::ShowFinds(const Dict<int32_t, int64_t>& gained, const Dict<int32_t, int32_t>& found) {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    RemovePetBalloon();
    Begin(Source::Pet, VtString::Get(Ref_GameString::PetBuffGetItemResult_Title),
          VtString::Get(Ref_GameString::PetBuffGetItemResult_Desc));
    if (const auto pet = me->PetHouse->GetEquipPet(); pet && PetHandler) {
        PetHandler->SpawnPetObjectInUI(pet->PetId, pet->PetEvolutionStep(), eWidgetRectKind::Large);
        PetHandler->SettingStartAnimInfo("Pet_happy01");
    }
    // These items only join the flight, and the slots come from found. An item that is missing in
    // found therefore has no slot to start from, and GetLayoutObject returns null for it.
    for (const auto& [itemId, count] : gained) flight.Add(ToFlight(ItemOf(itemId, count)));
    for (const auto& [itemId, count] : found) AddRow(ItemOf(itemId, count));
    Present();
}

void VtUIWindowTutorialReward::ShowTreasureBoxReward(
    const List<GivenReward>& rewards, const ModifiedInfo<int32_t, UserStackItem>* modifiedStackItems,
    const ModifiedInfo<int64_t, UserDressroomItem>* modifiedDressroomItems, bool isSelectBox) {
    const CDUser* me = CDUser::Mine();
    const VtUIWindowTreasureBox* box = VtUIMode::WindowTreaseurBox();
    const VtUIWindowTreasureBoxSelect* selection = isSelectBox ? VtUIMode::WindowTreaseurSelectBox().Get() : nullptr;
    if (!me) return;
    // The name comes from the selection window if there is one, then from the box window, and is
    // empty if neither exists.
    Begin(Source::Box,
          selection ? selection->BoxName
          : box     ? box->BoxName
                    : "",
          VtString::Get(Ref_GameString::Box_Open_ItemList));
    // Without a box window, the lookup uses item 0. If no row is found, the icon keeps the sprite
    // it had.
    if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(box ? box->GetItemId() : 0, false))
        VtUtil::SetAtlasSprite(BoxIcon.Get(), item->AtlasType, item->IconId);
    for (const GivenReward& given : rewards)
        if (given.reward) AddBoxReward(given);
    // These changes also remove the used treasure box, so they are applied even without a reward.
    me->Inventory->SetByModifiedInfo(modifiedStackItems);
    me->Inventory->SetByModifiedInfo(modifiedDressroomItems);
    // The open bag is redrawn only after both changes are in the inventory, or it would show the
    // old contents.
    if (VtUIWindowInventory* bag = VtUIMode::WindowInventory().IfShown()) bag->UpdateSlotInfo(true);
    VtUtil::UpdateUIByChange();
    // m_rewards gets every entry that has a reward, even one that AddRow leaves out, so the window
    // opens whenever the box gave something.
    if (!m_rewards.empty()) Present();
}

// Shows a reward from a treasure box, and gives it to the player unless it is an item. The caller adds items to the
// inventory.
void VtUIWindowTutorialReward::AddBoxReward(GivenReward given) {
    // Relies on the caller's checks: neither the player nor given.reward may be null here.
    CDUser& me = *CDUser::Mine();
    Reward& reward = *given.reward;
    // Cleared before the reward is stored, so that m_rewards, the slot and SetByReward_Nimbo all
    // see the same value.
    if (reward.rewardType == Reward::REWARD_TYPE_GOLD) reward.buffedValue = 0;  // buffs don't apply to a box's gold
    m_rewards.push_back(reward);
    if (reward.rewardType != Reward::REWARD_TYPE_ITEM) {
        Add(reward);
        return me.SetByReward_Nimbo(given);
    }
    const AddingUserItemResult* added = given.addingUserItemResult.Get();
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(reward.itemId, true);
    // A unique item gets one slot per piece: an itemCnt of 3 gives three slots with a count of 1.
    // Other items get one slot with the whole count, and an item without a data row gets none.
    for (int32_t i = 0; item && item->IsUnique && i < reward.itemCnt; ++i) AddRow(ItemOf(reward.itemId, 1));
    if (item && !item->IsUnique) AddRow(reward);
    // If the bag is full, the server mails the item, and nothing flies to the bag.
    if (given.addedUserPetInfo || (added && added->itemCnt > 0)) flight.Add(ToFlight(reward));
    // The caller's inventory changes cover stacks and clothing only, so the pet is added here.
    if (given.addedUserPetInfo) me.PetHouse->AddPet(*given.addedUserPetInfo);
}

void VtUIWindowTutorialReward::Begin(Source from, const std::string& title, const std::string& caption) {
    source = from;
    ComesUnasked = from == Source::Tutorial;
    rows.clear();
    flight = RewardFlight();
    flight.startsTogether = from == Source::Box;
    m_rewards.clear();
    // If the window is filled again before OnHideAfter has run, the previous cheer is still
    // repeating and must be stopped.
    CancelCalls(CheerCall);
    // Exactly one of the character, the pet and the box icon is active, and the share button goes
    // with the box.
    VtUtil::SetActive(m_ObjectHandler.Get(), from == Source::Tutorial);
    VtUtil::SetActive(PetHandler.Get(), from == Source::Pet);
    VtUtil::SetActive(BoxIcon.Get(), from == Source::Box);
    VtUtil::SetActive(Button_Share.Get(), from == Source::Box);
    VtUtil::SetLabelText(Label_Title.Get(), title);
    VtUtil::SetLabelText(Label_Reward.Get(), caption);
}

void VtUIWindowTutorialReward::Add(const Reward& reward) {
    AddRow(reward);
    flight.Add(ToFlight(reward));
}

void VtUIWindowTutorialReward::AddRow(const Reward& reward) {
    // A slot needs a positive flight amount. A reward with a zone gets one even without an amount.
    if (ToFlight(reward).itemAmount > 0 || reward.zoneId > 0) rows.push_back(std::make_shared<SlotData>(reward));
}

void VtUIWindowTutorialReward::Present() {
    ShowWindow();
    if (ButtonAlign) ButtonAlign->ReAlign();
    if (RewardScrollView) {
        RewardScrollView->AutoSettingLayout(false, int(rows.size()), rows);
        CenterRow(*RewardScrollView);
    }
    // The cheer starts without delay and repeats every 5 seconds until it is cancelled. A treasure
    // box has no cheer.
    if (source != Source::Box) CallRepeatedly(0, CheerSeconds, [this] { SetAnimation(); }, CheerCall);
}

void VtUIWindowTutorialReward::SetAnimation() {
    if (m_ObjectHandler) m_ObjectHandler->SettingStartAnimInfo(Ref_AnimationLists::happy01);
}

void VtUIWindowTutorialReward::OnHideActionStart() {
    VtUIWindow::OnHideActionStart();
    // The starting points are looked up now because OnHideAfter clears the layout. They are null
    // for rewards without a drawn cell.
    for (RewardActionInfo& reward : flight.rewards)
        reward.Obj_position = GetLayoutObject(reward.rewardType, reward.itemid);
    flight.Fly(GetNode().GetPosition());
    if (source == Source::Pet) RemovePetBalloon();
}

void VtUIWindowTutorialReward::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    CancelCalls(CheerCall);
    flight.LetGo();
    if (RewardScrollView) RewardScrollView->ClearLayout();
}

void VtUIWindowTutorialReward::OnButton_TutorialRewardWindow() { CloseWindow(); }

void VtUIWindowTutorialReward::OnClick_GameFeed() {
    const VtUIWindowTreasureBox* box = VtUIMode::WindowTreaseurBox();
    // Sorts by ascending rate: rates of 50, 2 and 10 become 2, 10 and 50. The sort is stable, so
    // equal rates keep their order, and without data for the box the whole list does.
    if (box && DBC_BoxData::GetData(box->GetBoxId(), false))
        std::ranges::stable_sort(m_rewards, {}, [box](const Reward& one) { return box->GetBoxItemRate(one.itemId); });
    if (VtUIWindowTimelineWrite* post = VtUIMode::WindowTimelineWrite())
        post->SetGameFeedWrite_Box(Ref_GameFeed::BOX, m_rewards);
}

void VtUIWindowTutorialReward::HideShareButton() {
    VtUtil::SetActive(Button_Share.Get(), false);
    // Begin also switches this button but leaves the realigning to Present. Here the window is
    // already open, so it must happen at once.
    if (ButtonAlign) ButtonAlign->ReAlign();
}

Node* VtUIWindowTutorialReward::GetLayoutObject(Ref_RewardType rewardType, int32_t itemId) const {
    if (!RewardScrollView) return nullptr;
    // Returns the first match. Items must also match by itemId, while other types match by type
    // alone, so of two CASH slots the first is taken. Cells without a draw item are passed over.
    for (const VtUILayout::Item& item : RewardScrollView->GetLayoutItems()) {
        const SlotData* row = item->GetDrawData<SlotData>();
        if (row && item->GetDrawItem() && row->reward.rewardType == int32_t(rewardType) &&
            (rewardType != Ref_RewardType::ITEM || row->reward.itemId == itemId))
            return &item->GetDrawItem()->GetNode();
    }
    return nullptr;
}
