/*
 * Shows one row of the mailbox and handles its clicks. The row's data holds a PzMessage from the
 * live service or a CDPost, and each has its own SetSlotInfo, which clears the row before filling
 * in text, sender, item and countdown. For a PzMessage, the receive button leads to ReceiveItem,
 * which deletes a mail without an item, and otherwise checks wallet, limit and space before Send
 * claims it. A CDPost is handed to the window instead. ReceiveAction shows the rewards of a claim
 * flying from the row.
 */
#include "game/mail/VtUILayoutPostSlot.h"

#include "core/settings/VtServerConstants.h"
#include "core/state/VtNetworkState.h"
#include "core/text/ReadNumber.h"
#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "game/hud/RewardFlight.h"
#include "game/items/CDInventory.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/VtUIWindowPopupExtend.h"
#include "game/items/VtUtilItem.h"
#include "game/mail/CDPostBox.h"
#include "game/mail/MailItem.h"
#include "game/mail/VtNetNimboMsg_Post.h"
#include "game/mail/VtRequestMail.h"
#include "game/mail/VtUIWindowPostBox.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/VtUtilShopDisplay.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_MailBox.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/layout/VtUILayout.h"
#include "ui/render/VtUIAtlasManager.h"
#include "ui/widgets/VtUtilForeignText.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutPostSlot, VtUILayoutDrawItem, FIELD(m_BgItem), FIELD(m_BgNPc), FIELD(m_BigNpcName),
         FIELD(m_SenderName), FIELD(m_SenderMsg), FIELD(m_DeleteDate), FIELD(m_ValueCount), FIELD(m_BigNpcIcon),
         FIELD(m_NpcIconBig), FIELD(m_NpcIconSmall), FIELD(m_SenderSprite), FIELD(UserPhoto), FIELD(m_ObjectHandler),
         FIELD(m_ItemIconSprite), FIELD(m_SkinColorBGLayerA), FIELD(m_SkinColorBGLayerB))
HANDLERS(VtUILayoutPostSlot, HANDLER(OnReceivePostClick))

namespace {

constexpr int32_t PostMaster = 3;  // the NPC who is shown as the sender of the operators' mails
constexpr const char* BodyColor = "[603930]";
constexpr double CountdownStep = 0.1;

bool IsAdminMail(const PzMessage& mail) {
    // Either sign is enough: the mailbox that the mail lies in, or its sender.
    return mail.messageBoxId == VtNetNimboMsg_Post::AdminMessageBoxId || mail.senderId == "admin";
}

Row<DBC_MailBox> FindKind(const PzMessage& mail) {
    const std::optional<Ref_MailBox> kind = GetMailKind(mail);
    // Null has two causes: the mail has no kind, or the table has no row for its kind. ShowSender
    // treats them differently and so asks GetMailKind as well.
    return kind ? DBC_MailBox::GetData(int32_t(*kind), true) : nullptr;
}

std::string GetItemName(const PzMessage& mail) {
    const MailItem item(mail);
    return item.row ? std::string(item.row->GetName()) : std::string();
}

// Whether balance + gain is within the limit. Doesn't compute this sum, because it could overflow.
bool Fits(int64_t balance, int64_t gain, int64_t limit) { return balance <= limit && gain <= limit - balance; }

}  // namespace

eVtLayoutSpawnResult VtUILayoutPostSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    if (data && data->Post()) SetSlotInfo(*data->Post());
    if (data && data->QvPost()) SetSlotInfo(*data->QvPost());
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutPostSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    // A row that leaves the list must not keep its countdown, photo or object, so it is cleared
    // here and not only when the next mail arrives.
    Clear();
}

// Clears everything that the previous mail showed.
void VtUILayoutPostSlot::Clear() {
    // This comes first, because a countdown that still ran would write the old mail's time into
    // the label emptied below.
    StopAll();
    for (Label* label : {m_BigNpcName.Get(), m_SenderName.Get(), m_SenderMsg.Get(), m_DeleteDate.Get()})
        VtUtil::SetLabelText(label, "");
    for (Sprite* sprite : {m_BigNpcIcon.Get(), m_NpcIconBig.Get(), m_NpcIconSmall.Get(), m_SenderSprite.Get()})
        VtUtil::SetActive(sprite, false);
    // The photo and the object are given back here, not just hidden.
    if (UserPhoto) UserPhoto->ReleaseLoadedTexture();
    VtUtil::SetActive(UserPhoto.Get(), false);
    if (m_ObjectHandler) m_ObjectHandler->DespawnObject();
}

