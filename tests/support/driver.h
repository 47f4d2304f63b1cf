#pragma once
#include <functional>
#include <map>
#include <memory>

#include "core/application/ServiceUtilities.h"
#include "core/time/DateTime.h"
#include "core/types/CurrencyTypes.h"
#include "core/types/GridVector.h"
#include "support/seed.h"
#include "ui/api/PanelID.h"

class SceneObject;
class UIPanel;
struct AccountData;

using ContentTexts = std::map<std::string, std::string>;  // file contents by path below content/

// Returns a campaign with a single level, for Player::content. In the rows of its map, "o" is an obstacle, "#" a
// barrier, and "E" the final gate, which covers 5 x 2 cells:
//
//     oneLevel(R"("#EEEEE#", "#EEEEE#", "..o....", ".......")")
ContentTexts oneLevel(std::string_view rows);

inline constexpr int lastQuarry = 1000;  // for Player::level: the last level of the campaign

// Describes the player of a test, and the conditions under which the game starts.
struct Player {
    int level = 1;          // the level to start in; the player gets progress typical of that level (see PlayerShare)
    bool isNew = false;     // starts without a save, and without any PlayerShare
    bool isGuided = false;  // whether the tutorial is enabled
    bool consents = true;   // whether the player has consented to analytics
    DateTime date = DateTime::Of(2026, 3, 4, 10);
    uint32_t seed = testSeed();  // for the game's random numbers
    std::string language;        // if empty, English or the language given to tools/gallery

    std::function<void(AccountData& account)> save;  // modifies the initial save
    ContentTexts content;                            // content files that replace or extend those in content/
    std::function<void(Scope& program)> prepare;     // called before each start, to add fake services or change assets
    bool isHeard = false;                            // renders sounds for SoundSystem::tape(), which is slow
    bool hasDevice = false;                          // plays sounds on the machine's audio device
    bool collectsEarnings = true;                    // closes the popup with the offline earnings after a start
    bool hasPlayed = true;                           // calls playOn() after each level start and pause
    bool hadPeace = true;                            // calls forgetNews() after each level start
    bool startsByHand = false;                       // the test calls start() itself, after its own preparations
};

// Plays the whole game as a person does: it goes through the real start, and uses one finger and the back key. Game
// time advances with the frames, and nothing is drawn unless pictures are requested.
//
//     Driver game({.level = 5});
//     game.tap(HUD, "Settings");
//     game.tap(POPUP_SETTINGS, "Close");
//     game.restart(TimeSpan::FromHours(8));
//     EXPECT_EQ(game.wallet(CurrencyTypes::Gem), 80);
//
// An action that a person could not perform throws an error that says what was in the way. At the end of the test, the
// driver returns to the level. The test fails if something prevents that, such as a popup or a touch block, or if an
// unexpected error was logged. A test that ends elsewhere on purpose calls close() or kill().
class Driver {
public:
    explicit Driver(Player player = {});
    ~Driver();

    // These functions start and stop the game. `later` is how long the game was closed before the start.

    void start(TimeSpan later = {});   // returns once the level is visible
    void launch(TimeSpan later = {});  // starts the game without running a frame
    void close();                      // as if the player closed the window
    void kill();                       // simulates a crash: unsaved data is lost
    void restart(TimeSpan later = {});
    void pause(TimeSpan length);  // minimises the window for this long
    static void playOn();         // as if the player had moved a worker; popups with offers only appear after that
    void forgetNews();            // as if no unsolicited popup had appeared for a long time
    void sleep(TimeSpan length);  // as if the computer had slept while the game was open
    bool isRunning() const { return bool(_program); }
    bool wantsToQuit() const;
    const std::string& dataFolder() const;

    // These members are about the game's time.

    double frameSeconds = 0.05;
    // For frameSeconds: random frame times of 8 to 120 ms, and sometimes 600 ms, as on a busy machine.
    static constexpr double uneven = 0;
    void frame();
    void wait(double seconds);
    void waitUntil(std::string_view what, const std::function<bool()>& isDone, double limit = 30);
    double time() const;   // game time in seconds since the most recent start
    DateTime now() const;  // the time of the device's clock
    // Once time() has reached this value, the next frame throws Interrupted, even in the middle of a gesture.
    double interruptAt = 1e18;
    struct Interrupted {};

    // These functions look at panels. The beginning of a path can be omitted: "Stay" finds "Popup/Stay". Visible
    // elements are preferred.

    bool shows(PanelID id) const;
    PanelID topPanel() const;                         // ignores overlays that do not react to the back key
    UIPanel& waitFor(PanelID id, double limit = 30);  // waits until the panel has finished opening
    void waitUntilGone(PanelID id, double limit = 30);
    SceneObject& find(PanelID id, std::string_view path = "") const;
    bool sees(PanelID id, std::string_view path) const;
    std::string text(PanelID id, std::string_view path) const;  // returns the text of the first visible label there

