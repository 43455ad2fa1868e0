/*
 * Plays a script against a running game, one line at a time. Each line is split into words, looked
 * up in the table Steps and carried out by a member function, which mostly feeds touches or keys
 * to the engine and then lets the game settle. An error that the game logs meanwhile fails the
 * step, just as an exception does. Some state outlives a step: the paragraph that `again` repeats,
 * the finger that `press` leaves down for `release`, the tolerance that `hurry` grants, and the
 * time from which `heard` listens. A script file ends at its first failure, while a conversation
 * goes on.
 */
#include "script/ScriptPlayer.h"

#include <filesystem>
#include <iostream>

#include "core/settings/Constants.h"
#include "core/state/VtGameStatus.h"
#include "core/tasks/VtTaskGroup.h"
#include "engine/base/Format.h"
#include "engine/gfx/Screen.h"
#include "engine/scene/Clock.h"
#include "engine/ui/TouchPlayer.h"
#include "engine/ui/UIInput.h"
#include "game/sound/VtSoundMgr.h"
#include "game/startup/GameEnd.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_CmdResult.h"
#include "script/Belongings.h"
#include "script/LayoutCheck.h"
#include "script/Targets.h"
#include "script/TutorialGuides.h"
#include "script/Wanderer.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/Rules.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/window/VtUIMode.h"

