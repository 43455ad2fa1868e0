#include "script/Wanderer.h"

#include "core/state/VtGameStatus.h"
#include "engine/base/Format.h"
#include "engine/ui/UIInput.h"
#include "script/Belongings.h"
#include "script/Targets.h"
#include "ui/window/VtUIMode.h"

namespace {

constexpr int DeadSeconds = 60;

constexpr const char* Texts[] = {
    "Mori",
    "별나무",
    "별나무\n",
    "0",
    "99999999999",
    "-1",
    "",
    " ",
    "星の木",
    "{0} [ff0000]%s",
    "a\"b\\c'😀",
    "가나다라마바사아자차카타파하 가나다라마바사아자차카타파하 가나다라마바사아자차카타파하\n"};
constexpr const char* Faults[] = {"silent", "drop", "NIMBO_NOTEXISTDATA", "NIMBO_INVALIDPARAMETER"};
constexpr int Absences[] = {5, 90, 600, 3600, 8 * 3600, 25 * 3600};
constexpr const char* Zooms[] = {"0.5", "0.8", "1.3", "2"};

}  // namespace

void Wanderer::Wander(int steps) {
    for (int i = 0; i < steps; ++i) {
        WaitForInput();
        play(ChooseStep());
    }
    WaitForInput();
    CompareWithNewLogin();
}

// A game that has quit is started again, as a player would.
void Wanderer::WaitForInput() {
    for (int waited = 0; waited <= DeadSeconds; ++waited) {
        if (Engine::IsQuitting()) play("restart");
        widgets.clear();
        for (const Target& target : Targets::ListTappable()) widgets.push_back(ScriptWords::Quote(target.name));
        fieldPoints = VtGameStatus::IsPlaying() ? Targets::ListOpenPoints() : std::vector<glm::vec2>();
        if (!widgets.empty() || !fieldPoints.empty()) return;
        play("wait 1");
    }
    throw ScriptFailure(Format("the screen has taken no input for {0} seconds", DeadSeconds));
}

std::string Wanderer::ChooseStep() {
    if (UIInput::GetSelected() && Below(2) == 0) return "type " + ScriptWords::Quote(AnyOf(Texts));
    const size_t percent = Below(100);
    if (percent < 72) return "tap " + ChoosePlace();
    if (percent < 75) return Format("hold {0} 1.5", ChoosePlace());
    if (percent < 83) {
        const std::string from = ChoosePlace();
        const size_t x = Below(size_t(Screen::Size().x)), y = Below(size_t(Screen::Size().y));
        return Format("drag {0} {1}", from, Targets::NameOf(glm::vec2(x, y)));
    }
    if (percent < 85) return Format("pinch {0}", AnyOf(Zooms));
    if (percent < 91) return "back";
    if (percent < 93) return "wait 3";
    if (percent < 96) return Format("skip {0}", AnyOf(Absences));
    if (percent < 98) return Format("pause {0}", AnyOf(Absences));
    return Format("fail {0}", AnyOf(Faults));
}

std::string Wanderer::ChoosePlace() {
    if (fieldPoints.empty() || (!widgets.empty() && Below(3) > 0)) return AnyOf(widgets);
    const int x = int(Below(41)) - 20, y = int(Below(41)) - 20;
    return Targets::NameOf(AnyOf(fieldPoints) + glm::vec2(x, y));
}

// Leaves whatever is open: an edit that is under way has not been sent to the server yet.
void Wanderer::ReturnHome() {
    constexpr int MostSteps = 30;
    for (int i = 0; i < MostSteps && VtGameStatus::IsPlaying() && VtUIMode::Current() != VtUIMode::Default(); ++i) {
        play(ScriptedGame::GetTopBox() ? "tap " + ChoosePlace() : "back");
        WaitForInput();
    }
}

void Wanderer::CompareWithNewLogin() {
    ReturnHome();
    const bool isAtHome = VtGameStatus::IsPlaying() && VtUIMode::Current() == VtUIMode::Default();
    const StandInGameServer& server = game.World().game;
    if (!isAtHome || server.WasLastSpoiled()) return;
    if (server.IsNextSpoiled()) play("fail none");
    const Belongings shown = Belongings::Read();
    play("restart");
    if (const std::string difference = shown.Compare(Belongings::Read()); !difference.empty())
        throw ScriptFailure("a new login shows something else than the client did:" + difference);
}
