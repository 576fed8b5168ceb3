using Microsoft.Extensions.DependencyInjection;
using Server.Tests.Rooms;

namespace Server.Tests;

/// <summary>The account services of a server, called directly and with a clock that the test moves.</summary>
class StagedBackend : IDisposable
{
    readonly string mFolder = Directory.CreateTempSubdirectory("quorrels-").FullName;
    readonly ManualTime mMachine = new();
    ServiceProvider mParts;

    public StagedBackend()
    {
        mParts = Start();
        Began = Now;
    }

    public long Began { get; }
    public long Now => The<ServerClock>().UtcSeconds;

    /// <summary>Time by which the date of the server's computer is put forward.</summary>
    public TimeSpan Ahead { set => mMachine.Ahead = value; }

    public T The<T>() where T : notnull => mParts.GetRequiredService<T>();

    public void Wait(int days) => Wait(TimeSpan.FromDays(days));

    public void Wait(TimeSpan time)
    {
        mMachine.Jump(time);
        // The server's clock is held, so it doesn't follow by itself.
        The<ServerClock>().Pass(time);
    }

    public void StartAgain()
    {
        mParts.Dispose();
        mParts = Start();
    }

    public void Dispose()
    {
        mParts.Dispose();
        Directory.Delete(mFolder, recursive: true);
    }

    ServiceProvider Start()
    {
        // Players whose calls have cost the server too much have to wait, but not while the clock is held.
        var clock = new ServerClock(speed: 1, mMachine);
        clock.Hold();
        var parts = new ServiceCollection();
        parts.AddBackend(new LocalServerOptions { DataFolder = mFolder, ContentFolder = GameFolders.Content, Seed = 7 }, clock);
        var server = parts.BuildServiceProvider();
        server.LoadBackend();
        return server;
    }
}
