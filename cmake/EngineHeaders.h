// Precompiled for the engine and the strict layers: what most of their sources include, and what seldom changes.
// A source still includes what it uses.
//
// None of these headers defines an object that needs code to be made or destroyed, since every source would compile
// that code again. They only declare such an object, and one source file defines it.
#pragma once

#include "engine/asset/Assets.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/bind/Context.h"
#include "engine/gfx/Material.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
