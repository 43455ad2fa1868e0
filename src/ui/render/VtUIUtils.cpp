/*
 * Sorts the widgets below a panel into layers, and within a layer into sprites by level,
 * pre-rendered text by level, and labels by font. These are then numbered in that order with
 * rising depths, so a higher layer lies over a lower one. Each step continues from the depth that
 * the previous step returned. ExecuteWidgetPriorityByName sets the priorities that the sorting
 * reads, and then starts the numbering itself.
 */
#include "ui/render/VtUIUtils.h"

#include <charconv>

#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"

void VtUIUtils::ExecuteWidgetDepthInPanel(Panel& panel, bool bUseOverlaps) {
    std::map<int, DepthInPanelInfo> layers;
    ExecuteWidgetDepthSetting(panel.GetNode(), 0, layers);
    int depth = 0;
    for (const auto& [layer, info] : layers) {
        // Each step starts one above the returned depth, which leaves a gap. In a first layer with
        // one sprite and one label, the sprite gets 1, the empty text step starts at 3, the label
        // gets 5, and the next layer starts at 7.
        depth = SettingWidgetDepth(depth + 1, info.widgetDepthDic, bUseOverlaps);
        depth = SettingWidgetDepth(depth + 1, info.imageTextDepthDic, bUseOverlaps);
        depth = SettingLabelDepth(depth + 1, info.fontDics);
    }
    if (panel.IsRunning()) panel.Rebuild();
}

void VtUIUtils::ExecuteWidgetDepthInPanelAll(Panel& panel, bool bUseOverlaps) {
    ExecuteWidgetDepthInPanels(panel.GetNode().GetAllBelow<Panel>(true), bUseOverlaps);
}

void VtUIUtils::ExecuteWidgetDepthInPanels(const std::vector<Panel*>& panels, bool bUseOverlaps) {
    for (Panel* panel : panels)
        if (panel) ExecuteWidgetDepthInPanel(*panel, bUseOverlaps);
}

void VtUIUtils::ExecuteWidgetDepthSetting(const Node& node, int depth, std::map<int, DepthInPanelInfo>& layers) {
    for (const Node* child : node.GetChildren()) {
        // A nested panel has depths of its own, so its whole subtree is left out.
        if (child->Get<Panel>()) continue;
        UIWidget* widget = child->Get<UIWidget>();
        // The absolute value keeps a child's level above its parent's: a widget at level 0 with an
        // added value of 3 moves to level 3, and its children start at 4. Nodes without a widget
        // use up a level too.
        const int level = depth + (widget ? std::abs(widget->mPiriorityAddValue) : 0);
        DepthInPanelInfo& info = layers[widget ? widget->mPiriorityLayerIndex : 0];
        if (widget) {
            if (widget->GetType().Is(Label::type)) {
                Label* label = static_cast<Label*>(widget);
                const Ref<Font> font = label->GetFont();
                info.fontDics[font ? font->GetId() : 0].push_back(label);
            } else {
                const Ref<SpriteSource> atlas =
                    widget->GetType().Is(Sprite::type) ? static_cast<Sprite*>(widget)->GetAtlas() : nullptr;
                std::vector<Group>& groups =
                    (atlas && atlas->name.starts_with("TEXT_") ? info.imageTextDepthDic : info.widgetDepthDic)[level];
                const int32_t material = atlas ? atlas->GetId() : 0;
                auto group =
                    std::find_if(groups.begin(), groups.end(), [&](const Group& g) { return g.material == material; });
                if (group == groups.end()) group = groups.insert(group, {material, {}});
                group->widgets.push_back(widget);
            }
        }
        ExecuteWidgetDepthSetting(*child, level + 1, layers);
    }
}

