// Tests VtObjectHandler with the real animated figures, in the running game.
#include "core/scene/VtGameLayer.h"
#include "core/scene/VtUtilTemplate.h"
#include "engine/skeleton/Timeline.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIWidget.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDChar.h"
#include "game/dress/CDEquipItem.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/GameTest.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_AnimationLists.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/data/DBC_PetData.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_ItemCharSkinType.h"

namespace {

using enum VtObjectHandler_eDisplay;

// Each test starts the game in SetUp, builds handlers with Make and judges a figure by what
// reaches its mesh. The texture coordinates from Drawn serve as a fingerprint of a look, so two
// looks can be compared without pictures. A handler has to have a current skeleton before it is
// given to Drawn, which dereferences it unchecked.
class HandlerTest : public GameTest {
protected:
    void SetUp() override { Start(); }

    static VtObjectHandler& Make(VtObjectHandler::eDisplay kind, int32_t id = 0) {
        // The node stays inactive until all fields are set, because activation is what makes the
        // handler spawn its figure from them. With the default id 0, an Npc handler gets no figure
        // yet.
        Node& node = Node::CreateInactive("Handler");
        node.SetLayer(VtGameLayer::UI);
        auto& handler = node.Add<VtObjectHandler>();
        handler.DisplayType = kind;
        // The id goes into both fields, and the display type decides which of them counts.
        handler.DisplayNpcID = handler.DisplayPetID = id;
        handler.IsUniqueRoomChar = kind == MyChar;
        node.SetActive(true);
        return handler;
    }
    // Waits until the figure is drawn, and returns its texture coordinates. Each look has different coordinates.
    auto Drawn(VtObjectHandler& handler) {
        const SkeletonAnimation& skeleton = *handler.SkelAnimControl()->CurrentSkeleton();
        // A mesh left from the previous look would satisfy the condition below at once, so some
        // frames have to pass before it is asked.
        Play("wait 0.1");
        Until([&] { return skeleton.GetMesh() && !skeleton.GetMesh()->vertices.empty(); });
        // The return type is deduced as a value, so the caller keeps a copy that later frames
        // cannot change.
        return skeleton.GetMesh()->uvs;
    }
};

}  // namespace

TEST_F(HandlerTest, EverythingThatCanBeWornIsSeen) {
    VtObjectHandler& handler = Make(CloneMyChar);
    CDChar& me = *CDUser::Mine()->Char;
    me.ClearEquip();
    handler.InitCharObject();
    // The undressed figure is the baseline that each item is compared with.
    const auto plain = Drawn(handler);
    int count = 0;
    for (const Row<DBC_ItemData> item : DBC_ItemData::GetAll()) {
        if (item->ItemType != Ref_ItemType::CLOTHITEM || item->SkinType == Type_ItemCharSkinType::EYE) continue;
        auto worn = std::make_shared<CDEquipItem>();
        worn->SetByDB(item->ItemId, 0, 0);
        // Taking off the previous item first leaves one item on, so a difference from the baseline
        // comes from this item alone.
        me.ClearEquip();
        me.AddEquip(CDChar::GetItemEquipType(item), worn);
        // The figure is refreshed through the static call for its display type, not through the
        // handler itself.
        VtObjectHandler::InitObjectAll(CloneMyChar);
        EXPECT_NE(Drawn(handler), plain) << item->SkinName;
        ++count;
    }
    // Without this, an empty table or a filter that skips all rows would let the test pass with
    // nothing compared.
    EXPECT_GT(count, 50);
}

// Looks gathers the fingerprint of each figure so far, and a new one must not be among them.
// Villagers and pets share the list, so a pet that looks like a villager fails as well.
TEST_F(HandlerTest, VillagersAndPetsHaveLooksOfTheirOwn) {
    std::vector<decltype(Mesh::uvs)> looks;
    const auto expectNew = [&](VtObjectHandler& handler, int32_t id) {
        // In a lambda, ASSERT_TRUE leaves only the lambda. A figure that is missing is reported
        // and the loops go on with the next id.
        ASSERT_TRUE(handler.mCharObject) << id;
        const auto look = Drawn(handler);
        EXPECT_EQ(std::ranges::count(looks, look), 0) << id;
        looks.push_back(look);
    };
    for (const Row<DBC_NpcData> npc : DBC_NpcData::GetAll()) expectNew(Make(Npc, npc->NpcId), npc->NpcId);
    // One handler serves all pets and is respawned for each, while each villager gets a handler of
    // its own.
    VtObjectHandler& pet = Make(Pet);
    for (const Row<DBC_PetData> row : DBC_PetData::GetAll()) {
        // The three levels of a pet must differ from each other too. The failure message gives the
        // pet's id but not the level.
        for (const int32_t level : {1, 3, 5}) {
            pet.SpawnPetObjectInUI(row->PetId, level, eWidgetRectKind::Small);
            expectNew(pet, row->PetId);
        }
    }
}

