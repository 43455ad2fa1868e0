/*
 * Holds working copies of the profile, inventory, field and look, so that edits leave the player's
 * real data alone. Init fills the copies and sends visitors away, Rollback fills them again, and
 * End empties them and calls the villagers back. Deco points, crowding and item counts are
 * computed by adding the edited field's copy to the rest of the home. ignoreFieldIDs names the
 * real field that the copy stands for, so that it isn't counted twice.
 */
#include "game/edit/CDEditMode.h"

#include "core/settings/VtServerConstants.h"
#include "data/indexes/VtNetGameData.h"
#include "data/rules/DecoMath.h"
#include "data/rules/ItemLimit.h"
#include "game/characters/VtNPCManager.h"
#include "game/dress/CDAvatar.h"
#include "game/dress/CDEditModeCharacterEquip.h"
#include "game/edit/CDEditModeField.h"
#include "game/edit/CDEditModeInventory.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "game/field/objects/ObjectManager.h"
#include "game/guild/office/CDGuild.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/items/LimitCounts.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/Saturate.h"
#include "game/server/IsLive.h"
#include "game/social/food/CDFoodPassword.h"
#include "game/social/guestbook/VtFriendAvatarManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_UserPreset.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_CharPartType.h"
#include "generated/enums/Type_SummonNpcActionType.h"

ENUM_VALUES(CDEditMode_eKind, {"None", 0}, {"FieldEdit", 1}, {"DressRoom", 2}, {"FarmingSelect", 3},
            {"AmpouleSelect", 4}, {"ShopEdit", 5}, {"RoomEdit", 6}, {"CharCheatView", 7})
DESCRIBE(CDEditMode, Context, FIELD(EditProfile), FIELD(EditInventory), FIELD(EditField), FIELD(EditCharactrEquip),
         OBSERVED(IsEditMode), OBSERVED(CurrentEditKind), FIELD(ItemSlotCollection), OBSERVED(MainProfileUrl),
         OBSERVED(IsCanRevert), OBSERVED(IsCanEditComplete), OBSERVED(IsShowTooltip))

namespace {

using eKind = CDEditMode::eKind;

constexpr float NpcReactionDelay = 0.5f;

bool IsPlanting(eKind kind) { return kind == eKind::FarmingSelect || kind == eKind::AmpouleSelect; }

// An ID of 0 or less means that no item is being tested. EditMode_CalculateDecoPoint passes 0 to
// get the values of the layout as it is.
Row<DBC_ItemData> FindTestItem(int32_t itemId) { return itemId > 0 ? DBC_ItemData::GetData(itemId, true) : nullptr; }

int32_t PenaltyTilesOf(int32_t itemId) {
    const Row<DBC_ItemData> item = FindTestItem(itemId);
    return item ? item->DecoPanaltyTileCnt : 0;
}

int32_t PenaltyBuff() {
    const CDUser* me = CDUser::Mine();
    return me ? me->GetBuffValue(Ref_BuffDesc::BN_DECOPENALTY) : 0;
}

float PenaltyLimit() { return VtServerConstants::Get().DECO_PENALTY_LIMIT(); }

void SendVisitorsAway() {
    if (VtFriendAvatarManager::IsInstancing()) VtFriendAvatarManager::Get()->DespawnAllImmediate();
    if (!VtNPCManager::IsInstancing()) return;
    VtNPCManager::Get()->SetSummonNPCActive(false, true);
    VtNPCManager::Get()->DespawnEveryQuestNPC();
}

// Shows the summoned villagers again. In the developer mode, one of them reacts to the change right away. In the
// live mode, that happens after the server's reply.
void CallVillagersBack(eKind editKind) {
    if (!VtNPCManager::IsInstancing()) return;
    VtNPCManager& npcs = *VtNPCManager::Get();
    npcs.SetSummonNPCActive(true, false);
    if (IsLive()) return;
    if (IsPlanting(editKind)) npcs.SetRandomSummonNPCAction(Type_SummonNpcActionType::FARMING, NpcReactionDelay);
    if (editKind == eKind::FieldEdit)
        npcs.SetRandomSummonNPCAction(Type_SummonNpcActionType::FURNITURE, NpcReactionDelay);
}

// Drops the recorded skin changes, so that a later save doesn't send them.
void ForgetSkinChanges() {
    if (VtFieldSkinManager::instance) VtFieldSkinManager::instance->ClearSkinEdit();
}

}  // namespace