namespace {

// The longest waits of `until` and of `compare`.
constexpr double UntilSeconds = 60, HudSeconds = 15;
constexpr int MoveFrames = 10;  // from one target of a drag to the next

TouchPlayer Finger(int number = 0) {
    TouchPlayer finger(number);
    finger.frameSeconds = ScriptedGame::FrameSeconds;
    return finger;
}

// Whether a window has opened by itself, and ignores taps for now.
bool IsSurprise(const VtUIWindow* window) { return window && window->ComesUnasked && !window->TakesClicks(); }

// Looks at what a touch would really hit at this point, and then at the window around it. A point
// that hits nothing counts as free.
bool WouldHitSurprise(glm::vec2 point) {
    const Node* hit = Touch::HitTest(point);
    return hit && IsSurprise(hit->GetAbove<VtUIWindow>());
}

template <class Range, class Name = std::identity>
std::string Join(const Range& all, std::string_view separator, Name name = {}) {
    // The separator is added only once there is some text, so empty items at the start leave no
    // trace: "", "a" and "b" give "a, b".
    std::string text;
    for (const auto& one : all) text += (text.empty() ? "" : std::string(separator)) + std::string(name(one));
    return text;
}

template <class Enum>
std::string EnumName(Enum value) {
    // A value without a name is shown as its number, so that a report can still tell it apart.
    const char* name = TypeOf<Enum>().NameOf(int64_t(value));
    return name ? name : std::to_string(int64_t(value));
}

// Whether a target of this name is shown and contains these words. A "!" before the name reverses the result.
bool Holds(std::string_view name, const std::string& words) {
    // With a "!", the whole condition is reversed, including the words: "!NAME Hello" also holds
    // while the target is shown with another text. Empty words are found in every text, so they
    // ask only whether the target is shown.
    if (name.starts_with('!')) return !Holds(name.substr(1), words);
    return std::ranges::any_of(Targets::Find(name),
                               [&](const Target& target) { return target.text.find(words) != std::string::npos; });
}

// Explains a condition that has just failed. It looks at the screen again, and tells whether the
// target is absent or which text the first match shows. The "!" is cut off by using the bool as a
// position: substr(1) if negated, else substr(0).
std::string WhyNot(std::string_view name) {
    const bool isNegated = name.starts_with('!');
    const std::vector<Target> seen = Targets::Find(name.substr(isNegated));
    if (seen.empty()) return Format("{0} is not on the screen", name);
    return Format("{0} is on the screen and shows \"{1}\"", name.substr(isNegated), seen[0].text);
}

// Finds the UI mode that opens a window. If several modes do, chooses the one that opens the fewest other windows.
std::optional<eVtUIMode> FindModeOf(const VtUIGlobalWindowMgr& windows, eVtWindowType type) {
    const VtUIModeData* best = nullptr;
    ptrdiff_t fewest = 0;
    for (const VtUIModeData& mode : windows.ModeDatas) {
        const auto info = std::ranges::find(mode.ShowWindowInfos, type, &VtUIModeWindowInfo::WindowType);
        // A mode can list a window without showing it at first. Beginning such a mode would not
        // open the window.
        if (info == mode.ShowWindowInfos.end() || !info->IsDefaultShow) continue;
        const ptrdiff_t shown = std::ranges::count(mode.ShowWindowInfos, true, &VtUIModeWindowInfo::IsDefaultShow);
        // If one mode shows three windows and a later one shows two, the later one wins. In a tie,
        // the earlier mode stays, because the comparison is strict.
        if (!best || shown < fewest) best = &mode, fewest = shown;
    }
    return best ? std::optional(best->ModeType) : std::nullopt;
}

std::vector<std::string> ListLocks() {
    std::vector<std::string> locks;
    // Asks for the instance only while there is one, so that a report can also be written during
    // the start or after the game has quit.
    if (!VtUIGlobalCommon::IsInstancing() || Engine::IsQuitting()) return locks;
    for (const EnumValue& key : TypeOf<eVtLock>().values)
        if (VtUIGlobalCommon::Get()->IsGlobalInputLock(eVtLock(key.value))) locks.push_back(key.name);
    return locks;
}

// Reads how slow the connection should be, from a script's step such as "line 0.4 jitter 0.2 rate 30".
Line::Terms ReadTerms(std::span<const std::string> words) {
    Line::Terms terms{.roundTrip = ScriptWords::ToAmount(words[0])};
    // The first word is the round trip, and pairs of a name and an amount follow. In "0.4 jitter
    // 0.2 rate 30", the pairs begin at 1 and 3. What isn't named keeps the default of Line::Terms.
    for (size_t i = 1; i < words.size(); i += 2) {
        double* member = words[i] == "jitter" ? &terms.jitter : words[i] == "rate" ? &terms.rate : nullptr;
        if (!member || i + 1 == words.size()) throw ScriptFailure("expected: jitter SECONDS or rate KILOBYTES");
        *member = ScriptWords::ToAmount(words[i + 1]);
    }
    return terms;
}

// Reads a mishap of the connection. For example, "cut 2 BuyGoods down" cuts the connection for 2 seconds when the
// server replies to BuyGoods. Returns nullopt if the first word isn't a mishap.
std::optional<Line::Mishap> ReadMishap(std::span<const std::string> words) {
    static const std::map<std::string_view, Line::Mishap::Kind> kinds{
        {"stall", Line::Mishap::Stall}, {"cut", Line::Mishap::Cut}, {"dead", Line::Mishap::Dead}};
    const auto kind = kinds.find(words[0]);
    if (kind == kinds.end()) return std::nullopt;
    Line::Mishap mishap{.kind = kind->second};
    words = words.subspan(1);
    // A request always comes with its direction, as two words, so an odd number of words means
    // that a duration stands first. "cut 2 BuyGoods down" leaves three words after "cut": the 2 is
    // taken as seconds, and the other two name the reply. "cut BuyGoods down" leaves two, and has
    // no duration.
    if (words.size() % 2 == 1) {
        mishap.seconds = ScriptWords::ToAmount(words[0]);
        words = words.subspan(1);
    }
    // Without a request, the address and the direction keep their defaults.
    if (words.empty()) return mishap;
    const std::string* address = Rules::FindAddress(words[0]);
    if (!address) throw ScriptFailure("there is no request " + words[0]);
    // The number of words is even and not zero here, so words[1] exists.
    if (words.size() > 2 || (words[1] != "up" && words[1] != "down")) throw ScriptFailure("expected: REQUEST up|down");
    mishap.address = *address;
    mishap.way = words[1] == "up" ? Line::Way::Up : Line::Way::Down;
    return mishap;
}

}  // namespace

// One row of the table of steps. `arguments` is only shown in the message about a wrong number of
// arguments; the check itself uses `fewest` and `most`, so all three must be changed together.
struct ScriptPlayer::StepKind {
    std::string_view name, arguments;
    size_t fewest, most;
    void (ScriptPlayer::*play)(Words);
    bool needsGame = true;  // whether the step fails if the game has quit
};

