#pragma once
#include "engine/Handler.h"
#include "engine/Job.h"

// Fetches over HTTPS, and nothing else, beside the main thread. A transfer ends at once with its job, so nothing ever
// waits for a server. SSL_CERT_FILE names other certificates to trust than the system's.
namespace Http {

bool IsHttps(std::string_view url);

// A small text. None for an empty address and when no server answers, which is normal and no error.
Job Get(std::string url, std::optional<std::string>& text);

// Into a file, which appears whole or not at all. `onProgress` hears 0 to 1 each frame. Throws when it fails.
Job Download(std::string url, std::string path, Handler<float> onProgress);

} // namespace Http
