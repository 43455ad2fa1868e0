/*
 * Shows hashtags as items that can be tapped, copied from one template item. SetTagList opens the
 * window and fills the items, and a tap hands the item's label text to the result window and
 * closes the list it came from. The window with recommended tags also sends a request when it is
 * shown.
 */
#include "game/timeline/feed/VtUIWindowTimelineHashTagList.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/asset/Template.h"
#include "engine/ui/Label.h"
#include "game/server/IsLive.h"
#include "game/timeline/feed/VtRequestTimeline.h"
#include "game/timeline/feed/VtUIWindowTimelineHashTagResult.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIListViewHashtag, Component, FIELD(laTag))
HANDLERS(VtUIListViewHashtag, HANDLER(OnClick_Tag))
DESCRIBE(VtUIWindowTimelineHashTag, VtUIWindow, FIELD(hashtagListItem), FIELD(AttachNode), FIELD(Box))
DESCRIBE_EMPTY(VtUIWindowTimelineHashTagList, VtUIWindowTimelineHashTag)
DESCRIBE_EMPTY(VtUIWindowTimelinePopupHashTag, VtUIWindowTimelineHashTag)

void VtUIListViewHashtag::Show(const Text& tag) {
    GetNode().SetActive(!tag.empty());
    // For an empty tag this writes just "#", but the node is already hidden then.
    VtUtil::SetLabelText(laTag.Get(), (tag.starts_with('#') ? "" : "#") + tag);
}

void VtUIListViewHashtag::OnClick_Tag() {
    VtUIWindowTimelineHashTagResult* found = laTag ? VtUIMode::WindowTimelineHashTagResult().Get() : nullptr;
    if (!found) return;
    found->Open(laTag->GetText());
    VtUIWindow::CloseWindow(VtUIMode::WindowTimelineHashTagList().IfShown());
    VtUIWindow::CloseWindow(VtUIMode::WindowTimelinePopupHashTag().IfShown());
}

void VtUIWindowTimelineHashTag::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    // FitBox uses AttachNode without a check, so it is connected only if AttachNode is set.
    if (AttachNode) AttachNode->onReAlign = {this, &VtUIWindowTimelineHashTag::FitBox};
}

void VtUIWindowTimelineHashTag::FitBox() {
    constexpr int aroundTags = 180;
    // Tags that take up a height of 120 give a box of 300.
    if (Box) Box->SetHeight(AttachNode->Get<UIWidget>()->GetHeight() + aroundTags);
}

void VtUIWindowTimelineHashTag::SetTagList(const std::vector<std::string>& tags) {
    ShowWindow();
    if (!hashtagListItem || !AttachNode) return;
    // Copies are kept and reused, never removed. After five tags and then three, the last two
    // items get an empty text, which hides them.
    while (TagItemList.size() < tags.size())
        TagItemList.push_back(CopyNode(hashtagListItem->GetNode(), &AttachNode->GetNode()).Get<VtUIListViewHashtag>());
    for (size_t i = 0; i < TagItemList.size(); ++i) TagItemList[i]->Show(i < tags.size() ? Text(tags[i]) : Text(""));
    AttachNode->ReAlign();
}

void VtUIWindowTimelineHashTagList::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    if (!RequireServer()) return CloseWindow();
    VtTask::Request(VtRequest::_Timeline_GetRecommendHashTagsReq());
}
