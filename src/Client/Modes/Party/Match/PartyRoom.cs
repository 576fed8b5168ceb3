using Protocol.Rooms;

namespace Client;

/// <summary>Queries about the room of a Pool Party match. Actors are looked up each time, since a full state replaces all of them.</summary>
static class PartyRoom
{
    public static State? State => GameManager.GetInstance().GameData.State;
    public static Actor? Me => State.MyPlayer();
    public static bool IsWatching => Me.IsSpectator();
    public static string? MySquadId => Me.PlayerIds()?.SquadId;
    public static DevilsPlayground? Party => State.GetDevilsPlayground();
    public static string GameId => Party?.CurrentMiniGame ?? "";
    public static string PartyStatus => StatusOf(Ids.DPG_STATUS);
    public static bool IsRunning => Util.GetGameStatus() is { CurrentStatus: Statuses.IN_PROGRESS };

    /// <summary>Factor by which the points of the current game are multiplied; always 1 in a match of a single game.</summary>
    public static int Multiplier
    {
        get
        {
            if (Party is not { miniGameList.Count: > 1 } party) return 1;
            return Math.Max(1, party.ScoreMultipliers.ElementAtOrDefault(party.CurrentMiniGameIndex));
        }
    }

    public static string StatusOf(string id) => State.Game().FindOne<Status>(Types.STATUS, id)?.CurrentStatus ?? "";

    /// <summary>Seconds until a status ends; null if it has no timer.</summary>
    public static float? TimeLeft(string statusId)
    {
        if (State.Game().FindOne<Status>(Types.STATUS, statusId) is not { TimerId.Length: > 0 } status) return null;
        return State.Game().GetTimer(status.TimerId) is { } timer ? timer.TimeLeft / 1000f : null;
    }

    public static Squad? SquadOf(string? id) => State.FindOne(Types.SQUAD, id).FindOne<Squad>(Types.SQUAD_COMP);
    public static string NameOf(Squad? squad) => squad is null ? "" : $"{squad.ColorName} {squad.AnimalName}";
    public static int ScoreOf(string? squadId) => State.FindOne(Types.SQUAD, squadId).ScoreSquad();

    /// <summary>Scores and positions of all squads, the best first.</summary>
    public static List<ScoreData> GetAllSquadsScoreData() =>
        [.. State.SquadIdsByPlace().Select((id, place) => new ScoreData(id, ScoreOf(id), place + 1))];

    /// <summary>Final position of the player's squad: 1 for the winner, 0 without a squad. Valid only once the match is over.</summary>
    public static int MyPlace
    {
        get
        {
            if (Party is not { } party || MySquadId is not { } mine || !party.SquadIds.Contains(mine)) return 0;
            return PartyRules.PlaceOf(mine, party.SquadIds, ScoreOf);
        }
    }

    /// <summary>Finds a player of the match, also if they have left.</summary>
    public static Actor? Find(string? id) => State.GetActorPlayer(id) ?? State.FindOne(Types.LEFT_PLAYER, id);

    /// <summary>The figures in the arena. Goes through a copy of the list, so that a loop may remove figures.</summary>
    public static IEnumerable<DPGPlayerController> Figures =>
        GameManager.GetInstance().GameObjectData.DPGPlayersDict.Values.ToArray().OfType<DPGPlayerController>().Where(figure => figure.IsAlive());

    public static DPGPlayerController? FigureOf(string? id) => GameManager.GetInstance().GetDPGPlayerController(id) as DPGPlayerController;
    public static DPGPlayerController? MyFigure => GameManager.GetInstance().GetMyDPGPlayerController() as DPGPlayerController;
}
