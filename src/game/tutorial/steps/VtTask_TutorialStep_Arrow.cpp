#include "game/tutorial/steps/VtTask_TutorialStep_Arrow.h"

#include "core/scene/VtGameLayer.h"
#include "core/settings/Constants.h"
#include "core/tasks/VtTaskGroupManager.h"
#include "engine/base/Log.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Sprite.h"
#include "game/craft/VtUIWindowCraftingDetail.h"
#include "game/farm/lists/VtUIWindowFarmingBottomList.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/items/slots/VtUILayoutInventorySlot.h"
#include "game/shop/VtUIWindowShop.h"
#include "game/tutorial/VtTutorialArrowCtrl.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ShopGoods.h"
#include "ui/widgets/VtUIButton.h"
#include "ui/window/VtUIMode.h"

ENUM_VALUES(eTweenSelfState, {"None", 0}, {"Enable", 1}, {"Disable", 2}, {"Loop", 3})
ENUM_VALUES(eVtIndicatorOption, {"None", 0}, {"Normal", 1}, {"DespawnByTouch", 2}, {"DespawnByTargetInActive", 4},
            {"IgnorePanelClipping", 8})
DESCRIBE(VtTask_TutorialStep_Arrow, VtTask_TutorialStep, FIELD(ShowArrow), FIELD(RemoveAll), FIELD(ArrowType),
         FIELD(ArrowTargetType), FIELD(Arrowdirection), FIELD(ArrowAngle), FIELD(AniState), FIELD(ArrowOffset_X),
         FIELD(ArrowOffset_Y), FIELD(ArrowTargetTile_X), FIELD(ArrowTargetTile_Y), FIELD(ArrowTargetObj),
         FIELD(ArrowTargetUI), FIELD(ArrowTargetId), FIELD(ArrowName), FIELD(RemoveTargetName), FIELD(ShowFlatTile),
         FIELD(FlatTileSize_X), FIELD(FlatTileSize_Y), FIELD(SelectIndex), FIELD(CraftType), FIELD(FarmType),
         FIELD(despawnOption), FIELD(arrowActiveDelay))
VT_TASK_TITLE(VtTask_TutorialStep_Arrow, "화살표 표시,해제")

namespace {

constexpr float SearchSeconds = 10;  // how long to look for a button that doesn't show yet

// Whether a button can be marked. Returns false if the button's window is closing.
bool IsInOpenWindow(const Button& button) {
    const VtUIWindow* window = button.GetAbove<VtUIWindow>();
    return !window || window->IsShowState();
}

// Finds a button that shows the icon. Returns the button and the icon's sprite. If several buttons show the icon, takes
// the last one.
std::pair<Button*, Sprite*> FindIcon(const std::string& icon) {
    std::pair<Button*, Sprite*> found;
    for (Button* button : Engine::FindAll<Button>())
        for (Sprite* sprite : button->GetNode().GetAllBelow<Sprite>())
            if (sprite->GetSpriteName() == icon) found = {button, sprite};
    return found;
}

// Waits until a window is fully open, but no longer than SearchSeconds. While a window opens, it may draw its list
// again, which would remove any marker in the list.
template <class Window>
Routine UntilOpen(VtUIWindowOf<Window> window) {
    const double end = Clock::GameTime() + SearchSeconds;
    while (!(window.IsShown() && window->CurUIState() == VtUIWindow::UIState::Show) && Clock::GameTime() < end)
        co_await PhysicsStep();
}

// Disables all buttons except the targets and the buttons of message boxes. Buttons that were enabled until now are
// added to disabledButtons, so that the end of the tutorial can enable them again.
void DisableOthers(const std::function<bool(const VtUIButton&)>& isTarget, bool enablesTarget = true) {
    VtTutorialManager* manager = VtTutorialManager::GET();
    for (VtUIButton* button : Engine::FindAll<VtUIButton>()) {
        if (isTarget(*button)) {
            if (enablesTarget) button->SetUsable(true);
        } else if (manager && button->GetUsable() && button->GetNode().GetLayer() != VtGameLayer::UI_Common) {
            button->SetUsable(false);
            if (!std::ranges::count(manager->disabledButtons, button)) manager->disabledButtons.push_back(button);
        }
    }
}

// Waits until the window of the target button is open, and then disables the other buttons again. The window may have
// enabled them while it opened.
Routine DisableOthersOnceOpen(std::string target) {
    const auto isTarget = [&](const VtUIButton& button) { return button.GetNode().name == target; };
    const auto isOpening = [&](const VtUIButton* button) {
        const VtUIWindow* window = button->GetAbove<VtUIWindow>();
        return isTarget(*button) && window && window->CurUIState() == VtUIWindow::UIState::ShowAction;
    };
    while (std::ranges::any_of(Engine::FindAll<VtUIButton>(), isOpening)) co_await PhysicsStep();
    if (Constants::TUTO_Target_ButtonName == target) DisableOthers(isTarget, false);
}

}  // namespace

