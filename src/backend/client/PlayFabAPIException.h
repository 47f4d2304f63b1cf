#pragma once
#include "engine/base/error.h"
#include "outside/BackendRecords.h"

// Thrown when the backend returns an error.
class PlayFabAPIException : public Error {
public:
    PlayFabAPIException(const std::string& message, BackendErrorCodes code) : Error(message), _errorCode(code) {}
    BackendErrorCodes ErrorCode() const { return _errorCode; }

private:
    BackendErrorCodes _errorCode;
};

// If there is an error, logs it and throws it as a PlayFabAPIException.
void VerifyPlayFabError(const std::optional<BackendError>& error);
