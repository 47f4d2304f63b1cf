#include "outside/partners/PartnerRecords.h"

#include <filesystem>
#include <fstream>
#include <utility>

#include "engine/base/log.h"
#include "engine/data/fields.h"
#include "engine/platform/options.h"
#include "engine/storage/files.h"
#include "outside/DeviceClock.h"

static constexpr uintmax_t largestRecords = 1 << 20;  // bytes; then a new file begins, and the last one is kept

void PartnerRecords::Write(std::string_view partner, std::string_view name, Json parameters,
                           const std::map<std::string, std::string>& context) {
    if (!HasConsent) return;
    Json line;
    line.set("partner", partner);
    line.set("ticks", _clock->UtcTicks());
    line.set("name", name);
    line.set("parameters", std::move(parameters));
    line.set("context", toJson(context));

    namespace fs = std::filesystem;
    const fs::path path = _options->data + File;
    std::error_code missing;
    fs::create_directories(path.parent_path(), missing);
    if (fs::file_size(path, missing) > largestRecords && !missing) fs::rename(path, path.string() + ".old", missing);
    const bool isWritten = bool(std::ofstream(path, std::ios::app) << line.write() << std::endl);
    if (!isWritten && !std::exchange(_hasComplained, true)) logError("{} cannot be written", path.string());
}

void PartnerRecords::Erase() {
    for (const char* ending : {"", ".old"}) {
        if (const Result<> removed = removeFile(_options->data + File + ending); !removed)
            logError("{}", removed.error);
    }
}