UIWidget* VtTask_TutorialStep_Arrow::SetButtonStatus(const std::string& name1, const std::string& name2,
                                                     const std::string& name3) {
    UIWidget* target = nullptr;
    DisableOthers([&](const VtUIButton& button) {
        const std::string& name = button.GetNode().name;
        if (name != name1 && (name2.empty() || name != name2) && (name3.empty() || name != name3)) return false;
        if (IsInOpenWindow(button)) target = button.GetBelow<UIWidget>();
        return true;
    });
    return target;
}

TIndicatorOption VtTask_TutorialStep_Arrow::MakeOption() const {
    TIndicatorOption option;
    option.ArrowType = ArrowType;
    option.Arrowdirection = Arrowdirection;
    option.ArrowOffset = {ArrowOffset_X, ArrowOffset_Y};
    option.ArrowAngle = ArrowAngle;
    option.AniState = AniState;
    return option;
}

Routine VtTask_TutorialStep_Arrow::_DoTask(VtProgress) {
    if (IsSkipped())
        co_await EndOfFrame();
    else if (ShowArrow)
        co_await Show();
    else
        Hide();
    co_await EndOfFrame();
}

Routine VtTask_TutorialStep_Arrow::Show() {
    switch (ArrowTargetType) {
        case TArrowTargetType::FIELD_COORD:
            AttachArrow({ArrowTargetTile_X, ArrowTargetTile_Y});
            if (VtTutorialManager* manager = VtTutorialManager::GET(); manager && ShowFlatTile)
                manager->SetFlatTile({ArrowTargetTile_X, ArrowTargetTile_Y}, FlatTileSize_X, FlatTileSize_Y);
            break;
        case TArrowTargetType::FIELD_OBJECT:
            co_await PointAtObject();
            break;
        case TArrowTargetType::UI_BUTTON_NAME:
            co_await PointAtButton();
            break;
        case TArrowTargetType::UI_ICON:
            co_await PointAtIcon();
            break;
        default:
            co_await PointAtCell();
    }
}

void VtTask_TutorialStep_Arrow::AttachArrow(TileCoord tile, glm::vec2 offset) {
    SetButtonStatus("");
    if (ArrowType == TArrowType::UI_DEFAULT) return;  // the tiles glow, but get no marker
    VtTutorialManager* manager = VtTutorialManager::GET();
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    Node* arrow = manager && tiles ? manager->ShowArrow(tiles->GetWorldPosByTileCoord(tile, eVtFieldZValue::Zero),
                                                        ArrowName, ArrowType)
                                   : nullptr;
    if (!arrow) return;
    ArrowObject = arrow->GetOrAdd<VtTutorialArrowCtrl>();
    ArrowObject->SetDirection(Arrowdirection);
    ArrowObject->SetArrowAngle(ArrowAngle);
    ArrowObject->SetActive(true);
    for (VtUITweenAnimPlayer* player : arrow->GetAllBelow<VtUITweenAnimPlayer>())
        player->SetSelfTweenAnimation(AniState, false, false);
    ArrowObject->Attach(tile, offset + glm::vec2(ArrowOffset_X, ArrowOffset_Y));
}