// The copies are created once, and the methods below refill or empty these same objects. A layout
// that is bound to one of them thus keeps showing the current edit.
CDEditMode::CDEditMode()
    : EditProfile(std::make_shared<CDEditModeProfile>()),
      EditInventory(std::make_shared<CDEditModeInventory>()),
      EditField(std::make_shared<CDEditModeField>()),
      EditCharactrEquip(std::make_shared<CDEditModeCharacterEquip>()) {}

void CDEditMode::Init(const CDUser& user, eKind editKind) {
    TakeOwnCopies(user, editKind, false);
    SendVisitorsAway();
    CDFoodPassword::Get()->ClearLastPassword();
}

void CDEditMode::Init(const CDUser& user, const CDGuild& guild, eKind editKind) {
    TakeGuildCopies(user, guild, editKind);
    SendVisitorsAway();
}

void CDEditMode::Rollback(const CDUser& user, eKind editKind) {
    TakeOwnCopies(user, editKind, true);
    // This has to follow TakeOwnCopies, which initialises EditProfile again.
    EditProfile->SetDisplayDecoPoint(user.Profile->DisplayDecoPoint());
}

void CDEditMode::Rollback(const CDUser& user, const CDGuild& guild, eKind editKind) {
    TakeGuildCopies(user, guild, editKind);
}

void CDEditMode::TakeOwnCopies(const CDUser& user, eKind editKind, bool isRollback) {
    EditCharactrEquip->Init(*user.Char);
    TakeCopies(user, *user.Inventory, editKind, isRollback);
    SetMainProfileUrl(user.Profile->GetMainProfileUrl());
}

// The look isn't copied here, so EditCharactrEquip keeps what it had. The picture is the guild's
// mark instead of the player's own.
void CDEditMode::TakeGuildCopies(const CDUser& user, const CDGuild& guild, eKind editKind) {
    TakeCopies(user, *guild.guildInventory, editKind, false);
    SetMainProfileUrl(CDGuildOffince::Get()->GuildMarkURL());
}

void CDEditMode::TakeCopies(const CDUser& user, const CDInventory& inventory, eKind editKind, bool isRollback) {
    EditProfile->Init(*user.Profile);
    // Planting works without a copy of the inventory, so during it GetItemCurrentCount finds no
    // stacked items.
    if (IsPlanting(editKind))
        EditInventory->ClearAll();
    else
        EditInventory->Init(inventory);
    const CDHome::Field& field = user.Home->CurrentField();
    // Without an edited field, nothing may be ignored, or the home's totals would lack a field
    // that no copy replaces.
    if (!field || IsPlanting(editKind) || editKind == eKind::DressRoom) {
        EditField->ClearAll();
        ignoreFieldIDs = {};
    } else {
        EditField->Init(field, isRollback);
        // From here on, the copy stands for this field. If the home has the fields 1 and 2 and the
        // player edits 2, the home's sums cover 1 and EditField adds 2. The ID is read from the
        // copy, so Init has to run first.
        ignoreFieldIDs = {EditField->Field_ID};
    }
    ForgetSkinChanges();
    // The observed flags change after the copies are filled, so whoever reacts to them finds the
    // new data.
    SetIsEditMode(true);
    SetIsShowTooltip(true);
    SetIsCanRevert(false);
    SetCurrentEditKind(editKind);
}

// The kind comes as an argument because CallVillagersBack needs it after CurrentEditKind has
// already returned to None.
void CDEditMode::End(eKind editKind) {
    EditInventory->Clear();
    EditField->Clear();
    EditCharactrEquip->Clear();
    ForgetSkinChanges();
    SetIsEditMode(false);
    SetIsShowTooltip(false);
    SetCurrentEditKind(eKind::None);
    CallVillagersBack(editKind);
    CDFoodPassword::Get()->ClearLastPassword();
}

