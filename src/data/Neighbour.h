// How a lower room asks a higher one: it declares what it needs as a class derived from Neighbour, and the higher room
// derives from that. Whoever makes such an object is asked from then on, until the object is destroyed; then it is the
// turn of the one before again.
#pragma once

template <class Self>
class Neighbour {
public:
    // Who answers, or null.
    static Self* Get() { return static_cast<Self*>(present); }
    Neighbour(const Neighbour&) = delete;

protected:
    Neighbour() : before(present) { present = this; }
    ~Neighbour() {
        Neighbour** place = &present;
        while (*place != this) place = &(*place)->before;
        *place = before;
    }

private:
    static inline Neighbour* present = nullptr;
    Neighbour* before;
};
