/*
 * Checks how a character's look is built from records, dyed, copied and previewed, against a small
 * set of tables that the tests bring along. The fixture opens these tables and fills a profile; a
 * test then feeds clothes into the look and reads back worn items, skin names and colours.
 * Expected values are worked out from the table rows, so a changed row can change what several
 * tests must expect.
 */
#include "engine/base/JsonMapper.h"
#include "game/dress/CDAvatar.h"
#include "game/dress/CDChar.h"
#include "game/dress/CDEditModeCharacterEquip.h"
#include "game/dress/CDEquipItem.h"
#include "game/dress/CDPreviewChar.h"
#include "game/dress/VtCharLookDefault.h"
#include "game/field/HomeTables.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/net/items.h"
#include "generated/net/player.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using eEquip = CDChar::eEquip;
using eParts = SkeletonRenderer_eParts;
using Dye = SkeletonRenderer_eDyeingPartKind;
using enum Type_ColorKindType;

enum : int32_t { Girl = 100, Boy = 200 };
// Each id has a row in ItemData below, except Unknown, which stands for a record whose item the
// tables don't know.
enum : int32_t { Wig = 1, Dress = 2, Gown = 3, Suit = 4, Hat = 5, Earring = 6, Chair = 7, Unknown = 99 };

// Each colour has ColorR = ColorId, so that DyeOf can tell the colour's id.
const std::string Tables = R"(
    INSERT INTO CharData (CharId, DefaultHairSkinPartId, DefaultFaceSkinPartId) VALUES (100, 11, 13), (200, 21, 23);
    INSERT INTO CharPartData (CharPartId, CharPartType, ReqBodyType, IsCreate, DefaultCharId, DefaultHairSkin, DefaultFaceSkin,
                              DefaultHairColorId, DefaultClothSkinColorAMeterialType) VALUES
        (1, 6, 100, 1, 100, '', '', 0, 0), (11, 1, 100, 1, 0, 'bob', '', 0, 5), (12, 2, 100, 1, 0, '', '', 30, 0),
        (13, 5, 100, 0, 0, '', 'round', 0, 0), (21, 1, 200, 1, 0, 'crew', '', 0, 1);
    INSERT INTO ColorListData (ColorId, ColorR, ColorA, CustomColorId) VALUES (7, 7, 255, 0), (12, 12, 255, 4),
        (30, 30, 255, 0), (40, 40, 255, 0);
    INSERT INTO ItemData (ItemId, Name_Kor, ItemType, SkinType, SkinName, ReqBodyType, AccPartType, IsSkinColorA, SkinColorAId,
                          SkinColorAMeterialType, SkinColorBMeterialType, BuffID, BuffValue, IsShow) VALUES
        (1, 'wig', 3, 1, 'wig', '100', 0, 0, 40, 1, 6, '9', '2', 1), (2, 'dress', 3, 3, 'dress', '100', 0, 1, 40, 3, 4, '9|9', '3|4', 1),
        (3, 'gown', 3, 3, 'gown', '100', 0, 0, 0, 3, 3, NULL, NULL, 0), (4, 'suit', 3, 3, 'suit', '200', 0, 0, 0, 3, 3, NULL, NULL, 1),
        (5, 'hat', 3, 10, 'hat', '100|200', 1, 0, 0, 3, 3, NULL, NULL, 1), (6, 'ring', 3, 10, 'ring', '100', 2, 0, 0, 6, 6, NULL, NULL, 1),
        (7, 'chair', 2, 0, '', NULL, 0, 0, 0, 0, 0, NULL, NULL, 1);
    INSERT INTO NpcData (NpcId) VALUES (5), (12);
)";

UserDressroomItem Cloth(int64_t key, int32_t itemId, int32_t slot = 0, int32_t avatarId = 0) {
    UserDressroomItem record;
    record.id = key;
    record.itemId = itemId;
    record.slot = slot;
    record.avatarId = avatarId;
    return record;
}

std::map<eEquip, int32_t> OutfitOf(const CDChar& look) {
    std::map<eEquip, int32_t> outfit;
    for (const auto& [slot, worn] : look.EquipItems()) outfit[slot] = worn->Item_ID;
    return outfit;
}

