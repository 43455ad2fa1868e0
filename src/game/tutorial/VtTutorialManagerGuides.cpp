// The guides on the screen: markers, highlighted tiles, the finger that shows how to drag, and the touch-blocking mask.
#include "core/scene/VtCamera.h"
#include "core/scene/VtUtilObject.h"
#include "core/scene/VtUtilTemplate.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIRoot.h"
#include "game/edit/EditModeWidgets.h"
#include "game/field/grid/FlatTileCtrl.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/VtFieldObject.h"
#include "game/field/sprites/VtKit2dFieldSprite.h"
#include "game/tutorial/steps/VtTask_TutorialStep_Arrow.h"
#include "game/tutorial/VtTutorialArrowCtrl.h"
#include "game/tutorial/VtTutorialData.h"
#include "game/tutorial/VtTutorialManager.h"
#include "game/tutorial/VtUIWindowTutorialComment.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/TArrowTargetType.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/widgets/VtUIButton.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

namespace {

// Puts up, moves and removes the tutorial's helpers on the screen. Field markers are copied below
// the UI root and kept by name in ArrowObjectList, while the drag finger and the touch mask are
// copied below the HUD camera. The tile highlight hangs below the manager's own node and is
// hidden, not destroyed, between uses. The finger is driven by a coroutine that shares StartDrag
// and mDragIndicator with ClearDragGuide, so either can end it.
constexpr Color FlatTileColor{1, 216 / 255.f, 48 / 255.f, 140 / 255.f};

// Returns null if the template or the HUD camera is missing, so callers have to check the result.
Node* CopyBelowCamera(const Ref<Template>& source) {
    return source && VtCamera::mHudCamera ? &source->Copy(&VtCamera::mHudCamera->GetNode()) : nullptr;
}

}  // namespace

// Types other than ARROW and HOLD get the touch marker. The field position is converted to a UI
// position once, at the time of the call.
Node* VtTutorialManager::ShowArrow(const glm::vec3& worldPoint, const std::string& name, TArrowType type) {
    const Ref<Template>& source = type == TArrowType::ARROW  ? Indicator_Arrow_Prefab
                                  : type == TArrowType::HOLD ? Indicator_Hold
                                                             : Indicator_Touch;
    UIRoot* root = Engine::Find<UIRoot>();
    if (!source || !root || !VtCamera::FieldCamera) return nullptr;
    // Removes a marker of the same name, so that a name has one marker at most. This comes after
    // the checks, so a call that returns null leaves the old marker in place.
    ClearArrow(name, int32_t(TArrowTargetType::FIELD_COORD));
    Node& arrow = source->Copy(&root->GetNode());
    arrow.SetPosition(VtCamera::FieldPos_To_UIPos(worldPoint, true));
    ArrowObjectList.Set(name, arrow);
    return &arrow;
}

// Both field kinds share one list, so a name is looked up the same way for either. Other kinds are
// ignored.
void VtTutorialManager::ClearArrow(const std::string& name, int32_t kind) {
    const bool isOnField =
        kind == int32_t(TArrowTargetType::FIELD_COORD) || kind == int32_t(TArrowTargetType::FIELD_OBJECT);
    Ref<Node>* arrow = isOnField ? ArrowObjectList.Find(name) : nullptr;
    if (!arrow) return;
    // The pointer refers to the entry in the list, so the node has to be destroyed before the
    // entry is removed.
    VtUtil::DestroyObject(*arrow);
    ArrowObjectList.Remove(name);
}

void VtTutorialManager::ClearAllArrows() {
    // Empties the list before the loop, so that the loop works on its own copy if destroying a
    // marker changes ArrowObjectList.
    for (auto& [name, arrow] : std::exchange(ArrowObjectList, {}))
        if (arrow) arrow->Destroy();
}

// Replaces a guide that is still running. ClearDragGuide sets StartDrag to false, so StartDrag has
// to be set after it, and before the coroutine checks it.
void VtTutorialManager::MoveDragGuide(FindDragPath findPath, float legSeconds, TDragGuideUIType type, int32_t itemId) {
    ClearDragGuide();
    if (!ShowDragGuide(type, itemId)) return;
    StartDrag = true;
    dragRoutine = Start(_MoveFinger(std::move(findPath), legSeconds));
}

// Returns false only if the finger can't be copied. The tween player and the finger's controller
// are optional.
bool VtTutorialManager::ShowDragGuide(TDragGuideUIType type, int32_t itemId) {
    mDragIndicator = CopyBelowCamera(Indicator_Drag);
    if (!mDragIndicator) return false;
    if (VtUITweenAnimPlayer* player = mDragIndicator->Get<VtUITweenAnimPlayer>())
        player->SetSelfTweenAnimation(eTweenSelfState::Enable, false, false);
    // An itemId of 0 means that there is no item to show beside the finger, whatever the type is.
    if (VtDragIndicatorCtrl* finger = mDragIndicator->Get<VtDragIndicatorCtrl>())
        type == TDragGuideUIType::ONLY_FINGER || itemId == 0 ? finger->SetHideSprite() : finger->SetItemSprite(itemId);
    return true;
}

