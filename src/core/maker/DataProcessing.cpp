#include "core/maker/DataProcessing.h"

#include "engine/storage/ciphers.h"
#include "engine/storage/codecs.h"

ENUM(PaddingMode, None = 1, PKCS7, Zeros, ANSIX923, ISO10126)  // the same values as Padding

namespace {

struct CompressionProcessor : DataProcessorBase {
    Result<std::string> SaveData(const std::string& bytes) const override { return gzip(bytes); }
    Result<std::string> LoadData(const std::string& bytes) const override { return gunzip(bytes); }
};

// Encrypts data with AES-256. Files can only be read with the keys that they were written with.
struct EncryptionProcessor : DataProcessorBase {
    std::string primaryKey, secondaryKey;
    PaddingMode paddingMode = PaddingMode::PKCS7;

    Result<std::string> SaveData(const std::string& bytes) const override {
        return encryptAes(bytes, sha256(primaryKey), md5(secondaryKey), Padding(paddingMode));
    }
    Result<std::string> LoadData(const std::string& bytes) const override {
        return decryptAes(bytes, sha256(primaryKey), md5(secondaryKey), Padding(paddingMode));
    }
};

}  // namespace

CONTENT(CompressionProcessor)
CONTENT(EncryptionProcessor, primaryKey, secondaryKey, paddingMode)
CONTENT(DataProcessingBlock, processors)

Result<std::string> DataProcessingBlock::SaveData(std::string bytes) const {
    Result<std::string> result = std::move(bytes);
    for (size_t i = processors.size(); result && i-- > 0;) result = processors[i]->SaveData(*result);
    return result;
}

Result<std::string> DataProcessingBlock::LoadData(std::string bytes) const {
    Result<std::string> result = std::move(bytes);
    for (size_t i = 0; result && i < processors.size(); ++i) result = processors[i]->LoadData(*result);
    return result;
}

void DataProcessingBlock::Loaded(const Json&, FieldReader&) { std::erase(processors, nullptr); }
