// The data of the windows in which the player types the password of a dish. For the next dish, the window suggests the
// last password that the player has set.
#pragma once

#include "engine/bind/Context.h"
#include "engine/scene/Node.h"
#include "game/player/SharedContext.h"

class CDFieldObject;
class VtPlacementObject;
enum class Ref_BalloonIconType : int32_t;

class CDFoodPassword final : public Context, public SharedContext<CDFoodPassword> {
    CLASS_TYPE(CDFoodPassword)

public:
    using Dish = std::shared_ptr<CDFieldObject>;

    static constexpr size_t PasswordMaxCount = 4;
    enum class PasswordColor : int32_t { Yellow = 0, Green = 1, Red = 2, Blue = 3, Max = 4 };

    // Each of a password's four entries is a digit (0 to 9) or a villager's badge (10 to 14).
    enum class PasswordNPC : int32_t { Wolfgang = 10, Robin = 11, Deck = 12, Mimi = 13, Kuman = 14 };
    static bool IsNPC(int32_t entry) { return entry > 9; }
    static std::string NPCIconPath(int32_t entry);
    // The icon of a lock in this colour. Max gives the icon of an open lock.
    static std::string FoodLockColorIconPath(PasswordColor color);

    // Adds an entry to the typed password. A fifth entry is ignored.
    void SetPasswordNumber(int32_t number, bool isCheckAbleConfirm);
    void RemovePasswordNumber();
    void ClearPassword();
    void SetFoodPasswordColor(PasswordColor color);
    PasswordColor foodPasswordColor() const { return m_foodPasswordColor; }

    // Choose the player's own dish, a dish in edit mode, or a dish in a visited home.
    void SetFieldObject(Dish dish, bool isCheckAbleConfirm);
    void SetFieldObjectFromEditMode(Dish dish);
    void SetFriendFieldObject(VtPlacementObject& dish, Ref_BalloonIconType iconType);

    // Lock or unlock the chosen dish; see also IsAllApply.
    void RequestSetFoodPassword(bool isEditMode);
    void RequestReleaseFoodPassword(bool isEditMode);
    // Unlocks a single dish in edit mode, even if IsAllApply is true.
    void RequestReleaseFoodPasswordFromEditMode(const Dish& dish);
    // Eats from the visited home's dish, if the server accepts the typed password.
    void RequestFriendEatFood();

    void ClearLastPassword();
    bool isHaveLastPassword() const { return lastPasswordNumbs.size() == PasswordMaxCount; }
    // Gives a dish the last password, if there is one.
    void ApplyLastPassword(CDFieldObject& dish) const;

    List<int32_t> lastPasswordNumbs;
    PasswordColor lastPasswordColor = PasswordColor::Max;

    OBSERVABLE(Text, Name, "")  // of the dish
    // If true, the other dishes are locked or unlocked, too. Outside the edit mode, this affects only dishes of the
    // same kind.
    OBSERVABLE(bool, IsAllApply, false)
    OBSERVABLE(bool, IsAbleConfirm, false)
    OBSERVABLE(Text, PasswordColorIconPath, "")
    // The four places of the password. Each is empty, or shows a digit or a villager's badge.
    OBSERVABLE(bool, IsHavePassword_01, false)
    OBSERVABLE(bool, IsHavePassword_02, false)
    OBSERVABLE(bool, IsHavePassword_03, false)
    OBSERVABLE(bool, IsHavePassword_04, false)
    OBSERVABLE(bool, IsPasswordNPC_01, false)
    OBSERVABLE(bool, IsPasswordNPC_02, false)
    OBSERVABLE(bool, IsPasswordNPC_03, false)
    OBSERVABLE(bool, IsPasswordNPC_04, false)
    OBSERVABLE(Text, PasswordNumber_01, "")
    OBSERVABLE(Text, PasswordNumber_02, "")
    OBSERVABLE(Text, PasswordNumber_03, "")
    OBSERVABLE(Text, PasswordNumber_04, "")
    OBSERVABLE(Text, PasswordNPCIconName_01, "")
    OBSERVABLE(Text, PasswordNPCIconName_02, "")
    OBSERVABLE(Text, PasswordNPCIconName_03, "")
    OBSERVABLE(Text, PasswordNPCIconName_04, "")

private:
    void Begin(Dish dish);
    void TypePassword(const List<int32_t>& entries, PasswordColor color, bool isCheckAbleConfirm);
    // Returns the chosen dish. If IsAllApply is true, returns all of the player's dishes of the same kind that still
    // have food.
    std::vector<Dish> GetSameDishes() const;

    List<int32_t> m_passwordStack;
    PasswordColor m_foodPasswordColor = PasswordColor::Max;
    Dish m_cdFieldObject;
    Ref<VtPlacementObject> m_friendPlacementObject;
    Ref_BalloonIconType m_friendBalloonIconType{};
};
