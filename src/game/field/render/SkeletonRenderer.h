// Draws a skeleton.
#pragma once

class SkeletonRenderer {
public:
    static inline bool UseLateUpdateLimit = true;
};
