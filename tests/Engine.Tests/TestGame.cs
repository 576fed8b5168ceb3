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
        // xunit awaits between a test's constructor and its body; left on the engine's context it would wait for ever
        var runner = SynchronizationContext.Current;
        App.Start(new AppOptions(content ?? GameFolders.Content, mData.FullName, Headless: true, Seed: 1));
        SynchronizationContext.SetSynchronizationContext(runner);
    }

    public string Data => mData.FullName;

    /// <summary>A node of the interface with a rectangle as templates write it.</summary>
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
