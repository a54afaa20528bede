#pragma once
#include "core/Outcome.h"

// With this the text begins when it is not the MOD that is to blame.
constexpr const char* OwnScriptsLostText = "游戏自带的脚本无法载入，请重新安装游戏：\n";

// Runs the scripts and loads the wallet and the tables of the MOD that is open, at the start and at each change of MOD.
// Refused when no campaign can be begun with it. Either way the text lists what is wrong, a line each.
Outcome LoadConfigs();
// The tables alone, and what is made of them. Answers what is wrong with them.
std::string LoadTables();
