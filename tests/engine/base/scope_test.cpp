#include "engine/base/scope.h"

#include <gtest/gtest.h>

#include "engine/base/error.h"
#include "engine/base/task.h"
#include "support/log_recorder.h"

using Story = std::vector<std::string>;
static PerGame<Story> story;

struct Clock;
struct IBackend {
    virtual std::string answer() = 0;
};
struct Backend : LivingObject, IBackend {
    std::string answer() override { return "real"; }
    ~Backend() override { story->push_back("~Backend"); }
};
struct FakeBackend : IBackend {
    std::string answer() override { return "fake"; }
};
struct Clock : LivingObject, Startable, Tickable {
    Inject<IBackend> _backend;
    Inject<Scope> _scope;
    int ticks = 0;
    Clock() { run(Watch()); }
    ~Clock() override { story->push_back("~Clock"); }
    void Start() override { story->push_back("starts with " + _backend->answer()); }
    void Tick() override { ++ticks; }
    Task<> Watch() {
        struct AtEnd {
            Clock& clock;
            ~AtEnd() { story->push_back("stops with " + clock._backend->answer()); }
        } atEnd{*this};
        co_await seconds(100);
    }
};
struct Egg;
struct Hen {
    Inject<Egg> _egg;
};
struct Egg {
    Inject<Hen> _hen;
};
struct Lost {
    Inject<Clock> _clock;
};
struct IPlugin {
    virtual int number() = 0;
};
template <int N>
struct Plugin : IPlugin {
    int number() override { return N; }
};

static std::string errorOf(auto action) {
    try {
        action();
    } catch (const Error& error) {
        return error.what();
    }
    return "no error";
}

TEST(Scope, ServicesStartTickAndEndTogether) {
    Game game;
    {
        Scope root("Root");
        root.eager<Clock>();
        root.eager<Backend, IBackend>();
        root.build();
        game.frame(0.1);
        EXPECT_EQ(root.get<Clock>().ticks, 1);
        EXPECT_EQ(&*root.get<Clock>()._scope, &root);
    }
    EXPECT_EQ(*story, (Story{"starts with real", "stops with real", "~Clock", "~Backend"}))
        << "coroutines end while every service still exists; the last made is destroyed first";
}

TEST(Scope, ATestRegistersItsFakeAfterTheRealOne) {
    Game game;
    Scope root("Root");
    root.eager<Backend, IBackend>();
    root.eager<FakeBackend, IBackend>();
    root.build();
    Scope level("Level", &root);
    level.service<Clock>();
    level.build();
    EXPECT_EQ(level.get<Clock>()._backend->answer(), "fake");
    EXPECT_EQ(root.find<Clock>(), nullptr);
    EXPECT_EQ(&*level.get<Clock>()._scope, &level);
}

TEST(Scope, MistakesAreNamedWithTheirWholePath) {
    Game game;
    Scope root("Root");
    root.service<Lost>();
    root.service<Clock>();
    root.service<Hen>();
    root.service<Egg>();
    EXPECT_EQ(errorOf([&] { root.get<Lost>(); }), "[Root] Lost > Clock > IBackend is not registered");
    EXPECT_EQ(errorOf([&] { root.get<Hen>(); }), "[Root] Hen > Egg > Hen is a circle");
    EXPECT_EQ(errorOf([] { Lost lost; }), "a Clock is to be injected into something that no scope makes");
    root.service<Backend, IBackend>();
    EXPECT_EQ(root.get<Lost>()._clock->ticks, 0) << "a failed attempt leaves nothing behind";
}

TEST(Scope, ManyServicesShareAnInterface) {
    Game game;
    Scope root("Root");
    root.eager<Plugin<1>, Many<IPlugin>>();
    Scope level("Level", &root);
    level.eager<Plugin<2>, Many<IPlugin>>();
    level.service<Plugin<3>, Many<IPlugin>>();
    std::string numbers;
    for (IPlugin* plugin : level.all<IPlugin>()) numbers += std::to_string(plugin->number());
    EXPECT_EQ(numbers, "123");
}

TEST(Scope, SaysWhenAServiceIsMadeBeforeItsTurn) {
    const auto logOf = [](void (*add)(Scope& scope)) {
        Game game;
        const LogRecorder log;
        Scope level("Level");
        level.keepOrder();
        add(level);
        level.build();
        return log.text();
    };
    EXPECT_EQ(logOf([](Scope& scope) {
                  scope.install([](Scope& feature) { feature.eager<Clock>(); });
                  scope.eager<Backend, IBackend>();
              }),
              "[Level] Clock > Backend is made before its turn; register it above what needs it\n");
    EXPECT_EQ(logOf([](Scope& scope) {
                  scope.eager<Clock>();
                  scope.install([](Scope& feature) { feature.eager<Backend, IBackend>(); });
              }),
              "");
}
