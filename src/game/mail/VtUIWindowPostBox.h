// The mailbox window: lists the player's mails, whose attachments can be claimed one by one or all at once.
//
// Whenever the window is shown, it reloads the mails. On the live service, they come from the platform. Each row is a
// VtUILayoutPostSlot.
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

    void OnClickRefresh() { PostLoad(); }
    void OnClickAllReceive();

    // Reloads all mails.
    void PostLoad();
    // Rebuilds the list from the current mails.
    void UpdataPostlistInfo();
    // Opens the info window of a mail's item. Does nothing for currencies, which have no info window.
    static void ShowItemInfo(const CDPost& mail);
    static void ShowItemInfo(int32_t itemId);

    // VtNetNimboMsg_Post calls AddMessage for each page, and LoadMessageComplate after the last page.
    // LoadMessageComplate also deletes expired mails. If there are too many mails, it deletes the surplus.
    void AddMessage(const List<PzMessage>& page);
    void LoadMessageComplate(const std::string& messageBoxId);
    // Takes mails out of the list.
    void DeleteMessages(const List<PzMessage>& deleted);
    // Removes one mail. `result` is the reply that granted the mail's item. If it is given, the rewards fly from the
    // mail's row to the HUD.
    void NimboDeleteMessage(const std::string& messageId);
    void NimboDeleteMessage(const std::string& messageId, const GetAttachedBenefitRes* result, const UserMoney& gained);

    // Applies one mail's reward and lets its icons fly. The reply handlers are in VtUIWindowPostBoxResults.cpp.
    void ReceiveBenefit(const GetAttachedBenefitRes& result);
    void Res_GetAttachedBenefit_Nimbo(const GetAttachedBenefitRes& result);
    void Res_GetAttachedBenefits_Nimbo(const GetAttachedBenefitsRes& result);

    // For mails of the developer mode; defined in VtUIWindowPostBoxDeveloper.cpp.
    void ReceivePost(const CDPost& mail);
    // Whether the player has space for the attachment. If there is no space and bMsgBox is true, shows a message.
    bool IsEnableReceivePost(const CDPost& mail, bool bMsgBox);
    eCommonResponse Res_PostBoxInfo(Ref_CmdResult cmdResult, RES_POSTBOX_INFO& data);
    eCommonResponse Res_ReceivePost(Ref_CmdResult cmdResult, RES_POSTBOX_RECEIVE& data);
    eCommonResponse Res_DeletePost(Ref_CmdResult cmdResult, RES_POSTBOX_DELETE& data);

    List<PzMessage> messages;                // of the live service, in the platform's order
    List<std::shared_ptr<CDPost>> PostList;  // the developer mode's mails, newest first
    List<VtUILayout::Item> m_ItemDatas;      // the list's current items

private:
    void MessageStateCheck();
    void TPRecievePost(const AttachedBenefit& benefit) const;

    static void RequestPostBoxInfo();
    void ReceiveAllPosts();
    void SortPost();
};
