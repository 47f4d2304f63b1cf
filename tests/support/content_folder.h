#pragma once
#include <filesystem>
#include <fstream>

#include "engine/data/content.h"

// Creates a temporary folder with the given files, and makes it the content folder.
class ContentFolder {
public:
    explicit ContentFolder(std::initializer_list<std::pair<std::string, std::string>> files) {
        std::string pattern = (std::filesystem::temp_directory_path() / "tollmark-test-XXXXXX").string();
        _path = mkdtemp(pattern.data());
        for (const auto& [name, text] : files) {
            std::filesystem::create_directories((_path / name).parent_path());
            std::ofstream(_path / name) << text;
        }
        ContentFiles::useFolder(_path.string());
    }
    ~ContentFolder() { std::filesystem::remove_all(_path); }

private:
    std::filesystem::path _path;
};
