/*
 * Takes a pool of square frames through its life, from creation through spawning and recycling to
 * destruction. A round frame, spawned without creating a pool first, shows that recycling one
 * template leaves copies of the other alone.
 */
using Engine;
using VelMora.Core;

namespace Client.Tests;

public sealed class ObjectPoolTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void The_object_pool_reuses_recycled_copies_and_skips_destroyed_ones()
    {
        var square = Content.Get<Template>("TourFrameSquare")!;
        var round = Content.Get<Template>("TourFrameRound")!;
        ObjectPool.CreatePool(square, 3);
        // The template has a pool already, so this does nothing.
        ObjectPool.CreatePool(square, 5);
        Assert.Equal((3, 0), (ObjectPool.CountPooled(square), ObjectPool.CountSpawned(square)));
        Assert.DoesNotContain(ObjectPool.GetPooled(square), copy => copy.IsActive);

        var parent = new Node("parent");
        var other = ObjectPool.Spawn(round);
        ObjectPool.GetPooled(square)[0].Destroy();
        // The destroyed copy stays in the list until the next spawn.
        var second = ObjectPool.GetPooled(square)[1];
        // Spawning passes over the destroyed first copy, takes the second, and both activates it
        // and moves it below the parent.
        var shown = ObjectPool.Spawn(square, parent);
        Assert.Equal((second, parent, true), (shown, shown.Parent, shown.IsActive));

        ObjectPool.RecycleAll(square);
        Assert.Equal((false, true), (shown.IsActive, ObjectPool.IsSpawned(other)));
        // RecycleAll has already put this copy back, so this is the second time.
        ObjectPool.Recycle(shown);
        Assert.False(shown.IsAlive(), "A copy that is recycled twice should be destroyed");
        ObjectPool.DestroyAll(square);
        // The round copy is still spawned, so it doesn't count as pooled.
        Assert.Equal((0, 0), (ObjectPool.CountPooled(square), ObjectPool.CountAllPooled()));
    }
}
