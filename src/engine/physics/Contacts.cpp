/*
 * Finds out which colliders have started or stopped touching, and fires their `entered` and `left`
 * events. Add and NoteMove collect the colliders that moved; Step then updates their bodies, looks
 * for new neighbours of those that left their room, and compares the pairs of all moved bodies. A
 * pair exists while the rooms of two bodies overlap in x and y, and it stands in the lists of
 * both. Listeners run only after all comparisons, so they can't disturb them. Bodies and pairs
 * that are no longer needed are kept for reuse.
 */
#include "engine/physics/Contacts.h"

#include "engine/scene/Engine.h"

Contacts& Contacts::Get() {
    static auto* contacts = new Contacts;  // never destroyed, so that colliders can still be removed at exit
    return *contacts;
}

// Taking part is provisional here: the next Step ends it in TakesPart if the collider has no
// listeners.
void Contacts::Add(Collider& collider) {
    collider.takesPart = true;
    NoteMove(collider);
}

void Contacts::NoteMove(Collider& collider) {
    if (!collider.takesPart || collider.movePlace) return;
    collider.movePlace = moved.size();
    moved.push_back(&collider);
}

void Contacts::Remove(Collider& collider) {
    collider.takesPart = false;
    if (collider.movePlace) {
        // The last entry moves into the gap and must learn its new index. If the collider is
        // itself the last entry, this writes its own index, so the reset has to come afterwards.
        moved.back()->movePlace = collider.movePlace;
        moved[*collider.movePlace] = moved.back();
        moved.pop_back();
        collider.movePlace.reset();
    }
    if (collider.body < 0) return;
    Body& body = bodies[size_t(collider.body)];
    // Separate changes only the other body's list, so this loop can run over our own list, which
    // is cleared afterwards. No `left` event is noted.
    for (Pair* pair : body.pairs) Separate(*pair, body);
    body.pairs.clear();
    // The map finds the body's squares through its room, so the room may be emptied only after
    // this.
    map.Remove(body);
    body.room = {};
    spareBodies.push_back(std::exchange(collider.body, -1));
}

// Frees a pair when one of its bodies leaves, and removes the pair from the other body's list.
void Contacts::Separate(Pair& pair, const Body& leaving) {
    std::vector<Pair*>& others = pair.Other(leaving).pairs;
    *std::ranges::find(others, &pair) = others.back();
    others.pop_back();
    sparePairs.push_back(&pair);
}

void Contacts::Step() {
    // A listener that calls Step returns here. Moves made by listeners wait in `moved` for the
    // next step.
    if (isStepping || moved.empty()) return;
    left.clear();
    entered.clear();
    std::erase_if(moved, [this](Collider* collider) {
        collider->movePlace.reset();
        return !TakesPart(*collider);
    });
    rehoused.clear();
    for (const Collider* collider : moved)
        if (Body& body = bodies[size_t(collider->body)]; !StaysInRoom(body)) rehoused.push_back(&body);
    // All rooms must be up to date before this search. If two touching colliders jumped away
    // together and only one had its new room, their pair would be dropped and made again, with a
    // false `left` and `entered`.
    for (Body* body : rehoused) FindNeighbours(*body);
    for (const Collider* collider : moved) Compare(bodies[size_t(collider->body)]);
    moved.clear();
    isStepping = true;
    Engine::Guard("a collider's listener", [this] {
        Tell(left, &Collider::left);
        Tell(entered, &Collider::entered);
    });
    isStepping = false;
}

bool Contacts::TakesPart(Collider& collider) {
    if (collider.body >= 0) return true;
    // Without listeners, NoteMove ignores the collider from now on, even if listeners are added
    // later, until Add is called again.
    collider.takesPart = !collider.entered.IsEmpty() || !collider.left.IsEmpty();
    if (!collider.takesPart) return false;
    if (spareBodies.empty()) {
        spareBodies.push_back(int32_t(bodies.size()));
        bodies.emplace_back();
    }
    collider.body = spareBodies.back();
    spareBodies.pop_back();
    bodies[size_t(collider.body)].collider = &collider;
    return true;
}

// Whether the collider's box still lies within Body::room (see Contacts.h). If not, computes a new Body::room.
bool Contacts::StaysInRoom(Body& body) {
    constexpr float space = 0.25f;  // the margin around the box, as a fraction of the box's size
    // GetBounds must come first, because it refreshes `shape` and `changes`, which are read
    // directly below.
    const Bounds& box = body.collider->GetBounds();
    const Shape& shape = body.collider->shape;
    // Compare needs `place` and `changes` even if the room stays the same. The first point's
    // movement plus the growth of `changes` limits how far any point of the shape can have moved.
    body.place = shape.points.empty() ? glm::vec3(0) : shape.points.front();
    body.changes = body.collider->changes;
    Bounds& room = body.room;
    if (room.min.x <= box.min.x && room.min.y <= box.min.y && box.max.x <= room.max.x && box.max.y <= room.max.y)
        return true;
    map.Remove(body);
    // Most bodies never move, so a new body gets no margin.
    const glm::vec3 margin = room.IsEmpty() ? glm::vec3(0) : box.Size() * space;
    room = {box.min - margin, box.max + margin};
    map.Add(body);
    return false;
}

