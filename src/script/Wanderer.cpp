#include "script/Wanderer.h"

#include "core/settings/Constants.h"
#include "core/state/VtGameStatus.h"
#include "engine/base/Format.h"
#include "engine/ui/UIInput.h"
#include "net/VtNetwork.h"
#include "script/FieldTargets.h"
#include "script/Targets.h"
#include "script/TutorialGuides.h"
#include "ui/window/VtUIMode.h"

namespace {

constexpr int DeadSeconds = 60;
constexpr int ShortestRound = 100, LongestRound = 400, LongestWayHome = 400;  // in steps

constexpr const char* Texts[] = {
    "Mori",
    "별나무",
    "별나무\n",
    "나무\n",
    "0",
    "3\n",
    "99999999999",
    "-1",
    "",
    " ",
    "星の木",
    "{0} [ff0000]%s",
    "a\"b\\c'😀",
    "가나다라마바사아자차카타파하 가나다라마바사아자차카타파하 가나다라마바사아자차카타파하\n"};
constexpr const char* Losses[] = {"silent", "drop"};
constexpr const char* Refusals[] = {"NIMBO_NOTEXISTDATA", "NIMBO_INVALIDPARAMETER", "NOT_ENOUGH_PRICE"};
constexpr int Absences[] = {5, 90, 90, 600, 600, 3600, 8 * 3600, 25 * 3600};
constexpr const char* Zooms[] = {"0.5", "0.8", "1.3", "2"};
constexpr const char* WaysOut[] = {"/Close", "/Cancel", "/Ground", "/Shade"};
constexpr const char* WaysOn[] = {"/Ok", "/Use", "/Buy", "/Confirm", "/Start", "/Make", "/Save"};
constexpr const char* SlowLines[] = {"0.2", "0.6 jitter 0.3", "1.5 rate 30"};
constexpr const char* LineFaults[] = {"cut", "cut 3", "stall 4", "dead"};
constexpr const char* Moments[] = {"0", "0.1", "0.2", "0.4"};

constexpr std::string_view Ground = "at:";  // stands for any point where no widget covers the game world

// Each outing is a series of taps. It leads from home to a place that random steps seldom reach.
const Wanderer::Outing Outings[] = {
    {"Room_Hud_Menu/Menu", "MenuTray/Square"},
    {"Room_Hud_Menu/Menu", "MenuTray/Guild"},
    {"Room_Hud_Menu/Social", "SocialTray/Friends", "Friends_main/FriendSlot", "Profile_Friend/Visit"},
    {"Room_Hud_Menu/Social", "SocialTray/News", "TimeLine_main/Write"},
    {"Room_Hud_Menu/Menu", "MenuTray/Voyage"},
    {"Room_Hud_Menu/Menu", "MenuTray/Balloon"},
    {"Room_Hud_Menu/Menu", "MenuTray/Photo", "Screenshot_main/Shoot"},
    {"Room_Hud_Menu/Bag", "Inventory_main/Tabs/Supplies"},
    {"Room_Hud_Menu/Decorate"}};

std::string WindowOf(const std::string& widget) { return widget.substr(0, widget.find('/')); }
std::string ListOf(const std::string& widget) { return widget.substr(0, widget.find('[')) + "[]"; }
bool IsOnField(const std::string& target) {
    return target.starts_with("item:") || target.starts_with("player:") || target == "pet:";
}
bool IsLogin(const std::string& address) { return address.ends_with("/session/login2"); }

// The weight of a tap on a widget. Buttons such as Ok and Buy weigh more than those that close a window. Otherwise the
// wanderer would seldom see the end of a series of windows.
double WeightOf(const std::string& widget) {
    const auto isCalled = [&](const char* name) { return widget.ends_with(name); };
    if (isCalled("/Home")) return 0.1;  // this button leads away from a place where there is much to do
    return std::ranges::any_of(WaysOn, isCalled) ? 2 : std::ranges::any_of(WaysOut, isCalled) ? 0.5 : 1;
}

// The targets of this name that can be tapped.
std::vector<Target> FindFree(const std::string& name) {
    std::vector<Target> targets = Targets::Find(name);
    std::erase_if(targets, [](const Target& target) { return !target.obstacle.empty(); });
    return targets;
}

}  // namespace

