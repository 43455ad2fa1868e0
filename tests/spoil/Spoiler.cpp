/*
 * Plays a scenario once in the test process and, whenever a listed request reaches the server,
 * tries out its mishaps in forked copies of the process. Do runs a step, the server asks OnRequest
 * for a fault, and TryMishaps calls Fork for each trial. In a child, BecameChild unwinds the stack
 * back to OnRequest, which answers with the fault; Do then calls Conclude, which recovers, reports
 * through a pipe and ends the child. The parent judges the reports and lets its own request pass
 * unspoiled. The field "trial" is set only in a child and decides which of these paths is taken.
 */
#include "spoil/Spoiler.h"

#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <iostream>

#include "core/settings/Constants.h"
#include "core/state/VtGameStatus.h"
#include "engine/audio/Sound.h"
#include "engine/base/Format.h"
#include "engine/base/JsonMapper.h"
#include "engine/base/Random.h"
#include "engine/device/Files.h"
#include "engine/device/Preferences.h"
#include "engine/scene/Engine.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_MailBox.h"
#include "script/Belongings.h"
#include "spoil/Recovery.h"
#include "spoil/Requests.h"
#include "ui/common/VtUIMessageBox.h"

namespace {

namespace fs = std::filesystem;
using Things = std::multiset<std::string>;

constexpr int LastingAttempts = 4;  // enough failures to make the client ask the player whether to try again
constexpr double HudSeconds = 15;
constexpr unsigned HungSeconds = 300;

// SPOIL=all tries every mishap. SPOIL="BuyGoods: cut" tries only mishaps whose names contain this text.
const char* const choice = std::getenv("SPOIL");

// The text may match anywhere in the title, so "BuyGoods: cut" also picks the cuts of
// ContinuousBuyGoods.
bool IsChosen(std::string_view name) {
    return !choice || choice == std::string_view("all") || name.find(choice) != name.npos;
}

// Leaves out keys and times, which depend on the moment at which a request arrives.
std::string WithoutLongNumbers(std::string_view text) {
    constexpr size_t KeyDigits = 12;
    std::string rest;
    // Walks through the text in runs of digits and runs of other characters. A run of 12 or more
    // digits becomes "#", and shorter ones stay: "990001 at 1700000000000" becomes "990001 at #".
    // The min calls turn npos into the end of the text.
    for (size_t at = 0; at < text.size();) {
        const size_t digits = std::min(text.find_first_not_of("0123456789", at), text.size()) - at;
        const size_t length = digits ? digits : std::min(text.find_first_of("0123456789", at), text.size()) - at;
        rest += digits >= KeyDigits ? "#" : text.substr(at, length);
        at += length;
    }
    return rest;
}

// Whether a mail is a login bonus. Trials ignore these mails, because a login on a new day brings one.
bool IsLoginBonus(const PzMessage& mail) {
    const int32_t kind = int32_t(mail.resourceMap["mailboxSendingType"].ToInt());
    return kind == int32_t(Ref_MailBox::Mailbox_DailyReward) || kind == int32_t(Ref_MailBox::Mailbox_MonthlyReward) ||
           kind == int32_t(Ref_MailBox::Mailbox_RetentionReward);
}

// The belongings that the client shows, and the items that wait in the mail.
Things ReadThings(const PlayerState& player) {
    constexpr std::string_view Mark = " after: ";
    // Outside play, for example in the prologue, there is nothing to read, so the result is empty.
    if (!VtGameStatus::IsPlaying()) return {};
    Things things;
    Belongings belongings = Belongings::Read();
    belongings.goals.clear();  // only what the player owns is compared
    // Comparing with empty belongings gives a line for each thing that the player has. A line such
    // as "gold after: 500" becomes "gold:500", and lines without the mark are dropped.
    const std::string lines = WithoutLongNumbers(Belongings().Compare(belongings));
    for (const std::string_view line : ScriptWords::Split(lines, '\n'))
        if (const size_t at = line.find(Mark); at != line.npos)
            things.insert(std::string(line).replace(at, Mark.size(), ":"));
    // The mails come from the server's record, not from the client. The multiset keeps equal
    // entries, so an item that was sent twice shows up.
    for (const PzMessage& mail : player.mails)
        for (const PzItem& item : mail.items)
            if (mail.state != PzMessageState::Deleted && !IsLoginBonus(mail))
                things.insert(Format("  mail: {0} of item {1}", item.quantity, item.itemCode));
    return things;
}

std::string RootFolder() { return Files::Parent(Files::Folders().persistent); }

// Returns a hash of the files that the game and the servers can read during a login. Large files never change, so only
// their names are hashed. Cached pictures are left out.
int64_t HashFiles() {
    constexpr size_t LargestRecord = 1 << 20;
    size_t hash = 0;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(RootFolder())) {
        if (entry.path().string().find(Constants::FOLDER_IMAGECASHING) != std::string::npos) continue;
        std::string text;
        if (entry.is_regular_file() && !entry.is_symlink() && entry.file_size() < LargestRecord)
            Files::Read(entry.path(), text);
        // A sum does not depend on the order in which the folder is listed, which the standard
        // library leaves open. Since long numbers are masked, files that differ only in keys or
        // times count as equal.
        hash += std::hash<std::string>()(WithoutLongNumbers(entry.path().string() + text));
    }
    return int64_t(hash);
}

