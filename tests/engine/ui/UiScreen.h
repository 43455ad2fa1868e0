// The fixture of widget tests: a camera and a panel on a screen of 720 x 1280 pixels. One unit is one pixel.
#pragma once

#include <gtest/gtest.h>

#include "engine/gfx/Screen.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/ui/BeginScreen.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TouchPlayer.h"
#include "engine/ui/UIRoot.h"

// GoogleTest finds this by argument-dependent lookup, so it must stay in the namespace of Rect. It
// makes failed comparisons readable.
inline void PrintTo(const Rect& rect, std::ostream* out) {
    *out << rect.x << " " << rect.y << " " << rect.width << " " << rect.height;
}

class UiScreen : public testing::Test {
protected:
    void SetUp() override {
        // Comes before the nodes are made, and a derived fixture must call this SetUp before it
        // uses `root` or `panel`.
        BeginScreen();
        root = Node::Create("UI");
        root->Add<UIRoot>();
        Node::Create("Camera", root.Get()).Add<UICamera>();
        panel = AddPanel("Panel");
    }
    void TearDown() override {
        // Touch works through static functions, so what a test set there could otherwise reach the
        // next one.
        Touch::Reset();
        Engine::Reset();
    }

    Ref<Panel> AddPanel(const char* name, int depth = 0, Node* parent = nullptr) {
        // Without a parent the panel hangs under the root, beside the fixture's own panel and not
        // within it.
        Panel& made = Node::Create(name, parent ? parent : root.Get()).Add<Panel>();
        made.SetDepth(depth);
        return made;
    }
    template <class T = UIWidget>
    T& Add(const char* name, glm::vec2 at, glm::ivec2 size, Node* parent = nullptr) {
        // `at` is relative to the parent, which is the fixture's panel if none is given.
        Node& node = Node::Create(name, parent ? parent : &panel->GetNode());
        node.SetLocalPosition({at, 0});
        T& made = node.Add<T>();
        made.SetSize(size);
        return made;
    }
    // A widget that can be touched, with a component on it.
    template <class T>
    T& AddTouchable(const char* name, glm::vec2 at, glm::ivec2 size, Node* parent = nullptr) {
        Node& node = Add(name, at, size, parent).GetNode();
        node.Add<FlatBoxCollider>();
        // Returns the component and not the widget. Size and depth are reached through the node's
        // UIWidget.
        return node.Add<T>();
    }
    static void Step(int frames = 1) {
        // Sixty frames make one second, so Step(2) lasts 1/30 of a second.
        for (int i = 0; i < frames; ++i) Engine::Frame(1 / 60.0f);
    }

    Ref<Node> root;
    Ref<Panel> panel;
};
