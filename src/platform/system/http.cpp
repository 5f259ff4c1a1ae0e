#include "platform/system/http.h"

#include <curl/curl.h>

#include <chrono>
#include <cmath>
#include <map>

#include "platform/core/error.h"
#include "platform/core/time.h"
#include "platform/system/failure.h"

namespace {

class Transfer;

/// The requests on their way, in the order of their start.
std::map<uint64_t, Ref<Transfer>>& transfers() {
    static auto* transfers = new std::map<uint64_t, Ref<Transfer>>;
    return *transfers;
}

CURLM* allConnections() {
    static CURLM* connections = [] {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        return curl_multi_init();
    }();
    return connections;
}

class Transfer final : public ISuspended, private Tie {
public:
    Transfer(HttpRequest request, Http::Done done, Http::Progress progress)
        : request_(std::move(request)), done_(std::move(done)), progress_(std::move(progress)) {}

    void start(Object* owner) {
        openConnection();
        static uint64_t started = 0;
        number_ = ++started;
        transfers().emplace(number_, this);
        tieTo(owner);
    }

    void release() override {
        const Ref<Transfer> self(this);
        closeConnection();
        transfers().erase(number_);
        untie();
        done_ = nullptr;
        progress_ = nullptr;
    }

    void tellProgress() {
        if (!progress_ || !progressed_) return;
        progressed_ = false;
        const Turn turn;
        // The call may release this very request.
        const Http::Progress progress = progress_;
        uncaught::guard([&] { progress(loaded_, total_); });
    }

    bool isTooSlow() const {
        const double now = TimeSource::current().uptimeMs();
        return now - lastByteMs_ > request_.idleMs || now - startMs_ > request_.limitMs;
    }

    void finish(CURLcode result) {
        if (!connection_) return;
        long status = 0;
        curl_easy_getinfo(connection_, CURLINFO_RESPONSE_CODE, &status);
        reply_.status = static_cast<int>(status);
        if (result != CURLE_OK) {
            reply_.error = curl_easy_strerror(result);
            const bool unsafe = result == CURLE_PEER_FAILED_VERIFICATION ||
                                result == CURLE_SSL_CONNECT_ERROR ||
                                result == CURLE_UNSUPPORTED_PROTOCOL;
            reply_.errorId = unsafe ? failure::security : failure::inputOutput;
        } else if (status >= 400) {
            reply_.error = "The server answered with status " + std::to_string(status);
            reply_.errorId = failure::inputOutput;
        }
        const Turn turn;
        const Http::Done done = std::move(done_);
        release();
        if (done) uncaught::guard([&] { done(std::move(reply_)); });
    }

protected:
    void onDestroy() override { closeConnection(); }

private:
    void ownerEnded() override { release(); }

