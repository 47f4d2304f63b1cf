#include "core/maker/AsyncResult.h"

#include "engine/base/one_per_game.h"

AsyncResultTasks& AsyncResultTasks::Current() { return onePerGame<AsyncResultTasks>(); }

std::string AsyncResultTasks::TextOf(const std::exception_ptr& exception) {
    try {
        std::rethrow_exception(exception);
    } catch (const std::exception& error) {
        return error.what();
    } catch (const Cancelled&) {
        return "cancelled";
    } catch (...) {
        return "an unknown error";
    }
}
