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

using ContentTexts = std::map<std::string, std::string>;  // files by their names below content/

// A campaign of one level, for Player::content. In the rows of its map "o" is an obstacle, "#" a barrier and "E" the
// last gate, of 5 x 2 cells: oneLevel(R"("#EEEEE#", "#EEEEE#", "..o....", ".......")").
ContentTexts oneLevel(std::string_view rows);

inline constexpr int lastQuarry = 1000;  // as a Player::level, however many there are

// Who sits down to play, and when.
struct Player {
    int level = 1;          // at its beginning, with what every PlayerShare gives for it
    bool isNew = false;     // there is no save at all, and so no shares
    bool isGuided = false;  // by the tutorial and its reminders
    bool consents = true;   // to analytics
    DateTime date = DateTime::Of(2026, 3, 4, 10);
    uint32_t seed = testSeed();  // of the game's random numbers
    std::string language;        // without one, English or what tools/gallery was told

    std::function<void(AccountData& account)> save;  // changes the first save, after the shares
    ContentTexts content;                            // in place of those in content/ or beside them
    std::function<void(Scope& program)> prepare;     // before each start: fakes of outside services, changed assets
    bool isHeard = false;                            // sounds are worked out, for SoundSystem::tape(); that takes time
    bool hasDevice = false;                          // sounds go to the machine's, as in the real program
    bool collectsEarnings = true;                    // of the time away, when they greet the player at a start
    bool hasPlayed = true;                           // at each start, he moves a worker; else nothing is sold unasked
    bool hadPeace = true;                            // at each start, no news have come unasked for long
    bool startsByHand = false;                       // with start(), to record or expect something before
};

// Plays the whole game as a person does: through the real start, with one finger and the back key. Time goes with the
// frames, and nothing is drawn unless pictures are asked for.
//
//     Driver game({.level = 5});
//     game.tap(HUD, "Settings");
//     game.tap(POPUP_SETTINGS, "Close");
//     game.restart(TimeSpan::FromHours(8));
//     EXPECT_EQ(game.wallet(CurrencyTypes::Gem), 80);
//
// What a person could not do throws, and the text says what was in the way. At its end the driver goes back to the
// level and fails the test if something is still held, or if an error was logged that nobody expected. A test that
// ends elsewhere on purpose calls close() or kill().
class Driver {
public:
    explicit Driver(Player player = {});
    ~Driver();

    // The program.
    void start(TimeSpan later = {});   // returns when the level is seen
    void launch(TimeSpan later = {});  // the same, but before the first frame
    void close();                      // as a window is closed
    void kill();                       // only what is on the disk by now is left
    void restart(TimeSpan later = {});
    void pause(TimeSpan length);  // minimised for so long
    static void playOn();         // the player has moved a worker: something may be sold unasked
    void forgetNews();            // as if nothing had come unasked for long
    void sleep(TimeSpan length);  // the computer, with the game open
    bool isRunning() const { return bool(_program); }
    bool wantsToQuit() const;
    const std::string& dataFolder() const;

    // Time.
    double frameSeconds = 0.05;
    static constexpr double uneven = 0;  // as frameSeconds: 8 to 120 ms each and now and then 600, as on a busy machine
    void frame();
    void wait(double seconds);
    void waitUntil(std::string_view what, const std::function<bool()>& isDone, double limit = 30);
    double time() const;   // seconds of frames since this start
    DateTime now() const;  // by the device's clock
    // The first frame from this time() on throws Interrupted, also in the middle of a gesture.
    double interruptAt = 1e18;
    struct Interrupted {};

    // Panels. A path may leave out its beginning: "Stay" finds "Popup/Stay", and prefers what is shown.
    bool shows(PanelID id) const;
    PanelID topPanel() const;                         // of those that are in the way
    UIPanel& waitFor(PanelID id, double limit = 30);  // until it is shown and at rest
    void waitUntilGone(PanelID id, double limit = 30);
    SceneObject& find(PanelID id, std::string_view path = "") const;
    bool sees(PanelID id, std::string_view path) const;
    std::string text(PanelID id, std::string_view path) const;  // of the first label that is shown there

    // The finger on the interface. A tap waits some seconds for its target, scrolls to it, and goes through Pointer.
    void tap(PanelID id, std::string_view path);
    void tap(SceneObject& element);
    void hold(PanelID id, std::string_view path, double seconds);
    bool canTap(PanelID id, std::string_view path) const;  // just now
    std::vector<SceneObject*> pressables() const;          // every control that a finger can reach just now
    void type(std::string_view text);
    void back();

    // The finger on the level. The camera goes to what is out of sight or lies under the interface.
    void tap(GridVector cell, float height = 0.4f);
    void tapInWorld(Vec3 place);
    void drag(GridVector from, GridVector to);  // a worker: looks for both cells, and carries him
    void lookFor(GridVector worker, GridVector goal);
    void carry(GridVector from, GridVector to);
    void lookAt(Vec3 place);

    // The finger anywhere, in pixels from the lower left corner. It is a person's, as in all taps: down for a tenth of
    // a second at least, and it strays meanwhile.
    void tapScreen(Vec2 point, double seconds = 0);
    float straying = 0.005f;  // how far it strays, as a part of the interface's width
    void swipe(Vec2 from, Vec2 to, int frames = 2);

    // Closes what lies over the level by back key, taps and waiting, until the level takes touches and saves.
    void backToLevel();
    void tryToLeave(int attempt);    // one deed of that; the attempts at a panel count from 0
    void getTo(PanelID popup);       // leaves whatever else greets the player before it
    std::string whatIsHeld() const;  // empty when the player is in the level, and free

    // A look behind the screen. References to services do not outlive a level.
    template <class T>
    T& service() const {
        return ServiceUtilities::GetServiceItem<T>();
    }
    AccountData& account() const;
    double wallet(CurrencyTypes currency) const;
    void grant(CurrencyTypes currency, double amount);
    int level() const;  // from 1
    // hear() and record() go on after a restart. From then on, they hear each message before the game does.
    template <class Message>
    void hear(std::function<void(const Message&)> listener);
    template <class Message>
    const std::vector<Message>& record();

    void expectError(std::string part);  // at least one error has this in its text, and those are no failure
    std::vector<std::string> unexpectedErrors() const;

    // Draws the screen into NAME.png when the test is run by tools/gallery; else it costs nothing.
    void picture(const std::string& name);
    void note(std::string step);                            // for the text of a failure
    [[noreturn]] void fail(const std::string& what) const;  // with the last steps and what is shown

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

// What a player at some level has of one feature. It stands in that feature's folder of tests, and writes into the
// save before the first start or, where the feature's services know better, acts once the level has begun:
//
//     static const PlayerShare gems([](AccountData& account, int level) { account.Currencies[Gem] = 20 * level; });
//     static const PlayerShare cards([](Driver& game, int level) { game.service<CardService>().… });
struct PlayerShare {
    explicit PlayerShare(void (*write)(AccountData& account, int level));
    explicit PlayerShare(void (*give)(Driver& game, int level));
};

// How a player gets past a panel that neither the back key nor tapping its buttons ends. It is called again and again
// while the panel lies on top:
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
