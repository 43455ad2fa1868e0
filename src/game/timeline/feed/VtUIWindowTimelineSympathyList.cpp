#include "game/timeline/feed/VtUIWindowTimelineSympathyList.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowTimelineSympathyList, VtUIWindow)

void VtUIWindowTimelineSympathyList::Open(const Text& articleId) { NotBuilt(); }

void VtUIWindowTimelineSympathyList::Open(const Text& articleId, int32_t commentNo) { NotBuilt(); }

void VtUIWindowTimelineSympathyList::OpenShare(const Text& articleId) { NotBuilt(); }
