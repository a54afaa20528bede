/*
 * Runs a small HTTPS server on a loopback port inside the test process. The constructor makes a
 * certificate, points the client's trust at it and publishes the address in GlobalConfig; Serve
 * then starts one thread that answers connections one after another from a fixed map. The test's
 * own thread meanwhile steps frames in RunUntil, so client and server advance side by side. The
 * map is filled before the thread starts, so it needs no lock.
 */
#include "tests/rules/ui/mods/Server.h"

#include "config/GlobalConfig.h"
#include "core/Folders.h"
#include "engine/Frame.h"

#include <arpa/inet.h>
#include <csignal>
#include <fmt/core.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <zip.h>

namespace {

void MakeCertificate(SSL_CTX* tls, const std::string& path) {
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    X509_set_version(certificate, X509_VERSION_3);
    X509_gmtime_adj(X509_getm_notBefore(certificate), -60);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_NAME* name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("test"), -1, -1, 0);
    // Issuer and subject are the same and the key signs its own certificate, so a client accepts
    // it only if it finds this very certificate among those it trusts.
    X509_set_issuer_name(certificate, name);
    // A client that connects by address checks it against this entry, not against the common name.
    X509_EXTENSION* host = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1");
    X509_add_ext(certificate, host, -1);
    X509_set_pubkey(certificate, key);
    X509_sign(certificate, key, EVP_sha256());
    SSL_CTX_use_certificate(tls, certificate);
    SSL_CTX_use_PrivateKey(tls, key);

    BIO* file = BIO_new_file(path.c_str(), "w");
    PEM_write_bio_X509(file, certificate);
    BIO_free(file);
    X509_EXTENSION_free(host);
    X509_free(certificate);
    EVP_PKEY_free(key);
}

} // namespace

Bytes Server::Ok(const Bytes& body) {
    return fmt::format("HTTP/1.1 200 OK\r\nContent-Length: {}\r\n\r\n{}", body.size(), body);
}

Server::Server() : m_tls(SSL_CTX_new(TLS_server_method()), SSL_CTX_free), m_socket(socket(AF_INET, SOCK_STREAM, 0)) {
    const std::string certificate = Folders::Storage() + "server.pem";
    MakeCertificate(m_tls.get(), certificate);
    setenv("SSL_CERT_FILE", certificate.c_str(), true);
    setenv("no_proxy", "127.0.0.1", true);
    // Writing to a connection that the client has already closed would otherwise end the whole
    // test process.
    std::signal(SIGPIPE, SIG_IGN);

    // The port stays zero, so the system picks a free one; getsockname writes it back into place
    // for the address below.
    sockaddr_in place{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    auto* address = reinterpret_cast<sockaddr*>(&place);
    socklen_t length = sizeof place;
    if (bind(m_socket, address, length) || listen(m_socket, 8) || getsockname(m_socket, address, &length))
        throw std::runtime_error("no port is free");
    GlobalConfig::ServerDress = m_address = fmt::format("https://127.0.0.1:{}/", ntohs(place.sin_port));
}

Server::~Server() {
    Frame::Reset(); // ends the transfers that still wait for it
    // On Linux this wakes the blocked accept with an error, which ends the loop. The descriptor is
    // closed after the join, while no thread uses it.
    shutdown(m_socket, SHUT_RDWR);
    if (m_thread.joinable()) m_thread.join();
    close(m_socket);
    GlobalConfig::ServerDress.clear();
    unsetenv("SSL_CERT_FILE");
}

// Call it once per server: assigning to a thread that is still joinable ends the program.
void Server::Serve(Answers answers) {
    m_answers = std::move(answers);
    m_thread = std::thread([this] {
        for (int connection; (connection = accept(m_socket, nullptr, nullptr)) >= 0; close(connection))
            Answer(connection);
    });
}

void Server::Answer(int connection) {
    const std::unique_ptr<SSL, void (*)(SSL*)> tls(SSL_new(m_tls.get()), SSL_free);
    SSL_set_fd(tls.get(), connection);
    char request[4096] = {}, name[256] = {};
    if (SSL_accept(tls.get()) <= 0 || SSL_read(tls.get(), request, sizeof request - 1) <= 0) return;
    // "GET /mod.zip HTTP/1.1" gives "mod.zip"; the width leaves room in name for the closing zero.
    std::sscanf(request, "GET /%255s", name);

    const Bytes answer = m_answers.contains(name) ? m_answers.at(name) : "HTTP/1.1 404 Not Found\r\n\r\n";
    if (answer.empty())
        SSL_read(tls.get(), request, 1); // until the other side hangs up
    else
        SSL_write(tls.get(), answer.data(), answer.size());
    SSL_shutdown(tls.get());
}

bool RunUntil(const std::function<bool()>& condition) {
    const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(200);
    while (!condition() && std::chrono::steady_clock::now() < limit) {
        Frame::Step();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return condition();
}

Bytes Zip(const std::vector<std::pair<std::string, Bytes>>& entries) {
    const std::string path = Folders::Storage() + "made.zip";
    zip_t* zip = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    // The sources point into entries without copying, and the bytes are read in zip_close.
    for (const auto& [name, bytes] : entries)
        zip_file_add(zip, name.c_str(), zip_source_buffer(zip, bytes.data(), bytes.size(), 0), ZIP_FL_ENC_UTF_8);
    zip_close(zip);
    return Files::Read(path).value();
}
