// Somebody's face, from Kit/Face: the photo or, for a villager without one, a picture from the icons, and the level.
// A row clears it when it goes back to the pool.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Component.h"

class Label;
class NimboFriendInfo;
class Sprite;
class VtUIUrlImageLoader;
struct UserBriefProfile;
struct VtFriendInfo;

class VtUIFace final : public Component {
    CLASS_TYPE(VtUIFace)

public:
    struct Person {
        Text playerId = "", nickname = "";
        Text photo = "";         // its stored address
        int32_t level = 0;       // 0 hides it
        bool isFromGame = true;  // false for a photo of the messenger, which has a whole address and no small version
    };

    void Show(Person who);
    void Show(const UserBriefProfile& profile);
    void Show(const NimboFriendInfo& info);
    void Show(const VtFriendInfo& info);  // in the developer mode
    void Clear() { Show(Person()); }

    // Opens the page that fits: the player's own profile, somebody else's, or the question whether to visit a villager.
    void OnClick_Face();
    static void ShowProfile(const Text& playerId, const Text& nickname);

    // Set by the layout.
    Ref<VtUIUrlImageLoader> photo;
    Ref<Sprite> villager;
    Ref<Label> level;

private:
    Person person;
};