void Wanderer::Wander(int steps) {
    const int total = steps;
    LookAround();
    do {
        const int length = std::min(steps, ShortestRound + int(Below(LongestRound - ShortestRound)));
        isRough = Below(3) == 0 && !game.SharesServer();
        isHasty = Below(3) == 0;
        if (isHasty) play(Format("line {0}", AnyOf(SlowLines)));
        if (steps < total || IsAtHome()) SetOut();
        for (int i = 0; i < length; ++i) TakeStep();
        EndRound();
        steps -= length;
    } while (steps > 0);
    PrintSummary();
}

// Goes home, and taps the targets of `outing` in turn, until one is missing. If `outing` is empty, takes a random one
// of the Outings, or does nothing.
void Wanderer::SetOut() {
    if (outing.empty() && Below(2) == 0) return;
    ReturnHome();
    for (const std::string& target : outing.empty() ? AnyOf(Outings) : outing) {
        if (FindFree(target).empty()) return;
        Act("tap " + target);
    }
}

// During a tutorial, follows the tutorial's guides in about half of the calls, chosen at random.
bool Wanderer::FollowGuides() {
    if (!Constants::IsStartTutorial || ScriptedGame::GetTopBox() || Below(2) == 0) return false;
    const std::string step = TutorialGuides::FindStep(Below(8));
    if (!step.empty()) Act(step);
    return !step.empty();
}

void Wanderer::TakeStep() {
    if (FollowGuides()) return;
    if (UIInput::GetSelected() && Below(3) > 0) return Act("type " + ScriptWords::Quote(AnyOf(Texts)));
    const size_t permille = Below(1000);
    if (permille < 10) return Act(Format("pinch {0}", AnyOf(Zooms)));
    if (permille < 35) return Act("back");
    if (permille < 45) return Act("hurry back");
    // A request that is on its way would time out during an absence.
    const bool mayLeave = !isHasty && !hasHurried && !VtNetwork::IsRequesting() && !game.SharesServer();
    if (permille < (mayLeave ? 60 : 90)) return Act("wait 3");
    if (permille < 80) return Act(Format("skip {0}", AnyOf(Absences)));
    if (permille < 90) return Act(Format("pause {0}", AnyOf(Absences)));
    if (permille < 120 && isRough) return SpoilNextRequest();
    if (permille < 110 && isHasty) return Act(Format("line {0}", AnyOf(LineFaults)));
    MakeMove();
}

void Wanderer::SpoilNextRequest() {
    hasSpoiled = true;
    const bool isLoss = Below(3) == 0;
    if (isLoss) lostAnswers.insert(game.World().game.asked.size());
    Act(Format("fail {0}", isLoss ? AnyOf(Losses) : AnyOf(Refusals)));
}

// Makes a random move, weighted by appeal, and records where it has led.
void Wanderer::MakeMove() {
    const std::vector<Move> moves = ListMoves();
    std::vector<double> chances;
    for (const Move& move : moves) chances.push_back(std::pow(Appeal(move), 2));
    promises[screen] = std::sqrt(std::ranges::max(chances));
    const Move& move = moves[std::discrete_distribution<size_t>(chances.begin(), chances.end())(random)];

    const size_t requests = game.World().game.asked.size();
    const std::string from = screen;
    ++movesByScreen[from];
    Make(move);
    ++experiences[{move.gesture, ListOf(move.target)}].tries;
    Experience& experience = experiences[{move.gesture, move.target}];
    ++experience.tries;
    experience.sendsRequest = game.World().game.asked.size() > requests;
    experience.leadsTo = screen == from ? "" : screen;
}

