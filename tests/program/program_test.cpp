#include "engine/platform/program.h"

#include <gtest/gtest.h>  // before Xlib, whose macros break it

#include <SDL.h>
#include <SDL_syswm.h>
#include <X11/Xlib.h>
#include <X11/extensions/XTest.h>
#include <fcntl.h>
#include <poll.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <functional>
#include <future>

#undef Bool  // a macro from Xlib
#include "engine/base/error.h"
#include "engine/base/scope.h"
#include "engine/draw/picture.h"
#include "engine/draw/x11/display_connection_watch.h"
#include "engine/input/pointer.h"
#include "engine/platform/events.h"
#include "engine/platform/options.h"
#include "engine/platform/window_events.h"
#include "engine/scene/prefab.h"
#include "engine/storage/content_downloader.h"
#include "engine/storage/data_folder.h"
#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "support/log_recorder.h"

static const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "tollmark";
static const std::string quoted = "'" + program + "'";

struct Output {
    int status;
    std::string text;
};

// Runs a shell command without a display, and returns its exit status and output.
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
        {quoted + picture + "--panel Popups/Setings",
         "There is no panel 'Popups/Setings'; did you mean 'Popups/Settings'?"},
        {"SDL_VIDEODRIVER=offscreen SDL_AUDIODRIVER=dummy timeout 60 " + quoted + " --panel Kitchen --data " + path +
             "/new",
         "There is no panel 'Kitchen'; they all lie in content/panels/"},
        {quoted + picture + "--link tollmark://screen.evnt",
         "The link tollmark://screen.evnt leads to nothing in this version; did you mean 'tollmark://screen.event'?"},
        {quoted + picture + "--language Germn",
         "There is no language 'Germn', but English (en), Brazilian_Portuguese (pt-br), Chinese_Simplified (zh-hans), "
         "Chinese_Traditional (zh-Hant), French (fr), German (de), Italian (it), Japanese (ja), Korean (ko), Spanish "
         "(es)"},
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
    const Output output =
        start("SDL_VIDEODRIVER=wayland " + quoted + " --picture " + file + " --after 1 --size 270x480");
    EXPECT_EQ(output.status, 0) << output.text;
    const Picture picture = Picture::readPng(file);
    EXPECT_EQ(picture.width, 270);
    ASSERT_EQ(picture.height, 480);
    EXPECT_NE(std::memcmp(picture.at(0, 0), picture.at(0, 240), 270 * 4), 0) << "it is blank";
}

TEST(Program, RendersInSoftwareWhereNoGraphicsDriverWorks) {
    const TemporaryFolder folder;
    const std::string data = folder.path() + "/data", save = data + "/save";
    std::filesystem::create_directory(data);
    ASSERT_TRUE(writeFile(save, "what was earned"));
    const std::string draw = quoted + " --after 0 --size 270x480 --data " + data + " --picture " + folder.path();
    const Output broken = start("MESA_GLES_VERSION_OVERRIDE=3.0 " + draw + "/none.png");
    EXPECT_EQ(broken.status, 1);
    EXPECT_NE(broken.text.find("Debian's package libgl1-mesa-dri"), std::string::npos) << broken.text;
    EXPECT_EQ(*readFile(save), "what was earned");

    const Output rescued = start("GALLIUM_DRIVER=none " + draw + "/picture.png");
    EXPECT_EQ(rescued.status, 0);
    EXPECT_NE(rescued.text.find("so Mesa renders in software"), std::string::npos) << rescued.text;
    EXPECT_EQ(Picture::readPng(folder.path() + "/picture.png").width, 270);
}

// Instructions for a SmallGame, and a record of what happened while it ran.
struct Diary {
    int quitAt = 0;
    std::function<void(int)> inFrame;  // called in each frame with the frame's number, from 1
    std::string events, language, links;
    int starts = 0, frames = 0, presses = 0;
    Vec2 pressed;
};
static Diary diary;

