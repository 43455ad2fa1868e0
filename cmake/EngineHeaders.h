// Precompiled for the engine and the strict layers: what most of their sources include, and what seldom changes.
// A source still includes what it uses.
//
// Neither these headers nor others define objects that need code to be made or destroyed: every source that sees such a
// header compiles that code again. The header declares the object, and one source file defines it.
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
