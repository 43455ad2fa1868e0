/*
 * Shows what the room's next level needs and brings, and starts the upgrade. ShowWindow stores the
 * room, and OnShowAfter then fills the labels from it. The window keeps just the room: the
 * display, the upgrade button and the tooltips ask NextUpgrade again when they need it, and an
 * empty result means that there is no next level to offer. The request is sent from the payment
 * confirmation.
 */
#include "game/edit/rooms/VtUIWindowRoomUpgrade.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/edit/CDRoomInfo.h"
#include "game/edit/rooms/VtRequestRoom.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_RewardType.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowRoomUpgrade, VtUIWindow, FIELD(UpgradeBtnRoot), FIELD(UpgradeDisableBtnRoot), FIELD(MaterialA_Root),
         FIELD(MaterialB_Root), FIELD(m_IconA), FIELD(m_IconB), FIELD(m_AmountLabelA), FIELD(m_AmountLabelB),
         FIELD(m_PrevMaxDecoLabel), FIELD(m_NextMaxDecoLabel), FIELD(m_PriceLabel), FIELD(m_PriceIcon),
         FIELD(EnoughColor), FIELD(LackColor))
HANDLERS(VtUIWindowRoomUpgrade, HANDLER(OnClick_Upgrade), HANDLER(OnClick_MaterialA), HANDLER(OnClick_MaterialB))

void VtUIWindowRoomUpgrade::ShowWindow(std::shared_ptr<CDRoomInfo> roominfo) {
    // The room must be stored before the window is shown, because OnShowAfter binds and draws it.
    m_roominfo = std::move(roominfo);
    ShowWindow();
}

void VtUIWindowRoomUpgrade::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(m_roominfo);
    // UpdateUpgradeInfo uses the room without a null test, so it may run just when one is set.
    if (m_roominfo) UpdateUpgradeInfo();
}

void VtUIWindowRoomUpgrade::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    for (const Ref<VtUIItemIcon>& icon : {m_IconA, m_IconB})
        if (icon) icon->EmptySlot();
}

void VtUIWindowRoomUpgrade::UpdateUpgradeInfo() {
    const std::optional<RoomUpgrade> upgrade = m_roominfo->NextUpgrade();
    const auto showMaterial = [&](size_t index, Node* root, VtUIItemIcon* icon, Label* amount) {
        const RoomUpgrade::Material material = upgrade ? upgrade->materials[index] : RoomUpgrade::Material();
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(material.itemId, false);
        // A place is hidden when the upgrade exists but has no item there, so an upgrade with a
        // single material hides the other place. Without an upgrade both places stay visible.
        VtUtil::SetActive(root, item || !upgrade);
        if (icon) item ? icon->SetItem(item, 0, 0, nullptr) : icon->EmptySlot();
        // With 3 held and 5 needed the text is "3/5", in LackColor.
        VtUtil::SetLabelText(amount, item ? Format("{0}/{1}", material.Held(), material.count) : "-");
        VtUtil::SetLabelColor(amount, material.IsHeld() ? EnoughColor : LackColor);
    };
    showMaterial(0, MaterialA_Root.Get(), m_IconA.Get(), m_AmountLabelA.Get());
    showMaterial(1, MaterialB_Root.Get(), m_IconB.Get(), m_AmountLabelB.Get());

    VtUtil::SetLabelText(m_PrevMaxDecoLabel.Get(), Format("{0:N0}", m_roominfo->MaxDeco()));
    VtUtil::SetLabelText(m_NextMaxDecoLabel.Get(), upgrade ? Format("{0:N0}", upgrade->maxDeco) : "-");
    VtUtil::SetLabelText(m_PriceLabel.Get(), upgrade ? Format("{0:N0}", upgrade->price) : "-");
    // Without an upgrade the price reads "-" and the icon falls back to gold.
    VtUtil::SetSpriteName(m_PriceIcon.Get(),
                          VtUtil::GetPriceIconName(upgrade ? upgrade->priceType : Ref_PriceType::GOLD, true));
    // One of the two button roots is active at a time, so they can share the same spot.
    const bool isPossible = m_roominfo->IsPossibleUpgrade();
    VtUtil::SetActive(UpgradeBtnRoot.Get(), isPossible);
    VtUtil::SetActive(UpgradeDisableBtnRoot.Get(), !isPossible);
}

void VtUIWindowRoomUpgrade::OnClick_Upgrade() {
    // The price is checked before the materials. A player who lacks both stops here and doesn't
    // see the message about materials.
    if (!m_roominfo || !m_roominfo->HasUpgradePrice(true)) return;
    if (!m_roominfo->HasUpgradeMaterial()) {
        VtString::MsgBox(Ref_MessageBox::BuyRoom_Upgrade_NotEnoughMat);
        return;
    }
    // The lambda holds its own reference to the room, so the request is for the room that was
    // shown at the press, even if m_roominfo is replaced before the answer.
    const auto start = [this, room = m_roominfo] {
        CloseWindow();
        VtTask::Request(VtRequest::_Room_Upgrade(room));
    };
    // The dereference needs a next level, so the checks above must fail when there is none.
    const RoomUpgrade upgrade = *m_roominfo->NextUpgrade();
    VtUtil::ConfirmPayment(upgrade.priceType, upgrade.price, {this, start});
}

void VtUIWindowRoomUpgrade::ShowMaterialTooltip(size_t index, VtUIItemIcon* icon) {
    const std::optional<RoomUpgrade> upgrade = m_roominfo ? m_roominfo->NextUpgrade() : std::nullopt;
    const Row<DBC_ItemData> item = upgrade ? DBC_ItemData::GetData(upgrade->materials[index].itemId, false) : nullptr;
    if (!item || !icon) return;
    const Ref_RewardType kind = VtUtil::GetRewardTypeByItemID(item->ItemId);
    // Gold, hearts and cash get a plain tooltip with their name; other materials open the item
    // window.
    if (kind == Ref_RewardType::GOLD || kind == Ref_RewardType::HEART || kind == Ref_RewardType::CASH) {
        if (VtUIWindowTooltipString* tooltip = VtUIMode::WindowTooltipString())
            tooltip->ShowTooltip(item->GetName(), icon->GetNode(), Pivot::Center, true, false);
    } else if (VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo()) {
        info->SetShowItemInfo({.Item_ID = item->ItemId});
    }
}