class SmallGame : public LivingObject {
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
        if (Pointer::current().pressed()) {
            diary.pressed = Pointer::current().position();
            ++diary.presses;
        }
        if (++diary.frames == diary.quitAt) publish(QuitProgram());
        if (diary.frames == 1) loseFocus();
        if (diary.inFrame) diary.inFrame(diary.frames);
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
    return runProgram({"Small", "", start}, int(pointers.size()), pointers.data());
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

// Downloaded content must be used from the next start on. This test replaces canvas_layers.json, which is read first.
TEST(Program, BeginsWithTheContentThatItsLastRunHasDownloaded) {
    const TemporaryFolder data, server;
    ASSERT_TRUE(writeFile(server.path() + "/groups.json", R"({"All": ["canvas_layers.json", "Served.json"]})"));
    ASSERT_TRUE(writeFile(server.path() + "/canvas_layers.json", R"(["Default", "Served"])"));
    ASSERT_TRUE(writeFile(server.path() + "/Served.json", R"({"components": {"Canvas": {"layer": "Served"}}})"));
    ASSERT_EQ(std::system(("tools/list-content " + server.path()).c_str()), 0);
    {
        Game game;
        HttpClient http;
        ContentDownloader downloader(http, data.path() + "/content");
        downloader.server = "file://" + server.path();
        ASSERT_TRUE(downloader.initialise().result());
        const Task<Result<>> download = downloader.download("All");
        while (download.running()) game.frame(0.1);
    }
    const LogRecorder log;
    const auto show = [](int) {
        Scope scope("Test");
        spawn("Served", scope);
    };
    ASSERT_EQ(
        play({"--picture", data.path() + "/picture.png", "--after", "0", "--data", data.path()}, {.inFrame = show}), 0);
    EXPECT_FALSE(log.has("Served")) << log.text();
}

// While this object exists, windows are off-screen and sounds are not played.
struct Unseen {
    Unseen() {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        setenv("SDL_AUDIODRIVER", "dummy", 1);
    }
    ~Unseen() {
        unsetenv("SDL_VIDEODRIVER");
        unsetenv("SDL_AUDIODRIVER");
    }
};

TEST(Program, GetsTheLinksThatAreOpenedWhileItRuns) {
    const Unseen unseen;
    const TemporaryFolder folder;
    const std::string again = quoted + " --data " + folder.path() + " ",
                      picture =
                          again + "--link tollmark://screen.event --picture " + folder.path() + "/none.png 2>&1; ";
    std::future<Output> others;
    const auto openLinks = [&](int frame) {
        if (frame == 3)
            others = std::async(std::launch::async, start,
                                picture + again + "&& " + again + "--link tollmark://screen.event && " + again +
                                    "--link tollmark://screen.shop");
        if (diary.links.ends_with("shop ")) publish(QuitProgram());
    };
    ASSERT_EQ(play({"--data", folder.path()}, {.inFrame = openLinks}), 0);
    EXPECT_EQ(diary.links, "tollmark://screen.event tollmark://screen.shop ");
    EXPECT_EQ(others.get().text, "The game is already running with the data in " + folder.path() + "\n")
        << "only who wanted a picture hears that there is none";
    EXPECT_EQ(start(again + "--link tollmark://screen.event").status, 1) << "nobody is left to take it";
}

TEST(Program, LeavesALinkThatItCanNoLongerOpenToWhoBroughtIt) {
    const Unseen unseen;
    const TemporaryFolder folder;
    std::future<Output> other;
    const auto quitOverALink = [&](int frame) {
        if (frame != 3) return;
        other = std::async(std::launch::async, start,
                           quoted + " --data " + folder.path() + " --link tollmark://screen.shop");
        pollfd box{.fd = open((folder.path() + "/links").c_str(), O_RDONLY | O_NONBLOCK | O_CLOEXEC),
                   .events = POLLIN,
                   .revents = 0};
        EXPECT_EQ(poll(&box, 1, 60000), 1);
        close(box.fd);
        publish(QuitProgram());
    };
    ASSERT_EQ(play({"--data", folder.path()}, {.inFrame = quitOverALink}), 0);
    EXPECT_EQ(diary.links, "");
    EXPECT_NE(other.get().text.find("no display to open a window on"), std::string::npos) << "it opens the link itself";
}

TEST(Program, LeavesItsDataToNobodyWhenTheyAreRemovedMeanwhile) {
    const Unseen unseen;
    const TemporaryFolder folder;
    const std::string data = folder.path() + "/data", again = quoted + " --data " + data;
    std::future<Output> second;
    const auto removeData = [&](int frame) {
        if (frame == 3) std::filesystem::remove_all(data);
        if (!second.valid() && frame > 3 && fileExists(data + "/links"))
            second = std::async(std::launch::async, start, again);
        if (second.valid() && second.wait_for(std::chrono::seconds(0)) == std::future_status::ready)
            publish(QuitProgram());
    };
    EXPECT_EQ(play({"--data", data}, {.quitAt = 3000, .inFrame = removeData}), 0);
    ASSERT_TRUE(second.valid());
    const Output output = second.get();
    EXPECT_EQ(output.text, "") << "it has brought the first one to the front";
    EXPECT_EQ(output.status, 0);

    DataFolder faster;
    const auto takeData = [&](int frame) {
        if (frame != 3) return;
        std::filesystem::remove_all(data);
        ASSERT_TRUE(faster.open(data));
    };
    testing::internal::CaptureStderr();
    EXPECT_EQ(play({"--data", data}, {.quitAt = 3000, .inFrame = takeData}), 1);
    EXPECT_TRUE(testing::internal::GetCapturedStderr().ends_with("already running with the data in " + data + "\n"));
    EXPECT_EQ(diary.events, "gone") << "and saves nothing there";
}

TEST(Program, RunsInAWindowUntilTheGameQuits) {
    const Unseen unseen;
    const TemporaryFolder folder;
    const auto start = std::chrono::steady_clock::now();
    ASSERT_EQ(play({"--data", folder.path()}, {.quitAt = 12}), 0);
    const std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
    EXPECT_GE(time.count(), 11 / 60. - 0.001) << "at most 60 frames a second";
    EXPECT_EQ(diary.frames, 13);
    EXPECT_EQ(diary.events, "ending gone");
    ASSERT_EQ(play({"--data", folder.path()}, {.quitAt = 1}), 0);
    EXPECT_EQ(diary.starts, 2) << "kept in the data folder";
    const auto hangUp = [](int frame) {
        if (frame == 3) std::raise(SIGHUP);
    };
    ASSERT_EQ(play({"--data", folder.path()}, {.quitAt = 1000, .inFrame = hangUp}), 0);
    EXPECT_EQ(diary.events, "ending gone") << "when its terminal is closed";
}

// Each test runs the program in a new process, because other tests have already used SDL in this one. Each also starts
// its own X server, which ends with the process.
class ProgramDeathTest : public testing::Test {
protected:
    ProgramDeathTest() { GTEST_FLAG_SET(death_test_style, "threadsafe"); }
    static void openDisplay(const char* screen = nullptr) {
        alarm(60);  // ends the process if it hangs; SIGTERM would only ask the program to quit
        unsetenv("SDL_VIDEODRIVER");
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        int ends[2];
        if (pipe(ends) < 0) _exit(2);
        _server = fork();
        if (!_server) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            dup2(ends[1], 3);
            // Close the inherited pipes. Otherwise, whoever waits for them to close would also wait for the server.
            closefrom(4);
            execlp("Xvfb", "Xvfb", "-displayfd", "3", screen ? "-screen" : nullptr, "0", screen, nullptr);
            _exit(2);
        }
        close(ends[1]);
        std::string number = ":";
        for (char next; number.back() != '\n'; number += next) {  // the server exits unless the whole line is read
            if (read(ends[0], &next, 1) == 1) continue;
            std::fputs("Xvfb does not start", stderr);
            _exit(2);
        }
        close(ends[0]);
        number.pop_back();
        setenv("DISPLAY", number.c_str(), 1);
    }
    static void loseDisplay() {
        kill(_server, SIGKILL);
        waitpid(_server, nullptr, 0);
    }
    [[noreturn]] void playOn(std::function<void(int)> inFrame, const char* screen = nullptr) {
        openDisplay(screen);
        const int status = play({"--data", folder.path()}, {.inFrame = std::move(inFrame)});
        std::fprintf(stderr, "%s after %d presses", diary.events.c_str(), diary.presses);
        _exit(status);
    }
    static auto shownWindow() {
        SDL_SysWMinfo info;
        SDL_VERSION(&info.version);
        if (!SDL_GetWindowWMInfo(SDL_GL_GetCurrentWindow(), &info)) _exit(2);
        return info.info.x11;
    }
    const TemporaryFolder folder;

private:
    static inline pid_t _server = 0;
};

