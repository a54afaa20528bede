#pragma once
#include "core/script/Value.h"
#include "world/World.h"

// What scripts remember for the length of a campaign: one table of theirs, which a saved game brings back.
class ScriptMemory {
public:
    static ScriptMemory& Instance() { return World::Current().Part<ScriptMemory>(); }

    const Value& Table() {
        if (!m_table.IsTable()) m_table = Value::NewTable();
        return m_table;
    }

private:
    Value m_table;
};
