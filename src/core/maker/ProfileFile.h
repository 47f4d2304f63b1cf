#pragma once
#include <string>

#include "engine/base/result.h"

class DataProfile;
struct DataProcessingBlock;

// The files of profiles: JSON with a byte order mark, which a block of processors can compress and encrypt.

// Returns the path of a profile's file below `dataFolder`. Names that lead out of that folder are refused.
Result<std::string> GetStoragePath(const std::string& dataFolder, std::string_view name, std::string_view extension,
                                   std::string_view subDirectory);

Result<> SaveProfile(const std::string& filePath, DataProfile& profile,
                     const DataProcessingBlock* processing = nullptr);
Result<> LoadProfile(const std::string& filePath, DataProfile& profile,
                     const DataProcessingBlock* processing = nullptr);
