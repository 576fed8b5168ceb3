using Microsoft.Extensions.DependencyInjection;
using Server.Tests.Rooms;

namespace Server.Tests;

/// <summary>All desks of a server without any line to them, and with a calendar that jumps.</summary>
class StagedBackend : IDisposable
{
    readonly string mFolder = Directory.CreateTempSubdirectory("quorrels-").FullName;
    readonly ServiceProvider mParts;

    public StagedBackend()
    {
        // held, or callers would owe for their calls, which only time pays
        var clock = new ServerClock(1, new Jumps());
        clock.Hold();
        Began = clock.UtcSeconds;
        var parts = new ServiceCollection();
        parts.AddBackend(new LocalServerOptions { DataFolder = mFolder, ContentFolder = GameFolders.Content, Seed = 7 }, clock);
        mParts = parts.BuildServiceProvider();
        mParts.LoadBackend();
    }

    public long Began { get; }
    public long Now => The<ServerClock>().UtcSeconds;

    public T The<T>() where T : notnull => mParts.GetRequiredService<T>();

    public void Wait(int days) => Wait(TimeSpan.FromDays(days));

    public void Wait(TimeSpan time) => The<ServerClock>().Pass(time);

    public void Dispose()
    {
        mParts.Dispose();
        Directory.Delete(mFolder, recursive: true);
    }
}
