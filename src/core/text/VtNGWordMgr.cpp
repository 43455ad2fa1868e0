/*
 * Keeps the list of banned words and searches texts for them. On one kind of network, init starts
 * a routine that first loads the cached list and then downloads a new one if needed; on others, it
 * empties the list. SetNGWord fills two containers together: the words as received, and their
 * lower-case forms grouped by length, which IsContainNGWord searches. The flag isRenewing decides
 * whether new words replace the old ones or are added.
 */
#include "core/text/VtNGWordMgr.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/Hooks.h"
#include "core/state/VtNetworkState.h"
#include "core/text/VtUtilText.h"
#include "engine/base/Utf16.h"
#include "engine/device/FileWriting.h"
#include "engine/device/Http.h"
#include "generated/enums/Ref_MessageBox.h"

DESCRIBE_EMPTY(VtNGWordMgr, Component)

namespace {

// Splits a text into lines. Leaves out empty lines and a UTF-8 byte order mark.
std::vector<std::string> LinesOf(std::string_view text) {
    std::vector<std::string> lines;
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    for (size_t from = 0, end; from < text.size(); from = end + 1) {
        // Either character ends a line. "\r\n" therefore yields an empty piece between the two,
        // which the next line drops.
        end = std::min(text.find_first_of("\r\n", from), text.size());
        if (end > from) lines.emplace_back(text.substr(from, end - from));
    }
    return lines;
}

}  // namespace

void VtNGWordMgr::init() {
    // Stops a routine left from an earlier init, so that two downloads don't run side by side.
    StopAll("InitNGWordList");
    isRenewing = VtNetworkState::Kind == eVtNetworkKind::Nimbo;
    if (isRenewing) {
        Start(InitNGWordList());
        return;
    }
    NGWordList.clear();
    words.clear();
}

Routine VtNGWordMgr::InitNGWordList() {
    VtGlobalLocalDBMgr* store = VtGlobalLocalDBMgr::Get();
    if (!store) co_return;
    std::string url = Hooks::getNGWordURL();
    std::string saved = store->GameOption().SavedNGWordURL;
    // The cached list applies until the new one has been downloaded.
    bool isLoaded = store->LoadNGWords();
    // A changed URL means a new list. With the same URL, the list is downloaded only if the cache
    // couldn't be loaded.
    if (!url.empty() && (url != saved || !isLoaded)) co_await Download(url);
    co_await EndOfFrame();
}

Routine VtNGWordMgr::Download(std::string url) {
    constexpr int64_t sizeLimit = 16 << 20;
    HttpRequest request = HttpRequest::Get(Hooks::getImageServer() + url, {.sizeLimit = sizeLimit});
    while (!request.IsDone()) co_await NextFrame();
    bool isAnswered = request.Error().empty() && request.Status() >= 200 && request.Status() < 300;
    VtGlobalLocalDBMgr* store = VtGlobalLocalDBMgr::Get();
    // A body without any words counts as a failure, so the present list stays in force.
    if (!isAnswered || LinesOf(request.Body()).empty()) {
        VtUtil::Crash_Exception("Fail NGWord file download.", "VtNGWordMgr/InitNGWordList", 2);
        co_return;
    }
    // Set again because loading the cached list may have used up the flag. Without it, the new
    // words would be added to the old ones.
    isRenewing = true;
    SetNGWord(request.Body(), false);
    // The URL is saved last. If the game stops before that, the next start downloads the list again.
    if (!store || !store->SaveNGWords(request.Body())) co_return;
    store->GameOption().SavedNGWordURL = url;
    const std::shared_ptr<FileWriting> saving = store->SaveOption();
    co_await saving;
    if (saving->result != FileResult::Done)
        VtUtil::Crash_Exception("The options can't be saved", "VtNGWordMgr/InitNGWordList Line 172~173", 2);
}

void VtNGWordMgr::SetNGWord(const std::string& mNGWords, bool save) {
    std::vector<std::string> lines = LinesOf(mNGWords);
    // The flag is cleared only if there are lines. An empty text leaves both the old words and the
    // pending replacement as they are.
    if (!lines.empty() && std::exchange(isRenewing, false)) {
        NGWordList.clear();
        words.clear();
    }
    std::unordered_set<std::string> known(NGWordList.begin(), NGWordList.end());
    for (std::string& line : lines) {
        // Duplicates are compared with case. "Abc" and "abc" both enter NGWordList but share one
        // entry in `words`.
        if (!known.insert(line).second) continue;
        std::u16string word = ToUtf16(VtUtil::ToLower(line));
        words[word.size()].insert(word);
        NGWordList.push_back(std::move(line));
    }
    if (NGWordList.empty()) VtUtil::Crash_Exception("NGWordList count is 0.", "VtNGWordMgr/SetNGWord", 2);
    VtGlobalLocalDBMgr* store = save ? VtGlobalLocalDBMgr::Get() : nullptr;
    if (store) store->SaveNGWords(mNGWords);
}

bool VtNGWordMgr::IsContainNGWord(std::string_view content) {
    if (words.empty()) return false;
    const std::u16string text = ToUtf16(VtUtil::Trim(VtUtil::ToLower(content)));
    std::u16string part;
    // Looks up each substring whose length some banned word has. For length 3, "abcd" gives "abc"
    // and "bcd". Lengths ascend, so the shortest match is the one shown.
    for (const auto& [length, sameLength] : words) {
        for (size_t start = 0; start + length <= text.size(); ++start) {
            part.assign(text, start, length);
            if (!sameLength.contains(part)) continue;
            ShowAlert(ToUtf8(part));
            return true;
        }
    }
    return false;
}

void VtNGWordMgr::ShowAlert(const std::string& word) {
    Hooks::showMessage(Ref_MessageBox::Cannot_Write_Ngword, std::array{Value(word)});
}