TEST_F(ProgramDeathTest, EndsInOrderWhenItsDisplayIsLostAndAtOnceWhereItHangs) {
    for (const bool hangs : {false, true}) {
        const auto lose = [hangs](int frame) {
            if (frame != 3) return;
            loseDisplay();
            while (hangs) pause();
        };
        EXPECT_EXIT(playOn(lose), testing::ExitedWithCode(hangs), hangs ? "" : "ending gone");
    }
}

TEST_F(ProgramDeathTest, EndsAlsoWhenItsDisplayIsLostAsTheWindowIsTakenDown) {
    const auto takeDown = [] {
        openDisplay();
        SDL_Init(SDL_INIT_VIDEO);
        SDL_Window* window = SDL_CreateWindow("", 0, 0, 100, 100, 0);
        {
            const DisplayConnectionWatch watch(window);
        }
        loseDisplay();
        SDL_DestroyWindow(window);
        _exit(3);
    };
    EXPECT_EXIT(takeDown(), testing::ExitedWithCode(0), "");
}

// If a window's colour depth differs from its display's, the desktop may have to blend the window, which is slower.
TEST_F(ProgramDeathTest, OpensAWindowWithThePixelsOfItsDisplay) {
    const auto look = [](int frame) {
        if (frame != 3) return;
        const auto info = shownWindow();
        XWindowAttributes attributes;
        XGetWindowAttributes(info.display, info.window, &attributes);
        if (attributes.depth != DefaultDepth(info.display, DefaultScreen(info.display))) _exit(3);
        publish(QuitProgram());
    };
    for (const char* screen : {"1280x1024x16", "1280x1024x24", "1280x1024x30"})
        EXPECT_EXIT(playOn(look, screen), testing::ExitedWithCode(0), "ending gone") << screen;
}

