// Tests how characters are created, placed on a field, hidden and returned to the pool.
#include "core/HookOverride.h"
#include "core/scene/VtUtilTemplate.h"
#include "data/GameTables.h"
#include "engine/asset/Messages.h"
#include "engine/scene/ManualEngine.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/VtCharLookDefault.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/setting/VtTask_SettingField.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/enums/eVtSettingFieldOption.h"

namespace {

using enum eVtSettingFieldOption;

// Builds a small world by hand: a field, and a handler with a character for the player and for the
// friend. The handlers are static, so SetUp() replaces whatever an earlier test left in them.
struct CharacterTest : GameTables {
    void SetUp() override {
        for (Ref<VtObjectHandler>* handler :
             {&VtObjectHandler::UniqueRoomCharHandler, &VtObjectHandler::UniqueRoomFriendHandler}) {
            *handler = Node::Create("Handler").Add<VtObjectHandler>();
            (*handler)->mCharObject = Node::Create("Character").Add<VtObjectChar>();
        }
        Node::Create("Field").Add<VtFieldTileMgr>();
    }

    // As a member, the engine exists before SetUp() creates nodes, and lasts until the test object
    // is destroyed.
    ManualEngine engine;
};

}  // namespace

TEST_F(CharacterTest, StandWhereTheyBelong) {
    // The field has no grid: no tile is free, and there is no door.
    VtFieldActionCtrl& exit = Node::Create("Exit").Add<VtFieldActionCtrl>();
    // With no free tile and no door, a character that is to be shown ends up attached to this
    // exit.
    VtFieldActionCtrl::msRoomOut_Host = exit;
    for (const eVtSettingFieldOption options :
         {None, CharIsShow | UsePrevCoord, CharIsShow | CharIsFirstSet, CharIsShow | FriendVisit | UsePrevCoord}) {
        // Without this, the handler attached in the previous round could satisfy the check below.
        exit.SetAttachedHandler(nullptr);
        const Ref<VtObjectHandler> other = VtObjectHandler::UniqueRoomFriendHandler;
        // A round without FriendVisit removes the friend's character, so the next round needs a
        // new one.
        other->mCharObject = Node::Create("Friend").Add<VtObjectChar>();
        VtObjectChar& me = *VtObjectHandler::UniqueRoomCharHandler->mCharObject;
        // Placing the character changes this to "stand01". With None it must stay "walk01", which
        // shows that the character was left alone.
        me.StartAniState = "walk01";
        VtGlobalUserMgr::Get()->SettingRoomCharPosition(options, {});
        EXPECT_EQ(bool(other->mCharObject), bool(int(options) & int(FriendVisit)));
        EXPECT_EQ(me.StartAniState, options == None ? "walk01" : "stand01");
        EXPECT_EQ(exit.AttachedHandler() == VtObjectHandler::UniqueRoomCharHandler, options != None) << int(options);
    }
}

TEST_F(CharacterTest, HideWhereTheyDoNotBelong) {
    // In these cases CharIsShow decides about the player, while SquareVisit or FriendVisit keeps
    // the friend. CharIsShow | SquareVisit therefore gives "me friend ", and None hides both.
    const std::pair<eVtSettingFieldOption, const char*> cases[] = {
        {None, ""}, {CharIsShow, "me "}, {CharIsShow | SquareVisit, "me friend "}, {FriendVisit, "friend "}};
    VtObjectHandler &me = *VtObjectHandler::UniqueRoomCharHandler, &other = *VtObjectHandler::UniqueRoomFriendHandler;
    for (const auto& [options, shown] : cases) {
        // Both start active in each round, so a handler hidden by the previous case cannot pass
        // for one hidden by this case.
        me.SetIsObjectActive(true);
        other.SetIsObjectActive(true);
        VtGlobalUserMgr::Get()->SettingRoomCharHide(options);
        EXPECT_EQ(std::string(me.IsObjectActive() ? "me " : "") + (other.IsObjectActive() ? "friend " : ""), shown)
            << int(options);
    }
}

TEST_F(CharacterTest, ComeFromTemplatesByTheirKind) {
    OpenWorld();
    std::string asked;
    // Stands between the spawning code and the bundles: it notes the requested path and returns a
    // minimal character template, so no real content is needed.
    const HookOverride load(Hooks::loadFromBundle,
                            [&](const std::string& path, const std::string&, bool, bool, const Type&) -> Ref<Asset> {
                                asked += path + " ";
                                return Template::Read(path, "VtObjectChar\n");
                            });
    const auto Look = [](eVtCharKind kind, int32_t id) { return VtCharLookDefault(kind, id, 0, 1); };
    VtGlobalUserMgr& users = *VtGlobalUserMgr::Get();
    // Both calls must fail before a template is requested, so asked stays empty. The second uses
    // an id that has no character.
    EXPECT_FALSE(users.SpawnCharacter(Look(eVtCharKind::Animal, 1), false));
    EXPECT_FALSE(users.SpawnCharacter(Look(eVtCharKind::Player, 99999), false));
    EXPECT_EQ(asked, "");
    for (const bool usePool : {false, true}) {
        VtObjectChar* made = users.SpawnCharacter(Look(eVtCharKind::Npc, 3), usePool);
        ASSERT_TRUE(made);
        // The owner is set by hand, so that the check can see DespawnCharacter() clear it. A
        // pooled character that kept its owner would still point to its former handler when it is
        // used again.
        made->OwnerHandler = VtObjectHandler::UniqueRoomCharHandler;
        users.DespawnCharacter(made);
        EXPECT_FALSE(made->OwnerHandler) << "it belongs to nobody in the pool";
    }
}
