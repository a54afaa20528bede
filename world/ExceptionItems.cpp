#include "world/ExceptionItems.h"

#include "core/Folders.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Strings.h"
#include "world/GamePublic.h"

void LoadExceptionItems() {
    Names& items = GamePublic::Instance().ListHeChengException;
    items.clear();
    Guarded("Exception.txt", [&] {
        items = Split(Trim(Files::Read(Folders::Saves() + "Exception.txt").value_or("")), '\n');
        std::erase(items, "");
    });
}
