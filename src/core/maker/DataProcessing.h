#pragma once
#include <memory>

#include "engine/base/result.h"
#include "engine/data/content.h"

// A step that the bytes of a profile take on their way to the file and back.
struct DataProcessorBase : LivingObject {
    virtual Result<std::string> SaveData(const std::string& bytes) const = 0;
    virtual Result<std::string> LoadData(const std::string& bytes) const = 0;
};

// The steps in the order in which a file is read. Writing takes them in the opposite order.
struct DataProcessingBlock : AssetObject {
    std::vector<std::unique_ptr<DataProcessorBase>> processors;

    Result<std::string> SaveData(std::string bytes) const;
    Result<std::string> LoadData(std::string bytes) const;

protected:
    void Loaded(const Json&, FieldReader&) override;
};
