// Makes requests fail. The game must then show what the server has, and the player must be able to go on.
#include "game/dress/DressTest.h"
#include "generated/data/DBC_CharPartData.h"
#include "net/VtNetwork.h"

using namespace testing;

namespace {

// The parameter is the way a request fails; it goes into the script's "fail" step.
class DressFailureTest : public DressTest, public WithParamInterface<const char*> {};

TEST_P(DressFailureTest, AfterAFailedRequestTheGameShowsWhatTheServerHas) {
    const std::pair<const char*, std::function<void()>> actions[] = {
        {"save",
         [&] {
             TryOn(dress);
             MarkForSale(bob);
             Room().OnCharPreviewItemEquip();
         }},
        {"body",
         [&] {
             Room().SetScene(DressRoomSceneType::CHARACTER_EDIT);
             Room().SelectPartItem(*DBC_CharPartData::GetData(6103, true));
             Room().OnCharPreviewItemEquip();
         }},
        {"list", [] { VtTask::Request(VtRequest::_GetAvatarList()); }},
        {"buy", [] { VtTask::Request(VtRequest::_AvatarSlotExpand(MakeBoy())); }},
        {"rename", [] { VtTask::Request(VtRequest::_AvatarNameChange(1, "Mori")); }},
        {"undress", [] { VtTask::Request(VtRequest::_UnequipAllAvatarEquipedItem(1)); }},
        {"switch", [] { VtTask::Request(VtRequest::_CharChange(2)); }},
        {"replace perfume", [] { VtTask::Request(VtRequest::_UsePerfume(cheerful, rose)); }},
        {"remove perfume", [] { VtTask::Request(VtRequest::_RemovePerfume(breeze)); }}};
    Start();
    // The actions need this stock: avatar 2 for "switch", rose for "replace perfume" and breeze
    // for "remove perfume".
    Ask(VtRequest::_AvatarSlotExpand(MakeBoy()));
    for (const int32_t perfume : {rose, breeze}) Ask(VtRequest::_UsePerfume(perfume, 0));
    Play("restart");
    AllowError("GameServerError");
    for (const auto& [name, act] : actions) {
        SCOPED_TRACE(name);
        // Opening the room again before each action also shows that the failure before it didn't
        // block the player. The Open after the loop does this for the last action.
        Open();
        const size_t spoiled = Server().CountSpoiled();
        Play(std::string("fail ") + GetParam());
        act();
        PlayOn();
        // Exactly one more spoiled request proves that the action really met the failure; without
        // this check, an action that sent nothing would pass.
        EXPECT_EQ(Server().CountSpoiled(), spoiled + 1);
        EXPECT_THAT(Differences(), IsEmpty());
    }
    Open();
}

INSTANTIATE_TEST_SUITE_P(, DressFailureTest, Values("INVALID_ITEM", "silent", "drop"));

TEST_F(DressTest, TheServerRefusesWhatIsNotAllowed) {
    AllowError("");
    Start();
    Ask(VtRequest::_UsePerfume(rose, 0));
    // Maps an item id to the key of the player's record, and keeps 0 as "none".
    const auto key = [](int32_t itemId) { return itemId ? Owned(itemId)->Item_UniqueKey : 0; };

    // The glasses go into slot 1, which the pin holds; the straw hat goes beside the pin, which it
    // would have to replace; slot 5 is past the four accessory slots; a dress takes no accessory
    // slot; a dress that isn't worn can't come off; and neither the worn pin nor the dress being
    // put on can be sold.
    const struct {
        int32_t off, on, slot, sold;
    } outfits[] = {{0, glasses, 1, 0}, {0, strawHat, 2, 0}, {0, glasses, 5, 0},  {0, dress, 1, 0},
                   {dress, 0, 0, 0},   {0, dress, 0, pin},  {0, dress, 0, dress}};
    for (const auto& [off, on, slot, sold] : outfits) {
        CharChangeEquipReq req;
        ChangingEquipmentInfo& change = req.chagedEquipments.emplace_back();
        change.oldItemId = key(off), change.newItemId = key(on), change.newSlot = slot;
        if (sold) req.sellDressroomItemIds.push_back(key(sold));
        EXPECT_TRUE(IsRefused(req)) << off << " " << on << " " << slot << " " << sold;
    }
    for (const auto& [type, part] : {std::pair(6, 200), {5, 6201}, {5, 5102}, {7, 1}, {-1, 1}}) {
        CharChangePartReq req;
        req.charPartChangeInfos.Set(type, part);
        EXPECT_TRUE(IsRefused(req)) << type << " " << part;
    }
    // With rose in use, cheerful is refused unless it replaces rose, breeze can't replace sea,
    // which isn't in use, and a dress is no perfume.
    for (const auto& [used, removed] : {std::pair(cheerful, 0), {breeze, sea}, {dress, 0}}) {
        UseItemBuffReq req;
        req.itemId = used, req.removeItemId = removed;
        EXPECT_TRUE(IsRefused(req)) << used << " " << removed;
    }
    EXPECT_TRUE(IsRefused(CharChangePartReq()) && IsRefused(CharChangeReq()) && IsRefused(AvatarSlotExpandReq()));
}

}  // namespace