// The offset from an object's own tile to the object's middle. The tile is at the object's front corner.
static glm::vec2 FromTileToMiddle(const VtPlacementObject& object) {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    if (!tiles) return glm::vec2(0);
    return glm::vec2(object.GridCenterPosition() -
                     tiles->GetWorldPosByTileCoord(object.MyCoord(), eVtFieldZValue::Zero));
}

// Called if the target doesn't exist. Skips the steps up to the next save, because the player can't do them.
static void GiveUp(const std::string& target) {
    LogWarning("A tutorial has nothing to point at: " + target);
    if (VtTutorialManager* manager = VtTutorialManager::GET()) manager->ignoreUntilNextSavePoint = true;
}

Routine VtTask_TutorialStep_Arrow::PointAtObject() {
    const auto objects = ObjectManager::instance ? ObjectManager::instance->GetFurnituresByItemId(ArrowTargetObj)
                                                 : std::vector<VtPlacementObject*>();
    if (objects.empty()) {
        GiveUp("object " + std::to_string(ArrowTargetObj));
        co_return;
    }
    AttachArrow(objects[0]->MyCoord(), FromTileToMiddle(*objects[0]));
    co_await Seconds(arrowActiveDelay);
    Constants::TUTO_TargetItemId = ArrowType == TArrowType::HOLD ? 0 : ArrowTargetObj;
    Constants::TUTO_LongTouch_TargetItemId = ArrowType == TArrowType::HOLD ? ArrowTargetObj : 0;
}

Routine VtTask_TutorialStep_Arrow::PointAtButton() {
    const auto isThere = [this] {
        return std::ranges::any_of(Engine::FindAll<VtUIButton>(), [this](const VtUIButton* button) {
            return button->GetNode().name == ArrowTargetUI && IsInOpenWindow(*button);
        });
    };
    const double end = Clock::GameTime() + SearchSeconds;
    while (!isThere() && Clock::GameTime() < end) co_await PhysicsStep();
    if (!isThere()) {
        GiveUp("button " + ArrowTargetUI);
        co_return;
    }
    const Ref<UIWidget> target = SetButtonStatus(ArrowTargetUI);
    co_await Seconds(arrowActiveDelay);  // the button may still be moving into its place
    const TIndicatorOption option = MakeOption();
    if (VtUIPanelIndicatorMgr* indicators = VtUIPanelIndicatorMgr::Get())
        indicators->SpawnIndicator(target.Get(), eVtIndicatorOption::IgnorePanelClipping, &option);
    Constants::TUTO_Target_ButtonName = ArrowTargetUI;
    VtTask::StartRoutine(DisableOthersOnceOpen(ArrowTargetUI));
}

// Looks for the item's cell in the bag or in the edit mode, and makes the cell show the marker. Returns false if there
// is no such cell.
bool VtTask_TutorialStep_Arrow::PointAtBagCell() const {
    VtTutorialManager* manager = VtTutorialManager::GET();
    for (VtUILayoutInventorySlot* slot : Engine::FindAll<VtUILayoutInventorySlot>()) {
        const VtUIWindow* window = slot->GetAbove<VtUIWindow>();
        auto* data = slot->MyItemSlotData();
        // Wait until the window is open. While it opens, it fills its list, which would remove the marker.
        if (!manager || !data || data->ItemId() != ArrowTargetId || !window ||
            window->CurUIState() != VtUIWindow::UIState::Show)
            continue;
        data->IndicatorOption = despawnOption;
        for (VtUILayoutInventorySlot* other : window->GetNode().GetAllBelow<VtUILayoutInventorySlot>())
            other->UpdateIndicator();  // marks the item's cell, and makes the other cells ignore taps
        DisableOthers([](const VtUIButton&) { return false; });
        manager->Lock_UI_Open = false;
        return true;
    }
    return false;
}