// Each animation row is looked up on one figure: names that begin with "Pet_" on pet 1, the others
// on the player's clone. Then the resources named by its events are loaded.
TEST_F(HandlerTest, EveryAnimationOfCharactersIsThereWithItsSoundsAndEffects) {
    VtSkelAnimControl &person = *Make(CloneMyChar).SkelAnimControl(), &pet = *Make(Pet, 1).SkelAnimControl();
    for (const Row<DBC_AnimationLists> row : DBC_AnimationLists::GetAll()) {
        const std::string name = row->AnimName;
        const auto begins = [&](const char* with) { return name.starts_with(with); };
        // Rows with these prefixes are tried on neither figure.
        if (std::ranges::any_of(std::array{"farm_", "so_", "obj_", "hab_", "voy_"}, begins)) continue;
        const VtSkelAnimControl& figure = begins("Pet_") ? pet : person;
        using enum VtSkelAnimControl::eHaveAniResult;
        // A person needs the animation on the front and back skeletons, a pet on the front one
        // only. This is an ASSERT because the next line dereferences the animation it finds
        // without a check.
        ASSERT_EQ(figure.HaveAniResult(name), begins("Pet_") ? Front : Both) << name;
        for (const auto& timeline : figure.GetSkelFront()->GetSkeleton()->data->FindAnimation(name)->timelines) {
            // The cast gives null for timelines of other kinds, which are skipped.
            const auto* events = dynamic_cast<const VtSkel::EventTimeline*>(timeline.get());
            if (!events) continue;
            for (const auto& event : events->events) {
                if (event->TemplateName.empty()) continue;
                // Sounds and effects lie in different bundles, so the event type has to pick the
                // bundle or the name would be sought in the wrong one.
                const bool isSound = event->EventType == VtSkel::Event::eEventType::sfx_;
                EXPECT_TRUE(VtUtil::ResourcesLoad(event->TemplateName,
                                                  isSound ? eBundleNameType::Sound : eBundleNameType::effect))
                    << event->TemplateName;
            }
        }
    }
}

TEST_F(HandlerTest, ThePlayerHoldsAToolWhileTheAnimationsRowSaysSo) {
    VtObjectHandler& handler = Make(MyChar);
    const auto holdsTool = [&] {
        return handler.SkelAnimControl()->CurrentSkeleton()->GetSkeleton()->FindSlot("tool")->GetAttachment();
    };
    handler.SettingStartAnimInfo(Ref_AnimationLists::cut_tree, "item_axe");
    Play("wait 0.5");
    EXPECT_TRUE(holdsTool());
    // By now 2.5 seconds have passed since the start. The animation has ended, the figure is back
    // at "stand01", and the tool slot must be empty again.
    Play("wait 2");
    EXPECT_EQ(handler.SkelAnimControl()->CurrentAniStateName(), "stand01");
    EXPECT_FALSE(holdsTool());
}

// The steps build on each other: no id, first spawn, repeated spawn, new id, inactive and active
// again, and at last another display type.
TEST_F(HandlerTest, AFigureIsShownAsLongAsItsHandlerIsActive) {
    VtObjectHandler& handler = Make(Npc);
    EXPECT_FALSE(handler.mCharObject) << "no id yet";
    // There is no figure to play this yet. The handler keeps the animation and starts it when
    // SpawnObject makes the figure.
    handler.SettingStartAnimInfo(Ref_AnimationLists::walk01);
    handler.DisplayNpcID = 3;
    handler.SpawnObject();
    const Ref<VtObjectChar> first = handler.mCharObject;
    EXPECT_EQ(handler.SkelAnimControl()->CurrentAniStateName(), "walk01");
    // With the id unchanged, a second spawn keeps the existing object instead of replacing it.
    handler.SpawnObject();
    EXPECT_EQ(handler.mCharObject, first);

    handler.DisplayNpcID = 4;
    // InitCharObject builds the figure anew, so the changed id takes effect.
    handler.InitCharObject();
    EXPECT_EQ(handler.mCharObject->Char_ID, 4);

    // Deactivation drops the figure but keeps DisplayNpcID, so the figure is back as soon as the
    // node is active again, without another spawn call.
    handler.GetNode().SetActive(false);
    Play("wait 0.1");
    EXPECT_FALSE(handler.mCharObject);
    handler.GetNode().SetActive(true);
    ASSERT_TRUE(handler.mCharObject) << "the id was kept";

    // A new display type clears the figure and the old id, and moves the handler from the Npc list
    // to the Pet list.
    handler.SetDisplayType(Pet);
    EXPECT_FALSE(handler.mCharObject);
    EXPECT_EQ(handler.DisplayNpcID, 0);
    EXPECT_THAT(VtObjectHandler::GetHandlers(Npc), testing::IsEmpty());
    EXPECT_EQ(VtObjectHandler::GetHandlers(Pet).size(), 1u);
}