void Wanderer::Make(const Move& move) {
    std::string target = ScriptWords::Quote(move.target);
    if (move.target == Ground) {
        const int x = int(Below(81)) - 40, y = int(Below(81)) - 40;
        target = Targets::NameOf(AnyOf(fieldPoints) + glm::vec2(x, y));
    } else if (IsOnField(move.target)) {
        if (FindFree(move.target).empty()) play("scroll " + move.target);
        const std::vector<Target> seen = FindFree(move.target);
        if (seen.empty()) return LookAround();
        target = Targets::NameOf(AnyOf(seen).point);
        lastObject = move.target;
    }
    if (move.gesture == Gesture::Hold) return Act(Format("hold {0} 1.5", target));
    const std::string step = move.gesture == Gesture::Tap ? "tap " + target : "drag " + target + ChooseWay();
    if (Below(isHasty ? 2 : 10) > 0) return Act(step);

    // An impatient player doesn't wait for the game's reaction, and often taps the same spot again.
    const std::string spot = Targets::NameOf(Targets::Reach(target.starts_with("at:") ? target : move.target).point);
    hasHurried = true;
    play("hurry " + step);
    if (!Engine::IsQuitting()) play(Format("wait {0}", AnyOf(Moments)));
    if (Engine::IsQuitting() || Below(2) == 0) return LookAround();
    Act("tap " + spot);
}

// Chooses where a drag goes: across several objects of one kind, to a widget, or to a random point.
std::string Wanderer::ChooseWay() {
    std::string way;
    if (!fieldPoints.empty() && !lastObject.empty() && Below(3) > 0)
        for (const Target& object : FindFree(lastObject))
            if (Below(4) > 0) way += " " + Targets::NameOf(object.point);
    if (!way.empty()) return way;
    if (!fieldPoints.empty() && !widgets.empty() && Below(2) == 0)
        if (const std::vector<Target> seen = Targets::Find(AnyOf(widgets)); !seen.empty())
            return " " + Targets::NameOf(seen[0].point);
    const size_t x = Below(size_t(Screen::Size().x)), y = Below(size_t(Screen::Size().y));
    return " " + Targets::NameOf(glm::vec2(x, y));
}

void Wanderer::Act(const std::string& step) {
    hasHurried = step.starts_with("hurry");
    play(step);
    LookAround();
}

// Waits until something can be touched. Restarts the game if it has quit.
void Wanderer::LookAround() {
    for (const std::string& report : std::exchange(reports, {})) {
        if (hasSpoiled) break;
        if (report.find("GameServerError") != report.npos) throw ScriptFailure("a request has failed: " + report);
        play("# " + report.substr(0, report.find('\n')));
    }
    for (int waited = 0;; ++waited) {
        if (Engine::IsQuitting()) play("restart");
        widgets.clear();
        for (const Target& target : Targets::ListTappable()) widgets.push_back(target.name);
        fieldPoints = VtGameStatus::IsPlaying() ? Targets::ListOpenPoints() : std::vector<glm::vec2>();
        if (!widgets.empty() || !fieldPoints.empty()) break;
        if (waited == DeadSeconds)
            throw ScriptFailure(Format("the screen has taken no input for {0} seconds", DeadSeconds));
        play("wait 1");
    }
    std::set<std::string> windows;
    for (const std::string& widget : widgets)
        if (widget.find('/') != widget.npos) windows.insert(WindowOf(widget));
    screen.clear();
    for (const std::string& window : windows) screen += window + " ";
    windowsSeen.merge(windows);
}

std::vector<Wanderer::Move> Wanderer::ListMoves() {
    std::vector<Move> moves;
    const bool isFieldOpen = !fieldPoints.empty();
    const auto add = [&](const std::string& target, double weight, double dragShare) {
        moves.push_back({Gesture::Tap, target, weight});
        moves.push_back({Gesture::Drag, target, weight * dragShare});
        moves.push_back({Gesture::Hold, target, weight * 0.12});
    };
    for (const std::string& widget : widgets) {
        const bool isRow = widget.ends_with(']');
        // Quitting should be rare, because it reloads the player's data. After that, EndRound can't find differences
        // between client and server.
        const bool wouldHideDifference = widget == "Game_Quit_Ask/Ok" && !isRough;
        const double weight = wouldHideDifference ? 0.001 : WeightOf(widget);
        add(widget, weight, IsAtHome() ? 0.1 : isFieldOpen ? 0.7 : isRow ? 0.4 : 0.15);
    }
    if (!isFieldOpen) return moves;
    add(std::string(Ground), 1, 0.8);
    if (!FieldTargets::FindPet().empty()) add("pet:", IsAtHome() ? 0.8 : 0.4, 0.15);
    for (const std::string& nickname : FieldTargets::ListPlayers())
        if (!FindFree("player:" + nickname).empty()) add("player:" + nickname, 0.4, 0.15);
    for (const int32_t itemId : FieldTargets::ListItems()) {
        const std::string object = Format("item:{0}", itemId);
        if (IsAtHome() || !FindFree(object).empty()) add(object, IsAtHome() ? 0.8 : 0.4, 0.15);
    }
    return moves;
}

