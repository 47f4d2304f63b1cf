#include "core/util/ClassName.h"

#include <cxxabi.h>

#include <cstdlib>

std::string ClassName(const std::type_info& type) {
    char* name = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
    const std::string text = name ? name : "";
    std::free(name);
    return text.substr(text.rfind(':') + 1);
}
