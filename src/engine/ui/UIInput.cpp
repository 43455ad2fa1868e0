/*
 * Lets the player edit a text that a label displays. While the field is selected, OnKey passes
 * typed or composed text to HandleText and other keys to HandleKey. Edits go through Replace to
 * Change, which validates the value, redraws it and calls onChange; mere cursor moves go through
 * MoveCursor. Both end in ShowText and ShowMarks. The cursor, the other end of the selection
 * (`anchor`), the composed word's range and `firstShown` are byte offsets into the UTF-8 value and
 * must lie at the start of a character. `caret` exists only while the field is selected, and
 * several methods use it as the sign of that.
 */
#include "engine/ui/UIInput.h"

#include "engine/asset/Fields.h"
#include "engine/base/Utf16.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/WidgetSpace.h"

ENUM_VALUES(TextFilter, {"None", 0}, {"Integer", 1}, {"Decimal", 2}, {"LettersAndDigits", 3})
ENUM_VALUES(ReturnKey, {"Default", 0}, {"Submit", 1}, {"NewLine", 2})
DESCRIBE(UIInput, Component, FIELD(label), FIELD(filter), FIELD(characterLimit), FIELD(onReturnKey),
         FIELD(staysSelected), FIELD(caretColor), FIELD(selectionColor), FIELD(hintColor), FIELD(onChange),
         FIELD(onSubmit))

