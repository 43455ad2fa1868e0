// The bar at the top of the screen: the player's picture and level, decoration points, perfumes, and the wallet with
// buttons that lead to the shop. In the guild hall, the bar shows the guild's name instead of the decoration points.
// The wallet there has star jewels and the player's contribution instead of gold and hearts.
#pragma once

#include "game/hud/PerfumeNoticeCtrl.h"
#include "ui/window/VtUIWindow.h"

class Label;
class Picture;
class Texture;
class UIWidget;
class VtUIUrlImageLoader;
enum class eVtUISubState : int32_t;
enum class Ref_RewardType : int32_t;

class VtUIWindowRoomTop final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRoomTop)

public:
    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnUpdateUI() override;

    // In the guild hall, the wallet shows gold and hearts only if isShown is true, for example while a shop is open.
    // Elsewhere, it always shows them.
    static void ShowOwnMoney(bool isShown);
    // The icon beside a currency's balance. Null for rewards that aren't a currency in the wallet.
    Node* GetMoneyStart(Ref_RewardType currency) const;

    // Set the player's picture. An empty address or a null texture hides the picture.
    void SetProfileImageToUrl(const Text& url);
    void SetProfileImageToTexture(Ref<Texture> texture);
    void ReLoadUrlImageLoader();
    // Changes the bar's look, without animation.
    void SetSubState(eVtUISubState state);

    // Queues the notice that a perfume has run out.
    void AddPerfumeNotice(int32_t itemId, int32_t slotIndex);
    bool IsUpdatePerfumeNotice() const { return m_PerfumeNoticeCtrl && m_PerfumeNoticeCtrl->IsUpdate(); }

    void OnButton_MyProfile();
    void OnButton_MoveCashShop_Gold();
    void OnButton_MoveCashShop_Heart();
    void OnButton_MoveCashShop_Cash();
    void OnButton_MoveStarJewelShop_Cash();
    void OnButton_PerfumeSlot(int32_t slotIndex);
    void OnButton_DecoDetail();
    // In the guild hall, shows the tooltip of the star jewels or of the contribution. With null, hides both.
    void OnClick_PropertyActiveOn(Node* target);
    void OnClick_PropertyActiveOff() { OnClick_PropertyActiveOn(nullptr); }

    // Set by the layout.
    Ref<Picture> m_MainProfile;
    Ref<VtUIUrlImageLoader> m_UrlLoader;
    Ref<Node> m_EditHeartStart, m_EditGoldStart, m_EditCashStart, m_EditStarJewelStartInAssoc, m_EditCashStartInAssoc;
    Ref<Node> GroupVelmora, GroupAssoc, m_DecoDisplay;
    Ref<UIWidget> SecondRow;  // the decoration points and the perfumes
    Ref<Label> m_GuildNameDisplay;
    List<Ref<Node>> m_AssocPropertyTooltip;  // each is a child of the button that shows it
    List<Ref<Node>> m_PerfumeSlotBtns;
    Ref<VtUIPerfumeNotice> m_UIPerfumeNotice;
    float m_PerfumeNoticeTime = 2;
    Ref<VtUISubState> SubState;

private:
    void WireButtons();
    void ShowGroupsOfField();
    void FadeSecondRow();

    bool showsOwnMoney = false;
    std::optional<PerfumeNoticeCtrl> m_PerfumeNoticeCtrl;  // empty if the layout has no m_UIPerfumeNotice
};
