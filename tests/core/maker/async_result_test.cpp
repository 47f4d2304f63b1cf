#include "core/maker/AsyncResult.h"

#include <gtest/gtest.h>

#include "support/log_recorder.h"

namespace {

struct SoldOut : Error {
    using Error::Error;
};

// Listens to results, awaits them and runs tasks. Records in `story` what happens.
struct Customer : LivingObject {
    std::string story;

    void Listen(AsyncResult<int> result) {
        result.OnComplete(callback(&Customer::Hear));
        result.OnSuccessResult(callback(&Customer::Take));
    }
    void Hear() { story += "heard "; }
    void Take(int amount) { story += format("took {} ", amount); }
    void Complain() { throw SoldOut("no more of this"); }

    Task<> Wait(AsyncResult<int> result) {
        try {
            const int amount = co_await result.Task();
            story += format("got {} ", amount);
        } catch (const SoldOut& error) {
            story += format("sold out: {} ", error.what());
        } catch (const Error& error) {
            story += format("error: {} ", error.what());
        }
    }
    Task<int> Bake(double time, int amount) {
        if (time > 0) co_await seconds(time);
        if (!amount) throw SoldOut("no flour");
        co_return amount;
    }
    using LivingObject::callback;
};

struct AsyncResults : testing::Test {
    Game game;
    Customer customer;
    AsyncResult<int> result;
};

}  // namespace

TEST_F(AsyncResults, TellListenersAndWhoeverWaits) {
    customer.Listen(result);
    run(customer.Wait(result));
    game.frame(0.1);
    EXPECT_FALSE(result.Completed());
    EXPECT_EQ(result.Complete(5).Result(), 5);
    EXPECT_EQ(customer.story, "heard took 5 ");
    game.frame(0.1);
    EXPECT_EQ(customer.story, "heard took 5 got 5 ");

    result.FailWithError("too late");
    result.FailWithException(std::make_exception_ptr(SoldOut("too late")));
    EXPECT_FALSE(result.HadError());
    customer.Listen(result);
    run(customer.Wait(result));
    EXPECT_EQ(customer.story, "heard took 5 got 5 heard took 5 got 5 ");
}

TEST_F(AsyncResults, FailOnce) {
    customer.Listen(result);
    run(customer.Wait(result));
    result.FailWithError("no money", 3).Complete(5);
    game.frame(0.1);
    EXPECT_EQ(customer.story, "heard error: no money ");
    EXPECT_EQ(result.Result(), 3);
    EXPECT_TRUE(result.HadError());

    customer.story.clear();
    customer.Listen(AsyncResult<int>::CreateAlreadyFailed("closed"));
    EXPECT_EQ(customer.story, "heard ");
}

TEST_F(AsyncResults, ThrowTheirOwnException) {
    run(customer.Wait(result));
    EXPECT_THROW(result.FailWithException(std::make_exception_ptr(SoldOut("no flour"))), SoldOut);
    game.frame(0.1);
    EXPECT_EQ(customer.story, "sold out: no flour ");
    EXPECT_EQ(result.Error(), "no flour");
}

TEST_F(AsyncResults, AreSettledWhateverListenersDo) {
    struct Meddler : LivingObject {
        AsyncResult<int>& result;
        Customer& customer;
        Meddler(AsyncResult<int>& r, Customer& c) : result(r), customer(c) {
            result.OnComplete(callback([this] {
                EXPECT_FALSE(result.Completed());
                result.Complete(6);
                result.OnComplete(customer.callback(&Customer::Hear));  // added too late to be called this time
                result = {};                                            // drops the test's reference to the result
            }));
        }
    } meddler(result, customer);
    result.OnComplete(customer.callback(&Customer::Complain));
    result.OnComplete(customer.callback(&Customer::Hear));
    result.OnSuccessResult(customer.callback(&Customer::Take));
    const Callback<> leaving = customer.callback([] { FAIL() << "this one has left"; });
    result.OnComplete(leaving);
    result.OffComplete(leaving);
    LogRecorder log;
    const AsyncResult<int> settled = result.Complete(5);
    EXPECT_TRUE(settled.Completed());
    EXPECT_EQ(settled.Result(), 5);
    EXPECT_EQ(customer.story, "heard took 5 ");
    EXPECT_TRUE(log.has("[AsyncResult] no more of this"));
}

TEST_F(AsyncResults, FollowATask) {
    LogRecorder log;
    EXPECT_EQ(AsyncResult<int>::FromTask(customer.Bake(0, 2)).Result(), 2);
    customer.Listen(AsyncResult<int>::FromTask(customer.Bake(1, 3)));
    run(customer.Wait(AsyncResult<int>::FromTask(customer.Bake(2, 0))));
    game.run(3);
    EXPECT_EQ(customer.story, "heard took 3 sold out: no flour ");
    EXPECT_TRUE(log.has("no flour")) << "nobody else may have looked at it";

    AsyncResult<int> endless = AsyncResult<int>::FromTask(customer.Bake(1000, 1));
    customer.end();
    game.run(1);
    EXPECT_TRUE(endless.HadError()) << "who did the work has gone";
}
