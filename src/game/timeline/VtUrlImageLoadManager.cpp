/*
 * Describes the component without fields; both of its functions call NotBuilt and leave their
 * arguments unused.
 */
#include "game/timeline/VtUrlImageLoadManager.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUrlImageLoadManager, Component)

void VtUrlImageLoadManager::ReserveLoadImage(const std::string& url) { NotBuilt(); }

void VtUrlImageLoadManager::ApplyURlImageLoadInfo(const std::string& url, Ref<Texture> texture) { NotBuilt(); }