void Contacts::FindNeighbours(Body& body) {
    const Bounds& room = body.room;
    // Each search has its own number. Stamping this body, its present partners and each body found
    // keeps a body from being paired with itself or twice with another, even if it lies in several
    // squares.
    body.visit = ++visit;
    std::erase_if(body.pairs, [&](Pair* pair) {
        Body& other = pair->Other(body);
        other.visit = visit;
        if (room.min.x <= other.room.max.x && other.room.min.x <= room.max.x && room.min.y <= other.room.max.y &&
            other.room.min.y <= room.max.y)
            return false;
        // The event must be noted before Separate releases the pair for reuse.
        if (pair->contact.touches) left.emplace_back(*pair);
        Separate(*pair, body);
        return true;
    });
    map.VisitNear(room, [&](Body& other) {
        if (std::exchange(other.visit, visit) == visit || other.collider->IsFlat() != body.collider->IsFlat()) return;
        if (sparePairs.empty()) sparePairs.push_back(&pairs.emplace_back());
        Pair* pair = sparePairs.back();
        sparePairs.pop_back();
        *pair = {&body, &other};
        body.pairs.push_back(pair);
        other.pairs.push_back(pair);
    });
}

void Contacts::Compare(Body& body) {
    for (Pair* pair : body.pairs) {
        const auto& [a, b, contact, shiftThen, changesThen] = *pair;
        const glm::vec3 shift = a->place - b->place;
        const double changes = a->changes + b->changes;
        // While the old contact holds, `shiftThen` and `changesThen` stay as they were, so many
        // small moves add up until a new test is due. If both bodies move by (3, 0, 0), the shift
        // between them doesn't change.
        if (contact.HoldsAfter(shift - shiftThen, changes - changesThen)) continue;
        // A copy, because `contact` refers into the pair and shows the new result after the
        // assignment.
        const bool touched = contact.touches;
        *pair = {a, b, Find(*a->collider, *b->collider), shift, changes};
        if (touched != contact.touches) (touched ? left : entered).emplace_back(*pair);
    }
}

shapes::Contact Contacts::Find(const Collider& a, const Collider& b) {
    if (a.IsFlat() != b.IsFlat()) return {};
    const Bounds &boxA = a.GetBounds(), &boxB = b.GetBounds();
    shapes::Contact apart{.reach = 0};
    for (int axis = 0; axis < (a.IsFlat() ? 2 : 3); ++axis)
        for (const float side : {-1.0f, 1.0f}) {
            // The axis with the widest gap wins. If A ends at x = 1 and B begins at x = 3, the gap
            // is 2 and `way` is (-1, 0, 0), from B towards A.
            const float gap = side < 0 ? boxB.min[axis] - boxA.max[axis] : boxA.min[axis] - boxB.max[axis];
            if (gap <= apart.reach) continue;
            apart = {.reach = gap};
            apart.way[axis] = side;
        }
    // The gap to an empty shape is infinite. With an infinite reach, the pair would never be compared again, even after
    // points are added to the shape.
    apart.reach = std::min(apart.reach, 1e5f);
    if (apart.reach > 0) return apart;
    if (a.IsFlat()) return {shapes::FlatOverlap(a.GetShape(), b.GetShape())};
    return shapes::FindContact(a.GetShape(), b.GetShape(), boxB.Center() - boxA.Center());
}

Contacts::News::News(const Pair& pair) : a(pair.a->collider), b(pair.b->collider) {
    // Puts the smaller id first, whichever body found the other: ids 9 and 4 become (4, 9), and
    // `a` is the collider with id 4.
    ids = std::minmax({a->GetId(), b->GetId()});
    if (a->GetId() != ids.first) std::swap(a, b);
}

void Contacts::Tell(std::vector<News>& news, Event<Collider&> Collider::* event) {
    // Sorting makes the order of events independent of the order in which colliders moved.
    std::ranges::sort(news, {}, &News::ids);
    for (const auto& [ids, a, b] : news) {
        // Checked before each call, because a listener may have stopped or removed either
        // collider.
        const auto both = [&] { return a && b && a->IsRunning() && b->IsRunning(); };
        if (both()) ((*a).*event)(*b);
        if (both()) ((*b).*event)(*a);
    }
}

template <class Visit>
void Contacts::Map::VisitSquares(const Bounds& room, Visit visit) {
    if (room.IsEmpty()) return;
    const auto toSquare = [](const glm::vec3& corner) {
        // The clamp keeps huge coordinates within the range of int, with space left for adding
        // Side - 1.
        return glm::ivec2(glm::clamp(glm::floor(glm::vec2(corner) / SquareSize), -1e9f, 1e9f));
    };
    // The grid repeats after Side squares, so a longer range would visit the same square twice.
    const glm::ivec2 first = toSquare(room.min), last = glm::min(toSquare(room.max), first + Side - 1);
    // The mask wraps coordinates around, which requires Side to be a power of two; -1 becomes Side
    // - 1. Distant places therefore share a square, and VisitNear has to compare the rooms
    // themselves.
    for (int y = first.y; y <= last.y; ++y)
        for (int x = first.x; x <= last.x; ++x) visit(squares[y & (Side - 1)][x & (Side - 1)]);
}

void Contacts::Map::Add(Body& body) {
    VisitSquares(body.room,
                 [&](std::vector<Entry>& square) { square.push_back({body.room.min, body.room.max, &body}); });
}

void Contacts::Map::Remove(const Body& body) {
    VisitSquares(body.room, [&](std::vector<Entry>& square) {
        *std::ranges::find(square, &body, &Entry::body) = square.back();
        square.pop_back();
    });
}

template <class Visit>
void Contacts::Map::VisitNear(const Bounds& room, Visit visit) {
    VisitSquares(room, [&](const std::vector<Entry>& square) {
        for (const Entry& entry : square)
            if (room.min.x <= entry.max.x && entry.min.x <= room.max.x && room.min.y <= entry.max.y &&
                entry.min.y <= room.max.y)
                visit(*entry.body);
    });
}