// Moves the guide's finger from the first point of the path to the last, and lets it jump back to the first.
Routine VtTutorialManager::_MoveFinger(FindDragPath findPath, float legSeconds) {
    // Takes the finger as a parameter and checks it, because the node can disappear while the
    // coroutine waits.
    const auto showEffect = [](const Ref<Node>& finger, bool active) {
        if (finger) VtUtil::SetActive(finger->Find("Trail"), active);
    };
    while (StartDrag && mDragIndicator) {
        // Asks for the path again in each round, so a target that has moved is followed from the
        // next round on.
        mPosList = findPath();
        mDragIndicator->SetActive(mPosList.size() > 1);
        if (!mDragIndicator->IsActive()) {
            // A path with fewer than two points hides the finger. Without this wait the loop would
            // spin within one frame until a path appears.
            co_await NextFrame();
            continue;
        }
        mDragIndicator->SetPosition(mPosList[0]);
        showEffect(mDragIndicator, true);
        // Moves along one leg at a time. Three points with legSeconds 0.5 make two legs, so about
        // one second of movement. If legSeconds is 0, the inner loop never runs, so nothing is
        // divided by zero.
        for (size_t next = 1; next < mPosList.size(); ++next)
            for (float elapsed = 0; elapsed < legSeconds && mDragIndicator;) {
                co_await NextFrame();
                elapsed += Clock::FrameTime();
                // The cap makes a leg end exactly on its point: 0.6 elapsed seconds of 0.5 would
                // give 1.2, and becomes 1.
                const float factor = UITweener::Ease(TweenMethod::EaseInOut, std::min(elapsed / legSeconds, 1.f));
                // Checked again because the node may have been destroyed during NextFrame.
                if (mDragIndicator) mDragIndicator->SetPosition(glm::mix(mPosList[next - 1], mPosList[next], factor));
            }
        // Switched off before the finger jumps back, so that the trail isn't active during the
        // jump.
        showEffect(mDragIndicator, false);
        if (mDragIndicator) mDragIndicator->SetPosition(mPosList[0]);
        // Waits at least 0.1 seconds, so that a round also gives up control when legSeconds is 0.
        co_await Seconds(std::max(legSeconds, 0.1f));
    }
}

// Stops the coroutine before destroying the node that it moves.
void VtTutorialManager::ClearDragGuide() {
    StartDrag = false;
    dragRoutine.Stop();
    VtUtil::DestroyObject(mDragIndicator);
}

void VtTutorialManager::SetFlatTile(TileCoord tile, int32_t sizeX, int32_t sizeY) {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    if (!tiles) return;
    // The highlight is created by the first call and reused by later ones.
    if (!flatTile) {
        const Ref<Template> source = VtUtil::ResourcesLoad<Template>("Etc/FlatTile", eBundleNameType::Etc);
        if (source) flatTile = source->Copy(&GetNode());
    }
    FlatTileCtrl* highlight = flatTile ? flatTile->Get<FlatTileCtrl>() : nullptr;
    if (!highlight) return;
    highlight->IsForTutorialArrow = true;
    flatTile->SetPosition(tiles->GetWorldPosByTileCoord(tile, eVtFieldZValue::Original));
    if (highlight->tile) highlight->tile->SetSortingLayer(SortingLayer::Field);
    // The order is height, then width, each one larger than the argument: sizeX 2 and sizeY 1 are
    // passed as 2 and 3.
    highlight->SetFlatTile(eVtFieldObjectKind::Furniture_Floor, sizeY + 1, sizeX + 1);
    highlight->SetColor(FlatTileColor);
    flatTile->SetActive(true);
}

void VtTutorialManager::HideFlatTile() {
    if (flatTile) flatTile->SetActive(false);
}

// Copies the mask on the first call. HideClickMask keeps this copy for the next call, while
// RemoveClickMask destroys it.
void VtTutorialManager::ShowClickMask() {
    if (!ClickMask) ClickMask = CopyBelowCamera(Prefab_ClickMask);
    if (ClickMask) ClickMask->SetActive(true);
}

void VtTutorialManager::HideClickMask() {
    if (ClickMask) ClickMask->SetActive(false);
}

void VtTutorialManager::RemoveClickMask() { VtUtil::DestroyObject(ClickMask); }

// Undoes SetDisableButtons. The list is emptied first, and buttons that have disappeared in the
// meantime are skipped.
void VtTutorialManager::ResetButtons() {
    for (const Ref<Button>& button : std::exchange(disabledButtons, {}))
        if (button) button->SetUsable(true);
}

void VtTutorialManager::ClearStage() {
    if (!VtUIGlobalWindowMgr::IsInstancing()) return;
    // Uses the comment window's own Close, because that also releases the lock that keeps the
    // window open.
    if (VtUIWindowTutorialComment* comment = VtUIMode::WindowTutorialComment().IfShown()) comment->Close();
    if (std::ranges::count(VtUIMode::Array(), eVtUIMode::Tutorial))
        VtUIMode::Begin(VtUIMode::Default(), VtUIMode::useWindowTask);
}

// Gives the names under which the arrow steps of one tutorial are known. The result is empty for
// an unknown id.
std::vector<std::string> VtTutorialManager::GetArrowKeys(int32_t tutorialId) const {
    std::vector<std::string> names;
    if (const Ref<VtTutorialData>* tutorial = TutorialDict.Find(tutorialId))
        for (const auto& [id, step] : (*tutorial)->TutorialStepDic)
            if (const auto* arrow = dynamic_cast<const VtTask_TutorialStep_Arrow*>(step.get()))
                names.push_back(arrow->ArrowName);
    return names;
}

// Affects the buttons that exist now, and remembers them for ResetButtons. Buttons created later
// aren't touched.
void VtTutorialManager::SetDisableButtons() {
    for (VtUIButton* button : Engine::FindAll<VtUIButton>()) {
        button->SetUsable(false);
        disabledButtons.push_back(button);
    }
}
