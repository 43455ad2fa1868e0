// For tests that don't start the whole game, but need its windows or a field on which the player stands.
#pragma once

#include "engine/gfx/Screen.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Touch.h"
#include "game/field/objects/ObjectManager.h"
#include "generated/enums/eVtUIMode.h"
#include "ui/render/Content.h"
#include "ui/window/VtUIMode.h"

// As long as this object exists, VtUIMode can make its windows. The destructor resets the engine.
struct GameWindows {
    GameWindows() {
        Touch::Reset();
        Screen::SetSize({720, 1280});
        for (const char* bundle : {"raw_Atlas", "effect", "UI"}) content.Open(bundle);
        VtUIMode::Init(eVtUIMode::None);
    }
    ~GameWindows() {
        Engine::Reset();
        Touch::Reset();
    }
    Content content;
};

// Makes the game believe that the player stands on an empty field of this kind.
inline ObjectManager& EnterField(FieldType type) {
    ObjectManager& objects =
        ObjectManager::instance ? *ObjectManager::instance : Node::Create("Field").Add<ObjectManager>();
    objects.m_CurFieldType = type;
    return objects;
}
