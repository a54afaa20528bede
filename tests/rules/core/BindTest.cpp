/*
 * Checks how C++ types are offered to Lua scripts, by running short scripts and comparing the text
 * of their results or errors. The types above the tests each bring a case for the binding:
 * defaults, accessors, inheritance, containers, handlers and weak references. Hall is the
 * singleton through which scripts and C++ see the same data, so the tests can change it on one
 * side and look from the other. Later tests cover lifetimes and the limits on running time, stack
 * and memory.
 */
#include "core/script/Bind.h"
#include "core/OrderedMap.h"
#include "core/Singleton.h"
#include "engine/Frame.h"
#include "engine/Object.h"
#include "tests/rules/Support.h"
#include "tests/rules/core/Scripts.h"

using testing::HasSubstr;

namespace {

enum class Rank { Low, High };

struct Sword {
    std::string Name;
    std::vector<int> Notches;
};
DESCRIBE(Sword, Name, Notches)

struct Person {
    virtual ~Person() = default;
    std::string Name;
};
DESCRIBE(Person, Name)

struct Knight : Person {
    explicit Knight(std::string name) { Name = std::move(name); }

    Rank Standing = Rank::Low;
    Vec2 Place;
    // An empty optional is nil in a script, and assigning nil empties it again.
    std::optional<int> Age;
    Sword Weapon;

    int Loyal() const { return m_loyal; }
    // A script that assigns 250 must read back 100, which proves that assignment runs the setter.
    void SetLoyal(int loyal) { m_loyal = std::min(loyal, 100); }
    // Offered through COMPUTED, so a script reads it like a field, without parentheses, and cannot
    // assign it.
    int Twice() const { return 2 * m_loyal; }
    // A script may leave out the trailing arguments: Greet('Wu') gives "Wu2!". The first one has
    // no default, yet a call without it passes an empty text and gives "2!".
    std::string Greet(std::string_view whom, int times = 2, bool loud = true) const {
        return std::string(whom) + std::to_string(times) + (loud ? "!" : ".");
    }
    // A refusal reaches the script as two results, False and the reason; success is the single
    // result True.
    Outcome Pay(int gold) { return gold > 5 ? Outcome::Refused("too much") : Outcome{}; }
    // The exception must turn into a script error that pcall can catch.
    void Fall() { throw std::logic_error("he fell"); }
    // The returned reference has to become the very same script value, not a second wrapper, as
    // rawequal checks.
    Knight& Self() { return *this; }
    static int Add(int a, int b = 10) { return a + b; }

private:
    int m_loyal = 0;
};
DESCRIBE(Knight, Standing, Place, Age, Weapon, Loyal, Greet, Pay, Fall, Self, Add)
COMPUTED(Knight, Twice)

struct Lamp : Component {
    int Light = 1;
};
DESCRIBE(Lamp, Light)
struct UnofferedLamp : Lamp {};

struct Hall : Singleton<Hall> {
    std::vector<std::string> Names{"a", "b"};
    // Scripts cannot add nil here. An element keeps its full type: a Knight taken from this list
    // of Person still answers Greet.
    std::vector<Shared<Person>> People;
    std::vector<Sword> Rack;
    OrderedMap<std::string, Sword> Armoury{{"z", {"Zed"}}, {"a", {"Axe"}}};
    OrderedMap<int, int> Prices;
    Ref<Component> Lit;
    Handler<int, const std::string&> OnCall, OnOther;

