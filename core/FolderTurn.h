#pragma once
#include <cerrno>
#include <fcntl.h>
#include <string>
#include <sys/file.h>
#include <unistd.h>

// At the files of a folder: another window works on them before or after. It ends with its program, however that ends.
class FolderTurn {
public:
    enum Wish { Wait, OnlyIfFree };

    explicit FolderTurn(const std::string& folder, Wish wish = Wait)
        : m_folder(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)),
          m_isTaken(flock(m_folder, wish == Wait ? LOCK_EX : LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {}
    FolderTurn(const FolderTurn&) = delete;
    ~FolderTurn() {
        if (m_folder >= 0) close(m_folder);
    }
    bool HasCome() const { return !m_isTaken; }

private:
    int m_folder;
    bool m_isTaken;
};