Routine VtTask_TutorialStep_Arrow::PointAtIcon() {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(ArrowTargetId, true);
    const double end = Clock::GameTime() + SearchSeconds;
    while (item && !FindIcon(item->IconId).first && Clock::GameTime() < end) {
        if (PointAtBagCell()) co_return;
        co_await PhysicsStep();
    }
    const auto [button, sprite] = item ? FindIcon(item->IconId) : std::pair<Button*, Sprite*>();
    if (!button) {
        GiveUp("icon of item " + std::to_string(ArrowTargetId));
        co_return;
    }
    DisableOthers([button](const VtUIButton& other) { return &other == button; });
    const TIndicatorOption option = MakeOption();
    if (VtUIPanelIndicatorMgr* indicators = VtUIPanelIndicatorMgr::Get())
        indicators->SpawnIndicator(sprite, eVtIndicatorOption::IgnorePanelClipping, &option);
}

// Points at a cell of a list. The lists show the marker themselves, and let only the marked cell be tapped.
Routine VtTask_TutorialStep_Arrow::PointAtCell() {
    const TIndicatorOption option = MakeOption();
    std::string name2, name3;
    if (ArrowTargetType == TArrowTargetType::UI_ITEM) {
        co_await UntilOpen(VtUIMode::WindowShop());
        int32_t goodsId = 0;
        for (const Row<DBC_ShopGoods> goods : DBC_ShopGoods::GetAll())
            if (goods->ItemId == ArrowTargetId) goodsId = goods->ShopID;
        if (VtUIWindowShop* shop = VtUIMode::WindowShop()) {
            shop->FocusSlotByShopGoodsId(goodsId, despawnOption);
            shop->UpdateLayout(&option, false);
        }
        ArrowTargetUI = "Shop_Craft_LayoutItem(Clone)";
        name2 = "Shop_Set_LayoutItem(Clone)";
        name3 = "Shop_LayoutItem(Clone)";
    } else if (ArrowTargetType == TArrowTargetType::UI_FARMING) {
        co_await UntilOpen(VtUIMode::WindowFarmingBottomList());
        if (VtUIWindowFarmingBottomList* seeds = VtUIMode::WindowFarmingBottomList()) {
            seeds->FocusIndicatorByFarmID(ArrowTargetId, despawnOption);
            seeds->ShowIndicator(&option);
        }
        ArrowTargetUI = "Farming_Layoutitem(Clone)";
    } else if (ArrowTargetType == TArrowTargetType::UI_CRAFTING) {
        co_await UntilOpen(VtUIMode::WindowCraftingDetail());
        if (VtUIWindowCraftingDetail* recipes = VtUIMode::WindowCraftingDetail()) {
            recipes->FocusIndicatorSlotByCraftId(ArrowTargetId, despawnOption);
            recipes->CheckFocusIndicator(&option);
        }
        ArrowTargetUI = "Craft_Select_LayoutItem(Clone)";
    } else {
        co_return;
    }
    co_await Seconds(arrowActiveDelay);
    Constants::TUTO_TargetItemId = ArrowTargetId;
    SetButtonStatus(ArrowTargetUI, name2, name3);
}

void VtTask_TutorialStep_Arrow::Hide() {
    VtTutorialManager* manager = VtTutorialManager::GET();
    if (manager && RemoveAll) {
        manager->ClearAllArrows();
        manager->HideFlatTile();
    } else if (manager) {
        manager->ClearArrow(RemoveTargetName, int32_t(ArrowTargetType));
    }
    if (VtUIPanelIndicatorMgr* indicators = VtUIPanelIndicatorMgr::Get()) indicators->DespawnAll();
    Constants::TUTO_TargetItemId = 0;
    Constants::TUTO_Target_ButtonName.clear();
    ArrowObject = nullptr;
}
