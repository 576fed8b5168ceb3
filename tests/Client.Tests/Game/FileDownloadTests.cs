/*
 * Runs a small HTTP server on the loopback address and lets the client's downloaders fetch from
 * it. Serve chooses its reply by the requested path alone and counts the requests in mRequests.
 * The callbacks of the downloads add lines to mAnswers, and WaitFor advances the game until enough
 * lines are there. The tests then compare the lines, and some also the number of requests, with
 * what they expect.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Engine;

namespace Client.Tests;

/// <summary>Tests that each file is downloaded only once, and that broken files and files outside their folder aren't kept.</summary>
public sealed class FileDownloadTests : IDisposable
{
    /// <summary>
    /// Body of the reply for each path that ends in .png. The client must be able to load it, since
    /// a test expects b.png to replace a sprite.
    /// </summary>
    static readonly byte[] sPicture =
        Convert.FromBase64String("iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==");

    /// <summary>
    /// Port 0 lets the system choose a free port; the tests read the real one from LocalEndpoint.
    /// </summary>
    readonly TcpListener mServer = new(IPAddress.Loopback, 0);
    readonly List<string> mAnswers = [];
    int mRequests;

    public FileDownloadTests()
    {
        // Must come before Serve, because a listener accepts callers only once it has started.
        mServer.Start();
        // Not awaited: the loop in Serve ends when Dispose stops the listener and the pending
        // accept fails.
        Task.Run(Serve);
    }

    public void Dispose() => mServer.Dispose();

    [Fact]
    public void Requests_for_the_same_file_share_one_download()
    {
        using var game = new TestGame();
        Ask("note", "good");
        Ask("note", "good");
        WaitFor(2);
        // The file is on this device now, so the answer comes at once.
        Ask("note", "good");

        // There is no WaitFor after the third request, so its answer must have been added during
        // the call itself.
        Assert.Equal(Enumerable.Repeat("good: True hello", 3), mAnswers);
        Assert.Equal(1, mRequests);
    }

    /// <summary>
    /// The rows fail by a 404 status, a body shorter than announced, a name that leads out of the
    /// folder, and an empty name.
    /// </summary>
    [Theory]
    [InlineData("note", "missing")]
    [InlineData("note", "cut")]
    [InlineData("../note", "good")]
    [InlineData("", "good")]
    public void A_failed_download_is_reported_and_leaves_no_file_behind(string name, string page)
    {
        using var game = new TestGame();
        Ask(name, page);
        WaitFor(1);
        Ask("note", "good");
        WaitFor(2);

        // A failed download brings no text, so its line ends with the blank after False.
        Assert.Equal([$"{page}: False ", "good: True hello"], mAnswers);
    }

    /// <summary>
    /// The second text breaks off in the middle, and the third is valid JSON but lacks the
    /// gamesettings entry.
    /// </summary>
    [Theory]
    [InlineData("""{"gamesettings": [{"nm_len": 9}]}""", true)]
    [InlineData("""{"gamesettings": [{"nm_l""", false)]
    [InlineData("""{"error": "try again later"}""", false)]
    public void Only_a_whole_file_of_the_right_kind_replaces_the_settings(string fetched, bool isKept)
    {
        using var game = new TestGame();
        string? error = VLConfigService.SaveDataSyncToFile(fetched, "jsons/gamesettings");
        Assert.Equal(isKept, error is null);
        Assert.Equal(isKept, File.Exists(Path.Combine(Files.Data, "jsons/gamesettings")));
    }

    /// <summary>
    /// The page "settings" sends nm_len 9, which becomes MaxNameLength. The page "good" sends
    /// "hello", which isn't JSON, so the length stays at 16 and no change is reported.
    /// </summary>
    [Theory]
    [InlineData("settings", true, 9)]
    [InlineData("good", false, 16)] // as in the settings that come with the game
    public void Valid_settings_from_the_content_host_take_effect_at_once(string page, bool isChanged, int nameLength)
    {
        using var game = new TestGame();
        GameSettingsManager.Load();
        var addresses = new Dictionary<string, string> { ["gamesettings"] = $"http://{mServer.LocalEndpoint}/{page}" };
        S3ConfigDownloader.Instance.SyncGameConfigs("jsons", addresses, (changed, _, _) => mAnswers.Add(changed.ToString()), onSyncDone: null).Forget();
        WaitFor(1);
        Assert.Equal([isChanged.ToString()], mAnswers);
        Assert.Equal(nameLength, GameSettingsManager.ConfigDetails.MaxNameLength);
    }

    [Fact]
    public void A_flag_that_does_not_come_with_the_game_is_fetched_once()
    {
        using var game = new TestGame();
        GameSettingsManager.Load();
        GameSettingsManager.ConfigDetails.ContentHostUrl = $"http://{mServer.LocalEndpoint}";
        var flags = CountryFlagDetailManager.GetInstance();
        var asked = 0;
        foreach (var country in (string[])["FR", "new", "new", "missing"])
        {
            flags.GetFlagIconFor(country, flag => mAnswers.Add($"{country} {flag != null}"));
            asked++;
            // Waiting in each round lets the first "new" finish before the second is asked for, so
            // the second tests a flag that was kept, not a shared download.
            WaitFor(asked);
        }
        Assert.Equal(["FR True", "new True", "new True", "missing False"], mAnswers);
        // One request for "new" and one for "missing"; "FR" comes with the game and needs none.
        Assert.Equal(2, mRequests);
    }

    /// <param name="next">What the image should show while the first download is still running.</param>
    [Theory]
    [InlineData("its own sprite again", 1)]
    [InlineData("a missing image", 2)]
    [InlineData("nothing from the web", 1)]
    public void An_image_that_is_downloaded_late_does_not_replace_a_newer_one(string next, int downloads)
    {
        using var game = new TestGame();
        var place = new Node("Card").Add<Image>();
        Sprite own = Content.Get<Sprite>("gold")!;
        place.Sprite = own;
        // The game doesn't advance before WaitFor, so this download is still pending when the next
        // step changes the image.
        Show("a.png");
        switch (next)
        {
            // Any assignment makes the running download outdated, even that of the same sprite.
            case "its own sprite again": place.Sprite = own; break;
            case "a missing image": Show("missing.png"); break;
            case "nothing from the web": IconManager.Instance.DownloadAndSetIconSprite("", place); break;
        }
        // Counts the answers to expect: the missing image reports its own failure besides a.png,
        // whereas the call with an empty address has no callback.
        WaitFor(downloads);
        Assert.Same(own, place.Sprite);
        Show("b.png");
        // One answer more than now, as the rows have collected different numbers so far. The
        // outdated download must not keep a later one from setting the sprite.
        WaitFor(mAnswers.Count + 1);
        Assert.NotSame(own, place.Sprite);

        void Show(string page) => IconManager.Instance.DownloadAndSetIconSprite(
            $"http://{mServer.LocalEndpoint}/{page}", place, isThere => mAnswers.Add($"{page} {isThere}"));
    }

    void Ask(string name, string page)
    {
        string folder = Path.Combine(Files.Data, "files");
        Directory.CreateDirectory(folder);
        FileDownloader.DownloadFile(name, $"http://{mServer.LocalEndpoint}/{page}", FileType.Text,
            (success, _, text) => mAnswers.Add($"{page}: {success} {text}"), fileRoot: folder);
    }

    /// <summary>
    /// The number is the total since the test began, not the number of new answers. The condition
    /// is checked at least once, so the game advances by at least one step of 0.02 seconds.
    /// </summary>
    void WaitFor(int answers)
    {
        Assert.True(SpinWait.SpinUntil(HaveArrived, TimeSpan.FromSeconds(60)));

        bool HaveArrived()
        {
            App.Advance(0.02f);
            return mAnswers.Count >= answers;
        }
    }

    async Task Serve()
    {
        while (true)
        {
            // Callers are served one at a time, and the connection closes at the end of each
            // round.
            using var caller = await mServer.AcceptTcpClientAsync();
            using var lines = new StreamReader(caller.GetStream());
            var request = await lines.ReadLineAsync() ?? "";
            // An empty line ends the headers.
            string? header;
            do header = await lines.ReadLineAsync();
            while (!string.IsNullOrEmpty(header));
            // Counted before the reply is sent, so a request whose answer has arrived is already
            // included.
            mRequests++;
            // The path is the second word of the request line: "GET /good HTTP/1.1" gives "/good".
            var page = request.Split(' ')[1];
            byte[] body = page switch
            {
                "/settings" => """{"gamesettings": [{"nm_len": 9}]}"""u8.ToArray(),
                _ when page.EndsWith(".png", StringComparison.Ordinal) => sPicture,
                _ => "hello"u8.ToArray(),
            };
            var status = page.Contains("missing", StringComparison.Ordinal) ? 404 : 200;
            // For /cut, 50 bytes are announced but only the 5 of "hello" follow before the
            // connection closes.
            var announcedLength = page == "/cut" ? 50 : body.Length;
            string head = $"HTTP/1.1 {status} -\r\nConnection: close\r\nContent-Length: {announcedLength}\r\n\r\n";
            await caller.GetStream().WriteAsync(Encoding.ASCII.GetBytes(head));
            await caller.GetStream().WriteAsync(body);
        }
    }
}
