using System.Runtime.InteropServices;
using Client;
using Engine;
using Server;
using Tarsel;
using Tarsel.Logging;

namespace Quorrels;

/// <summary>Runs the game: opens the window and, at the same time, starts the game's own server, unless the player has chosen another one.</summary>
static class GameProgram
{
    internal const string kFirstScene = "Scene_Boot";

    internal static int Run(CommandLine command)
    {
        // The gallery has a player of its own, whose data is beside the screenshots.
        var galleryData = command.Gallery is { } pictures ? Path.Combine(pictures, "player") : null;
        var data = Folders.OpenData(command.Data ?? galleryData);
        using var instance = InstanceLock.TryTake(data, command.Link);
        if (instance is null)
        {
            if (command.Link is not null) return 0; // The running game has received it.
            throw new StartException("The game already runs; a second one needs a folder of its own: --data DIR.");
        }
        using var serverLock = command.Server is null ? ServerProgram.Hold(Path.Combine(data, "server")) : null;
        var content = Folders.FindContent();
        var server = command.Server is null ? Task.Run(() => StartServer(command, content, data)) : null;
        try
        {
            DebugLogger.SetLogLevel(command.Log ? DebugLogLevel.Debug : DebugLogLevel.None);
            if (command.Server is { } name) ServerAddress.Current = ServerAddress.Parse(name);
            Open(command, content, data);
            App.Quitting += () => LocalStorage.Instance.SaveIfUnsaved();
            SFSManager.ApiKey = command.ApiKey;
            if (server is not null) ServerAddress.Ready = UseOwnServer(server);
            using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
            using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
            // If a link starts the game a second time, the second process passes the link on to this one and ends.
            instance.Listen();
            bool isUsualGame = command is { Drive: false, Headless: false, Gallery: null, Data: null };
            if (isUsualGame) LinkHandler.Register(content);
            Begin(command, server);
            App.Run();
            if (server is { IsFaulted: true }) throw server.Exception!.InnerException!;
            return 0;
        }
        finally
        {
            // Runs on another thread, since after a crash this one no longer runs continuations and would wait forever.
            if (server is not null) Task.Run(() => StopServer(server)).GetAwaiter().GetResult();
        }

        static void Stop(PosixSignalContext signal)
        {
            signal.Cancel = true;
            App.AskToQuit();
        }
    }

    static Task<LocalServer> StartServer(CommandLine command, string content, string data) => ServerProgram.Start(new LocalServerOptions
    {
        DataFolder = Path.Combine(data, "server"),
        ContentFolder = content,
        Speed = command.Speed,
        Seed = command.Seed,
        Machine = command.Machine,
        ApiKey = command.ApiKey,
        HostDevice = () => Device.Id,
        // In drive mode without a window, time only passes while a command runs.
        HoldsClock = command.Drive && command.Headless,
        // One of the scenes for developers has buttons that try power-ups.
        TakesTestActions = command.Scene is not null,
    });

    static void Open(CommandLine command, string content, string data)
    {
        try
        {
            // The player has a separate account, and so a separate folder, for each server. Run has already set the server's address.
            var playerData = command.Server is null ? data : Folders.OpenPlayer(data);
            bool isHeadless = command.Headless || command.Gallery is not null;
            var date = command.Machine.GetUtcNow().UtcDateTime;
            App.Start(new AppOptions(
                content, playerData, isHeadless, command.Speed, command.Seed, date, Icon: "app_icon", BootPicture: "loading", BootLogo: "logo"));
        }
        catch (NoDisplayException error)
        {
            throw new StartException("There is no display to open a window on; start with --headless to run without one.", error);
        }
        catch (IOException error)
        {
            throw StartException.In(data, error, $"The game could not start: {error.Message}");
        }
    }

    static void Begin(CommandLine command, Task<LocalServer>? server)
    {
        if (command.Link is { } link) App.Post(() => App.Follow(link));
        if (command.Drive) new DriveMode(server, ownsTime: command.Headless).Start(isNew: command.New);
        if (command.Gallery is { } folder) Gallery.Start(folder);
        Scenes.Load(command.Scene ?? kFirstScene);
    }

    /// <summary>
    /// Connects the game to its own server as soon as that has started. If the server can't start, the game ends and reports the reason, since it
    /// would otherwise wait forever.
    /// </summary>
    static async Task UseOwnServer(Task<LocalServer> starting)
    {
        try
        {
            var server = await starting;
            ServerAddress.Current = new ServerAddress("localhost", server.BackendPort, server.RoomPort, server.Certificate);
        }
        catch (StartException)
        {
            App.AskToQuit();
        }
    }

    static async Task StopServer(Task<LocalServer> starting)
    {
        // If the server couldn't start, there is nothing to stop, and Run reports the reason.
        // SuppressThrowing isn't allowed for a task with a result, so this one is awaited as a task without one.
        Task started = starting;
        await started.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        if (starting.IsCompletedSuccessfully) await starting.Result.DisposeAsync().ConfigureAwait(false);
    }
}
