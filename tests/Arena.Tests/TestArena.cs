using Engine;

[assembly: CollectionBehavior(CollectionBehavior.CollectionPerAssembly)]

namespace Tests;

/// <summary>Runs the engine without a window for tests of the arena, and collects what is logged.</summary>
public sealed class TestArena : IDisposable
{
    public readonly List<string> Logged = [];
    readonly DirectoryInfo mData = Directory.CreateTempSubdirectory("quorrels-arena");

    public TestArena(int seed = 1)
    {
        Log.Written = Logged.Add;
        // The test runner gets its own synchronisation context back. The engine's works only while frames run, so the runner could wait forever.
        var runner = SynchronizationContext.Current;
        App.Start(new AppOptions(GameFolders.Content, mData.FullName, Headless: true, Seed: seed));
        SynchronizationContext.SetSynchronizationContext(runner);
    }

    public void Dispose()
    {
        App.Quit();
        Log.Written = null;
        EndedGame.Delete(mData);
    }
}
