// Who loves a post or a comment, or has passed a post on.
#pragma once

#include "ui/layout/PagedList.h"
#include "ui/window/VtUIWindow.h"

class VtUIWindowTimelineSympathyList final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowTimelineSympathyList)

public:
    // The window shows with the server's answer.
    void Open(const Text& articleId);
    void Open(const Text& articleId, int32_t commentNo);
    void OpenShare(const Text& articleId);
};
