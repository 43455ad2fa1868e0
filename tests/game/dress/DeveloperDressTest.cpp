// Tests the dress room in the developer mode. The tests themselves answer the client's requests.
#include "game/AnswerLocally.h"
#include "game/dress/DressTest.h"
#include "game/dress/dye/VtUIWindowDyeMain.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/localitems.h"
#include "net/VtNetwork.h"

namespace {

// Plays against answers given inside the game: AnswerLocally fills the reply to one kind of
// request, and what the reply leaves out the client has to work out itself.
class DeveloperDressTest : public DressTest {
protected:
    void SetUp() override {
        Open();
        VtNetwork::Kind = eVtNetworkKind::Client;
    }
    void TearDown() override { StopAnsweringLocally(); }
};

TEST_F(DeveloperDressTest, AnOutfitKeepsItsSlotsAndABodyCostsItsPrice) {
    const int64_t gold = Me().Profile->Gold(), cash = Me().Profile->Cash();
    for (const int32_t item : {dress, glasses, scarf}) TryOn(item);
    MarkForSale(bob);
    // The gold from the sale is the reply's addGold, not a price the client adds up, hence gold +
    // 7 below. The body's price of 20 is taken off though its reply is left at its defaults.
    AnswerLocally<Req_CharEquipChange>([](Res_CharEquipChange& res) { res.addGold = 7; });
    Play("wait 1\n tap Dressroom_main/Save");
    EXPECT_EQ(OutfitOf(*Me().Char), (Outfit{0, 0, dress, pin, glasses, scarf, 0}));
    EXPECT_FALSE(Me().Inventory->IsHaveUniqItem(bob));

    AnswerLocally<Req_CharPartChange>();
    Play("tap Dressroom_main/ToLooks\n tap BodyPartSlot[2]\n tap Dressroom_main/Apply\n tap Cash_Pay_Ask/Ok");
    EXPECT_EQ(std::tuple(Me().Char->Char_ID(), Me().Profile->Gold(), Me().Profile->Cash()),
              std::tuple(200, gold + 7, cash - 20));
    EXPECT_EQ(Owned(dress)->AvatarId, 0);
}

TEST_F(DeveloperDressTest, APerfumeIsWornUnlessTheReplyRefuses) {
    // The refusal must come first: after a success, rose would already be worn, and the check for
    // the refusal would fail.
    for (const auto result : {RES_USE_PERFUME::eResult::NotPerfumeItem, RES_USE_PERFUME::eResult::Success}) {
        AnswerLocally<REQ_USE_PERFUME>([&](RES_USE_PERFUME& res) {
            res.Result = result;
            VtDBPerfumeSlot& slot = res.Perfume.Make().Slots[1];
            slot.ItemId = rose;
            slot.EndTime = VtTimeSystem::UtcNow() + std::chrono::hours(1);
        });
        Ask(VtRequest::_UsePerfume(rose, 0));
        EXPECT_EQ(Me().Perfume->GetItemIDList().Contains(rose), result == RES_USE_PERFUME::eResult::Success);
    }
    // The perfume lasts one hour, 3600 seconds; the margin covers the time the test itself takes.
    EXPECT_NEAR(Me().Perfume->Slot1->RealRemainSeconds(), 3600, 10);
}

TEST_F(DeveloperDressTest, TheClientChoosesADyesColourAtRandom) {
    const auto dye = Me().Inventory->GetStackItem(6024);
    const int32_t dyes = dye->Item_Count();
    AnswerLocally<Req_ItemColorChange>();
    VtUIMode::WindowDyeMain()->OpenDyeItemUI(dye, Owned(dress), false);
    Settle();
    Play("tap Dye_Main/Areas/Second\ntap Dye_Main/Card/Dye\ntap Dye_Ready/Body/Dye\nuntil Dye_Result");
    // Any of these four colours is right, because the reply names none. The second area is stored
    // as colour B, and one dye is used up.
    EXPECT_THAT(Owned(dress)->SkinColorIdB(), testing::AnyOf(114, 115, 116, 119));
    EXPECT_EQ(dye->Item_Count(), dyes - 1);
}

}  // namespace