TEST_F(ProgramDeathTest, OpensBetweenTheDesktopsPanels) {
    const auto openOn = [this](long top, long height, const char* size) {
        openDisplay("1280x720x24");
        Display* desktop = XOpenDisplay(nullptr);
        const long area[] = {0, top, 1280, height};
        XChangeProperty(desktop, DefaultRootWindow(desktop), XInternAtom(desktop, "_NET_WORKAREA", False), XA_CARDINAL,
                        32, PropModeReplace, reinterpret_cast<const unsigned char*>(area), 4);
        XSync(desktop, False);
        const auto look = [](int frame) {
            if (frame != 3) return;
            const auto info = shownWindow();
            XWindowAttributes window;
            XGetWindowAttributes(info.display, info.window, &window);
            std::fprintf(stderr, "from %d to %d", window.y, window.y + window.height);
            publish(QuitProgram());
        };
        std::vector<std::string> arguments{"--data", folder.path()};
        if (size) arguments.insert(arguments.end(), {"--size", size});
        _exit(play(arguments, {.inFrame = look}));
    };
    EXPECT_EXIT(openOn(40, 680, nullptr), testing::ExitedWithCode(0), "from 74 to 686");
    EXPECT_EXIT(openOn(40, 680, "405x720"), testing::ExitedWithCode(0), "from 40 to 760") << "its title can be seen";
    // X subtracts the panels of other displays, too.
    EXPECT_EXIT(openOn(600, 120, nullptr), testing::ExitedWithCode(0), "from 36 to 684");
}

