#include "core/maker/AsyncResult.h"

AsyncResultTasks& AsyncResultTasks::Current() {
    static PerGame<std::shared_ptr<AsyncResultTasks>> tasks;
    if (!tasks.get()) tasks = std::make_shared<AsyncResultTasks>();
    return **tasks;
}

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