const ScriptPlayer::StepKind ScriptPlayer::Steps[] = {
    {"tap", "TARGET...", 1, 10, &ScriptPlayer::Tap},
    {"hold", "TARGET SECONDS", 2, 2, &ScriptPlayer::Hold},
    {"drag", "TARGET TARGET...", 2, SIZE_MAX, &ScriptPlayer::Drag},
    {"press", "TARGET...", 1, SIZE_MAX, &ScriptPlayer::Press},
    {"release", "", 0, 0, &ScriptPlayer::Release},
    {"pinch", "FACTOR", 1, 1, &ScriptPlayer::Pinch},
    {"scroll", "tile:X,Y|item:ID", 1, 1, &ScriptPlayer::Scroll},
    {"type", "TEXT", 1, SIZE_MAX, &ScriptPlayer::Type},
    {"back", "", 0, 0, &ScriptPlayer::Back},
    {"key", "F1 to F12", 1, 1, &ScriptPlayer::PressKey},
    {"hurry", "STEP", 1, SIZE_MAX, &ScriptPlayer::Hurry},
    {"if", "TARGET STEP", 2, SIZE_MAX, &ScriptPlayer::If},
    {"again", "TIMES", 1, 1, &ScriptPlayer::Again},
    {"wait", "SECONDS", 1, 1, &ScriptPlayer::Wait},
    {"until", "TARGET [TEXT]", 1, SIZE_MAX, &ScriptPlayer::Until},
    {"expect", "TARGET [TEXT]", 1, SIZE_MAX, &ScriptPlayer::Expect},
    {"heard", "SOUND...", 1, SIZE_MAX, &ScriptPlayer::Heard},
    {"shot", "FILE", 1, 1, &ScriptPlayer::Shot},
    {"look", "", 0, 0, &ScriptPlayer::PrintLook, false},
    {"open", "WINDOWTYPE", 1, 1, &ScriptPlayer::Open},
    {"skip", "SECONDS", 1, 1, &ScriptPlayer::Skip},
    {"pause", "SECONDS", 1, 1, &ScriptPlayer::Pause},
    {"close", "", 0, 0, &ScriptPlayer::CloseWindow},
    {"restart", "[SECONDS]", 0, 1, &ScriptPlayer::Restart, false},
    {"language", "ko|en|ja", 1, 1, &ScriptPlayer::SetLanguage, false},
    {"screen", "WIDTHxHEIGHT", 1, 1, &ScriptPlayer::SetScreen, false},
    {"compare", "", 0, 0, &ScriptPlayer::Compare},
    {"fail", "CODE|silent|drop|empty", 1, 1, &ScriptPlayer::Fail, false},
    {"line", "good|SECONDS [jitter SECONDS] [rate KILOBYTES]|stall|cut|dead [SECONDS] [REQUEST up|down]", 1, 5,
     &ScriptPlayer::ChangeLine, false},
    {"neighbour", "[!]NAME REQUEST [{JSON}]", 2, 3, &ScriptPlayer::Neighbour},
    {"photo", "FILE|none", 1, 1, &ScriptPlayer::Photo, false},
    {"follow", "[TARGET]", 0, 1, &ScriptPlayer::Follow},
    {"wander", "SEED STEPS [TARGET...]", 2, SIZE_MAX, &ScriptPlayer::Wander, false},
};

void ScriptPlayer::Begin() {
    // The game may have been launched before the player got it. Then the script goes on from where
    // the game is.
    if (!game.IsLaunched()) Restart({});
    CheckErrors();
}

void ScriptPlayer::Step(std::string_view line) {
    const std::vector<std::string> words = ScriptWords::Read(line);
    // A line without words ends the paragraph, so a later `again` repeats only what follows it.
    if (words.empty()) return paragraph.clear();
    // Undoes a `hurry` of the line before, which holds for one line only.
    isHurried = false;
    Perform(words);
    // Reached only if the step succeeded, since Perform throws otherwise. So `again` doesn't
    // repeat a failed step of a conversation.
    paragraph.push_back(words);
}