// Empties the copies without leaving the edit mode. ignoreFieldIDs goes with them, since the
// emptied copy no longer stands for a field.
void CDEditMode::ClearCopies() {
    EditField->ClearAll();
    EditInventory->ClearAll();
    EditCharactrEquip->Clear();
    ignoreFieldIDs = {};
}

// Resets only the flags. The copies keep their contents, and the villagers aren't called back.
void CDEditMode::Reset() {
    SetCurrentEditKind(eKind::None);
    SetIsCanRevert(false);
    SetIsEditMode(false);
    SetIsShowTooltip(false);
}

// Adds up the home without the ignored fields, the test item, the edited copy and the starting
// points. wrongPoint is handed on as it came, so the caller has to set it to 0 first.
void CDEditMode::GetCalculateDecoPoint(int32_t addTestItemID, int32_t& decoPoint, int32_t& plusDeco, int32_t& minusDeco,
                                       int32_t& wrongPoint) const {
    int32_t plus = 0, minus = 0;
    if (const CDUser* me = CDUser::Mine()) me->Home->CalculateDecoPoint(plus, minus, wrongPoint, ignoreFieldIDs);
    // Negative points are collected in `minus` with their sign, which is why the total below is a
    // sum: 600 and -40 give 560.
    if (const Row<DBC_ItemData> item = FindTestItem(addTestItemID))
        (item->DecoPoint < 1 ? minus : plus) += item->DecoPoint;
    EditField->CalculateDecoPoint(plus, minus, wrongPoint);
    // Every player starts with some points in the home. A room only has the points of its objects.
    const CDUser* owner = CDUser::Mine();
    if (const Row<DBC_UserPreset> preset = VtNetGameData::Get().UserPreset();
        preset && owner && !owner->Home->isInRoom())
        plus += preset->DecoPoint;
    decoPoint = plus + minus;
    plusDeco = plus;
    minusDeco = minus;
}

CDEditMode::Tiles CDEditMode::CountTiles() const {
    Tiles tiles;
    if (const CDUser* me = CDUser::Mine()) me->Home->CalculateDecoPenalty(tiles.filled, tiles.total, ignoreFieldIDs);
    EditField->CalculateDecoPenalty(tiles.filled, tiles.total);
    return tiles;
}

// Returns true if the layout would be too crowded with the test item. A penalty exactly at the
// limit is still accepted. The tiles are added in 64 bits, so the sum can't overflow.
bool CDEditMode::GetCalculateDecoPenalty(int32_t addTestItemID, float& decoPenalty) const {
    const Tiles tiles = CountTiles();
    decoPenalty =
        EditedCrowdingPenalty(int64_t(tiles.filled) + PenaltyTilesOf(addTestItemID), tiles.total, PenaltyBuff());
    return decoPenalty > PenaltyLimit();
}

// Adds one item at a time until the penalty reaches the limit or MaxCount is reached. With a limit
// of 10 and penalties of 4, 8 and 12, the result is 2, and decoPenalty keeps the 12 of the last
// attempt. The first item is tried even if MaxCount is 0, so the result can then be 1.
int32_t CDEditMode::GetCalculateDecoPenaltyPossibleCount(int32_t addTestItemID, float& decoPenalty,
                                                         int32_t MaxCount) const {
    const Tiles tiles = CountTiles();
    const int32_t step = PenaltyTilesOf(addTestItemID), buff = PenaltyBuff();
    const float limit = PenaltyLimit();
    int64_t filled = tiles.filled;
    int32_t count = 0;
    do {
        filled += step;
        decoPenalty = EditedCrowdingPenalty(filled, tiles.total, buff);
        // If more items can't raise the penalty, one attempt answers for all of them, and the loop
        // needn't run up to MaxCount.
        const bool neverGrows = step <= 0 || buff >= 100;
        if (neverGrows && decoPenalty < limit) return std::max(MaxCount, 1);
        if (decoPenalty <= limit) ++count;
    } while (count < MaxCount && decoPenalty < limit);
    return count;
}