    Sword* Find(const std::string& key) { return Armoury.Find(key); }
    // Being const, it gives the script a sword that can only be read and that keeps its values
    // from the time of the call, whereas the result of Find follows the entry in the map.
    const Sword* Look(const std::string& key) const { return Armoury.Find(key); }
    const std::vector<std::string>& Shown() const { return Names; }
    // The pointer is used unchecked, so the binding has to refuse nil before the call.
    std::string NameOf(const std::shared_ptr<Person>& person) const { return person->Name; }
    // Has no default for the second number, but a script may omit it and it counts as 0: Sum({ 1,
    // 2 }) gives 3.
    int Sum(const std::vector<int>& numbers, int more) const { return numbers.at(0) + numbers.at(1) + more; }
    void Listen(Handler<int, const std::string&> handler) { OnCall = std::move(handler); }
    void Ring() { OnCall(1, "x"); }
    bool Ask(std::function<bool(int)> test) { return test(3); }
};
DESCRIBE(Hall, Names, People, Rack, Armoury, Prices, Lit, OnCall, OnOther, Find, Look, Shown, NameOf, Sum, Listen, Ring,
         Ask)

namespace Yard {
int Horses = 3;
constexpr const char* Motto = "on";
int Scale(int number, int factor = 2) {
    return number * factor;
}
} // namespace Yard

struct Case {
    const char *source, *answer;
};

// Runs each script as one line with a fresh Knight named Li in k. Several results are joined by
// commas. For an expected error the 7 characters of "error: " are cut off and the rest only has to
// occur somewhere after the position. Cases run in order and share globals and Hall, so a later
// one may build on an earlier one.
void Expect(std::initializer_list<Case> cases) {
    for (const auto [source, answer] : cases) {
        const std::string got = Evaluate(std::string("local k = Knight('Li') ") + source);
        if (std::string_view(answer).starts_with("error: "))
            EXPECT_THAT(got, testing::AllOf(testing::StartsWith("error: test.lua:1: "), HasSubstr(answer + 7)))
                << source;
        else
            EXPECT_EQ(got, answer) << source;
    }
}

} // namespace

SCRIPT_MORE(Knight) {
    script.Constructor<Knight, std::string>();
    script.Constant("High", Rank::High);
    script.Alias("Hail", "Greet");
}
SCRIPT_CLASS(Sword)
SCRIPT_CLASS(Person)
SCRIPT_CLASS(Knight, Person)
SCRIPT_CLASS(Lamp)
SCRIPT_CLASS(Hall)
SCRIPT_NAMESPACE(Yard, Horses, Motto, Scale)
SCRIPT_MORE(Hall) {
    // A free function can join a class. Called with a colon on the instance, it gets only the
    // numbers: Hall.Instance:Scale(2, 2) is 4.
    script.Add("Scale", Yard::Scale);
}

// Shows the conversions between both sides. A text such as '12' serves as a number, and a plain
// table with x and y serves as a vector: (1, 2) * 2 plus (1, 1) is (3, 5). Coordinates of 1e30 are
// held to a thousand million. Members of a singleton can be called on the class with a dot or a
// colon, or on its instance.
TEST(Bind, FieldsAndFunctions) {
    Expect({
        {"k.Loyal = 250 return k.Name, k.Loyal, k.Twice", "Li,100,200"},
        {"k.Standing = Knight.High k.Loyal = '12' return k.Standing, k.Loyal", "1,12"},
        {"local none = k.Age k.Age = 30 local some = k.Age k.Age = nil return none, some, k.Age", "nil,30,nil"},
        {"k.Place = Vector2(1, 2) * 2 + { x = 1, y = 1 } return k.Place.x, k.Place == Vector3.New(3, 5)", "3,True"},
        {"k.Place = Vector3(1e30, -1e30) return k.Place.x, k.Place.y", "1000000000,-1000000000"},
        {"return k:Greet('Wu'), k:GreetLua('Wu', 3), k:Hail(7, 1, false), k:Greet()", "Wu2!,Wu3!,71.,2!"},
        {"return Knight.Add(1), Knight.Add(1, 2), k:Add(1, 2)", "11,3,3"},
        {"return (k:Pay(1)), k:Pay(9)", "True,False,too much"},
        {"return rawequal(k:Self(), k)", "True"},
        {"Yard.Horses = Yard.Horses + 1 return Yard.Motto, Yard.Scale(Yard.Horses), Yard.Instance:Scale(1, 5)",
         "on,8,5"},
        {"return Hall.Instance:Sum({ 1, 2 }), Hall.Sum({ 1, 2 }, 1), Hall:Sum({ 1, 2 }, 2)", "3,4,5"},
        {"return Hall.Instance:Scale(2, 2), Hall.Scale(2, 3), Hall.Ask(function(n) return n == 3 end)", "4,6,True"},
    });
    // The script raised the variable from 3 to 4. It is a global of the process, so the old value
    // is put back for whatever runs next.
    EXPECT_EQ(std::exchange(Yard::Horses, 3), 4);
}