    void openConnection() {
        connection_ = curl_easy_init();
        const auto set = [this](CURLoption option, auto value) {
            if (curl_easy_setopt(connection_, option, value) != CURLE_OK) {
                throw Error("The request can't be made");
            }
        };
        set(CURLOPT_PRIVATE, this);
        set(CURLOPT_URL, request_.url.c_str());
        set(CURLOPT_PATH_AS_IS, 1L);
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_ACCEPT_ENCODING, "");
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, 5L);
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        set(CURLOPT_REDIR_PROTOCOLS_STR,
            request_.url.starts_with("http:") ? "http,https" : "https");
        // Where the server says how long the reply is, one that is too long isn't even begun.
        set(CURLOPT_MAXFILESIZE_LARGE, static_cast<curl_off_t>(request_.maxBytes));
        set(CURLOPT_WRITEFUNCTION, &Transfer::take);
        set(CURLOPT_WRITEDATA, this);
        set(CURLOPT_NOPROGRESS, 0L);
        set(CURLOPT_XFERINFOFUNCTION, &Transfer::watch);
        set(CURLOPT_XFERINFODATA, this);
        if (request_.body) {
            set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request_.body->size()));
            set(CURLOPT_POSTFIELDS, request_.body->data());
        }
        // Without these headers the library adds a form's type, and asks the server's leave before
        // it sends a long body.
        addHeader("Content-Type:" +
                  (request_.contentType.empty() ? "" : " " + request_.contentType));
        addHeader("Expect:");
        for (const auto& [name, value] : request_.headers) addHeader(name + ": " + value);
        set(CURLOPT_HTTPHEADER, headers_);
        curl_multi_add_handle(allConnections(), connection_);
    }

    void addHeader(const std::string& line) {
        if (line.find_first_of("\r\n") != line.npos) throw Error("Header with a line break");
        headers_ = curl_slist_append(headers_, line.c_str());
    }

    void closeConnection() {
        if (!connection_) return;
        curl_multi_remove_handle(allConnections(), connection_);
        curl_easy_cleanup(std::exchange(connection_, nullptr));
        curl_slist_free_all(std::exchange(headers_, nullptr));
    }

    static size_t take(const char* data, size_t, size_t size, void* transfer) {
        auto& self = *static_cast<Transfer*>(transfer);
        if (size > self.request_.maxBytes - self.reply_.body.size()) return 0;
        self.reply_.body.insert(self.reply_.body.end(), data, data + size);
        return size;
    }

    static int watch(void* transfer, curl_off_t total, curl_off_t loaded, curl_off_t,
                     curl_off_t sent) {
        auto& self = *static_cast<Transfer*>(transfer);
        if (const auto moved = loaded + sent; moved != self.moved_) {
            self.moved_ = moved;
            self.lastByteMs_ = TimeSource::current().uptimeMs();
        }
        if (const auto now = static_cast<double>(loaded); now != self.loaded_) {
            self.loaded_ = now;
            self.total_ = static_cast<double>(total);
            self.progressed_ = true;
        }
        return 0;
    }

    const HttpRequest request_;
    Http::Done done_;
    Http::Progress progress_;
    HttpReply reply_;
    uint64_t number_ = 0;
    CURL* connection_ = nullptr;
    curl_slist* headers_ = nullptr;
    curl_off_t moved_ = 0;
    const double startMs_ = TimeSource::current().uptimeMs();
    double lastByteMs_ = startMs_;
    double loaded_ = 0;
    double total_ = 0;
    bool progressed_ = false;
};

}  // namespace

HttpRequest HttpRequest::get(const std::string& url, const UrlVariables& variables) {
    if (variables.empty()) return {url};
    return {url + (url.find('?') == url.npos ? '?' : '&') + encodeUrl(variables)};
}

HttpRequest HttpRequest::postForm(const std::string& url, const UrlVariables& variables) {
    return {url, encodeUrl(variables), "application/x-www-form-urlencoded"};
}

Ref<ISuspended> Http::send(HttpRequest request, Object* owner, Done done, Progress progress) {
    auto transfer = make<Transfer>(std::move(request), std::move(done), std::move(progress));
    transfer->start(owner);
    return transfer;
}

void Http::run() {
    if (transfers().empty()) return;
    int running = 0;
    curl_multi_perform(allConnections(), &running);

    std::vector<std::pair<Ref<Transfer>, CURLcode>> finished;
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(allConnections(), &left)) {
        Transfer* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        finished.emplace_back(transfer, message->data.result);
    }
    for (const auto& [number, transfer] : std::map(transfers())) {
        transfer->tellProgress();
        if (transfer->isTooSlow()) finished.emplace_back(transfer, CURLE_OPERATION_TIMEDOUT);
    }
    for (const auto& [transfer, result] : finished) transfer->finish(result);
}

void Http::wait(double ms) {
    using Clock = std::chrono::steady_clock;
    const auto end = Clock::now() + std::chrono::duration<double, std::milli>(ms);
    int ready = 0;
    int running = 0;
    // The library also wakes up for purposes of its own.
    while (!transfers().empty() && ready == 0 && Clock::now() < end) {
        const std::chrono::duration<double, std::milli> left = end - Clock::now();
        curl_multi_poll(allConnections(), nullptr, 0, static_cast<int>(std::ceil(left.count())),
                        &ready);
        curl_multi_perform(allConnections(), &running);
    }
}