// Carries out one step without adding it to the paragraph. `hurry`, `if` and `again` call it for
// their inner steps, which therefore pass the same checks as a line of their own.
void ScriptPlayer::Perform(Words words) {
    const StepKind* kind = std::ranges::find(Steps, words[0], &StepKind::name);
    if (kind == std::end(Steps))
        throw ScriptFailure("there is no such step; there are " + Join(Steps, ", ", std::mem_fn(&StepKind::name)));
    const Words arguments = words.subspan(1);
    if (arguments.size() < kind->fewest || arguments.size() > kind->most)
        throw ScriptFailure(Format("expected: {0} {1}", kind->name, kind->arguments));
    // Checked before each step, since an earlier one may have ended the game. Steps such as
    // `restart` and `look` are exempt.
    if (kind->needsGame && Engine::IsQuitting()) throw ScriptFailure("the game has quit");
    (this->*kind->play)(arguments);
    // Also catches errors logged by steps that don't settle, such as `wait`.
    CheckErrors();
}

bool ScriptPlayer::Play(std::string_view script, const std::string& name) {
    if (!Attempt([&] { Begin(); }, name, 0)) return false;
    int number = 0;
    // Counts empty lines too, so that the number in a report is the line's number in the file.
    for (const std::string_view line : ScriptWords::Split(script, '\n'))
        if (!Attempt([&] { Step(line); }, name, ++number)) return false;
    return true;
}

// Answers each line with "ok" or "failed" and flushes it at once, so that whoever writes the input
// can wait for the answer before sending the next line. A failure is remembered for the result,
// but doesn't end the conversation.
bool ScriptPlayer::Converse(std::istream& in) {
    bool hasAllHeld = Attempt([&] { Begin(); }, "input", 0);
    int number = 0;
    for (std::string line; std::getline(in, line);) {
        const bool hasHeld = Attempt([&] { Step(line); }, "input", ++number);
        out << (hasHeld ? "ok" : "failed") << std::endl;
        hasAllHeld &= hasHeld;
    }
    return hasAllHeld;
}

// Runs an action, and reports a failure with all that helps to understand it. `line` is the script's line, or 0 for the
// start of the game.
bool ScriptPlayer::Attempt(const std::function<void()>& action, const std::string& name, int line) {
    try {
        action();
        return true;
    } catch (const std::exception& failure) {
        out << name << ":" << line << ": " << failure.what() << "\n";
    }
    // A step that throws on its own account skips CheckErrors. What the game logged until then is
    // reported here, rather than blamed on the next line of a conversation.
    for (const std::string& error : game.TakeErrors()) out << "logged: " << error << "\n";
    out << Look();
    try {
        const std::string stem = std::filesystem::path(name).stem().string();
        out << "picture  " << game.WritePicture(Format("failed-{0}-{1}.png", stem, line)) << std::endl;
    } catch (const ScriptFailure& failure) {
        // A picture that can't be taken is only mentioned, so the report of the real failure
        // stands.
        out << failure.what() << std::endl;
    }
    return false;
}

void ScriptPlayer::CheckErrors() {
    std::vector<std::string> errors = game.TakeErrors();
    // After a second tap, VtTask::Request drops the repeated request and logs an error. Ignore this error.
    if (mayTapTwice)
        std::erase_if(errors, [](const std::string& error) { return error.find("SameName") != error.npos; });
    // Puts each error on a line of its own, in the same form as in Attempt.
    if (!errors.empty()) throw ScriptFailure("an error was logged: " + Join(errors, "\nlogged: "));
}

// Ends most steps that touch the game: lets it come to rest, then checks for errors. After `hurry`
// it does nothing, so the next step acts while the game is still busy, and mayTapTwice stays set
// for that step.
void ScriptPlayer::Settle() {
    if (isHurried) return;
    game.Settle();
    CheckErrors();
    // Cleared only after the check, because the error of a repeated request may be logged while
    // the game settles. After "hurry tap X" and "tap X", the second tap settles, ignores that
    // error and then ends the tolerance.
    mayTapTwice = false;
}

