/*
 * Runs HTTPS transfers through libcurl, each on a thread of its own, while a job waits for it
 * frame by frame. Get gathers the body in a string and Download writes it to a replacement file;
 * both pass their work to OnOwnThread, which shares a Transfer with the thread. The thread reads
 * the stop flag there and leaves its progress, its failure and its end. The job polls these and
 * rethrows the failure on its own side.
 */
#include "core/Http.h"

#include "engine/Files.h"
#include "engine/Strings.h"

#include <curl/curl.h>
#include <dlfcn.h>
#include <thread>

namespace {

// 1 MiB and 4 GiB. The second needs size_t, as 4 << 30 would overflow an int.
constexpr size_t LargestTextBytes = 1 << 20, LargestDownloadBytes = size_t{4} << 30;
// These are long because easy_setopt is variadic and reads such options as long.
constexpr long ConnectSeconds = 10, SilenceSeconds = 30, MostRedirects = 5;
constexpr int StopWithinMs = 20;

// Loaded by the first transfer, on its thread: with all that it needs, libcurl would slow every start down.
class Curl {
    // Must stay the first member: the function pointers below are initialised in order of
    // declaration, and Find reads this handle for each of them.
    void* m_library = dlopen("libcurl.so.4", RTLD_LAZY);

    void* Find(const char* name) const {
        void* function = m_library ? dlsym(m_library, name) : nullptr;
        if (!function) throw std::runtime_error("系统没有安装 libcurl");
        return function;
    }

    // The body runs after all members are set, so global_init already points into the library.
    Curl() { global_init(CURL_GLOBAL_DEFAULT); }

public:
    static const Curl& Loaded() {
        // Made once even if two transfers start together. If the construction throws, the next
        // call tries again.
        static const Curl curl;
        return curl;
    }

// Takes the type from curl's header and the address from the loaded library: easy_init is looked
// up as "curl_easy_init". decltype does not call or link the function.
#define CURL_FUNCTION(name) decltype(&curl_##name) name = reinterpret_cast<decltype(&curl_##name)>(Find("curl_" #name));
    CURL_FUNCTION(global_init)
    CURL_FUNCTION(easy_init)
    CURL_FUNCTION(easy_setopt)
    CURL_FUNCTION(easy_getinfo)
    CURL_FUNCTION(easy_strerror)
    CURL_FUNCTION(easy_cleanup)
    CURL_FUNCTION(multi_init)
    CURL_FUNCTION(multi_add_handle)
    CURL_FUNCTION(multi_perform)
    CURL_FUNCTION(multi_poll)
    CURL_FUNCTION(multi_info_read)
    CURL_FUNCTION(multi_cleanup)
};

// One request, on the calling thread.
class Request {
public:
    using Receiver = std::function<void(std::string_view)>;

    Request(const std::string& url, size_t mostBytes, Receiver receive)
        : m_mostBytes(mostBytes), m_receive(std::move(receive)) {
        Set(CURLOPT_URL, url.c_str());
        Set(CURLOPT_PROTOCOLS_STR, "https");
        // Redirects are followed, so their targets need the same limit as the first address.
        Set(CURLOPT_REDIR_PROTOCOLS_STR, "https");
        Set(CURLOPT_FOLLOWLOCATION, 1L);
        Set(CURLOPT_MAXREDIRS, MostRedirects);
        // A status of 400 or more fails the transfer, so that an error page is not taken for the
        // body.
        Set(CURLOPT_FAILONERROR, 1L);
        Set(CURLOPT_CONNECTTIMEOUT, ConnectSeconds);
        // With the next line: less than one byte a second over 30 seconds ends the transfer.
        Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        Set(CURLOPT_LOW_SPEED_TIME, SilenceSeconds);
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_QUICK_EXIT, 1L); // a stop does not wait for the name server
        Set(CURLOPT_WRITEFUNCTION, &Receive);
        Set(CURLOPT_WRITEDATA, this);
        if (const char* trusted = std::getenv("SSL_CERT_FILE")) Set(CURLOPT_CAINFO, trusted);
        m_curl.multi_add_handle(m_multi, m_easy);
    }
    // libcurl holds this object's address for Receive, so a copy would leave it with the wrong
    // one.
    Request(const Request&) = delete;
    ~Request() {
        m_curl.easy_cleanup(m_easy);
        m_curl.multi_cleanup(m_multi);
    }

