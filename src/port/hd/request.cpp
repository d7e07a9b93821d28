// Requests to the pack server, through libcurl, which is loaded with the first of them: its thirty libraries
// take a fifth of the program's start.
#include "port/hd/request.h"

#include "port/hd/job.h"
#include "port/start/host.h"

#include <cstdio>
#include <curl/curl.h>
#include <dlfcn.h>
#include <memory>

namespace host {
namespace {

// Downloads over HTTP with a libcurl that is opened at run time, not linked. The first HdRequest
// loads the library and looks up its functions; each request then makes its own handle, sends
// headers that describe the program and the job, and blocks until the transfer ends. Received
// bytes go to the caller's function piece by piece through _write, and _progress lets a cancelled
// job stop the transfer.
constexpr const char* PLATFORM = "linux";
constexpr const char* BUILD = "hd.1401.3";

/// Its functions, or null without the library.
struct Curl {
    decltype(&curl_global_init) globalInit;
    decltype(&curl_easy_init) init;
    decltype(&curl_easy_cleanup) cleanup;
    // Variadic, so nothing converts the value: numbers have to be passed as long.
    decltype(&curl_easy_setopt) set;
    decltype(&curl_easy_perform) perform;
    decltype(&curl_easy_getinfo) getInfo;
    decltype(&curl_slist_append) append;
    decltype(&curl_slist_free_all) freeAll;
};

// The library is not closed after a success, since the returned functions lie in it.
const Curl* _load() {
    void* const library = dlopen("libcurl.so.4", RTLD_NOW);
    if (!library) {
        std::fprintf(stderr, "[mods] no download without libcurl: %s\n", dlerror());
        return nullptr;
    }
    static Curl curl;
    // Casts the symbol to the type of the member it fills, and tells whether it was found.
    const auto find = [library](auto& function, const char* name) {
        function = reinterpret_cast<std::remove_reference_t<decltype(function)>>(dlsym(library, name));
        return function != nullptr;
    };
    const bool isWhole = find(curl.globalInit, "curl_global_init") && find(curl.init, "curl_easy_init") &&
                         find(curl.cleanup, "curl_easy_cleanup") && find(curl.set, "curl_easy_setopt") &&
                         find(curl.perform, "curl_easy_perform") && find(curl.getInfo, "curl_easy_getinfo") &&
                         find(curl.append, "curl_slist_append") && find(curl.freeAll, "curl_slist_free_all");
    // Global initialisation runs only when the whole set was found, because it is called through
    // one of them.
    return isWhole && curl.globalInit(CURL_GLOBAL_DEFAULT) == CURLE_OK ? &curl : nullptr;
}

// libcurl takes a result that differs from the count as an error, so 0 ends the transfer when the
// caller's function refuses the bytes.
size_t _write(char* bytes, size_t, size_t count, void* write) {
    return (*static_cast<const HdWrite*>(write))({bytes, count}) ? count : 0;
}

int _progress(void*, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    // Any value but zero makes libcurl abort the transfer.
    return hdCancelled();
}

using Headers = std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)>;

Headers _headers(const Curl& curl, const std::string& jobId) {
    curl_slist* list = nullptr;
    for (const std::string& header : {
             std::string("X-CY-Version: 0.3.9"),
             std::string("X-CY-Platform: ") + PLATFORM,
             "X-CY-Download-ID: " + jobId,
             std::string("X-CY-Build: ") + BUILD,
             std::string("X-CY-HD-Features: cy2-atlas-v1"),
         }) {
        // curl_slist_append copies the text, so the temporary strings may go.
        list = curl.append(list, header.c_str());
    }
    return {list, curl.freeAll};
}

} // namespace

// True means that a whole answer with status 200 arrived. Connecting may take 10 seconds and the
// transfer two hours, and one that stays below 1024 bytes a second for 60 seconds is given up.
bool HdRequest(const std::string& url, const std::string& jobId, const HdWrite& write) {
    // Loaded once. A failure is remembered as well, so later requests fail at once.
    static const Curl* const curl = _load();
    if (!curl) {
        return false;
    }
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> request(curl->init(), curl->cleanup);
    if (!request) {
        return false;
    }
    const std::string agent =
        std::string("CindralYrelII/") + CY_VERSION + " (" + PLATFORM + "; WebP; build " + BUILD + ")";
    // libcurl keeps a pointer to the list instead of a copy, so it must live until the transfer is
    // over.
    const Headers headers = _headers(*curl, jobId);

    // The server's certificate and name are verified and redirects refused unless an option says otherwise.
    const auto set = [&](CURLoption option, auto value) { curl->set(request.get(), option, value); };
    set(CURLOPT_URL, url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "https,http");
    set(CURLOPT_HTTP_VERSION, long(CURL_HTTP_VERSION_1_1));
    set(CURLOPT_USERAGENT, agent.c_str());
    set(CURLOPT_HTTPHEADER, headers.get());
    set(CURLOPT_FAILONERROR, 1L);
    set(CURLOPT_CONNECTTIMEOUT, 10L);
    set(CURLOPT_TIMEOUT, 7200L);
    set(CURLOPT_LOW_SPEED_LIMIT, 1024L);
    set(CURLOPT_LOW_SPEED_TIME, 60L);
    // Signals belong to the game's thread, and a look-up that hangs must not hold up the program's end.
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);
    set(CURLOPT_WRITEFUNCTION, _write);
    set(CURLOPT_WRITEDATA, &write);
    set(CURLOPT_XFERINFOFUNCTION, _progress);
    set(CURLOPT_NOPROGRESS, 0L);

    long status = 0;
    // Statuses from 400 up already fail in perform, but a redirect or another answer without an
    // error doesn't, hence the test for 200. Bytes may have been handed over by then, so the
    // caller can't count on them before the result is known.
    return curl->perform(request.get()) == CURLE_OK &&
           curl->getInfo(request.get(), CURLINFO_RESPONSE_CODE, &status) == CURLE_OK && status == 200;
}

} // namespace host
