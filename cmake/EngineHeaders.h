// Precompiled for src/engine, core, data, net and ui: headers that most sources there include and that seldom change.
// A source still includes what it uses.
//
// None of these headers defines a global object whose constructor or destructor runs code, since every source would
// compile that code again. They only declare such objects, and source files define them.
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