// Counts matter here: two equal things without one of them leave one, so a doubled item is found.
// set_difference needs sorted input, which a multiset provides.
Things Without(const Things& things, const Things& excluded) {
    Things rest;
    std::ranges::set_difference(things, excluded, std::inserter(rest, rest.end()));
    return rest;
}

// Things beyond the fifth are left out without a hint, so a list of five may be incomplete.
std::string ListSome(const char* sign, const Things& things) {
    constexpr int Most = 5;
    std::string lines;
    for (int count = 0; const std::string& thing : things)
        if (++count <= Most) lines += Format("\n  {0}{1}", sign, thing);
    return lines;
}

// A plus marks what was found but not expected, a minus what was expected but not found.
std::string Difference(const Things& found, const Things& expected) {
    return ListSome("+", Without(found, expected)) + ListSome("-", Without(expected, found));
}

Value ToValue(const Things& things) {
    Value list = Value::EmptyList();
    for (const std::string& thing : things) list.Add(thing);
    return list;
}

Things ToThings(const Value& list) {
    Things things;
    for (const Value& thing : list.GetItems()) things.insert(thing.ToText());
    return things;
}

// Copies a folder as links to its files. This is as good as real copies, because the files are never changed in place,
// only replaced by new ones.
void LinkFiles(const fs::path& from, const fs::path& to) {
    // Clears what an interrupted run may have left behind. Hard links also need both folders to be
    // on the same file system.
    fs::remove_all(to);
    fs::create_directory(to);
    // The iterator visits a folder before its contents, so the target folder exists when its files
    // are linked.
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(from)) {
        const fs::path copy = to / entry.path().lexically_relative(from);
        if (entry.is_directory() && !entry.is_symlink())
            fs::create_directory(copy);
        else
            fs::create_hard_link(entry, copy);
    }
}

}  // namespace

Spoiler::Spoiler(const std::vector<std::string>& requests) {
    Audio::Close();  // its thread might hold a lock at the moment of a fork
    for (const std::string& name : requests) {
        const std::vector<std::string_view> parts = ScriptWords::Split(name, '#');
        // "Login2#2" waits for the second arrival of Login2; a name without a number waits for the
        // first.
        const int turn = parts.size() > 1 ? ScriptWords::ToInt(parts[1]) : 1;
        const auto request = ListRequests().find(std::string(parts[0]));
        if (request == ListRequests().end())
            ADD_FAILURE() << "The game sends no request " << name << "Req";
        else
            waiting[{request->second, turn}] = name;
    }
    // The callback holds a pointer to this object, so a Spoiler must stay where it was built.
    game.World().game.chooseFault = [this](const std::string& address) { return OnRequest(address); };
}

Spoiler::~Spoiler() {
    // Requests leave this map when they arrive, so what remains was not sent. A child ends with
    // _exit and does not get here.
    for (const auto& [turn, name] : waiting) ADD_FAILURE() << "The scenario does not send " << name;
}