namespace {

constexpr double BlinkSeconds = 0.5;
constexpr float CaretWidth = 3;
constexpr float BeforeHint = 2;  // the gap between the caret and an empty field's hint

// Draws coloured blocks. UIInput has two such widgets: the cursor is in front of the label, the selection behind it.
class InputMarks final : public UIWidget {
    CLASS_TYPE(InputMarks)

public:
    std::vector<std::pair<Rect, Color>> blocks;
    void Show(std::vector<std::pair<Rect, Color>> wanted) {
        blocks = std::move(wanted);
        MarkChanged();
    }
    Material* GetMaterial() const override { return GetPlainMaterial(); }

protected:
    void Fill(WidgetShape& looks) override {
        for (auto& [block, color] : blocks) looks.Add(block, {0, 0, 1, 1}, Color32(color));
    }
};
DESCRIBE_EMPTY(InputMarks, UIWidget)

size_t Next(const std::string& text, size_t at) {
    // Skips the continuation bytes of UTF-8, which have the form 10xxxxxx. From index 0 of "é" (C3
    // A9), the first step reaches A9, and the loop goes on to 2. At the end of the text, the index
    // stays.
    if (at < text.size()) ++at;
    while (at < text.size() && (uint8_t(text[at]) & 0xC0) == 0x80) ++at;
    return at;
}
size_t Previous(const std::string& text, size_t at) {
    if (at > 0) --at;
    while (at > 0 && (uint8_t(text[at]) & 0xC0) == 0x80) --at;
    return at;
}

// Replaces the full-width digits and letters of Japanese keyboards by plain ones.
std::string Narrow(std::string_view text) {
    std::string narrow;
    while (!text.empty()) {
        // The full-width forms U+FF01 to U+FF5E are in the same order as ASCII's '!' to '~', so
        // one offset converts them all: U+FF15 is 0x14 behind the first, and 0x21 + 0x14 is '5'.
        const char32_t character = TakeCharacter(text);
        AppendUtf8(narrow, character >= U'！' && character <= U'～' ? character - U'！' + U'!' : character);
    }
    return narrow;
}

bool Allows(TextFilter filter, const std::string& before, char letter) {
    // `before` holds the letters accepted so far, not the raw text. So a minus sign passes only as
    // the first accepted letter, and a decimal point only once: Decimal turns "1-2.3.4" into
    // "12.34".
    const bool digit = letter >= '0' && letter <= '9', sign = letter == '-' && before.empty();
    switch (filter) {
        case TextFilter::Integer:
            return digit || sign;
        case TextFilter::Decimal:
            return digit || sign || (letter == '.' && before.find('.') == before.npos);
        case TextFilter::LettersAndDigits:
            return digit || (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z');
        default:
            return true;
    }
}

}  // namespace

UIInput* UIInput::GetSelected() {
    Node* selected = Touch::GetSelected();
    UIInput* input = selected ? selected->Get<UIInput>() : nullptr;
    return input && input->IsRunning() ? input : nullptr;
}

void UIInput::Init() {
    if (initialized || !label) return;
    // Runs only once, because ShowText soon overwrites the label's colour and text. A second run
    // could take the hint's colour for the text's own.
    initialized = true;
    textColor = label->GetColor();
    if (placeholder.empty()) placeholder = label->GetText();
    label->SetMarks(false);
    ShowText();
}

void UIInput::OnEnabled() {
    Init();
    if (Touch::GetSelected() == &GetNode() && !caret) OnSelect(true);  // the input was selected before it was enabled
}
void UIInput::OnDisabled() {
    if (Touch::GetSelected() == &GetNode()) Touch::SetSelected(nullptr);
    if (caret) OnSelect(false);  // SetSelected calls OnSelect only on active objects
}

void UIInput::SetPlaceholder(std::string text) {
    Init();
    placeholder = std::move(text);
    ShowText();
}

std::string UIInput::Validate(std::string text) const {
    // The order matters. Narrow runs before the loop, because Allows knows only plain ASCII
    // letters and would refuse full-width digits. The limit, in UTF-16 units, comes last, so that
    // refused letters don't use it up.
    if (onCustomValidate) text = onCustomValidate(std::move(text));
    if (filter != TextFilter::None) text = Narrow(text);
    std::string valid;
    for (const char letter : text) {
        // Without the cast, the bytes of non-ASCII characters would be negative where char is
        // signed, and would be dropped as control characters.
        if (letter == '\r' || (letter == '\n' && !MayHaveLines()) || (uint8_t(letter) < 0x20 && letter != '\n') ||
            letter == 0x7F)
            continue;
        if (Allows(filter, valid, letter)) valid += letter;
    }
    if (characterLimit > 0) valid = Utf16Prefix(valid, size_t(characterLimit));
    return valid;
}

void UIInput::SetValue(std::string wanted) {
    Init();
    FinishComposing();
    // This is the length before validation. Change moves the cursor back if the value gets
    // shorter: if "12a" becomes "12", from 3 to 2.
    cursor = anchor = wanted.size();
    Change(std::move(wanted));
}

void UIInput::Change(std::string wanted) {
    wanted = Validate(std::move(wanted));
    const bool changed = value != wanted;
    value = std::move(wanted);
    // A shorter or different value can leave these indices behind its end or inside a character.
    // They are limited first, then moved back to the start of a character.
    cursor = std::min(cursor, value.size()), anchor = std::min(anchor, value.size());
    while (cursor < value.size() && (uint8_t(value[cursor]) & 0xC0) == 0x80) --cursor;
    while (anchor < value.size() && (uint8_t(value[anchor]) & 0xC0) == 0x80) --anchor;
    // Redraws even if the value is the same, because callers may have moved the cursor or ended a
    // composition.
    ShowText();
    if (!changed) return;
    // `current` is this input while the listeners run. The destructor restores the previous one
    // even if a listener throws, so calls can nest when one input's listener changes another
    // input.
    struct Running {
        Ref<UIInput> before;
        ~Running() { current = before; }
    } running{std::exchange(current, this)};
    onChange();
}

void UIInput::Submit() {
    struct Running {
        Ref<UIInput> before;
        ~Running() { current = before; }
    } running{std::exchange(current, this)};
    onSubmit();
}

void UIInput::Select(bool selected) {
    if (selected)
        Touch::SetSelected(&GetNode());
    else if (Touch::GetSelected() == &GetNode())
        Touch::SetSelected(nullptr);
}

void UIInput::SetSelection(size_t from, size_t to) {
    anchor = std::min(from, value.size());
    cursor = std::min(to, value.size());
    ShowText();
}

void UIInput::OnSelect(bool selected) {
    // A selection that comes before the input runs is ignored here; OnEnabled makes up for it.
    if (!label || (selected && !IsRunning())) return;
    Init();
    if (selected) {
        anchor = cursor = value.size();
        // The marks are children of the label, so the rectangles that the label returns can be
        // drawn without conversion.
        caret = Node::Create("Caret", &label->GetNode()).Add<InputMarks>();
        caret->SetDepth(label->GetDepth() + 1);
        selection = Node::Create("Selection", &label->GetNode()).Add<InputMarks>();
        selection->SetDepth(label->GetDepth() - 1);
        for (const Ref<UIWidget>& marks : {caret, selection}) marks->SetSize({0, 0});  // marks take no space in layouts
        blinking = Start(Blink());
    } else {
        blinking.Stop();
        composedFrom = composedTo = 0;  // the unfinished word stays in the value
        for (Ref<UIWidget>* marks : {&caret, &selection})
            if (const Ref<UIWidget> gone = std::exchange(*marks, nullptr)) gone->GetNode().Destroy();
        if (window) window->EndTextInput();
    }
    // Has to follow the removal of the caret: without one, ShowText shows the text from its
    // beginning again.
    ShowText();
}

Routine UIInput::Blink() {
    while (true) {
        co_await RealSeconds(BlinkSeconds);
        // The caret stays visible while text is selected or a word is being composed.
        const bool blinks = anchor == cursor && !IsComposing();
        if (caret) caret->SetAlpha(caret->GetAlpha() > 0.5f && blinks ? 0.0f : 1.0f);
    }
}

size_t UIInput::FindTouched() const {
    const Ref<UICamera> camera = Touch::Current().camera;
    // An empty field shows its hint, whose characters are no positions in the value.
    if (!label || !camera || value.empty()) return value.size();
    const glm::vec3 point = label->GetNode().ToLocal(camera->GetCamera().ScreenToWorld({Touch::Current().position, 0}));
    // The label holds only the text from `firstShown` on. If that is 5 and the finger is at the
    // label's index 3, the result is 8.
    return std::min(firstShown + label->FindCharacter(glm::vec2(point)), value.size());
}

void UIInput::OnPress(bool pressed) {
    if (!pressed || !IsSelected()) return;
    FinishComposing();
    MoveCursor(FindTouched(), false);
}

void UIInput::OnDrag(glm::vec2) {
    if (IsSelected() && !IsComposing()) MoveCursor(FindTouched(), true);
}

void UIInput::MoveCursor(size_t to, bool selects) {
    cursor = std::min(to, value.size());
    // Otherwise the anchor stays, and the selection spans from it to the cursor.
    if (!selects) anchor = cursor;
    if (caret) caret->SetAlpha(1);
    ShowText();
}

// Replaces a part of the value. If composedCursor (in characters) is set, the new text is a word that an input method
// is still composing.
void UIInput::Replace(size_t from, size_t to, std::string_view text, std::optional<int> composedCursor) {
    std::string changed = value.substr(0, from) + std::string(text) + value.substr(to);
    // If the value gets too long, the end of the inserted text is cut off. The text around it stays complete.
    if (characterLimit > 0 && !text.empty() && Utf16Length(changed) > size_t(characterLimit)) {
        // With a limit of 10 and 8 units around the replaced part, 2 units of the new text remain.
        // If the rest already exceeds the limit, none do.
        const size_t rest = Utf16Length(value.substr(0, from)) + Utf16Length(value.substr(to));
        text = Utf16Prefix(text, size_t(std::max<int64_t>(characterLimit - int64_t(rest), 0)));
        changed = value.substr(0, from) + std::string(text) + value.substr(to);
    }
    // Validation may drop some of the inserted letters, so the cursor is found by counting from
    // the end. Inserting "5x" at index 2 of "1234" in an Integer field gives "12534"; with 2 bytes
    // behind the insertion, the cursor is at 5 - 2 = 3, after the 5.
    const size_t behind = value.size() - to;
    const std::string valid = Validate(changed);
    cursor = composedFrom = composedTo = valid.size() >= behind ? valid.size() - behind : valid.size();
    if (composedCursor) {
        // The word's range starts where the new text does and ends before the unchanged rest.
        // Without a composed cursor, both ends of the range are equal, so plain text leaves no
        // word being composed.
        cursor = composedFrom = std::min(from, composedTo);
        for (int i = 0; i < *composedCursor && cursor < composedTo; ++i) cursor = Next(valid, cursor);
    }
    anchor = cursor;
    if (caret) caret->SetAlpha(1);
    // The cursor and the word's range are set before this, because Change draws the marks from
    // them and then runs listeners.
    Change(valid);
}

void UIInput::OnKey(const InputEvent& event) {
    if (!IsRunning() || !initialized) return;
    // While a word is being composed, the keys belong to the input method. Only Back still gets
    // through.
    if (event.kind == InputEvent::Kind::Text || event.kind == InputEvent::Kind::Compose)
        HandleText(event);
    else if (event.kind == InputEvent::Kind::KeyDown && (!IsComposing() || event.key == Key::Back))
        HandleKey(event);
}

// Inserts typed text. It replaces the word that is being composed or, if there is none, the selected text.
void UIInput::HandleText(const InputEvent& event) {
    const bool isComposed = event.kind == InputEvent::Kind::Compose;
    // Otherwise, an empty composition would replace the selected text with nothing.
    if (isComposed && event.text.empty() && !IsComposing()) return;
    const size_t from = IsComposing() ? composedFrom : std::min(anchor, cursor);
    const size_t to = IsComposing() ? composedTo : std::max(anchor, cursor);
    Replace(from, to, event.text, isComposed ? std::optional(event.cursor) : std::nullopt);
}

// Stops composing. The unfinished word stays in the value. ShowMarks then restarts the input method.
void UIInput::FinishComposing() {
    if (!IsComposing()) return;
    composedFrom = composedTo = 0;
    if (window && caret) window->EndTextInput();
}

// Returns the index to which Home, End, Up or Down moves the cursor. In a single-line field, all four keys go to the
// beginning or the end of the text. Control with Home or End does the same in all fields.
size_t UIInput::FindLineStep(const InputEvent& event) const {
    const bool isBack = event.key == Key::Home || event.key == Key::Up;
    const bool isInLine = event.key == Key::Home || event.key == Key::End;
    if (!MayHaveLines() || (isInLine && event.control)) return isBack ? 0 : value.size();
    constexpr float beyond = 1e6f;
    // Fields that may have several lines don't scroll, so `firstShown` is 0 and the label's
    // indices are also those of the value.
    const Rect place = label->GetCursorPlace(cursor);
    if (isInLine) return label->FindCharacter({isBack ? -beyond : beyond, place.Center().y});
    // Aims at the middle of the neighbouring line at the same x. For a line from y = 40 to 60, Up
    // looks at 70 and Down at 30.
    const float halfLine = place.height * 0.5f;
    return label->FindCharacter({place.x, isBack ? place.Top() + halfLine : place.y - halfLine});
}

// Returns the clipboard's text, filtered by onCustomValidate. Tabs become spaces, and so do line breaks if the field
// has a single line.
std::string UIInput::ReadClipboard() const {
    constexpr size_t mostUnits = 10'000;
    std::string text(Utf16Prefix(window->GetClipboard(), mostUnits));
    if (onCustomValidate) text = onCustomValidate(std::move(text));
    // Removing these first turns the line end "\r\n" into a single break.
    std::erase(text, '\r');
    std::ranges::replace(text, '\t', ' ');
    if (MayHaveLines()) return text;
    // Breaks at the end are cut off before the others become spaces, so "a\nb\n" becomes "a b"
    // without a space at the end.
    text.erase(text.find_last_not_of('\n') + 1);
    std::ranges::replace(text, '\n', ' ');
    return text;
}

void UIInput::HandleKey(const InputEvent& event) {
    const size_t low = std::min(anchor, cursor), high = std::max(anchor, cursor);
    const bool selected = low != high;
    switch (event.key) {
        case Key::Left:
            // Without Shift, an arrow key only collapses a selection: if 1 to 3 is selected, Left
            // goes to 1 and Right to 3.
            MoveCursor(selected && !event.shift ? low : Previous(value, cursor), event.shift);
            return;
        case Key::Right:
            MoveCursor(selected && !event.shift ? high : Next(value, cursor), event.shift);
            return;
        case Key::Home:
        case Key::End:
        case Key::Up:
        case Key::Down:
            return MoveCursor(FindLineStep(event), event.shift);
        case Key::Backspace:
            // At the beginning of the text, both indices are 0 and nothing is removed.
            Replace(selected ? low : Previous(value, cursor), high, "");
            return;
        case Key::Delete:
            Replace(low, selected ? high : Next(value, cursor), "");
            return;
        case Key::Return: {
            const bool newLine =
                onReturnKey == ReturnKey::NewLine || (onReturnKey == ReturnKey::Default && MayHaveLines());
            if (newLine) {
                if (label->GetMaxLines() == 0 || label->GetLineCount() < label->GetMaxLines()) Replace(low, high, "\n");
            } else {
                // Submits first, so that the listeners run before the field gives up its
                // selection.
                Submit();
                if (!staysSelected) Select(false);
            }
            return;
        }
        case Key::Back:
            Touch::TakeKey(Key::Back);
            Select(false);
            return;
        default:
            break;
    }
    if (!event.control) return;
    if (event.key == Key('a')) return SetSelection(0, value.size());
    if (!window) return;
    if (event.key == Key('v')) return Replace(low, high, ReadClipboard());
    // Without selected text, copying or cutting leaves the clipboard as it is.
    if ((event.key != Key('c') && event.key != Key('x')) || !selected) return;
    window->SetClipboard(value.substr(low, high - low));
    if (event.key == Key('x')) Replace(low, high, "");
}

void UIInput::ShowText() {
    if (!label || !initialized) return;
    const bool selected = bool(caret);
    if (value.empty()) {
        firstShown = 0;
        label->SetColor(hintColor);
        label->SetText(placeholder);
        return ShowMarks();
    }
    label->SetColor(textColor);
    // The text of a single-line input scrolls, so that the cursor stays in sight.
    const Ref<Font> font = label->GetFont();
    if (MayHaveLines() || label->GetOverflow() != LabelOverflow::ClampContent || !font) {
        firstShown = 0;
    } else {
        const float room = float(label->GetWidth()) - CaretWidth, size = float(label->GetFontSize());
        // If the cursor has moved to the left of the visible part, that part now starts at the
        // cursor.
        if (firstShown > cursor || !selected) firstShown = selected ? cursor : 0;
        if (font->GetWidth(value, size) <= room) firstShown = 0;
        // Drops characters on the left until the text up to the cursor fits. With a room of 100,
        // characters 10 wide and the cursor at 15, `firstShown` goes from 0 to 5.
        while (firstShown < cursor &&
               font->GetWidth(std::string_view(value).substr(firstShown, cursor - firstShown), size) > room)
            firstShown = Next(value, firstShown);
    }
    label->SetText(value.substr(firstShown));
    ShowMarks();
}

void UIInput::ShowMarks() {
    if (!caret || !selection) return;
    // Converts an index of the value to one of the label's text. Positions that are scrolled out
    // on the left become 0, so a selection that starts there is drawn from the label's beginning.
    const auto shown = [&](size_t at) { return at > firstShown ? at - firstShown : 0; };
    std::vector<std::pair<Rect, Color>> behind, inFront;
    for (const Rect& place : label->GetRangePlaces(shown(std::min(anchor, cursor)), shown(std::max(anchor, cursor))))
        behind.push_back({place, selectionColor});
    for (const Rect& place : label->GetRangePlaces(shown(composedFrom), shown(composedTo)))
        inFront.push_back({{place.x, place.y, place.width, 2}, caretColor});
    const Rect place = label->GetCursorPlace(shown(cursor));
    // Normally, the caret is centred between two characters. In an empty field it is 3 + 2 = 5 to
    // the left of the hint, so it covers x - 5 to x - 2 and leaves the gap.
    const float left = value.empty() ? CaretWidth + BeforeHint : CaretWidth * 0.5f;
    inFront.push_back({{place.x - left, place.y, CaretWidth, place.height}, caretColor});
    static_cast<InputMarks&>(*selection).Show(std::move(behind));
    static_cast<InputMarks&>(*caret).Show(std::move(inFront));

    // The input method shows its suggestions at the caret.
    const UICamera* camera = window ? UICamera::FindForLayer(GetNode().GetLayer()) : nullptr;
    if (!camera) return;
    const auto onScreen = [&](float x, float y) {
        return glm::vec2(camera->GetCamera().WorldToScreen(label->GetNode().ToWorld({x, y, 0})));
    };
    // Both ends of the caret are projected, because its height in the label's units can differ
    // from its height in screen pixels.
    const glm::vec2 low = onScreen(place.x, place.y), high = onScreen(place.x, place.Top());
    window->BeginTextInput({low.x, low.y, CaretWidth, high.y - low.y});
}
