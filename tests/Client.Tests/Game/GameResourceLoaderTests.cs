/*
 * Checks that a GameResourceLoader whose map address leads nowhere still loads the map once the
 * address is right, and makes the map and the sound only once.
 */
using Arena;
using Engine;
using QZ.Core;

namespace Client.Tests;

public sealed class GameResourceLoaderTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void The_resources_of_a_map_are_requested_until_they_are_loaded()
    {
        var map = new Node("Map").Add<MapView>();
        // Inactive until the loader's fields are set, so that it doesn't start without them.
        var scene = new Node("Scene") { Active = false };
        var loader = scene.Add<GameResourceLoader>();
        loader.mMap = map;
        loader.mapAddress = "nowhere";
        loader.soundAddress = "sound_jb";
        scene.Active = true;
        TestGame.Until(() => loader.soundObject != null);
        Assert.False(loader.HasInstantiatedResources);

        loader.mapAddress = "map_jb";
        TestGame.Until(() => loader.HasInstantiatedResources);
        // Gives a loader that goes on requesting time to make a second copy, which the checks
        // below would find.
        App.Advance(3);
        Assert.Single(map.Node.Children, node => node.Name == "map_jb");
        Assert.Single(scene.Children);
    }
}
