// The avatar, star tree and name that a new player chooses in VtUIWindowAccountCreate. When the player has confirmed
// the name, the account is created with these choices.
#pragma once

#include "data/rules/KnownItems.h"
#include "game/dress/CDChar.h"
#include "generated/enums/Type_CharPartType.h"

struct CreateUserReq;

class CDAccountCreate final : public CDChar {
    CLASS_TYPE(CDAccountCreate)

public:
    static constexpr int32_t NoStarTree = VtNetConstants::StarTree_Base;

    // The shared instance. It is made with the default appearance.
    static const std::shared_ptr<CDAccountCreate>& Get();

    // Resets to the default appearance, with no star tree.
    void InitParts();
    // Equips the chosen body's default clothes.
    void SettingPresetEquipItem();

    const int32_t& StarTreeID() const { return StarTreeIDProperty.Get(); }
    void SetStarTreeID(const int32_t& id);
    Observable<int32_t> StarTreeIDProperty{NoStarTree};
    OBSERVABLE(bool, IsTreeSelectOk, false)
    OBSERVABLE(std::string, NickName, "")
    OBSERVABLE(bool, ValidNickName, false)  // the name in the input field is long enough to continue

    // The kind of parts that the window lists, as a Type_CharPartType.
    OBSERVABLE(int32_t, ListedPartType, int32_t(Type_CharPartType::Max))

    // The default body, or null.
    Row<DBC_CharData> DefaultCharData();

    // Copies the name to the player's profile, and the appearance to the player's character.
    void GiveToPlayer();
    CreateUserReq MakeRequest();
    // Clears the previous player's name and clothes. Also clears mDefaultCharData, because its table will be reloaded.
    void Forget();

private:
    Row<DBC_CharData> mDefaultCharData = nullptr;
};
