#include "game/tutorial/VtUIWindowTutorialReward.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/farm/balloons/VtUIPanelFieldBalloon.h"
#include "game/hud/CDHudDisplay.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/items/boxes/VtUIWindowTreasureBoxSelect.h"
#include "game/items/CDInventory.h"
#include "game/items/VtUIWindowInventory.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/timeline/board/VtUIWindowTimelineWrite.h"
#include "generated/data/DBC_BoxData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/items.h"
#include "generated/net/pet.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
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

constexpr std::string_view CheerCall = "SetAnimation";
constexpr float CheerSeconds = 5;

void RemovePetBalloon() {
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
        balloons->RemoveBalloon(Ref_BalloonIconType::PETBUFFGETITEM);
}

bool Shows(const VtUILayoutRewardSlot::ItemSlotData& row, Ref_RewardType type, int32_t itemId) {
    return (type == Ref_RewardType::EXP && row.exp > 0) || (type == Ref_RewardType::GOLD && row.gold > 0) ||
           (type == Ref_RewardType::HEART && row.heart > 0) || (type == Ref_RewardType::CASH && row.cash > 0) ||
           (type == Ref_RewardType::ITEM && row.item && row.item->itemId == itemId) ||
           (type == Ref_RewardType::GOODFEELING && row.npcId != 0 && row.gfPoint > 0);
}

}  // namespace

void VtUIWindowTutorialReward::ShowTutorialRewardWindow(const SaveTutorialRes& result) {
    Begin(Source::Tutorial, VtString::Get(Ref_UIString::Title_Tutorial_Complete),
          VtString::Get(Ref_UIString::Title_Complete_reward));
    if (const UserMoney* money = result.money.Get()) {
        AddAmount(Ref_RewardType::GOLD, money->gold);
        AddAmount(Ref_RewardType::HEART, money->heart);
        AddAmount(Ref_RewardType::CASH, money->cashFree);
        AddAmount(Ref_RewardType::CASH, money->cashPay, false);
    }
    if (result.stackItemInventory) {
        for (const auto& [itemId, stack] : result.stackItemInventory->added) {
            AddStackRow(itemId, stack.count);
            flights.push_back({Ref_RewardType::ITEM, stack.count, itemId});
        }
    }
    for (const UserDressroomItem& clothing : result.dressroom) AddRow().dressroomItem = clothing;
    Present();
}

void VtUIWindowTutorialReward::ShowPetExploreResult(const ConfirmExplorePetRes& res) {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    RemovePetBalloon();
    CDHudDisplay::SettingBegin(Ref_RewardType::ITEM);
    Begin(Source::Pet, VtString::Get(Ref_GameString::PetBuffGetItemResult_Title),
          VtString::Get(Ref_GameString::PetBuffGetItemResult_Desc));
    if (const auto pet = me->PetHouse->GetEquipPet(); pet && PetHandler) {
        PetHandler->SpawnPetObjectInUI(pet->PetId, pet->PetEvolutionStep, eWidgetRectKind::Large);
        PetHandler->SettingStartAnimInfo("Pet_happy01");
    }
    if (const auto& changes = res.stackItemInventory) {
        for (const auto& [itemId, stack] : changes->added)
            flights.push_back({Ref_RewardType::ITEM, stack.count, itemId});
        for (const auto& [itemId, stack] : changes->updated)
            if (const int64_t gain = int64_t(stack.count) - me->Inventory->GetStackItemCount(itemId); gain > 0)
                flights.push_back({Ref_RewardType::ITEM, gain, itemId});
    }
    for (const auto& [itemId, count] : res.rewardItemInfo) AddStackRow(itemId, count);
    Present();
}

