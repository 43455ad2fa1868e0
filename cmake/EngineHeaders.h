// These headers are precompiled for src/engine, core, data, net and ui. Most sources in these folders include them, and
// they seldom change. Sources still include the headers that they use.
//
// If a global object's constructor or destructor runs code, define the object in a source file, not in these headers.
// Otherwise every source compiles that code again.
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
