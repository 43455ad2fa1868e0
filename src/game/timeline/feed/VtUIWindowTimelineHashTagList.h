// Windows with hashtags: those that the server recommends, and all that a post has. A tap on one finds its posts.
#pragma once

#include "engine/base/Containers.h"
#include "ui/window/VtUIWindow.h"

class Label;
class UIWidget;
class VtUIChildWidgetAlign;

// A hashtag, also below a post.
class VtUIListViewHashtag final : public Component {
    CLASS_TYPE(VtUIListViewHashtag)

public:
    // Shows a tag, with or without "#" in front. Without a tag, it hides itself.
    void Show(const Text& tag);
    void OnClick_Tag();

    Ref<Label> laTag;  // set by the layout
};

class VtUIWindowTimelineHashTag : public VtUIWindow {
    CLASS_TYPE(VtUIWindowTimelineHashTag)

public:
    void OnAwakeUI() override;
    void SetTagList(const std::vector<std::string>& tags);

    // Set by the layout.
    Ref<VtUIListViewHashtag> hashtagListItem;  // copied for each tag
    Ref<VtUIChildWidgetAlign> AttachNode;
    Ref<UIWidget> Box;  // as high as the hashtags need, if the layout gives it

private:
    void FitBox();

    std::vector<Ref<VtUIListViewHashtag>> TagItemList;
};

class VtUIWindowTimelineHashTagList final : public VtUIWindowTimelineHashTag {
    CLASS_TYPE(VtUIWindowTimelineHashTagList)

public:
    void OnShowAfter() override;
};

class VtUIWindowTimelinePopupHashTag final : public VtUIWindowTimelineHashTag {
    CLASS_TYPE(VtUIWindowTimelinePopupHashTag)
};
