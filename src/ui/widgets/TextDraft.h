// A text that the player writes for others to read, such as a comment, a greeting, a name or a line of chat. The
// window has a TextDraft as a member and passes the input field to Open. The words stay in the field until the server
// has accepted them:
//
//     message.Open(input, {.purpose = receiverId, .limit = 30});              // when the window is shown
//     SetLabelText(lengthLabel, std::to_string(message.CountLeft()));         // when the field changes
//     if (const auto words = message.GetReady()) VtTask::Request(_Send(*words));
//     message.Finish();                                                       // when the server has accepted them
#pragma once

#include "engine/scene/Component.h"

class UIInput;

class TextDraft {
public:
    struct Options {
        // What the text is for, such as the receiver's id. Open() keeps unsent words if the purpose is still the same.
        // With an empty purpose, Open() always starts with `initial`.
        std::string purpose = {};
        std::string initial = {};   // the text that is to be changed
        int32_t limit = 0;          // in UTF-16 units; 0 keeps the layout's limit
        bool oneParagraph = false;  // a line break becomes a blank
    };

    TextDraft();
    ~TextDraft();
    TextDraft(const TextDraft&) = delete;
    void Open(UIInput* input, Options options);
    // Whether the screen shows text that the player has typed but not sent.
    static bool IsAnyOpen();

    // Call this when the input field's text changes. Only needed for oneParagraph.
    void OnChange();

    std::string GetText() const;
    int32_t CountLeft() const;  // in UTF-16 units
    bool IsBlank() const;       // there is nothing but white space
    bool IsChanged() const;     // whether closing would lose words

    // Returns the words to send, or null if the field is blank or has a banned word. A message names the banned word.
    std::optional<std::string> GetReady();
    // Call this when the server has accepted the text. Empties the field, unless the player has typed something new.
    void Finish();
    // Resets the field to the initial text.
    void Discard();
    // Called when the server has refused a line of chat. Puts the words back into the field if the field is empty.
    void TakeBack(const std::string& words);

private:
    Ref<UIInput> input;
    Options options;
    std::string sent;
};
