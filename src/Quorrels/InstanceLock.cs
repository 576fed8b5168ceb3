using System.IO.Pipes;
using System.Security.Cryptography;
using System.Text;
using Engine;

namespace Quorrels;

/// <summary>Makes sure that only one game or server uses a data folder. A second start passes its link to the first one and ends.</summary>
sealed class InstanceLock : IDisposable
{
    /// <summary>Milliseconds for which a second start tries to reach the running game, to pass on its link.</summary>
    const int kConnectTimeout = 2000;

    readonly CancellationTokenSource mEnd = new();
    readonly FileStream mLock;
    readonly string mPipeName;

    InstanceLock(FileStream held, string pipe)
    {
        mLock = held;
        mPipeName = pipe;
    }

    /// <summary>Locks the data folder. Returns null if another game or server uses it, after passing on the link.</summary>
    internal static InstanceLock? TryTake(string data, string? link)
    {
        var pipe = "quorrels-" + Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(data)))[..16];
        try
        {
            return new InstanceLock(new FileStream(Path.Combine(data, "running"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None), pipe);
        }
        catch (IOException)
        {
            if (link is not null) Send(pipe, link);
            return null;
        }
        catch (UnauthorizedAccessException error)
        {
            throw new StartException($"The files in {data} belong to another user; choose another folder with --data DIR.", error);
        }
    }

    /// <summary>Starts to receive the links of later starts. Each link raises <see cref="App.Linked"/>.</summary>
    internal void Listen() => Task.Run(async () =>
    {
        while (!mEnd.IsCancellationRequested)
        {
            await using var server = new NamedPipeServerStream(mPipeName, PipeDirection.In, maxNumberOfServerInstances: 1,
                PipeTransmissionMode.Byte, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
            await server.WaitForConnectionAsync(mEnd.Token);
            using var reader = new StreamReader(server);
            if (await reader.ReadLineAsync(mEnd.Token) is { Length: > 0 } link) App.Post(() => App.Follow(link));
        }
    }).Forget();

    public void Dispose()
    {
        mEnd.Cancel();
        mLock.Dispose();
    }

    static void Send(string pipe, string link)
    {
        try
        {
            using var client = new NamedPipeClientStream(".", pipe, PipeDirection.Out, PipeOptions.CurrentUserOnly);
            client.Connect(kConnectTimeout);
            using var writer = new StreamWriter(client);
            writer.WriteLine(link);
        }
        catch (Exception error) when (error is IOException or TimeoutException or UnauthorizedAccessException)
        {
            Log.Write($"The running game did not take the address: {error.Message}");
        }
    }
}
