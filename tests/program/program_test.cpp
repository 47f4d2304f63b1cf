#include "engine/platform/program.h"

#include <SDL.h>
#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <filesystem>

#include "engine/base/error.h"
#include "engine/base/scope.h"
#include "engine/draw/picture.h"
#include "engine/input/pointer.h"
#include "engine/platform/events.h"
#include "engine/platform/options.h"
#include "engine/storage/data_folder.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"

static const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "tollmark";
static const std::string quoted = "'" + program + "'";

struct Output {
    int status;
    std::string text;
};

// Starts the program as players do, without a display.
static Output start(const std::string& command) {
    FILE* pipe = popen(("unset DISPLAY WAYLAND_DISPLAY SDL_VIDEODRIVER; " + command + " 2>&1").c_str(), "r");
    Output output;
    char part[4096];
    while (const size_t size = fread(part, 1, sizeof part, pipe)) output.text.append(part, size);
    output.status = WEXITSTATUS(pclose(pipe));
    return output;
}

TEST(Program, SaysInOneSentenceWhyItDoesNotStart) {
    const TemporaryFolder folder;
    const std::string path = folder.path(), picture = " --picture " + path + "/picture.png --after 0 ";
    DataFolder used;
    ASSERT_TRUE(used.open(path + "/used"));
    ASSERT_TRUE(writeFile(path + "/taps", "1 tap"));
    std::filesystem::copy(program, path + "/copy");
    const struct {
        std::string command, text;
        int status = 1;
    } cases[] = {
        {quoted + " --paneel HUD", "There is no option '--paneel'; did you mean '--panel'?", 2},
        {quoted + " --data " + path + "/new",
         "There is no display to open a window on; --picture FILE draws into a file instead"},
        {quoted + picture + "--data " + path + "/taps/data",
         "Cannot create the folder " + path + "/taps/data: Not a directory"},
        {quoted + picture + "--data " + path + "/used",
         "The game is already running with the data in " + path + "/used"},
        {quoted + picture + "--touch " + path + "/taps", path + "/taps:1: expected two numbers after 'tap'"},
        {"cd " + path + "; ./copy" + picture, "The folder content/ is missing; it belongs beside the program"},
    };
    for (const auto& c : cases) {
        const Output output = start(c.command);
        EXPECT_EQ(output.text, c.text + "\n");
        EXPECT_EQ(output.status, c.status) << c.command;
    }
}

TEST(Program, DrawsAPicture) {
    const TemporaryFolder folder;
    const std::string file = folder.path() + "/picture.png";
    const Output output = start(quoted + " --picture " + file + " --after 1 --size 270x480");
    EXPECT_EQ(output.status, 0) << output.text;
    const Picture picture = Picture::readPng(file);
    EXPECT_EQ(picture.width, 270);
    ASSERT_EQ(picture.height, 480);
    EXPECT_NE(std::memcmp(picture.at(0, 0), picture.at(0, 240), 270 * 4), 0) << "it is blank";
}

// What a small game was told and has done since it was started.
struct Diary {
    std::string events, language, links;
    int starts = 0, frames = 0;
    Vec2 pressed;
    int quitAt = 0, hangUpAt = 0;
    std::string secondStart;  // a command, in the third frame
    pid_t display = 0;        // a process that is killed then
    bool hangs = false;       // from then on
};
static Diary diary;

class SmallGame : public Living {
public:
    SmallGame() {
        on([](const ProgramEnding&) { diary.events += "ending "; });
        on([](const BackKeyPressed&) { diary.events += "back "; });
        on([](const LinkOpened& opened) { diary.links += opened.link + " "; });
        on([](const ProgramFocused& program) {
            if (!program.focused) throw Error("no mistake ends the program");
        });
        on(Game::current().phase(Phase::Update), &SmallGame::update);
        auto& preferences = *_preferences;
        preferences.setInt("starts", diary.starts = preferences.getInt("starts") + 1);
        diary.language = _options->language;
    }
    ~SmallGame() override {
        end();
        diary.events += "gone";
    }

private:
    void update() {
        if (Pointer::current().pressed()) diary.pressed = Pointer::current().position();
        if (++diary.frames == diary.quitAt) publish(QuitProgram());
        if (diary.frames == diary.hangUpAt) std::raise(SIGHUP);
        if (diary.frames == 1) loseFocus();
        if (diary.frames == 3 && !diary.secondStart.empty()) diary.events += start(diary.secondStart).text;
        if (diary.frames == 3 && diary.display) loseDisplay();
    }
    static void loseDisplay() {
        kill(diary.display, SIGKILL);
        waitpid(diary.display, nullptr, 0);
        while (diary.hangs) pause();
    }
    static void loseFocus() {
        SDL_Event event{.type = SDL_WINDOWEVENT};
        event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
        SDL_PushEvent(&event);
    }
    Inject<Preferences> _preferences;
    Inject<ProgramOptions> _options;
};