// The id of a part's colour (255 for white), and the part's material.
std::pair<int, Type_ColorKindType> DyeOf(const ICharLook& look, Dye part) {
    const VtDyeingPartsInfo& info = look.GetDyeingPartsInfos()[size_t(part)];
    // Rounding undoes the float division: colour 7 times 255 may come back just short of 7, which
    // a plain cast would cut to 6. Ids must stay below 255, because white reads as 255.
    return {int(std::lround(info.compareColor.r * 255)), info.colorKind};
}

class CharModel : public ModelTest {
protected:
    void SetUp() override {
        ModelTest::SetUp();
        Open(Tables);
        // These ids point at CharPartData rows: hair 11 is 'bob', hair colour 12 leads to ColorId
        // 30, and face 13 is 'round'.
        profile.characterId = Girl;
        profile.hairSkinId = 11;
        profile.hairColorId = 12;
        profile.faceSkinId = 13;
    }
    void Wear(const List<UserDressroomItem>& clothes) { look.SetByDB(&profile, clothes); }

    UserProfile profile;
    CDChar look;
};

TEST_F(CharModel, TellsTheRendererItsSkinsAndColours) {
    EXPECT_THAT(DyeOf(look, Dye::Hair_Acc), Pair(255, HAIR));
    Wear({});
    // Hair colour part 12 has DefaultHairColorId 30, and hair part 11 has material 5, which reads
    // as SILK. Both apply as long as no wig is worn.
    EXPECT_THAT(DyeOf(look, Dye::Hair), Pair(30, SILK));
    EXPECT_THAT(DyeOf(look, Dye::Hair_Acc), Pair(255, SILK));
    EXPECT_THAT(DyeOf(look, Dye::Acc4_Zaccb), Pair(255, CLOTH));
    EXPECT_EQ(look.GetSkinName(eParts::hair), "bob");
    EXPECT_FALSE(look.GetSkinName(eParts::accessory3).IsNone());
    EXPECT_TRUE(look.GetSkinName(eParts::attached).IsNone());

    UserDressroomItem wig = Cloth(1, Wig), dress = Cloth(2, Dress);
    wig.skinColorIdB = 12;
    dress.skinColorIdA = 7;
    Wear({wig, dress, Cloth(3, Earring, 3)});
    // The wig gives buff 9 the value 2, and the dress lists buff 9 twice, with 3 and 4. All of
    // them add up: 2 + 3 + 4 = 9.
    EXPECT_EQ(look.GetBuffValue(Ref_BuffDesc(9)), 9);
    EXPECT_EQ(look.GetSkinItemID(eParts::accessory3), Earring);
    // The snapshot is taken before the look turns into an NPC. It must keep the player's values
    // afterwards, so it may not read them from the look later.
    const VtCharLookDefault snapshot(look);
    look.SetByNpcPlayerID("npc.12");

    EXPECT_THAT(DyeOf(snapshot, Dye::Hair), Pair(40, HAIR));
    EXPECT_THAT(DyeOf(snapshot, Dye::Hair_Acc), Pair(12, METAL));
    EXPECT_EQ(snapshot.GetDyeingPartsInfos()[size_t(Dye::Hair_Acc)].customIndex, 4);
    EXPECT_THAT(DyeOf(snapshot, Dye::CA), Pair(7, CLOTH));
    EXPECT_THAT(DyeOf(snapshot, Dye::CB), Pair(255, LEATHER));
    EXPECT_THAT(DyeOf(snapshot, Dye::Acc3_Zacca), Pair(255, METAL));
    EXPECT_EQ(snapshot.GetSkinName(eParts::hair), "wig");
    EXPECT_EQ(snapshot.GetSkinName(eParts::face), "round");
    EXPECT_THAT(DyeOf(look, Dye::CA), Pair(255, LEATHER));
    EXPECT_EQ(look.GetSkinName(eParts::hair), "");
}

