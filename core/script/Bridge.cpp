/*
 * Carries values between Lua and native code and answers what scripts do to native objects. A
 * metamethod enters through Crossing, takes its operands with Bridge::Read, finds a ScriptMember
 * by way of the object's class, runs it and returns the outcome with Bridge::Push. Lua tables,
 * functions and coroutines are not copied: a HeldValue keeps a registry reference to them.
 * Bridge::Open has to run first, as reading, pushing and holding depend on the registry places
 * that it fills.
 */
#include "core/script/Bridge.h"

#include "core/script/ScriptClass.h"
#include "core/script/ScriptRuntime.h"
#include "engine/Shared.h"
#include "engine/Strings.h"

#include <lua.hpp>

// Every userdata is one Value, a vector or a native object. All share one metatable, which scripts cannot reach.
// Its environment is its class's table of the members met so far: closures for functions, pointers for fields.

namespace {

// StackMark reserves these on top of what its caller asks for, as room for the pushes that the
// helpers here make.
constexpr int WorkingSlots = 12;
// Reading costs 4 steps plus a string's length, so 100 bytes cost 104. A table, function or
// coroutine costs 50 more for its registry reference.
constexpr long StepsToRead = 4, StepsToHold = 50;

// The registry's first places.
enum Place { RuntimePlace = 1, MetatablePlace, KnownObjectsPlace };

// Gives the block of a full userdata, the pointer itself of a light one, and null for anything
// else. Index and Assign rely on that null to tell a field from nil or a closure.
template<class T> T* PointerAt(lua_State* lua, int index) {
    return static_cast<T*>(lua_touserdata(lua, index));
}

void PushPointer(lua_State* lua, const void* pointer) {
    lua_pushlightuserdata(lua, const_cast<void*>(pointer));
}

ScriptRuntime* RuntimeOf(lua_State* lua) {
    lua_rawgeti(lua, LUA_REGISTRYINDEX, RuntimePlace);
    auto* runtime = PointerAt<ScriptRuntime>(lua, -1);
    lua_pop(lua, 1);
    return runtime;
}

// Null for numbers, text, flags, nil and held values. Callers that dereference the result must
// have a value that came out of a userdata.
const ScriptClass* ClassOf(const Value& value) {
    static const ScriptClass* const vector = ScriptClass::Named("Vector3");
    if (const Native* native = value.IfNative()) return native->type;
    return value.If<Vec3>() ? vector : nullptr;
}

bool StandsForClass(const Value& value) {
    return value.IfNative() && value.IfNative()->IsClass();
}

// The first argument of a metamethod.
const Value& Self(lua_State* lua) {
    // A reference into the userdata's own memory, good only while the object stays at index 1.
    const Value& self = *PointerAt<Value>(lua, 1);
    if (self.IsNil()) throw ScriptError("the object was collected"); // a weak table may still have it as a key
    return self;
}

// The Value is built inside Lua's memory, and Collect later empties it there. The class's member
// table is made with its first userdata and kept in the registry under the class's address, so all
// objects of a class share what PushMember stores.
void PushUserdata(lua_State* lua, const Value& value) {
    new (lua_newuserdata(lua, sizeof(Value))) Value(value);
    lua_rawgeti(lua, LUA_REGISTRYINDEX, MetatablePlace);
    lua_setmetatable(lua, -2);
    PushPointer(lua, ClassOf(value));
    lua_rawget(lua, LUA_REGISTRYINDEX);
    if (lua_isnil(lua, -1)) {
        lua_pop(lua, 1);
        lua_newtable(lua);
        PushPointer(lua, ClassOf(value));
        lua_pushvalue(lua, -2);
        lua_rawset(lua, LUA_REGISTRYINDEX);
    }
    lua_setfenv(lua, -2);
}

// A record or an object is the same userdata each time, so that it can be a table's key.
void PushNative(lua_State* lua, const Value& value, const Native& native) {
    // Without an identity to look up, such a value gets a new userdata at each push; only `==` can
    // then match two of them, not a table key.
    if (!native.mortal && !native.shared) return PushUserdata(lua, value);
    // The collector does not see what a copied list weighs.
    if (native.shared.use_count() == 1) lua_gc(lua, LUA_GCSTEP, 0);
    // A mortal's key is odd (5 gives 11), while an object aligned to two bytes or more has an even
    // address, so the two kinds of key cannot meet.
    const void* key = native.mortal ? reinterpret_cast<void*>(native.mortal * 2 + 1) : native.address;
    lua_rawgeti(lua, LUA_REGISTRYINDEX, KnownObjectsPlace);
    PushPointer(lua, key);
    lua_rawget(lua, -2);
    // One address can serve two types, as an object and its first field do, and one object can be
    // met both writable and read-only. Reusing the userdata then would give the wrong members or
    // rights, so a new one takes over the entry.
    const Native* known = lua_isnil(lua, -1) ? nullptr : PointerAt<Value>(lua, -1)->IfNative();
    if (!known || known->type != native.type || known->readOnly != native.readOnly) {
        lua_pop(lua, 1);
        PushUserdata(lua, value);
        PushPointer(lua, key);
        lua_pushvalue(lua, -2);
        lua_rawset(lua, -4);
    }
    // Both paths end with the table of known objects under the userdata; removing it leaves
    // exactly one value pushed.
    lua_remove(lua, -2);
}

// Native code as scripts call it: an exception becomes the script's error.
template<int (*Function)(lua_State*)> int Crossing(lua_State* lua) {
    // The exception is caught and turned into a Lua value here because lua_error may leave by a
    // long jump, which skips destructors. Hence it is raised only after the block has ended, the
    // lift is gone and LeaveNative has matched EnterNative.
    Watchdog& watchdog = Watchdog::Of(lua);
    int results = 0;
    bool failed = false;
    watchdog.EnterNative();
    {
        const Watchdog::Lift lift(watchdog);
        try {
            results = Function(lua);
        } catch (const std::exception& error) {
            Bridge::Push(lua, ScriptPlace(lua) + error.what());
            failed = true;
        }
    }
    watchdog.LeaveNative();
    return failed ? lua_error(lua) : results;
}

// `UIManager` stands for `UIManager.Instance`.
Value InstanceOf(const ScriptClass& type, const ScriptMember& wanted) {
    // Runs the getter at each use, so scripts get whatever instance is current instead of one
    // remembered from earlier.
    const ScriptMember* instance = type.Find("Instance");
    if (!instance || !instance->get)
        throw ScriptError(wanted.name + " needs " + type.WithArticle() + ", not the class");
    return instance->Run(instance->get, {});
}

// Whatever way a script wrote the call, a method gets its object and a static function gets none.
Arguments Arrange(Values& arguments, const ScriptMember& member, const ScriptClass& type, bool isSingle) {
    // The first argument counts as the object if its class is, or derives from, the one that owns
    // the member. The userdata that stands for a class passes this test too, so it is told apart
    // separately.
    const ScriptClass* first = arguments.empty() ? nullptr : ClassOf(arguments[0]);
    const bool hasSelf = first && first->IsKindOf(*member.owner);
    const bool hasClass = hasSelf && StandsForClass(arguments[0]);
    if (member.isStatic) {
        // Decides whether a leading object is only the thing the call was written on. With one
        // parameter, `x:F(5)` brings two arguments and loses the first, while `T.F(x)` brings one
        // and keeps it. A class, or an object of a class with an `Instance`, is dropped whatever
        // the count.
        const bool isSpare = hasSelf && (hasClass || isSingle || arguments.size() > member.parameterCount);
        return Arguments(arguments).subspan(isSpare);
    }
    if (hasClass)
        arguments[0] = InstanceOf(type, member);
    else if (!hasSelf && isSingle)
        arguments.insert(arguments.begin(), InstanceOf(type, member));
    else if (!hasSelf)
        throw ScriptError(member.name + " needs its " + type.Name() + ": call it with a colon");
    // The result is a view of `arguments`, which must outlive the call.
    return arguments;
}

// The arguments are copied out of the Lua stack before the member runs. One result is returned
// even if it is nil; a second only if it is not.
int RunFunction(lua_State* lua, const ScriptMember& member, const ScriptClass& type, bool isSingle) {
    Values arguments = Bridge::ReadAll(lua, 1, lua_gettop(lua));
    Value second;
    Bridge::Push(lua, member.Run(member.call, Arrange(arguments, member, type, isSingle), &second));
    if (second.IsNil()) return 1;
    Bridge::Push(lua, second);
    return 2;
}

// The upvalues are those PushMember stored: the member, the class it was reached through, which
// may derive from the member's owner, and whether that class has an `Instance`.
int CallMember(lua_State* lua) {
    return RunFunction(lua, *PointerAt<ScriptMember>(lua, lua_upvalueindex(1)),
                       *PointerAt<ScriptClass>(lua, lua_upvalueindex(2)), lua_toboolean(lua, lua_upvalueindex(3)));
}

// Lua passes the called object as the first argument, so `ArmyInfo("name", 1)` arrives as three.
// Arrange drops the class for a static `New`, which leaves the same two as `ArmyInfo.New("name",
// 1)`.
int Construct(lua_State* lua) {
    const ScriptClass& type = *ClassOf(Self(lua));
    const ScriptMember* constructor = StandsForClass(Self(lua)) ? type.Find("New") : nullptr;
    if (!constructor || !constructor->call) throw ScriptError(Self(lua).Description() + " cannot be called");
    return RunFunction(lua, *constructor, type, false);
}

// Of the object at 1 under the key at 2: a closure, a pointer to a field, or nil.
void PushMember(lua_State* lua, const ScriptClass& type) {
    // Leaves the answer on top with the member table below it. A miss ends with nil and is not
    // stored, so made-up names do not fill the table.
    lua_getfenv(lua, 1);
    lua_pushvalue(lua, 2);
    lua_rawget(lua, -2);
    // The type is tested before lua_tostring, which would turn a number at 2 into a string in
    // place and spoil the key for the indexer.
    if (!lua_isnil(lua, -1) || lua_type(lua, 2) != LUA_TSTRING) return;
    const std::string_view name = lua_tostring(lua, 2);
    const ScriptMember* member = type.Find(name);
    // `name` ends at the first zero byte. A key "Name\0x" has length 6 but would be found as the 4
    // letters "Name", so the lengths must agree.
    if (!member || name == ScriptIndexer || name.size() != lua_objlen(lua, 2)) return;
    lua_pop(lua, 1);
    PushPointer(lua, member);
    if (member->call) {
        PushPointer(lua, &type);
        lua_pushboolean(lua, type.Find("Instance") != nullptr);
        lua_pushcclosure(lua, Crossing<CallMember>, 3);
    }
    // Stored under the key, so that the next use by any object of this class skips Find and the
    // making of a closure.
    lua_pushvalue(lua, 2);
    lua_pushvalue(lua, -2);
    lua_rawset(lua, -4);
}

const ScriptMember& IndexerOf(const Value& self, const Value& key) {
    const ScriptClass& type = *ClassOf(self);
    const ScriptMember* indexer = type.Indexer();
    // A text key reaches the indexer only on a map. On a list it is taken for a misspelt member
    // and gets a suggestion, for which at most 100 characters of it are compared.
    if (indexer && (!key.If<std::string>() || type.IsMap())) return *indexer;
    if (!indexer && !type.IsOffered())
        throw ScriptError("the members of " + type.Name() + " are not offered to scripts");
    throw ScriptError(type.Name() + " has no member \"" + key.Text() + "\"" +
                      Suggestion(key.Text().substr(0, 100), type.MemberNames()));
}

int Index(lua_State* lua) {
    const Value& self = Self(lua);
    const ScriptClass& type = *ClassOf(self);
    PushMember(lua, type);
    if (lua_isfunction(lua, -1)) return 1;
    // A field was stored as a bare pointer and not as its value, so its getter runs anew at each
    // read. Nil gives null here and goes on to the indexer.
    if (const auto* field = PointerAt<ScriptMember>(lua, -1)) {
        if (field->isStatic)
            Bridge::Push(lua, field->Run(field->get, {}));
        else if (StandsForClass(self))
            Bridge::Push(lua, field->Run(field->get, Values{InstanceOf(type, *field)}));
        else
            Bridge::Push(lua, field->Run(field->get, {&self, 1}));
        return 1;
    }
    const Value arguments[] = {self, Bridge::Read(lua, 2)};
    const ScriptMember& indexer = IndexerOf(self, arguments[1]);
    Bridge::Push(lua, indexer.Run(indexer.get, arguments));
    return 1;
}

int Assign(lua_State* lua) {
    const Value& self = Self(lua);
    const ScriptClass& type = *ClassOf(self);
    PushMember(lua, type);
    // Always throws, so the code after a call to it may rely on the setter being there.
    const auto refuse = [&] {
        throw ScriptError(Bridge::Read(lua, 2).Text() + " of " + self.Description() + " can only be read");
    };
    if (lua_isnil(lua, -1)) {
        const Value arguments[] = {self, Bridge::Read(lua, 2), Bridge::Read(lua, 3)};
        const ScriptMember& indexer = IndexerOf(self, arguments[1]);
        if (!indexer.set) refuse();
        indexer.Run(indexer.set, arguments);
        return 0;
    }
    const auto* field = PointerAt<ScriptMember>(lua, -1);
    // A method is a closure, for which PointerAt gives null, so assigning over a method is refused
    // like a read-only field.
    if (!field || !field->set) refuse();
    const bool needsInstance = !field->isStatic && StandsForClass(self);
    const Value arguments[] = {needsInstance ? InstanceOf(type, *field) : self, Bridge::Read(lua, 3)};
    // A static setter takes the value alone: {self, 5} becomes {5}. Otherwise the object stays in
    // front.
    field->Run(field->set, Arguments(arguments).subspan(field->isStatic));
    return 0;
}

int Length(lua_State* lua) {
    lua_pushinteger(lua, Self(lua).Count());
    return 1;
}

int Equals(lua_State* lua) {
    // Compares the Values, since equal vectors live in separate userdata and Lua by itself would
    // compare only identity.
    lua_pushboolean(lua, Bridge::Read(lua, 1) == Bridge::Read(lua, 2));
    return 1;
}

int ToText(lua_State* lua) {
    Bridge::Push(lua, Self(lua).Text());
    return 1;
}

// Either operand may be the userdata: `2 * v` arrives with the number on the left, so '*' looks
// for the vector first. Division scales by the reciprocal, `v / 4` by 0.25. '~' stands for the
// unary minus and falls to the default.
template<char Operator> int Calculate(lua_State* lua) {
    const Value left = Bridge::Read(lua, 1), right = Bridge::Read(lua, 2);
    const auto scaled = [](const Value& vector, double factor) { return vector.Vector() * static_cast<float>(factor); };
    switch (Operator) {
    case '+': Bridge::Push(lua, left.Vector() + right.Vector()); break;
    case '-': Bridge::Push(lua, left.Vector() - right.Vector()); break;
    case '*': Bridge::Push(lua, left.If<Vec3>() ? scaled(left, right.Number()) : scaled(right, left.Number())); break;
    case '/': Bridge::Push(lua, scaled(left, 1 / right.Number())); break;
    default: Bridge::Push(lua, scaled(left, -1));
    }
    return 1;
}

int Collect(lua_State* lua) {
    const Watchdog::Lift lift(Watchdog::Of(lua));
    Value& value = *PointerAt<Value>(lua, 1);
    // The script may have taken a record away, and the code that has called it still be at work on that.
    if (const Native* native = value.IfNative(); native && native->type->IsOffered() && native->shared.use_count() == 1)
        KeepThisFrame(native->shared);
    // Assigning nil releases what the value owned yet leaves a valid Value in the block, by which
    // Self recognises a collected object. Lua frees the block itself.
    value = Value();
    return 0;
}

// Upvalues: the list or map, the map's keys as they were at the start or else nil, the place of the next entry.
int NextEntry(lua_State* lua) {
    const Value& walked = *PointerAt<Value>(lua, lua_upvalueindex(1));
    const Value keys = Bridge::Read(lua, lua_upvalueindex(2));
    // A list's count is asked again at each step, so entries appended during the walk are visited
    // and a shortened list ends early. A map goes by its saved keys. List keys start at 0.
    for (int place = lua_tointeger(lua, lua_upvalueindex(3)); place < (keys ? keys : walked).Count(); ++place) {
        const Value key = keys ? keys[place] : place;
        const Value item = walked[key];
        if (keys && item.IsNil()) continue; // removed on the way
        lua_pushinteger(lua, place + 1);
        lua_replace(lua, lua_upvalueindex(3));
        Bridge::Push(lua, key);
        Bridge::Push(lua, item);
        return 2;
    }
    // No results read as nil in a `for` loop, which ends it.
    return 0;
}

int BeginWalk(lua_State* lua) {
    const Value& self = Self(lua);
    if (!ClassOf(self)->Indexer()) self.ThrowExpected("a table, list or map");
    const ScriptMember* keys = ClassOf(self)->Find("Keys");
    // Drops extra arguments, so that the object, the keys and the 0 are the three topmost values,
    // in the order of NextEntry's upvalues. The object stays at 1, which keeps `self` valid.
    lua_settop(lua, 1);
    Bridge::Push(lua, keys ? keys->Run(keys->get, {&self, 1}) : Value());
    lua_pushinteger(lua, 0);
    lua_pushcclosure(lua, Crossing<NextEntry>, 3);
    return 1;
}

Value Hold(lua_State* lua, int index, Value::Kind kind) {
    // Charged before the reference is made, so a script pays first for each one it causes.
    Watchdog::Of(lua).Charge(StepsToHold);
    return Value(std::make_shared<const HeldValue>(lua, index, kind));
}

} // namespace

