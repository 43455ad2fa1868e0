#include "ui/window/VtUIGlobalDialogMgr.h"

#include <ranges>

#include "core/diagnostics/VtDebug.h"
#include "core/scene/VtCamera.h"
#include "core/scene/VtUtilTemplate.h"
#include "engine/asset/Fields.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Touch.h"
#include "engine/ui/WidgetSpace.h"
#include "generated/enums/eBundleNameType.h"
#include "ui/window/VtUISpeechObstacle.h"
#include "ui/window/VtUIWindowBalloonDialog.h"

DESCRIBE(VtUIGlobalDialogMgr, Component, FIELD(DialogPool), FIELD(Dialog_01), FIELD(Dialog_02), FIELD(DialogStartDepth))
DESCRIBE(VtUIDialogData, void, FIELD(DisplayText), FIELD(DisplaySeconds), FIELD(WaitSeconds))

namespace {

constexpr float TopBar = 100, SecondRow = 66;  // the heights of the HUD's two upper rows

// Whether a speech balloon that rises to the HUD's second row would hit the row's counter or buttons. `left` and
// `right` are the balloon's edges, and `low` and `high` are the screen's corners.
bool IsBelowSecondRow(float left, float right, glm::vec2 low, glm::vec2 high) {
    constexpr float CounterLeft = -354, CounterRight = -200, ButtonsWidth = 180;
    const float middle = (low.x + high.x) / 2;
    return (left < middle + CounterRight && right > middle + CounterLeft) || right > high.x - ButtonsWidth;
}

Rect AreaOf(const VtUISpeechObstacle& obstacle, const Node& space) {
    const Rect size = obstacle.Get<UIWidget>()->GetLocalRect();
    const glm::vec2 from = space.ToLocal(obstacle.GetNode().ToWorld({size.x, size.y, 0})),
                    to = space.ToLocal(obstacle.GetNode().ToWorld({size.x + size.width, size.Top(), 0}));
    return {from.x, from.y, to.x - from.x, to.y - from.y};
}

// Keeps speech balloons from covering each other, the HUD, the menu and other obstacles. `corner` is the lower right
// corner of the HUD's column of buttons. A balloon that finds no space, or would cover its speaker's face, is hidden
// beyond the edge of the screen. Returns the areas of the visible balloons, which are valid until the next call.
std::span<const Rect> SeparateBubbles(const Node& space, const Camera& camera,
                                      std::span<const Ref<VtUIWindowBalloonDialog>> balloons, const Node* menu,
                                      std::optional<glm::vec2> corner) {
    constexpr float Margin = 8, TailRoom = VtUIWindowBalloonDialog::TailRoom;
    constexpr float MostDrop = 76;  // if a speech balloon is lowered further, it covers its speaker's face
    const glm::vec2 low = space.ToLocal(camera.ViewportToWorld({0, 0, 0}));
    const glm::vec2 high = glm::vec2(space.ToLocal(camera.ViewportToWorld({1, 1, 0}))) - glm::vec2(0, TopBar);
    static std::vector<Rect> taken;  // static, to keep its memory
    taken.clear();
    if (menu && menu->IsActiveInScene()) {
        const Bounds area = WidgetSpace::BoundsBelow(*menu, &space);  // its upper part, of height TopBar, is empty
        if (!area.IsEmpty())
            taken.push_back({area.min.x, area.min.y, area.max.x - area.min.x, area.max.y - area.min.y - TopBar});
    }
    for (const VtUISpeechObstacle* obstacle : VtUISpeechObstacle::GetAll())
        if (!obstacle->GivesWay) taken.push_back(AreaOf(*obstacle, space));
    // Sorts the obstacles from bottom to top, because a speech balloon that avoids one obstacle moves up and may hit
    // the next.
    std::ranges::sort(taken, {}, &Rect::y);
    const size_t obstacles = taken.size();
    for (const Ref<VtUIWindowBalloonDialog>& balloon : balloons | std::views::reverse) {
        const std::optional<Rect> place = balloon->GetBubbleArea(space);
        if (!place) {
            balloon->ShiftBubble({0, 0});
            continue;
        }
        const float reach = std::max(0.0f, place->width / 2 - TailRoom);
        glm::vec2 shift{0};
        shift.x = std::max(shift.x, low.x + Margin - place->x);
        shift.x = std::min(shift.x, high.x - Margin - place->x - place->width);
        shift.x = std::clamp(shift.x, -reach, reach);
        const float left = place->x + shift.x;
        if (left < low.x || left + place->width > high.x) {
            const bool isLeft = left < low.x;
            balloon->ShiftBubble({isLeft ? low.x - place->x - place->width : high.x - place->x, 0}, true);
            continue;
        }
        if (corner) {
            // As the speech balloon rises towards the HUD's buttons at the left, it gradually moves right, out of their
            // way.
            const float width = corner->x - low.x;
            const float pushed = std::clamp(place->Top() - corner->y + width, 0.0f, std::max(width, 0.0f));
            shift.x = std::max(shift.x, low.x + pushed + Margin - place->x);
        }
        shift.y = std::clamp(high.y - place->Top(), -place->height, 0.0f);
        Rect area{place->x + shift.x, place->y + shift.y, place->width, place->height};
        const float wanted = area.y;
        float roof = high.y;  // the highest place that the speech balloon's top may reach
        if (IsBelowSecondRow(area.x, area.x + area.width, low, high)) roof -= SecondRow;
        if (corner && area.x < corner->x) roof = std::min(roof, corner->y);
        for (const Rect& other : std::span(taken).first(obstacles))
            if (other.Top() + Margin + area.height > high.y && area.x < other.Right() && area.Right() > other.x)
                roof = std::min(roof, other.y);  // no space above this obstacle, so the speech balloon stays below it
        area.y = std::min(area.y, roof - area.height);
        const float lowest = area.y;
        for (const Rect& other : taken)
            if (area.Overlaps(other)) area.y = other.Top() + Margin;
        if (place->y - lowest > MostDrop || (area.y > lowest && area.Top() > roof)) {
            balloon->ShiftBubble({shift.x, high.y + TopBar + TailRoom - place->y}, true);
            continue;
        }
        balloon->ShiftBubble({shift.x, shift.y + balloon->GlideTo(area.y - wanted)});
        taken.push_back(area);
    }
    return std::span(taken).subspan(obstacles);
}

// While a speech balloon covers an obstacle whose GivesWay is true, the obstacle fades out and gets no taps.
void HideBehindSpeech(const Node& space, std::span<const Rect> speech) {
    constexpr float FadeSeconds = 0.2f;
    for (const VtUISpeechObstacle* obstacle : VtUISpeechObstacle::GetAll()) {
        if (!obstacle->GivesWay) continue;
        const Rect area = AreaOf(*obstacle, space);
        const bool isCovered = std::ranges::any_of(speech, [&](const Rect& bubble) { return bubble.Overlaps(area); });
        UIWidget& widget = *obstacle->Get<UIWidget>();
        const float alpha = widget.GetAlpha(), step = Clock::FrameTime() / FadeSeconds;
        widget.SetAlpha(std::clamp(isCovered ? 0.0f : 1.0f, alpha - step, alpha + step));
        if (Collider* touchArea = obstacle->Get<Collider>()) touchArea->SetEnabled(widget.GetAlpha() > 0.5f);
    }
}

// Hides each name or title that would overlap the HUD's top bar, the menu's buttons, a speech balloon, or a text placed
// earlier. The player's own name and title are placed first, then the other names, and finally the other titles.
void SeparateNames(const Node& space, const Camera& camera, std::span<const Ref<VtUIWindowBalloonDialog>> balloons,
                   const Node* menu, std::span<const Rect> speech) {
    const glm::vec2 low = space.ToLocal(camera.ViewportToWorld({0, 1, 0})),
                    high = space.ToLocal(camera.ViewportToWorld({1, 1, 0}));
    static std::vector<std::pair<Rect, const VtUIWindowBalloonDialog*>> taken;  // static, to keep its memory
    taken.assign(1, {{low.x, low.y - TopBar, high.x - low.x, TopBar}, nullptr});
    for (const Rect& bubble : speech) taken.emplace_back(bubble, nullptr);
    if (menu && menu->IsActiveInScene()) {
        for (const Node* group : menu->GetChildren()) {
            for (const Node* button : group->GetChildren()) {
                const Bounds area = button->IsActiveInScene() ? WidgetSpace::BoundsBelow(*button, &space) : Bounds();
                if (area.IsEmpty()) continue;
                const glm::vec2 size(area.max - area.min);
                taken.emplace_back(Rect{area.min.x, area.min.y, size.x, size.y}, nullptr);
            }
        }
    }
    const auto place = [&](VtUIWindowBalloonDialog& balloon, bool ofTitle) {
        const std::optional<Rect> area = balloon.GetLineArea(ofTitle, space);
        if (!area) return;
        // If a player's name is hidden, the title is hidden, too. On its own, it would seem to belong to another
        // player.
        const auto isOwn = [&](const auto& other) { return other.second == &balloon; };
        const bool isFree = (!ofTitle || std::ranges::any_of(taken, isOwn)) &&
                            std::ranges::none_of(
                                taken, [&](const auto& other) { return !isOwn(other) && area->Overlaps(other.first); });
        if (isFree) taken.emplace_back(*area, &balloon);
        balloon.ShowLine(ofTitle, isFree);
    };
    for (const bool isPlayer : {true, false})
        for (const bool ofTitle : {false, true})
            for (const Ref<VtUIWindowBalloonDialog>& balloon : balloons | std::views::reverse)
                if (balloon->IsPlayer == isPlayer) place(*balloon, ofTitle);
}

}  // namespace

