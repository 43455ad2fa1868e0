/*
 * Draws the cells of the request board and reacts to clicks on them. On spawn, the base cell
 * chooses between the waiting view and the request's details, then calls SetRequestSlot for what
 * is particular to the cell's class. A click takes a similar path: the base cell handles a waiting
 * request itself and passes the rest to OnClickRequestSlot. The request lives in the draw data
 * behind a shared pointer, and these steps read it from there. What a spawn shows, the despawn has
 * to clear, including objects that only a derived cell has.
 */
#include "game/quest/board/VtUILayoutRequestSlots.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/characters/VtObjectHandler.h"
#include "game/characters/VtUtilCharacter.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/board/CDRequest.h"
#include "game/quest/board/VtRequestBoard.h"
#include "game/quest/board/VtUIWindowRequestInfo.h"
#include "game/quest/board/VtUIWindowRequestSelect.h"
#include "game/server/IsLive.h"
#include "game/shop/VtUtilPrice.h"
#include "game/social/profile/VtUIFace.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_RequestData.h"
#include "generated/enums/eVtCharKind.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/dbplayer.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
#include "net/VtNetConstants.h"
#include "ui/layout/RowIndicator.h"
#include "ui/layout/VtUILayoutItem.h"
#include "ui/widgets/VtUtilForeignText.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutRequestBaseSlot, VtUILayoutDrawItem, FIELD(m_RequestInfoWidget), FIELD(m_WaitWidget),
         FIELD(m_BaseItemInfo), FIELD(m_ObjectHandler), FIELD(m_RequestItemCountLabel), FIELD(m_CountEffect),
         FIELD(m_WaitRemainLabel), FIELD(m_WaitPassPriceLabel), FIELD(m_IsDoneSprite), FIELD(m_WaitProgressBar),
         FIELD(m_Rewards), FIELD(m_Face))
HANDLERS(VtUILayoutRequestBaseSlot, HANDLER(OnDrawItemClick))
DESCRIBE(VtUILayoutRequestUserSlot, VtUILayoutRequestBaseSlot, FIELD(m_SignUpWidget), FIELD(m_ProgressWidget),
         FIELD(m_AcceptDoneWidget))
DESCRIBE(VtUILayoutRequestFriendSlot, VtUILayoutRequestBaseSlot, FIELD(m_NickNameLabel), FIELD(m_DeniedSprite),
         FIELD(m_SquareBgWidget))
DESCRIBE(VtUILayoutRequestNpcSlot, VtUILayoutRequestBaseSlot, FIELD(m_CharacterObjectHandler), FIELD(m_CoolTimeEffect))

using State = eOtherRequestState;

void ShowRequestCount(Label* label, Node* mark, const CDRequestItem& request) {
    using namespace VtNetConstants;
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    // Only a villager's request can carry the mark. It's set for the other types too, so that a
    // mark left from an earlier request goes away.
    const bool isEvent = request.RequestType == eRequestType::Npc && CDRequest::Get()->IsEventRequestCountBuff();
    VtUtil::SetActive(mark, isEvent);
    // The player's own stock doesn't matter here, because others deliver the items. For 5 items
    // the text is the colour code, then 5, then [-], which ends the colour.
    if (request.RequestType == eRequestType::Me)
        return VtUtil::SetLabelText(
            label, Format("{0}{1}[-]", REQUEST_ITEMCOUNT_COLOR_NOT_ENOUGH_REQUIRE, request.ItemCount()));
    VtUtil::SetLabelText(label, me->GetItemCountTextApplyColor(
                                    request.ItemId(), request.ItemCount(), REQUEST_ITEMCOUNT_COLOR_ENOUGH,
                                    REQUEST_ITEMCOUNT_COLOR_ENOUGH_EVENT, REQUEST_ITEMCOUNT_COLOR_NOT_ENOUGH_CURRENT,
                                    REQUEST_ITEMCOUNT_COLOR_NOT_ENOUGH_REQUIRE, true, true, isEvent));
}

void ShowRequestingNpc(VtObjectHandler* handler, const CDRequestItem& request, UIRect* clippingRect) {
    const Row<DBC_RequestData> row = request.NpcRequestData();
    if (!handler || !row) return;
    // A null rectangle leaves the handler's present clipping as it is.
    if (clippingRect) handler->SetClippingRect(clippingRect);
    const List<Text>& poses = row->AnimNameArray;
    // The test for an empty list comes first, so that no random index is asked of a list without
    // poses.
    VtUtil::SetCharacterAnim(handler, eVtCharKind::Npc, row->NpcId,
                             poses.empty() ? "stand01" : std::string(poses[Random::Index(poses.size())]));
}