    // Throws unless all has arrived.
    void Run(const std::atomic<bool>& stop, std::atomic<float>& share) {
        int running = 1;
        while (!stop && m_curl.multi_perform(m_multi, &running) == CURLM_OK && running) {
            curl_off_t total = 0;
            m_curl.easy_getinfo(m_easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &total);
            // Without a known length the total is not positive and the share keeps its old value.
            // 5 MB of 20 give 0.25.
            if (total > 0) share = static_cast<float>(m_received) / total;
            // Returns when data arrives or after 20 ms at the latest, which bounds how long a stop
            // goes unnoticed.
            m_curl.multi_poll(m_multi, nullptr, 0, StopWithinMs, nullptr);
        }
        // Comes first because libcurl's own result would only tell of a failed write, not of the
        // reason.
        if (m_failure) std::rethrow_exception(m_failure);
        const CURLMsg* end = m_curl.multi_info_read(m_multi, &running);
        // A stopped transfer has left no message. It counts as aborted and throws, so a caller
        // never takes a part for the whole.
        const CURLcode result = end ? end->data.result : CURLE_ABORTED_BY_CALLBACK;
        if (result != CURLE_OK) throw std::runtime_error(m_curl.easy_strerror(result));
    }

private:
    template<class Value> void Set(CURLoption option, Value value) { m_curl.easy_setopt(m_easy, option, value); }

    // No exception may pass through the library.
    static size_t Receive(char* bytes, size_t, size_t count, void* self) {
        auto& request = *static_cast<Request*>(self);
        try {
            request.m_received += count;
            // Counted before it is passed on, so the piece that crosses the limit does not reach
            // the receiver.
            if (request.m_received > request.m_mostBytes) throw std::runtime_error("文件过大");
            request.m_receive({bytes, count});
            return count;
        } catch (...) {
            request.m_failure = std::current_exception();
            return CURL_WRITEFUNC_ERROR;
        }
    }

    // Declared before the two handles, whose initialisers call through it.
    const Curl& m_curl = Curl::Loaded();
    CURL* m_easy = m_curl.easy_init();
    CURLM* m_multi = m_curl.multi_init();
    size_t m_received = 0, m_mostBytes;
    Receiver m_receive;
    std::exception_ptr m_failure;
};

// What a job and its thread share. Not one of the Workers, which the end of the program waits for.
struct Transfer {
    std::atomic<bool> stop = false, done = false;
    std::atomic<float> share = 0;
    std::exception_ptr failure;
    std::thread thread;

    // The thread refers to this object and to the job's data, so it has to end first. Destroying a
    // thread that is still joinable would also terminate the program.
    ~Transfer() {
        stop = true;
        if (thread.joinable()) thread.join();
    }
};

Job OnOwnThread(std::function<void(Transfer&)> work, Handler<float> onProgress) {
    Transfer transfer;
    transfer.thread = std::thread([&] {
        try {
            work(transfer);
        } catch (...) {
            transfer.failure = std::current_exception();
        }
        // Set last, after a failure has been stored: once the job reads true, `failure` is
        // complete and no longer written.
        transfer.done = true;
    });
    while (!transfer.done) {
        onProgress(transfer.share);
        co_await NextFrame();
    }
    if (transfer.failure) std::rethrow_exception(transfer.failure);
}

} // namespace

bool Http::IsHttps(std::string_view url) {
    constexpr std::string_view Scheme = "https://";
    // substr cuts at the end of a shorter address, which then simply differs.
    return SameIgnoringCase(url.substr(0, Scheme.size()), Scheme);
}

Job Http::Get(std::string url, std::optional<std::string>& text) {
    text.reset();
    if (!IsHttps(url)) co_return;
    std::string body;
    const auto fetch = [&](Transfer& transfer) {
        Request(url, LargestTextBytes, [&](std::string_view bytes) {
            body += bytes;
        }).Run(transfer.stop, transfer.share);
    };
    try {
        co_await OnOwnThread(fetch, nullptr);
        // Reached only after a whole transfer; a failed one leaves `text` empty, however much of
        // the body had come.
        text = std::move(body);
    } catch (const std::exception& failure) {
        Log::Debug(url + ": " + failure.what());
    }
}

Job Http::Download(std::string url, std::string path, Handler<float> onProgress) {
    if (!IsHttps(url)) throw std::runtime_error("只能从 HTTPS 地址下载");
    const auto fetch = [&](Transfer& transfer) {
        Files::Replacement file(path);
        Request(url, LargestDownloadBytes, [&](std::string_view bytes) {
            file.Write(bytes);
        }).Run(transfer.stop, transfer.share);
        // If Run throws, this is skipped and the replacement is dropped without having been
        // committed.
        file.Commit();
    };
    co_await OnOwnThread(fetch, onProgress);
    // The loop may have read its last share before the end, or 0 throughout for want of a length.
    onProgress(1);
}
