// The small menu beside a tapped character, with buttons for the profile, for walking there, for emotions, and for the
// object behind the character. The menu follows the character. Two windows use this class; only one of them has the
// object's button.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "generated/enums/Type_AtlasType.h"
#include "ui/window/VtUIWindow.h"

class VtFieldDepthChecker;
class VtObjectHandler;
class VtUITweenAnimPlayer;
enum class eVtInputEvent : int32_t;

class CDSquareMenuFocusChar final : public Context, public SharedContext<CDSquareMenuFocusChar> {
    CLASS_TYPE(CDSquareMenuFocusChar)

public:
    OBSERVABLE(bool, IsCharMove, false)  // whether the button for walking is enabled
    OBSERVABLE(bool, IsMenuShow, false)  // off while only the emotions are shown
    OBSERVABLE(Text, ObjectIconName, "")
    OBSERVABLE(Type_AtlasType, ObjectIconType, Type_AtlasType{})
};

enum class VtUIWindowSquareMenuFocusChar_eType : int32_t { Menu_Focus_Char = 0, Menu_Focus_Char_4B = 1 };
ENUM_TYPE(VtUIWindowSquareMenuFocusChar_eType)

class VtUIWindowSquareMenuFocusChar final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowSquareMenuFocusChar)

public:
    using eType = VtUIWindowSquareMenuFocusChar_eType;

    // Set by the layout.
    Ref<Node> Menu;  // the part that stands beside the character
    Ref<VtUITweenAnimPlayer> Widget_Emoji;
    eType SquareMenuType = eType::Menu_Focus_Char;

    // Opens the menu for a character. With MoveTargetChar, the walk button leads to the character, not to the tapped
    // tile. With isUniqueFriendChar, the menu has only emotions.
    void Open(VtObjectHandler& obj, bool MoveTargetChar, bool isUniqueFriendChar);
    const Text& PlayerID() const { return playerID; }
    static bool IsObjectOffered();  // whether an object with an action is behind the tapped character

    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;

    void OnClickProfile();
    void OnClickMove();
    void OnClickObject();
    void OnClickEmotion();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnInputEvent(eVtInputEvent event, VtFieldDepthChecker* object);
    void OnZoom() { CloseWindow(); }
    void ShowEmotionsOnly();
    void ShowObjectIcon();
    std::optional<glm::vec3> GetAnchor() const;  // the position of the character's speech balloon in the field
    void PlaceAt(const glm::vec3& anchor);
    void MakeRoom() const;

    Ref<VtObjectHandler> PlayerHandler;
    Text playerID = "";
    glm::vec3 FirstBalloonPosition{0};
    glm::vec3 place{0};  // the menu's position in the UI's world space, before the menu is moved onto the screen
    bool bMoveTargetChar = false;
    bool isUniqueFriendChar = false;
};
