// The window behind the other windows of the catching game. It shows the player, the food on the ground and the wild
// pet.
#pragma once

#include "ui/window/VtUIWindow.h"

class Picture;
class Sprite;
class VtObjectHandler;
enum class ePlayType : int32_t;
enum class Ref_AnimationLists : int32_t;

class VtUIWindowPetTamBg final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPetTamBg)

public:
    // Choose the scene's background picture, by name or number. An empty name means the meadow.
    void SetCutScene(const std::string& cutSceneName);
    void SetCutScene(int32_t fieldNum);

    void OnShowBefore() override;
    void OnHideAfter() override;

    // The world position of the node where the player drops the food. EqualFoodPosition returns whether `obj` is this
    // node.
    glm::vec3 GetFoodPosition() const;
    bool EqualFoodPosition(const Node* obj) const { return obj && m_foodPosition == obj; }
    void SetFoodSprite(int32_t itemId);
    void ResetFoodSprite();

    // Shows a wild pet, which is always at its first step of evolution.
    void SpawnPetObject(int32_t petID);
    void PlayMyCharAnimation(Ref_AnimationLists anistate, ePlayType playType);
    void PlayPetAnimation(Ref_AnimationLists anistate, ePlayType playType);
    void PlaySearchDown();
    void PlaySpark();
    void PlayIdleAnimaion();

    // Set by the layout.
    Ref<VtObjectHandler> m_myCharObjHandler, m_petObjHandler;
    Ref<Picture> m_cutSceneTexture;
    Ref<Sprite> m_foodSprite;
    Ref<Node> m_foodPosition;  // where the player drops the food

private:
    std::string m_cutSceneName;
};
