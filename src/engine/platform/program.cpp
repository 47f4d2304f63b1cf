#include "engine/platform/program.h"

#include <SDL.h>

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <memory>
#include <optional>
#include <utility>

#include "engine/base/attempt.h"
#include "engine/base/descriptor_watch.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/canvas/back_key.h"
#include "engine/canvas/screen.h"
#include "engine/data/content.h"
#include "engine/draw/device.h"
#include "engine/draw/sprites.h"
#include "engine/input/pointer.h"
#include "engine/input/touch_script.h"
#include "engine/platform/frame_pace.h"
#include "engine/platform/link_mailbox.h"
#include "engine/platform/options.h"
#include "engine/platform/program_services.h"
#include "engine/platform/shutdown.h"
#include "engine/platform/window_events.h"
#include "engine/storage/data_folder.h"
#include "engine/storage/files.h"
#include "engine/world/world_view.h"

// Returns the value of a result, or throws its error. Use this for values that the program cannot run without.
template <class T>
static T need(Result<T> result) {
    if (!result) throw Error(result.error);
    return std::move(*result);
}

// Initialises SDL's video subsystem and returns whether there is a display. Prefers X11 to Wayland, which does not tell
// a window that it is minimised, and rarely lets it come to the front when the game is started a second time.
static bool hasDisplay() {
    if (!std::getenv("SDL_VIDEODRIVER")) {
        if (!std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY")) return false;
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11,wayland");
    }
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");  // otherwise SDL would keep the display awake
    // If SDL 2 is a compatibility layer on top of SDL 3, it may report a click twice with XInput 2: once for the mouse,
    // and once for the pointer that the mouse moves.
    SDL_SetHint("SDL_VIDEO_X11_XINPUT2", "0");
    return SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
}

// Opens a window. By default, its aspect ratio is 9:16, and it leaves some room between the desktop's panels.
static Device openWindow(const char* title, int width, int height) {
    if (!hasDisplay()) throw Error("There is no display to open a window on; --picture FILE draws into a file instead");
    if (!width) {
        const SDL_Rect area = freeDisplayArea();
        height = std::min(area.h, area.w * 16 / 9) * 9 / 10;
        width = height * 9 / 16;
    }
    return Device(Device::Kind::Window, width, height, title);
}

// Opens the data folder. Returns false if another instance is using it and has taken over: that instance comes to the
// front and opens the link, if there is one. Throws if the folder cannot be opened and no other instance takes over.
static bool openData(DataFolder& data, const ProgramOptions& options) {
    // An instance whose window was just closed may still be saving, and no longer accepts links. So try the folder and
    // the link alternately, until the folder is free or another instance has taken the link.
    constexpr int tries = 250;
    const bool canHandOver = !options.isHeadless();
    const double patience = canHandOver ? 0.02 : 0;
    for (int i = 1;; ++i) {
        const Result<> opened = data.open(options.data, patience);
        if (opened) return true;
        if (canHandOver && LinkMailbox::put(options.data, options.link)) return false;
        if (!canHandOver || i == tries) throw Error(opened.error);
    }
}

static std::string lowerCase(std::string text) {
    for (char& letter : text) letter = char(std::tolower(letter));
    return text;
}

namespace {
// The main loop. Runs in real time, as a simulation or for a single picture. Each frame first handles the touches,
// links and network responses that have arrived. An exception in the game is logged and does not end the program.
class ProgramFrames {
public:
    ProgramFrames(Game& game, Device& device, WindowEvents& events, DataFolder& data, LinkMailbox& links,
                  HttpClient& http, SoundSystem& sound, TouchScript touches)
        : _game(game),
          _device(device),
          _events(events),
          _data(data),
          _links(links),
          _http(http),
          _sound(sound),
          _touches(std::move(touches)) {
        game.phase(Phase::Draw).add({Life::always(), [this] { draw(); }});
    }
    void followTheDisplay();
    void simulate();
    bool drawPicture(const ProgramOptions& options);
    void end();

private:
    void next(double seconds);
    void draw();
    void standStillWhileMinimised();
    void keepData(double seconds);

    Game& _game;
    Device& _device;
    WindowEvents& _events;
    DataFolder& _data;
    LinkMailbox& _links;
    HttpClient& _http;
    SoundSystem& _sound;
    TouchScript _touches;
    double _time = 0, _sinceLookAtData = 0;
    bool _areSeen = false;        // whether frames are drawn
    bool _hasNewPicture = false;  // whether the screen was redrawn and must be presented
};

void ProgramFrames::next(double seconds) {
    attempt([&] { _events.read(); });
    if (!_events.quitting()) attempt([&] { _links.read(); });
    _touches.play(_time += seconds);
    if (Pointer::current().isUsed()) Rest::endByTouch();
    _http.poll();
    if (std::ranges::count(Pointer::current().keystrokes(), Keystroke(Key::Escape))) attempt(pressBackKey);
    attempt([&] { _game.frame(seconds); });
}

void ProgramFrames::draw() {
    if (!_areSeen) return;
    _hasNewPicture = WorldView::drawAll(_device.screen());
}

void ProgramFrames::followTheDisplay() {
    for (FramePace pace; !_events.quitting();) {
        const double seconds = pace.nextFrame();
        if (pace.stoodStill()) {
            logInfo("The program has stood still, and goes on as after a pause");
            for (const bool paused : {true, false}) publish(ProgramPaused{paused});
        }
        keepData(seconds);
        next(seconds);
        // The first frame only starts the game. If it were drawn, the window would be white until the second one.
        if (!std::exchange(_areSeen, true)) continue;
        const double waited = _hasNewPicture ? _device.present() : 0;
        WorldView::hearFrameTime(pace.secondsSinceFrameStart() - waited);
        if (!_events.minimised()) continue;
        standStillWhileMinimised();
        pace.restart();
    }
}

// Recreates the data folder if it has been removed. Throws if that fails, for example because another instance has
// opened the folder first; this ends the program.
void ProgramFrames::keepData(double seconds) {
    constexpr double betweenLooks = 1;
    _sinceLookAtData += seconds;
    if (_sinceLookAtData < betweenLooks) return;
    _sinceLookAtData = 0;
    if (_data.isThere()) return;
    if (const Result<> opened = _data.open(_data.path()); !opened) throw Error(opened.error);
    _links.open(_data.path());
    publish(DataFolderMadeAnew{});
}

void ProgramFrames::standStillWhileMinimised() {
    _sound.suspend();
    {
        const std::unique_ptr<DescriptorWatch> links = _links.watch();
        attempt([&] { _events.waitWhileMinimised(); });
    }
    _sound.resume();
}

void ProgramFrames::simulate() {
    while (!_events.quitting()) next(0.1);
}

// Runs the game without drawing until the picture is due, then draws one frame and saves it as a PNG file.
bool ProgramFrames::drawPicture(const ProgramOptions& options) {
    for (long left = std::lround(options.after * 60); left > 1 && !_events.quitting(); --left) next(1.0 / 60);
    _areSeen = true;
    next(1.0 / 60);
    return _device.read().writePng(options.picture);
}

void ProgramFrames::end() {
    _areSeen = false;
    _links.close();
    attempt([&] {
        shutDown([&] {
            next(0);
            SDL_Delay(10);
        });
    });
}
}  // namespace

// Creates the graphics device, the game and its services, runs the program and returns its exit status.
static int run(const Application& application, ProgramOptions options) {
    const bool isHeadless = options.isHeadless();
    std::optional<TemporaryFolder> temporary;
    if (options.data.empty()) {
        options.data = isHeadless ? temporary.emplace().path() : userDataFolder(lowerCase(application.title));
    }
    DataFolder data;
    if (!openData(data, options)) return 0;
    LinkMailbox links(data.path());
    TouchScript touches;
    if (!options.touch.empty()) touches = need(TouchScript::read(options.touch, need(readFile(options.touch))));

    Device device = isHeadless ? Device(Device::Kind::Offscreen, options.width ? options.width : 1080,
                                        options.height ? options.height : 1920)
                               : openWindow(application.title, options.width, options.height);
    if (!device.works()) return 1;  // the device has logged the reason
    Game game;
    if (ContentFiles::folder().empty()) throw Error("The folder content/ is missing; it belongs beside the program");
    HttpClient http;
    // Locates the content that earlier runs have downloaded, so nothing may read content before this.
    ProgramServices services(options, http, isHeadless ? SoundOutput::Silence : SoundOutput::Device);
    if (!isHeadless && *application.icon) {
        constexpr int size = 128;
        SpriteLibrary& sprites = Screen::current().sprites();
        device.setIcon(sprites.draw(sprites.find(application.icon), size, size));
    }
    WindowEvents events(device);
    application.start(services.scope);

    int status = 0;
    auto hearStatus = [&status](const QuitProgram& quit) { status = quit.status; };
    const MessageListener<QuitProgram, decltype(hearStatus)> listening(hearStatus);
    ProgramFrames frames(game, device, events, data, links, http, services.sound, std::move(touches));
    if (options.simulate) {
        frames.simulate();
    } else if (!isHeadless) {
        frames.followTheDisplay();
    } else if (!frames.drawPicture(options)) {
        status = 1;
    }
    frames.end();
    return status;
}

int runProgram(const Application& application, int count, char** arguments) {
    const Result<ProgramOptions> options = readOptions(count, arguments);
    if (!options) {
        std::fprintf(stderr, "%s\n", options.error.c_str());
        return 2;
    }
    if (options->help) {
        std::printf("%s\n%s", application.title, optionsHelp().c_str());
        return 0;
    }
    setLogVerbose(options->verbose);
    try {
        return run(application, *options);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
