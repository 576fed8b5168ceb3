using System.Net;
using System.Net.Sockets;
using System.Text;
using Engine;

namespace Client.Tests;

/// <summary>Files from servers: each is fetched once, and none that is bad or ill-named is kept.</summary>
public sealed class FileDownloadTests : IDisposable
{
    readonly TcpListener mServer = new(IPAddress.Loopback, 0);
    readonly List<string> mAnswers = [];
    int mRequests;

    public FileDownloadTests()
    {
        mServer.Start();
        Task.Run(Serve);
    }

    public void Dispose() => mServer.Dispose();

    [Fact]
    public void Two_who_ask_share_one_download_and_the_third_is_answered_at_once()
    {
        using var game = new TestGame();
        Ask("note", "good");
        Ask("note", "good");
        WaitFor(2);
        Ask("note", "good");

        Assert.Equal(Enumerable.Repeat("good: True hello", 3), mAnswers);
        Assert.Equal(1, mRequests);
    }

    [Theory]
    [InlineData("note", "missing")]
    [InlineData("note", "cut")]
    [InlineData("../note", "good")]
    [InlineData("", "good")]
    public void What_fails_is_told_and_leaves_nothing_behind(string name, string page)
    {
        using var game = new TestGame();
        Ask(name, page);
        WaitFor(1);
        Ask("note", "good");
        WaitFor(2);

        Assert.Equal([$"{page}: False ", "good: True hello"], mAnswers);
    }

    [Theory]
    [InlineData("""{"gamesettings": [{"nm_len": 9}]}""", true)]
    [InlineData("""{"gamesettings": [{"nm_l""", false)]
    [InlineData("""{"error": "try again later"}""", false)]
    public void Only_a_whole_file_of_the_right_kind_replaces_the_settings(string fetched, bool isKept)
    {
        using var game = new TestGame();
        Assert.Equal(isKept, VLConfigService.SaveDataSyncToFile(fetched, "jsons/gamesettings") is null);
        Assert.Equal(isKept, File.Exists(Path.Combine(Files.Data, "jsons/gamesettings")));
    }

    void Ask(string name, string page) => FileDownloader.DownloadFile(name, $"http://{mServer.LocalEndpoint}/{page}", FileType.Text,
        (success, _, text) => mAnswers.Add($"{page}: {success} {text}"), fileRoot: Directory.CreateDirectory(Path.Combine(Files.Data, "files")).FullName);

    void WaitFor(int answers) => Assert.True(SpinWait.SpinUntil(() =>
    {
        App.Advance(0.02f);
        return mAnswers.Count >= answers;
    }, TimeSpan.FromSeconds(60)));

    async Task Serve()
    {
        while (true)
        {
            using var caller = await mServer.AcceptTcpClientAsync();
            using var lines = new StreamReader(caller.GetStream());
            var request = await lines.ReadLineAsync() ?? "";
            while (await lines.ReadLineAsync() is { Length: > 0 }) { }
            mRequests++;
            var (status, length) = request.Contains("missing", StringComparison.Ordinal)
                ? (404, 5)
                : request.Contains("cut", StringComparison.Ordinal) ? (200, 50) : (200, 5);
            await caller.GetStream().WriteAsync(Encoding.ASCII.GetBytes($"HTTP/1.1 {status} -\r\nConnection: close\r\nContent-Length: {length}\r\n\r\nhello"));
        }
    }
}