static int play(std::vector<std::string> arguments, Diary plan = {}) {
    diary = std::move(plan);
    std::vector<char*> pointers{nullptr};
    for (std::string& each : arguments) pointers.push_back(each.data());
    const auto start = [](Scope& scope) {
        scope.service<SmallGame>();
        scope.get<SmallGame>();
    };
    return runProgram({"Small", start}, int(pointers.size()), pointers.data());
}

TEST(Program, ReplaysTouchesAndEndsInOrder) {
    const TemporaryFolder folder;
    const std::string file = folder.path() + "/picture.png", taps = folder.path() + "/taps";
    ASSERT_TRUE(writeFile(taps, "0.5 tap 270 1440\n0.7 key Escape"));
    ASSERT_EQ(play({"--picture", file, "--after", "2", "--size", "108x192", "--touch", taps, "--language", "German"}),
              0);
    EXPECT_EQ(diary.events, "back ending gone");
    EXPECT_EQ(diary.language, "German");
    EXPECT_EQ(diary.frames, 121) << "two seconds and one frame to end in";
    EXPECT_EQ(diary.pressed, Vec2(27, 144));
}

TEST(Program, GetsTheLinksThatAreOpenedWhileItRuns) {
    const TemporaryFolder folder;
    const std::string again = quoted + " --data " + folder.path() + " ";
    const std::vector<std::string> picture{"--picture", folder.path() + "/p.png", "--data", folder.path(), "--after",
                                           "1"};
    ASSERT_EQ(play(picture, {.secondStart = again + "--link tollmark://screen.event && " + again +
                                            "--link tollmark://screen.shop"}),
              0);
    EXPECT_EQ(diary.links, "tollmark://screen.event tollmark://screen.shop ");
    EXPECT_EQ(diary.events, "ending gone") << "the others have nothing to say";
    EXPECT_EQ(start(again + "--link tollmark://screen.event").status, 1) << "nobody is left to take it";
}

TEST(Program, RunsInAWindowUntilTheGameQuits) {
    const TemporaryFolder folder;
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    const auto start = std::chrono::steady_clock::now();
    ASSERT_EQ(play({"--data", folder.path()}, {.quitAt = 12}), 0);
    const std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
    EXPECT_GE(time.count(), 11 / 60. - 0.001) << "at most 60 frames a second";
    EXPECT_EQ(diary.frames, 13);
    EXPECT_EQ(diary.events, "ending gone");
    ASSERT_EQ(play({"--data", folder.path()}, {.quitAt = 1}), 0);
    EXPECT_EQ(diary.starts, 2) << "kept in the data folder";
    ASSERT_EQ(play({"--data", folder.path()}, {.quitAt = 1000, .hangUpAt = 3}), 0);
    EXPECT_EQ(diary.events, "ending gone") << "when its terminal is closed";
    unsetenv("SDL_VIDEODRIVER");
    unsetenv("SDL_AUDIODRIVER");
}

// Starts an X server that ends with this process, and gives its own.
static pid_t openDisplay() {
    int ends[2];
    if (pipe(ends) < 0) return 0;
    const pid_t server = fork();
    if (!server) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        execlp("Xvfb", "Xvfb", "-displayfd", std::to_string(ends[1]).c_str(), nullptr);
        _exit(1);
    }
    close(ends[1]);
    char number[16] = {};
    EXPECT_GT(read(ends[0], number, sizeof number - 1), 0) << "Xvfb does not start";
    close(ends[0]);
    setenv("DISPLAY", (":" + std::to_string(std::atoi(number))).c_str(), 1);
    return server;
}

// By its suite's name it runs before all others, which would leave it a used SDL.
TEST(ProgramDeathTest, EndsInOrderWhenItsDisplayIsLostAndAtOnceWhereItHangs) {
    const TemporaryFolder folder;
    unsetenv("SDL_VIDEODRIVER");
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    for (const bool hangs : {false, true}) {
        const auto playOn = [&] {
            const int status = play({"--data", folder.path()}, {.display = openDisplay(), .hangs = hangs});
            std::fputs(diary.events.c_str(), stderr);
            _exit(status);
        };
        EXPECT_EXIT(playOn(), testing::ExitedWithCode(hangs), hangs ? "" : "ending gone");
    }
}