// Each hold has a registry reference of its own; Identity is what shows that two of them mean the
// same table or function. Mod is read through Runtime, so Runtime must be declared before it in
// the class.
HeldValue::HeldValue(lua_State* lua, int index, Value::Kind kind)
    : Kind(kind), Identity(lua_topointer(lua, index)), Runtime(RuntimeOf(lua)), Mod(Runtime->Mod()) {
    // luaL_ref pops what it stores, so it gets a copy and the caller's stack stays as it was.
    lua_pushvalue(lua, index);
    m_place = luaL_ref(lua, LUA_REGISTRYINDEX);
}

HeldValue::~HeldValue() {
    // Once the runtime is gone its Lua state must not be touched. The reference is freed through
    // the runtime's state because the one that made it may have been a coroutine collected since;
    // the registry is common to both.
    if (Runtime && lua_checkstack(Runtime->Lua(), 1)) luaL_unref(Runtime->Lua(), LUA_REGISTRYINDEX, m_place);
}

// Pushes one value in either case, so callers can count on the stack's height.
void HeldValue::Push(lua_State* lua) const {
    if (Runtime)
        lua_rawgeti(lua, LUA_REGISTRYINDEX, m_place);
    else
        lua_pushnil(lua);
}

void Bridge::Open(lua_State* lua, ScriptRuntime& runtime) {
    PushPointer(lua, &runtime);
    lua_rawseti(lua, LUA_REGISTRYINDEX, RuntimePlace);

    // Collect is registered bare, without Crossing, and so has to lift the watchdog itself.
    const luaL_Reg metamethods[] = {{"__index", Crossing<Index>},
                                    {"__newindex", Crossing<Assign>},
                                    {"__call", Crossing<Construct>},
                                    {"__len", Crossing<Length>},
                                    {"__eq", Crossing<Equals>},
                                    {"__tostring", Crossing<ToText>},
                                    {"__add", Crossing<Calculate<'+'>>},
                                    {"__sub", Crossing<Calculate<'-'>>},
                                    {"__mul", Crossing<Calculate<'*'>>},
                                    {"__div", Crossing<Calculate<'/'>>},
                                    {"__unm", Crossing<Calculate<'~'>>},
                                    {"__gc", Collect},
                                    {}};
    lua_newtable(lua);
    luaL_register(lua, nullptr, metamethods);
    // With this field set, getmetatable gives scripts `false` and setmetatable raises an error.
    lua_pushboolean(lua, false);
    lua_setfield(lua, -2, "__metatable");
    lua_rawseti(lua, LUA_REGISTRYINDEX, MetatablePlace);

    // The inner table is the metatable that makes the values weak. Strong entries would keep every
    // known object's userdata alive, and Collect would never run for them.
    lua_newtable(lua);
    lua_newtable(lua);
    lua_pushliteral(lua, "v");
    lua_setfield(lua, -2, "__mode");
    lua_setmetatable(lua, -2);
    lua_rawseti(lua, LUA_REGISTRYINDEX, KnownObjectsPlace);
}

