#include "game/timeline/feed/VtUILayoutTimelineArticleSlot.h"

DESCRIBE_EMPTY(VtUILayoutTimelineArticleSlot, VtUILayoutDrawItem)
