// Precompiled for the game library and its tests: what most of their sources include, and what seldom changes.
// A source still includes what it uses.
#pragma once

#include "core/diagnostics/VtDebug.h"
#include "core/state/Singleton.h"
#include "core/tasks/VtTask.h"
#include "data/store/DBC_Base.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/bind/Context.h"
#include "engine/device/Services.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIWindow.h"
