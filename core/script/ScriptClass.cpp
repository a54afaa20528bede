/*
 * Keeps the classes that scripts know, and leads from names, C++ types and script values to
 * members and addresses. Offers only pile up at registration; the first look-up sorts them into
 * classes, and a class binds its members when one is first asked for. Members run through
 * ScriptMember::Run, which gives a plain result or, for a loan, a Native that repeats the look-up
 * at each use. Native's functions turn such values back into addresses and check life, class and
 * the right to change. All of this shares one registry that has no lock.
 */
#include "core/script/ScriptClass.h"

#include "engine/Strings.h"
#include "engine/Untrusted.h"

#include <algorithm>
#include <deque>
#include <typeindex>
#include <unordered_map>
#include <utility>

namespace {

// Each use of a found object runs the whole chain of look-ups that led to it.
constexpr int LongestFinderChain = 12;

// The maps, the bases and the script values hold plain pointers to classes, so these live in a
// deque, which doesn't move its elements when it grows at the end.
struct Registry {
    std::vector<ScriptClass::Offer> offers; // not yet sorted into classes
    std::deque<ScriptClass> all;
    std::map<std::string, ScriptClass*, std::less<>> byName;
    std::unordered_map<std::type_index, ScriptClass*> byType;
    std::unordered_map<const std::type_info*, const ScriptClass*> ofMortals;
};

// Never freed: values in other statics may still point into it.
Registry& TheRegistry() {
    static auto* registry = new Registry;
    return *registry;
}

std::string_view WithoutTwinSuffix(std::string_view name) {
    // At most one suffix goes: "FadeInCS" becomes "FadeIn", but "FadeInLuaCS" becomes "FadeInLua".
    for (const std::string_view suffix : {"Lua", "CS"})
        if (name.ends_with(suffix)) return name.substr(0, name.size() - suffix.size());
    return name;
}

const Native& NativeIn(const Value& value, const ScriptClass& wanted) {
    const Native* native = value.IfNative();
    if (!native || native->IsClass()) value.ThrowExpected(wanted.WithArticle());
    return *native;
}

[[noreturn]] void ThrowGone(const Native& native) {
    throw ScriptError("this " + native.type->Name() + " no longer exists");
}

Value Borrowed(const ScriptCall& call, ScriptMember::Thunk thunk) {
    const Native* self = call.member.isStatic ? nullptr : call[0].IfNative();
    // When a member hands back the very object it was called on, the script keeps the value it
    // had. Otherwise each chained call would add a link to the finder chain.
    if (self && self->type->IsKindOf(*call.loan.type) && self->Find() == call.loan.address) return call[0];
    // The arguments are copied, since the look-up is repeated long after this call has ended. What
    // is reached through a read-only object is read-only too.
    Native native{.type = call.loan.type,
                  .readOnly = call.loan.readOnly || (self && self->readOnly),
                  .finder = &call.member,
                  .finderThunk = thunk,
                  .finderArguments = {call.arguments.begin(), call.arguments.end()}};
    // The depths of all arguments add up, because finding this object again finds each of them
    // again. A list of depth 3 indexed with a key of depth 2 gives 3 + 2 + 1 = 6; a sum of 13 is
    // refused.
    for (const Value& argument : call.arguments)
        if (argument.IfNative()) native.finderDepth += argument.IfNative()->finderDepth;
    if (++native.finderDepth > LongestFinderChain) throw ScriptError("the chain of members is too long");
    return Value(std::make_shared<const Native>(std::move(native)));
}

} // namespace

Value ScriptMember::Run(Thunk thunk, Arguments arguments, Value* second) const {
    ScriptCall run{*this, arguments};
    try {
        thunk(run);
    } catch (const ScriptError& error) {
        // Puts the member before the message, as in "Object.Find: ...". An indexer has no name a
        // script would know, so its class stands alone.
        throw ScriptError(owner->Name() + (name == ScriptIndexer ? "" : "." + name) + ": " + error.what());
    }
    if (second) *second = std::move(run.second);
    // A loan may keep a pointer to this member, because members stay in their class's map and the
    // registry is never freed.
    return run.loan.address ? Borrowed(run, thunk) : std::move(run.result);
}

const Value& ScriptCall::operator[](size_t index) const {
    static const Value nil;
    return index < arguments.size() ? arguments[index] : nil;
}

size_t ScriptCall::GivenCount() const {
    // Only functions are trimmed: the last argument of a setter may be a nil that is being
    // assigned. A static call with (1, nil, nil) counts 1, one with (nil, 2) counts 2.
    size_t count = arguments.size();
    while (member.call && count > 0 && arguments[count - 1].IsNil()) --count;
    return count;
}