void CDEditMode::EditMode_CalculateDecoPoint() {
    // EditProfile's values stay unchanged here, because the sums below are built on the player's
    // own home.
    if (ObjectManager::GetCurFieldType() == FieldType::Association) return;
    int32_t points = 0, plus = 0, minus = 0, wrongPosition = 0;
    float penalty = 0;
    GetCalculateDecoPoint(0, points, plus, minus, wrongPosition);
    GetCalculateDecoPenalty(0, penalty);
    EditProfile->SetDecoPoint(points);
    EditProfile->SetPlusDecoPoint(plus);
    EditProfile->SetMinusDecoPoint(minus);
    EditProfile->SetDecoPenalty(penalty);
    EditProfile->SetWrongPositionPenaltyPoint(wrongPosition);
}

int32_t CDEditMode::GetItemCurrentCount(int32_t ItemId) const {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(ItemId, false);
    if (!item) return 0;
    // Counts in 64 bits and saturates only on return, so large partial counts can't wrap around.
    // The stacks come from the working copy, so unsaved changes are included.
    int64_t count = CountStacked(EditInventory->StackItemList, ItemId, *item);
    if (item->ItemType != Ref_ItemType::PLACEITEM && item->ItemType != Ref_ItemType::CLOTHITEM)
        return SaturateToInt32(count);
    count += CountPlaced(*EditField, ItemId, *item);
    const CDUser* me = ObjectManager::GetCurFieldType() != FieldType::Association ? CDUser::Mine() : nullptr;
    if (!me) return SaturateToInt32(count);
    count += CountInRooms(*me->Home, ItemId, *item, EditField->Field_UniqueKey);
    // The edited field was already counted through EditField, so its original is skipped, as are
    // shared fields. With 2 in stacks, 3 in the copy, 4 in another field and none in rooms, the
    // result is 9.
    for (const auto& [key, field] : me->Home->FieldDic())
        if (!field->IsShared() && !ignoreFieldIDs.Contains(field->Field_ID))
            count += CountPlaced(*field, ItemId, *item);
    return SaturateToInt32(count);
}

// Gives the count alone, or count and limit for a limited item. With 5 held, an addCount of 2 and
// a limit of 20, the text is "7/20". A null row gives an empty text.
std::string CDEditMode::GetItemCountText(int32_t UserLevel, Row<DBC_ItemData> dbcItemData, int32_t addCount) const {
    if (!dbcItemData) return {};
    const std::string held = std::to_string(int64_t(GetItemCurrentCount(dbcItemData->ItemId)) + addCount);
    if (!dbcItemData->IsLimit) return held;
    const int32_t limit =
        VtUtil::GetItemLimitCount(UserLevel, dbcItemData->LimitCntLevelArray, dbcItemData->LimitCntArray);
    return held + '/' + std::to_string(limit);
}

// Builds a separate avatar from the part IDs of the edited look, including unsaved choices. Worn
// clothes aren't copied, and the look itself stays unchanged.
std::shared_ptr<CDAvatar> CDEditMode::CreateEditAvatar(const Text& avatarName) const {
    using enum Type_CharPartType;
    const CDChar& look = *EditCharactrEquip;
    auto avatar = std::make_shared<CDAvatar>();
    avatar->SetAvatarName(avatarName);
    avatar->EyeColorId = look.GetCharPartID(EYECOLOR);
    avatar->HairSkinId = look.GetCharPartID(HAIRSKIN);
    avatar->HairColorId = look.GetCharPartID(HAIRCOLOR);
    avatar->ClothSkinId = look.GetCharPartID(CLOTHESSKIN);
    avatar->BodyColorId = look.GetCharPartID(BODYCOLOR);
    avatar->FaceSkinId = look.GetCharPartID(FACESKIN);
    avatar->CharacterId = look.GetCharPartID(BODYTYPE);
    return avatar;
}