TEST_F(HandlerTest, ASubStateTintsTheFigure) {
    VtObjectHandler& handler = Make(CloneMyChar);
    VtUISubState& states = handler.GetNode().Add<VtUISubState>();
    VtUISubStateData dark("Dark");
    dark.StateObjects.emplace_back(&handler.GetNode());
    dark.StateObjects[0].mOption = VtUISubStateObj::eOption::UseColor;
    dark.StateObjects[0].mTintColor = {0.5f, 0.5f, 0.5f, 1};
    states.StateList.push_back(dark);
    // The same state is applied under both spawn options. Only UseColor lets the tint through, so
    // red is 0.5 there and stays 1 with UsePool.
    for (const auto option : {VtObjectHandler::eOption::UsePool, VtObjectHandler::eOption::UseColor}) {
        handler.SpawnOption = option;
        states.SetState("Dark", true);
        EXPECT_EQ(handler.DepthChecker()->GetSpriteVisibleColor(eVisibleColor::InGame).r,
                  option == VtObjectHandler::eOption::UseColor ? 0.5f : 1);
    }
}

TEST_F(HandlerTest, ACharacterTakesConsecutiveSortingOrdersAndLeavesAGap) {
    VtObjectHandler& handler = Make(Npc, 3);
    // From base 100 the character takes 101, both skeletons share 102, and the last order used is
    // 104. The handler then stands at 134, which leaves 30 free orders after the character.
    handler.SettingSortingOrder("Field", 100);
    EXPECT_EQ(handler.mCharObject->SortingOrder, 101);
    EXPECT_EQ(handler.mCharObject->SkelFront->GetOrder(), 102);
    EXPECT_EQ(handler.mCharObject->SkelBack->GetOrder(), 102);
    EXPECT_EQ(handler.mCharObject->MyLastSortingOrder, 104);
    EXPECT_EQ(handler.SortingOrder, 134);
    // A respawn must count from base 100 again. Counting on from 134 would put the character at
    // 135.
    handler.SpawnObject();
    EXPECT_EQ(handler.mCharObject->SortingOrder, 101) << "it does not climb with each spawn";
}

TEST_F(HandlerTest, AFigureInAListIsDrawnWithItsPanelAndClippedToIt) {
    Play("open Postbox_main");
    Panel* list = nullptr;
    for (Panel* panel : Panel::GetAll())
        if (panel->Clips() && !panel->GetDraws().empty()) list = panel;
    ASSERT_TRUE(list);
    const Ref<Template> part = Template::Read("Row", "from @builtin/Kit/Figure shows=Npc size=500 at=0,-300\n");
    Node& row = part->Copy(&list->GetNode());
    row.SetLayer(VtGameLayer::UI);
    VtObjectHandler& handler = *row.Get<VtObjectHandler>();
    // The clipping panel, id and animation are all set before the spawn, so the figure starts with
    // them.
    handler.SetClippingRect(list);
    handler.DisplayNpcID = 3;
    handler.SettingStartAnimInfo(Ref_AnimationLists::love01);
    handler.SpawnObject();
    Drawn(handler);
    Play("wait 0.5\nshot figure-in-list.png");

    const SkeletonAnimation& figure = *handler.mCharObject->SkelFront;
    EXPECT_EQ(figure.WidgetDrawRectClipCount(), 1);
    for (const Panel* panel : Panel::GetAll())
        for (const auto& draw : panel->GetDraws())
            EXPECT_EQ(draw->GetOrder() < figure.GetOrder(), panel->GetDepth() <= list->GetDepth())
                << panel->GetNode().name;
}