void VtUILayoutPostSlot::SetSlotInfo(const PzMessage& mail) {
    Clear();
    // A mail with an expiry time of 0 has no countdown, and its date label stays empty after
    // Clear.
    if (mail.expiryTime > 0) Start(UpdateExpireTime(mail.expiryTime));
    const nimboMailBoxRes about(mail);
    VtUtil::SetLabelText(m_SenderMsg.Get(), MakeText(mail, about));
    ShowSender(mail, about);

    const bool hasItem = !mail.items.empty();
    // Exactly one of the two backgrounds is shown. ShowSender chooses the size of the NPC's icon
    // by the same test.
    VtUtil::SetActive(m_BgItem.Get(), hasItem);
    VtUtil::SetActive(m_BgNPc.Get(), !hasItem);
    const MailItem item(mail);
    if (hasItem) ShowItem(item.row);
    // The amount is shown from 2 upwards; a single item has no number.
    VtUtil::SetActive(m_ValueCount.Get(), item.quantity > 1);
    VtUtil::SetLabelText(m_ValueCount.Get(), Format("{0:N0}", item.quantity));
}

std::string VtUILayoutPostSlot::MakeText(const PzMessage& mail, const nimboMailBoxRes& about) const {
    const Row<DBC_MailBox> row = FindKind(mail);
    const std::string nickname = VtUtil::AsWritten(about.senderNickname);
    // Texts by the game's operators may contain colour codes and line breaks; players' texts may not.
    const bool isByOperators = IsAdminMail(mail) && GetMailKind(mail) != Ref_MailBox::Mailbox_FriendPresent_Get;
    const std::string body =
        BodyColor + (isByOperators ? std::string(mail.body) : VtUtil::AsWritten(VtUtil::InOneParagraph(mail.body)));
    // Without a row there is no text from the table, so the mail's own body is all there is to
    // show.
    if (!row) return body;

    const Text name = row->GetName();
    const Ref_MailBox kind = Ref_MailBox(row->Value);
    // The order matters for the operators' mails. A bonus for a present always shows the table's
    // text, then a written body wins, and only a present without a body gets the text with
    // nickname and item. The rest falls through to the switch.
    if (IsAdminMail(mail)) {
        if (kind == Ref_MailBox::Mailbox_FriendPresent_Bonus_Get) return name;
        if (!mail.body.empty()) return body;
        if (kind == Ref_MailBox::Mailbox_FriendPresent_Get)
            return VtString::GetWithFormat(name, nickname, GetItemName(mail));
    }
    switch (kind) {
        case Ref_MailBox::Mailbox_DailyReward:
        case Ref_MailBox::Mailbox_MonthlyReward:
        case Ref_MailBox::Mailbox_RetentionReward:
            return VtString::GetWithFormat(name, std::string(about.dailyLoopCount));
        case Ref_MailBox::Mailbox_FriendInvite:
            return VtString::GetWithFormat(name, std::string(about.inviteCount));
        case Ref_MailBox::Mailbox_dDay:
        case Ref_MailBox::Mailbox_LaunchingPromotion:
            // The table's text is used only if the mail has no mailText entry at all. If it has
            // one without "kor", the row's text is empty.
            if (!mail.resourceMap.Contains("mailText")) return name;
            return about.mailText.Contains("kor") ? *about.mailText.Find("kor") : Text("");
        case Ref_MailBox::Mailbox_IapItem:
            // The table's text has a place for the item's name, which only a mail with an item can
            // fill.
            return mail.items.empty() ? name : VtString::GetWithFormat(name, GetItemName(mail));
        case Ref_MailBox::Mailbox_Square01_LuckyBoxReward:
            return VtString::GetWithFormat(name, nickname);
        case Ref_MailBox::Mailbox_WelcomeReward:
            return VtString::GetWithFormat(name, std::string(about.dailyCount));
        default:
            return name;
    }
}

