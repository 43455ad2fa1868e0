// The avatar that a new player makes for himself, with the star tree and the name. VtUIWindowAccountCreate edits it;
// once the name is confirmed, the account is made from it.
#pragma once

#include <map>

#include "data/Row.h"
#include "engine/bind/Context.h"
#include "game/startup/screens/ObjectDisplay.h"

struct CreateUserReq;
struct DBC_CharData;
struct DBC_ItemData;
enum class VtDBChar_eEquip : int32_t;

class CDAccountCreate final : public Context {
    CLASS_TYPE(CDAccountCreate)

public:
    static constexpr int32_t NoStarTree = 3099;

    // Made with the looks that every new player begins with.
    static const std::shared_ptr<CDAccountCreate>& Get();

    // Back to those looks, with no star tree.
    void InitParts();
    // Puts on what the chosen body wears at first.
    void SettingPresetEquipItem();
    // The slot of a piece of clothing; Max for none.
    static VtDBChar_eEquip GetItemEquipType(Row<DBC_ItemData> item);

    OBSERVABLE(int32_t, Char_ID, 0)  // the body
    OBSERVABLE(int32_t, EyeColorDataID, 0)
    OBSERVABLE(int32_t, HairSkinDataID, 0)
    OBSERVABLE(int32_t, HairColorDataID, 0)
    OBSERVABLE(int32_t, ClothSkinDataID, 0)
    OBSERVABLE(int32_t, BodyColorDataID, 0)
    OBSERVABLE(int32_t, FaceSkinDataID, 0)
    int32_t GetCharPartID(Type_CharPartType type);
    void SetCharPartID(Type_CharPartType type, int32_t id);
    // All parts as a body has them by itself.
    void TakeDefaults(const DBC_CharData& body);
    const std::map<VtDBChar_eEquip, int32_t>& EquipItems() const { return m_EquipItems; }  // items by their slot
    PersonLook GetLook();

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
    Observable<int32_t>* FindPart(Type_CharPartType type);

    Row<DBC_CharData> mDefaultCharData = nullptr;
    std::map<VtDBChar_eEquip, int32_t> m_EquipItems;
};
