/*
 * Keeps the list of excepted items in a text file, one name a line; neither reading nor saving
 * lets a failed file access stop the game.
 */
#include "world/ExceptionItems.h"

#include "core/FileTools.h"
#include "core/Folders.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Strings.h"
#include "world/GamePublic.h"

namespace {

std::string FilePath() {
    return Folders::Saves() + "Exception.txt";
}

} // namespace

void LoadExceptionItems() {
    Names& items = GamePublic::Instance().ListHeChengException;
    // Emptied before the attempt, so a failed read leaves no items from an earlier load.
    items.clear();
    Guarded("Exception.txt", [&] {
        items = Split(Trim(Files::Read(FilePath()).value_or("")), '\n');
        std::erase(items, "");
    });
}

Outcome SaveExceptionItems() try {
    Files::Replace(FilePath(), Join(GamePublic::Instance().ListHeChengException, "\n"));
    return {};
} catch (const std::runtime_error& error) {
    Log::Warning(error.what());
    // The list in memory is untouched, so it still holds for this session.
    return Outcome::Refused(std::string("例外物品未能保存，只在退出游戏前有效。请检查磁盘后再试：\n") +
                            Utility::Reason(error));
}
