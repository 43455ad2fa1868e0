/*
 * Turns a link type into the window or mode that it stands for. Some links first need a matching
 * object, and beginAtObject checks for it before it begins the mode. If the object is missing,
 * TellOfMissingObject looks for a hint in the game's data and shows a message. The result tells
 * the caller whether the link was refused; it doesn't prove that a window is now open.
 */
#include "game/hud/VtUtilShortcut.h"

#include "data/rules/NpcShopTerms.h"
#include "data/text/VtString.h"
#include "game/field/objects/ObjectManager.h"
#include "game/hud/VtUIWindowMainMenu.h"
#include "game/items/VtGetItemMgr.h"
#include "game/items/VtUIWindowInventory.h"
#include "game/quest/guide/VtUIWindowGuideBookMain.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/social/friends/VtUIWindowFriendAdd.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_CraftType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/window/VtUIMode.h"

namespace {

// Tells the player which object is missing for the link to work.
void TellOfMissingObject(Ref_UiLinkType link) {
    Text whatToDo;
    // Only the NPC shop can have a condition of its own. Without one, the hint comes from the
    // items below, as for the other links.
    if (const Row<DBC_OpenData> lane = link == Ref_UiLinkType::NPCSHOP ? NpcShopTerms::FindCondition() : nullptr)
        whatToDo = lane->GetDesc();  // tells the player to open the zone where the NPC shop stands
    for (const Row<DBC_ItemData> item : DBC_ItemData::GetAll()) {
        // Ends the search at the first match, and before the first row if the condition above has
        // already given a hint.
        if (!whatToDo.empty()) break;
        // Workbenches are recognised by their craft type and not by a link type, so the first
        // craftable kind in the table supplies the name.
        if (link == Ref_UiLinkType::WORKBENCH ? item->CraftObjType != Ref_CraftType::NONE : item->UiLinkType == link)
            whatToDo = VtString::GetWithFormat(VtString::Get(Ref_UIString::Dsc_Shortcut_Place), item->GetName());
    }
    // If nothing matched, the message still appears, with an empty hint.
    VtString::MsgBox(Ref_MessageBox::Shortcut_Failed_No_Object, {}, whatToDo);
}

}  // namespace

namespace VtUtil {

bool ShortCutUILink(Ref_UiLinkType link) {
    // Returns true so that a case can begin a mode and report success in one statement.
    const auto begin = [](eVtUIMode mode) {
        VtUIMode::Begin(mode, VtUIMode::useWindowTask);
        return true;
    };
    const auto beginAtObject = [&](eVtUIMode mode) {
        if (VtGetItemMgr::IsPlaceByUILinkTypeObject(link)) return begin(mode);
        TellOfMissingObject(link);
        return false;
    };
    // Refuse to open the edit mode or a workbench while the player is away from home.
    const FieldType field = ObjectManager::GetCurFieldType();
    // Other links still work in these fields, subject to their own checks.
    const bool isAway = field == FieldType::FriendHome || field == FieldType::Square || field == FieldType::Association;
    if (isAway && (link == Ref_UiLinkType::ROOMEDIT || link == Ref_UiLinkType::WORKBENCH)) {
        VtString::MsgBox(Ref_MessageBox::BuyRoom_UseItem_Failed);
        return false;
    }
    switch (link) {
        // These five links stand for objects, so the mode begins only if an object for the link is
        // placed.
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
            // The link counts as followed even if the window doesn't exist.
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
            // The friend mode begins first, and the window for adding friends is then shown within
            // it.
            begin(eVtUIMode::Friend);
            VtUIWindow::ShowWindow(VtUIMode::WindowFriendAdd());
            return true;
        case Ref_UiLinkType::LUCKYBOX:
            // The group is set before the mode begins, so that it is in place when the mode reads
            // it.
            VtLuckyBoxMgr::ShowLuckyBoxGroup = 1;
            return begin(eVtUIMode::LuckyBox_Main);
        case Ref_UiLinkType::BOOK:
            if (VtUIWindowGuideBookMain* window = VtUIMode::WindowGuideBookMain()) {
                // The flag is set before init and before the mode begins, so that both can see it.
                window->OpenByButton = true;
                window->init();
            }
            return begin(eVtUIMode::Book);
        case Ref_UiLinkType::ACHIEVEMENT:
            return begin(eVtUIMode::Achievement);
        case Ref_UiLinkType::DAILYMISSION:
            return begin(eVtUIMode::Daily_Mission_Main);
        case Ref_UiLinkType::WORKBENCH:
            // One call both tries to show the workbenches and reports whether that worked.
            if (VtGetItemMgr::ShowWorkbenches()) return true;
            TellOfMissingObject(link);
            return false;
        case Ref_UiLinkType::PETHOUSE:
            return begin(eVtUIMode::Pet);
        case Ref_UiLinkType::GUILD:
            // Goes through the menu's own button handler, so whatever the button checks applies
            // here, too. Its outcome isn't passed back.
            if (VtUIWindowMainMenu* menu = VtUIMode::WindowMainMenu()) menu->OnButton_Guild();
            return true;
        case Ref_UiLinkType::AIRBALLOON:
            if (VtUIWindowMainMenu* menu = VtUIMode::WindowMainMenu()) menu->OnButton_AirBalloon();
            return true;
        case Ref_UiLinkType::VOYAGE:
            return begin(eVtUIMode::Voyage_Main);
        // A link that has no case here opens nothing, and this isn't reported as a failure.
        default:
            return true;
    }
}

}  // namespace VtUtil