void ScriptCall::Blame(size_t index, const ScriptError& error) const {
    // Scripts count from 1 and don't count the object. Index 0 of a static function is argument 1;
    // index 0 of a method is the object, which gets the error without a number.
    const size_t number = index + member.isStatic;
    if (number == 0 || !member.call) throw error;
    throw ScriptError("argument " + std::to_string(number) + ": " + error.what());
}

Value Native::OfShared(std::shared_ptr<void> object, const ScriptClass& type, bool readOnly) {
    // The object must not be null: a Native with neither address nor finder counts as the class
    // itself.
    void* address = object.get();
    return Value(std::make_shared<const Native>(Native{&type, address, readOnly, std::move(object)}));
}

Value Native::OfMortal(const Mortal* mortal) {
    if (!mortal || !mortal->IsAlive()) return {};
    auto& changeable = const_cast<Mortal&>(*mortal);
    const ScriptClass& type = ScriptClass::Of(changeable);
    // The address must fit the class stored beside it, as later upcasts start from there. An
    // offered class brings its own cast; without one the class is the exact type, so the address
    // is that of the whole object.
    void* address = type.IsOffered() ? type.FromMortal(changeable) : dynamic_cast<void*>(&changeable);
    return Value(std::make_shared<const Native>(Native{.type = &type, .address = address, .mortal = mortal->Id()}));
}

Value Native::OfClass(const ScriptClass& type) {
    return Value(std::make_shared<const Native>(Native{&type}));
}

void* Native::Find() const {
    // The stored address is used only after the id has proved alive.
    if (mortal) return Mortal::Find(mortal) ? address : nullptr;
    if (!finder) return address;
    ScriptCall run{*finder, finderArguments};
    try {
        // Runs the look-up again, which in turn finds the objects among its arguments. An error on
        // the way means that the object can't be reached any more, and so does a loan of another
        // type.
        finderThunk(run);
    } catch (const ScriptError&) {
        return nullptr;
    }
    return run.loan.type == type ? run.loan.address : nullptr;
}

void* Native::AddressIn(const Value& value, const ScriptClass& wanted, bool toChange) {
    const Native& native = NativeIn(value, wanted);
    void* address = native.Find();
    if (!address) ThrowGone(native);
    // A base may lie at another address within the object, so Upcast replaces the address, and
    // null means that the class doesn't fit.
    if (native.type != &wanted && !(address = native.type->Upcast(address, wanted)))
        value.ThrowExpected(wanted.WithArticle());
    if (toChange && native.readOnly) throw ScriptError("this " + native.type->Name() + " can only be read");
    return address;
}

Mortal& Native::MortalIn(const Value& value, const ScriptClass& wanted) {
    const Native& native = NativeIn(value, wanted);
    // Only a living Mortal is checked for; `wanted` words the error, and the cast to that class is
    // left to the caller.
    if (!native.mortal) value.ThrowExpected(wanted.WithArticle());
    Mortal* mortal = Mortal::Find(native.mortal);
    if (!mortal) ThrowGone(native);
    if (Untrusted::IsKeptFrom(mortal)) throw ScriptError("this " + native.type->Name() + " is for the player alone");
    return *mortal;
}

const std::shared_ptr<void>& Native::OwnerIn(const Value& value) {
    // The value must already be known to hold a native. Mortals and borrowed objects have no
    // shared owner to give.
    if (!value.IfNative()->shared) throw ScriptError("this " + value.Text() + " belongs to something else");
    return value.IfNative()->shared;
}

bool ScriptClass::Register(const Offer& offer) {
    TheRegistry().offers.push_back(offer);
    return true;
}

// Whatever order the files were linked in: a class's own description, then namespaces, then the rest.
void ScriptClass::SortOffers() {
    Registry& registry = TheRegistry();
    if (registry.offers.empty()) return;
    // The key is 0 for a described class, 1 for a namespace, and one more for an offer that comes
    // last. Offers with equal keys keep their order. Fills run in this order, so a later offer can
    // replace members of an earlier one.
    std::ranges::stable_sort(registry.offers, {}, [](const Offer& offer) { return !offer.type + offer.comesLast; });
    for (const Offer& offer : std::exchange(registry.offers, {})) {
        // Offers of the same name share one class and add their fills to it.
        ScriptClass*& type = registry.byName[offer.name];
        if (!type) type = &registry.all.emplace_back();
        type->m_name = offer.name;
        type->m_isOffered = true;
        type->m_fills.push_back(offer.fill);
        if (!offer.type) continue;
        registry.byType[*offer.type] = type;
        type->m_hasObjects = true;
        type->m_fromMortal = offer.fromMortal;
        type->m_isGlobal = offer.isGlobal;
    }
}

ScriptClass& ScriptClass::Of(const std::type_info& type) {
    // Sorting comes first, or an offered type would get a second, empty class here.
    SortOffers();
    ScriptClass*& found = TheRegistry().byType[type];
    if (found) return *found;
    found = &TheRegistry().all.emplace_back();
    found->m_name = ClassName(type);
    found->m_hasObjects = true;
    return *found;
}

