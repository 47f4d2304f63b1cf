#include "core/application/ErrorLogger.h"
#include "debug/console/BaseDebugOptions.h"

namespace {
// Debug page that decompresses and prints the error log from a player's support ticket.
class SupportDebugs : public BaseDebugOptions {
public:
    SupportDebugs() {
        category("Support Options");
        field("CompressedMessage", _compressedMessage);
        button("PrintDecompressedMessage", [this] {
            try {
                ErrorLogger::PrintDecompressedMessage(_compressedMessage);
            } catch (const std::exception& error) {
                logException(error, "SupportDebugs");
            }
        }).drastic();
    }

private:
    std::string _compressedMessage;
};
}  // namespace

DEBUG_PAGE(SupportDebugs, Level)
