#include "game/startup/screens/CDAccountCreate.h"

#include "core/VtGameReset.h"
#include "data/VtNetGameData.h"
#include "game/dress/CDChar.h"
#include "game/dress/CDEquipItem.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_CharData.h"
#include "generated/data/DBC_InvenPreset.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_UserPreset.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_ItemCharSkinType.h"
#include "generated/enums/VtDBChar_eEquip.h"
#include "generated/net/session.h"

DESCRIBE(CDAccountCreate, Context, OBSERVED(Char_ID), OBSERVED(EyeColorDataID), OBSERVED(HairSkinDataID),
         OBSERVED(HairColorDataID), OBSERVED(ClothSkinDataID), OBSERVED(BodyColorDataID), OBSERVED(FaceSkinDataID),
         OBSERVED(StarTreeID), OBSERVED(IsTreeSelectOk), OBSERVED(NickName), OBSERVED(ValidNickName),
         OBSERVED(ListedPartType))

static std::shared_ptr<CDAccountCreate> shared;
static const VtGameReset reset(VtGameReset::Player, [] {
    if (shared) shared->Forget();
});
static const VtGameReset end(VtGameReset::Application, [] { shared.reset(); });

const std::shared_ptr<CDAccountCreate>& CDAccountCreate::Get() {
    if (!shared) {
        shared = std::make_shared<CDAccountCreate>();
        shared->InitParts();
    }
    return shared;
}

Row<DBC_CharData> CDAccountCreate::DefaultCharData() {
    if (!mDefaultCharData)
        if (const Row<DBC_UserPreset> preset = VtNetGameData::Get().UserPreset())
            mDefaultCharData = DBC_CharData::GetData(preset->CharId, true);
    return mDefaultCharData;
}

void CDAccountCreate::Forget() {
    mDefaultCharData = nullptr;
    m_EquipItems.clear();
    SetNickName("");
}

void CDAccountCreate::InitParts() {
    if (const Row<DBC_UserPreset> preset = VtNetGameData::Get().UserPreset()) SetChar_ID(preset->CharId);
    if (const Row<DBC_CharData> body = DefaultCharData()) TakeDefaults(*body);
    SetStarTreeID(NoStarTree);
    SettingPresetEquipItem();
}

void CDAccountCreate::TakeDefaults(const DBC_CharData& body) {
    SetEyeColorDataID(body.DefaultEyeColorPartId);
    SetHairSkinDataID(body.DefaultHairSkinPartId);
    SetHairColorDataID(body.DefaultHairColorPartId);
    SetClothSkinDataID(body.DefaultClothSkinPartId);
    SetBodyColorDataID(body.DefaultBodyColorPartId);
    SetFaceSkinDataID(body.DefaultFaceSkinPartId);
}

void CDAccountCreate::SettingPresetEquipItem() {
    m_EquipItems.clear();
    for (Row<DBC_InvenPreset> preset : DBC_InvenPreset::GetAll()) {
        if (preset->CharId != Char_ID() || !preset->IsEquip) continue;
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(preset->ItemId, true);
        if (item && item->ItemType == Ref_ItemType::CLOTHITEM) m_EquipItems[GetItemEquipType(item)] = item->ItemId;
    }
}

VtDBChar_eEquip CDAccountCreate::GetItemEquipType(Row<DBC_ItemData> item) {
    if (!item) return VtDBChar_eEquip::Max;
    switch (item->SkinType) {
        case Type_ItemCharSkinType::EYE:
            return VtDBChar_eEquip::Eye;
        case Type_ItemCharSkinType::HAIR:
            return VtDBChar_eEquip::Hair;
        case Type_ItemCharSkinType::ZACC:
            return VtDBChar_eEquip::Accessory1;
        default:
            return VtDBChar_eEquip::Clothes;
    }
}

Observable<int32_t>* CDAccountCreate::FindPart(Type_CharPartType type) {
    switch (type) {
        case Type_CharPartType::EYECOLOR:
            return &EyeColorDataIDProperty;
        case Type_CharPartType::HAIRSKIN:
            return &HairSkinDataIDProperty;
        case Type_CharPartType::HAIRCOLOR:
            return &HairColorDataIDProperty;
        case Type_CharPartType::CLOTHESSKIN:
            return &ClothSkinDataIDProperty;
        case Type_CharPartType::BODYCOLOR:
            return &BodyColorDataIDProperty;
        case Type_CharPartType::FACESKIN:
            return &FaceSkinDataIDProperty;
        case Type_CharPartType::BODYTYPE:
            return &Char_IDProperty;
        default:
            return nullptr;
    }
}

int32_t CDAccountCreate::GetCharPartID(Type_CharPartType type) {
    const Observable<int32_t>* part = FindPart(type);
    return part ? part->Get() : 0;
}

void CDAccountCreate::SetCharPartID(Type_CharPartType type, int32_t id) {
    if (Observable<int32_t>* part = FindPart(type)) part->Set(id);
}

PersonLook CDAccountCreate::GetLook() {
    PersonLook look;
    for (size_t type = 0; type < look.parts.size(); ++type) look.parts[type] = GetCharPartID(Type_CharPartType(type));
    for (const auto& [slot, itemId] : m_EquipItems) look.wornItems.push_back(itemId);
    return look;
}

void CDAccountCreate::SetStarTreeID(const int32_t& id) {
    StarTreeIDProperty.Set(id);
    SetIsTreeSelectOk(id != NoStarTree && id > 0);
}

void CDAccountCreate::GiveToPlayer() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    me->Profile->SetNickName(NickName());
    CDChar& character = *me->Char;
    for (int32_t type = 0; type < int32_t(Type_CharPartType::Max); ++type)
        if (const Observable<int32_t>* part = FindPart(Type_CharPartType(type)))
            character.SetCharPartID(Type_CharPartType(type), part->Get());
    character.ClearEquip();
    for (const auto& [slot, itemId] : m_EquipItems) {
        auto item = std::make_shared<CDEquipItem>();
        item->SetByDB(itemId, 0, 0);
        character.AddEquip(slot, std::move(item));
    }
}

CreateUserReq CDAccountCreate::MakeRequest() {
    CreateUserReq req;
    req.nickname = NickName();
    req.characterId = Char_ID();
    req.eyeColorId = EyeColorDataID();
    req.hairSkinId = HairSkinDataID();
    req.hairColorId = HairColorDataID();
    req.clothSkinId = ClothSkinDataID();
    req.bodyColorId = BodyColorDataID();
    req.faceSkinId = FaceSkinDataID();
    req.starTree = StarTreeID();
    return req;
}
