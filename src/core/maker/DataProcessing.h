#pragma once
#include <memory>

#include "engine/base/result.h"
#include "engine/data/content.h"

// A processing step for a profile's bytes, such as compression. It is applied when saving and undone when loading.
struct DataProcessorBase : LivingObject {
    virtual Result<std::string> SaveData(const std::string& bytes) const = 0;
    virtual Result<std::string> LoadData(const std::string& bytes) const = 0;
};

// The processing steps, in loading order. Saving applies them in reverse.
struct DataProcessingBlock : AssetObject {
    std::vector<std::unique_ptr<DataProcessorBase>> processors;

    Result<std::string> SaveData(std::string bytes) const;
    Result<std::string> LoadData(std::string bytes) const;

protected:
    void Loaded(const Json&, FieldReader&) override;
};
