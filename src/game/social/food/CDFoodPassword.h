// The password of a dish: what is being typed, and the last one that was set, which further copies of a dish take over.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDFieldObject;

class CDFoodPassword final : public Context, public SharedContext<CDFoodPassword> {
    CLASS_TYPE(CDFoodPassword)

public:
    static constexpr size_t PasswordMaxCount = 4;
    enum class PasswordColor : int32_t { Yellow = 0, Green = 1, Red = 2, Blue = 3, Max = 4 };

    // An entry of a password is a digit or, above 9, a villager's badge.
    static bool IsNPC(int32_t entry) { return entry > 9; }
    static std::string NPCIconPath(int32_t entry);
    // The open lock for Max.
    static std::string FoodLockColorIconPath(PasswordColor color);

    void ClearLastPassword();
    bool isHaveLastPassword() const { return lastPasswordNumbs.size() == PasswordMaxCount; }
    // Gives a dish the last password, if there is one.
    void ApplyLastPassword(CDFieldObject& dish) const;
    // Takes the password off a dish of the working field.
    void RequestReleaseFoodPasswordFromEditMode(const std::shared_ptr<CDFieldObject>& dish);

    List<int32_t> lastPasswordNumbs;
    PasswordColor lastPasswordColor = PasswordColor::Max;
};
