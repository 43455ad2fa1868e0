/*
 * Tests which colliders meet, what rays hit, and the geometry below both. The fixture steps the
 * engine by hand, and its colliders write their meetings into one log, which Step returns and
 * empties. The tests named Shapes need no scene and compare distances and contacts with plain
 * arithmetic or with a new search. Random cases start from a fixed seed, so a failure can be
 * repeated.
 */
#include <gtest/gtest.h>

#include "engine/physics/Physics.h"
#include "engine/physics/Shapes.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"

namespace {

class PhysicsTest : public testing::Test {
protected:
    void SetUp() override {
        Clock::Manual::Begin();
        Engine::Reset();
        // Step runs a frame of the same length, so each call does exactly one physics step.
        Clock::SetFixedStep(1);
    }
    void TearDown() override { Engine::Reset(); }

    BoxCollider& Box(const char* name, glm::vec3 at, glm::vec3 size = glm::vec3(1)) {
        Node& node = Node::Create(name);
        node.SetPosition(at);
        BoxCollider& box = node.Add<BoxCollider>();
        box.SetSize(size);
        Watch(box);
        return box;
    }
    void Watch(Collider& collider) {
        // The listeners outlive this call, so they keep their own copy of the name.
        std::string name = collider.GetNode().name;
        collider.entered.Add([this, name](Collider& other) { log += name + "+" + other.GetNode().name + " "; });
        collider.left.Add([this, name](Collider& other) { log += name + "-" + other.GetNode().name + " "; });
    }
    std::string Step() {
        Engine::Frame(1);
        // Taking the log also empties it, so the next step reports only what is new.
        return std::exchange(log, "");
    }
    std::string log;
};

}  // namespace

// In the log, "b+c" means that b was told of meeting c, and "b-c" that b was told of parting from
// it. Both sides must be told.
TEST_F(PhysicsTest, BothSidesAreToldOfEveryMeeting) {
    Box("a", {0, 0, 0});
    BoxCollider& b = Box("b", {5, 0, 0});
    Node& ball = Node::Create("c");
    CapsuleCollider& capsule = ball.Add<CapsuleCollider>();
    Watch(capsule);
    ball.SetPosition({5, 0.9f, 0});
    EXPECT_EQ(Step(), "b+c c+b ");
    ball.SetPosition({0, 0.9f, 0});
    // Partings are reported before new meetings. The step after this one is silent, because
    // colliders that stay together aren't reported again.
    EXPECT_EQ(Step(), "b-c c-b a+c c+a ");
    EXPECT_EQ(Step(), "");
    // The box's corner is at (0.5, 0.5). On each axis it is only 0.49 away from the capsule's
    // centre, but in a straight line it is about 0.69.
    ball.SetPosition({0.99f, 0.99f, 0});  // the capsule is round, so it doesn't touch the box's corner
    EXPECT_EQ(Step(), "a-c c-a ");
    ball.SetPosition({5, 0, 0});
    Step();
    // Switching a collider off ends its meetings without telling anyone. When it is switched on
    // again, the same meeting counts as new.
    b.SetEnabled(false);
    EXPECT_EQ(Step(), "");
    b.SetEnabled(true);
    EXPECT_EQ(Step(), "b+c c+b ");
}

TEST_F(PhysicsTest, RaysMeetTheNearestFirst) {
    Box("far", {0, 0, 10});
    // Turned by 45 degrees, the box points an edge at the ray, which is hit at 5 - 0.71 = 4.29.
    // The farther box is created first, so the order of creation would give the wrong result.
    Box("near", {0, 0, 5}).GetNode().SetLocalAngles({0, 45, 0});
    Box("aside", {3, 0, 5});
    // The direction has a length of 2, but distances are measured in units and not in multiples of
    // it.
    Ray ray{{0, 0, 0}, {0, 0, 2}};
    std::vector<Physics::Hit> hits = Physics::CastAll(ray, 100);
    ASSERT_EQ(hits.size(), 2u);
    EXPECT_EQ(hits[0].collider->GetNode().name, "near");
    EXPECT_NEAR(hits[0].distance, 5 - std::sqrt(0.5f), 1e-3);
    EXPECT_NEAR(hits[1].distance, 9.5f, 1e-3);
    EXPECT_FALSE(Physics::Cast(ray, 3));
    // With a radius of 3 the ray also reaches the box at the side, which begins at x = 2.5.
    EXPECT_EQ(Physics::CastAll(ray, 100, Physics::AllLayers, 3).size(), 3u);
}

