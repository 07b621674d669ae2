/*
 * Pools lend copies of an original object and take them back, and these tests follow copies
 * through that round: made ahead, handed out, returned, delayed or destroyed. The fixture sets up
 * one pool in a running engine, and containers and keyed pools are then laid over such pools to
 * find them by name or number. Two further groups check the helpers that walk a scene tree and the
 * ticker that calls objects on each frame. Time passes through RunFrame and RunFor, so a count or
 * parent is looked at after the frame that should have changed it.
 */
#include "core/pools/ObjectPool.h"

#include <gtest/gtest.h>

#include "../engine/frame/TestEngine.h"
#include "core/SceneObjectUtils.h"
#include "core/Ticker.h"
#include "core/pools/KeyedPrefabPools.h"
#include "engine/base/Error.h"

namespace hearth {
namespace {

struct ObjectPoolTest : testing::Test {
    // Members are built in the order they are declared. The engine comes first because the objects
    // below go into its scene, and the pool comes last because its setup already reads the
    // original.
    TestEngine test;
    SceneObject& original = Scene::Get().Make("coin");
    SceneObject& poolObject = Scene::Get().Make("pool");
    ObjectPool& pool = poolObject.Add<ObjectPool>([this](ObjectPool& p) {
        p.original = &original;
        p.precreatedInstances = 2;
    });
};

TEST_F(ObjectPoolTest, HandsOutWaitingCopiesAndTakesEachBackOnce) {
    test.engine.RunFrame();
    EXPECT_EQ(pool.IdleCount(), 2);
    SceneObject& a = pool.GetObject();
    pool.GetObject();
    // Two copies were waiting, so the third request makes the pool create another instead of
    // failing.
    pool.GetObject();
    EXPECT_EQ(pool.IdleCount(), 0);
    int returns = 0;
    a.Get<PooledObject>()->OnReturn.Add([&](SceneObject&) { ++returns; });
    a.GetTransform().SetLocalPosition({5, 5});
    a.GetTransform().SetLocalScale(3);
    pool.ReturnObject(a);
    // The second return of the same object changes nothing: one idle copy and one OnReturn call,
    // not two.
    pool.ReturnObject(a);
    EXPECT_EQ(pool.IdleCount(), 1);
    EXPECT_EQ(returns, 1);
    EXPECT_EQ(&pool.GetObject(), &a);
    EXPECT_EQ(a.GetTransform().LocalPosition(), Vector3());
    EXPECT_EQ(a.GetTransform().LocalScale().x, 1);
    // Three copies exist by now, the two made ahead and the third, and all of them are out.
    pool.ReturnAll();
    EXPECT_EQ(pool.IdleCount(), 3);
    EXPECT_TRUE(pool.ActiveObjects().empty());
}

TEST_F(ObjectPoolTest, ADelayedReturnWaitsWhileTheCopyIsHiddenAndIsDroppedByAnEarlierOne) {
    SceneObject& window = Scene::Get().Make("window");
    SceneObject& copy = pool.GetObject(true, &window);
    test.engine.RunFrame(0.1);
    copy.Get<PooledObject>()->ReturnAfter(1);
    window.SetActive(false);
    // Two seconds pass for a delay of one, but the copy sits in a hidden window and its countdown
    // must not end there.
    test.engine.RunFor(2, 0.5);
    EXPECT_EQ(copy.Parent(), &window);
    window.SetActive(true);
    test.engine.RunFrame(0.1);
    EXPECT_EQ(copy.Parent(), &poolObject);

    SceneObject& again = pool.GetObject(true, &window);
    again.Get<PooledObject>()->ReturnAfter(1);
    again.Get<PooledObject>()->Return();
    // Getting the same copy again is what makes this a test: a countdown left from its former use
    // would now pull it out of the window.
    ASSERT_EQ(&pool.GetObject(true, &window), &again);
    test.engine.RunFor(2, 0.5);
    EXPECT_EQ(again.Parent(), &window);
}

TEST_F(ObjectPoolTest, DestroysWhatItDidNotMakeAndOutlivesDestroyedCopies) {
    SceneObject& stranger = Scene::Get().Make("stranger");
    const Ref<SceneObject> reference = &stranger;
    pool.ReturnObject(stranger);
    EXPECT_FALSE(reference);
    SceneObject& copy = pool.GetObject();
    pool.ReturnObject(copy);
    // This copy is destroyed while it waits in the pool, the next one while it is lent out. The
    // pool must hand out a usable copy after both.
    copy.Destroy();
    test.engine.RunFrame();
    pool.GetObject().Destroy();
    pool.ReturnAll();
    EXPECT_TRUE(pool.GetObject().IsActive());
}

TEST_F(ObjectPoolTest, AContainerFindsPoolsByTheNamesOfTheirOriginals) {
    ObjectPoolContainer& container = Scene::Get().Make("all").Add<ObjectPoolContainer>();
    container.CreatePoolFor(original, 1);
    EXPECT_TRUE(container.HasPool("coin"));
    EXPECT_TRUE(container.GetObject("coin"));
    EXPECT_FALSE(container.GetObject("moon"));

    KeyedPrefabPools<int> keyed(poolObject, &container, "numbers");
    keyed.CreatePoolOf(7, original, 1);
    EXPECT_TRUE(keyed.GetObjectOf(7));
    EXPECT_FALSE(keyed.HasPoolOf(8));
    // No number was given for this name, so the keyed pools have to ask the container behind them.
    // Without a container the same request throws.
    EXPECT_TRUE(keyed.GetObject("coin"));
    EXPECT_THROW(KeyedPrefabPools<int>(poolObject, nullptr, "alone").GetObject("coin"), Error);
}

TEST(SceneObjectUtils, ReachesAWholeTree) {
    TestEngine test;
    SceneObject& house = Scene::Get().Make("house");
    SceneObject& lamp = Scene::Get().Make("lamp", &Scene::Get().Make("kitchen", &house));
    SceneObjectUtils::SetLayerRecursively(house, 2);
    EXPECT_EQ(lamp.Layer(), 2);
    EXPECT_EQ(SceneObjectUtils::FindDeep(house.GetTransform(), "lamp"), &lamp.GetTransform());
    EXPECT_EQ(SceneObjectUtils::FindDeep(house.GetTransform(), "stove"), nullptr);
    EXPECT_EQ(SceneObjectUtils::TransformPath(lamp.GetTransform()), "house/kitchen/lamp");
    house.Add<ObjectPool>();
    EXPECT_TRUE(SceneObjectUtils::FirstComponentInParents<ObjectPool>(lamp, true));
    house.GetTransform().SetPosition({5, 0});
    SceneObject& street = Scene::Get().Make("street");
    street.GetTransform().SetPosition({3, 0});
    // The copy keeps its place in the world. Under a street at 3 it stands at 5, where the house
    // is, and not at 3 + 5 = 8.
    const auto copy = SceneObjectUtils::InstantiateAndGet<ObjectPool>(house, &street, true);
    EXPECT_EQ(copy->GetTransform().Position(), Vector3(5, 0));
}

TEST(Ticker, GoesOnPastOneThatFails) {
    struct Counter : ITickable {
        int ticks = 0;
        bool fails = false;
        void Tick(float) override {
            ++ticks;
            if (fails) throw Error("no");
        }
    };
    TestEngine test;
    Counter bad, good;
    bad.fails = true;
    Ticker ticker;
    ticker.Add(bad);
    ticker.Add(good);
    // The object was added twice to one shared ticker and is called twice a frame, so two frames
    // give it 4 ticks. The failing one before it gets its 2 and doesn't hold up the others.
    Ticker().Add(good);  // finds the same object again
    test.engine.RunFrame(0.1);
    test.engine.RunFrame(0.1);
    EXPECT_EQ(bad.ticks, 2);
    EXPECT_EQ(good.ticks, 4);
}

}  // namespace
}  // namespace hearth
