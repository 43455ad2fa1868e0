/*
 * Holds the password that is being typed for one dish, and uses it to lock the dish or to eat from
 * it. One of the SetFieldObject methods or SetFriendFieldObject must choose the dish first; each
 * starts with an empty m_passwordStack. The size of that stack decides which of the four observed
 * places is filled or emptied next. In edit mode, the requests change the dishes directly;
 * otherwise they go to the server. The last password set is kept as a suggestion for the next
 * dish.
 */
#include "game/social/food/CDFoodPassword.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/base/Format.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeField.h"
#include "game/edit/VtUIWindowObjectCircleUI.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "game/social/food/VtRequestFood.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/farming.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDFoodPassword, Context, OBSERVED(Name), OBSERVED(IsAllApply), OBSERVED(IsAbleConfirm),
         OBSERVED(PasswordColorIconPath), OBSERVED(IsHavePassword_01), OBSERVED(IsHavePassword_02),
         OBSERVED(IsHavePassword_03), OBSERVED(IsHavePassword_04), OBSERVED(IsPasswordNPC_01),
         OBSERVED(IsPasswordNPC_02), OBSERVED(IsPasswordNPC_03), OBSERVED(IsPasswordNPC_04),
         OBSERVED(PasswordNumber_01), OBSERVED(PasswordNumber_02), OBSERVED(PasswordNumber_03),
         OBSERVED(PasswordNumber_04), OBSERVED(PasswordNPCIconName_01), OBSERVED(PasswordNPCIconName_02),
         OBSERVED(PasswordNPCIconName_03), OBSERVED(PasswordNPCIconName_04))

namespace {

using Self = CDFoodPassword;

// The setters for one of the password's four places.
struct Entry {
    // Pointers to setters let the typing code pick a place by its index, although the bound
    // properties have separate names.
    void (Self::*setFilled)(const bool&);
    void (Self::*setNPC)(const bool&);
    void (Self::*setNumber)(const Text&);
    void (Self::*setIcon)(const Text&);
};
// Index 0 is place 01. With two entries typed, the stack's size is 2, so the third entry goes to
// places[2], which has the setters of place 03.
constexpr Entry places[Self::PasswordMaxCount] = {{&Self::SetIsHavePassword_01, &Self::SetIsPasswordNPC_01,
                                                   &Self::SetPasswordNumber_01, &Self::SetPasswordNPCIconName_01},
                                                  {&Self::SetIsHavePassword_02, &Self::SetIsPasswordNPC_02,
                                                   &Self::SetPasswordNumber_02, &Self::SetPasswordNPCIconName_02},
                                                  {&Self::SetIsHavePassword_03, &Self::SetIsPasswordNPC_03,
                                                   &Self::SetPasswordNumber_03, &Self::SetPasswordNPCIconName_03},
                                                  {&Self::SetIsHavePassword_04, &Self::SetIsPasswordNPC_04,
                                                   &Self::SetPasswordNumber_04, &Self::SetPasswordNPCIconName_04}};

Text NameOf(const CDFieldObject& dish) {
    const Row<DBC_ItemData> item = dish.ItemData();
    return item ? item->GetName() : "";
}

// Writes the flag, the entries and the colour together, so that they always describe the same
// lock.
void Lock(CDFieldObject& dish, const List<int32_t>& password, Self::PasswordColor color) {
    dish.IsHavePassword = true;
    dish.FoodPassword = password;
    dish.FoodPasswordColor = int32_t(color);
}

// Max is the colour of a dish without a lock, for which FoodLockColorIconPath gives the open lock.
void Unlock(CDFieldObject& dish) {
    dish.IsHavePassword = false;
    dish.FoodPassword = List<int32_t>::Empty();
    dish.FoodPasswordColor = int32_t(Self::PasswordColor::Max);
}

// The dishes on edit mode's copy of the field. Their new passwords are sent when the player saves the field.
std::vector<Self::Dish> GetEditedDishes() {
    std::vector<Self::Dish> dishes;
    if (const auto& field = CDEditMode::Get()->EditField)
        for (const auto& [clientKey, object] : field->FieldObjectDic())
            if (const Row<DBC_ItemData> item = object->ItemData(); item && item->Eatable) dishes.push_back(object);
    return dishes;
}

// To be called after the dishes have changed: the ring reads their new state, and the player can
// now revert the edit.
void ShowEdited(Ref_MessageBox done) {
    CDEditMode::Get()->SetIsCanRevert(true);
    if (VtUIWindowObjectCircleUI* ring = VtUIMode::WindowCircleUI().IfShown()) ring->UpdateFoodPasswordState();
    VtString::MsgBox(done);
}

}  // namespace