void Spoiler::Play(std::string_view steps) {
    for (const std::string_view line : ScriptWords::Split(steps, '\n')) {
        const std::vector<std::string> words = ScriptWords::Read(line);
        // Once the last listed request has been tried, the remaining lines are skipped, since they
        // could not bring another trial.
        if (waiting.empty() || words.empty() || words[0] == "shot") continue;
        try {
            Do([&] { player.Step(line); });
        } catch (const ScriptFailure& failure) {
            throw ScriptFailure(Format("{0}: {1}\n{2}", line, failure.what(), ScriptPlayer::Look()));
        }
    }
}

void Spoiler::Do(const std::function<void()>& action) {
    const auto run = [this](const std::function<void()>& step) {
        try {
            step();
        } catch (const ScriptFailure&) {
            // The test must come after the step, because a fork during the step sets "trial" in
            // the child. In the parent, the failure goes on to the caller.
            if (!trial) throw;  // a trial makes a request fail, so the step may fail, too
        }
        // Conclude ends the process, so a child does not run the steps that follow.
        if (trial) Conclude(step);
    };
    // The launch is a step of its own, so a login can be spoiled, and a trial that repeats its
    // last step repeats the launch and not the action.
    if (!game.IsLaunched()) run([this] { player.Begin(); });
    run([&] {
        action();
        game.Settle();
        for (const std::string& error : game.TakeErrors()) throw ScriptFailure("an error was logged: " + error);
    });
}

void Spoiler::ChangePlayer(const std::function<void(RequestContext&)>& change) {
    game.World().Change(game.World().services.playerId, change);
}

StandInGameServer::Fault Spoiler::OnRequest(const std::string& address) {
    if (trial && address != trial->address) {
        // A login that the trial did not start itself means that the player was thrown out of the
        // game, which a healed mishap must not cause.
        if (address.ends_with("/session/login2") && !isLoggingInAnew) trial->report.noticed += "a new login. ";
        return {};
    }
    if (trial) return Suffer();
    // Arrivals are counted even if nothing waits for them; otherwise the second login would not
    // get turn 2. Extracting the entry ensures that a request is tried out only once.
    const auto found = waiting.extract({address, ++arrived[address]});
    try {
        if (found) TryMishaps(found.mapped(), address);
        return {};
    } catch (const BecameChild&) {
        // Only a child gets here. Its copy of the game is still waiting for this request's reply
        // and now receives the spoiled one.
        return Suffer();
    }
}