    // These functions touch the interface, with the same input code as a real finger. A tap waits some seconds for its
    // target, and scrolls to it.

    void tap(PanelID id, std::string_view path);
    void tap(SceneObject& element);
    void hold(PanelID id, std::string_view path, double seconds);
    bool canTap(PanelID id, std::string_view path) const;  // whether a tap would work right now
    std::vector<SceneObject*> pressables() const;          // all controls that can be tapped right now
    void type(std::string_view text);
    void back();

    // These functions touch the level. If the target is off-screen or behind the interface, the camera moves there
    // first.

    void tap(GridVector cell, float height = 0.4f);
    void tapInWorld(Vec3 place);
    void drag(GridVector from, GridVector to);  // drags a worker: calls lookFor() and carry()
    void lookFor(GridVector worker, GridVector goal);
    void carry(GridVector from, GridVector to);
    void lookAt(Vec3 place);

    // These functions touch any point of the screen, in pixels from the lower left corner. Like a real finger, each tap
    // lasts about a tenth of a second or longer, and moves a little.

    void tapScreen(Vec2 point, double seconds = 0);
    float straying = 0.005f;  // how far a tap moves, as a fraction of the interface's width
    void swipe(Vec2 from, Vec2 to, int frames = 2);

    // Closes everything that covers the level, with the back key, taps and waiting. Returns once the level accepts
    // touches and the game can be saved.
    void backToLevel();
    void tryToLeave(int attempt);    // makes one attempt to close the top panel; `attempt` (0, 1, 2 …) selects how
    void getTo(PanelID popup);       // closes other panels until this popup appears
    std::string whatIsHeld() const;  // what keeps the player from playing the level; empty if nothing does

    // These functions access the game's internals. Do not keep references to services when the level changes.

    template <class T>
    T& service() const {
        return ServiceUtilities::GetServiceItem<T>();
    }
    AccountData& account() const;
    double wallet(CurrencyTypes currency) const;
    void grant(CurrencyTypes currency, double amount);
    int level() const;  // from 1
    // hear() and record() continue after a restart. From then on, they receive each message before the game does.
    template <class Message>
    void hear(std::function<void(const Message&)> listener);
    template <class Message>
    const std::vector<Message>& record();

    void expectError(std::string part);  // expects at least one error with this text, and ignores all of them
    std::vector<std::string> unexpectedErrors() const;

    // Saves the screen as NAME.png if the test is run by tools/gallery. Otherwise does nothing.
    void picture(const std::string& name);
    void note(std::string step);  // adds a step to the failure message
    // Throws an error that lists the latest steps and the visible panels.
    [[noreturn]] void fail(const std::string& what) const;

private:
    struct Program;
    struct Lasting;
    void writeFirstSave();
    void endProgram();
    void checkTheEnd();
    Vec2 reach(SceneObject& element);
    Vec2 reach(PanelID id, std::string_view path);
    Vec2 reach(GridVector cell, float height);
    Vec2 reachInWorld(Vec3 place);
    Vec2 beside(Vec2 point);
    bool takesSaves();
    bool isInTheWay(PanelID id) const;

    Player _player;
    std::vector<std::function<void()>> _listeners;
    std::unique_ptr<Lasting> _lasting;
    std::unique_ptr<Program> _program;
};

// Sets up one feature, such as cards, the way a player of the test's level would have it. Defined in the feature's test
// folder. Either writes to the save before the first start, or uses the feature's services once the level has started:
//
//     static const PlayerShare gems([](AccountData& account, int level) { account.Currencies[Gem] = 20 * level; });
//     static const PlayerShare cards([](Driver& game, int level) { game.service<CardService>().… });
struct PlayerShare {
    explicit PlayerShare(void (*write)(AccountData& account, int level));
    explicit PlayerShare(void (*give)(Driver& game, int level));
};

// Tells the driver how to leave a panel that neither the back key nor its buttons close. `step` is called repeatedly
// while the panel is on top:
//
//     static const WayOut board(MINIGAME_JUBBLEDROP_HUD, [](Driver& game) { game.tapScreen({540, 1500}); });
struct WayOut {
    WayOut(PanelID panel, void (*step)(Driver& game));
};

template <class Message>
void Driver::hear(std::function<void(const Message&)> listener) {
    _listeners.push_back([kept = std::make_shared<std::function<void(const Message&)>>(std::move(listener))] {
        channel<Message>->add({Life::always(), [to = kept.get()](const Message& each) { (*to)(each); }});
    });
    if (isRunning()) _listeners.back()();
}

template <class Message>
const std::vector<Message>& Driver::record() {
    const auto heard = std::make_shared<std::vector<Message>>();
    hear<Message>([heard](const Message& each) { heard->push_back(each); });
    return *heard;
}