void VtUILayoutPostSlot::ShowSender(const PzMessage& mail, const nimboMailBoxRes& about) {
    const Row<DBC_MailBox> row = FindKind(mail);
    const bool hasKind = GetMailKind(mail).has_value();
    const bool isFromFriend = row && (row->Value == int32_t(Ref_MailBox::Mailbox_FriendPresent_Get) ||
                                      row->Value == int32_t(Ref_MailBox::Mailbox_Request));
    // Returns whether the photo is shown, not whether the name is. With a nickname but no profile
    // picture it sets both name labels and still returns false.
    const auto showPlayer = [&] {
        if (!about.senderNickname.empty()) {
            VtUtil::SetLabelText(m_BigNpcName.Get(), about.senderNickname);
            VtUtil::SetLabelText(m_SenderName.Get(), about.senderNickname);
        }
        if (about.senderProfile.empty() || !UserPhoto) return false;
        VtUtil::SetActive(UserPhoto.Get(), true);
        VtUtil::SetProfileImage(about.senderProfile, UserPhoto.Get(), nullptr);
        return true;
    };
    if (IsAdminMail(mail)) {
        // If there is no photo, the code goes on to the post master, whose name then replaces a
        // nickname that showPlayer has just set.
        if (isFromFriend && showPlayer()) return;
        return ShowNpc(PostMaster, true, mail.items.empty() ? m_BigNpcIcon.Get() : m_NpcIconSmall.Get());
    }
    if (!hasKind) return ShowNpc(PostMaster, true, m_NpcIconSmall.Get());

    const Row<DBC_NpcData> npc = row ? DBC_NpcData::GetData(row->NpcId, false) : nullptr;
    if (npc) {
        // Only the small name label is set here, so ShowNpc is told to leave the names alone and
        // show just the icon.
        VtUtil::SetLabelText(m_SenderName.Get(), npc->GetNpcName());
        ShowNpc(row->NpcId, false, m_NpcIconSmall.Get());
    } else if (row) {
        VtUtil::SetActive(m_SenderSprite.Get(), !mail.senderId.empty());
    }
    // This comes after the NPC's name, so a sender's nickname replaces it while the NPC's icon
    // stays.
    showPlayer();
    // As a last resort the sender's id is read as an NPC's id: "12" shows NPC 12, while an id that
    // isn't a number leaves the sender as it is.
    if (about.senderNickname.empty() && !npc)
        if (const std::optional<int32_t> senderId = ReadNumber<int32_t>(mail.senderId))
            ShowNpc(*senderId, true, m_NpcIconSmall.Get());
}

void VtUILayoutPostSlot::ShowNpc(int32_t npcId, bool withName, Sprite* icon) {
    const Row<DBC_NpcData> npc = DBC_NpcData::GetData(npcId, true);
    if (!npc) return;
    if (withName) {
        VtUtil::SetLabelText(m_BigNpcName.Get(), npc->GetNpcName());
        VtUtil::SetLabelText(m_SenderName.Get(), npc->GetNpcName());
    }
    VtUtil::SetActive(icon, true);
    // Without an icon the atlas isn't needed, but the names above have been set all the same.
    if (const VtUIAtlasManager* atlases = icon ? VtUIAtlasManager::Get() : nullptr)
        atlases->SetSpriteInfo(icon, npc->AtlasType, npc->NpcIcon);
}

void VtUILayoutPostSlot::SetSlotInfo(const CDPost& mail) {
    Clear();
    // A CDPost always shows the item background, as its value is either an item or another reward
    // with an icon.
    VtUtil::SetActive(m_BgItem.Get(), true);
    VtUtil::SetActive(m_BgNPc.Get(), false);
    if (mail.Post_ValueKind == Ref_RewardType::ITEM) {
        // Only a mail with a UniqItem has colours of its own. Otherwise both colour ids are 0.
        const CDInventoryUniqItem* cloth = mail.UniqItem.get();
        ShowItem(DBC_ItemData::GetData(mail.Post_Value, true), cloth ? cloth->SkinColorIdA() : 0,
                 cloth ? cloth->SkinColorIdB() : 0);
    } else {
        VtUtil::SetActive(m_ItemIconSprite.Get(), true);
        VtUtil::SetRewardIcon(m_ItemIconSprite.Get(), mail.Post_ValueKind, false);
        VtUtil::SetActive(m_SkinColorBGLayerA.Get(), false);
        VtUtil::SetActive(m_SkinColorBGLayerB.Get(), false);
    }
    VtUtil::SetActive(m_ValueCount.Get(), mail.Post_SubValue > 1);
    VtUtil::SetLabelText(m_ValueCount.Get(), Format("{0:N0}", mail.Post_SubValue));

    const Row<DBC_MailBox> row = DBC_MailBox::GetData(int32_t(mail.MailBoxType), true);
    if (!row) return;
    VtUtil::SetLabelText(m_SenderMsg.Get(), mail.Post_DailyRewardDay > 0
                                                ? VtString::GetWithFormat(row->GetName(), mail.Post_DailyRewardDay)
                                                : row->GetName());
    const std::optional<Date> created = VtUtil::stringToDateTime(mail.CreateDate);
    // The countdown needs both a kind that expires and a readable creation date. Without them the
    // date label stays empty.
    if (row->IsExpire && created) Start(UpdateExpireTime(*created, row->ExpireTime));
    ShowNpc(row->NpcId, true, m_NpcIconSmall.Get());
}

