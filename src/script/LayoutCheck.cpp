#include "script/LayoutCheck.h"

#include <glm/gtc/color_space.hpp>
#include <regex>

#include "engine/base/Format.h"
#include "engine/device/Files.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UIInput.h"
#include "engine/ui/UIRoot.h"
#include "script/Targets.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/window/VtUIWindow.h"
#include "ui/window/VtUIWindowAutoAnchorToCamera.h"

namespace {

constexpr int SmallestFont = 16;    // in units of the interface
constexpr float Slack = 2;          // texts may overlap, and widgets may leave the screen, by this many pixels
constexpr float LeastContrast = 2;  // texts that are pale on purpose have 2.3 and more

// Converts a rectangle in a widget to pixels of the screen.
Rect OnScreen(const UIWidget& widget, const Rect& part) {
    const Camera& camera = UICamera::FindForLayer(widget.GetNode().GetLayer())->GetCamera();
    const auto convert = [&](glm::vec2 point) {
        return glm::vec2(camera.WorldToScreen(widget.GetNode().ToWorld({point, 0})));
    };
    const glm::vec2 a = convert(part.Corner()), b = convert(part.Corner() + part.Size());
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
}

Rect ScreenArea() { return {-Slack, -Slack, Screen::Size().x + 2 * Slack, Screen::Size().y + 2 * Slack}; }

bool LeavesScreen(const Rect& area) {
    return !ScreenArea().Contains(area.Corner()) || !ScreenArea().Contains(area.Corner() + area.Size());
}

// Whether a widget is seen: neither faded nor scrolled out of its list.
bool IsShown(const UIWidget& widget) {
    return widget.IsRunning() && widget.GetFinalAlpha() > 0.5f && UICamera::FindForLayer(widget.GetNode().GetLayer()) &&
           widget.GetPanel() && widget.GetPanel()->Shows(widget.GetNode().ToWorld({widget.GetLocalRect().Center(), 0}));
}

// Whether a widget is in a drawer that has slid out of the way. Such a drawer stays active.
bool IsFolded(const UIWidget& widget) {
    const VtUITweenAnimPlayer* drawer = widget.GetNode().GetAbove<VtUITweenAnimPlayer>();
    return drawer && drawer->self_DisableData && !drawer->selfDisableWithInActive &&
           drawer->GetNode().GetLocalPosition().y < drawer->self_DisableData->mFrom.Pos.y;
}

// Whether a widget has a fixed place on the screen. Widgets in lists can be scrolled, and some windows follow an object
// on the field.
bool HasFixedPlace(const UIWidget& widget) {
    const VtUIWindow* window = widget.GetNode().GetAbove<VtUIWindow>();
    if (!window || !widget.GetPanel()->GetClips().empty() || IsFolded(widget)) return false;
    const VtUIWindowToolTip* tooltip = window->Get<VtUIWindowToolTip>();
    return window->Get<VtUIWindowAutoAnchorToCamera>() || (tooltip && tooltip->IsRestrictInCamera());
}

// Whether a button reaches over the screen's edge. False for buttons as wide as the screen, which are backdrops.
bool IsStrayButton(const Sprite& sprite) {
    const Rect area = OnScreen(sprite, sprite.GetLocalRect());
    return sprite.Get<Button>() && HasFixedPlace(sprite) && area.width < float(Screen::Size().x) && LeavesScreen(area);
}

// Where the letters of each line are, without the space above and below them.
std::vector<Rect> FindLetters(const Label& label) {
    std::vector<Rect> lines = label.GetRangePlaces(0, label.GetPlainText().size());
    for (Rect& line : lines)
        line = OnScreen(label, {line.x, line.y + line.height * 0.15f, line.width, line.height * 0.7f});
    return lines;
}

// Whether some of the text is left out, or a Latin word is split between two lines.
bool IsCut(const Label& label) {
    const std::string text = label.GetPlainText();
    const auto isLetter = [&](size_t at) { return at < text.size() && std::isalpha(uint8_t(text[at])); };
    size_t end = 0;
    for (const std::string& line : label.GetLines()) {
        end = text.find(line, end) + line.size();
        if (isLetter(end - 1) && isLetter(end)) return true;
    }
    return text.find_first_not_of(" \n", end) != text.npos;
}

// Describes what is wrong with a label's text. Empty if the text is correct.
std::string FindTextFault(const Label& label) {
    static const std::regex placeholder(R"(\{\d+[^{}]*\})"), id(R"([A-Za-z]+(_[A-Za-z0-9]+)+)");
    const std::string text = label.GetPlainText();
    if (std::regex_search(text, placeholder)) return "has an unfilled placeholder";
    if (std::regex_match(text, id)) return "shows an id";
    if (std::ranges::count(label.GetFont()->Shape(text), 0u, &TextGlyph::glyph) > 0) return "has a missing glyph";
    if (IsCut(label)) return "is cut";
    if (label.GetShownFontSize() < SmallestFont)
        return Format("is too small to read ({0} for {1})", label.GetShownFontSize(), label.GetFontSize());
    if (HasFixedPlace(label) && std::ranges::any_of(FindLetters(label), LeavesScreen)) return "leaves the screen";
    return "";
}

// Returns a point on the screen where the two labels' letters overlap, if there is one.
std::optional<glm::vec2> FindOverlap(const Label& one, const Label& other) {
    for (const Rect& a : FindLetters(one)) {
        for (const Rect& b : FindLetters(other)) {
            const glm::vec2 low = glm::max(a.Corner(), b.Corner());
            const glm::vec2 high = glm::min(a.Corner() + a.Size(), b.Corner() + b.Size());
            const glm::vec2 middle = (low + high) / 2.0f;
            if (high.x - low.x > Slack && high.y - low.y > Slack && ScreenArea().Contains(middle)) return middle;
        }
    }
    return {};
}

bool IsCovered(const Label& label, glm::vec2 point, std::span<Sprite* const> sprites) {
    return std::ranges::any_of(sprites, [&](const Sprite* sprite) {
        return sprite->IsBefore(label) && OnScreen(*sprite, sprite->GetLocalRect()).Contains(point);
    });
}

// Whether two labels visibly overlap. False if a sprite covers the label that is drawn first, as on a selected tab.
bool Collide(const Label& one, const Label& other, std::span<Sprite* const> sprites) {
    const VtUIWindow* window = one.GetNode().GetAbove<VtUIWindow>();
    if (!window || window != other.GetNode().GetAbove<VtUIWindow>()) return false;
    const std::optional<glm::vec2> point = FindOverlap(one, other);
    if (!point) return false;
    return !IsCovered(one.IsBefore(other) ? other : one, *point, sprites);
}

float Luminance(const Color& color) {
    return glm::dot(glm::convertSRGBToLinear(glm::vec3(color)), {0.2126f, 0.7152f, 0.0722f});
}

// The contrast of two colours, from 1 to 21, as the Web Content Accessibility Guidelines define it.
float Contrast(const Color& one, const Color& other) {
    const float a = Luminance(one) + 0.05f, b = Luminance(other) + 0.05f;
    return std::max(a, b) / std::min(a, b);
}

// How well a line's letters stand out from their outline or from the background, whichever is better.
float FindContrast(const Label& label, const Rect& line, const Texture& screen) {
    const int margin = int(line.height) / 3;
    std::vector<Color32> pixels = screen.Read(int(line.x) - margin, int(line.y) - margin, int(line.width) + 2 * margin,
                                              int(line.height) + 2 * margin);
    const Color& letters = label.GetColor();
    const auto isLetter = [&](const Color& pixel) {
        return glm::all(glm::lessThan(glm::abs(glm::vec3(pixel - letters)), glm::vec3(0.03f)));
    };
    // Letters that are faded or covered can't be judged. They pass, because 21 is the highest contrast.
    if (std::ranges::count_if(pixels, isLetter) <= int(pixels.size()) / 25) return 21;
    // The background can be darker or brighter than the letters. So compare the letters with dark and bright pixels.
    std::ranges::sort(pixels, {}, &Color32::g);
    const Color dark = pixels[pixels.size() / 4], bright = pixels[pixels.size() * 3 / 4];
    const Color& outline = label.GetEffect() == LabelEffect::Outline ? label.GetEffectColor() : letters;
    return std::max({Contrast(letters, dark), Contrast(letters, bright), Contrast(letters, outline)});
}

bool IsBehindWindow(const Label& label, glm::vec2 point) {
    const Node* touched = Touch::HitTest(point);
    const VtUIWindow* front = touched ? touched->GetAbove<VtUIWindow>() : nullptr;
    return front && front != label.GetNode().GetAbove<VtUIWindow>();
}

// Describes the fault if a line of the label is hard to read. Otherwise, returns an empty text. Texts with markup
// aren't checked, since markup may colour letters.
std::string FindPaleness(const Label& label, const Texture& screen, std::span<Sprite* const> sprites) {
    if (!label.GetNode().GetAbove<VtUIWindow>() || label.GetText() != label.GetPlainText()) return "";
    for (const Rect& line : FindLetters(label)) {
        const float contrast = FindContrast(label, line, screen);
        if (contrast < LeastContrast && !IsCovered(label, line.Center(), sprites) &&
            !IsBehindWindow(label, line.Center()))
            return Format("is hard to read (contrast {0:0.0})", contrast);
    }
    return "";
}

template <class Widget>
std::vector<Widget*> FindShown() {
    std::vector<Widget*> widgets = Engine::FindAll<Widget>();
    std::erase_if(widgets, [](const Widget* widget) { return !IsShown(*widget); });
    return widgets;
}

std::string Describe(const UIWidget& widget) {
    const std::string path = Targets::PathOf(widget.GetNode(), 1);
    return widget.GetType().Is(Label::type) ? Format("{0} \"{1}\"", path, Targets::TextOf(widget.GetNode())) : path;
}

}  // namespace