std::string CDFoodPassword::NPCIconPath(int32_t entry) {
    constexpr int32_t villagers[] = {10, 8, 5, 3, 4};  // the numbers in the icons' names, in the order of PasswordNPC
    // Robin is 11, so badge is 1 and the icon's number is 8. An entry below 10 gives a negative
    // difference, which becomes a huge size_t and fails the range check, as an entry above 14
    // does; both give -1.
    const size_t badge = size_t(entry - int32_t(PasswordNPC::Wolfgang));
    return Format("icon_NPC_{0:000}", badge < std::size(villagers) ? villagers[badge] : -1);
}

std::string CDFoodPassword::FoodLockColorIconPath(PasswordColor color) {
    constexpr const char* Locks[] = {"icon_Food_lock_yellow", "icon_Food_lock_green", "icon_Food_lock_red",
                                     "icon_Food_lock_blue"};
    // Max is 4, just past the four locks. A negative colour also becomes too large here.
    return size_t(color) < std::size(Locks) ? Locks[size_t(color)] : "icon_Food_unlock";
}

// Typing the password

void CDFoodPassword::SetPasswordNumber(int32_t number, bool isCheckAbleConfirm) {
    if (m_passwordStack.size() >= PasswordMaxCount) return;
    const Entry& place = places[m_passwordStack.size()];
    m_passwordStack.push_back(number);
    (this->*place.setNPC)(IsNPC(number));
    // Only the text that fits the entry's kind is written. The other one may still hold an earlier
    // entry, so a view must go by IsPasswordNPC.
    IsNPC(number) ? (this->*place.setIcon)(NPCIconPath(number)) : (this->*place.setNumber)(std::to_string(number));
    (this->*place.setFilled)(true);
    // Without the check, IsAbleConfirm keeps its value, which is false after Begin. A dish's
    // present password can so be shown without offering to confirm it.
    if (isCheckAbleConfirm) SetIsAbleConfirm(m_passwordStack.size() == PasswordMaxCount);
}

void CDFoodPassword::RemovePasswordNumber() {
    if (m_passwordStack.empty()) return;
    // After the pop, the size is the index of the removed entry: from four entries, 3 remain and
    // places[3] is emptied.
    m_passwordStack.pop_back();
    (this->*places[m_passwordStack.size()].setFilled)(false);
    SetIsAbleConfirm(false);
}

void CDFoodPassword::ClearPassword() {
    m_passwordStack.clear();
    // Empties all four places, however many were filled. The chosen colour stays.
    for (const Entry& place : places) (this->*place.setFilled)(false);
    SetIsAbleConfirm(false);
}

void CDFoodPassword::SetFoodPasswordColor(PasswordColor color) {
    m_foodPasswordColor = color;
    SetPasswordColorIconPath(FoodLockColorIconPath(color));
}

// Adds to what is already typed, so the stack must be empty first; Begin sees to that.
void CDFoodPassword::TypePassword(const List<int32_t>& entries, PasswordColor color, bool isCheckAbleConfirm) {
    for (const int32_t entry : entries) SetPasswordNumber(entry, isCheckAbleConfirm);
    SetFoodPasswordColor(color);
}

// Drops the previous choice of either kind, so that an own dish and a friend's dish are never
// chosen together. The colour is left to the caller.
void CDFoodPassword::Begin(Dish dish) {
    m_friendPlacementObject = nullptr;
    m_cdFieldObject = std::move(dish);
    SetName(m_cdFieldObject ? NameOf(*m_cdFieldObject) : "");
    SetIsAllApply(false);
    ClearPassword();
}

// The dish's own password comes first, then the last one set, then an empty yellow lock. The
// suggestion can be confirmed at once, whatever isCheckAbleConfirm says.
void CDFoodPassword::SetFieldObject(Dish dish, bool isCheckAbleConfirm) {
    Begin(std::move(dish));
    if (m_cdFieldObject && m_cdFieldObject->IsHavePassword)
        TypePassword(m_cdFieldObject->FoodPassword, PasswordColor(m_cdFieldObject->FoodPasswordColor),
                     isCheckAbleConfirm);
    else if (isHaveLastPassword())
        TypePassword(lastPasswordNumbs, lastPasswordColor, true);
    else
        SetFoodPasswordColor(PasswordColor::Yellow);
}

