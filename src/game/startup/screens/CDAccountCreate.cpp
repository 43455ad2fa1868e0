/*
 * Keeps one shared draft of a new player's avatar, which starts from the preset tables and is then
 * changed through setters. The finished draft leaves in two ways: as the request that creates the
 * account, and as a copy on the player's own profile and character. Get runs InitParts only when
 * it makes the instance, so after Forget a caller has to run InitParts itself to get the defaults
 * back.
 */
#include "game/startup/screens/CDAccountCreate.h"

#include "core/state/VtGameReset.h"
#include "data/indexes/VtNetGameData.h"
#include "game/dress/CDEquipItem.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_CharData.h"
#include "generated/data/DBC_InvenPreset.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_UserPreset.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/net/session.h"

DESCRIBE(CDAccountCreate, CDChar, OBSERVED(StarTreeID), OBSERVED(IsTreeSelectOk), OBSERVED(NickName),
         OBSERVED(ValidNickName), OBSERVED(ListedPartType))

static std::shared_ptr<CDAccountCreate> shared;
// A player reset empties the draft but keeps the object, so pointers to it stay valid. The
// application reset below gives up the object itself.
static const VtGameReset reset(VtGameReset::Player, [] {
    if (shared) shared->Forget();
});
static const VtGameReset end(VtGameReset::Application, [] { shared.reset(); });

static void Wear(CDChar& character, CDChar::eEquip slot, int32_t itemId) {
    auto item = std::make_shared<CDEquipItem>();
    item->SetByDB(itemId, 0, 0);
    character.AddEquip(slot, std::move(item));
}

const std::shared_ptr<CDAccountCreate>& CDAccountCreate::Get() {
    if (!shared) {
        shared = std::make_shared<CDAccountCreate>();
        shared->InitParts();
    }
    return shared;
}

Row<DBC_CharData> CDAccountCreate::DefaultCharData() {
    // A failed lookup leaves the field null, so the next call tries again. A found row is kept
    // until Forget.
    if (!mDefaultCharData)
        if (const Row<DBC_UserPreset> preset = VtNetGameData::Get().UserPreset())
            mDefaultCharData = DBC_CharData::GetData(preset->CharId, true);
    return mDefaultCharData;
}

void CDAccountCreate::Forget() {
    mDefaultCharData = nullptr;
    ClearEquip();
    SetNickName("");
}

void CDAccountCreate::InitParts() {
    // The character's id has to be set before SettingPresetEquipItem, which picks the preset rows
    // by Char_ID().
    if (const Row<DBC_UserPreset> preset = VtNetGameData::Get().UserPreset()) SetChar_ID(preset->CharId);
    if (const Row<DBC_CharData> body = DefaultCharData()) SetDefaultParts(*body);
    SetStarTreeID(NoStarTree);
    SettingPresetEquipItem();
}

void CDAccountCreate::SettingPresetEquipItem() {
    ClearEquip();
    for (Row<DBC_InvenPreset> preset : DBC_InvenPreset::GetAll()) {
        if (preset->CharId != Char_ID() || !preset->IsEquip) continue;
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(preset->ItemId, true);
        if (item && item->ItemType == Ref_ItemType::CLOTHITEM) Wear(*this, GetItemEquipType(item), item->ItemId);
    }
}

void CDAccountCreate::SetStarTreeID(const int32_t& id) {
    StarTreeIDProperty.Set(id);
    // The flag follows the id here, so setting StarTreeIDProperty directly would leave it stale.
    // Zero and negative ids don't count as a choice.
    SetIsTreeSelectOk(id != NoStarTree && id > 0);
}

void CDAccountCreate::GiveToPlayer() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    me->Profile->SetNickName(NickName());
    CDChar& character = *me->Char;
    for (int32_t type = 0; type < int32_t(Type_CharPartType::Max); ++type)
        character.SetCharPartID(Type_CharPartType(type), GetCharPartID(Type_CharPartType(type)));
    character.ClearEquip();
    // Wear makes a new item from each id, so the draft and the player's character share no item
    // objects, and clearing one leaves the other dressed.
    for (const auto& [slot, item] : EquipItems()) Wear(character, slot, item->Item_ID);
}

// Reads the current choices, so it has to run before Forget clears the name.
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
