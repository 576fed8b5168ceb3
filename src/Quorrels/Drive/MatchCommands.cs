using Client;
using Engine;
using Protocol.Rooms;
using Tarsel;
using VelMora.Core;

namespace Quorrels;

/// <summary>Commands that enter a match without the menus, and let the player's character play by itself.</summary>
sealed class MatchCommands
{
    const float kTimeout = 90;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>
    /// True if a match can be entered. While the game loads, heroes and maps are missing. While the home screen opens, a match would be left again at
    /// once.
    /// </summary>
    static bool IsReady
    {
        get
        {
            if (Game.HeroManager is null || Scenes.Active == GameProgram.kFirstScene) return false;
            if (Scenes.Active != QZ_UI_Screen_Strings.kMainMenuSceneName) return true;
            return UIManager.Instance.IsAlive() && UIManager.Instance.GetTopScreen() is not null;
        }
    }

    /// <summary>Data of the current room, whose type depends on the kind of room. Only used to notice that another room was entered.</summary>
    static object? Room => (object?)Game.GameData.Game ?? Game.GameData.State;

    static bool IsAlone => MatchFamilies.Current is { IsPlayedAlone: true };

    /// <summary>True if the scene for the match of the current room is open.</summary>
    static bool IsOpen => Path.GetFileName(QZUIManager.Instance.GetGameSceneAddress(Game.Map)) == Scenes.Active;

    static bool HasBegun => IsOpen || Util.GetGameStatus() is { CurrentStatus: Statuses.IN_PROGRESS };

    static bool IsOver => MatchFamilies.Current?.ResultScreens.Any(screen => UIManager.Instance.GetScreen(screen) is not null) == true;

    internal void AddTo(Dictionary<string, Func<DriveLine, IEnumerable<object?>>> commands)
    {
        commands["match"] = line => Enter(line[0]);
        commands["host"] = line => Host(line[0]);
        commands["bot"] = line => PlayByItself(line[0] == "on");
        foreach (var (name, run) in MatchFamilies.All.SelectMany(family => family.DriveCommands)) commands[name] = line => Run(name, run(line.Rest));
    }

    static IEnumerable<object?> Enter(string name)
    {
        var timeout = new CommandTimeout(kTimeout);
        while (!IsReady) yield return Wait("the player is not signed in", timeout);
        // The zombie mode is played alone, so there is no room to wait for.
        var steps = name == GeneralSettings.ZomdId ? StartZombieMode(name, timeout) : EnterRoom(name, timeout);
        foreach (var step in steps) yield return step;
    }

    static IEnumerable<object?> StartZombieMode(string name, CommandTimeout timeout)
    {
        var events = GameEventManager.GetInstance()!.FetchGameEventsAndDetails(fetchCached: true);
        while (!events.IsCompleted) yield return Wait("the events did not come", timeout);
        Game.QuickPlay(events.Result?.Find(entry => entry.eventEntry?.Id == name));
    }

    /// <summary>Requests a match from the server, and waits until its scene is open.</summary>
    static IEnumerable<object?> EnterRoom(string name, CommandTimeout timeout)
    {
        // The offline arena must be left first, since nothing in it leads into a room.
        Game.EndOfflineScene();
        // The data of the last room may still be there until the next one is entered.
        var last = Room;
        RequestMatch(name);
        ErrorCode refusal = ErrorCode.NONE;
        Game.RaiseEvent += NoteRefusal;
        try
        {
            while (Room == last || !HasBegun)
            {
                if (refusal != ErrorCode.NONE) throw new DriveException($"the server refuses {name}: {refusal}");
                yield return Wait("no match began", timeout);
            }
        }
        finally
        {
            Game.RaiseEvent -= NoteRefusal;
        }
        if (!IsOpen) QZUIManager.Instance.LoadGameScene(Game.Map);
        while (!IsOpen) yield return Wait("the match did not open", timeout);

        void NoteRefusal(string sender, CoreEvent? gameEvent)
        {
            if (gameEvent is DisconnectedEvent lost) refusal = lost.ErrorCode;
        }
    }

    /// <param name="name">Name of a <see cref="GameMode"/>, or id of an event.</param>
    static void RequestMatch(string name)
    {
        if (Enum.TryParse(name, out GameMode mode))
        {
            Game.SFS.QuickPlay(mode, GameMap.NONE);
            return;
        }
        // The lamps event is played as a battle royale, too.
        bool isBattleRoyale = name is GeneralSettings.QVBRId or "EVT-LAMPS";
        Game.SFS.QuickPlayEvent(name, (int)(isBattleRoyale ? GameMode.BATTLE_ROYALE : GameMode.QUORREL));
    }

    /// <summary>Opens a private room of a classic mode, even if the menus don't offer that mode. The home screen then leads into its lobby.</summary>
    static IEnumerable<object?> Host(string modeName)
    {
        if (!Enum.TryParse(modeName, ignoreCase: true, out GameMode mode)) throw new DriveException($"there is no mode {modeName}");
        var timeout = new CommandTimeout(kTimeout);
        while (!IsReady) yield return Wait("the player is not signed in", timeout);
        Game.SFS.HostGame(mode, GameMap.NONE, eventId: null);
        while (Game.GetMyPlayerController() is null) yield return Wait("no lobby opened", timeout);
    }

    static IEnumerable<object?> PlayByItself(bool on)
    {
        var timeout = new CommandTimeout(kTimeout);
        while (on && MatchFamilies.Current is not { IsInMatch: true })
        {
            if (IsAlone) throw new DriveException("the autopilot can't play a tutorial or a match without a room");
            if (IsOver) throw new DriveException("the match is over");
            yield return Wait("no match runs", timeout);
        }
        if (MatchFamilies.Current?.SetAutopilot(on) != true) throw new DriveException("the player has no character");
    }

    /// <summary>Runs a command that only one match family has.</summary>
    static IEnumerable<object?> Run(string name, IEnumerable<string?> steps)
    {
        var timeout = new CommandTimeout(kTimeout);
        foreach (string? trouble in steps)
        {
            if (trouble is not null) throw new DriveException(trouble);
            yield return Wait($"{name} did not get on", timeout);
        }
    }

    /// <summary>Returns the value with which a command waits for the next frame. Throws once the time is over.</summary>
    static object? Wait(string trouble, CommandTimeout timeout)
    {
        timeout.CountFrame();
        if (timeout.IsOver) throw new DriveException(trouble);
        return null;
    }
}
