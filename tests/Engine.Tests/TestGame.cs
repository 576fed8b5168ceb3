using Engine;

[assembly: CollectionBehavior(CollectionBehavior.CollectionPerAssembly)]

namespace Engine.Tests;

/// <summary>A running engine without a window; collects what it logs.</summary>
public sealed class TestGame : IDisposable
{
    public readonly List<string> Logged = [];
    readonly DirectoryInfo mData = Directory.CreateTempSubdirectory("quorrels-test");

    public TestGame(string? content = null)
    {
        Log.Written = Logged.Add;
        // The test runner gets its own synchronisation context back. The engine's works only while frames run, so the runner could wait forever.
        var runner = SynchronizationContext.Current;
        App.Start(new AppOptions(content ?? GameFolders.Content, mData.FullName, Headless: true, Seed: 1));
        SynchronizationContext.SetSynchronizationContext(runner);
    }

    public string Data => mData.FullName;

    /// <summary>Creates a node of the UI.</summary>
    /// <param name="rect">Position and size, written as in templates.</param>
    public static Node Place(string name, string rect, Node? parent = null)
    {
        var node = new Node(name, parent);
        node.Rect ??= new Rect(node);
        node.Rect.CopyFrom(Rect.Parse(rect)!);
        return node;
    }

    public void Dispose()
    {
        App.Quit();
        Log.Written = null;
        EndedGame.Delete(mData);
    }
}
