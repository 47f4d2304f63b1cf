#include "backend/client/PlayFabAPIException.h"

#include "backend/client/PackageLog.h"

void VerifyPlayFabError(const std::optional<BackendError>& error) {
    if (!error) return;
    const std::string message =
        format("PlayFab return with code: {}, status= {}. {}\n{}\nError Report: {}\n", error->HttpCode(),
               error->HttpStatus(), enumName(error->Code), error->Message, error->Report());
    LogAs(LogLevel::Error, "PlayFab", "PlayFabServerAdapter", message);
    throw PlayFabAPIException(message, error->Code);
}