// A message names the member or argument and what was given. Numbers that an int cannot hold, such
// as 2^40 or the NaN from 0 / 0, are refused rather than converted, and a division by zero may not
// put infinity into a vector.
TEST(Bind, MistakesAreErrorsThatSayWhat) {
    Expect({
        {"return k.Loyl", R"(error: Knight has no member "Loyl"; did you mean "Loyal"?)"},
        {"k.Twice = 1", "error: Twice of a Knight can only be read"},
        {"k.Place.x = 1", "error: can only be read"},
        {"k.Loyal = nil", "error: Knight.Loyal: expected a number, got nil"},
        {"k.Loyal = 2^40", "error: out of range"},
        {"k.Loyal = 0 / 0", "error: out of range"},
        {"k.Place = Vector3.one / 0", "error: not finite"},
        {"k:Greet('a', 'many')", R"(error: Knight.Greet: argument 2: expected a number, got the text "many")"},
        {"k.Greet('a')", "error: call it with a colon"},
        {"k.Greet(k.Weapon)", "error: call it with a colon"},
        {"return Knight.Loyal", "error: not the class"},
        {"k:Fall()", "error: he fell"},
        {"Hall.NameOf(nil)", "error: argument 1: expected a value, got nil"},
        {"Hall.NameOf(k.Weapon)", "error: expected a Person, got a Sword"},
        {"Hall.Listen(3)", "error: expected a function"},
        {"return pcall(k.Fall, k)", "False,test.lua:1: he fell"},
    });
}

// Lists count from 0. The first case turns a, b into a, b, c, then o, a, b, c, then o, b, c and at
// last o, B, c, which the next cases read. Adding a list to itself must double it once, from 2 to
// 4. Removing "a" while walking over z, a and k must leave two steps, z and k.
TEST(Bind, ListsAndMapsAreLive) {
    Expect({
        {"local n = Hall.Names n:Add('c') n:Insert(0, 'o') n:Remove('a') n[1] = 'B' return n.Count, #n, n[0]", "3,3,o"},
        {"local s = '' for i, v in ipairs(Hall.Names) do s = s .. i .. v end return s", "0o1B2c"},
        {"return Hall.Names:IndexOf('c'), Hall.Names:Contains('a'), table.concat(Hall.Names:ToTable())", "2,False,oBc"},
        {"return Hall.Names[3]", "error: lists count from 0"},
        {"Hall.Shown():Add('x')", "error: can only be read"},
        {"Hall.People:Add(nil)", "error: got nil"},
        {"Hall.People:Add(k) return Hall.People[0]:Greet('a'), ({ [k] = 1 })[Hall.People[0]], Hall.NameOf(k)",
         "a2!,1,Li"},
        {"k.Weapon.Notches = { 4, 5 } k.Weapon.Notches:AddRange(k.Weapon.Notches) return #k.Weapon.Notches", "4"},
        {"local s = '' for key, v in pairs(Hall.Armoury) do s = s .. key .. v.Name end return s", "zZedaAxe"},
        {"Hall.Armoury.z.Name = 'New' Hall.Armoury.k = k.Weapon return Hall.Armoury.x, #Hall.Armoury", "nil,3"},
        {"local n = 0 for key in pairs(Hall.Armoury) do Hall.Armoury:Remove('a') n = n + 1 end return n", "2"},
        {"Hall.Prices = { [7] = 1 } Hall.Prices:Add(8, 2) Hall.Prices[7] = nil return Hall.Prices.Keys[0]", "8"},
        {"Hall.Prices:Add(8, 3)", "error: the key is taken"},
    });
    // The scripts must have changed the C++ containers themselves and not copies.
    EXPECT_THAT(Hall::Instance().Names, testing::ElementsAre("o", "B", "c"));
    EXPECT_EQ(Hall::Instance().Armoury["z"].Name, "New");
    EXPECT_EQ(ToValue(Hall::Instance().Names).Items(), (Values{"o", "B", "c"}));
}

