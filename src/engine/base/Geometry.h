// Geometry types shared by drawing, touch, widgets and physics.
#pragma once

#include <algorithm>
#include <cstdint>
#include <glm/glm.hpp>
#include <limits>
#include <optional>

// Red, green, blue and alpha from 0 to 1, not premultiplied.
using Color = glm::vec4;

// A colour in the format of pixels and vertices.
struct Color32 {
    uint8_t r = 0, g = 0, b = 0, a = 0;

    Color32() = default;
    Color32(uint8_t r, uint8_t g, uint8_t b, uint8_t a = 255) : r(r), g(g), b(b), a(a) {}
    Color32(const Color& color) : r(Byte(color.r)), g(Byte(color.g)), b(Byte(color.b)), a(Byte(color.a)) {}
    operator Color() const { return Color(r, g, b, a) / 255.0f; }
    bool operator==(const Color32&) const = default;

private:
    static uint8_t Byte(float part) { return uint8_t(std::clamp(part, 0.0f, 1.0f) * 255.0f + 0.5f); }
};

// A 2D rectangle: lower left corner and size.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    float Right() const { return x + width; }
    float Top() const { return y + height; }
    glm::vec2 Corner() const { return {x, y}; }
    glm::vec2 Size() const { return {width, height}; }
    glm::vec2 Center() const { return {x + width * 0.5f, y + height * 0.5f}; }
    bool Contains(glm::vec2 point) const {
        return point.x >= x && point.y >= y && point.x < Right() && point.y < Top();
    }
    bool Overlaps(const Rect& other) const {
        return other.x < Right() && x < other.Right() && other.y < Top() && y < other.Top();
    }
    bool operator==(const Rect&) const = default;
};

// An axis-aligned box. An empty one has min above max.
struct Bounds {
    glm::vec3 min{std::numeric_limits<float>::infinity()};
    glm::vec3 max{-std::numeric_limits<float>::infinity()};

    static Bounds Around(glm::vec3 center, glm::vec3 size) { return {center - size * 0.5f, center + size * 0.5f}; }
    bool IsEmpty() const { return !(min.x <= max.x && min.y <= max.y && min.z <= max.z); }
    glm::vec3 Center() const { return IsEmpty() ? glm::vec3(0) : (min + max) * 0.5f; }
    glm::vec3 Size() const { return IsEmpty() ? glm::vec3(0) : max - min; }
    void Add(glm::vec3 point) {
        min = glm::min(min, point);
        max = glm::max(max, point);
    }
    void Add(const Bounds& other) {
        min = glm::min(min, other.min);
        max = glm::max(max, other.max);
    }
    bool Contains(glm::vec3 p) const {
        return glm::all(glm::lessThanEqual(min, p)) && glm::all(glm::lessThanEqual(p, max));
    }
    bool Overlaps(const Bounds& other) const {
        return glm::all(glm::lessThanEqual(min, other.max)) && glm::all(glm::lessThanEqual(other.min, max));
    }
    // The bounds of this box after a transform.
    Bounds Moved(const glm::mat4& by) const {
        if (IsEmpty()) return *this;
        const glm::vec3 center(by * glm::vec4(Center(), 1)), half = Size() * 0.5f;
        const glm::vec3 reach = glm::abs(glm::vec3(by[0])) * half.x + glm::abs(glm::vec3(by[1])) * half.y +
                                glm::abs(glm::vec3(by[2])) * half.z;
        return {center - reach, center + reach};
    }
    bool operator==(const Bounds&) const = default;
};

struct Ray {
    glm::vec3 origin{0};
    glm::vec3 direction{0, 0, 1};

    glm::vec3 At(float distance) const { return origin + direction * distance; }
    // The distance along the ray to a plane; none if the plane is behind or parallel.
    std::optional<float> Meet(glm::vec3 planePoint, glm::vec3 planeNormal) const {
        const float slope = glm::dot(direction, planeNormal);
        if (std::abs(slope) < 1e-9f) return std::nullopt;
        const float distance = glm::dot(planePoint - origin, planeNormal) / slope;
        return distance >= 0 ? std::optional(distance) : std::nullopt;
    }
};
