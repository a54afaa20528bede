#pragma once

class ModTimesPanel {
public:
    static void Show() {}
};
