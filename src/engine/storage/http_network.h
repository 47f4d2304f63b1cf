#pragma once
#include "engine/storage/http.h"

// Makes the transport for real connections: http and https, with the server's certificate checked.
std::unique_ptr<HttpTransport> makeHttpNetwork();