TEST(Bind, WhatAScriptKeepsNeverLeadsToFreedMemory) {
    Hall::Instance().Rack = {{"Old", {1}}};
    // These names are globals on purpose, so that they outlast this script and are used again
    // after the reset.
    Evaluate("found, looked, notches = Hall.Find('z'), Hall.Look('z'), Hall.Rack[0].Notches "
             "names, weapon = Hall.Names, Knight('Li').Weapon weapon.Name = 'Kept' collectgarbage()");
    // Everything found before now belongs to a Hall that is gone. What can be looked up again, the
    // list of names and the entry "z", leads to the new Hall. The new Rack is empty, so the
    // notches must report that they no longer exist.
    Hall::Reset();
    Hall::Instance().Armoury["z"].Name = "Reloaded";
    Hall::Instance().Names = {"n"};
    Expect({
        {"return found.Name, looked.Name, names[0], weapon.Name", "Reloaded,Zed,n,Kept"},
        {"looked.Name = 'x'", "error: can only be read"},
        {"return notches[0]", "error: no longer exists"},
        {"Hall.Armoury:Clear() return found.Name", "error: this Sword no longer exists"},
        {"local weak = setmetatable({ [Knight('x')] = 1 }, { __mode = 'k' }) collectgarbage() "
         "return next(weak).Name",
         "error: was collected"},
    });
}

// Else the code that has called the script would go on with freed memory.
TEST(Bind, WhatAScriptTakesAwayLivesUntilTheFrameEnds) {
    // In the second script Lua also holds the person for a while, so letting go has to be delayed
    // for its reference as well as for the list.
    for (const char* script :
         {"Hall.People:Clear()", "last = Hall.People[0] Hall.People:Clear() last = nil collectgarbage()"}) {
        // Watches the person without keeping it alive, so that expired() tells exactly when the
        // last owner let go.
        const std::weak_ptr<Person> person = Hall::Instance().People.emplace_back(std::make_shared<Knight>("Li"));
        EXPECT_EQ(Evaluate(script), "");
        EXPECT_FALSE(person.expired()) << script;
        Frame::Step();
        EXPECT_TRUE(person.expired()) << script;
    }
}

TEST(Bind, ObjectsAndComponentsAreHeldWeakly) {
    Object& object = Object::Create("Lamp");
    // This type is not offered to scripts, so it appears there as its nearest offered base, Lamp.
    Hall::Instance().Lit = object.AddComponent<UnofferedLamp>();
    Expect({
        {"lamp = Hall.Lit owner = lamp.Owner lamp.Light = 5 return tostring(lamp), owner.Name", "Lamp,Lamp"},
        {"return rawequal(owner:GetComponent('Lamp'), lamp), owner:GetComponent('Button')", "True,nil"},
        {"Object.Create('Wick', owner).Position = Vector3(1, 2) return Object.Find('Lamp/Wick').Position.y", "2"},
        {"Hall.Lit = owner", "error: expected a Component, got an Object"},
    });
    EXPECT_EQ(object.Get<Lamp>()->Light, 5);
    object.Destroy();
    Frame::Step();
    // A new object may be given the same memory. The old script values must still report that
    // theirs is gone and not reach this one.
    Object::Create("Successor").AddComponent<Lamp>();
    Expect({
        {"return Hall.Lit, Object.IsAlive(owner)", "nil,False"},
        {"return lamp.Light", "error: this Lamp no longer exists"},
        {"Object.Create('x', owner)", "error: no longer exists"},
    });
}