void VtUIWindowTutorialReward::ShowTreasureBoxReward(
    const List<GivenReward>& rewards, const ModifiedInfo<int32_t, UserStackItem>* modifiedStackItems,
    const ModifiedInfo<int64_t, UserDressroomItem>* modifiedDressroomItems, bool isSelectBox) {
    const CDUser* me = CDUser::Mine();
    const VtUIWindowTreasureBox* box = VtUIMode::WindowTreaseurBox();
    const VtUIWindowTreasureBoxSelect* selection = isSelectBox ? VtUIMode::WindowTreaseurSelectBox().Get() : nullptr;
    if (!me || !box) return;
    Begin(Source::Box, selection ? selection->BoxName : box->BoxName, VtString::Get(Ref_GameString::Box_Open_ItemList));
    if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(box->GetItemId(), false))
        VtUtil::SetAtlasSprite(BoxIcon.Get(), item->AtlasType, item->IconId);
    for (const GivenReward& given : rewards)
        if (given.reward) AddBoxReward(given);
    // The box is used up even if nothing came out.
    me->Inventory->SetByModifiedInfo(modifiedStackItems);
    me->Inventory->SetByModifiedInfo(modifiedDressroomItems);
    if (VtUIWindowInventory* bag = VtUIMode::WindowInventory().IfShown()) bag->UpdateSlotInfo(true);
    if (!m_rewards.empty()) Present();
}

void VtUIWindowTutorialReward::AddBoxReward(const GivenReward& given) {
    CDUser& me = *CDUser::Mine();
    const Reward& reward = *given.reward;
    const auto type = Ref_RewardType(reward.rewardType);
    m_rewards.push_back(reward);
    CDHudDisplay::SettingBegin(type);
    if (type == Ref_RewardType::EXP || type == Ref_RewardType::GOLD || type == Ref_RewardType::HEART ||
        type == Ref_RewardType::CASH) {
        if (type == Ref_RewardType::GOLD)
            me.Profile->AddGold(reward.statusValue);  // a box's gold takes no buff
        else
            me.SetByReward_Nimbo(given);
        AddAmount(type, reward.statusValue);
    } else if (type == Ref_RewardType::GOODFEELING) {
        me.SetByReward_Nimbo(given);
        SlotData& row = AddRow();
        row.npcId = reward.gfNpcId;
        row.gfPoint = reward.gfValue;
    } else if (type == Ref_RewardType::ITEM) {
        const AddingUserItemResult* added = given.addingUserItemResult.Get();
        const Row<DBC_ItemData> item = added && added->itemId ? DBC_ItemData::GetData(added->itemId, true) : nullptr;
        if (item && item->IsUnique) {
            for (size_t i = 0; i < added->ids.size(); ++i) AddRow().dressroomItem.Make().itemId = added->itemId;
        } else if (item) {
            AddStackRow(reward.itemId, reward.itemCnt);
        }
        flights.push_back({type, reward.itemCnt, reward.itemId});
        if (given.addedUserPetInfo) me.PetHouse->AddPet(*given.addedUserPetInfo);
    }
}

void VtUIWindowTutorialReward::Begin(Source from, const std::string& title, const std::string& caption) {
    source = from;
    rows.clear();
    flights.clear();
    m_rewards.clear();
    CancelCalls(CheerCall);
    VtUtil::SetActive(m_ObjectHandler.Get(), from == Source::Tutorial);
    VtUtil::SetActive(PetHandler.Get(), from == Source::Pet);
    VtUtil::SetActive(BoxIcon.Get(), from == Source::Box);
    VtUtil::SetActive(Button_Share.Get(), from == Source::Box);
    VtUtil::SetLabelText(Label_Title.Get(), title);
    VtUtil::SetLabelText(Label_Reward.Get(), caption);
}

VtUIWindowTutorialReward::SlotData& VtUIWindowTutorialReward::AddRow() {
    return *rows.emplace_back(std::make_shared<SlotData>());
}

