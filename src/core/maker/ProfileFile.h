#pragma once
#include <string>

#include "engine/base/result.h"

class DataProfile;
struct DataProcessingBlock;

// Profile files are JSON with a byte order mark. A DataProcessingBlock can compress and encrypt them.

// Returns the path of a profile's file inside `dataFolder`. Fails if the name would lead outside that folder.
Result<std::string> GetStoragePath(const std::string& dataFolder, std::string_view name, std::string_view extension,
                                   std::string_view subDirectory);

Result<> SaveProfile(const std::string& filePath, DataProfile& profile,
                     const DataProcessingBlock* processing = nullptr);
Result<> LoadProfile(const std::string& filePath, DataProfile& profile,
                     const DataProcessingBlock* processing = nullptr);
