using Protocol.Rooms;

namespace Client;

/// <summary>What a party says of its squads: who is wiped out, who leads, who has won, and what comes next.</summary>
static class PartyMessages
{
    const int kNamesLeaderFrom = 3, kNearest = 2, kFarthest = 15;
    const float kStays = 4;

    /// <summary>Out since the last word about it, the first one first.</summary>
    static readonly List<string> recentEliminatedActorIds = [];

    /// <summary>Wiped out in this game, and told already.</summary>
    static readonly HashSet<string> listSquadIdShow = [];

    /// <summary>False if that has been noted before.</summary>
    public static bool IsEliminatedRecently(string actorId)
    {
        if (recentEliminatedActorIds.Contains(actorId)) return false;
        recentEliminatedActorIds.Add(actorId);
        return true;
    }

    public static void ClearRecentlyEliminatedList() => recentEliminatedActorIds.Clear();

    /// <summary>A new game begins with all squads.</summary>
    public static void BeginAnew()
    {
        ClearRecentlyEliminatedList();
        listSquadIdShow.Clear();
    }

    /// <summary>Whoever leaves may have been the last of his squad.</summary>
    public static void CalculateSquadWipeOutMsg()
    {
        var gone = NoteWipedOut();
        if (gone.Count == 0) return;
        string squad = gone.Find(id => id == PartyRoom.MySquadId) ?? gone[App.Random.Next(gone.Count)];
        string text = $"<color=#{LightCode(squad)}>{PartyRoom.SquadOf(squad)!.AnimalName}</color> {QZ_UI_Screen_Strings.WIPEOUT}!";
        SquadWipeOutConsoleMsgManager.Instance?.InitConsoleMessage(text, 0, kStays, false);
    }

    /// <summary>The squads of which nobody is left since the last time.</summary>
    static List<string> NoteWipedOut() => [.. (PartyRoom.Party?.SquadIds ?? []).Where(id => PartyRoom.SquadOf(id) is { } squad
        && squad.Players.Count + squad.LeftPlayers.Count > 0
        && !squad.Players.Exists(player => PartyRoom.State.GetActorPlayer(player) is { } there && !there.IsEleminated())
        && listSquadIdShow.Add(id))];

    /// <summary>After a round: the points fly to the squads, then a word about how it went.</summary>
    public static void UpdateSquadScore(int round, int rounds, Func<Actor, int> pointsOf)
    {
        foreach (var player in PartyRoom.State.Players())
        {
            if (!player.IsEleminated() && pointsOf(player) is > 0 and var points) ShowScoreFlyAnimFor(player, points);
            SquadPlayerStatusManager.Instance?.listSquads.GetValueOrDefault(player.Id)?.SetSquadElimnatedStatus();
        }
        FLTeamScoreManager.Instance?.UpdateScore();
        ShowSquadConsoleMessage(round, rounds);
    }

    /// <summary>Only my squad's: sixteen numbers at once would be a swarm.</summary>
    public static void ShowScoreFlyAnimFor(Actor player, int points)
    {
        if (player.PlayerIds()?.SquadId is { } squad && squad == PartyRoom.MySquadId && PartyRoom.FigureOf(player.Id) is { } figure)
            FLTeamScoreManager.Instance?.ShowScoreFlyAnim(squad, figure.Head, points);
    }

    static void ShowSquadConsoleMessage(int round, int rounds)
    {
        string? wiped = GetWipeoutSquadActor()?.Id;
        NoteWipedOut();
        ClearRecentlyEliminatedList();
        string? leader = PartyRoom.State.GetLeadingSquadActor()?.Id;
        bool isTheEnd = round == rounds && PartyRoom.Party?.miniGameList.LastOrDefault() == PartyRoom.GameId;
        // two with as many points lead nothing yet
        if (!isTheEnd && PartyRoom.GetAllSquadsScoreData() is [var first, var second, ..] && first.SquadScore == second.SquadScore) leader = null;
        var (term, squad) = (wiped, round) switch
        {
            ({ } mine, _) when mine == PartyRoom.MySquadId => ("SQUAD_X_WIPEOUT", mine),
            (_, >= kNamesLeaderFrom) when leader is not null => (isTheEnd ? "SQUAD_X_WON" : "SQUAD_X_LEADS", leader),
            ({ } other, _) => ("SQUAD_X_WIPEOUT", other),
            _ => ("", ""),
        };
        if (PartyRoom.SquadOf(squad) is { } named)
            SquadWipeOutConsoleMsgManager.Instance?.InitConsoleMessage(
                ScriptLocalization.Format(term, LightCode(squad), named.ColorName.ToUpperInvariant(), named.AnimalName.ToUpperInvariant()), 0, kStays, false);
    }

    /// <summary>The squad's colour as it can be read on dark ground, without a "#".</summary>
    public static string LightCode(string? squadId) => Code(DPGUIColorInfoHandler.GetTeamUIInfoFor(squadId)?.GradientFlagColor ?? Color.White);

    static string Code(Color color) => $"{(int)(color.R * 255):X2}{(int)(color.G * 255):X2}{(int)(color.B * 255):X2}";

    static Actor? GetWipeoutSquadActor() => PartyRoom.State.FindOne(Types.SQUAD, recentEliminatedActorIds
        .Select(id => PartyRoom.Find(id).PlayerIds()?.SquadId).Distinct()
        .LastOrDefault(squad => PartyRoom.State.GetAliveSquadPlayersForSquad(squad) is { Count: > 0 } members
            && members.TrueForAll(member => member.IsEleminated())));

    static GameInfo? GetNextMiniGame() =>
        PartyRoom.Party is { } party ? DPGUIColorInfoHandler.GetGameInfoFor(party.miniGameList.ElementAtOrDefault(party.CurrentMiniGameIndex + 1)) : null;

    /// <summary>I am out, but not for long: the next round goes without me, unless it is the last one.</summary>
    public static void ShowNextGameInfoMessage(int round, int rounds)
    {
        if (round < rounds)
            RoundPopUpScreen.Announce(ScriptLocalization.Format("BACK_FOR_ROUND", Math.Min(round + 2, rounds)), 2, 1.7f, ScriptLocalization.Get("STAY PUT!"));
    }

    /// <summary>Between two games: what comes, and how my squad stands.</summary>
    public static void ShowGameTransitionMessage()
    {
        if (PartyRoom.IsWatching || GetNextMiniGame() is not { } game) return;
        var ranking = PartyRoom.GetAllSquadsScoreData();
        if (ranking.Find(squad => squad.SquadId == PartyRoom.MySquadId) is not { } mine) return;
        int behind = ranking[0].SquadScore - mine.SquadScore;
        string standing = mine.SquadPosition == 1 ? ScriptLocalization.Get("YOUR SQUAD IS LEADING!")
            : behind is >= kNearest and <= kFarthest ? ScriptLocalization.Format("LEADING_POINTS_INFO", behind)
            : ScriptLocalization.Get(mine.SquadPosition == 2 ? "NOT BAD,KEEP GOING!" : "YOU STILL GOT THIS!");
        RoundPopUpScreen.Announce(ScriptLocalization.Format("NEXT_GAME", ScriptLocalization.Get(game.GameName)), 0, 2, standing);
    }
}
