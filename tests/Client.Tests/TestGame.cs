using System.Runtime.CompilerServices;
using Engine;

// Only one game can run at a time. Test classes of the same collection run one after the other.
[assembly: CollectionBehavior(CollectionBehavior.CollectionPerAssembly)]

namespace Client.Tests;

/// <summary>The game without a window and without a server.</summary>
public sealed class TestGame : IDisposable
{
    /// <summary>The date on which each game begins, so that the day of a test run doesn't matter.</summary>
    static readonly DateTime sDate = new(2026, 1, 1, 12, 0, 0, DateTimeKind.Utc);

    readonly DirectoryInfo mData = Directory.CreateTempSubdirectory("quorrels-client-");

    public TestGame(string? content = null) =>
        App.Start(new AppOptions(content ?? GameFolders.Content, mData.FullName, Headless: true, Seed: 1, Date: sDate));

    /// <summary>
    /// Starts the game in the constructor of a test class, but leaves the test runner its own synchronisation context. The engine's works only while frames
    /// run, so the runner could wait forever.
    /// </summary>
    public static TestGame BeforeTest(string? content = null)
    {
        var runner = SynchronizationContext.Current;
        var game = new TestGame(content);
        SynchronizationContext.SetSynchronizationContext(runner);
        return game;
    }

    /// <summary>Calls the action as a frame would: if the action awaits something, it continues in a later frame.</summary>
    public static void CallInFrame(Action call)
    {
        var runner = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(App.Frames);
        call();
        SynchronizationContext.SetSynchronizationContext(runner);
    }

    /// <summary>Loads what all scenes share, such as the stack of screens. Nobody is signed in.</summary>
    public static void Boot()
    {
        // This task never ends, so the game waits for the address of its server and doesn't sign in.
        ServerAddress.Ready = new TaskCompletionSource().Task;
        Scenes.Load("Scene_Boot");
        App.Advance(0.05f);
        Quorrels.Elements.Find("BootPanel")!.Active = false;
    }

    /// <summary>Lets all calls to servers fail, even if another game's server happens to run on this computer.</summary>
    public static void GoOffline()
    {
        NetworkTrouble.IsOffline = true;
        Device.Network = Network.None;
    }

    /// <summary>
    /// Creates the managers that run endless loops from their first use on. Call this before a test: if the test began the loops, the test runner would wait
    /// for their end.
    /// </summary>
    public static void StartManagers() => CallInFrame(() =>
    {
        _ = VelMora.Core.GameTimerManager.Instance;
        _ = PollRequestManager.GetInstance();
        _ = GameManager.GetInstance();
    });

    /// <summary>Runs frames until the task has ended, and returns its result. Throws if that takes too long or the task has failed.</summary>
    public static T Wait<T>(Task<T> work, [CallerArgumentExpression(nameof(work))] string what = "")
    {
        Wait((Task)work, what);
        return work.GetAwaiter().GetResult();
    }

    /// <summary>Runs frames until the task has ended. Throws if that takes too long or the task has failed.</summary>
    public static void Wait(Task work, [CallerArgumentExpression(nameof(work))] string what = "")
    {
        for (var i = 0; i < 5000 && !work.IsCompleted; i++)
        {
            App.Advance(0.02f);
            // Loading on other threads needs real time.
            if (i > 100) Thread.Sleep(2);
        }
        if (!work.IsCompleted) throw new TimeoutException($"{what} has not ended");
        work.GetAwaiter().GetResult();
    }

    /// <summary>Runs frames until the condition holds, slowly enough for other threads to load content. Fails if that takes too long.</summary>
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
        NetworkTrouble.IsOffline = false;
        NetworkTrouble.LossPercent = 0;
        ServerAddress.Current = new ServerAddress("localhost");
        ServerAddress.Ready = Task.CompletedTask;
        EndedGame.Delete(mData);
    }
}
