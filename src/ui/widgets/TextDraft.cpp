/*
 * Guards words that the player has typed until they are sent or discarded. Open ties the draft to
 * a field, GetReady remembers the words it hands out, and Finish empties the field only if it
 * still holds them. The constructor and destructor keep a shared list of drafts, through which
 * IsAnyOpen finds unsent text.
 */
#include "ui/widgets/TextDraft.h"

#include "core/text/VtNGWordMgr.h"
#include "core/text/VtUtilText.h"
#include "engine/base/Utf16.h"
#include "engine/ui/UIInput.h"

static std::vector<const TextDraft*> drafts;  // of all existing windows

TextDraft::TextDraft() { drafts.push_back(this); }
TextDraft::~TextDraft() { std::erase(drafts, this); }

bool TextDraft::IsAnyOpen() {
    return std::ranges::any_of(drafts, [](const TextDraft* draft) {
        return draft->input && draft->input->GetNode().IsActiveInScene() && draft->IsChanged();
    });
}

void TextDraft::Open(UIInput* field, Options wanted) {
    // Must be worked out before the next lines overwrite the old field and purpose.
    const bool isContinued = input == field && !wanted.purpose.empty() && wanted.purpose == options.purpose;
    input = field;
    options = std::move(wanted);
    if (!input) return;
    if (options.limit > 0) input->characterLimit = options.limit;
    if (!isContinued || IsBlank()) Discard();
}

void TextDraft::OnChange() {
    // Text without a line break returns here, which also ends the recursion if SetValue leads back
    // to OnChange.
    if (!input || !options.oneParagraph || input->GetValue().find('\n') == std::string::npos) return;
    const auto [from, to] = input->GetSelection();
    std::string text = input->GetValue();
    std::ranges::replace(text, '\n', ' ');
    input->SetValue(std::move(text));
    // One character replaces one, so the old positions still fit the new text.
    input->SetSelection(from, to);
}

std::string TextDraft::GetText() const { return input ? input->GetValue() : options.initial; }

int32_t TextDraft::CountLeft() const {
    // With a limit of 30, "abc" leaves 27, and an emoji outside the 16-bit range takes two units.
    return input ? std::max(0, input->characterLimit - int32_t(Utf16Length(input->GetValue()))) : 0;
}

bool TextDraft::IsBlank() const { return VtUtil::Trim(GetText()).empty(); }

bool TextDraft::IsChanged() const { return GetText() != options.initial; }

std::optional<std::string> TextDraft::GetReady() {
    VtNGWordMgr* words = VtNGWordMgr::Get();
    const std::string text = GetText();
    if (IsBlank() || (words && words->IsContainNGWord(text))) return std::nullopt;
    return sent = text;
}

void TextDraft::Finish() {
    // The exchange forgets the sent words even if the field now differs, so a second Finish does
    // nothing.
    if (!sent.empty() && GetText() == std::exchange(sent, {})) {
        // With an empty initial text, Discard clears the field and IsChanged no longer reports
        // unsent words.
        options.initial.clear();
        Discard();
    }
}

void TextDraft::Discard() {
    if (!input) return;
    input->SetValue(options.initial);
    options.initial = input->GetValue();  // the input field may have shortened the text
}

void TextDraft::TakeBack(const std::string& words) {
    if (input && IsBlank()) input->SetValue(words);
}
