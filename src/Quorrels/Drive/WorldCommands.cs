using System.Text.Json.Nodes;
using Client;
using Engine;
using Protocol.Rooms;
using Rules;
using Server;
using Tarsel.Utils;

namespace Quorrels;

/// <summary>Commands for everything around the game: network, server, calendar, window and desktop.</summary>
sealed class WorldCommands(Task<LocalServer>? server, SteppedTime? time)
{
    internal void AddTo(Dictionary<string, Func<DriveLine, IEnumerable<object?>>> commands)
    {
        commands["net"] = line => Do(() => ChangeNetwork(line));
        commands["clock"] = line => OnceStarted(() => AdvanceClock(line));
        commands["server"] = ChangeServer;
        commands["friends"] = line => Do(() => SamplePlayers.SetFriendStatus(line.Rest.Split(' ')));
        commands["link"] = line => Do(() => App.Follow(line.Rest));
        commands["clipboard"] = _ => ReadClipboard();
        commands["window"] = line => Do(() => GameWindow.Resize((int)line.Number(0), (int)line.Number(1)));
        commands["minimise"] = _ => Do(GameWindow.Minimise);
        commands["restore"] = _ => Do(GameWindow.Restore);
        commands["notices"] = UseNotices;
    }

    IEnumerable<object?> ChangeServer(DriveLine line)
    {
        if (line.Rest == "open") return Open();
        return OnceStarted(() => ChangeOwnServer(line));
    }

    static IEnumerable<object?> UseNotices(DriveLine line)
    {
        if (line.Count == 0) return ListNotices();
        return Do(() => ChooseNotice((int)line.Number(0)));
    }

    static IEnumerable<object?> Do(Action what)
    {
        what();
        yield return null;
    }

    /// <summary>Runs an action once the game's own server has started, or at once if the game uses another server.</summary>
    IEnumerable<object?> OnceStarted(Action what)
    {
        while (server is { IsCompleted: false }) yield return null;
        what();
    }

    static IEnumerable<object?> ReadClipboard()
    {
        yield return new JsonObject { ["clipboard"] = Device.Clipboard };
    }

    static IEnumerable<object?> ListNotices()
    {
        var notices = DesktopNotices.Shown.Select(notice => JsonValue.Create($"{notice.Title}: {notice.Text}"));
        yield return new JsonObject { ["notices"] = new JsonArray([.. notices]) };
    }

    static void ChooseNotice(int number)
    {
        var notice = DesktopNotices.Shown.ElementAtOrDefault(number - 1) ?? throw new DriveException($"there is no notice {number}");
        DesktopNotices.Choose(notice.Tag);
    }

    /// <summary>
    /// Reports the server's address, so that other games can connect. From now on time also passes between commands, as it does in those games.
    /// </summary>
    IEnumerable<object?> Open()
    {
        time?.Release();
        while (!ServerAddress.Ready.IsCompleted) yield return null;
        yield return new JsonObject { ["server"] = ServerAddress.Current.ToString() };
    }

    void ChangeNetwork(DriveLine line)
    {
        // While time is held, the game waits for each response, so a delay wouldn't be noticed.
        if (line[0] == "delay") time?.Release();
        switch (line[0])
        {
            case "on":
                NetworkTrouble.IsOffline = false;
                NetworkTrouble.DelayMilliseconds = 0;
                NetworkTrouble.LossPercent = 0;
                NetworkTrouble.ReplyLossPercent = 0;
                time?.FindServer();
                break;
            case "off": NetworkTrouble.IsOffline = true; break;
            case "delay": NetworkTrouble.DelayMilliseconds = (int)line.Number(1); break;
            case "lose" when line.Count > 2 && line[2] == "replies": NetworkTrouble.ReplyLossPercent = (int)line.Number(1); break;
            case "lose": NetworkTrouble.LossPercent = (int)line.Number(1); break;
            default: throw new DriveException("net on, net off, net delay MS, net lose PERCENT [replies]");
        }
    }

    void ChangeOwnServer(DriveLine line)
    {
        if (server is not { IsCompletedSuccessfully: true, Result: var own }) throw new DriveException("This game plays on another computer's server.");
        string option = line.Count > 1 ? line[1] : "";
        if (line[0] == "game")
        {
            // The games of a Pool Party have names, the others are chosen by number.
            if (MatchRules.Of<PartyRules>().Games.Contains(option)) own.World.FirstPartyGame = option;
            else own.World.FirstGame = (SquidGameType)(int)line.Number(1);
            return;
        }
        own.Notices.Current = line[0] switch
        {
            "maintenance" => own.Notices.Current with { Maintenance = new MaintenanceNotice { QuitGame = option == "quit" } },
            "update" => own.Notices.Current with { Update = new UpdateNotice($"{TarselBuildInfo.Version.majorVersion + 1}.0.0") { Forced = option != "soft" } },
            "ban" => own.Notices.Current with
            {
                Bans = [new Ban(VLSDKManager.PlayerId)
                {
                    Devices = option == "devices",
                    // Without a number of seconds, the ban is permanent.
                    Until = option is "" or "devices" ? null : own.Clock.Now.AddSeconds(line.Number(1)),
                }],
            },
            "clear" => new Notices(),
            _ => throw new DriveException("server open, server maintenance [quit], server update [soft], " +
                "server ban [devices or SECONDS], server game N, server clear"),
        };
    }

    /// <summary>Moves the date by some seconds or to a given day, in the game and on its own server.</summary>
    void AdvanceClock(DriveLine line)
    {
        DateTime? day = line.HasNumberAt(0) ? null : line.Day(0);
        if (server is { IsCompletedSuccessfully: true, Result.Clock: var clock }) clock.Advance(ShiftFrom(clock.Now.UtcDateTime));
        Clock.ShiftUtc(ShiftFrom(Clock.Utc).TotalSeconds);

        TimeSpan ShiftFrom(DateTime now) => day is null ? TimeSpan.FromSeconds(line.Number(0)) : day.Value - now;
    }
}