VtUIGlobalDialogMgr* VtUIGlobalDialogMgr::Get() {
    if (Engine::IsQuitting()) return nullptr;
    if (m_Instance) return m_Instance.Get();
    const Ref<Template> layout = VtUtil::ResourcesLoad<Template>("UI_Dialog", eBundleNameType::UI);
    if (!layout || !layout->Has<VtUIGlobalDialogMgr>()) return nullptr;
    layout->Copy(nullptr, [](Node& made) { m_Instance = made.Get<VtUIGlobalDialogMgr>(); }).KeepAcrossScenes();
    return m_Instance.Get();
}

void VtUIGlobalDialogMgr::OnCreated() {
    if (!m_Instance) m_Instance = this;
    VtCamera::ApplySafeArea(GetNode().GetBelow<Camera>());
    // A drag or pinch may begin on a speech balloon. The balloon must not mistake the end of such a drag for a click.
    Touch::OnAnyDragStart().Add({this, [this](Node& pressed) {
                                     if (pressed.IsBelow(GetNode())) Touch::Current().click = TouchPoint::Click::None;
                                 }});
}

VtUIWindowBalloonDialog* VtUIGlobalDialogMgr::Spawn_Dialog(ePrefabKind kind) {
    const Ref<Template> source = kind == ePrefabKind::Dialog01   ? Dialog_01
                                 : kind == ePrefabKind::Dialog02 ? Dialog_02
                                                                 : nullptr;
    Node* copy = source && DialogPool ? DialogPool->Spawn(source.Get()) : nullptr;
    if (!copy) return nullptr;
    VtUIWindowBalloonDialog* dialog = copy->Get<VtUIWindowBalloonDialog>();
    if (!dialog) {
        VtDebug::Crash_Critical_Exception(
            "VtUIGlobalDialogMgr.Spawn_Dialog() VtUIWindowBalloonDialog Component is Null !!!");
        DialogPool->Despawn(*copy);
        return nullptr;
    }
    dialog->HideForAccess();
    UsedBalloonList.emplace_back(dialog);
    dialog->Init(kind);
    dialog->ShowWindow();
    return dialog;
}

