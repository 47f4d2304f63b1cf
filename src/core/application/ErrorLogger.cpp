#include "core/application/ErrorLogger.h"

#include <algorithm>

#include "engine/data/json.h"
#include "engine/storage/codecs.h"

Json ErrorLogger::GetErrors(int) const {
    Json group = Json::object();
    group.set("AllErrors", Json::list());
    return group;
}

std::string ErrorLogger::GetCompressedJson() const {
    std::string packed = toBase64(gzip(R"({"AllErrors":[]})"));
    std::ranges::replace(packed, '+', '*');  // the form would take it for a space
    return R"({"ErrorLog":")" + packed + R"("})";
}
