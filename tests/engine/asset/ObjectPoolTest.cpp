/*
 * Checks that a pool hands out copies of a template, takes them back and uses them again as if
 * they were new. The Balloon component appends a word to the global `told` at each of its hooks,
 * so a test can compare the whole order of calls with one string. SetUp clears that string, reads
 * the template and puts a pool on a node of its own.
 */
#include <gtest/gtest.h>

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/asset/ObjectPool.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "tests/engine/scene/ManualEngine.h"

namespace {

std::string told;

class Balloon : public Component {
    CLASS_TYPE(Balloon)
public:
    Ref<Node> text;      // set by the template
    Ref<Node> gathered;  // set by OnCreated
    void OnSpawned() { told += " spawned"; }
    // The hook has to run while the copy is still whole: its references are set and its node is
    // active. Otherwise " broken" shows up in `told`.
    void OnDespawned() { told += gathered && text && GetNode().IsActiveInScene() ? " despawned" : " broken"; }

private:
    // Runs once for a copy, however often it is spawned, so what it gathers has to outlast the
    // time in the pool.
    void OnCreated() override {
        told += " created";
        gathered = GetNode().Find("Text");
    }
};

class ObjectPoolTest : public testing::Test {
protected:
    CleanEngine engine;
    void SetUp() override {
        told.clear();
        balloon = Template::Read("Balloon", "position 1 0 0\nBalloon\n  text Text\nobject Text\n");
        pool = Node::Create("Pool").Add<ObjectPool>();
    }
    void TearDown() override {
        // Lets go of the template, so that DestroyUnused can destroy it.
        balloon = nullptr;
        Engine::Reset();
        Asset::DestroyUnused();
    }
    Ref<Template> balloon;
    Ref<ObjectPool> pool;
};

}  // namespace

DESCRIBE(Balloon, Component, FIELD(text))
HANDLERS(Balloon, HANDLER(OnSpawned), HANDLER(OnDespawned))

TEST_F(ObjectPoolTest, CopiesAreReusedAndForgetTheirFormerUsers) {
    // The pool doesn't know the name until the template itself has been spawned once.
    EXPECT_FALSE(pool->Has("Balloon"));
    EXPECT_FALSE(pool->Spawn("Balloon"));
    Node* copy = pool->Spawn(balloon.Get(), {5, 0, 0}, glm::quat(1, 0, 0, 0));
    ASSERT_TRUE(copy);
    EXPECT_EQ(copy->name, "Balloon(Clone)");
    EXPECT_EQ(copy->GetPosition(), glm::vec3(5, 0, 0));
    EXPECT_TRUE(pool->Has("Balloon"));

    Ref<Node> user = copy;
    Ref<Balloon> part = copy->Get<Balloon>();
    Ref<Node> text = copy->Find("Text");
    copy->SetLocalScale({3, 3, 3});
    EXPECT_TRUE(pool->Despawn(*copy));
    EXPECT_FALSE(pool->Despawn(*copy));
    // The node lives on in the pool, and the plain pointer `copy` stays valid, but references from
    // its time in use become empty as if it had been destroyed.
    EXPECT_FALSE(user || part || text);
    EXPECT_FALSE(copy->IsActive());

    Node& home = Node::Create("Home");
    EXPECT_EQ(pool->Spawn("Balloon", &home), copy);
    EXPECT_EQ(copy->GetParent(), &home);
    // Position and scale are those of the template again, not the 5 0 0 and the 3 of the former
    // use.
    EXPECT_EQ(copy->GetLocalPosition(), glm::vec3(1, 0, 0));
    EXPECT_EQ(copy->GetLocalScale(), glm::vec3(1));
    EXPECT_FALSE(user || part || text);
    user = copy;
    pool->DespawnAll();
    EXPECT_FALSE(user);
    // One creation serves two uses. The second " despawned" also shows that the copy's inner
    // references still work after references from outside were emptied.
    EXPECT_EQ(told, " created spawned despawned spawned despawned");

    pool->DestroyIdle();
    Engine::Frame(0.1f);
    EXPECT_EQ(pool->GetNode().GetChildren().size(), 0u);
    // The idle copies are gone, but the pool still knows the template and makes a new copy.
    EXPECT_TRUE(pool->Spawn("Balloon"));
}

TEST_F(ObjectPoolTest, LimitsHoldWhoeverDestroysTheCopies) {
    // The limit of 2 counts copies in use. A kind listed here is known by name before its first
    // spawn.
    pool->kinds = {PoolKind{balloon, 2}};
    EXPECT_TRUE(pool->Has("Balloon"));
    Node* first = pool->Spawn("Balloon");
    Node* second = pool->Spawn("Balloon");
    EXPECT_FALSE(pool->Spawn("Balloon"));
    // Destroyed without telling the pool, which still has to give the place free: 1 is used, so
    // one more fits.
    first->DestroyNow();
    EXPECT_EQ(pool->CountUsed(), 1);
    EXPECT_TRUE(pool->Spawn("Balloon"));
    EXPECT_FALSE(pool->Spawn("Balloon"));

    pool->Despawn(*second);
    // The pool must not hand out the destroyed copy. One of two places is in use here, so one
    // spawn succeeds and the next is refused.
    second->DestroyNow();  // while it waits in the pool
    EXPECT_TRUE(pool->Spawn("Balloon"));
    EXPECT_FALSE(pool->Spawn("Balloon"));
}

TEST_F(ObjectPoolTest, ObjectsOfTheSceneCanBeTemplates) {
    // An inactive node doesn't get OnCreated, so `told` has a single " created", from the copy.
    // The copy is active although its model isn't.
    Node& row = Node::CreateInactive("Row");
    row.Add<Balloon>().text = Node::Create("Text", &row);
    Node* copy = pool->Spawn(&row);
    ASSERT_TRUE(copy);
    EXPECT_TRUE(copy->IsActiveInScene());
    EXPECT_EQ(copy->Get<Balloon>()->text, copy->Find("Text"));
    pool->Despawn(*copy);
    EXPECT_EQ(pool->Spawn("Row"), copy);
    EXPECT_EQ(told, " created spawned despawned spawned");
}