std::string ScriptPlayer::Look() {
    std::string text;
    const auto add = [&text](std::string_view title, const std::string& value) {
        // The title is padded to eight characters and followed by a space. The list of targets
        // below begins its further lines with nine spaces to match.
        text += Format("{0,-8} {1}\n", title, value.empty() ? "none" : value);
    };
    add("status", Engine::IsQuitting() ? "has quit" : EnumName(VtGameStatus::Get()));
    std::vector<eVtUIMode> modes = VtUIMode::Array();
    std::ranges::reverse(modes);
    add("modes", Join(modes, " > ", EnumName<eVtUIMode>));
    add("windows", Join(Engine::FindAll<VtUIWindow>(), " ", [](auto* window) { return Targets::NameOf(*window); }));
    // Left out if there is no box, unlike the other entries, which then say "none".
    if (const VtUIMessageBox* box = ScriptedGame::GetTopBox()) add("box", Targets::TextOf(box->GetNode()));
    add("locks", Join(ListLocks(), " "));
    if (const std::string step = TutorialGuides::NameStep(); !step.empty()) add("tutorial", step);
    add("wallet", Belongings::Read().wallet);
    add("targets", Join(Targets::ListTappable(), "\n         ", [](const Target& target) {
            return ScriptWords::Quote(target.name) + (target.text.empty() ? "" : "  \"" + target.text + "\"");
        }));
    return text;
}

// Taps all targets at once, each with a finger of its own. The first finger is lifted first.
void ScriptPlayer::Tap(Words words) {
    std::vector<glm::vec2> points;
    // Finds all points before the first touch, since a touch may move or cover the other targets.
    for (const std::string& name : words) points.push_back(Targets::Reach(name).point);
    // Gives a window that has just opened by itself up to a second to accept taps, as it would
    // swallow this one. The tap follows even if the time runs out.
    if (!isHurried) game.WaitUntil([&] { return !std::ranges::any_of(points, &WouldHitSurprise); }, 1);
    // All fingers go down within one frame and are lifted within the next, so the game sees them
    // as down together.
    for (const auto kind : {InputEvent::Kind::PointerDown, InputEvent::Kind::PointerUp}) {
        for (size_t finger = 0; finger < points.size(); ++finger)
            Touch::Feed({.kind = kind, .pointer = int(finger), .position = points[finger]});
        Engine::Frame(ScriptedGame::FrameSeconds);
    }
    Settle();
}

void ScriptPlayer::Hold(Words words) {
    const float seconds = float(ScriptWords::ToAmount(words[1]));
    Finger().Press(Targets::Reach(words[0]).point).Wait(seconds).Release();
    Settle();
}

// `drag A B` is the same as `press A B` followed by `release`, but leaves no room for steps in
// between.
void ScriptPlayer::Drag(Words words) {
    Press(words);
    Release({});
}

// Drags from target to target. Looks for each target only when its turn comes, since the drag may show or cover it.
void ScriptPlayer::Press(Words words) {
    // Kept in a member, since the finger stays down after this step. Other steps, such as `shot`,
    // can then look at the game in the middle of a drag.
    finger = Finger();
    finger.Press(Targets::Reach(words[0]).point);
    for (const std::string& name : words.subspan(1)) {
        const std::vector<Target> seen = Targets::Find(name);
        if (seen.empty()) {
            // Ends the touch before failing. Otherwise, the finger would still be down for the
            // next line of a conversation.
            Touch::ClearTouches();
            throw ScriptFailure(WhyNot(name));
        }
        finger.MoveTo(seen[0].point, MoveFrames);
    }
    finger.Wait(0.1f);
}

// Lifts the finger where `press` left it. Only now does the game settle, as `press` itself doesn't
// wait for that.
void ScriptPlayer::Release(Words) {
    finger.Release();
    Settle();
}

// Pinches with two fingers, so that the distance between them is multiplied by the factor. One finger is above the
// middle of the screen, and the other is below it.
void ScriptPlayer::Pinch(Words words) {
    constexpr float Widest = 200;  // each finger's greatest distance from the middle of the screen, in pixels
    const float factor = float(ScriptWords::ToAmount(words[0]));
    if (factor < 0.1f || factor > 10) throw ScriptFailure("the factor must lie between 0.1 and 10");
    // Starts so that the larger of the two distances is Widest. A factor of 2 goes from 100 to 200
    // pixels, and a factor of 0.5 from 200 to 100.
    const float from = factor > 1 ? Widest / factor : Widest;
    const auto move = [](InputEvent::Kind kind, float distance) {
        const glm::vec2 middle = glm::vec2(Screen::Size()) / 2.0f, offset(0, distance);
        // Both fingers are fed before the frame runs, so the game sees them move together and
        // their middle stays in place.
        Touch::Feed({.kind = kind, .pointer = 0, .position = middle + offset});
        Touch::Feed({.kind = kind, .pointer = 1, .position = middle - offset});
        Engine::Frame(ScriptedGame::FrameSeconds);
    };
    move(InputEvent::Kind::PointerDown, from);
    // Begins at 1, since the fingers are already at `from`. With a factor of 2, the distances are
    // 110, 120 and so on up to 200.
    for (int frame = 1; frame <= MoveFrames; ++frame)
        move(InputEvent::Kind::PointerMove, glm::mix(from, from * factor, float(frame) / MoveFrames));
    move(InputEvent::Kind::PointerUp, from * factor);
    Settle();
}

