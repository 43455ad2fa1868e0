// Collision shapes for touches, ray casts and overlap tests. Colliders only detect contact; they never push anything.
// Solid colliders are 3D; flat ones are 2D, in the screen's plane, and ignore depth.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"

// A solid shape is everything within `radius` of the convex hull of `points`. A flat shape is a polygon whose corners
// are `points`.
struct Shape {
    std::vector<glm::vec3> points;
    float radius = 0;
};

class Collider : public Component {
    CLASS_TYPE(Collider)

public:
    // The physics step fires these events when another collider of the same kind (solid or flat) starts or stops
    // touching this one. Only colliders with listeners take part. Add the listeners before a collider's first physics
    // step.
    Event<Collider&> entered;
    Event<Collider&> left;  // not fired when a collider is disabled

    virtual bool IsFlat() const = 0;
    // The current shape and bounds in world space.
    const Shape& GetShape() const;
    const Bounds& GetBounds() const;

    // The distance along the ray to the shape; 0 if the ray starts inside the shape. `width` is the ray's radius.
    std::optional<float> Cast(const Ray& ray, float length, float width = 0) const;
    bool Overlaps(const Collider& other) const;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    virtual void MakeShape(Shape& into) const = 0;  // in world space; `into` starts empty
    void ShapeChanged();                            // call when any property except the pose changes
    void OnPoseChanged() override;

private:
    friend class Physics;
    friend class Contacts;
    void Refresh() const;

    mutable Shape shape;
    mutable Bounds bounds;
    mutable uint32_t poseVersion = 0;
    mutable bool changed = true;
    mutable double changes = 0;       // grows when the shape turns or is resized (see GetChange)
    std::optional<size_t> place;      // its index among the enabled colliders
    bool takesPart = false;           // in the physics steps
    std::optional<size_t> movePlace;  // its index among the colliders that have moved since the last step
    int32_t body = -1;                // the index of its Body in Contacts; -1 for none
};

class BoxCollider : public Collider {
    CLASS_TYPE(BoxCollider)
public:
    bool IsFlat() const override { return false; }
    const glm::vec3& GetCenter() const { return center; }
    const glm::vec3& GetSize() const { return size; }
    void SetCenter(const glm::vec3& value) {
        center = value;
        ShapeChanged();
    }
    void SetSize(const glm::vec3& value) {
        size = value;
        ShapeChanged();
    }

protected:
    void MakeShape(Shape& into) const override;

private:
    glm::vec3 center{0};
    glm::vec3 size{1};
};

// A capsule along the object's x, y or z axis (0, 1 or 2); a sphere if the height is at most twice the radius.
class CapsuleCollider : public Collider {
    CLASS_TYPE(CapsuleCollider)
public:
    bool IsFlat() const override { return false; }
    const glm::vec3& GetCenter() const { return center; }
    float GetRadius() const { return radius; }
    float GetHeight() const { return height; }
    int GetAxis() const { return axis; }
    void SetCenter(const glm::vec3& value) {
        center = value;
        ShapeChanged();
    }
    void SetRadius(float value) {
        radius = value;
        ShapeChanged();
    }
    void SetHeight(float value) {
        height = value;
        ShapeChanged();
    }
    void SetAxis(int value) {
        axis = std::clamp(value, 0, 2);
        ShapeChanged();
    }

protected:
    void MakeShape(Shape& into) const override;

private:
    glm::vec3 center{0};
    float radius = 0.5f;
    float height = 0;
    int axis = 1;
};

// The convex hull of some points.
class HullCollider : public Collider {
    CLASS_TYPE(HullCollider)
public:
    bool IsFlat() const override { return false; }
    const List<glm::vec3>& GetPoints() const { return points; }
    void SetPoints(List<glm::vec3> value) {
        points = std::move(value);
        ShapeChanged();
    }

protected:
    void MakeShape(Shape& into) const override;

private:
    List<glm::vec3> points;
};

class FlatBoxCollider : public Collider {
    CLASS_TYPE(FlatBoxCollider)
public:
    bool IsFlat() const override { return true; }
    const glm::vec2& GetCenter() const { return center; }
    const glm::vec2& GetSize() const { return size; }
    void SetCenter(const glm::vec2& value) {
        center = value;
        ShapeChanged();
    }
    void SetSize(const glm::vec2& value) {
        size = value;
        ShapeChanged();
    }

protected:
    void MakeShape(Shape& into) const override;

private:
    glm::vec2 center{0};
    glm::vec2 size{1};
};

class FlatPolygonCollider : public Collider {
    CLASS_TYPE(FlatPolygonCollider)
public:
    bool IsFlat() const override { return true; }
    const List<glm::vec2>& GetPoints() const { return points; }
    void SetPoints(List<glm::vec2> value) {
        points = std::move(value);
        ShapeChanged();
    }

protected:
    void MakeShape(Shape& into) const override;

private:
    List<glm::vec2> points;
};
