// The developer mode's requests, which the test answers in place of the device.
#include "core/Hooks.h"
#include "game/dress/DressTest.h"
#include "game/dress/dye/VtUIWindowDyeMain.h"
#include "game/InstallHooks.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/localitems.h"
#include "net/VtNetwork.h"

namespace {

class DeveloperDressTest : public DressTest {
protected:
    void SetUp() override {
        Open();
        VtNetwork::Kind = eVtNetworkKind::Client;
    }
    void TearDown() override {
        VtNetwork::Kind = eVtNetworkKind::Nimbo;
        InstallHooks();
    }

    // Answers the next requests with a reply that has their members of the same names, and what `fill` adds.
    template <class REQ>
    static void Answer(std::function<void(typename REQ::Reply&)> fill = [](auto&) {}) {
        Hooks::developerRequest = [fill](std::shared_ptr<Req_Base> req, std::shared_ptr<VtCommandFunction> func,
                                         double) {
            auto res = *JsonMapper::ToObject<typename REQ::Reply>(JsonMapper::ToJson(static_cast<REQ&>(*req)));
            fill(res);
            return Reply(func, JsonMapper::ToJson(res));
        };
    }
    static Routine Reply(std::shared_ptr<VtCommandFunction> func, std::string json) {
        co_await NextFrame();
        func->Execute(Ref_CmdResult::SUCCESS, json);
    }
};

TEST_F(DeveloperDressTest, AnOutfitKeepsItsSlotsAndABodyCostsItsPrice) {
    const int64_t gold = Me().Profile->Gold(), cash = Me().Profile->Cash();
    for (const int32_t item : {dress, glasses, scarf}) TryOn(item);
    MarkForSale(bob);
    Answer<Req_CharEquipChange>([](Res_CharEquipChange& res) { res.addGold = 7; });
    Play("wait 1\n tap Dressroom_main/Save");
    EXPECT_EQ(OutfitOf(*Me().Char), (Outfit{0, 0, dress, pin, glasses, scarf, 0}));
    EXPECT_FALSE(Me().Inventory->IsHaveUniqItem(bob));

    Answer<Req_CharPartChange>();
    Play("tap Dressroom_main/ToLooks\n tap BodyPartSlot[2]\n tap Dressroom_main/Apply\n tap Cash_Pay_Ask/Ok");
    EXPECT_EQ(std::tuple(Me().Char->Char_ID(), Me().Profile->Gold(), Me().Profile->Cash()),
              std::tuple(200, gold + 7, cash - 20));
    EXPECT_EQ(Owned(dress)->AvatarId, 0);
}

TEST_F(DeveloperDressTest, APerfumeIsWornUnlessTheReplyRefuses) {
    for (const auto result : {RES_USE_PERFUME::eResult::NotPerfumeItem, RES_USE_PERFUME::eResult::Success}) {
        Answer<REQ_USE_PERFUME>([&](RES_USE_PERFUME& res) {
            res.Result = result;
            VtDBPerfumeSlot& slot = res.Perfume.Make().Slots[1];
            slot.ItemId = rose;
            slot.EndTime = VtTimeSystem::UtcNow() + std::chrono::hours(1);
        });
        Ask(VtRequest::_UsePerfume(rose, 0));
        EXPECT_EQ(Me().Perfume->GetItemIDList().Contains(rose), result == RES_USE_PERFUME::eResult::Success);
    }
    EXPECT_NEAR(Me().Perfume->Slot1->RealRemainSeconds(), 3600, 10);
}

TEST_F(DeveloperDressTest, TheClientDrawsTheColourOfADye) {
    const auto dye = Me().Inventory->GetStackItem(6024);
    const int32_t dyes = dye->Item_Count();
    Answer<Req_ItemColorChange>();
    VtUIMode::WindowDyeMain()->OpenDyeItemUI(dye, Owned(dress), false);
    Settle();
    Play("tap Dye_Main/Areas/Second\ntap Dye_Main/Card/Dye\ntap Dye_Ready/Body/Dye\nuntil Dye_Result");
    EXPECT_THAT(Owned(dress)->SkinColorIdB(), testing::AnyOf(114, 115, 116, 119));
    EXPECT_EQ(dye->Item_Count(), dyes - 1);
}

}  // namespace
