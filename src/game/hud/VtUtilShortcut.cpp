#include "game/hud/VtUtilShortcut.h"

#include "core/state/VtGameReset.h"
#include "data/text/VtString.h"
#include "engine/ui/Panel.h"
#include "game/field/objects/ObjectManager.h"
#include "game/hud/VtUIWindowMainMenu.h"
#include "game/items/CDInventory.h"
#include "game/items/ItemsChanged.h"
#include "game/items/VtGetItemMgr.h"
#include "game/items/VtUIWindowInventory.h"
#include "game/player/CDUser.h"
#include "game/quest/guide/VtUIWindowGuideBookMain.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/social/friends/VtUIWindowFriendAdd.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "ui/window/VtUIMode.h"

static std::vector<std::pair<eVtUIMode, Callback<>>> itemListeners;
static const VtGameReset reset(VtGameReset::Application, [] { itemListeners.clear(); });

void ListenToItems(eVtUIMode mode, Callback<> onChange) {
    std::erase_if(itemListeners, [](const auto& listener) { return !listener.second; });  // of destroyed windows
    itemListeners.emplace_back(mode, std::move(onChange));
}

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
    // The news is also read on the square, and a link in it must not decorate that.
    const FieldType field = ObjectManager::GetCurFieldType();
    const bool isAway = field == FieldType::FriendHome || field == FieldType::Square || field == FieldType::Association;
    if (isAway && (link == Ref_UiLinkType::ROOMEDIT || link == Ref_UiLinkType::WORKBENCH)) {
        VtString::MsgBox(Ref_MessageBox::BuyRoom_UseItem_Failed);
        return false;
    }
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
        case Ref_UiLinkType::CASHSHOP:
            return begin(eVtUIMode::Shop_Cash);
        case Ref_UiLinkType::SHOP:
            return begin(eVtUIMode::Shop_Main);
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
        case Ref_UiLinkType::ACHIEVEMENT:
            return begin(eVtUIMode::Achievement);
        case Ref_UiLinkType::DAILYMISSION:
            return begin(eVtUIMode::Daily_Mission_Main);
        case Ref_UiLinkType::WORKBENCH:
            if (VtGetItemMgr::ShowWorkbenches()) return true;
            VtString::MsgBox(Ref_MessageBox::Shortcut_Failed_No_Object);
            return false;
        case Ref_UiLinkType::PETHOUSE:
            return begin(eVtUIMode::Pet);
        case Ref_UiLinkType::GUILD:
            if (VtUIWindowMainMenu* menu = VtUIMode::WindowMainMenu()) menu->OnButton_Guild();
            return true;
        case Ref_UiLinkType::AIRBALLOON:
            if (VtUIWindowMainMenu* menu = VtUIMode::WindowMainMenu()) menu->OnButton_AirBalloon();
            return true;
        case Ref_UiLinkType::VOYAGE:
            return begin(eVtUIMode::Voyage_Main);
        default:
            return true;
    }
}

void UpdateUIByChange() {
    const std::vector<eVtUIMode> open = VtUIMode::Array();
    for (const auto& [mode, onChange] : std::vector(itemListeners))
        if (std::ranges::count(open, mode) > 0) onChange();
    if (CDUser* me = CDUser::Mine()) me->Inventory->UpdateSlotCountInfo();
}

bool IsExistModeNow(std::span<const eVtUIMode> modes) {
    const std::vector<eVtUIMode> open = VtUIMode::Array();
    return std::find_first_of(open.begin(), open.end(), modes.begin(), modes.end()) != open.end();
}

bool IsPopupShown() {
    constexpr int32_t lowest = 700, hints = 850;  // content/KIT.md lists the depths
    const VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    return windows && std::ranges::any_of(windows->WindowDatas, [](const VtUIWindowData& data) {
               VtUIWindow* window = data.Inst();
               const Panel* panel = window && window->IsShowWindow() ? window->basePanel() : nullptr;
               return panel && panel->GetDepth() >= lowest && panel->GetDepth() < hints;
           });
}

void CloseAllBut(eVtUIMode mode) {
    VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    const VtUIModeData* kept = windows ? windows->GetModeData(mode) : nullptr;
    if (!kept) return;
    for (const VtUIWindowData& data : windows->WindowDatas)
        if (std::ranges::none_of(kept->ShowWindowInfos, [&](const VtUIModeWindowInfo& info) {
                return info.IsDefaultShow && info.WindowType == data.WindowType;
            }))
            VtUIWindow::CloseWindow(data.Inst());
}

}  // namespace VtUtil