TEST_F(ProgramDeathTest, OpensOnXAlsoWhereThereIsWayland) {
    const auto play = [this] {
        // A Wayland desktop that never responds, so no window can open on it.
        sockaddr_un silent{.sun_family = AF_UNIX, .sun_path = {}};
        (folder.path() + "/wayland").copy(silent.sun_path, sizeof silent.sun_path - 1);
        const int desktop = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
        if (bind(desktop, reinterpret_cast<sockaddr*>(&silent), sizeof silent) || listen(desktop, 1)) _exit(2);
        setenv("WAYLAND_DISPLAY", silent.sun_path, 1);
        playOn([](int frame) {
            if (frame == 3) publish(QuitProgram());
        });
    };
    EXPECT_EXIT(play(), testing::ExitedWithCode(0), "ending gone");
}

// If a window is minimised during a drag, the X server does not report that the mouse button was released.
TEST_F(ProgramDeathTest, HearsThePressAfterADragInWhichItWasMinimised) {
    const auto play = [](int frame) {
        const auto [display, window] = shownWindow();
        if (frame == 5 || frame == 15) {
            XEvent press{.type = ButtonPress};
            press.xbutton.window = window;
            press.xbutton.button = Button1;
            XSendEvent(display, window, False, NoEventMask, &press);
        }
        if (frame == 10) {
            XUnmapWindow(display, window);
            XMapWindow(display, window);
        }
        if (frame == 20) publish(QuitProgram());
    };
    EXPECT_EXIT(playOn(play), testing::ExitedWithCode(0), "after 2 presses");
}

// Some window managers hold back a click until they have raised the window. The program must not count the click twice.
TEST_F(ProgramDeathTest, HearsOfAClickOnce) {
    const auto play = [](int frame) {
        static Display* manager = XOpenDisplay(nullptr);
        if (frame == 5) {
            XGrabButton(manager, Button1, AnyModifier, DefaultRootWindow(manager), True, ButtonPressMask, GrabModeSync,
                        GrabModeAsync, None, None);
            for (const bool isDown : {true, false}) XTestFakeButtonEvent(manager, Button1, isDown, CurrentTime);
            XAllowEvents(manager, ReplayPointer, CurrentTime);
            XSync(manager, False);
        }
        if (frame == 20) publish(QuitProgram());
    };
    EXPECT_EXIT(playOn(play), testing::ExitedWithCode(0), "after 1 presses");
}

// GNOME keeps minimised windows mapped. Asking it to restore one that was maximised would also un-maximise it.
TEST_F(ProgramDeathTest, ComesToTheFrontAsLargeAsItWas) {
    const auto play = [](int frame) {
        static Display* desktop = XOpenDisplay(nullptr);
        const auto atom = [](const char* name) { return XInternAtom(desktop, name, False); };
        if (frame == 5) {
            XSelectInput(desktop, DefaultRootWindow(desktop), SubstructureNotifyMask);
            const Atom state[] = {atom("_NET_WM_STATE_HIDDEN"), atom("_NET_WM_STATE_MAXIMIZED_VERT"),
                                  atom("_NET_WM_STATE_MAXIMIZED_HORZ")};
            XChangeProperty(desktop, shownWindow().window, atom("_NET_WM_STATE"), atom("ATOM"), 32, PropModeReplace,
                            reinterpret_cast<const unsigned char*>(state), 3);
            XSync(desktop, False);
        }
        if (frame == 6) {  // after this frame, the minimised program sleeps until it has handled these two events
            WindowEvents::raiseWindow();
            SDL_Event quit{.type = SDL_QUIT};
            SDL_PushEvent(&quit);
        }
        XSync(desktop, False);
        for (XEvent wish; frame > 6 && XCheckTypedEvent(desktop, ClientMessage, &wish);) {
            // 1 marks a request by the program itself, which may be refused while the player uses another program.
            const bool isRefused = wish.xclient.data.l[0] == 1;
            if (!isRefused) diary.events += XGetAtomName(desktop, wish.xclient.message_type) + std::string(" ");
        }
    };
    EXPECT_EXIT(playOn(play), testing::ExitedWithCode(0), "ending _NET_ACTIVE_WINDOW gone");
}
