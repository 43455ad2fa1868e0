#include "game/hud/VtUtilShortcut.h"

#include "data/VtString.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "ui/window/VtUIMode.h"

static const bool installed = [] {
    UILinks::beginMode = [](eVtUIMode mode) { VtUIMode::Begin(mode, VtUIMode::useWindowTask); };
    UILinks::getModes = VtUIMode::Array;
    return true;
}();

namespace VtUtil {

bool ShortCutUILink(Ref_UiLinkType link) {
    const auto begin = [](eVtUIMode mode) {
        if (UILinks::beginMode) UILinks::beginMode(mode);
        return true;
    };
    const auto beginAtObject = [&](eVtUIMode mode) {
        if (UILinks::isPlaceByUILinkTypeObject && UILinks::isPlaceByUILinkTypeObject(link)) return begin(mode);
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
            UILinks::openInventory();
            return true;
        case Ref_UiLinkType::FRIEND:
            return begin(eVtUIMode::Friend);
        case Ref_UiLinkType::PROFILE:
            UILinks::showProfile();
            return true;
        case Ref_UiLinkType::TIMELINE:
            return begin(eVtUIMode::TimeLine);
        case Ref_UiLinkType::ROOMEDIT:
            return begin(eVtUIMode::RoomEdit);
        case Ref_UiLinkType::SCREENSHOT:
            return begin(eVtUIMode::Screenshot);
        case Ref_UiLinkType::FRIENDSADD:
            begin(eVtUIMode::Friend);
            UILinks::showFriendAdd();
            return true;
        case Ref_UiLinkType::LUCKYBOX:
            UILinks::showLuckyBoxGroup(1);
            return begin(eVtUIMode::LuckyBox_Main);
        case Ref_UiLinkType::BOOK:
            UILinks::prepareGuideBook();
            return begin(eVtUIMode::Book);
        case Ref_UiLinkType::GUILD:
            UILinks::showGuildJoin();
            return true;
        default:
            return true;
    }
}

void UpdateUIByChange() {
    for (const eVtUIMode mode : UILinks::getModes ? UILinks::getModes() : std::vector<eVtUIMode>())
        if (const Event<>* windows = UILinks::onItemsChanged.Find(mode)) (*windows)();
    UILinks::updateSlotCountInfo();
}

bool IsExistModeNow(std::span<const eVtUIMode> modes) {
    const std::vector<eVtUIMode> open = UILinks::getModes ? UILinks::getModes() : std::vector<eVtUIMode>();
    return std::find_first_of(open.begin(), open.end(), modes.begin(), modes.end()) != open.end();
}

}  // namespace VtUtil
