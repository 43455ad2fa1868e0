#include "engine/physics/Contacts.h"

#include "engine/scene/Engine.h"

Contacts& Contacts::Get() {
    static auto* contacts = new Contacts;  // never destroyed: colliders leave until the very end
    return *contacts;
}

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
        moved.back()->movePlace = collider.movePlace;
        moved[*collider.movePlace] = moved.back();
        moved.pop_back();
        collider.movePlace.reset();
    }
    if (collider.body < 0) return;
    Body& body = BodyOf(collider);
    for (Pair* pair : body.pairs) Separate(*pair, collider);
    body.pairs.clear();
    map.Remove(collider, std::exchange(body.room, {}));
    spareBodies.push_back(std::exchange(collider.body, -1));
}

// Also takes the pair from the list of the one that stays.
void Contacts::Separate(Pair& pair, const Collider& leaving) {
    std::vector<Pair*>& others = BodyOf(pair.a == &leaving ? *pair.b : *pair.a).pairs;
    *std::ranges::find(others, &pair) = others.back();
    others.pop_back();
    sparePairs.push_back(&pair);
}

void Contacts::Step() {
    if (isStepping || moved.empty()) return;
    left.clear();
    entered.clear();
    std::erase_if(moved, [this](Collider* collider) {
        collider->movePlace.reset();
        return !TakesPart(*collider);
    });
    rehoused.clear();
    for (Collider* collider : moved)
        if (!StaysInRoom(*collider)) rehoused.push_back(collider);
    for (Collider* collider : rehoused) FindNeighbours(*collider);
    for (Collider* collider : moved) Compare(*collider);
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
    collider.takesPart = !collider.entered.IsEmpty() || !collider.left.IsEmpty();
    if (!collider.takesPart) return false;
    if (spareBodies.empty()) {
        spareBodies.push_back(int32_t(bodies.size()));
        bodies.emplace_back();
    }
    collider.body = spareBodies.back();
    spareBodies.pop_back();
    return true;
}

// One that stands still needs no more than its box. One that has left its room gets a larger one.
bool Contacts::StaysInRoom(Collider& collider) {
    constexpr float space = 0.25f;  // on each side, as a part of the box
    const Bounds& box = collider.GetBounds();
    Bounds& room = BodyOf(collider).room;
    if (room.min.x <= box.min.x && room.min.y <= box.min.y && box.max.x <= room.max.x && box.max.y <= room.max.y)
        return true;
    map.Remove(collider, room);
    const glm::vec3 margin = room.IsEmpty() ? glm::vec3(0) : box.Size() * space;
    room = {box.min - margin, box.max + margin};
    map.Add(collider, room);
    return false;
}

void Contacts::FindNeighbours(Collider& collider) {
    Body& body = BodyOf(collider);
    const Bounds& room = body.room;
    body.visit = ++visit;
    std::erase_if(body.pairs, [&](Pair* pair) {
        Body& other = BodyOf(pair->a == &collider ? *pair->b : *pair->a);
        other.visit = visit;
        if (room.min.x <= other.room.max.x && other.room.min.x <= room.max.x && room.min.y <= other.room.max.y &&
            other.room.min.y <= room.max.y)
            return false;
        if (pair->contact.touches) left.emplace_back(*pair);
        Separate(*pair, collider);
        return true;
    });
    map.VisitNear(room, [&](Collider& other) {
        if (std::exchange(BodyOf(other).visit, visit) == visit || other.IsFlat() != collider.IsFlat()) return;
        if (sparePairs.empty()) sparePairs.push_back(&pairs.emplace_back());
        Pair* pair = sparePairs.back();
        sparePairs.pop_back();
        *pair = {&collider, &other};
        body.pairs.push_back(pair);
        BodyOf(other).pairs.push_back(pair);
    });
}

void Contacts::Compare(Collider& collider) {
    const auto placeOf = [](const Collider& each) {
        return each.shape.points.empty() ? glm::vec3(0) : each.shape.points.front();
    };
    for (Pair* pair : BodyOf(collider).pairs) {
        const glm::vec3 shift = placeOf(*pair->a) - placeOf(*pair->b);
        const double changes = pair->a->changes + pair->b->changes;
        if (pair->contact.HoldsAfter(shift - pair->shift, changes - pair->changes)) continue;
        const bool touched = pair->contact.touches;
        *pair = {pair->a, pair->b, Find(*pair->a, *pair->b), shift, changes};
        if (touched != pair->contact.touches) (touched ? left : entered).emplace_back(*pair);
    }
}

shapes::Contact Contacts::Find(const Collider& a, const Collider& b) {
    if (a.IsFlat() != b.IsFlat()) return {};
    const Bounds &boxA = a.GetBounds(), &boxB = b.GetBounds();
    shapes::Contact apart{.reach = 0};
    for (int axis = 0; axis < (a.IsFlat() ? 2 : 3); ++axis)
        for (const float side : {-1.0f, 1.0f}) {
            const float gap = side < 0 ? boxB.min[axis] - boxA.max[axis] : boxA.min[axis] - boxB.max[axis];
            if (gap <= apart.reach) continue;
            apart = {.reach = gap};
            apart.way[axis] = side;
        }
    apart.reach = std::min(apart.reach, 1e5f);  // a shape without points is infinitely far away, but may get some
    if (apart.reach > 0) return apart;
    if (a.IsFlat()) return {shapes::FlatOverlap(a.GetShape(), b.GetShape())};
    return shapes::FindContact(a.GetShape(), b.GetShape(), boxB.Center() - boxA.Center());
}

Contacts::News::News(const Pair& pair) : ids(std::minmax({pair.a->GetId(), pair.b->GetId()})), a(pair.a), b(pair.b) {
    if (a->GetId() != ids.first) std::swap(a, b);
}

void Contacts::Tell(std::vector<News>& news, Event<Collider&> Collider::* event) {
    std::ranges::sort(news, {}, &News::ids);
    for (const auto& [ids, a, b] : news) {
        const auto both = [&] { return a && b && a->IsRunning() && b->IsRunning(); };
        if (both()) ((*a).*event)(*b);
        if (both()) ((*b).*event)(*a);
    }
}

template <class Visit>
void Contacts::Map::VisitSquares(const Bounds& room, Visit visit) {
    if (room.IsEmpty()) return;
    const auto toSquare = [](const glm::vec3& corner) {
        return glm::ivec2(glm::clamp(glm::floor(glm::vec2(corner) / SquareSize), -1e9f, 1e9f));
    };
    const glm::ivec2 first = toSquare(room.min), last = glm::min(toSquare(room.max), first + Side - 1);
    for (int y = first.y; y <= last.y; ++y)
        for (int x = first.x; x <= last.x; ++x) visit(squares[y & (Side - 1)][x & (Side - 1)]);
}

void Contacts::Map::Add(Collider& collider, const Bounds& room) {
    VisitSquares(room, [&](std::vector<Entry>& square) { square.push_back({room.min, room.max, &collider}); });
}

void Contacts::Map::Remove(const Collider& collider, const Bounds& room) {
    VisitSquares(room, [&](std::vector<Entry>& square) {
        *std::ranges::find(square, &collider, &Entry::collider) = square.back();
        square.pop_back();
    });
}

template <class Visit>
void Contacts::Map::VisitNear(const Bounds& room, Visit visit) {
    VisitSquares(room, [&](const std::vector<Entry>& square) {
        for (const Entry& entry : square)
            if (room.min.x <= entry.max.x && entry.min.x <= room.max.x && room.min.y <= entry.max.y &&
                entry.min.y <= room.max.y)
                visit(*entry.collider);
    });
}