void VtUIGlobalDialogMgr::Despawn_Dialog(VtUIWindowBalloonDialog* dialog) {
    if (!DialogPool || !dialog) return;
    std::erase(UsedBalloonList, dialog);
    if (dialog->IsSpawned()) DialogPool->Despawn(dialog->GetNode());
}

// Arranges the speech balloons late in the frame, so that a new one is in place before it is drawn.
void VtUIGlobalDialogMgr::OnLateFrame() {
    std::erase(UsedBalloonList, nullptr);
    const auto isBehind = [](const auto& a, const auto& b) {
        const glm::vec3 first = a->GetNode().GetPosition(), second = b->GetNode().GetPosition();
        return first.y != second.y ? first.y > second.y : first.x < second.x;
    };
    // An insertion sort: the order seldom changes, and std::stable_sort would allocate in every frame.
    for (auto next = UsedBalloonList.begin(); next != UsedBalloonList.end(); ++next)
        std::rotate(std::upper_bound(UsedBalloonList.begin(), next, *next, isBehind), next, next + 1);
    if (const Camera* camera = VtCamera::mHudCamera.Get()) {
        std::optional<glm::vec2> corner;
        if (ButtonsCorner) corner = GetNode().ToLocal(*ButtonsCorner);
        const std::span<const Rect> speech = SeparateBubbles(GetNode(), *camera, UsedBalloonList, Menu.Get(), corner);
        HideBehindSpeech(GetNode(), speech);
        SeparateNames(GetNode(), *camera, UsedBalloonList, Menu.Get(), speech);
    }
    int depth = DialogStartDepth;
    for (const Ref<VtUIWindowBalloonDialog>& balloon : UsedBalloonList) balloon->SetPanelDepth(depth);
}