void Spoiler::TryMishaps(const std::string& name, const std::string& address) {
    // The remembered logins hold only for trials that start from the same point of the scenario.
    logins.clear();
    const Report after = Fork({address});
    // The trial without a mishap is the measure for the others. If it fails by itself, or if
    // client and server disagree even then, there is nothing to judge by.
    if (!after.failure.empty() || after.shown != after.kept) {
        ADD_FAILURE() << name << ": unspoiled: " << after.failure << Difference(after.shown, after.kept);
        return;
    }
    // What the player owns at the next login if the game quits right after sending the request. The index says whether
    // the server has carried out the request.
    std::optional<Things> known[2];
    const auto held = [&](bool isApplied) -> const Things& {
        Mishap cut{.fault = {.copies = 0}};
        if (!isApplied) cut.fault.refuse = Ref_CmdResult::NIMBO_FAILURE;
        // Each of the two trials runs at most once per request, and only if a judgement needs it.
        if (!known[isApplied]) known[isApplied] = Fork({address, cut, true}).kept;
        return *known[isApplied];
    };
    const auto judge = [&](const Mishap& mishap, const Report& report) -> std::string {
        if (!report.failure.empty()) return report.failure;
        // After a healed mishap, notices, belongings and screen must all be the same as without
        // one.
        if (mishap.isHealed) {
            if (report.noticed != after.noticed) return "the player notices: " + report.noticed;
            if (report.kept != after.kept) return "something is lost or doubled:" + Difference(report.kept, after.kept);
            return report.shown == after.shown
                       ? ""
                       : "the client shows something else:" + Difference(report.shown, after.shown);
        }
        if (mishap.fault.refuse && report.attempts == 1) {
            // A refused request must leave the player as before it. The same result as in the
            // unspoiled trial is accepted only if carrying out the request makes no difference by
            // itself, because the change then comes from what follows it. With gold:100 before and
            // gold:90 after a purchase, a refusal must leave gold:100.
            if (report.kept != held(false) && (report.kept != after.kept || held(false) != held(true)))
                return "the refused request has left a trace:" + Difference(report.kept, held(false));
        } else if (report.kept != after.kept && report.kept != held(true)) {
            // Two results are fine here: that of the unspoiled trial, or that of a request that
            // was carried out just before the game quit.
            return "the next login shows something lost or doubled:" + Difference(report.kept, after.kept);
        }
        if (report.shown == report.kept || mishap.knowledge == Mishap::Knowledge::None) return "";
        if (mishap.knowledge == Mishap::Knowledge::Whole)
            return "the client disagrees with the server:" + Difference(report.shown, report.kept);
        // The client may lag behind the server but must not make things up. If the server has
        // gold:90 and had gold:100 before the request, a client that shows gold:100 passes, while
        // gold:80 is reported.
        const Things invented = Without(Without(report.shown, report.kept), held(false));
        return invented.empty() ? "" : "the client shows what the server never had:" + ListSome("+", invented);
    };

    int cases = 0;
    bool wasSentAgain = true;
    for (const Mishap& mishap : ListMishaps(after.reply, choice != nullptr)) {
        const std::string title = name + ": " + mishap.name;
        // If the game did not repeat the request in the last trial, a lasting fault would meet
        // only one attempt and show nothing new. So the order of the mishaps matters: a lasting
        // one relies on the trial before it.
        if (!IsChosen(title) || (mishap.isLasting && !wasSentAgain)) continue;
        ++cases;
        const Report report = Fork({address, mishap});
        wasSentAgain = report.attempts > 1;
        const std::string find = judge(mishap, report);
        if (!find.empty()) ADD_FAILURE() << title << ": " << find;
    }
    if (choice) std::cout << name << ": " << cases << " cases" << std::endl;
}

// Runs a trial in a child process. The child shares the parent's web servers and data folder. Afterwards, the folder is
// restored.
Spoiler::Report Spoiler::Fork(Trial task) {
    const std::string folder = RootFolder(), saved = folder + "-saved";
    // Saved before the fork, because the child plays on in the real folder and changes it.
    LinkFiles(folder, saved);
    // Otherwise the child would inherit unwritten output and could print it a second time.
    std::fflush(nullptr);
    int ends[2];
    const pid_t child = pipe(ends) == 0 ? fork() : -1;
    if (child < 0) throw std::runtime_error("No process can be made");
    if (child == 0) {
        // A child that hangs is killed by this signal after 300 seconds, and the parent reports it
        // as a crash.
        alarm(HungSeconds);
        task.pipe = ends[1];
        task.random = Random::Generator();
        trial = std::move(task);
        game.AllowError("");
        // Unwinds to OnRequest, so that the child goes on from the very request that is being
        // tried.
        throw BecameChild();
    }
    // While the parent holds a writing end, read would not see the end of the data and would wait
    // forever.
    close(ends[1]);
    std::string text;
    char buffer[4096];
    // Reads before waiting for the child, because a report larger than the pipe's buffer would
    // block the child's write and so its exit.
    for (ssize_t length; (length = read(ends[0], buffer, sizeof buffer)) > 0;) text.append(buffer, size_t(length));
    close(ends[0]);
    int status = 0;
    waitpid(child, &status, 0);
    // The child has ended by now, so nothing writes to the folder while it is replaced.
    fs::remove_all(folder);
    fs::rename(saved, folder);
    if (status != 0) return {Format("the game crashed: {0}", WIFSIGNALED(status) ? strsignal(WTERMSIG(status)) : "")};
    const Value told = ParseJson(text);
    Report report{told["failure"].ToText(), told["reply"].ToText(), told["noticed"].ToText(),
                  ToThings(told["shown"]),  ToThings(told["kept"]), int(told["attempts"].ToInt())};
    // Children forked later inherit this map and can skip a login that starts from equal files.
    if (report.failure.empty()) logins[told["files"].ToInt()] = report.kept;
    return report;
}

