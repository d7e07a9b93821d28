// Requests to the pack server, through libcurl.
#include "port/hd/request.h"

#include "port/hd/job.h"
#include "port/start/host.h"

#include <curl/curl.h>
#include <memory>

namespace host {
namespace {

constexpr const char* PLATFORM = "linux";
constexpr const char* BUILD = "hd.1401.3";

size_t _write(char* bytes, size_t, size_t count, void* write) {
    return (*static_cast<const HdWrite*>(write))({bytes, count}) ? count : 0;
}

int _progress(void*, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    return hdCancelled();
}

struct ListDelete {
    void operator()(curl_slist* list) const { curl_slist_free_all(list); }
};

std::unique_ptr<curl_slist, ListDelete> _headers(const std::string& jobId) {
    curl_slist* list = nullptr;
    for (const std::string& header : {
             std::string("X-CY-Version: 0.3.9"),
             std::string("X-CY-Platform: ") + PLATFORM,
             "X-CY-Download-ID: " + jobId,
             std::string("X-CY-Build: ") + BUILD,
             std::string("X-CY-HD-Features: cy2-atlas-v1"),
         }) {
        list = curl_slist_append(list, header.c_str());
    }
    return std::unique_ptr<curl_slist, ListDelete>(list);
}

} // namespace

bool HdRequest(const std::string& url, const std::string& jobId, const HdWrite& write) {
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> request(curl_easy_init(), curl_easy_cleanup);
    if (ready != CURLE_OK || !request) {
        return false;
    }
    const std::string agent =
        std::string("CindralYrelII/") + CY_VERSION + " (" + PLATFORM + "; WebP; build " + BUILD + ")";
    const auto headers = _headers(jobId);

    // The server's certificate and name are verified and redirects refused unless an option says otherwise.
    CURL* curl = request.get();
    curl_easy_setopt(curl, CURLOPT_URL, url.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "https,http");
    curl_easy_setopt(curl, CURLOPT_HTTP_VERSION, long(CURL_HTTP_VERSION_1_1));
    curl_easy_setopt(curl, CURLOPT_USERAGENT, agent.c_str());
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers.get());
    curl_easy_setopt(curl, CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, 10L);
    curl_easy_setopt(curl, CURLOPT_TIMEOUT, 7200L);
    curl_easy_setopt(curl, CURLOPT_LOW_SPEED_LIMIT, 1024L);
    curl_easy_setopt(curl, CURLOPT_LOW_SPEED_TIME, 60L);
    // Signals belong to the game's thread, and a look-up that hangs must not hold up the program's end.
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, _write);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &write);
    curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, _progress);
    curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);

    long status = 0;
    return curl_easy_perform(curl) == CURLE_OK &&
           curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status) == CURLE_OK && status == 200;
}

} // namespace host
