// One row of the mailbox: sender, text, attachment and remaining time. The button claims the attachment if the
// player has space for it. If the mail has no attachment, the button deletes the mail.
#pragma once

#include "engine/base/Date.h"
#include "engine/device/Services.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/widgets/VtUtilItemDisplay.h"

class CDPost;
class Label;
class VtUIUrlImageLoader;
struct GetAttachedBenefitRes;
struct MailItem;
struct UserMoney;
struct nimboMailBoxRes;

class VtUILayoutPostSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutPostSlot)

public:
    // A mail of the live service or of the developer mode.
    class ItemSlotData final : public VtUILayoutItem::DrawData {
    public:
        explicit ItemSlotData(std::shared_ptr<const CDPost> post) : m_Post(std::move(post)) {}
        explicit ItemSlotData(const PzMessage& mail) : mQvPost(mail) {}
        const CDPost* Post() const { return m_Post.get(); }
        const PzMessage* QvPost() const { return mQvPost ? &*mQvPost : nullptr; }

    private:
        std::shared_ptr<const CDPost> m_Post;
        std::optional<PzMessage> mQvPost;
    };

    Ref<Node> m_BgItem, m_BgNPc;  // the backgrounds of mails with and without an attachment
    Ref<Label> m_BigNpcName, m_SenderName, m_SenderMsg, m_DeleteDate, m_ValueCount;
    Ref<Sprite> m_BigNpcIcon, m_NpcIconBig, m_NpcIconSmall;
    Ref<Sprite> m_SenderSprite;  // stands in for senders without a portrait
    Ref<VtUIUrlImageLoader> UserPhoto;
    // If furniture is attached to the mail, m_ObjectHandler shows it. For other items, the sprites show an icon with
    // two coloured layers.
    Ref<VtFieldPreview> m_ObjectHandler;
    Ref<Sprite> m_ItemIconSprite, m_SkinColorBGLayerA, m_SkinColorBGLayerB;

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;

    // Click handlers for the row and for its button.
    void OnClick() override;
    void OnDrawItemClick();
    void OnReceivePostClick();

    void SetSlotInfo(const PzMessage& mail);
    void SetSlotInfo(const CDPost& mail);
    // Lets the received rewards fly to the HUD.
    void ReceiveAction(const PzMessage& mail, const GetAttachedBenefitRes& result, const UserMoney& gained) const;

private:
    void Clear();
    void ShowSender(const PzMessage& mail, const nimboMailBoxRes& about);
    void ShowNpc(int32_t npcId, bool withName, Sprite* icon);
    std::string MakeText(const PzMessage& mail, const nimboMailBoxRes& about) const;
    void ShowItem(Row<DBC_ItemData> item, int32_t colorIdA = 0, int32_t colorIdB = 0);
    void ShowRemainTime(int64_t seconds);
    Routine UpdateExpireTime(int64_t expiryTime);
    Routine UpdateExpireTime(Date createDate, int32_t expireTime);

    void ReceiveItem(const PzMessage& mail);
    bool AskAboutWallet(const PzMessage& mail, const MailItem& item);
    bool AskAboutLimit(const PzMessage& mail, const MailItem& item);
    static bool CheckSpace(const MailItem& item);
    static void Send(const std::string& messageId, int32_t itemId, int32_t count);
    static void Remove(const PzMessage& mail);
};
