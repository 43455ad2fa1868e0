// An icon at the screen's edge that points to a character outside the view. A tap moves the camera to the character.
// The character's VtObjectHandler creates the icon, and updates the icon's place in every frame.
#pragma once

#include "game/characters/VtObjectHandler.h"
#include "game/field/balloons/VtUIOuterPointer.h"
#include "generated/enums/OtherUserType.h"

class Sprite;
class VtUIUrlImageLoader;

class VtUICharOuterPosBalloon final : public VtUIOuterPointer {
    CLASS_TYPE(VtUICharOuterPosBalloon)

public:
    // Shows a player's photo. The colour behind it shows whether the player is a friend or a guild member. Does nothing
    // in the developer mode.
    void SetProfileIcon(const std::string& url, VtObjectHandler::eDisplay displayType, OtherUserType otherUserType);
    void SetProfileIcon(const std::string& url, VtObjectHandler::eDisplay displayType);
    void SetProfileIcon_NPC(int32_t npcId);

    void SetActive(bool flag);
    // Moves to the given side of the screen, as near to the target as possible, and points outwards.
    void SetRotation(const glm::vec3& target, OuterSide side);
    void OnClickItem();

    Ref<VtObjectHandler> targetHandler;

    // Set by the layout.
    Ref<Node> IconGroup;  // stays upright
    Ref<Sprite> IconWidgetSprite, Sprite_BG;
    Ref<Node> IconProfileSprite;  // shown for another player who has no photo
    Ref<Node> MyHead;             // shown if the player has no photo
    Ref<VtUIUrlImageLoader> PhotoImageLoader;
    Color Color_Character{1}, Color_NPC{1}, Color_SquareUser{1}, Color_GuildeUser{1};

private:
    std::optional<Color> GetPlayerColor(VtObjectHandler::eDisplay displayType) const;

    float shownDegrees = 0;
    std::string currentUrl;
    int32_t currentNpcId = 0;
    OtherUserType m_otherUserType = OtherUserType::None;
};
