// A small scene that the tests in this folder draw. One unit is one pixel, and the origin is the lower left corner.
#pragma once

#include <gtest/gtest.h>

#include "engine/gfx/Drawing.h"
#include "engine/gfx/Screen.h"
#include "engine/scene/Engine.h"

// Gives each test an empty engine with one camera, and empties it again afterwards.
class Scene : public testing::Test {
protected:
    Scene() {
        // Reset has to come before AddCamera, which puts the camera into the new scene.
        Engine::Reset();
        Screen::SetSize({100, 100});
        camera = &AddCamera();
    }
    ~Scene() override {
        Engine::Reset();
        // Assets that only the scene was using are free once Reset has removed the nodes.
        Asset::DestroyUnused();
    }

    static Camera& AddCamera() {
        Node& node = Node::Create("Camera");
        node.SetPosition({50, 50, -10});
        Camera& camera = node.Add<Camera>();
        // This is half the visible height. From the centre at (50, 50), the camera sees 0 to 100
        // in both directions.
        camera.orthographicSize = 50;
        return camera;
    }

    // A plain rectangle.
    static Renderer& AddRect(const Rect& shape, Ref<Material> material, int order = 0,
                             Color32 color = {255, 255, 255}) {
        Renderer& renderer = Node::Create("Rect").Add<Renderer>();
        Ref<Mesh> mesh = Mesh::Make();
        // The mesh starts at its own origin and the node carries the position, so a test can move
        // the rectangle through its node.
        mesh->AddRect({0, 0, shape.width, shape.height}, {0, 0, 1, 1}, color);
        mesh->MarkChanged();
        renderer.SetMesh(mesh);
        renderer.SetSharedMaterial(material);
        renderer.SetOrder(order);
        renderer.GetNode().SetPosition({shape.Corner(), 0});
        return renderer;
    }

    const std::vector<DrawCall>& Build() {
        list.Build(*camera);
        return list.GetCalls();
    }

    Camera* camera;
    DrawList list;
};
