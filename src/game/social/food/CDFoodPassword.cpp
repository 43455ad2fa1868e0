#include "game/social/food/CDFoodPassword.h"

#include "game/field/model/CDFieldObject.h"
#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDFoodPassword, Context)

std::string CDFoodPassword::NPCIconPath(int32_t entry) { return NotBuilt(std::string()); }

std::string CDFoodPassword::FoodLockColorIconPath(PasswordColor color) {
    constexpr const char* Locks[] = {"icon_Food_lock_yellow", "icon_Food_lock_green", "icon_Food_lock_red",
                                     "icon_Food_lock_blue"};
    return size_t(color) < std::size(Locks) ? Locks[size_t(color)] : "icon_Food_unlock";
}

void CDFoodPassword::ClearLastPassword() {
    lastPasswordNumbs.clear();
    lastPasswordColor = PasswordColor::Max;
}

void CDFoodPassword::ApplyLastPassword(CDFieldObject& dish) const {
    if (!isHaveLastPassword()) return;
    dish.IsHavePassword = true;
    dish.FoodPasswordColor = int32_t(lastPasswordColor);
    dish.FoodPassword = lastPasswordNumbs;
}

void CDFoodPassword::RequestReleaseFoodPasswordFromEditMode(const std::shared_ptr<CDFieldObject>& dish) { NotBuilt(); }
