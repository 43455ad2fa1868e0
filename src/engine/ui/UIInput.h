// A text field. The label shows the value. If the value is empty, the label shows a placeholder. When the player
// touches the text field, the device's keyboard opens, and OnKey receives key, text and IME composition events.
#pragma once

#include "engine/asset/Messages.h"
#include "engine/ui/Label.h"
#include "engine/ui/Touch.h"

enum class TextFilter : uint8_t { None, Integer, Decimal, LettersAndDigits };
ENUM_TYPE(TextFilter)
enum class ReturnKey : uint8_t { Default, Submit, NewLine };  // Default: NewLine if the label may have several lines
ENUM_TYPE(ReturnKey)

class UIInput : public Component, public TouchReceiver {
    CLASS_TYPE(UIInput)

public:
    // The text field whose listeners are running, or null.
    static inline Ref<UIInput> current;
    static UIInput* GetSelected();  // the text field that has the focus, or null
    // An optional filter for all text fields. It gets the new text and returns the text to accept.
    static inline std::function<std::string(std::string)> onCustomValidate;
    // The program's window, for the keyboard and the clipboard. If this is null, text fields still handle input events.
    static inline Window* window = nullptr;
    static bool IsKeyboardVisible() { return window && window->IsKeyboardVisible(); }

    Ref<Label> label;
    TextFilter filter = TextFilter::None;
    int32_t characterLimit = 0;  // in UTF-16 units; 0 for no limit
    ReturnKey onReturnKey = ReturnKey::Default;
    bool staysSelected = false;  // keeps the focus when the return key submits the text
    Color caretColor{0.35f, 0.25f, 0.2f, 1}, selectionColor{1, 0.85f, 0.55f, 1}, hintColor{0.6f, 0.55f, 0.5f, 1};
    EventList onChange, onSubmit;

    // The text, including the word that an input method may still be working on.
    const std::string& GetValue() const { return value; }
    // Sets the value, and runs the onChange listeners if it has changed.
    void SetValue(std::string wanted);
    // Shown while the value is empty. Defaults to the label's text in the layout.
    void SetPlaceholder(std::string text);

    bool IsSelected() const { return GetSelected() == this; }
    void Select(bool selected);
    // Runs the submit listeners.
    void Submit();
    // The two ends of the selection, as byte offsets into the value. The second one is the cursor's position.
    std::pair<size_t, size_t> GetSelection() const { return {anchor, cursor}; }
    void SetSelection(size_t from, size_t to);
    std::string Validate(std::string text) const;

    void OnSelect(bool selected) override;
    void OnPress(bool pressed) override;
    void OnDrag(glm::vec2 delta) override;
    void OnKey(const InputEvent& event) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Init();
    void ShowText();
    void ShowMarks();
    void Replace(size_t from, size_t to, std::string_view text, std::optional<int> composedCursor = std::nullopt);
    void FinishComposing();
    bool IsComposing() const { return composedFrom < composedTo; }
    void Change(std::string wanted);
    void HandleText(const InputEvent& event);
    void HandleKey(const InputEvent& event);
    std::string ReadClipboard() const;
    size_t FindLineStep(const InputEvent& event) const;
    void MoveCursor(size_t to, bool selects);
    size_t FindTouched() const;
    bool MayHaveLines() const { return label && label->GetMaxLines() != 1; }
    Routine Blink();

    std::string value, placeholder;
    size_t cursor = 0, anchor = 0;
    size_t composedFrom = 0, composedTo = 0;  // the word in `value` that an input method hasn't finished
    size_t firstShown = 0;                    // the index of the first character that is in view
    Color textColor{1};
    Ref<UIWidget> caret, selection;  // shown while the player types
    RoutineHandle blinking;
    bool initialized = false;
};