void VtUIWindowTutorialReward::AddAmount(Ref_RewardType type, int64_t amount, bool flies) {
    if (amount <= 0) return;
    SlotData& row = AddRow();
    if (type == Ref_RewardType::GOLD)
        row.gold = float(amount);
    else
        (type == Ref_RewardType::HEART  ? row.heart
         : type == Ref_RewardType::CASH ? row.cash
                                        : row.exp) = int32_t(amount);
    if (flies) flights.push_back({type, amount});
}

void VtUIWindowTutorialReward::AddStackRow(int32_t itemId, int32_t count) {
    UserStackItem& stack = AddRow().item.Make();
    stack.itemId = itemId;
    stack.count = count;
}

void VtUIWindowTutorialReward::Present() {
    ShowWindow();
    if (ButtonAlign) ButtonAlign->ReAlign();
    if (RewardScrollView) {
        RewardScrollView->AutoSettingLayout(false, int(rows.size()), rows);
        CenterRow(*RewardScrollView);
    }
    if (source != Source::Box) CallRepeatedly(0, CheerSeconds, [this] { SetAnimation(); }, CheerCall);
}

void VtUIWindowTutorialReward::SetAnimation() {
    if (m_ObjectHandler) m_ObjectHandler->SettingStartAnimInfo(Ref_AnimationLists::happy01);
}

void VtUIWindowTutorialReward::OnHideActionStart() {
    VtUIWindow::OnHideActionStart();
    VtUIPanelResultObjMgr* icons = VtUIPanelResultObjMgr::Get();
    const CDUser* me = CDUser::Mine();
    int32_t index = 0;
    for (const auto& [type, amount, itemId] : std::exchange(flights, {})) {
        if (!icons || !me) break;
        const Node* cell = GetLayoutObject(type, itemId);
        const glm::vec3 start = (cell ? *cell : GetNode()).GetPosition();
        const CDProfile& wallet = *me->Profile;
        if (source == Source::Box) index = 0;
        if (type == Ref_RewardType::EXP) icons->AddExp(amount, me->LevelInfo->UserExp(), index, false, start);
        if (type == Ref_RewardType::GOLD)
            icons->AddPrice(Ref_PriceType::GOLD, amount, wallet.Gold(), index, false, start);
        if (type == Ref_RewardType::HEART)
            icons->AddPrice(Ref_PriceType::HEART, amount, wallet.Heart(), index, false, start);
        if (type == Ref_RewardType::CASH)
            icons->AddPrice(Ref_PriceType::CASH, amount, wallet.Cash(), index, false, start);
        if (type == Ref_RewardType::ITEM) icons->AddItem(itemId, int32_t(amount), index, false, start);
    }
    if (source == Source::Pet) RemovePetBalloon();
    CDHudDisplay::SettingEnd();
}

void VtUIWindowTutorialReward::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    CancelCalls(CheerCall);
    if (RewardScrollView) RewardScrollView->ClearLayout();
}

void VtUIWindowTutorialReward::OnButton_TutorialRewardWindow() { CloseWindow(); }

void VtUIWindowTutorialReward::OnClick_GameFeed() {
    const VtUIWindowTreasureBox* box = VtUIMode::WindowTreaseurBox();
    if (box && DBC_BoxData::GetData(box->GetBoxId(), false))
        std::ranges::stable_sort(m_rewards, {}, [box](const Reward& one) { return box->GetBoxItemRate(one.itemId); });
    if (VtUIWindowTimelineWrite* post = VtUIMode::WindowTimelineWrite())
        post->SetGameFeedWrite_Box(Ref_GameFeed::BOX, m_rewards, false);
}

Node* VtUIWindowTutorialReward::GetLayoutObject(Ref_RewardType rewardType, int32_t itemId) const {
    if (!RewardScrollView) return nullptr;
    for (const VtUILayout::Item& item : RewardScrollView->GetLayoutItems()) {
        const SlotData* row = item->GetDrawData<SlotData>();
        if (row && item->GetDrawItem() && Shows(*row, rewardType, itemId)) return &item->GetDrawItem()->GetNode();
    }
    return nullptr;
}
