#include "core/util/OpenURL.h"

#include <spawn.h>
#include <sys/wait.h>

#include <cstring>
#include <thread>

#include "engine/base/log.h"
#include "outside/dialog/LocalWebsite.h"

bool OpenURL(const std::string& url) {
    if (!url.starts_with("https://")) {
        logError("'{}' is not opened: it is no https address", url);
        return false;
    }
    publish(WebPageOpened{url});
    if (url.starts_with(LocalWebsite::Site)) return true;

    char opener[] = "xdg-open";
    char* const arguments[] = {opener, const_cast<char*>(url.c_str()), nullptr};
    pid_t process;
    if (const int problem = posix_spawnp(&process, opener, nullptr, nullptr, arguments, environ)) {
        logError("'{}' cannot be opened: {}: {}", url, opener, std::strerror(problem));
        return false;
    }
    std::thread([process] { waitpid(process, nullptr, 0); }).detach();  // so that the opener leaves no zombie process
    return true;
}