TEST(Bind, ScriptFunctionsAreHandlers) {
    Hall& hall = Hall::Instance();
    // Hear stores the number of its arguments too, because the length of a table with nil inside
    // is not reliable.
    Evaluate("function Hear(...) Heard = { n = select('#', ...), ... } end Hall.Listen(Hear) Hall.OnOther = Hear");
    EXPECT_TRUE(hall.OnCall.IsScript());
    // Two handlers made from the same Lua function must compare equal, though each was converted
    // separately.
    EXPECT_EQ(hall.OnCall, hall.OnOther);
    hall.OnCall(4, "four");
    EXPECT_EQ(Evaluate("return unpack(Heard)"), "4,four");
    // Arguments given along with the function replace those of the call: Ring passes 1 and "x",
    // but Hear receives a, nil and 3.
    EXPECT_EQ(Evaluate("Hall.ListenLua(Hear, { 'a', nil, 3 }) Hall.Ring() return unpack(Heard, 1, Heard.n)"),
              "a,nil,3");

    Evaluate("Hall.Listen(function()\n error('broken') end)");
    EXPECT_NE(hall.OnCall, hall.OnOther);
    EXPECT_FALSE(hall.OnCall(0, ""));
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(HasSubstr("test.lua:2: broken")));

    ScriptRuntime::Reset();
    EXPECT_FALSE(hall.OnOther) << "it ends with its scripts";
}

// Each ring keeps the clock busy for 0.45 seconds, 0.9 in all, spent in native code and not in the
// script. The script must still finish.
TEST(Bind, OneSlowNativeFunctionDoesNotStopItsScript) {
    Hall::Instance().OnCall = [] {
        for (const std::clock_t end = std::clock() + CLOCKS_PER_SEC * 0.45; std::clock() < end;) {
        }
    };
    EXPECT_EQ(Evaluate("Hall.Ring() Hall.Ring() return 1"), "1");
}

TEST(Bind, NativeCodeBetweenScriptsLiftsNoLimit) {
    // Both the handler and the loop that rings it are endless. Stopping the inner one must not
    // give the outer one a new allowance, and only one error may be logged however often it rings.
    EXPECT_THAT(Evaluate("Hall.Listen(function() while true do end end) while true do Hall.Ring() end"),
                HasSubstr("runs too long"));
    EXPECT_EQ(TakeErrors().size(), 1);
    ScriptRuntime::Instance().ForgetScripts(); // or the handlers of the stopped file stay silent
    // Every level passes through a new coroutine and a native call, so the depth has to be counted
    // across all of them to end in an error before the real stack is used up.
    EXPECT_THAT(Evaluate("local function f() return coroutine.wrap(function() return Hall.Ask(f) end)() end f()"),
                HasSubstr("stack overflow"));
    // The memory grows in a C++ list, outside of Lua's own heap, and must be limited all the same.
    // The next script doubles the list at each step, so few steps would be enough to exhaust
    // memory.
    EXPECT_THAT(Evaluate("local s = ('x'):rep(6e4) while true do Hall.Names:Add(s) end"), HasSubstr("was stopped"));
    EXPECT_THAT(Evaluate("while true do Hall.Names:AddRange(Hall.Names) end"), HasSubstr("was stopped"));
    EXPECT_LT(Hall::Instance().Names.size(), 1000);
    ScriptRuntime::Instance().ForgetScripts();
    // Lua cannot suspend a coroutine across the native call of Ask, so the yield must end as an
    // error.
    EXPECT_THAT(Evaluate("coroutine.wrap(function() Hall.Ask(function() coroutine.yield() end) end)()"),
                HasSubstr("attempt to yield"));
}