TEST_F(PhysicsTest, FlatShapesMayBeHollow) {
    Node& node = Node::Create("u");
    node.SetPosition({10, 0, 3});
    FlatPolygonCollider& u = node.Add<FlatPolygonCollider>();
    // The shape is a U with arms 1 wide and a gap from x = 1 to 2 above y = 1. With the node's
    // position, the gap lies between 11 and 12. A shape that filled the gap would fail here.
    u.SetPoints({{0, 0}, {3, 0}, {3, 3}, {2, 3}, {2, 1}, {1, 1}, {1, 3}, {0, 3}});
    auto touches = [](float x, float y) { return Physics::CastAllFlat({{x, y, -100}, {0, 0, 1}}).size(); };
    EXPECT_EQ(touches(10.5f, 2), 1u);
    EXPECT_EQ(touches(11.5f, 2), 0u);
    FlatBoxCollider& box = Node::Create("box").Add<FlatBoxCollider>();
    box.SetSize({0.5f, 0.5f});
    // The depth of -50 is far from the U at 3, but flat shapes ignore depth.
    box.GetNode().SetPosition({11.5f, 2, -50});
    EXPECT_FALSE(box.Overlaps(u));
    // The box now reaches from 10.9 to 12.1 and touches both arms. Before, it ended at 11.25 and
    // 11.75, inside the gap.
    box.SetSize({1.2f, 0.5f});
    EXPECT_TRUE(box.Overlaps(u));
}

TEST(Shapes, DistancesAgreeWithArithmetic) {
    std::srand(7);
    auto random = [] { return float(std::rand() % 2000 - 1000) / 100; };
    for (int i = 0; i < 2000; ++i) {
        glm::vec3 center(random(), random(), random()), half(1, 2, 0.5f);
        Shape box;
        for (int c = 0; c < 8; ++c)
            box.points.push_back(center + half * glm::vec3(c & 1 ? 1 : -1, c & 2 ? 1 : -1, c & 4 ? 1 : -1));
        // For a box that isn't turned, this is the way from the origin to its nearest point. With
        // the centre at (4, 2, 0) it is (3, 0, 0), so a ball with a radius of 1 at the origin is 2
        // away.
        glm::vec3 outside = glm::max(glm::abs(center) - half, glm::vec3(0));
        EXPECT_NEAR(shapes::Distance(box, Shape{{glm::vec3(0)}, 1}), std::max(glm::length(outside) - 1, 0.0f), 2e-3)
            << i;
        for (const float margin : {-0.01f, 0.01f}) {
            const float radius = glm::length(outside) + margin;
            // If the origin is inside the box, the length is 0 and the smaller radius would be
            // negative.
            if (radius < 0) continue;
            // The guess is only a starting direction for the search. A bad one must not change the
            // answer.
            const glm::vec3 guess(random(), random(), random());
            EXPECT_EQ(shapes::FindContact(box, Shape{{glm::vec3(0)}, radius}, guess).touches, margin > 0) << i;
        }
    }
}

// While the player sows, a collider 2,000 units long with a radius of 0.1 follows the finger. Plots are tilted squares.
TEST(Shapes, ALongThinShapeMissesNothing) {
    std::srand(3);
    auto random = [](float from, float to) { return from + (to - from) * float(std::rand() % 10000) / 10000; };
    for (int i = 0; i < 5000; ++i) {
        const glm::vec3 center(random(-40, 40), random(-40, 40), random(-900, 900));
        Shape plot;
        for (const float depth : {-0.5f, 0.5f})
            for (const glm::vec2 corner : {glm::vec2(1, 0), {0, 0.5f}, {-1, 0}, {0, -0.5f}})
                plot.points.push_back(center + glm::vec3(corner, depth));
        // The finger is near a point on the plot's edge, a little inside or outside the plot.
        const float along = random(0.1f, 0.9f), inwards = random(-0.3f, 0.3f);
        // This direction is at a right angle to the edge from (1, 0) to (0, 0.5) and points into
        // the plot.
        const glm::vec2 inside = glm::normalize(glm::vec2(-0.5f, -1));
        const glm::vec2 at = glm::vec2(center) + glm::mix(glm::vec2(1, 0), {0, 0.5f}, along) + inside * inwards;
        const Shape finger{{{at, -1000}, {at, 1000}}, 0.1f};
        // So close to the limit, rounding decides the answer, so the case is left out.
        if (std::abs(inwards + 0.1f) < 1e-3f) continue;
        const glm::vec3 guess = center - glm::vec3(at, 0);
        // The finger's radius is 0.1. At 0.05 outside the edge it still touches the plot, at 0.2
        // it doesn't.
        EXPECT_EQ(shapes::FindContact(finger, plot, guess).touches, inwards > -0.1f) << i << ' ' << inwards;
        // With the shapes swapped, the guess is reversed too, and the answer must be the same.
        EXPECT_EQ(shapes::FindContact(plot, finger, -guess).touches, inwards > -0.1f) << i << ' ' << inwards;
    }
}

