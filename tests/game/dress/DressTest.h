// The running game with Account::Rich, for tests of the dress room, the avatars and the perfumes.
#pragma once

#include "core/state/VtGameStatus.h"
#include "core/tasks/VtTask.h"
#include "game/AgreeUntilQuiet.h"
#include "game/dress/CDAvatarPreset.h"
#include "game/dress/CDEditModeCharacterEquip.h"
#include "game/dress/CDEquipItem.h"
#include "game/dress/CDPerfume.h"
#include "game/dress/room/VtUIWindowDressRoom.h"
#include "game/dress/VtRequestAvatar.h"
#include "game/dress/VtRequestPerfume.h"
#include "game/edit/CDEditMode.h"
#include "game/GameTest.h"
#include "game/items/CDInventory.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/enums/eVtUIMode.h"
#include "net/VtNetwork.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/window/VtUIMode.h"

class DressTest : public GameTest {
protected:
    using eEquip = VtDBChar_eEquip;
    using Outfit = std::vector<int32_t>;  // the items of the seven slots; 0 for none

    // Things to wear. Account::Rich owns one of each. The pin is worn in the first accessory slot, and only girls can
    // wear it.
    static constexpr int32_t pin = 3901, dress = 7002, farmerChecks = 7007, bob = 7201, strawHat = 7101, scarf = 7103,
                             backpack = 7104, glasses = 7108, earmuffs = 7114;
    // Perfumes. `rose` and `cheerful` can't be worn together, and `sea` never runs out.
    static constexpr int32_t rose = 6011, cheerful = 6012, breeze = 6013, forest = 6014, sea = 6015;

    DressTest() { LogIn(Account::Rich); }

    static CDUser& Me() { return *CDUser::Mine(); }
    static VtUIWindowDressRoom& Room() { return *VtUIMode::WindowDressRoom(); }
    static CDEditModeCharacterEquip& Look() { return VtUIWindowDressRoom::EditLook(); }
    static CDInventory::Unique Owned(int32_t itemId) { return Me().Inventory->GetUniqItemByItemID(itemId).at(0); }
    static Outfit OutfitOf(const CDChar& look) {
        Outfit outfit(7);
        for (const auto& [slot, worn] : look.EquipItems()) outfit[size_t(slot)] = worn->Item_ID;
        return outfit;
    }

    void Open() { Play("tap Room_Hud_Menu/Wardrobe"); }
    static void TryOn(int32_t itemId) { Room().ItemEquip(Owned(itemId), eEquip::Max, false); }
    static bool MarkForSale(int32_t itemId) {
        Room().ShowItemInfo(Owned(itemId));
        return Room().AddItemSell();
    }
    void Ask(Routine request) {
        VtTask::Request(std::move(request));
        Settle();
    }
    // Closes the messages that a failed request has opened, and returns to the home.
    void PlayOn() {
        AgreeUntilQuiet(game);
        VtUIMode::Begin(eVtUIMode::Room, VtUIMode::useWindowTask);
        VtUIWindow::CloseWindow(VtUIMode::WindowNickNameChange().GetWindow());
        Settle();
    }
    // A boy, as the second avatar.
    static std::shared_ptr<CDAvatar> MakeBoy() {
        auto avatar = std::make_shared<CDAvatar>();
        avatar->SetAvatarName("Tom");
        for (int32_t type = 0; const int32_t part : {1201, 2200, 3201, 4201, 5201, 6201, 200})
            avatar->SetPartId(Type_CharPartType(type++), part);
        return avatar;
    }

    static std::string ColorsOf(const CDInventoryUniqItem& item) {
        return Format("{0}/{1}", item.SkinColorIdA(), item.SkinColorIdB());
    }
    // Describes the player's money, items, clothes, look and perfumes, as the client has them.
    static std::multiset<std::string> ClientState() {
        const CDUser& me = Me();
        const CDChar& look = *me.Char;
        std::multiset<std::string> facts{
            Format("money {0} {1} {2}", me.Profile->Gold(), me.Profile->Cash(), me.Profile->Heart()),
            Format("avatar {0} {1} {2} {3}", me.Avatar->AvatarId, look.Char_ID(), look.BodyColorDataID(),
                   look.FaceSkinDataID())};
        for (const auto& stack : me.Inventory->StackItemList)
            facts.insert(Format("stack {0} {1}", stack->Item_ID, me.Inventory->GetStackItemCount(stack->Item_ID)));
        for (const auto& item : me.Inventory->UniqItems())
            facts.insert(Format("clothes {0} {1} {2}", item->Item_UniqueKey, item->AvatarId, ColorsOf(*item)));
        for (const auto& [slot, worn] : look.EquipItems())
            facts.insert(
                Format("worn {0} {1} {2}", worn->Item_UniqueKey, std::max(int32_t(slot) - 2, 0), ColorsOf(*worn)));
        for (const int32_t itemId : me.Perfume->GetItemIDList()) facts.insert(Format("perfume {0}", itemId));
        return facts;
    }
    std::multiset<std::string> ServerState() {
        const UserInfo& info = *Player().info;
        const UserAvatar& avatar = *info.userAvatar;
        std::multiset<std::string> facts{Format("money {0} {1} {2}", info.gameData->gold,
                                                info.gameData->cashFree + info.gameData->cashPay, info.gameData->heart),
                                         Format("avatar {0} {1} {2} {3}", avatar.avatarId, avatar.characterId,
                                                avatar.bodyColorId, avatar.faceSkinId)};
        for (const auto& [itemId, stack] : info.stackItemInventory)
            facts.insert(Format("stack {0} {1}", itemId, stack.count));
        for (const auto& [key, item] : info.dressroomItems) {
            CDInventoryUniqItem asShown;
            asShown.SetByDB(item);
            facts.insert(Format("clothes {0} {1} {2}", key, item.avatarId, ColorsOf(asShown)));
            if (item.avatarId == avatar.avatarId)
                facts.insert(Format("worn {0} {1} {2}", key, item.slot, ColorsOf(asShown)));
        }
        for (const auto& [itemId, perfume] : info.itemConsumingBuffs) facts.insert(Format("perfume {0}", itemId));
        return facts;
    }
    // Sends a request. Returns true if the server refused it and changed no data.
    template <class REQ>
    bool IsRefused(const REQ& req) {
        const auto before = ServerState();
        std::optional<Ref_CmdResult> result;
        VtNetwork::RequestNimbo(req, [&](Ref_CmdResult code, typename REQ::Reply&) {
            result = code;
            return eCommonResponse::PassThrough;
        });
        Until([&] { return result.has_value(); });
        return result != Ref_CmdResult::SUCCESS && ServerState() == before;
    }
    // The lines in which ClientState and ServerState differ.
    std::vector<std::string> Differences() {
        std::vector<std::string> differences;
        std::ranges::set_symmetric_difference(ClientState(), ServerState(), std::back_inserter(differences));
        return differences;
    }
};