// Expects the table that receives the classes on top of the stack and leaves it there.
void Bridge::AddClasses(lua_State* lua) {
    for (const ScriptClass* type : ScriptClass::Offered()) {
        if (!type->IsGlobal()) continue;
        Push(lua, Native::OfClass(*type));
        lua_setfield(lua, -2, type->Name().c_str());
    }
}

// Adds exactly one value whatever the kind, and needs free slots, which StackMark provides. Text
// goes with its length, so zero bytes inside it survive.
void Bridge::Push(lua_State* lua, const Value& value) {
    if (const auto* number = value.If<double>()) return lua_pushnumber(lua, *number);
    if (const auto* text = value.If<std::string>()) return lua_pushlstring(lua, text->data(), text->size());
    if (const auto* flag = value.If<bool>()) return lua_pushboolean(lua, *flag);
    if (value.IsNil()) return lua_pushnil(lua);
    if (const Native* native = value.IfNative()) return PushNative(lua, value, *native);
    if (const HeldValue* held = value.IfHeld()) return held->Push(lua);
    PushUserdata(lua, value);
}

Value Bridge::Read(lua_State* lua, int index) {
    const int type = lua_type(lua, index);
    // Paid before the copy is made, so a huge string is charged for first.
    Watchdog::Of(lua).PayForCopy(StepsToRead + (type == LUA_TSTRING ? lua_objlen(lua, index) : 0));
    switch (type) {
    case LUA_TBOOLEAN: return lua_toboolean(lua, index) != 0;
    case LUA_TNUMBER: return lua_tonumber(lua, index);
    // Copied without a check of its type, which holds only as long as no other code puts full
    // userdata of its own into this state.
    case LUA_TUSERDATA: return *PointerAt<Value>(lua, index);
    case LUA_TTABLE: return Hold(lua, index, Value::Kind::Table);
    case LUA_TFUNCTION: return Hold(lua, index, Value::Kind::Function);
    case LUA_TTHREAD: return Hold(lua, index, Value::Kind::Coroutine);
    case LUA_TSTRING: return std::string_view(lua_tostring(lua, index), lua_objlen(lua, index));
    // Nil, an index beyond the top and a light userdata all read as nil.
    default: return {};
    }
}

Values Bridge::ReadAll(lua_State* lua, int first, int last) {
    Values values;
    // `last` may be `first - 1` for no values, as with a call without arguments (0 - 1 + 1 = 0),
    // but not less.
    values.reserve(last - first + 1);
    for (int index = first; index <= last; ++index) values.push_back(Read(lua, index));
    return values;
}

int Bridge::Walk(lua_State* lua) {
    return Crossing<BeginWalk>(lua);
}

Bridge::StackMark::StackMark(lua_State* lua, size_t moreSlots) : m_lua(lua), m_top(lua_gettop(lua)) {
    // The first test bounds the sum before it becomes the int that lua_checkstack takes. Throwing
    // here leaves the stack's height unchanged, so it does not matter that no destructor runs.
    if (moreSlots > LUAI_MAXCSTACK || !lua_checkstack(lua, WorkingSlots + moreSlots))
        throw ScriptError("too many values at once");
}

Bridge::StackMark::~StackMark() {
    // Drops whatever was pushed since the mark, also when an exception ends the scope. Results
    // must be read before that.
    lua_settop(m_lua, m_top);
}