std::vector<RewardActionInfo> ShowRequestRewards(const List<Ref<VtUIRewardInfoSetter>>& row,
                                                 const CDRequestItem& request, UIRect* clippingRect) {
    const List<Reward> rewards = request.GetRewards();
    // Stops at the shorter list: with 3 rewards and 2 setters, only indexes 0 and 1 are touched. A
    // setter may be null, too.
    for (size_t i = 0; i < std::min(rewards.size(), row.size()); ++i)
        if (row[i]) row[i]->SetActive_EffectGroup(rewards[i].buffedValue > 0);
    return ShowRewards(row, rewards, clippingRect);
}

// Returns null both without draw data and for a free slot, so use it only where these two may be
// treated alike. The draw data keeps the request alive; don't store the raw pointer beyond it.
const CDRequestItem* VtUILayoutRequestBaseSlot::GetRequest() const {
    const RequestSlotData* data = GetDrawData<RequestSlotData>();
    return data ? data->cdRequestItem.get() : nullptr;
}

// There are three cases. A free slot hides both widgets, a waiting request shows only the wait
// widget with the price for skipping, and any other request shows its details. The time left isn't
// filled in here but in OnFrame.
eVtLayoutSpawnResult VtUILayoutRequestBaseSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const CDRequestItem* request = GetRequest();
    const bool isResting = request && request->RequestState == State::Wait;
    VtUtil::SetActive(m_RequestInfoWidget.Get(), request && !isResting);
    VtUtil::SetActive(m_WaitWidget.Get(), isResting);
    if (isResting)
        VtUtil::SetLabelText(m_WaitPassPriceLabel.Get(),
                             std::to_string(VtServerConstants::Get().REQUEST_PASS_WAIT_TIME_CASH_PRICE()));
    else if (request)
        ShowRequest(*request);
    // Called for a free slot as well, so each override must cope with null. The player's cell
    // needs that call to show its sign-up widget.
    SetRequestSlot(request);
    UpdateIndicator();
    EventExecuteUpdateInfo();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutRequestBaseSlot::ShowRequest(const CDRequestItem& request) {
    UIRect* clippingRect = GetListRect(*this);
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(request.ItemId(), true);
    // Without a widget or a table row the picture is skipped, but the count, the done mark and the
    // rewards below are still updated.
    if (m_BaseItemInfo && item) {
        m_BaseItemInfo->SetItemSlot(item, 1);
        m_BaseItemInfo->ShowObject(m_ObjectHandler.Get(), item, clippingRect);
    }
    ShowRequestCount(m_RequestItemCountLabel.Get(), m_CountEffect.Get(), request);
    VtUtil::SetActive(m_IsDoneSprite.Get(), request.IsReady());
    ShowRequestRewards(m_Rewards, request, clippingRect);
}

void VtUILayoutRequestBaseSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_ObjectHandler) m_ObjectHandler->DespawnObject();
    for (const Ref<VtUIRewardInfoSetter>& reward : m_Rewards)
        if (reward) reward->Clear();
    if (m_Face) m_Face->Clear();
    // Without this, a highlight would stay on the widget after its request has gone.
    ShowIndicator(mWidget(), eVtIndicatorOption::None);
}

// Keeps the countdown of a waiting request current. It doesn't change which widgets are active
// when the time runs out; that choice is made when the cell is spawned.
void VtUILayoutRequestBaseSlot::OnFrame() {
    const RequestSlotData* data = GetDrawData<RequestSlotData>();
    if (!data || !data->cdRequestItem || data->cdRequestItem->RequestState != State::Wait) return;
    if (m_WaitProgressBar) m_WaitProgressBar->SetValue(data->cdRequestItem->WaitEndTimeProgressValue());
    VtUtil::SetLabelText(m_WaitRemainLabel.Get(), data->cdRequestItem->RemainTimeText());
}

// Runs on spawn, and again when the board window has written a new IndicatorOption into the draw
// data of a cell that is already on show.
void VtUILayoutRequestBaseSlot::UpdateIndicator() {
    ShowIndicator(mWidget(), TakeIndicator(GetDrawData<RequestSlotData>()));
}

// Works on the shared pointer instead of GetRequest, because the handlers pass it on to tasks and
// windows. A waiting request goes to the payment, whatever the cell's class, so OnClickRequestSlot
// gets no waiting request from here. It does get null for a free slot.
void VtUILayoutRequestBaseSlot::OnDrawItemClick() {
    const RequestSlotData* data = GetDrawData<RequestSlotData>();
    if (!data) return;
    if (data->cdRequestItem && data->cdRequestItem->RequestState == State::Wait)
        _Pass_WaitTime_Request(data->cdRequestItem);
    else
        OnClickRequestSlot(data->cdRequestItem);
}

