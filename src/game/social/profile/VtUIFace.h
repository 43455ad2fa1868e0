// Shows somebody's photo and level. A villager without a photo gets an icon. The layout template is Kit/Face. The rows
// of a list call Clear when they go back to the pool.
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
        Text photo = "";         // the photo's stored address
        int32_t level = 0;       // 0 hides it
        bool isFromGame = true;  // false for a photo from the messenger, which has a full URL and no thumbnail
    };

    void Show(Person who);
    void Show(const UserBriefProfile& profile);
    void Show(const NimboFriendInfo& info);
    void Show(const VtFriendInfo& info);  // used only in the developer mode
    void Clear() { Show(Person()); }

    // Opens the person's profile. If the person is a villager, asks whether to visit the villager's home instead.
    void OnClick_Face();
    static void ShowProfile(const Text& playerId, const Text& nickname);

    // Set by the layout.
    Ref<VtUIUrlImageLoader> photo;
    Ref<Sprite> villager;
    Ref<Label> level;

private:
    Person person;
};
