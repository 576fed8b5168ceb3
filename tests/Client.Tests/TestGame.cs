using System.Runtime.CompilerServices;
using Engine;

// One game runs at a time. Tests that need none have a collection of their own and run beside it.
[assembly: CollectionBehavior(CollectionBehavior.CollectionPerAssembly)]

namespace Client.Tests;

/// <summary>The game without a window and without a server.</summary>
public sealed class TestGame : IDisposable
{
    readonly DirectoryInfo mData = Directory.CreateTempSubdirectory("quorrels-client-");

    public TestGame(string? content = null) => App.Start(new AppOptions(content ?? GameFolders.Content, mData.FullName, Headless: true, Seed: 1));

    /// <summary>For the constructor of a test class: the runner awaits after it, and left on the engine's context it would wait for ever.</summary>
    public static TestGame BeforeTest(string? content = null)
    {
        var runner = SynchronizationContext.Current;
        var game = new TestGame(content);
        SynchronizationContext.SetSynchronizationContext(runner);
        return game;
    }

    /// <summary>Calls as the game does in a frame: what it awaits there goes on in a later one, not when the test has ended.</summary>
    public static void CallInFrame(Action call)
    {
        var runner = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(App.Frames);
        call();
        SynchronizationContext.SetSynchronizationContext(runner);
    }

    /// <summary>All that lies over every scene, such as the stack of screens; nobody signs in.</summary>
    public static void Boot()
    {
        ServerAddress.Known = new TaskCompletionSource().Task;
        Scenes.Load("Scene_Boot");
        App.Advance(0.05f);
        Quorrels.Elements.Find("BootPanel")!.Active = false;
    }

    /// <summary>Nobody answers any more, not even another game's server that happens to run on this computer.</summary>
    public static void GoOffline()
    {
        NetworkTrouble.Off = true;
        Device.Network = Network.None;
    }

    /// <summary>Runs frames until it is done; a fault if that takes long.</summary>
    public static T Wait<T>(Task<T> work, [CallerArgumentExpression(nameof(work))] string what = "")
    {
        for (var i = 0; i < 5000 && !work.IsCompleted; i++)
        {
            App.Advance(0.02f);
            // What is read on another thread needs real time.
            if (i > 100) Thread.Sleep(2);
        }
        return work.IsCompleted ? work.GetAwaiter().GetResult() : throw new TimeoutException($"{what} has not ended");
    }

    /// <summary>Runs frames until it has happened, slowly enough for what other threads read meanwhile; a fault if it never does.</summary>
    public static void Until(Func<bool> happens, [CallerArgumentExpression(nameof(happens))] string what = "")
    {
        for (var i = 0; !happens(); i++)
        {
            Assert.True(i < 3000, $"It never came to {what}");
            App.Advance(0.02f);
            Thread.Sleep(2);
        }
    }

    public void Dispose()
    {
        App.Quit();
        (NetworkTrouble.Off, NetworkTrouble.LossPercent) = (false, 0);
        (ServerAddress.Current, ServerAddress.Known) = (new ServerAddress("localhost"), Task.CompletedTask);
        EndedGame.Delete(mData);
    }
}
