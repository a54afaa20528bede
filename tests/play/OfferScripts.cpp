// For plays that go through all that scripts are offered.
#include "core/script/Bind.h"
#include "core/script/ScriptRuntime.h"

namespace {

Value Row(const ScriptClass& type, const std::string& name, const ScriptMember& member) {
    const Value row = Value::NewTable();
    row.Set("class", type.Name());
    row.Set("name", name);
    row.Set("isStatic", member.isStatic);
    row.Set("isWritable", member.set != nullptr);
    if (member.call) row.Set("parameters", member.parameterCount - (!member.isStatic && member.parameterCount > 0));
    return row;
}

Value OfferedMembers() {
    Values rows;
    for (const ScriptClass* type : ScriptClass::Offered())
        for (const std::string& name : type->MemberNames())
            if (const ScriptMember* member = type->Find(name); member && type->Name() != "play")
                rows.push_back(Row(*type, name, *member));
    return Value::NewTable(rows);
}

// Answers as pcall does, also when the function had to be stopped.
Outcome RunAsMod(const Value& function) try {
    function.Call();
    return {};
} catch (const ScriptError& error) {
    return Outcome::Refused(error.what());
}

} // namespace

SCRIPT_MORE(play) {
    script.Add("offered", OfferedMembers);
    script.Add("as_mod", RunAsMod);
}
