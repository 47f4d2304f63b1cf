#include "outside/DeviceId.h"

#include <sys/stat.h>

#include <random>

#include "engine/base/log.h"
#include "engine/platform/options.h"
#include "engine/storage/data_folder.h"
#include "engine/storage/files.h"

DeviceId::DeviceId() {
    on([this](const DataFolderMadeAnew&) { Keep(); });
    if (const Result<std::string> known = readFile(_options->data + "/backend/device-id");
        known && known->size() == 32) {
        _text = *known;
        return;
    }
    std::random_device random;
    for (int i = 0; i < 4; ++i) _text += format("{:08x}", random());
    Keep();
}

void DeviceId::Keep() {
    const std::string folder = _options->data + "/backend", path = folder + "/device-id";
    Result<> kept = makeFolder(folder);
    chmod(folder.c_str(), S_IRWXU);  // anyone who can read the ID can log in as this player
    if (kept) kept = writeFile(path, _text);
    if (!kept) logError("This device will be a new one at the next start: {}", kept.error);
}
