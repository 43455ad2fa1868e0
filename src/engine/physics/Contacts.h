// Finds out which colliders begin or stop touching each other, for Physics::Step.
//
// A collider has a room: its box with some space to move in. Colliders whose rooms overlap are neighbours, and only
// neighbours are compared. Each comparison also finds out how far the two colliders can move before they must be
// compared again. So a walk through a furnished home takes few comparisons.
#pragma once

#include <deque>

#include "engine/physics/Shapes.h"

class Contacts {
public:
    static Contacts& Get();

    // Called when a collider is enabled or disabled, and for each of its moves.
    void Add(Collider& collider);
    void Remove(Collider& collider);
    void NoteMove(Collider& collider);
    void Step();

    static shapes::Contact Find(const Collider& a, const Collider& b);

private:
    struct Pair;
    struct Body {
        Collider* collider = nullptr;
        glm::vec3 place{0};  // where the first point of the collider's shape is
        double changes = 0;  // Collider::changes as of the last step
        Bounds room;
        uint32_t visit = 0;
        std::vector<Pair*> pairs;
    };
    struct Pair {
        Body *a, *b;
        shapes::Contact contact;
        glm::vec3 shift{0};  // a->place - b->place when `contact` was found
        double changes = 0;  // a->changes + b->changes when `contact` was found

        Body& Other(const Body& one) const { return a == &one ? *b : *a; }
    };
    // A grid for finding nearby bodies. Each square lists the bodies whose `room` overlaps the square.
    class Map {
    public:
        void Add(Body& body);
        void Remove(const Body& body);
        // Visits every body whose Body::room overlaps `room`. May visit a body more than once.
        template <class Visit>
        void VisitNear(const Bounds& room, Visit visit);

    private:
        struct Entry {
            glm::vec2 min, max;
            Body* body;
        };
        template <class Visit>
        void VisitSquares(const Bounds& room, Visit visit);

        static constexpr int Side = 32;
        static constexpr float SquareSize = 2;
        std::vector<Entry> squares[Side][Side];  // the square (x, y) uses the list [y % Side][x % Side]
    };
    // Two colliders that have begun or stopped touching each other. The one with the lower id comes first.
    struct News {
        explicit News(const Pair& pair);
        std::pair<int32_t, int32_t> ids;
        Ref<Collider> a, b;
    };

    bool TakesPart(Collider& collider);
    bool StaysInRoom(Body& body);
    void FindNeighbours(Body& body);
    void Compare(Body& body);
    void Separate(Pair& pair, const Body& leaving);
    static void Tell(std::vector<News>& news, Event<Collider&> Collider::* event);

    std::vector<Collider*> moved;  // since the last step, in any order
    Map map;
    std::deque<Body> bodies;
    std::vector<int32_t> spareBodies;
    std::deque<Pair> pairs;
    std::vector<Pair*> sparePairs;
    uint32_t visit = 0;
    std::vector<Body*> rehoused;      // the bodies whose `room` has changed in this step
    std::vector<News> left, entered;  // the contacts that ended in this step, and those that began
    bool isStepping = false;
};