void CDFoodPassword::SetFieldObjectFromEditMode(Dish dish) {
    // Must come before SetFieldObject, which would otherwise suggest the last password for a dish
    // without a lock.
    ClearLastPassword();
    SetFieldObject(std::move(dish), true);
}

void CDFoodPassword::SetFriendFieldObject(VtPlacementObject& dish, Ref_BalloonIconType iconType) {
    // Without an own dish, the requests that set or release a password do nothing.
    Begin(nullptr);
    m_friendPlacementObject = dish;
    m_friendBalloonIconType = iconType;
    if (!dish.contextData) return;
    SetName(NameOf(*dish.contextData));
    SetFoodPasswordColor(PasswordColor(dish.contextData->FoodPasswordColor));
}

// Setting and removing the password

std::vector<CDFoodPassword::Dish> CDFoodPassword::GetSameDishes() const {
    const CDUser* me = CDUser::Mine();
    std::vector<Dish> dishes;
    if (!me || !m_cdFieldObject) return dishes;
    // The chosen dish is returned even if it is eaten up; RemainCount matters only for the search
    // below.
    if (!IsAllApply()) return {m_cdFieldObject};
    for (const Dish& dish : me->Home->GetAllFoodList())
        if (dish->Item_ID() == m_cdFieldObject->Item_ID() && dish->RemainCount > 0) dishes.push_back(dish);
    return dishes;
}

void CDFoodPassword::RequestSetFoodPassword(bool isEditMode) {
    if (m_passwordStack.size() != PasswordMaxCount || !m_cdFieldObject) return;
    // Remembered before any reply, so the suggestion remains even if the server refuses the
    // request.
    lastPasswordNumbs = m_passwordStack;
    lastPasswordColor = m_foodPasswordColor;
    if (isEditMode) {
        // With IsAllApply, this takes in every eatable dish on the edited field, whatever its kind
        // or remaining food.
        for (const Dish& dish : IsAllApply() ? GetEditedDishes() : std::vector{m_cdFieldObject})
            Lock(*dish, m_passwordStack, m_foodPasswordColor);
        return ShowEdited(Ref_MessageBox::FoodPassword_Confirm);
    }
    List<SetPasswordFoodObject> locks;
    for (const Dish& dish : GetSameDishes()) {
        SetPasswordFoodObject& lock = locks.emplace_back();
        lock.fieldObjectId = dish->FieldObject_UniqueKey();
        lock.passwordColor = int32_t(m_foodPasswordColor);
        lock.password = m_passwordStack;
    }
    // If all dishes of this kind are eaten up, there is nothing to lock.
    if (!locks.empty()) VtTask::Request(VtRequest::SetFoodPassword(std::move(locks)));
}

void CDFoodPassword::RequestReleaseFoodPassword(bool isEditMode) {
    if (!m_cdFieldObject) return;
    if (isEditMode) {
        for (const Dish& dish : IsAllApply() ? GetEditedDishes() : std::vector{m_cdFieldObject}) Unlock(*dish);
        return ShowEdited(Ref_MessageBox::FoodPassword_Clear);
    }
    // Only locked dishes are sent. If one of three is locked, the list has one key; if none is, no
    // request goes out.
    List<int64_t> keys;
    for (const Dish& dish : GetSameDishes())
        if (dish->IsHavePassword) keys.push_back(dish->FieldObject_UniqueKey());
    if (!keys.empty()) VtTask::Request(VtRequest::ReleaseFoodPassword(std::move(keys)));
}

void CDFoodPassword::RequestReleaseFoodPasswordFromEditMode(const Dish& dish) {
    if (!dish) return;
    Unlock(*dish);
    // Otherwise the password just removed could be suggested again or given to another dish by
    // ApplyLastPassword.
    ClearLastPassword();
    ShowEdited(Ref_MessageBox::FoodPassword_Clear);
}

// Sends the typed password to the server, since only the server can check it.
void CDFoodPassword::RequestFriendEatFood() {
    // Null if an own dish was chosen last, since Begin resets it.
    VtPlacementObject* dish = m_friendPlacementObject.Get();
    if (dish && m_passwordStack.size() == PasswordMaxCount)
        VtRequest::Do_Eat_Food(*dish, m_friendBalloonIconType, false, m_passwordStack);
}

void CDFoodPassword::ClearLastPassword() {
    lastPasswordNumbs.clear();
    lastPasswordColor = PasswordColor::Max;
}

void CDFoodPassword::ApplyLastPassword(CDFieldObject& dish) const {
    // Without a last password, the dish keeps the lock it has.
    if (isHaveLastPassword()) Lock(dish, lastPasswordNumbs, lastPasswordColor);
}
