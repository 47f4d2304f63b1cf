#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <string>

int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    // What is found there comes first: no test opens a page in a real browser.
    const std::string programs = std::filesystem::absolute("tests/support/programs").string();
    const char* path = std::getenv("PATH");
    setenv("PATH", (path ? programs + ":" + path : programs).c_str(), true);
    return RUN_ALL_TESTS();
}
