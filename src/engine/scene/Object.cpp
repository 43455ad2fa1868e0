/*
 * Nulls Refs by marking their shared anchor dead; its last holder deletes it.
 */
#include "engine/scene/Object.h"

DESCRIBE_EMPTY(Object, void)

namespace {
int32_t lastId = 0;
size_t alive = 0;
}  // namespace

Object::Object() : id(++lastId) { ++alive; }

Object::~Object() {
    Retire();
    --alive;
}

void Object::Retire() {
    // Brings back the anchor from before Lend, so that older Refs become null too.
    TakeBack();
    if (!anchor) return;
    anchor->alive = false;
    Release(std::exchange(anchor, nullptr));
}

void Object::Lend() {
    TakeBack();
    lent = true;
    // Without an anchor, the next Ref makes one whose `before` is null.
    if (anchor) anchor = new Anchor{.before = anchor};
}

void Object::TakeBack() {
    if (!std::exchange(lent, false) || !anchor) return;
    Anchor* old = std::exchange(anchor, anchor->before);
    old->alive = false;
    Release(old);
}

size_t Object::CountAlive() { return alive; }