TEST_F(CharModel, WearsWhatItsRecordsName) {
    // Only the dress and the earring remain: the gown finds Clothes taken, the hat names no
    // accessory slot, the chair is no clothing, and Unknown has no row. The refused gown is also
    // logged and reported.
    Wear({Cloth(1, Dress), Cloth(2, Gown), Cloth(3, Hat, 0), Cloth(4, Earring, 2), Cloth(5, Chair), Cloth(6, Unknown)});
    EXPECT_THAT(OutfitOf(look), ElementsAre(Pair(eEquip::Clothes, Dress), Pair(eEquip::Accessory2, Earring)));
    EXPECT_THAT(crashLog, ElementsAre("[ oldItemID = 2, oldItemName = dress, newItemID = 3, newItemName = gown ]"));
    EXPECT_THAT(crashReports, ElementsAre("CDChar.EquipItem ContainsKey = Clothes"));

    const Dict<int64_t, UserDressroomItem> owned{{1, Cloth(1, Dress, 0, 1)}, {2, Cloth(2, Gown, 0, 2)}};
    UserAvatar active;
    active.avatarId = 2;
    look.SetByDB(&profile, owned, &active);
    // An empty dictionary doesn't undress the look while an avatar is given; without an avatar,
    // the worn clothes are cleared.
    look.SetByDB(&profile, {}, &active);
    EXPECT_THAT(OutfitOf(look), ElementsAre(Pair(eEquip::Clothes, Gown)));
    look.SetByDB(&profile, owned, nullptr);
    EXPECT_THAT(OutfitOf(look), IsEmpty());

    CDAvatar preset;
    preset.CharacterId = Boy;
    std::vector<std::shared_ptr<CDInventoryUniqItem>> items;
    for (const auto& [key, record] : owned)
        items.emplace_back(std::make_shared<CDInventoryUniqItem>())->SetByDB(record);
    // Setting a look from a preset doesn't check the body: the girl's gown sits on the boy, and
    // IsReqBodyType reports the mismatch.
    look.SetByDB(&preset, items);
    EXPECT_EQ(look.GetSkinName(eParts::clothes), "gown");
    EXPECT_TRUE(look.IsEquipItem(*items[1]));
    EXPECT_FALSE(look.IsReqBodyType(*items[1]));

    items[0]->SetByDB(Cloth(8, Hat));
    // A hat with slot 0 lands in Accessory1 here, unlike in SetByDB above. Equipping the worn gown
    // again and removing the unknown key 77 change nothing.
    look.ItemEquip(items[0].get());
    look.ItemEquip(look.GetSkinEquipItem(eEquip::Clothes).get());
    look.RemoveEquipByUniqueKey(77);
    EXPECT_THAT(OutfitOf(look), ElementsAre(Pair(eEquip::Clothes, Gown), Pair(eEquip::Accessory1, Hat)));
    look.RemoveEquipByUniqueKey(8);
    EXPECT_FALSE(look.IsEquipItemId(Hat));
}

TEST_F(CharModel, TravelsAsAFeedRecordAndSurvivesForgedOnes) {
    UserDressroomItem wig = Cloth(1, Wig);
    wig.skinColorIdB = 12;
    Wear({wig});
    const std::string json = JsonMapper::ToJson(look.GetGameFeedAvatar());
    EXPECT_EQ(json,
              R"({"CI":100,"EC":0,"HS":11,"HC":12,"CS":0,"BC":0,"FS":13,"Equips":{"0":{"ID":1,"CA":0,"CB":12}}})");

    // Slots 7 and -1 lie outside the outfit and item 99 has no row, so all three entries must be
    // dropped. The look then writes the same JSON as before.
    GameFeed_Avatar record = *JsonMapper::ToObject<GameFeed_Avatar>(json);
    record.Equips.Set(2, {.ID = Unknown});
    record.Equips.Set(7, {.ID = Hat});
    record.Equips.Set(-1, {.ID = Hat});
    CDChar seen;
    seen.SetByDB(&record);
    EXPECT_EQ(JsonMapper::ToJson(seen.GetGameFeedAvatar()), json);
    EXPECT_THAT(DyeOf(seen, Dye::Hair), Pair(40, HAIR));

    record.CI = 300;
    record.HS = 31;
    seen.SetByDB(&record);
    EXPECT_EQ(seen.Char_ID(), Girl);
    EXPECT_EQ(seen.GetSkinName(eParts::hair), "bob");
}

