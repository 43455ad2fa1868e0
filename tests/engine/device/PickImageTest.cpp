// The tests replace the desktop's file choosers with scripts.
#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/device/Device.h"
#include "engine/device/TempFolder.h"
#include "engine/scene/MainThread.h"

namespace {

// While a test runs, PATH names only the temporary folder, so a chooser looked up there can only
// be one of the scripts that Install writes. The scripts therefore keep to the shell's own
// commands and give /bin/sleep its full path.
class PickImage : public testing::Test {
protected:
    void SetUp() override { setenv("PATH", temp.path.c_str(), 1); }
    void TearDown() override { setenv("PATH", path.c_str(), 1); }

    // The cd makes $PWD and relative names such as "open" mean the temporary folder, whatever
    // directory the tests run in.
    void Install(const std::string& name, const std::string& script) {
        Files::Write(temp.path + "/" + name, "#!/bin/sh\ncd " + temp.path + "\n" + script + "\n");
        std::filesystem::permissions(temp.path + "/" + name, std::filesystem::perms::owner_all);
    }
    // The callback writes into a local variable, so this must not return before the answer is
    // there. It runs the main thread's queue itself, because no engine frame does so here.
    static PickedImage Pick() {
        std::optional<PickedImage> answer;
        Device().PickImage("A title", [&](const PickedImage& image) { answer = image; });
        while (!answer) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            MainThread::Run();
        }
        return *answer;
    }

    // Read when the fixture is constructed, before SetUp replaces the variable, so TearDown can
    // restore the old value.
    const std::string path = std::getenv("PATH");
    TempFolder temp;
};

}  // namespace

TEST_F(PickImage, TakesTheAnswerOfTheDesktopsChooser) {
    const std::string name = "my best\npicture .png", close = "exit 1";
    const std::string choose = "printf '%s\\n' \"$PWD/" + name + "\"";
    Files::Write(temp.path + "/" + name, "pixels");
    // The comparisons also prove that the title arrives as one argument in spite of its blank.
    // With other arguments, the script ends without printing a path.
    const std::string zenity = "[ \"$1 $2\" = '--file-selection --title=A title' ] && [ $# = 3 ] || exit 255\n";
    const std::string kdialog = "[ \"$1 $2 $3\" = '--title A title --getopenfilename' ] || exit 254\n";

    struct Case {
        const char* what;
        std::string zenity, kdialog;  // empty: not installed
        std::string path, content;
    };
    // Where zenity is closed or killed, kdialog stands ready to choose a file. Expecting Cancelled
    // there shows that the second chooser isn't asked after the first one has run.
    const std::string cancelled = PickedImage::Cancelled;
    for (const Case& test : std::initializer_list<Case>{
             {"no chooser", "", "", "", ""},
             {"a name with blanks and two lines", zenity + choose, "", temp.path + "/" + name, "pixels"},
             {"the other desktop", "", kdialog + choose, temp.path + "/" + name, "pixels"},
             {"closed", zenity + close, kdialog + choose, cancelled, ""},
             {"killed", zenity + "kill -9 $$", kdialog + choose, cancelled, ""},
             {"a file that is gone", zenity + "echo $PWD/gone.png", "", temp.path + "/gone.png", ""},
             {"a folder", zenity + "echo $PWD", "", temp.path, ""},
         }) {
        SCOPED_TRACE(test.what);
        // Each case installs or deletes both scripts, so none is left over from the case before.
        for (const auto& [chooser, script] : {std::pair("zenity", test.zenity), std::pair("kdialog", test.kdialog)})
            script.empty() ? void(Files::Delete(temp.path + "/" + chooser)) : Install(chooser, script);
        const PickedImage image = Pick();
        EXPECT_EQ(image.path, test.path);
        EXPECT_EQ(image.content, test.content);
    }
}

TEST_F(PickImage, ClosesAChooserThatIsStillOpen) {
    // The first run creates "open" and waits, and a later run finds that file and exits as if
    // closed. Because of exec, the sleep takes over the script's process, so ending that process
    // leaves no child behind.
    Install("zenity", "[ -e open ] && exit 1; > open; exec /bin/sleep 600");
    std::vector<std::string> answers;
    const auto note = [&](const PickedImage& image) { answers.push_back(image.path); };
    Device().PickImage("First", note);
    while (!Files::Exists(temp.path + "/open")) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    Pick();
    // Comparing the whole list also shows that the first request was answered just once up to
    // here.
    EXPECT_EQ(answers, std::vector<std::string>{PickedImage::Cancelled});
}
