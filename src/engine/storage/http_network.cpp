#include "engine/storage/http_network.h"

#include <curl/curl.h>

#include <algorithm>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/base/format.h"

namespace {

// One request and its connection. It must not move in memory, because curl keeps pointers into it.
class Transfer {
public:
    Transfer(int id, HttpRequest request) : _id(id), _request(std::move(request)) {
        addHeader("Expect:");        // sends large bodies immediately, without waiting for "100 Continue"
        addHeader("Content-Type:");  // removes the default; the caller may add one
        for (const std::string& header : _request.headers) addHeader(header);

        const bool secure = _request.url.starts_with("https:");
        set(CURLOPT_URL, _request.url.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        set(CURLOPT_REDIR_PROTOCOLS_STR, secure ? "https" : "http,https");
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, 10L);
        set(CURLOPT_ACCEPT_ENCODING, "");
        set(CURLOPT_TIMEOUT_MS, _request.timeLimit > 0 ? std::max(1L, long(_request.timeLimit * 1000)) : 0L);
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_QUICK_EXIT, 1L);  // on shutdown, do not wait for a slow DNS lookup
        set(CURLOPT_HTTPHEADER, _headers);
        set(CURLOPT_ERRORBUFFER, _error);
        set(CURLOPT_PRIVATE, this);
        set(CURLOPT_WRITEDATA, this);
        set(CURLOPT_WRITEFUNCTION, receive);
        if (_request.method == HttpMethod::Head) set(CURLOPT_NOBODY, 1L);
        if (_request.method == HttpMethod::Post || _request.method == HttpMethod::Put) {
            set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(_request.body.size()));
            set(CURLOPT_POSTFIELDS, _request.body.data());
        }
        if (_request.method == HttpMethod::Put) set(CURLOPT_CUSTOMREQUEST, "PUT");
    }
    ~Transfer() {
        curl_easy_cleanup(connection);
        curl_slist_free_all(_headers);
    }
    Transfer(const Transfer&) = delete;

    int id() const { return _id; }

    HttpResponse finish(CURLcode result) {
        long status = 0;
        curl_easy_getinfo(connection, CURLINFO_RESPONSE_CODE, &status);
        if (result == CURLE_OK) {
            _response.status = int(status);
        } else if (_tooLarge) {
            _response.error = format("The answer has more than {} bytes", _request.sizeLimit);
        } else {
            _response.error = *_error ? _error : curl_easy_strerror(result);
            if (result == CURLE_SSL_CONNECT_ERROR || result == CURLE_PEER_FAILED_VERIFICATION ||
                result == CURLE_SSL_CACERT_BADFILE || result == CURLE_SSL_CIPHER)
                _response.error = format("{}: {}", HttpResponse::noSecureConnection, _response.error);
            _response.timedOut = result == CURLE_OPERATION_TIMEDOUT;
        }
        if (result != CURLE_OK) _response.body.clear();
        return std::move(_response);
    }

    CURL* const connection = curl_easy_init();

private:
    template <class T>
    void set(CURLoption option, T value) {
        curl_easy_setopt(connection, option, value);
    }

    void addHeader(const std::string& header) { _headers = curl_slist_append(_headers, header.c_str()); }

    static size_t receive(char* data, size_t, size_t size, void* self) {
        auto& transfer = *static_cast<Transfer*>(self);
        transfer._tooLarge = transfer._response.body.size() + size > transfer._request.sizeLimit;
        if (transfer._tooLarge) return CURL_WRITEFUNC_ERROR;
        transfer._response.body.append(data, size);
        return size;
    }

    const int _id;
    const HttpRequest _request;
    HttpResponse _response;
    curl_slist* _headers = nullptr;
    char _error[CURL_ERROR_SIZE] = "";
    bool _tooLarge = false;
};

class HttpNetwork final : public HttpTransport {
public:
    HttpNetwork() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        _connections = curl_multi_init();
    }
    ~HttpNetwork() override {
        if (_thread.joinable()) {
            {
                const std::lock_guard lock(_mutex);
                _stopping = true;
            }
            curl_multi_wakeup(_connections);
            _thread.join();
        }
        curl_multi_cleanup(_connections);
        curl_global_cleanup();
    }

    void start(int id, HttpRequest request) override {
        const std::lock_guard lock(_mutex);
        for (const std::string& header : request.headers) {
            if (header.find_first_of("\r\n") == header.npos) continue;
            // A line break could inject another header.
            _answers.push_back({id, {.error = "A header has a line break in it"}});
            return;
        }
        _started.push_back({id, std::move(request)});
        if (!_thread.joinable()) _thread = std::thread([this] { work(); });
        curl_multi_wakeup(_connections);
    }

    void cancel(int id) override {
        const std::lock_guard lock(_mutex);
        _cancelled.push_back(id);
        curl_multi_wakeup(_connections);
    }

    bool next(int& id, HttpResponse& response) override {
        const std::lock_guard lock(_mutex);
        if (_answers.empty()) return false;
        id = _answers.front().first;
        response = std::move(_answers.front().second);
        _answers.pop_front();
        return true;
    }

private:
    using Transfers = std::vector<std::unique_ptr<Transfer>>;

    // The main loop of the network thread. It runs the transfers until this object is destroyed.
    void work() {
        Transfers transfers;
        while (takeOrders(transfers)) {
            int running = 0;
            curl_multi_perform(_connections, &running);
            int left = 0;
            while (const CURLMsg* message = curl_multi_info_read(_connections, &left)) {
                Transfer* transfer = nullptr;
                curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
                std::pair<int, HttpResponse> answer(transfer->id(), transfer->finish(message->data.result));
                drop(transfers, transfer->id());
                const std::lock_guard lock(_mutex);
                _answers.push_back(std::move(answer));
            }
            curl_multi_poll(_connections, nullptr, 0, 60'000, nullptr);
        }
        while (!transfers.empty()) drop(transfers, transfers.back()->id());
    }

    bool takeOrders(Transfers& transfers) {
        const std::lock_guard lock(_mutex);
        for (auto& [id, request] : _started) {
            transfers.push_back(std::make_unique<Transfer>(id, std::move(request)));
            curl_multi_add_handle(_connections, transfers.back()->connection);
        }
        for (const int id : _cancelled) drop(transfers, id);
        _started.clear();
        _cancelled.clear();
        return !_stopping;
    }

    void drop(Transfers& transfers, int id) {
        const auto found =
            std::find_if(transfers.begin(), transfers.end(), [&](auto& each) { return each->id() == id; });
        if (found == transfers.end()) return;
        curl_multi_remove_handle(_connections, (*found)->connection);
        transfers.erase(found);
    }

    CURLM* _connections;
    std::thread _thread;
    std::mutex _mutex;  // guards the members below
    std::vector<std::pair<int, HttpRequest>> _started;
    std::vector<int> _cancelled;
    std::deque<std::pair<int, HttpResponse>> _answers;
    bool _stopping = false;
};

}  // namespace

std::unique_ptr<HttpTransport> makeHttpNetwork() { return std::make_unique<HttpNetwork>(); }
