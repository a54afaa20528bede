#pragma once
#include "engine/Files.h"

#include <functional>
#include <map>
#include <memory>
#include <thread>

// An HTTPS server on 127.0.0.1. While it lives it is the game's update server, and its certificate is trusted.
class Server {
public:
    // Whole answers by file name; any other name is not found. An empty answer never comes.
    using Answers = std::map<std::string, Bytes>;
    static Bytes Ok(const Bytes& body);

    Server();
    ~Server();

    const std::string& Address() const { return m_address; }
    void Serve(Answers answers);

private:
    void Answer(int connection);

    std::shared_ptr<struct ssl_ctx_st> m_tls;
    int m_socket;
    std::string m_address;
    Answers m_answers;
    std::thread m_thread;
};

// Steps the game until the condition holds; false after some seconds of real time.
bool RunUntil(const std::function<bool()>& condition);

// A zip archive of these names and contents.
Bytes Zip(const std::vector<std::pair<std::string, Bytes>>& entries);
