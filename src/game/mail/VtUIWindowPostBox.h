// The mailbox: a list of the player's mails, of which he takes what is attached, one by one or all at once.
//
// On the live service the mails are the platform's. The window loads them anew whenever it is shown, removes those that
// have expired or are too many, and keeps the rest in `messages`. In the developer mode they stand in CDPostBox. Each
// row is a VtUILayoutPostSlot.
#pragma once

#include "engine/device/Services.h"
#include "net/VtCommandFunction.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIWindow.h"

class CDPost;
class ProgressBar;
struct AttachedBenefit;
struct GetAttachedBenefitRes;
struct GetAttachedBenefitsRes;
struct RES_POSTBOX_DELETE;
struct RES_POSTBOX_INFO;
struct RES_POSTBOX_RECEIVE;
struct UserMoney;

class VtUIWindowPostBox final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPostBox)

public:
    Ref<VtUILayoutScrollView> PostSlotLayout;
    Ref<ProgressBar> m_PostSlotProgressBar;

    void OnShowBefore() override;
    void OnHideBefore() override;
    void ClearLayoutScrollView(bool withDrawData) override;

    // ---- The player's buttons
    void OnClickRefresh() { PostLoad(); }
    void OnClickAllReceive();

    // ---- The list
    // Loads all mails anew.
    void PostLoad();
    // Shows the mails that there are now.
    void UpdataPostlistInfo();
    // The window that tells of an attached item; for amounts there is none.
    static void ShowItemInfo(const CDPost& mail);
    static void ShowItemInfo(int32_t itemId);

    // ---- Mails of the live service
    // A page of a load that goes on, and its end. Only then is anything deleted.
    void AddMessage(const List<PzMessage>& page);
    void LoadMessageComplate(const std::string& messageBoxId);
    // Takes mails out of the list.
    void DeleteMessages(const List<PzMessage>& deleted);
    // Takes one out. With the reply that granted its item, the icons of that fly up from its row; the experience grows
    // by what they show.
    void NimboDeleteMessage(const std::string& messageId, const GetAttachedBenefitRes* result,
                            const UserMoney* prevMoney, int64_t& prevExp);

    // ---- What the server has granted (VtUIWindowPostBoxResults.cpp)
    // Applies one mail's benefit and lets its icons fly.
    void ReceiveBenefit(const GetAttachedBenefitRes& result);
    void Res_GetAttachedBenefit_Nimbo(const GetAttachedBenefitRes& result);
    void Res_GetAttachedBenefits_Nimbo(const GetAttachedBenefitsRes& result);

    // ---- The developer mode (VtUIWindowPostBoxDeveloper.cpp)
    void ReceivePost(const CDPost& mail);
    // Whether there is room for it; if not, the player can be told.
    bool IsEnableReceivePost(const CDPost& mail, bool bMsgBox);
    eCommonResponse Res_PostBoxInfo(Ref_CmdResult cmdResult, RES_POSTBOX_INFO& data);
    eCommonResponse Res_ReceivePost(Ref_CmdResult cmdResult, RES_POSTBOX_RECEIVE& data);
    eCommonResponse Res_DeletePost(Ref_CmdResult cmdResult, RES_POSTBOX_DELETE& data);

    List<PzMessage> messages;                // in the order in which they came
    List<std::shared_ptr<CDPost>> PostList;  // of the developer mode, as shown
    List<VtUILayout::Item> m_ItemDatas;      // of the list as it is built

private:
    void MessageStateCheck();
    void TPRecievePost(const AttachedBenefit& benefit, const UserMoney& prevMoney) const;

    static void RequestPostBoxInfo();
    void ReceiveAllPosts();
    void SortPost();
};