StandInGameServer::Fault Spoiler::Suffer() {
    // Resets the random numbers, so that a repeated request draws the same prizes.
    if (trial->mishap.fault.refuse) Random::Generator() = trial->random;
    const int attempt = ++trial->report.attempts;
    const bool isSecond = attempt == 2 && trial->mishap.next;
    // Attempts beyond the first are spoiled only by a lasting mishap, up to the fourth, or by
    // "next", which replaces the fault of the second. Later attempts pass.
    if (!isSecond && attempt > (trial->mishap.isLasting ? LastingAttempts : 1)) return {};
    StandInGameServer::Fault fault = isSecond ? *trial->mishap.next : trial->mishap.fault;
    // Passes the body on unchanged but remembers it, because the parent derives the mishaps from
    // the unspoiled reply.
    if (!fault.rewrite) fault.rewrite = [this](const std::string& body) { return trial->report.reply = body; };
    return fault;
}

void Spoiler::Conclude(const std::function<void()>& lastStep) {
    Report& report = trial->report;
    // An exception must not leave this function, or the child would go on with the parent's tests.
    try {
        Recover(lastStep);
    } catch (const std::exception& failure) {
        report.failure += Format("{0}\n{1}", failure.what(), ScriptPlayer::Look());
    }
    Value told;
    told["failure"] = report.failure;
    told["reply"] = report.reply;
    told["noticed"] = report.noticed;
    told["attempts"] = report.attempts;
    told["files"] = report.files;
    told["shown"] = ToValue(report.shown);
    told["kept"] = ToValue(report.kept);
    const std::string text = JsonMapper::ToJson(told);
    // _exit skips destructors and the test report, which belong to the parent. An incomplete write
    // gives status 1, which the parent takes for a crash.
    _exit(write(trial->pipe, text.data(), text.size()) == ssize_t(text.size()) ? 0 : 1);
}

void Spoiler::Recover(const std::function<void()>& lastStep) {
    LocalWorld& world = game.World();
    PlayerState& record = world.game.players.Get(world.services.playerId);
    game.Settle();
    // A message box counts as something that the player notices.
    if (const VtUIMessageBox* box = ScriptedGame::GetTopBox()) trial->report.noticed += box->CurrentOutputString();
    Recovery recovery(game, player);
    if (trial->mishap.isTriedAgain) {
        recovery.ReadNotices();
        try {
            lastStep();
        } catch (const ScriptFailure&) {  // the step's button is no longer there
        }
    }
    if (!trial->quitsAtOnce && recovery.GoHome()) {
        // From here on Suffer lets repeated requests pass, as if the connection were good again.
        trial->mishap.isLasting = false;
        recovery.SendRequest();
        if (!game.WaitUntil(Belongings::IsHudUpToDate, HudSeconds)) throw ScriptFailure("the HUD shows old numbers");
    } else if (!trial->quitsAtOnce && record.info) {
        // Not getting home is accepted only if the account is gone, as after leaving.
        throw ScriptFailure("the account exists, but the prologue goes on");
    }
    // Must be read before the game quits, because it is the client's own view.
    trial->report.shown = ReadThings(record);
    trial->mishap.isLasting = false;
    Engine::Quit();
    // Settings and the server's record must be on disk before the files are hashed, because the
    // next login starts from them.
    Preferences::Flush();
    world.game.players.Save(record);
    Report& report = trial->report;
    report.files = HashFiles();
    // An earlier trial with equal files has already shown what the next login brings, so the slow
    // restart is skipped.
    if (const auto known = logins.find(report.files); known != logins.end()) {
        report.kept = known->second;
        return;
    }
    game.Close();
    // Set before the restart, so that OnRequest does not report this login as noticed and OnLog
    // begins to count errors.
    isLoggingInAnew = true;
    player.Step("restart");
    report.kept = ReadThings(record);
}

// A logged exception always fails the trial. A logged error fails the trial only after the new login has begun, because
// the spoiled request may cause errors until then.
void Spoiler::OnLog(const LogLine& line) {
    if (trial && (line.level == LogLevel::Exception || (line.level == LogLevel::Error && isLoggingInAnew)))
        trial->report.failure += Format("logged: {0}\n", line.text);
}
