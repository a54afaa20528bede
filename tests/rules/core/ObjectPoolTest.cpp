/*
 * Checks an object pool's limits: how many objects it makes, how many it keeps once they are given
 * back, and when it hands out nothing.
 */
#include "core/ObjectPool.h"

#include "tests/rules/Support.h"

#include <unordered_set>

TEST(ObjectPool, GrowsToItsMaximumAndShrinksToItsMinimum) {
    ObjectPool pool;
    pool.Initialize(2, 3, [] { return Ref(Object::Create("piece")); });
    std::unordered_set<Ref<Object>> taken;
    // With three in use, the fourth call returns one already handed out, which the set counts
    // once.
    for (int i = 0; i < 4; ++i) taken.insert(pool.GetObject());
    EXPECT_EQ(taken.size(), 3u) << "the fourth is one of the three";

    for (const Ref<Object>& piece : taken) pool.GiveBackObject(piece);
    // One of the three exceeds the minimum of 2 and leaves the scene; the other two wait inactive.
    ASSERT_EQ(Scene::Roots().size(), 2u);
    for (const Object* piece : Scene::Roots()) EXPECT_FALSE(piece->Active());
    EXPECT_EQ(pool.CurrentUsedCount(), 0);
}

TEST(ObjectPool, HandsOutNothingWithoutACreatorOrAMinimum) {
    ObjectPool pool;
    EXPECT_FALSE(pool.GetObject());
    pool.Initialize(0, 3, [] { return Ref(Object::Create("piece")); });
    EXPECT_FALSE(pool.GetObject());
    EXPECT_THAT(TakeErrors(), testing::ElementsAre("The pool is null;", "The pool is null;"));
}
