/*
 * Borrows copies of furniture and farm templates from the pool, gives them back and checks when a
 * copy is reused, switched off or destroyed. An id leads through a database table to a template's
 * name, and the copy is placed under the given parent. The switch for pooling is static, so
 * TearDown turns it on again for later tests.
 */
#include "ContentFixture.h"
#include "engine/physics/Collider.h"
#include "game/startup/content/VtPrefabPool.h"
#include "game/startup/content/VtUtilBundle.h"

using testing::ElementsAre;

namespace {

class PrefabPoolTest : public ContentTest {
protected:
    void SetUp() override {
        ContentTest::SetUp();
        // Seat is off and has a collider of its own, so the pool must reach inactive nodes too
        // when it disables colliders.
        Install({{"furnitures/Chair.template", "BoxCollider\nobject Seat\n  off\n  BoxCollider\n"},
                 {"FarmingObjs/Carrot.template", "BoxCollider\n"}});
        // A chair, a carrot, a hat (which can't be placed), an item without a template, and a farm with the chair's id.
        OpenTables(
            MakeImage("INSERT INTO ItemData (ItemId, ItemType, PlaceType, ResId) VALUES (1, 2, 0, 'Chair'),"
                      "(2, 2, 2, 'Carrot'), (3, 1, 0, 'Chair'), (4, 2, 0, '');"
                      "INSERT INTO FarmData (FarmId, ResId) VALUES (1, 'Carrot');"));
    }
    void TearDown() override {
        VtPrefabPool::SetUseSpawnPool(true);
        ContentTest::TearDown();
    }
};

}  // namespace

TEST_F(PrefabPoolTest, LendsCopiesWithoutCollidersAndTakesThemBack) {
    VtPrefabPool& pool = *VtPrefabPool::Get();
    Node& slot = Node::Create("Slot");
    const Ref<Node> chair = pool.Spawn_FieldObjectForUI(&slot, 1);
    ASSERT_TRUE(chair);
    EXPECT_EQ(chair->GetParent(), &slot);
    for (Collider* collider : chair->GetAllBelow<Collider>(true)) EXPECT_FALSE(collider->IsEnabled());
    for (int32_t missing : {3, 4, 99}) EXPECT_FALSE(pool.Spawn_FieldObjectForUI(&slot, missing)) << missing;

    pool.Despawn_FieldObjectForUI(chair.Get());
    pool.Despawn_FieldObjectForUI(chair.Get());  // one call too many
    pool.Despawn_FieldObjectForUI(&slot);
    pool.Despawn_FieldObjectForUI(nullptr);
    EXPECT_FALSE(chair->IsActiveInScene());
    // The chair that was given back is lent again instead of a new copy.
    EXPECT_EQ(pool.Spawn_FieldObjectForUI(nullptr, 1), chair.Get());

    // Id 1 is a carrot in the table FarmData, and a chair in the table ItemData.
    const Ref<Node> carrot = pool.Spawn_FarmObjectForUI(&slot, 1);
    ASSERT_TRUE(carrot);
    EXPECT_NE(carrot, chair);

    pool.DespawnAll_FarmObjectForUI();
    EXPECT_FALSE(chair->IsActive() || carrot->IsActive());
    pool.DestroyAllDespawned();
    // Destruction takes effect during a frame, so the references turn false after it.
    Engine::Frame(0);
    EXPECT_FALSE(chair || carrot);

    VtPrefabPool::SetUseSpawnPool(false);
    const Ref<Node> last = pool.Spawn_FieldObjectForUI(&slot, 1);
    // Without pooling, giving a copy back destroys it.
    pool.Despawn_FieldObjectForUI(last.Get());
    Engine::Frame(0);
    EXPECT_FALSE(last);

    Run(pool.ResourcesCashingProcess());
    EXPECT_TRUE(VtLoadAsset::Get()->IsHaveCashingObject("FarmingObjs", "Carrot"));
}