TEST_F(CharModel, ReadsNpcIdsAndMakesUpAvatars) {
    // Empty pieces between the dots are skipped. A wrong prefix, a missing or non-numeric id and
    // one too large for int32_t lead to NPC 5.
    const std::pair<const char*, int32_t> cases[] = {{"npc.12", 12}, {".npc..12.x", 12}, {"npc", 5},
                                                     {"npc.mo", 5},  {"pet.12", 5},      {"npc.99999999999", 5}};
    for (const auto& [playerId, npcId] : cases) {
        look.SetByNpcPlayerID(playerId);
        EXPECT_EQ(look.GetCharID(), npcId) << playerId;
    }

    const auto random = CDChar::MakeRandomChar();
    // The tables leave one choice per part, which makes the random result testable. The gown has
    // IsShow 0, the suit fits body 200, and face 13 has IsCreate 0, so the face id is 0.
    EXPECT_THAT((std::array{random->Char_ID(), random->HairSkinDataID(), random->FaceSkinDataID()}),
                ElementsAre(Girl, 11, 0));
    EXPECT_THAT(OutfitOf(*random), ElementsAre(Pair(eEquip::Hair, Wig), Pair(eEquip::Clothes, Dress)));
}

TEST_F(CharModel, AWorkingCopyLeavesThePlayerAlone) {
    Wear({Cloth(1, Dress)});
    CDEditModeCharacterEquip copy;
    copy.Init(look);
    // The copy must own its items. If it shared them with the look, this dye would recolour the
    // player's dress too.
    copy.GetSkinEquipItem(eEquip::Clothes)->SetSkinColorIdA(7);
    EXPECT_THAT(DyeOf(copy, Dye::CA), Pair(7, CLOTH));
    EXPECT_THAT(DyeOf(look, Dye::CA), Pair(40, CLOTH));

    // The body it already has and the unknown body 300 change nothing; body 200 brings its own
    // default hair 21 and drops the dress, which fits body 100.
    copy.SetBodyType(Girl);
    copy.SetBodyType(300);
    EXPECT_EQ(copy.GetSkinName(eParts::hair), "bob");
    EXPECT_TRUE(copy.IsEquipItemId(Dress));
    copy.SetBodyType(Boy);
    EXPECT_EQ(copy.GetSkinName(eParts::hair), "crew");
    EXPECT_THAT(OutfitOf(copy), IsEmpty());
}

TEST_F(CharModel, APreviewWearsTheItemOnABodyThatItFits) {
    Wear({Cloth(1, Wig)});
    CDPreviewChar preview;
    EXPECT_TRUE(preview.SetPreveiwItem(look, Dress, 7, 12));
    EXPECT_FALSE(preview.SetPreveiwItem(look, Chair));
    EXPECT_THAT(OutfitOf(preview), ElementsAre(Pair(eEquip::Hair, Wig), Pair(eEquip::Clothes, Dress)));
    EXPECT_THAT((std::array{DyeOf(preview, Dye::CA).first, DyeOf(preview, Dye::CB).first}), ElementsAre(7, 255));
    // The suit fits only body 200, so the preview changes body, and the wig, made for body 100,
    // falls away.
    EXPECT_TRUE(preview.SetPreveiwItem(look, Suit));
    EXPECT_EQ(preview.GetSkinName(eParts::hair), "crew");
    EXPECT_THAT(OutfitOf(preview), ElementsAre(Pair(eEquip::Clothes, Suit)));

    // The earring first replaces an earring already worn, even if an earlier slot is free: {0, 0,
    // 0, Earring} gives Accessory4. Otherwise it takes the first free slot, and with four hats it
    // takes Accessory1.
    const std::pair<std::array<int32_t, 4>, eEquip> cases[] = {{{Hat, Earring}, eEquip::Accessory2},
                                                               {{Hat, Hat, Hat, Hat}, eEquip::Accessory1},
                                                               {{0, Hat}, eEquip::Accessory1},
                                                               {{Hat, Hat}, eEquip::Accessory3},
                                                               {{0, 0, 0, Earring}, eEquip::Accessory4}};
    for (const auto& [worn, slot] : cases) {
        List<UserDressroomItem> clothes;
        for (int32_t i = 0; i < 4; ++i) clothes.push_back(Cloth(i + 1, worn[size_t(i)], i + 1));
        preview.SetByDB(&profile, clothes);
        const auto earring = preview.PreivewItemEquip(Earring);
        EXPECT_EQ(preview.GetSkinEquipItem(slot), earring) << int(slot);
    }
}

}  // namespace