// Ends a request's waiting time, for a price. If the time is up already, only loads the board again.
void VtUILayoutRequestBaseSlot::_Pass_WaitTime_Request(const std::shared_ptr<CDRequestItem>& request) {
    // A function and not a stored result, since the wait can end while the player is still
    // deciding. Both lambdas hold the shared pointer by value, so the request outlives a reload of
    // the board in the meantime.
    const auto isWaiting = [request] { return request->RealRemainSeconds() > 0; };
    const auto pass = [request] { VtTask::Request(VtRequest::_Reset_Request(request, true)); };
    if (isWaiting())
        VtUtil::ConfirmPayment(Ref_PriceType::CASH, VtServerConstants::Get().REQUEST_PASS_WAIT_TIME_CASH_PRICE(), pass,
                               isWaiting);
    else
        VtTask::Request(VtRequest::_Get_Request_List(true));
}

// Exactly one of the three states applies: no request, a request that is already done, or any
// other request, which counts as in progress. The face is the player's own and appears even on a
// free slot.
void VtUILayoutRequestUserSlot::SetRequestSlot(const CDRequestItem* request) {
    const bool isDone = request && request->RequestState == State::AlreadyDone;
    VtUtil::SetActive(m_SignUpWidget.Get(), !request);
    VtUtil::SetActive(m_ProgressWidget.Get(), request && !isDone);
    VtUtil::SetActive(m_AcceptDoneWidget.Get(), isDone);
    const CDUser* me = CDUser::Mine();
    if (m_Face && me) m_Face->Show({.photo = me->Profile->GetMainProfileUrl()});
}

// A null request is a valid input here: it means a free slot, and the click leads to the choice of
// an item.
void VtUILayoutRequestUserSlot::OnClickRequestSlot(const std::shared_ptr<CDRequestItem>& request) {
    if (!request) {
        if (VtUIWindowRequestSelect* window = VtUIMode::WindowRequestSelect()) window->ShowRequestSelectWindow();
    } else if (VtUIWindowRequestInfo* window = VtUIMode::WindowRequestInfo()) {
        window->SetRequestInfoByUser(request);
    }
}

void VtUILayoutRequestFriendSlot::SetRequestSlot(const CDRequestItem* request) {
    if (!request) return;
    VtUtil::SetActive(m_DeniedSprite.Get(), request->RequestState == State::AlreadyDone);
    VtUtil::SetActive(m_SquareBgWidget.Get(), request->RequestPlaceType == eRequestPlaceType::Square);
    VtUtil::SetLabelText(m_NickNameLabel.Get(), VtUtil::AsWritten(request->NickName()));
    // nimboFriendInfo takes precedence if both are present. With neither, the face isn't touched.
    if (m_Face && request->nimboFriendInfo)
        m_Face->Show(*request->nimboFriendInfo);
    else if (m_Face && request->friendInfo)
        m_Face->Show(*request->friendInfo);
}

// The done state is tested first, so a request that somebody else has fulfilled is reset, without
// asking for a payment, and its details don't open. On a live server the details depend on a
// profile task; otherwise the window opens directly, with empty values in place of the other two
// arguments.
void VtUILayoutRequestFriendSlot::OnClickRequestSlot(const std::shared_ptr<CDRequestItem>& request) {
    if (request->RequestState == State::AlreadyDone)
        VtTask::Request(VtRequest::_Reset_Request(request, false));
    else if (IsLive())
        VtTask::Request(VtRequest::_GetProfile_RequestInfo(request));
    else if (VtUIWindowRequestInfo* window = VtUIMode::WindowRequestInfo())
        window->SetRequestInfoByFriend(request, {}, {});
}

void VtUILayoutRequestNpcSlot::SetRequestSlot(const CDRequestItem* request) {
    if (!request) return;
    // Set before the state is checked, so that the effect also shows on a waiting request, where
    // the shorter wait matters. The villager is left out while the request waits.
    VtUtil::SetActive(m_CoolTimeEffect.Get(), CDRequest::Get()->IsEventCoolTimeBuff());
    if (request->RequestState != State::Wait)
        ShowRequestingNpc(m_CharacterObjectHandler.Get(), *request, GetListRect(*this));
}

// The base class clears only its own item object. The villager stands in a second handler, which
// has to be emptied here.
void VtUILayoutRequestNpcSlot::OnDespawnedDrawItem() {
    VtUILayoutRequestBaseSlot::OnDespawnedDrawItem();
    if (m_CharacterObjectHandler) m_CharacterObjectHandler->DespawnObject();
}

void VtUILayoutRequestNpcSlot::OnClickRequestSlot(const std::shared_ptr<CDRequestItem>& request) {
    if (VtUIWindowRequestInfo* window = VtUIMode::WindowRequestInfo()) window->SetRequestInfoByNpc(request);
}
