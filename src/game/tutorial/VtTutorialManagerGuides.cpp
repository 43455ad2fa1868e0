// What shows the player where to touch, and keeps everything else from being touched.
#include "engine/scene/Node.h"
#include "engine/ui/Button.h"
#include "game/NotBuilt.h"
#include "game/tutorial/VtTutorialManager.h"

Node* VtTutorialManager::ShowArrow(const glm::vec3& worldPoint, const std::string& name, TArrowType type) {
    return NotBuilt(nullptr);
}

void VtTutorialManager::ClearArrow(const std::string& name, int32_t kind) { NotBuilt(); }

void VtTutorialManager::ClearAllArrows() {
    for (const auto& [name, arrow] : std::exchange(ArrowObjectList, {}))
        if (arrow) arrow->Destroy();
}

void VtTutorialManager::MoveDragGuide(std::vector<glm::vec3> points, float legSeconds, TDragGuideUIType type,
                                      int32_t itemId) {
    NotBuilt();
}

void VtTutorialManager::ClearDragGuide() {
    StartDrag = false;
    dragRoutine.Stop();
    if (mDragIndicator) mDragIndicator->Destroy();
}

void VtTutorialManager::SetFlatTile(TileCoord tile, int32_t sizeX, int32_t sizeY) { NotBuilt(); }

void VtTutorialManager::HideFlatTile() {
    if (flatTile) flatTile->SetActive(false);
}

void VtTutorialManager::ShowClickMask() { NotBuilt(); }

void VtTutorialManager::HideClickMask() {
    if (ClickMask) ClickMask->SetActive(false);
}

void VtTutorialManager::RemoveClickMask() {
    if (ClickMask) ClickMask->Destroy();
}

void VtTutorialManager::ResetButtons() {
    for (const Ref<Button>& button : std::exchange(disabledButtons, {}))
        if (button) button->SetUsable(true);
}

std::vector<std::string> VtTutorialManager::GetArrowKeys(int32_t tutorialId) const {
    return NotBuilt(std::vector<std::string>());
}

void VtTutorialManager::SetDisableButtons() { NotBuilt(); }