// How much a move attracts the player. Trying one row of a list makes the other rows less attractive, too. Otherwise a
// long list would take all the attention.
double Wanderer::Appeal(const Move& move) {
    // A move that leads to another screen gets this share of the appeal of the best move there.
    constexpr double Foresight = 0.85;
    const Experience& experience = experiences[{move.gesture, move.target}];
    const double tries = experience.tries + 0.3 * experiences[{move.gesture, ListOf(move.target)}].tries;
    const double boredom = std::sqrt(1 + (IsAtHome() ? 0 : movesByScreen[screen]) / 10.0);
    const double novelty = (experience.sendsRequest ? 2.0 : 1.0) / (1 + tries) / boredom;
    const auto promise = promises.find(experience.leadsTo);
    const double outlook = promise == promises.end() ? 0 : Foresight * promise->second / std::pow(1 + tries, 0.25);
    return move.weight * std::max(novelty, outlook);
}

bool Wanderer::IsAtHome() const {
    return VtGameStatus::IsPlaying() && VtUIMode::Current() == VtUIMode::Default() && !fieldPoints.empty() &&
           screen.find("Room_Hud_Menu ") != screen.npos;
}

// Presses the back key until the home appears. Makes random moves at message boxes, and where the key doesn't help.
void Wanderer::ReturnHome() {
    std::set<std::string> deadEnds, answered;
    for (int steps = 0; !IsAtHome(); ++steps) {
        if (steps == LongestWayHome) throw ScriptFailure(Format("{0} steps have not led home", LongestWayHome));
        const std::string from = screen;
        if (FollowGuides()) continue;
        if (UIInput::GetSelected() && Below(2) == 0) {
            Act("type " + ScriptWords::Quote(AnyOf(Texts)));
        } else if (!VtGameStatus::IsPlaying() || ScriptedGame::GetTopBox() ||
                   (deadEnds.contains(from) && Below(5) > 0)) {
            MakeMove();
        } else {
            Act("back");
            const bool isStopped = ScriptedGame::GetTopBox() && !answered.insert(from).second;
            if (screen == from || screen == "Game_Quit_Ask " || isStopped) deadEnds.insert(from);
        }
    }
}

// Goes home, logs in again, and checks that the player's belongings are the same. After a lost reply there is no check,
// because the client can't know what the server did.
void Wanderer::EndRound() {
    const StandInGameServer& server = game.World().game;
    if (server.IsNextSpoiled()) play("fail none");
    // Gives requests time to finish. They need more time after a hasty round, in which the connection may have failed.
    const char* const rest = isHasty ? "wait 12" : "wait 3";
    if (isHasty) play("line good");
    isRough = isHasty = false;
    do {
        ReturnHome();
        Act(rest);
    } while (!IsAtHome());
    bool isInDoubt = false;
    for (size_t i = server.asked.size(); i-- > 0 && !IsLogin(server.asked[i]);) isInDoubt |= lostAnswers.contains(i);
    Act(isInDoubt ? "restart  # not compared: an answer was lost" : "compare");
    hasSpoiled = false;
}

// Collects the game's crash reports. Most of them are about failed requests or checks, but some only serve statistics.
void Wanderer::OnLog(const LogLine& line) {
    if (line.text.starts_with("Crash report: ")) reports.emplace_back(line.text);
}

void Wanderer::PrintSummary() {
    std::string windows = "# windows:", requests = "# requests:";
    for (const std::string& window : windowsSeen) windows += " " + window;
    const std::vector<std::string>& asked = game.World().game.asked;
    for (const std::string& address : std::set(asked.begin(), asked.end()))
        requests += " " + address.substr(address.find("//") + 2);
    play(windows);
    play(requests);
}