TEST(Shapes, AContactThatHoldsAfterAMoveIsRight) {
    std::srand(5);
    const auto random = [] {
        return glm::vec3(std::rand() % 2000, std::rand() % 2000, std::rand() % 2000) / 1000.0f - 1.0f;
    };
    const glm::vec3 guess(1, 0, 0);
    int held = 0;
    for (int i = 0; i < 5000; ++i) {
        Shape a, b{{}, i % 3 * 0.2f};
        for (int c = 0; c < 3 + i % 6; ++c) a.points.push_back(random());
        // The second shape is moved 1.2 to the side, so that some pairs touch and others don't.
        for (int c = 0; c < 1 + i % 7; ++c) b.points.push_back(random() + guess * 1.2f);
        const shapes::Contact contact = shapes::FindContact(a, b, guess);
        const glm::vec3 shift = random() * 0.2f;
        for (glm::vec3& point : a.points) point += shift;
        // HoldsAfter may say no at any time, which only costs a new search. When it says yes, the
        // old answer must match a new search with the moved points.
        if (!contact.HoldsAfter(shift, 0)) continue;
        ++held;
        EXPECT_EQ(shapes::FindContact(a, b, guess).touches, contact.touches) << i;
    }
    EXPECT_GT(held, 2500);  // otherwise, the loop has tested too little
}

// Some boxes jump, most creep, all turn now and then, and half of them are children of others.
TEST_F(PhysicsTest, WhoTouchesWhomStaysRightWhileACrowdMovesComesAndGoes) {
    std::vector<Collider*> crowd;
    std::set<std::pair<Collider*, Collider*>> touching;
    for (int i = 0; i < 40; ++i) {
        Collider* box = &Box("box", {i % 7, i / 7, 0}, glm::vec3(i == 0 ? 5 : 1.3f));
        // The set holds each meeting once for either side. A meeting that is told twice or a
        // parting without a meeting fails at once.
        box->entered.Add([&touching, box](Collider& other) { EXPECT_TRUE(touching.emplace(box, &other).second); });
        box->left.Add([&touching, box](Collider& other) { EXPECT_TRUE(touching.erase({box, &other})); });
        // Box 5, for example, becomes a child of box 2. Parents are always earlier in the list,
        // and moving one moves its children without a call on them.
        if (i % 2) box->GetNode().SetParent(&crowd[size_t(i / 2)]->GetNode());
        crowd.push_back(box);
    }
    for (size_t step = 1; step < 600; ++step) {
        for (size_t i = 0; i < crowd.size(); ++i) {
            Node& node = crowd[i]->GetNode();
            const float way = float((i * 7 + step / 50) % 8);
            node.SetPosition(node.GetPosition() + glm::vec3(std::sin(way), std::cos(way), 0) * 0.03f);
            if ((step + i) % 19 == 0) node.SetLocalAngles({0, 0, step * i % 90});
            if ((step + i * 3) % 61 == 0) node.SetPosition({step * i % 23 / 3, (step + i * i) % 17 / 3, 0});
        }
        if (Collider* switched = crowd[step * 7 % crowd.size()]; step % 3 == 0) {
            switched->SetEnabled(!switched->IsEnabled());
            // Nobody is told when a collider is switched off, so the test has to forget its
            // meetings here.
            std::erase_if(touching, [&](auto& pair) { return pair.first == switched || pair.second == switched; });
        }
        Physics::Step();  // game code also calls Step directly, after it has moved an object
        for (Collider* a : crowd)
            for (Collider* b : crowd)
                ASSERT_EQ(touching.contains({a, b}), a != b && a->IsEnabled() && b->IsEnabled() && a->Overlaps(*b))
                    << step;
    }
}
