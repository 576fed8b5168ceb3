/*
 * Starts the game or its server for real and checks what comes of it: screens reached, accounts
 * kept, or a refusal with a reason. Tests of a working start drive the game through PlayedGame,
 * and where accounts matter they count them through a TestServer opened on the same data. Tests of
 * a failing start go through ExpectFailure, which runs the program as a process of its own and
 * judges its first error line and exit code. A few tests call single methods directly, without a
 * game. The tests share no fields, and those that prepare a data folder create a temporary one.
 */
using System.Diagnostics;
using System.Globalization;
using Microsoft.Data.Sqlite;
using Quorrels;

namespace Play;

/// <summary>Tests the start of the program, with its own server or another one, and with options or files that don't work.</summary>
public sealed class StartTests
{
    [Fact]
    public async Task The_game_starts_with_its_own_server_and_can_save_a_screenshot()
    {
        await using var game = await PlayedGame.StartAsync(speed: 4);
        await game.Wait("Scene_MainMenu");
        // A tap on a name that isn't on screen has to throw. Otherwise a test with a misspelt
        // button would go on as if it had pressed it.
        var error = await Assert.ThrowsAsync<CommandRefusedException>(() => game.Tap("Nowhere"));
        Assert.Contains("there is no visible Nowhere", error.Message);
        // GetTempFileName already creates an empty file, so its existence proves nothing. Only the
        // size shows that a picture was written.
        var shot = Path.GetTempFileName();
        await game.Do($"shot {shot}");
        Assert.True(new FileInfo(shot).Length > 10_000);
        File.Delete(shot);
    }

    [Fact]
    public async Task Play_leads_from_home_through_lobby_match_and_results_back_home_with_more_gold()
    {
        const string kMatch = "py_scene";
        await using var game = await PlayedGame.StartAsync(speed: 6, window: true);
        await game.Wait("Home_Screen", 120);
        var gold = await ShownGold(game);
        await game.Tap("Play");
        await game.Wait("Scene_Lobby", 60);
        await game.Wait(kMatch, 240);
        var player = new Collector(game);
        await player.PlayToResults();
        await player.GoHome();
        // The reward may reach the display after the home screen does, so the amount is read again
        // until it exceeds the one noted before the match.
        await player.Until(async () => await ShownGold(game) > gold);
        await game.Do("minimise"); // writes the latest events to the log
        // Assert.Single fails on none as well as on two, so one match must log its start exactly
        // once. The overload used here returns the matching line, which is how the summary is
        // obtained below.
        Assert.Single(game.Events, line => line.Contains("\"matchStarted\"", StringComparison.Ordinal));
        string summary = Assert.Single(game.Events, line => line.Contains("\"matchSummary\"", StringComparison.Ordinal));
        Assert.Contains("totalDamageDone", summary);
    }

    [Fact]
    public async Task Host_and_friends_keep_their_accounts_when_the_server_has_another_address()
    {
        var host = Directory.CreateTempSubdirectory("quorrels-host-");
        var friend = Directory.CreateTempSubdirectory("quorrels-friend-");
        // The game is disposed at the end of this statement, before the test server opens the same
        // server folder. A folder that is still in use would be refused.
        await using (var alone = await PlayedGame.StartAsync(speed: 4, data: host)) await alone.Wait("Home_Screen", 120);
        await using (var server = await TestServer.StartAsync(data: host.CreateSubdirectory("server")))
        {
            // Three starts, but two folders. The host's account comes from the start without a
            // shared server, the friend's from the second entry. The third entry changes just the
            // address, so a count of 3 would mean that an address or the move to a shared server
            // had produced a new account.
            foreach (var (player, address) in new[] { (host, "localhost"), (friend, "localhost"), (friend, "127.0.0.1") })
            {
                await using var game = await PlayedGame.StartAsync(speed: 4, options: $"--server {address}:{server.Port}:{server.RoomPort}", data: player);
                await game.Wait("Home_Screen", 120);
            }
            Assert.Equal(2, server.Players().Count);
        }
        host.Delete(recursive: true);
        friend.Delete(recursive: true);
    }

    [Fact]
    public async Task The_servers_folder_alone_restores_the_hosts_account()
    {
        var host = Directory.CreateTempSubdirectory("quorrels-host-");
        var other = Directory.CreateTempSubdirectory("quorrels-host-");
        await using (var first = await PlayedGame.StartAsync(speed: 4, data: host)) await first.Wait("Home_Screen", 120);
        // Moves the server's folder and nothing else, so whatever else the first start left in the
        // host's folder can't help to find the account.
        Directory.Move(Path.Combine(host.FullName, "server"), Path.Combine(other.FullName, "server"));
        // The game can't read its device id from this damaged file.
        File.WriteAllBytes(Path.Combine(other.FullName, "device"), new byte[32]);
        await using (var again = await PlayedGame.StartAsync(speed: 4, data: other)) await again.Wait("Home_Screen", 120);
        // CreateSubdirectory returns the existing folder if there is one, so this server reads the
        // accounts that were moved. A second player would mean that the restart had signed in as
        // somebody new.
        await using (var server = await TestServer.StartAsync(data: other.CreateSubdirectory("server"))) Assert.Single(server.Players());
        host.Delete(recursive: true);
        other.Delete(recursive: true);
    }

