#pragma once

class ModKingInfoPanel {
public:
    static void Show() {}
};
