#pragma once
#include <string>
#include <string_view>

// A value for the query of an address: every byte but letters, digits and "-._~" becomes "%XX".
std::string escapeForQuery(std::string_view value);
// The value that a name has in the query of an address, with each "%XX" made a byte again; empty when there is none.
std::string valueInQuery(std::string_view address, std::string_view name);