void ScriptPlayer::Scroll(Words words) {
    if (!Targets::ScrollTo(words[0])) throw ScriptFailure(words[0] + " is not on the field");
}

// Types a text into the selected text field, in place of the old text. For each line break, presses the return key.
void ScriptPlayer::Type(Words words) {
    if (!UIInput::GetSelected()) throw ScriptFailure("no text field is selected: tap one first");
    TouchPlayer keyboard = Finger();
    // Selects the old text and deletes it, so that the new text doesn't join it.
    keyboard.Strike(Key('a'), false, true).Strike(Key::Backspace);
    const std::string text = Join(words, " ");
    const std::vector<std::string_view> lines = ScriptWords::Split(text, '\n');
    for (const std::string_view& line : lines) {
        if (!line.empty()) keyboard.Type(line);
        // Compares addresses rather than texts. In "a", "b", "a", the first line equals the last
        // one, but still needs a return key after it.
        if (&line != &lines.back()) keyboard.Strike(Key::Return);
    }
    Settle();
}

void ScriptPlayer::Back(Words) {
    // The back key has no point on the screen, so this waits for every window that has opened by
    // itself, not only for one under a finger.
    if (!isHurried) game.WaitUntil([] { return !std::ranges::any_of(Engine::FindAll<VtUIWindow>(), &IsSurprise); }, 1);
    Finger().Strike(Key::Back);
    Settle();
}

void ScriptPlayer::PressKey(Words words) {
    // A word without the "F" gives 0, which the next line rejects.
    const int number = words[0].starts_with('F') ? int(ScriptWords::ToAmount(words[0].substr(1))) : 0;
    if (number < 1 || number > 12) throw ScriptFailure("there is no key " + words[0]);
    // Relies on the keys F1 to F12 having consecutive values: F5 is F1 + 4.
    Finger().Strike(Key(int(Key::F1) + number - 1));
    Settle();
}

void ScriptPlayer::Hurry(Words words) {
    // The two flags end at different times: isHurried with this line, but mayTapTwice at the next
    // Settle that isn't hurried.
    isHurried = mayTapTwice = true;
    Perform(words);
}

void ScriptPlayer::If(Words words) {
    // The condition is a single word, and the rest is the step. If the condition doesn't hold, the
    // step is skipped and the line still succeeds.
    if (Holds(words[0], "")) Perform(words.subspan(1));
}

void ScriptPlayer::Again(Words words) {
    // Takes the steps out of the paragraph, which then starts afresh. The loop needs a list of its
    // own, because a step such as `follow` adds to the paragraph while it runs.
    const std::vector<std::vector<std::string>> steps = std::exchange(paragraph, {});
    // The steps have already run once, so `again 2` makes three runs in all. Zero or less repeats
    // nothing.
    for (int32_t time = ScriptWords::ToInt(words[0]); time > 0; --time) {
        for (const std::vector<std::string>& step : steps) {
            // Each repeated step counts as a new line, so a `hurry` among them doesn't reach the
            // next one.
            isHurried = false;
            Perform(step);
        }
    }
}

void ScriptPlayer::Wait(Words words) { game.Wait(ScriptWords::ToAmount(words[0])); }

void ScriptPlayer::Until(Words words) {
    const std::string text = Join(words.subspan(1), " ");
    if (!game.WaitUntil([&] { return Holds(words[0], text); }, UntilSeconds))
        throw ScriptFailure(Format("after {0} seconds, {1}", UntilSeconds, WhyNot(words[0])));
    // Calls the game directly rather than Settle, so it comes to rest even after `hurry`.
    game.Settle();
}

// Judges the screen as it is now, without waiting. For something that is still to come, a script
// uses `until`.
void ScriptPlayer::Expect(Words words) {
    if (!Holds(words[0], Join(words.subspan(1), " "))) throw ScriptFailure(WhyNot(words[0]));
}

