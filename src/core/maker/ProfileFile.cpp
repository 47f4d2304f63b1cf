#include "core/maker/ProfileFile.h"

#include <algorithm>

#include "core/maker/DataProcessing.h"
#include "core/maker/DataProfile.h"
#include "core/util/ClassName.h"
#include "engine/storage/files.h"

static constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";

Result<std::string> GetStoragePath(const std::string& dataFolder, std::string_view name, std::string_view extension,
                                   std::string_view subDirectory) {
    std::string folder(subDirectory);
    if (!folder.empty() && !folder.ends_with('/')) folder += '/';
    std::string path = format("{}{}.{}", folder, name, extension);
    std::ranges::replace(path, '\\', '/');
    return pathInside(dataFolder, path);
}

static Result<const ContentClass*> ContentClassOf(const DataProfile& profile) {
    const std::string name = ClassName(typeid(profile));
    if (const ContentClass* content = ContentClass::find(name)) return content;
    return fail("{} has no CONTENT line, which names what is saved", name);
}

Result<> SaveProfile(const std::string& filePath, DataProfile& profile, const DataProcessingBlock* processing) {
    const Result<const ContentClass*> content = ContentClassOf(profile);
    if (!content) return fail("{}", content.error);
    profile.ProcessPreSerialisation();
    std::string text(ByteOrderMark);
    text += writeFields((*content)->type(), (*content)->fields(&profile), false).write();
    const Result<std::string> bytes = processing ? processing->SaveData(std::move(text)) : std::move(text);
    if (!bytes) return fail("{}", bytes.error);
    if (Result<> made = makeFolder(filePath.substr(0, filePath.rfind('/'))); !made) return made;
    return writeFile(filePath, *bytes);
}

static Result<Json> ParseProfile(std::string text, const char* type) {
    // Remove trailing zeros, because decryption keeps those that PaddingMode::Zeros added.
    text.resize(text.find_last_not_of('\0') + 1);
    const size_t begin = text.starts_with(ByteOrderMark) ? ByteOrderMark.size() : 0;
    if (text.find_first_not_of(" \t\r\n", begin) == text.npos) {
        return fail("Unable to deserialise data for profile of type '{}' via the serialiser interface 'JSON'", type);
    }
    Json json;
    std::string error;
    if (!Json::parse(text, json, error)) return fail("{}", error);
    return json;
}

Result<> LoadProfile(const std::string& filePath, DataProfile& profile, const DataProcessingBlock* processing) {
    const Result<const ContentClass*> content = ContentClassOf(profile);
    if (!content) return fail("{}", content.error);
    Result<std::string> text = readFile(filePath);
    if (!text) return fail("{}", text.error);
    if (processing) text = processing->LoadData(std::move(*text));
    const Result<Json> json = text ? ParseProfile(std::move(*text), (*content)->name) : fail("{}", text.error);
    if (!json) return fail("{}: {}", filePath, json.error);
    if (!FieldReader(filePath, false).readFields((*content)->type(), (*content)->fields(&profile), *json)) {
        return fail("{} has a field of the wrong kind", filePath);
    }
    profile.ProcessPostDeserialisation();
    return Done();
}
