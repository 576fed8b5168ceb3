using Client;
using Engine;
using Protocol.Rooms;
using Tarsel;
using VelMora.Core;

namespace Quorrels;

/// <summary>Gets into a match without any screen, and lets my character play by itself.</summary>
sealed class MatchCommands
{
    const float kPatience = 90;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Before the boot has ended there are no heroes and no maps; and home, when it first opens, leaves the room that I am in.</summary>
    static bool IsReady => Game.HeroManager is not null && Scenes.Active != GameProgram.kFirstScene &&
        (Scenes.Active != QZ_UI_Screen_Strings.kMainMenuSceneName || (UIManager.Instance.IsAlive() && UIManager.Instance.GetTopScreen() is not null));

    static object? Room => (object?)Game.GameData.Game ?? Game.GameData.State;

    static bool IsAlone => MatchFamilies.Current is { IsPlayedAlone: true };

    /// <summary>The scene of the room's match is there.</summary>
    static bool IsOpen => Path.GetFileName(QZUIManager.Instance.GetGameSceneAddress(Game.Map)) == Scenes.Active;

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
        var patience = new Patience(kPatience);
        while (!IsReady) yield return Wait("the player is not signed in", patience);
        if (name == "ZOMD")
        {
            var events = GameEventManager.GetInstance()!.FetchGameEventsAndDetails(true);
            while (!events.IsCompleted) yield return Wait("the events did not come", patience);
            Game.QuickPlay(events.Result?.Find(entry => entry.eventEntry?.Id == name));
            yield break;
        }
        // no button leads from the arena into a room
        Game.EndOfflineScene();
        // the last match is remembered until the next room is entered
        var last = Room;
        if (Enum.TryParse(name, out GameMode mode)) Game.SFS.QuickPlay(mode, GameMap.NONE);
        else Game.SFS.QuickPlayEvent(name.Length > 0 ? name : "QVTDM", name is "QVBR" or "EVT-LAMPS" ? (int)GameMode.BATTLE_ROYALE : (int)GameMode.QUORREL);
        ErrorCode refusal = ErrorCode.NONE;
        Game.RaiseEvent += Hear;
        try
        {
            while (Room == last || !(IsOpen || Util.GetGameStatus() is { CurrentStatus: Statuses.IN_PROGRESS }))
                yield return refusal == ErrorCode.NONE ? Wait("no match began", patience) : throw new DriveException($"the server refuses {name}: {refusal}");
        }
        finally
        {
            Game.RaiseEvent -= Hear;
        }
        if (!IsOpen) QZUIManager.Instance.LoadGameScene(Game.Map);
        while (!IsOpen) yield return Wait("the match did not open", patience);

        void Hear(string sender, CoreEvent? told) => refusal = told is DisconnectedEvent lost ? lost.ErrorCode : refusal;
    }

    /// <summary>A private room of a classic mode, whether or not the menus offer it. Home leads into its lobby.</summary>
    static IEnumerable<object?> Host(string modeName)
    {
        if (!Enum.TryParse(modeName, ignoreCase: true, out GameMode mode)) throw new DriveException($"there is no mode {modeName}");
        var patience = new Patience(kPatience);
        while (!IsReady) yield return Wait("the player is not signed in", patience);
        Game.SFS.HostGame(mode, GameMap.NONE, null);
        while (Game.GetMyPlayerController() is null) yield return Wait("no lobby opened", patience);
    }

    static IEnumerable<object?> PlayByItself(bool on)
    {
        var patience = new Patience(kPatience);
        while (on && MatchFamilies.Current is not { IsInMatch: true })
        {
            if (IsAlone) throw new DriveException("no bot plays a lesson or what has no room");
            if (IsOver) throw new DriveException("the match is over");
            yield return Wait("no match runs", patience);
        }
        if (MatchFamilies.Current?.PlayByItself(on) != true) throw new DriveException("I have no character");
    }

    /// <summary>A command that only one family of matches knows.</summary>
    static IEnumerable<object?> Run(string name, IEnumerable<string?> steps)
    {
        var patience = new Patience(kPatience);
        foreach (string? trouble in steps) yield return trouble is null ? Wait($"{name} did not get on", patience) : throw new DriveException(trouble);
    }

    static object? Wait(string trouble, Patience patience) => patience.IsOver ? throw new DriveException(trouble) : null;
}
