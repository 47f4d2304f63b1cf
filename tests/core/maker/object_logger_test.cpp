#include "core/maker/ObjectLogger.h"

#include <gtest/gtest.h>

#include <memory>
#include <utility>

#include "engine/base/error.h"

namespace {

struct EmptyCart : Error {
    using Error::Error;
};

struct Wagon {
    std::string Name;
    FIELDS("N", Name)

    int Wheels() const { return 4; }
    void describeProperties(ObjectLogger& log) const { log.add<&Wagon::Wheels>("Wheels", this); }
};

struct Cart : Wagon {
    int Load = 3;
    float Speed = 0.1f;
    std::unique_ptr<Wagon> Next;
    std::vector<int> Stops{1, 2};
    FIELDS(BASE(Wagon), Load, Speed, Next, Stops)

    int LoadPerStop() const {
        if (!Load) throw EmptyCart("there is nothing in it");
        return Load / int(Stops.size());
    }
    int Unload() { return std::exchange(Load, 0); }
    void describeProperties(ObjectLogger& log) const {
        log.add<&Cart::LoadPerStop>("LoadPerStop", this);
        Wagon::describeProperties(log);
    }
    void describeMethods(ObjectLogger& log) { log.add<&Cart::Unload>("Unload", this); }
};

struct Nothing {
    FIELDS()
};

}  // namespace

TEST(ObjectLogger, ShowsWhatIsAskedFor) {
    const ValueTypes all = ValueTypes::Fields | ValueTypes::Properties | ValueTypes::Methods;
    Cart cart;
    EXPECT_EQ(ObjectLogger::Compile(cart, ", "),
              "Load: 3, Speed: 0.1, Next: Null, Stops: [1,2], Name: , LoadPerStop: 1, Wheels: 4");
    EXPECT_EQ(ObjectLogger::Compile(std::as_const(cart), "|", all, true),
              "Load: 3|Speed: 0.1|Next: Null|Stops: [1,2]|LoadPerStop: 1");
    EXPECT_EQ(ObjectLogger::Compile(static_cast<Wagon&>(cart), "\n"), "Name: \nWheels: 4");
    EXPECT_EQ(ObjectLogger::Compile(cart, ", ", ValueTypes::Methods), "Unload: 3");
    EXPECT_EQ(ObjectLogger::Compile(cart, ", ", ValueTypes::Properties),
              "LoadPerStop: [EmptyCart] there is nothing in it, Wheels: 4");
    Nothing nothing;
    EXPECT_EQ(ObjectLogger::Compile(nothing, ", ", all), "");
}

TEST(ObjectLogger, CallsNothingBeforeAValueIsWanted) {
    Cart cart;
    const std::vector<ReflectedMember> members = ObjectLogger::FindMembersInObject(cart, ValueTypes::Methods);
    EXPECT_EQ(cart.Load, 3);
    EXPECT_EQ(members[0].ToString(), "3");
    EXPECT_EQ(cart.Load, 0);
}