    [Fact]
    public void Only_a_complete_file_yields_a_device_ID()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-device-");
        string file = Path.Combine(data.FullName, "device");
        string whole = "13a6a1511df946d3800bc0e6f85af613";
        Assert.Equal("", Engine.Device.IdIn(data.FullName));
        // The whole id has 32 characters. Its first 13 are refused as incomplete, and 32 NUL
        // characters are refused although their number is right, so length alone doesn't decide. A
        // line break at the end is dropped from the result.
        foreach (var (text, id) in new[] { ("", ""), (whole[..13], ""), (new string('\0', 32), ""), (whole, whole), (whole + "\n", whole) })
        {
            File.WriteAllText(file, text);
            Assert.Equal(id, Engine.Device.IdIn(data.FullName));
        }
        // A server asks for the id at each sign-in, so IdIn must refuse a locked file at once. If it waited until the file is unlocked, it wouldn't throw.
        const int kUnlockAfter = 1500; // milliseconds
        // FileShare.None makes a second opening fail while this stream is open. The timer ends the
        // lock after 1.5 seconds, so a waiting IdIn fails the assertion instead of hanging the
        // test. Disposing the stream twice does no harm.
        using (var lockedFile = new FileStream(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        using (new Timer(_ => lockedFile.Dispose(), state: null, dueTime: kUnlockAfter, Timeout.Infinite))
            Assert.Throws<IOException>(() => Engine.Device.IdIn(data.FullName));
        data.Delete(recursive: true);
    }

    [Fact]
    public async Task A_host_with_another_account_for_friends_keeps_it_at_a_new_address()
    {
        var host = Directory.CreateTempSubdirectory("quorrels-host-");
        await using (var server = await TestServer.StartAsync(data: host.CreateSubdirectory("server")))
        {
            // Older versions of the game created such a folder for each address, with an account of its own.
            host.CreateSubdirectory("on-localhost");
            // The first address matches the folder created above, the second has none. Both starts
            // must still end in one account.
            foreach (var address in new[] { "localhost", "127.0.0.1" })
            {
                await using var game = await PlayedGame.StartAsync(speed: 4, options: $"--server {address}:{server.Port}:{server.RoomPort}", data: host);
                await game.Wait("Home_Screen", 120);
            }
            Assert.Single(server.Players());
        }
        host.Delete(recursive: true);
    }

    /// <summary>
    /// A path without special characters stays bare. In the other, the space calls for quotes and
    /// the dollar sign gets two backslashes, because such a value is unescaped twice: first as a
    /// string, then as a quoted argument.
    /// </summary>
    [Theory]
    [InlineData("/home/ann/quorrels-1.0/play", "/home/ann/quorrels-1.0/play")]
    [InlineData("/home/ann/my $1 games/play", @"""/home/ann/my \\$1 games/play""")]
    public void The_programs_path_is_quoted_as_the_rules_for_desktop_entries_require(string path, string expected) =>
        Assert.Equal(expected, Quorrels.LinkHandler.Quote(path));

    /// <summary>
    /// Trimming slashes wouldn't be enough for the last ending, which names the same folder through
    /// a dot.
    /// </summary>
    [Theory]
    [InlineData("/")]
    [InlineData("//")]
    [InlineData("/.")]
    public void A_data_folder_has_one_name_however_it_is_typed(string ending)
    {
        var data = Directory.CreateTempSubdirectory("quorrels-named-");
        Assert.Equal(data.FullName, Quorrels.Folders.OpenData(data.FullName + ending));
        data.Delete(recursive: true);
    }

    /// <summary>
    /// Each sentence is the beginning of the expected error line. In the fifth case the next option
    /// must not be taken as the folder's name. The last case gets nothing but a data folder and
    /// fails because ExpectFailure hides the display.
    /// </summary>
    [Theory]
    [InlineData("--speed fast", "--speed takes a number")]
    [InlineData("--clock soon", "--clock takes a date")]
    [InlineData("--server friend:5001", "--server takes a computer's name")]
    [InlineData("--server 127.0.0.1:1:1", "Nobody answers at 127.0.0.1")]
    [InlineData("--data --serve", "--data needs a value")]
    [InlineData("--headless --data /proc/quorrels", "The game can't write to /proc/quorrels")]
    [InlineData("", "There is no display")]
    public async Task A_start_that_fails_says_why_in_one_sentence(string options, string sentence)
    {
        // Without this option, the game would use the data folder of whoever runs the test.
        var data = Directory.CreateTempSubdirectory("quorrels-no-start-");
        if (!options.Contains("--data", StringComparison.Ordinal)) options += $" --data \"{data.FullName}\"";
        await ExpectFailure(options, sentence);
        data.Delete(recursive: true);
    }

    [Fact]
    public async Task A_start_on_a_full_disk_says_so_and_that_nothing_is_lost()
    {
        const string diskIsFull = "The disk is full. Nothing that was saved is lost";
        var data = Directory.CreateTempSubdirectory("quorrels-full-");
        // Without pooling, the connection closes the file when disposed, so the program started
        // below finds it free.
        using (var store = new SqliteConnection($"Data Source={data.CreateSubdirectory("server").FullName}/accounts.db;Pooling=False"))
        {
            store.Open();
            using var command = store.CreateCommand();
            // A table that has used up its numbers refuses a row with the same error code as a full disk.
            command.CommandText = """
                CREATE TABLE used_up (number INTEGER PRIMARY KEY AUTOINCREMENT);
                INSERT INTO used_up VALUES (9223372036854775807);
                CREATE TABLE facts (name TEXT PRIMARY KEY, value TEXT NOT NULL);
                CREATE TRIGGER no_room BEFORE INSERT ON facts BEGIN INSERT INTO used_up VALUES (NULL); END;
                """;
            // Runs all four statements. The number inserted is the largest that SQLite can hand
            // out, so the trigger's insert finds no next one, and its error also stops the insert
            // into facts.
            command.ExecuteNonQuery();
        }
        await ExpectFailure($"--serve --data \"{data.FullName}\"", diskIsFull);
        data.Delete(recursive: true);

        // An extended code carries the general one in its low byte: 4874 = 19 * 256 + 10 and 3850
        // = 15 * 256 + 10. Both errors are thus general code 10, and only the extended code can
        // tell a full disk from a lock.
        const int kInputOutputError = 10, kNoRoomForSharedMemory = 4874, kFileIsLocked = 3850;
        Assert.StartsWith(diskIsFull, MessageFor(new SqliteException("disk I/O error", kInputOutputError, kNoRoomForSharedMemory)));
        Assert.Equal("locked", MessageFor(new SqliteException("disk I/O error", kInputOutputError, kFileIsLocked), otherwise: "locked"));
        if (!OperatingSystem.IsLinux()) return;
        // Linux answers writes to this device as a full disk would, which yields a genuine
        // IOException without filling anything.
        var noRoom = Assert.Throws<IOException>(() => File.WriteAllText("/dev/full", "x"));
        Assert.StartsWith(diskIsFull, MessageFor(noRoom));

        static string MessageFor(Exception error, string otherwise = "") => StartException.In(folder: "", error, otherwise).Message;
    }

    [Theory]
    [InlineData("--serve")]
    [InlineData("--headless")]
    public async Task The_game_does_not_start_in_a_data_folder_that_a_server_already_uses(string options)
    {
        var data = Directory.CreateTempSubdirectory("quorrels-served-");
        var folder = data.CreateSubdirectory("server").FullName;
        // Holds the file that marks a folder as in use, as a running server would. It must stay
        // open until ExpectFailure has returned.
        using (new FileStream(Path.Combine(folder, "running"), FileMode.Create, FileAccess.ReadWrite, FileShare.None))
            await ExpectFailure($"{options} --data \"{data.FullName}\"", $"A server or a game already uses {folder}");
        data.Delete(recursive: true);
    }

    /// <summary>
    /// Expects the program to end with exit code 1 and a first error line that begins with the
    /// sentence. The display variables are removed so that the result is the same on a desktop and
    /// on a machine without one.
    /// </summary>
    static async Task ExpectFailure(string options, string sentence)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "Quorrels.dll");
        var start = new ProcessStartInfo("dotnet", $"\"{program}\" {options}") { RedirectStandardError = true };
        start.Environment.Remove("DISPLAY");
        start.Environment.Remove("WAYLAND_DISPLAY");
        using var process = Process.Start(start)!;
        // A game that starts after all would run forever.
        using var timeout = new Timer(_ => process.Kill(), null, TimeSpan.FromMinutes(1), Timeout.InfiniteTimeSpan);
        Assert.StartsWith(sentence, await process.StandardError.ReadLineAsync());
        // Reads the rest, since a process that writes into a full pipe would block and never exit.
        await process.StandardError.ReadToEndAsync();
        await process.WaitForExitAsync();
        Assert.Equal(1, process.ExitCode);
    }

    /// <summary>
    /// Single throws unless exactly one text has this path. The amount must be plain digits: 1250
    /// is parsed, 1,250 throws.
    /// </summary>
    static async Task<int> ShownGold(PlayedGame game)
    {
        await game.Do("run 2"); // seconds, until the display shows the current amount
        var texts = (await game.Do("texts"))["texts"]!.AsArray();
        var gold = texts.Single(text => ((string)text!["path"]!).EndsWith("Wallet/Gold/Value", StringComparison.Ordinal));
        return int.Parse((string)gold!["text"]!, CultureInfo.InvariantCulture);
    }
}
