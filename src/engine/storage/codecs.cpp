#include "engine/storage/codecs.h"

#include <zlib.h>

#include <algorithm>
#include <array>
#include <new>

std::string toHex(std::string_view bytes) {
    std::string text;
    text.reserve(bytes.size() * 2);
    for (const unsigned char byte : bytes) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

static constexpr std::string_view base64 = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

std::string toBase64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4, '=');
    char* out = text.data();
    for (size_t i = 0; i < bytes.size(); i += 3) {
        const size_t count = std::min<size_t>(bytes.size() - i, 3);
        unsigned group = 0;
        for (size_t j = 0; j < 3; ++j) group = group << 8 | (j < count ? static_cast<unsigned char>(bytes[i + j]) : 0);
        for (size_t j = 0; j <= count; ++j) out[j] = base64[group >> (18 - 6 * j) & 63];
        out += 4;
    }
    return text;
}

// The decoding table for Base64. It maps each character to its six bits, or to one of these three values.
static constexpr unsigned char blank = 64, padding = 65, invalid = 66;
static constexpr auto meanings = [] {
    std::array<unsigned char, 256> table;
    table.fill(invalid);
    for (const unsigned char c : {' ', '\t', '\r', '\n'}) table[c] = blank;
    table['='] = padding;
    for (unsigned char i = 0; i < 64; ++i) table[static_cast<unsigned char>(base64[i])] = i;
    return table;
}();

Result<std::string> fromBase64(std::string_view text) {
    std::string bytes;
    bytes.reserve(text.size() / 4 * 3 + 3);
    unsigned group = 0;
    size_t digits = 0, paddings = 0;
    for (const unsigned char c : text) {
        const unsigned char meaning = meanings[c];
        if (meaning == blank) continue;
        if (meaning == padding) {
            ++paddings;
            continue;
        }
        if (meaning == invalid || paddings) return fail("This text is not Base64");
        group = group << 6 | meaning;
        if (++digits % 4 == 0) bytes += {char(group >> 16), char(group >> 8), char(group)};
    }
    const size_t rest = digits % 4;
    if (rest == 1 || paddings != (4 - rest) % 4) return fail("This Base64 text is cut off");
    if (rest == 2) bytes += char(group >> 4);
    if (rest == 3) bytes += {char(group >> 10), char(group >> 2)};
    return bytes;
}

static constexpr int gzipWindow = 16 + MAX_WBITS;  // adding 16 selects the gzip format

std::string gzip(std::string_view bytes) {
    z_stream stream{};
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, gzipWindow, 8, Z_DEFAULT_STRATEGY) != Z_OK) {
        throw std::bad_alloc();
    }
    std::string result(deflateBound(&stream, bytes.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = uInt(bytes.size());
    stream.next_out = reinterpret_cast<Bytef*>(result.data());
    stream.avail_out = uInt(result.size());
    deflate(&stream, Z_FINISH);
    result.resize(stream.total_out);
    deflateEnd(&stream);
    return result;
}

Result<std::string> gunzip(std::string_view bytes, size_t limit) {
    z_stream stream{};
    if (inflateInit2(&stream, gzipWindow) != Z_OK) throw std::bad_alloc();
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = uInt(bytes.size());
    std::string result;
    int state = Z_OK;
    while (state == Z_OK && stream.avail_out == 0 && result.size() <= limit) {
        result.resize(std::min(limit + 1, std::max(result.size() * 2, bytes.size() * 4)));
        stream.next_out = reinterpret_cast<Bytef*>(result.data() + stream.total_out);
        stream.avail_out = uInt(result.size() - stream.total_out);
        state = inflate(&stream, Z_NO_FLUSH);
    }
    inflateEnd(&stream);
    if (stream.total_out > limit) return fail("This gzip data unfolds to more than {} bytes", limit);
    if (state == Z_OK || state == Z_BUF_ERROR) return fail("This gzip data is cut off");
    if (state != Z_STREAM_END) return fail("This gzip data is damaged");
    // Trailing zeros are allowed, because some ciphers pad their last block with them.
    const std::string_view rest = bytes.substr(bytes.size() - stream.avail_in);
    if (rest.find_first_not_of('\0') != rest.npos) return fail("Something follows the end of this gzip data");
    result.resize(stream.total_out);
    return result;
}
