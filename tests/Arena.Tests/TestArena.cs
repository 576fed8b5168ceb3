using Engine;

[assembly: CollectionBehavior(CollectionBehavior.CollectionPerAssembly)]

namespace Tests;

/// <summary>A running arena without a window; collects what it logs.</summary>
public sealed class TestArena : IDisposable
{
    public readonly List<string> Logged = [];
    readonly DirectoryInfo mData = Directory.CreateTempSubdirectory("quorrels-arena");

    public TestArena(int seed = 1)
    {
        Log.Written = Logged.Add;
        // xunit awaits between a test's constructor and its body, which would never continue on the engine's synchronisation context.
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