void VtUILayoutPostSlot::ShowItem(Row<DBC_ItemData> item, int32_t colorIdA, int32_t colorIdB) {
    // Placeable furniture and producing objects are shown as the object itself, and everything
    // else as an icon.
    const bool isObject =
        item && item->ItemType == Ref_ItemType::PLACEITEM &&
        (item->PlaceType == Type_ItemPlaceType::FUNITURETYPE || item->PlaceType == Type_ItemPlaceType::PRODUCETYPE);
    if (m_ObjectHandler && isObject) {
        // The object is clipped to the panel around the list, so that it doesn't stick out when
        // the row is partly scrolled away.
        m_ObjectHandler->SetClippingRect(mLayoutSystem ? mLayoutSystem->GetAbove<Panel>() : nullptr);
        m_ObjectHandler->SpawnFieldObjectInUI(item->ItemId);
        const bool isShown = m_ObjectHandler->IsShowingObject();
        for (Sprite* sprite : {m_ItemIconSprite.Get(), m_SkinColorBGLayerA.Get(), m_SkinColorBGLayerB.Get()})
            if (isShown) VtUtil::SetActive(sprite, false);
        // If no object could be shown, the handler is emptied and the item gets its icon like any
        // other.
        if (isShown) return;
        m_ObjectHandler->DespawnObject();
    }
    VtUtil::SetActive(m_ItemIconSprite.Get(), item != nullptr);
    const VtUIAtlasManager* atlases = item && m_ItemIconSprite ? VtUIAtlasManager::Get() : nullptr;
    if (atlases) atlases->SetSpriteInfo(m_ItemIconSprite.Get(), item->AtlasType, item->IconId);
    // Both layers start hidden, so an item without colours doesn't keep those of the mail that the
    // row showed before.
    VtUtil::SetActive(m_SkinColorBGLayerA.Get(), false);
    VtUtil::SetActive(m_SkinColorBGLayerB.Get(), false);
    VtUtil::SetIconSkinColorBGLayer(item, m_SkinColorBGLayerA.Get(), m_SkinColorBGLayerB.Get(), colorIdA, colorIdB);
}

void VtUILayoutPostSlot::ShowRemainTime(int64_t seconds) {
    VtUtil::SetLabelText(m_DeleteDate.Get(),
                         seconds >= 1 ? VtString::Get(Ref_GameString::Time_Last) + " " + VtUtil::GetLabelTime(seconds)
                                      : std::string(VtString::Get(Ref_GameString::Dsc_Post_Expired)));
}

Routine VtUILayoutPostSlot::UpdateExpireTime(int64_t expiryTime) {
    const Date end = VtUtil::UnixTimeStampToDateTime(expiryTime);
    int64_t seconds;
    do {
        // The time left is worked out anew from the server's clock on each pass, not counted down.
        // So it is right again at once after a pause of the game.
        seconds = WholeSeconds(end - VtNetworkState::CalculateServerUtcNow());
        ShowRemainTime(seconds);
        co_await Seconds(CountdownStep);
    } while (seconds >= 1);
}

