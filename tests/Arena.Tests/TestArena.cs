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
        // Between a test's constructor and its body, xunit awaits a task. On the engine's synchronisation context, it would never continue.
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
