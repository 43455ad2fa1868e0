// VtUIWindowTimelineHashTagList shows the hashtags that the server recommends, and VtUIWindowTimelinePopupHashTag shows
// the hashtags of a post. If the player taps a hashtag, the posts with this hashtag are listed.
#pragma once

#include "engine/base/Containers.h"
#include "ui/window/VtUIWindow.h"

class Label;
class UIWidget;
class VtUIChildWidgetAlign;

// A hashtag that can be tapped, in a list of hashtags or below a post.
class VtUIListViewHashtag final : public Component {
    CLASS_TYPE(VtUIListViewHashtag)

public:
    // Shows a tag. Adds "#" if the tag doesn't begin with one. Hides the node if the tag is empty.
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
    Ref<UIWidget> Box;  // optional; its height is fitted to the hashtags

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
