#pragma once

class ModBackup {
public:
    static void Show() {}
};