Routine VtUILayoutPostSlot::UpdateExpireTime(Date createDate, int32_t expireTime) {
    int64_t seconds;
    do {
        // The creation date is compared with the server's local time, while the other overload
        // compares a Unix time with UTC. With an expireTime of 86400 and a mail made 3600 seconds
        // ago, 82800 seconds are left.
        seconds = expireTime - WholeSeconds(VtNetworkState::CalculateServerLocalNow() - createDate);
        ShowRemainTime(seconds);
        co_await Seconds(CountdownStep);
    } while (seconds >= 1);
    // When the time is up, the window is asked to refresh. The other overload just leaves the text
    // for an expired mail in place.
    if (VtUIWindowPostBox* window = VtUIMode::WindowPostBox()) window->OnClickRefresh();
}

void VtUILayoutPostSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    OnDrawItemClick();
}

void VtUILayoutPostSlot::OnDrawItemClick() {
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    if (!data) return;
    if (data->Post()) VtUIWindowPostBox::ShowItemInfo(*data->Post());
    // A mail without an item has nothing to show, and a click on it does nothing here.
    if (data->QvPost() && !data->QvPost()->items.empty())
        VtUIWindowPostBox::ShowItemInfo(MailItem(*data->QvPost()).itemId);
}

void VtUILayoutPostSlot::OnReceivePostClick() {
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    if (!data) return;
    if (data->QvPost()) return ReceiveItem(PzMessage(*data->QvPost()));  // a copy, since the row may disappear
    VtUIWindowPostBox* window = VtUIMode::WindowPostBox();
    if (data->Post() && window) window->ReceivePost(*data->Post());
}

void VtUILayoutPostSlot::ReceiveItem(const PzMessage& mail) {
    // There is nothing to claim in such a mail, so receiving it means deleting it.
    if (mail.items.empty()) return Remove(mail);
    const MailItem item(mail);
    if (!item.CanBeAskedFor() || !item.row) {
        // This version of the game can't claim the item. The mail is kept for a later version.
        VtString::MsgBox(Ref_MessageBox::MailBox_ConfirmAll_Failed);
        return;
    }
    if (item.row->ItemType != Ref_ItemType::MONEYITEM) {  // bundles (MONEYITEM) are claimed without these checks
        // Currencies are checked against the wallet, other items against their limit and then the
        // space. The limit comes first and ends the check if it asks, so the player gets one
        // question at a time. After a question this method returns, and the answer alone decides
        // whether the mail is claimed or deleted.
        if (CDUser::IsItemTypeGET(item.row->ItemType)) {
            if (AskAboutWallet(mail, item)) return;
        } else if (AskAboutLimit(mail, item) || !CheckSpace(item)) {
            return;
        }
    }
    Send(mail.messageId, item.itemId, int32_t(item.quantity));
}

// If the wallet has no room for the whole amount, asks whether to lose the rest. Returns whether it asked.
bool VtUILayoutPostSlot::AskAboutWallet(const PzMessage& mail, const MailItem& item) {
    const CDUser* player = CDUser::Mine();
    // Without a player, or for a type not in the switch, nothing is asked and the claim goes
    // ahead.
    if (!player) return false;
    const CDProfile* profile = player->Profile.get();
    const VtServerConstants& limits = VtServerConstants::Get();
    int64_t balance, limit;
    switch (item.row->ItemType) {
        case Ref_ItemType::GETGOLDITEM:
            balance = profile->Gold(), limit = limits.USER_GOLD_MAX();
            break;
        case Ref_ItemType::GETHEARTITEM:
            balance = profile->Heart(), limit = limits.USER_HEART_MAX();
            break;
        case Ref_ItemType::GETCASHITEM:
            balance = profile->Cash_Free(), limit = limits.USER_FREE_CASH_MAX();
            break;
        default:
            return false;
    }
    // With a balance of 900 and a limit of 1000, a gain of 100 fits and 101 leads to the question.
    // A balance already above the limit leads to it too.
    if (Fits(balance, item.quantity, limit)) return false;
    // The answer comes later, when the mail may be gone from the list, so the id and the item are
    // copied into the callback.
    const auto send = [id = mail.messageId, item] { Send(id, item.itemId, int32_t(item.quantity)); };
    VtString::MsgBox(Ref_MessageBox::MailBox_Failed_Asset_Limit, OnOkYes(send), limit);
    return true;
}