void ScriptPlayer::Heard(Words words) {
    const VtSoundMgr* sounds = VtSoundMgr::Get();
    for (const std::string& sound : words)
        if (!sounds || sounds->LastPlayTime(sound) <= silenceBegan) throw ScriptFailure(sound + " was not heard");
    // Reached only if all sounds were heard. After a failure, the same sounds can be asked for
    // again.
    silenceBegan = Clock::RealTime();
}

void ScriptPlayer::Shot(Words words) {
    const std::string picture = game.WritePicture(words[0]);
    // Printed before the check, so that the picture of a faulty layout can be found.
    out << "picture  " << picture << std::endl;
    const std::vector<std::string> faults = LayoutCheck::FindFaults(picture);
    if (!faults.empty()) throw ScriptFailure("the layout is faulty:\nlayout   " + Join(faults, "\nlayout   "));
}

void ScriptPlayer::PrintLook(Words) { out << Look() << std::flush; }

// Opens a window. If there is a UI mode that shows the window, begins that mode.
void ScriptPlayer::Open(Words words) {
    const std::optional<int64_t> value = TypeOf<eVtWindowType>().ValueOf(words[0]);
    if (!value) throw ScriptFailure("there is no window type " + words[0]);
    if (!VtUIGlobalWindowMgr::IsInstancing()) throw ScriptFailure("the game has no windows yet");
    const eVtWindowType type = eVtWindowType(*value);
    VtUIGlobalWindowMgr& windows = *VtUIGlobalWindowMgr::Get();
    // Beginning a mode again could change what is on the screen, so a window that is already shown
    // is left alone.
    if (windows.IsShowWindow(type)) return;
    if (const std::optional<eVtUIMode> mode = FindModeOf(windows, type))
        VtUIMode::Begin(*mode);
    else
        windows.ShowWindow(type, true);
    game.Settle();
    // The name of the window type also serves as the name of a target. This fails the step if the
    // window didn't appear after all.
    Expect(words);
}

void ScriptPlayer::Skip(Words words) {
    game.Skip(ScriptWords::ToAmount(words[0]));
    game.Settle();
}

void ScriptPlayer::Pause(Words words) {
    game.Pause(ScriptWords::ToAmount(words[0]));
    game.Settle();
}

void ScriptPlayer::CloseWindow(Words) {
    for (int click = 0; click < 2; ++click) GameEnd::Request(true);  // a double click
    // Waits up to 4 seconds for the end of the game. A message box on top is accepted too, since
    // the game may ask before it quits; the script can then answer it.
    if (!game.WaitUntil(Engine::IsQuitting, 4) && !Engine::IsQuitting() && !ScriptedGame::GetTopBox())
        throw ScriptFailure("the game has not ended");
}

void ScriptPlayer::Restart(Words words) {
    // The time away must pass before the launch, while no player is in the game.
    if (!words.empty()) game.StayAway(ScriptWords::ToAmount(words[0]));
    game.Launch();
    game.RunToFirstInput();
}

void ScriptPlayer::SetLanguage(Words words) { game.language = ScriptWords::ToLanguage(words[0]); }

void ScriptPlayer::SetScreen(Words words) {
    Screen::SetSize(ScriptWords::ToScreenSize(words[0]));
    Settle();
}

void ScriptPlayer::Compare(Words) {
    game.Settle();
    // The HUD may lag behind the player's data, so it gets some time to catch up before it counts
    // as wrong.
    if (!game.WaitUntil(Belongings::IsHudUpToDate, HudSeconds))
        throw ScriptFailure("the HUD shows other numbers than the player has");
    // Must be read before Restart, which replaces what the client has with what a new login
    // brings. A difference means that the client and the server disagreed.
    const Belongings shown = Belongings::Read();
    Restart({});
    if (const std::string difference = shown.Compare(Belongings::Read()); !difference.empty())
        throw ScriptFailure("a new login shows something else than the client did:" + difference);
}

