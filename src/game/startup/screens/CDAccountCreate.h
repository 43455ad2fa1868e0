// The avatar that a new player makes for himself, with the star tree and the name. VtUIWindowAccountCreate edits it;
// once the name is confirmed, the account is made from it.
#pragma once

#include "game/dress/CDChar.h"
#include "generated/enums/Type_CharPartType.h"

struct CreateUserReq;

class CDAccountCreate final : public CDChar {
    CLASS_TYPE(CDAccountCreate)

public:
    static constexpr int32_t NoStarTree = 3099;

    // Made with the looks that every new player begins with.
    static const std::shared_ptr<CDAccountCreate>& Get();

    // Back to those looks, with no star tree.
    void InitParts();
    // Puts on what the chosen body wears at first.
    void SettingPresetEquipItem();

    const int32_t& StarTreeID() const { return StarTreeIDProperty.Get(); }
    void SetStarTreeID(const int32_t& id);
    Observable<int32_t> StarTreeIDProperty{NoStarTree};
    OBSERVABLE(bool, IsTreeSelectOk, false)
    OBSERVABLE(std::string, NickName, "")
    OBSERVABLE(bool, ValidNickName, false)  // long enough to go on with

    // Whose choices the window lists: a Type_CharPartType.
    OBSERVABLE(int32_t, ListedPartType, int32_t(Type_CharPartType::Max))

    // The body that every new player begins with, or none.
    Row<DBC_CharData> DefaultCharData();

    // Gives the name and the looks to the player's profile and character, once the name is confirmed.
    void GiveToPlayer();
    CreateUserReq MakeRequest();
    // Of the last player and his tables nothing is left.
    void Forget();

private:
    Row<DBC_CharData> mDefaultCharData = nullptr;
};
