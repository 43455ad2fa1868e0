/*
 * Keeps the player's own greetings in six observable texts and the visited host's greetings in one
 * list per occasion. The getter and the setter for the player's texts both go through FindLine,
 * which turns an occasion and an index into one of the six. One flag says whether the player has
 * greetings, the other whether they must still be fetched; SetByDB sets both, and the second is
 * cleared once greetings have arrived or random ones are accepted. ChooseLines supplies ready-made
 * lines to both sides.
 */
#include "game/social/profile/CDProfileGreeting.h"

#include "data/indexes/VtUtilTestData.h"
#include "engine/base/Random.h"
#include "generated/data/DBC_FriendScript.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/net/player.h"
#include "generated/net/profile.h"
#include "generated/net/social.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

DESCRIBE(CDProfileGreeting, Context, OBSERVED(PopupEdit_Title), OBSERVED(HeartMessage01), OBSERVED(HeartMessage02),
         OBSERVED(HeartMessage03), OBSERVED(FoodMessage01), OBSERVED(FoodMessage02), OBSERVED(FoodMessage03))

namespace {

using Script = Type_FriendScriptType;

constexpr int32_t LineCount = 3;
// The order must match the rows of the table in FindLine, which uses a kind's position here as its
// row number.
constexpr Script Scripts[] = {Script::FSGETHEART, Script::FSEATFOOD};

// Chooses three of the game's ready-made greetings at random. They keep the table's order.
List<Text> ChooseLines(Script kind) {
    // Collects all lines that fit, then erases random ones: of 10 candidates, 7 go. If fewer than
    // three fit, the list stays short, and callers must allow for that.
    List<Text> lines = List<Text>::Empty();
    for (const Row<DBC_FriendScript> row : DBC_FriendScript::GetAll())
        if (row->FsType == kind && VtUtil::IsDBCShow(true, row->IsTestData)) lines.push_back(row->GetFsDesc());
    while (std::ssize(lines) > LineCount) lines.erase(lines.begin() + std::ptrdiff_t(Random::Index(lines.size())));
    return lines;
}

}  // namespace

Observable<Text> CDProfileGreeting::* CDProfileGreeting::FindLine(Script kind, int32_t index) const {
    using Self = CDProfileGreeting;
    static constexpr Observable<Text> Self::* lines[][LineCount] = {
        {&Self::HeartMessage01Property, &Self::HeartMessage02Property, &Self::HeartMessage03Property},
        {&Self::FoodMessage01Property, &Self::FoodMessage02Property, &Self::FoodMessage03Property}};
    const auto found = std::ranges::find(Scripts, kind);
    // FSEATFOOD is at position 1 in Scripts, so with index 2 it gives FoodMessage03Property. An
    // unknown kind or a bad index gives null, which both callers test.
    return found != std::end(Scripts) && index >= 0 && index < LineCount ? lines[found - Scripts][index] : nullptr;
}

void CDProfileGreeting::SetByDB(const UserInfo& userInfo) {
    // New user data makes the stored texts outdated, so they have to be fetched again.
    m_bNeedReqGreetring = true;
    m_bGreetingSetting = userInfo.profile && userInfo.profile->greetingSetting;
}

void CDProfileGreeting::SetGreetingMessage(const GetGreetingsRes& res) {
    // The flag stays set here, so the next opening of the window asks the server again.
    if (res.greetings.IsNone()) return;
    for (const UserGreeting& greeting : res.greetings) {
        const Text* lines[] = {&greeting.greeting1, &greeting.greeting2, &greeting.greeting3};
        // The server's type value is cast unchecked. If it matches no kind, FindLine returns null
        // and the text is dropped.
        for (int32_t i = 0; i < LineCount; ++i) SetGreetingMessage(Script(greeting.typeValue), *lines[i], i);
    }
    m_bNeedReqGreetring = false;
}

void CDProfileGreeting::SetRandomMessage() {
    for (const Script kind : Scripts) {
        List<Text> lines = ChooseLines(kind);
        // Pads a short list with default texts, so that the loop below can read three entries and
        // overwrites all old texts.
        lines.resize(LineCount);
        for (int32_t i = 0; i < LineCount; ++i) SetGreetingMessage(kind, lines[size_t(i)], i);
    }
}

void CDProfileGreeting::SetRandomMessageResult() {
    m_bGreetingSetting = true;
    // The texts were chosen locally and are already stored, so there is nothing to fetch.
    m_bNeedReqGreetring = false;
    if (VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get())
        windows->ShowWindow(eVtWindowType::Profile_Greeting, true);
}

Text CDProfileGreeting::GetGreetingMessage(Script kind, int32_t index) const {
    const auto line = FindLine(kind, index);
    return line ? (this->*line).Get() : Text("");
}

void CDProfileGreeting::SetGreetingMessage(Script kind, const Text& text, int32_t index) {
    if (const auto line = FindLine(kind, index)) (this->*line).Set(text);
}

void CDProfileGreeting::SetVisitMessage(const VisitToOtherHomeRes& res) {
    // Removes the previous host's lines, since the loop at the end only appends.
    m_VisitMsg.clear();
    const bool hasOwn = res.info && res.info->profile && res.info->profile->greetingSetting;
    if (!hasOwn || res.greetings.IsNone()) {
        for (const Script kind : Scripts) m_VisitMsg.Set(kind, ChooseLines(kind));
        return;
    }
    // Empty lines are left out, so GetVisitMessage can't pick a blank one: "Hi", "" and "Bye" give
    // a list of two.
    for (const UserGreeting& greeting : res.greetings)
        for (const Text& line : {greeting.greeting1, greeting.greeting2, greeting.greeting3})
            if (!line.empty()) m_VisitMsg[Script(greeting.typeValue)].push_back(line);
}

Text CDProfileGreeting::GetVisitMessage(Script kind) const {
    const List<Text>* lines = m_VisitMsg.Find(kind);
    return lines && !lines->empty() ? (*lines)[Random::Index(lines->size())] : Text("");
}
