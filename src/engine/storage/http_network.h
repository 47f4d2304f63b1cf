#pragma once
#include "engine/storage/http.h"

// Creates the transport for real connections: HTTP, and HTTPS with certificate checks.
std::unique_ptr<HttpTransport> makeHttpNetwork();