void ScriptPlayer::Fail(Words words) {
    if (words[0] == "none") return game.World().game.SpoilNext(std::nullopt);
    // These settings wait for the next request, so `fail` must stand before the step that sends
    // it.
    if (words[0] == "silent") return game.SpoilNextRequest({.copies = 0});
    if (words[0] == "drop") return game.SpoilNextRequest({.breaks = true});
    if (words[0] == "empty") return game.SpoilNextRequest({.body = R"({"status":200,"desc":"","content":{}})"});
    const std::optional<int64_t> named = TypeOf<Ref_CmdResult>().ValueOf(words[0]);
    // Accepts a result by its name or by its number, and tries the name first.
    game.SpoilNextRequest({.refuse = Ref_CmdResult(named ? *named : ScriptWords::ToInt(words[0]))});
}

void ScriptPlayer::ChangeLine(Words words) {
    // The order matters: ReadTerms takes any first word for an amount, so "good" and the mishaps
    // must be recognized before it.
    if (words[0] == "good") return game.ChangeLine(&Line::Mend);
    const std::optional<Line::Mishap> mishap = ReadMishap(words);
    if (mishap) return game.ChangeLine([mishap](Line& line) { line.Befall(*mishap); });
    const Line::Terms terms = ReadTerms(words);
    game.ChangeLine([terms](Line& line) { line.terms = terms; });
}

void ScriptPlayer::Neighbour(Words words) {
    // A "!" before the name means that the server must refuse the request.
    const bool isForbidden = words[0].starts_with('!');
    const Text playerId = FindNeighbourId(words[0].substr(isForbidden));
    if (playerId.IsNone()) throw ScriptFailure("there is no neighbour called " + words[0]);
    std::string request = words.size() > 2 ? words[2] : "{}";
    constexpr std::string_view me = "$me";
    // Puts the player's id in place of each "$me". The search starts at the front each time, so it
    // ends only because an id doesn't contain "$me" itself.
    for (size_t at; (at = request.find(me)) != std::string::npos;)
        request.replace(at, me.size(), game.World().services.playerId);
    try {
        game.World().game.Act(playerId, words[1], request);
    } catch (const Refusal& refusal) {
        // The expected refusal is a success. Nothing has changed for the player, so there is no
        // need to settle.
        if (isForbidden) return;
        throw ScriptFailure("the server refuses it: " + EnumName(refusal.code));
    }
    if (isForbidden) throw ScriptFailure("the server lets them");
    Settle();
}

void ScriptPlayer::Photo(Words words) {
    if (!game.ChoosePhoto(words[0])) throw ScriptFailure("there is no file " + words[0]);
}

void ScriptPlayer::Follow(Words words) {
    constexpr int MostTries = 20;  // for each step of the tutorial
    const VtTask_Base* task = nullptr;
    for (int tries = 0; Constants::IsStartTutorial; ++tries) {
        // Checked before each step, so the tutorial stops at the point where the target first
        // appears, and does nothing if it is already there.
        if (!words.empty() && !Targets::Find(words[0]).empty()) return;
        const VtTaskGroup* run = VtTutorialManager::GET()->TutorialTaskGroup.Get();
        // Compares the current task with the last one and stores it in the same expression. A new
        // task starts the count again, so only tries without progress add up.
        if (run && run->GetCurrentTask() != std::exchange(task, run->GetCurrentTask())) tries = 0;
        if (tries == MostTries) throw ScriptFailure("the tutorial does not go on");
        // The count is passed on, so that another step can be chosen if the last one didn't help.
        const std::string step = TutorialGuides::FindStep(size_t(tries));
        out << "  " << step << std::endl;
        // Runs through Step, so a failure ends `follow` as well. If there is nothing to do, a
        // second passes, which also counts as a try.
        Step(step.empty() ? "wait 1" : step);
    }
    // Without a target, the end of the tutorial is the goal. With one, it means that the target
    // didn't appear.
    if (!words.empty()) throw ScriptFailure("the tutorial has ended without it");
}
void ScriptPlayer::Wander(Words words) {
    const auto play = [this](const std::string& step) {
        // Printed before the step runs, so the last line shown is the step that failed. The
        // printed steps have the form of a script's lines.
        out << "  " << step << std::endl;
        Step(step);
    };
    const Words outing = words.subspan(2);
    Wanderer wanderer(game, uint32_t(ScriptWords::ToInt(words[0])), {outing.begin(), outing.end()}, play);
    wanderer.Wander(ScriptWords::ToInt(words[1]));
}