// If the mail would give the player more of the item than the limit allows, asks whether to delete the mail. Returns
// whether it asked.
bool VtUILayoutPostSlot::AskAboutLimit(const PzMessage& mail, const MailItem& item) {
    const CDUser* player = CDUser::Mine();
    if (!player || player->IsEnoughLimitCount(item.itemId, int32_t(item.quantity))) return false;

    const int32_t limit = player->GetItemLimitCount(item.row->LimitCntLevelArray, item.row->LimitCntArray);
    // Here, agreeing deletes the mail together with its item, unlike the wallet's question, where
    // it claims the mail. The callback keeps its own copy of the mail.
    VtString::MsgBox(Ref_MessageBox::MailBox_Failed_Possession_Limit, OnOkYes([mail] { Remove(mail); }), limit);
    return true;
}

// Whether the player has space for the item. If not, offers an expansion, or says that there is no space.
bool VtUILayoutPostSlot::CheckSpace(const MailItem& item) {
    const CDUser* player = CDUser::Mine();
    // The result is a set of bits, and 0 means that there is room. Several bits can be set at
    // once, so the order of the tests below decides which one message or popup appears. Without a
    // player the check passes.
    const int32_t shortage = player ? player->IsEnoughItemSlotCount({item.itemId}, {int32_t(item.quantity)}) : 0;
    if (shortage & CDUser::IsCanDressroomExpand) {
        if (!player->Inventory->IsDressRoomInvenExpand())
            VtString::MsgBox(Ref_MessageBox::MailBox_Failed_No_Dressroom);
        else if (VtUIWindowPopupExtend* popup = VtUIMode::WindowPopupExtend())
            popup->ShowDressRoomExtendWindow();
    } else if (shortage & CDUser::StackItemOver) {
        VtUIWindowPopupExtend::OfferLargerBag(Ref_MessageBox::MailBox_Failed_No_Space);
    } else if (shortage & CDUser::UniqueItemOver) {
        VtString::MsgBox(Ref_MessageBox::MailBox_Failed_No_Dressroom);
    } else {
        return true;
    }
    return false;
}

// Send and Remove are also called from answers to message boxes, when this row may already show
// another mail. So they work only with their arguments.
void VtUILayoutPostSlot::Send(const std::string& messageId, int32_t itemId, int32_t count) {
    VtRequest::GetAttachedBenefitReq(messageId, itemId, count);
}

void VtUILayoutPostSlot::Remove(const PzMessage& mail) {
    VtNetNimboMsg_Post::PostDelete(mail);
    // The mail leaves the window at once, without waiting for the platform's answer to the
    // deletion.
    if (VtUIWindowPostBox* window = VtUIMode::WindowPostBox()) window->NimboDeleteMessage(mail.messageId);
}

void VtUILayoutPostSlot::ReceiveAction(const PzMessage& mail, const GetAttachedBenefitRes& result,
                                       const UserMoney& gained) const {
    if (mail.items.empty()) return;
    const MailItem item(mail);
    const Ref_ItemType type = item.row ? item.row->ItemType : Ref_ItemType::Max;
    RewardFlight rewards;
    const auto addItem = [&](int32_t itemId, int64_t count) {
        rewards.Add({.rewardType = Ref_RewardType::ITEM, .itemid = itemId, .itemAmount = count});
    };
    rewards.Add(gained);
    // The enum's order matters here: types before GETGOLDITEM, apart from bundles and experience,
    // fly as items. The amounts of currencies come from gained instead, so they aren't added a
    // second time.
    if (type == Ref_ItemType::GETEXPITEM)
        rewards.Add({.rewardType = Ref_RewardType::EXP, .itemAmount = item.quantity});
    else if (type != Ref_ItemType::MONEYITEM && type < Ref_ItemType::GETGOLDITEM)  // an item rather than a currency
        addItem(item.itemId, item.quantity);
    if (type == Ref_ItemType::MONEYITEM) {
        // The mail names only the bundle, so what was in it is taken from the server's reply.
        // Stacked items carry a count, and each dress-room entry is one piece.
        for (const auto& [id, stack] : result.additionalUserStackItem) addItem(stack.itemId, stack.count);
        for (const auto& [id, cloth] : result.additionalUserDressroomItem) addItem(cloth.itemId, 1);
    }
    // The rewards start at the item's background, or at the row itself if it has no such
    // background.
    rewards.Fly((m_BgItem ? *m_BgItem : GetNode()).GetPosition());
}
