// Updates the player and the home from the reply to a cheat command (RES_CHEAT_COMMAND).
#include "data/rules/GuildTerms.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDZone.h"
#include "game/field/setting/VtTask_SettingField.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/CDMainMenu.h"
#include "game/items/CDInventory.h"
#include "game/mail/CDPostBox.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/book/CDQuest.h"
#include "generated/enums/eVtZoneState.h"
#include "generated/net/dbhome.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "generated/net/localaccount.h"

using CheatCommand = RES_CHEAT_COMMAND::Command;

// Adds the pets that the player has got from a cheat command.
static void AddPets(CDPetHouse& house, const VtDBPetHouse& stored) {
    // Goes by the pet's unique ID: a pet that the house already has keeps its present state, and
    // only missing ones are added.
    for (const auto& [petUid, pet] : stored.PetDic)
        if (!house.GetPet(petUid)) house.AddPet(pet);
}

// Updates `user` with the values that the cheat has changed in `stored`.
static void ApplyCheat(CDUser& user, CheatCommand command, const VtDBUser& stored) {
    using enum CheatCommand;
    // Each of these commands copies just its own currency and leaves the others alone, even if the
    // stored profile holds different values for them.
    if (const Box<VtDBProfile>& wallet = stored.Profile) {
        if (command == GetGold) user.Profile->SetGold(wallet->Gold);
        if (command == GetCash_free) user.Profile->SetCash_Free(wallet->Cash_Free);
        if (command == GetHeart) user.Profile->SetHeart(wallet->Heart);
        if (command == GetStarJewel) user.Profile->SetStarJewel(wallet->StarJewel);
    }
    // The range tests rely on the order of the enum: a command placed between GetItem and
    // GetAllEatableItems counts as an item command. The same holds for the level commands from
    // SetUserLevel to AddCraftingExp.
    const bool changesItems = (command >= GetItem && command <= GetAllEatableItems) ||
                              command == AddInventorySlotCount || command == RemoveItem;
    // Some items are experience points, so new items can raise the player's level.
    const bool changesLevel = changesItems || (command >= SetUserLevel && command <= AddCraftingExp);
    if (changesItems) user.SetInventoryByDB(stored.Inventory);
    if (changesItems && stored.PostBox) user.PostBox->SetByDB(*stored.PostBox);
    if (changesItems && stored.PetHouse) AddPets(*user.PetHouse, *stored.PetHouse);
    if (changesItems && stored.Profile) user.Profile->SetByDB(*stored.Profile);  // some items are money
    if (changesLevel && stored.LevelInfo) {
        user.LevelInfo->SetByDB(*stored.LevelInfo);
        // Runs after SetByDB, so that it works with the new level data.
        user.LevelInfo->LateUpdateLevelInfo();
        // Follows the stored level both ways: the guild opens at exactly EntryLevel, and closes
        // again if a cheat sets a lower level.
        CDMainMenu::Get()->SetIsOpenGuild(stored.LevelInfo->UserLevel >= GuildTerms::EntryLevel);
        // Matters for the level commands; an item command has already taken over the whole profile
        // above.
        if (stored.Profile) user.Profile->SetCash_Free(stored.Profile->Cash_Free);  // a level-up adds gems
    }
    if ((changesLevel || command == QuestAdd) && stored.Quest) user.Quest->SetByDB(*stored.Quest);
}

// Opening zones goes through the home and works from the reply's zone list, even without a stored
// user. Other commands need the stored user and change nothing of the player without it.
// LateUpdateInfo comes last in either case, when all new values are in place.
void CDUser::UpdateByCheat(const RES_CHEAT_COMMAND& res) {
    if (res.cheatCommand == CheatCommand::ZoneOpen) {
        Home->UpdateByCheatZoneOpen(res);
        // Objects in the new zones change the decoration points.
        if (res.dbUser && res.dbUser->Profile) Profile->SetByDB(*res.dbUser->Profile);
    } else if (res.dbUser) {
        ApplyCheat(*this, res.cheatCommand, *res.dbUser);
    }
    LateUpdateInfo();
}

// Looks through the zones of every stored field and returns null if none has the ID. `stored.Home`
// must not be null; the caller checks it. The result points into the reply, so it must not be kept
// beyond it.
static const VtDBZone* FindZone(const VtDBUser& stored, int32_t zoneId) {
    for (const auto& [fieldKey, field] : stored.Home->FieldDic)
        for (const auto& [key, zone] : field.ZoneDic)
            if (zone.Zone_ID == zoneId) return &zone;
    return nullptr;
}

void CDHome::UpdateByCheatZoneOpen(const RES_CHEAT_COMMAND& res) {
    for (const auto& [zoneId, objects] : res.zoneOpenDic) {
        const auto field = GetFieldByZoneID(zoneId);
        const auto zone = GetZone(zoneId);
        // An unknown zone is skipped, and the remaining ones are still opened.
        if (!field || !zone) continue;
        const VtDBZone* record = res.dbUser && res.dbUser->Home ? FindZone(*res.dbUser, zoneId) : nullptr;
        if (record) zone->SetByDB(*field, *record);
        // Set after SetByDB, so the zone ends up open whatever state the record holds, and also if
        // there is no record.
        zone->ZoneState = eVtZoneState::Opened;
        field->UpdateByUnLockFieldObjects(objects);
    }
}

// Walks the same zone list as CDHome::UpdateByCheatZoneOpen, but only unlocks the listed objects,
// each by its unique key. The zones' own data is updated there.
VtTask_SettingZoneState::VtTask_SettingZoneState(std::shared_ptr<CDField> field, const RES_CHEAT_COMMAND& res)
    : CurrentField(std::move(field)) {
    for (const auto& [zoneId, records] : res.zoneOpenDic)
        for (const VtDBFieldObject& record : records) Unlock(record.FieldObject_UniqueKey);
}