int VtUIUtils::SettingWidgetDepth(int startDepth, const WidgetMap& widgets, bool bUseOverlaps) {
    int depth = startDepth;
    for (const auto& [level, groups] : widgets) {
        for (const Group& group : groups)
            for (UIWidget* widget : group.widgets) widget->SetDepth(depth);
        // Levels without widgets use no depth: with startDepth 1, levels 0 and 3 get depths 1 and
        // 2, and 3 is returned.
        ++depth;
    }
    if (!bUseOverlaps) return depth;
    ExecuteWidgetDepthByOverlaps(widgets);
    // The overlap pass can raise or lower depths, so the highest one has to be searched for.
    int last = startDepth;
    for (const auto& [level, groups] : widgets)
        for (const Group& group : groups)
            for (const UIWidget* widget : group.widgets) last = std::max(last, widget->GetDepth());
    return last + 1;
}

// For each widget, looks for the nearest earlier widget that overlaps it. If both have the same atlas, the later widget
// goes one depth above the earlier one.
void VtUIUtils::ExecuteWidgetDepthByOverlaps(const WidgetMap& widgets) {
    struct Placed {
        UIWidget* widget;
        int32_t material;
        std::optional<Rect> area;
    };
    std::vector<Placed> placed;
    for (const auto& [level, groups] : widgets)
        for (const Group& group : groups)
            for (UIWidget* widget : group.widgets) {
                Rect area;
                const bool isThere = CornersToRect(widget->GetWorldCorners(), area);
                placed.push_back({widget, group.material, isThere ? std::optional(area) : std::nullopt});
            }
    // Goes from the lowest widget up, so that raised depths add up: three stacked sprites of one
    // atlas, all at depth 1, end at 1, 2 and 3.
    for (size_t i = 0; i < placed.size(); ++i) {
        if (!placed[i].area) continue;
        for (size_t below = i; below-- > 0 && placed[below].area;) {
            if (!placed[below].area->Overlaps(*placed[i].area)) continue;
            if (placed[below].material == placed[i].material)
                placed[i].widget->SetDepth(placed[below].widget->GetDepth() + 1);
            break;
        }
    }
}

// Labels ignore their level in the node tree. With startDepth 4, two fonts get depths 5 and 7, and
// 8 is returned.
int VtUIUtils::SettingLabelDepth(int startDepth, const FontMap& fonts) {
    int depth = startDepth;
    for (const auto& [font, labels] : fonts) {
        ++depth;
        for (Label* label : labels) label->SetDepth(depth);
        ++depth;
    }
    return depth;
}

void VtUIUtils::ExecuteWidgetPriorityByName(Panel& panel) {
    // Removes the text up to the first `sign`, and returns the number before the sign. Returns 0 if there is no number.
    const auto take = [](std::string_view& text, char sign) {
        const size_t end = text.find(sign);
        int number = 0;
        if (end == std::string_view::npos) return 0;
        const auto [last, error] = std::from_chars(text.data(), text.data() + end, number);
        const bool whole = error == std::errc() && last == text.data() + end;
        text.remove_prefix(end + 1);
        return whole ? number : 0;
    };
    for (UIWidget* widget : panel.GetNode().GetAllBelow<UIWidget>(true)) {
        std::string_view name = widget->GetNode().name;
        // The layer must be read first, because `take` shortens the name. "2#3.Title" gives 2 and
        // 3, "Title" gives 0 and 0, and "a#3.Title" gives 0 and 3.
        const int layer = take(name, '#');
        widget->SetPriority(layer, take(name, '.'));
    }
    ExecuteWidgetDepthInPanel(panel, false);
}

bool VtUIUtils::CornersToRect(const std::array<glm::vec3, 4>& corners, Rect& rect) {
    // Opposite corners are enough, and their order doesn't matter: from x 10 to x 4 gives x 4 and
    // width 6. If the width or height is 0, `rect` stays as it was.
    const glm::vec3 size = corners[2] - corners[0];
    if (size.x == 0 || size.y == 0) return false;
    rect = {std::min(corners[0].x, corners[2].x), std::min(corners[0].y, corners[2].y), std::abs(size.x),
            std::abs(size.y)};
    return true;
}
