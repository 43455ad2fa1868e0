#include "game/hud/VtUtilShortcut.h"

#include "data/text/VtString.h"
#include "game/craft/reform/VtUIWindowReformMake.h"
#include "game/craft/upgrade/VtUIWindowItemUpgrade.h"
#include "game/craft/VtUIWindowCraftingMake.h"
#include "game/guild/office/VtUIWindowGuildJoin.h"
#include "game/items/CDInventory.h"
#include "game/items/VtGetItemMgr.h"
#include "game/items/VtUIWindowInventory.h"
#include "game/player/CDUser.h"
#include "game/quest/board/VtUIWindowRequest.h"
#include "game/quest/board/VtUIWindowRequestInfo.h"
#include "game/quest/guide/VtUIWindowGuideBookMain.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/shop/market/VtUIWindowMarketReady.h"
#include "game/shop/market/VtUIWindowMarketSearch.h"
#include "game/social/friends/VtUIWindowFriendAdd.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "ui/window/VtUIMode.h"

namespace VtUtil {

bool ShortCutUILink(Ref_UiLinkType link) {
    const auto begin = [](eVtUIMode mode) {
        VtUIMode::Begin(mode, VtUIMode::useWindowTask);
        return true;
    };
    const auto beginAtObject = [&](eVtUIMode mode) {
        if (VtGetItemMgr::IsPlaceByUILinkTypeObject(link)) return begin(mode);
        VtString::MsgBox(Ref_MessageBox::Shortcut_Failed_No_Object);
        return false;
    };
    switch (link) {
        case Ref_UiLinkType::MAILBOX:
            return beginAtObject(eVtUIMode::Post_main);
        case Ref_UiLinkType::REQUESTBOARD:
            return beginAtObject(eVtUIMode::Request);
        case Ref_UiLinkType::WARDROBE:
            return beginAtObject(eVtUIMode::Room_Dress);
        case Ref_UiLinkType::MARKET:
            return beginAtObject(eVtUIMode::Market);
        case Ref_UiLinkType::NPCSHOP:
            return beginAtObject(eVtUIMode::Shop_NPC);
        case Ref_UiLinkType::INVENTORY:
            if (VtUIWindowInventory* window = VtUIMode::WindowInventory()) window->OpenInventory();
            return true;
        case Ref_UiLinkType::FRIEND:
            return begin(eVtUIMode::Friend);
        case Ref_UiLinkType::PROFILE:
            VtUIWindow::ShowWindow(VtUIMode::WindowProfile().GetWindow());
            return true;
        case Ref_UiLinkType::TIMELINE:
            return begin(eVtUIMode::TimeLine);
        case Ref_UiLinkType::ROOMEDIT:
            return begin(eVtUIMode::RoomEdit);
        case Ref_UiLinkType::SCREENSHOT:
            return begin(eVtUIMode::Screenshot);
        case Ref_UiLinkType::FRIENDSADD:
            begin(eVtUIMode::Friend);
            VtUIWindow::ShowWindow(VtUIMode::WindowFriendAdd());
            return true;
        case Ref_UiLinkType::LUCKYBOX:
            VtLuckyBoxMgr::ShowLuckyBoxGroup = 1;
            return begin(eVtUIMode::LuckyBox_Main);
        case Ref_UiLinkType::BOOK:
            if (VtUIWindowGuideBookMain* window = VtUIMode::WindowGuideBookMain()) {
                window->OpenByButton = true;
                window->init();
            }
            return begin(eVtUIMode::Book);
        case Ref_UiLinkType::GUILD:
            if (VtUIWindowGuildJoin* window = VtUIMode::WindowGuildJoin()) window->OnShowWindow();
            return true;
        default:
            return true;
    }
}

static void UpdateWindowsOf(eVtUIMode mode) {
    switch (mode) {
        case eVtUIMode::Request:
            if (VtUIWindowRequest* window = VtUIMode::WindowRequestMain()) window->SetByUpdateList(true);
            if (VtUIWindowRequestInfo* window = VtUIMode::WindowRequestInfo()) window->UpdateUIByItemChange();
            return;
        case eVtUIMode::Market:
            if (VtUIWindowMarketSearch* window = VtUIMode::WindowMarketSearch()) window->UpdateUIByItemChange();
            return;
        case eVtUIMode::Market_Select:
            if (VtUIWindowMarketReady* window = VtUIMode::WindowMarketReady()) window->UpdateUIByItemChange();
            return;
        case eVtUIMode::Craft_Ready:
            if (VtUIWindowCraftingMake* window = VtUIMode::WindowCraftingMake()) window->UpdateCraftingMakeWindow();
            return;
        case eVtUIMode::Upgrade_Ready:
            if (VtUIWindowItemUpgrade* window = VtUIMode::WindowItemUpgrade()) window->UpdateUIByItemChange();
            return;
        case eVtUIMode::Guild_Craft_Ready:
            if (VtUIWindowReformMake* window = VtUIMode::WindowReformMake()) window->UpdateCraftingMakeWindow();
            return;
        default:
            return;
    }
}

void UpdateUIByChange() {
    for (const eVtUIMode mode : VtUIMode::Array()) UpdateWindowsOf(mode);
    if (CDUser* me = CDUser::Mine()) me->Inventory->UpdateSlotCountInfo();
}

bool IsExistModeNow(std::span<const eVtUIMode> modes) {
    const std::vector<eVtUIMode> open = VtUIMode::Array();
    return std::find_first_of(open.begin(), open.end(), modes.begin(), modes.end()) != open.end();
}

}  // namespace VtUtil