const ScriptClass* ScriptClass::Named(std::string_view name) {
    SortOffers();
    const auto found = TheRegistry().byName.find(name);
    return found == TheRegistry().byName.end() ? nullptr : found->second;
}

std::vector<const ScriptClass*> ScriptClass::Offered() {
    SortOffers();
    std::vector<const ScriptClass*> offered;
    for (const auto& [name, type] : TheRegistry().byName) offered.push_back(type);
    return offered;
}

const ScriptClass& ScriptClass::Of(Mortal& mortal) {
    // Decided once for each exact type. The reference stays good through the calls below, since an
    // unordered_map keeps its elements in place.
    const ScriptClass*& nearest = TheRegistry().ofMortals[&typeid(mortal)];
    if (nearest) return *nearest;
    // Several classes may accept the object. If Button, Control, Image and Widget all do, each
    // more derived one displaces its base, so Button wins in whatever order they come.
    for (const ScriptClass* type : Offered())
        if (type->FromMortal(mortal) && (!nearest || type->IsKindOf(*nearest))) nearest = type;
    if (!nearest) nearest = &Of(typeid(mortal));
    return *nearest;
}

std::string ScriptClass::WithArticle() const {
    return (m_name.find_first_of("AEIO") == 0 ? "an " : "a ") + m_name;
}

void ScriptClass::Fill() const {
    if (m_fills.empty()) return;
    auto& self = const_cast<ScriptClass&>(*this);
    // The list is emptied before the fills run, so that look-ups they make in this class come back
    // through Fill without starting them again.
    for (const auto fill : std::exchange(self.m_fills, {})) fill(self);
    self.m_indexer = FindExactly(ScriptIndexer);
    self.m_isMap = FindExactly("ContainsKey");
    // A namespace has no objects, so it gets an Instance that stands for the namespace itself,
    // unless it brings its own.
    if (m_hasObjects || m_members.contains("Instance")) return;
    ScriptMember& instance = self.Add("Instance");
    instance.isStatic = true;
    instance.get = [](ScriptCall& call) { call.result = Native::OfClass(*call.member.owner); };
}

const ScriptMember* ScriptClass::Find(std::string_view name) const {
    // The full name goes first, so a member that really ends in "Lua" or "CS" isn't hidden by its
    // shorter twin.
    const ScriptMember* member = FindExactly(name);
    const std::string_view plain = WithoutTwinSuffix(name);
    return member || plain.size() == name.size() ? member : FindExactly(plain);
}

const ScriptMember* ScriptClass::FindExactly(std::string_view name) const {
    Fill();
    // An alias is resolved once, not through further aliases, and the bases are then searched for
    // the resolved name. A class's own member hides one of its bases.
    if (const auto alias = m_aliases.find(name); alias != m_aliases.end()) name = alias->second;
    if (const auto found = m_members.find(name); found != m_members.end()) return &found->second;
    for (const Base& base : m_bases)
        if (const ScriptMember* member = base.type->FindExactly(name)) return member;
    return nullptr;
}

std::vector<std::string> ScriptClass::MemberNames() const {
    Fill();
    std::vector<std::string> names;
    for (const auto& [name, member] : m_members) names.push_back(name);
    for (const auto& [alias, name] : m_aliases) names.push_back(alias);
    for (const Base& base : m_bases) std::ranges::move(base.type->MemberNames(), std::back_inserter(names));
    return names;
}

bool ScriptClass::IsKindOf(const ScriptClass& base) const {
    if (this == &base) return true;
    Fill();
    return std::ranges::any_of(m_bases, [&](const Base& own) { return own.type->IsKindOf(base); });
}

void* ScriptClass::Upcast(void* address, const ScriptClass& base) const {
    if (this == &base) return address;
    Fill();
    // Goes up one base at a time, because each step may move the address. `address` must point to
    // an object of exactly this class.
    for (const Base& own : m_bases)
        if (void* found = own.type->Upcast(own.upcast(address), base)) return found;
    return nullptr;
}

ScriptMember& ScriptClass::Add(std::string_view name) {
    // Adding a name again resets the whole member, thunks included. The reference stays valid
    // while other members are added.
    return m_members[std::string(name)] = {.name = std::string(name), .owner = this};
}

void ScriptClass::Alias(std::string_view alias, std::string_view name) {
    m_aliases[std::string(alias)] = name;
}

void ScriptClass::AddBase(const ScriptClass& base, void* (*upcast)(void*)) {
    m_bases.push_back({&base, upcast});
}

ScriptClass& ScriptClass::Adopt(const char* name, void (*fill)(ScriptClass&)) {
    if (!m_isOffered) m_name = name;
    // Goes before the fills still waiting, so that members from an offer of the same class replace
    // these.
    m_fills.insert(m_fills.begin(), fill);
    return *this;
}