std::vector<std::string> LayoutCheck::FindFaults(const std::string& picture) {
    std::vector<std::string> faults;
    const auto report = [&faults](const UIWidget& widget, const std::string& fault) {
        const std::string line = Describe(widget) + " " + fault;
        if (!fault.empty() && std::ranges::count(faults, line) == 0) faults.push_back(line);
    };
    const std::vector<Sprite*> sprites = FindShown<Sprite>();
    for (const Sprite* sprite : sprites) {
        if (!sprite->GetSpriteName().empty() && !sprite->GetSprite())
            report(*sprite, "finds no sprite " + sprite->GetSpriteName());
        if (IsStrayButton(*sprite)) report(*sprite, "leaves the screen");
    }

    // Don't check what the player has typed into text fields.
    std::vector<Label*> labels = FindShown<Label>();
    std::erase_if(labels, [](const Label* label) {
        const UIInput* field = label->GetNode().GetAbove<UIInput>();
        return label->GetText().empty() || (field && !field->GetValue().empty());
    });
    std::string file;
    Files::Read(picture, file);
    const Ref<Texture> screen = Texture::Decode(file);
    for (size_t i = 0; i < labels.size(); ++i) {
        report(*labels[i], FindTextFault(*labels[i]));
        report(*labels[i], FindPaleness(*labels[i], *screen, sprites));
        for (const Label* other : std::span(labels).first(i))
            if (Collide(*labels[i], *other, sprites)) report(*labels[i], "overlaps " + Describe(*other));
    }
    screen->Destroy();
    return faults;
}
