/*
 * Both clearing methods only call NotBuilt(), so no article or comment is dropped here.
 */
#include "game/timeline/board/VtTimelineMgr.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtTimelineMgr, Component)

void VtTimelineMgr::ArticleClear() { NotBuilt(); }

void VtTimelineMgr::CommentClear() { NotBuilt(); }
