using Protocol.Rooms;

namespace Client;

/// <summary>The messages of a Pool Party match, such as which squad leads or which game comes next.</summary>
static class PartyMessages
{
    const int kLeaderFromRound = 3, kMinPointsBehind = 2, kMaxPointsBehind = 15;
    const float kMessageTime = 4;

    /// <summary>Ids of the players who were eliminated in this round, in order.</summary>
    static readonly List<string> recentEliminatedActorIds = [];

    /// <summary>Ids of the squads that <see cref="NoteWipedOut"/> has already returned in this game.</summary>
    static readonly HashSet<string> listSquadIdShow = [];

    /// <summary>Notes that a player was eliminated. Despite the name, returns true if that had not been noted before.</summary>
    public static bool IsEliminatedRecently(string actorId)
    {
        bool isNew = !recentEliminatedActorIds.Contains(actorId);
        if (isNew) recentEliminatedActorIds.Add(actorId);
        return isNew;
    }

    public static void ClearRecentlyEliminatedList() => recentEliminatedActorIds.Clear();

    /// <summary>Forgets eliminated players and squads when a new game begins.</summary>
    public static void BeginAnew()
    {
        ClearRecentlyEliminatedList();
        listSquadIdShow.Clear();
    }

    /// <summary>Called in Floor is Lava when a player has left. Announces a squad that has just been wiped out, if there is one.</summary>
    public static void CalculateSquadWipeOutMsg()
    {
        var wipedOut = NoteWipedOut();
        if (wipedOut.Count == 0) return;
        string squad = wipedOut.Find(id => id == PartyRoom.MySquadId) ?? wipedOut[App.Random.Next(wipedOut.Count)];
        string text = $"<color=#{LightCode(squad)}>{PartyRoom.SquadOf(squad)!.AnimalName}</color> {QZ_UI_Screen_Strings.WIPEOUT}!";
        SquadWipeOutConsoleMsgManager.Instance?.InitConsoleMessage(text, showDelay: 0, kMessageTime, shouldFlashText: false);
    }

    /// <summary>Returns the ids of squads that are wiped out. Each squad is returned only once in a game.</summary>
    static List<string> NoteWipedOut()
    {
        List<string> wipedOut = [.. (PartyRoom.Party?.SquadIds ?? []).Where(id => IsWipedOut(id) && !listSquadIdShow.Contains(id))];
        listSquadIdShow.UnionWith(wipedOut);
        return wipedOut;
    }

    /// <summary>Whether a squad had players, and none of them still plays.</summary>
    static bool IsWipedOut(string squadId)
    {
        if (PartyRoom.SquadOf(squadId) is not { } squad || squad.Players.Count + squad.LeftPlayers.Count == 0) return false;
        return !squad.Players.Exists(IsPlaying);

        static bool IsPlaying(string id) => PartyRoom.State.GetActorPlayer(id) is { } player && !player.IsEleminated();
    }

    /// <summary>Shows the result of a round: the new scores, the eliminated members of the player's squad, and a message.</summary>
    public static void UpdateSquadScore(int round, int rounds, Func<Actor, int> pointsOf)
    {
        foreach (var player in PartyRoom.State.Players())
        {
            int points = player.IsEleminated() ? 0 : pointsOf(player);
            if (points > 0) ShowScoreFlyAnimFor(player, points);
            SquadPlayerStatusManager.Instance?.listSquads.GetValueOrDefault(player.Id)?.SetSquadElimnatedStatus();
        }
        FLTeamScoreManager.Instance?.UpdateScore();
        ShowSquadConsoleMessage(round, rounds);
    }

    /// <summary>Lets points fly from a member of the local player's squad to the squad's score. Does nothing for players of other squads.</summary>
    public static void ShowScoreFlyAnimFor(Actor player, int points)
    {
        string? squad = player.PlayerIds()?.SquadId;
        if (squad is null || squad != PartyRoom.MySquadId || PartyRoom.FigureOf(player.Id) is not { } figure) return;
        FLTeamScoreManager.Instance?.ShowScoreFlyAnim(squad, figure.Head, points);
    }

    static void ShowSquadConsoleMessage(int round, int rounds)
    {
        string? wiped = GetWipeoutSquadActor()?.Id;
        // Otherwise wiped-out squads would be announced again when a player leaves.
        NoteWipedOut();
        ClearRecentlyEliminatedList();
        bool isTheEnd = round == rounds && PartyRoom.Party?.miniGameList.LastOrDefault() == PartyRoom.GameId;
        bool isTie = PartyRoom.GetAllSquadsScoreData() is [var first, var second, ..] && first.SquadScore == second.SquadScore;
        // Nobody leads in a tie, but a match always has a winner.
        string? leader = isTie && !isTheEnd ? null : PartyRoom.State.GetLeadingSquadActor()?.Id;
        // There is only one message. The player's own squad matters most, then the leader, then the other squads.
        if (wiped is not null && wiped == PartyRoom.MySquadId) Announce("SQUAD_X_WIPEOUT", wiped);
        else if (leader is not null && round >= kLeaderFromRound) Announce(isTheEnd ? "SQUAD_X_WON" : "SQUAD_X_LEADS", leader);
        else if (wiped is not null) Announce("SQUAD_X_WIPEOUT", wiped);
    }

    /// <summary>Shows a message about a squad. The term has placeholders for the squad's colour code, colour name and animal.</summary>
    static void Announce(string term, string squadId)
    {
        if (PartyRoom.SquadOf(squadId) is not { } squad) return;
        string text = ScriptLocalization.Format(term, LightCode(squadId), squad.ColorName.ToUpperInvariant(), squad.AnimalName.ToUpperInvariant());
        SquadWipeOutConsoleMsgManager.Instance?.InitConsoleMessage(text, showDelay: 0, kMessageTime, shouldFlashText: false);
    }

    /// <summary>Hexadecimal code, without "#", of a light variant of the squad's colour that can be read on dark ground.</summary>
    public static string LightCode(string? squadId) => Code(DPGUIColorInfoHandler.GetTeamUIInfoFor(squadId)?.GradientFlagColor ?? Color.White);

    static string Code(Color color) => $"{(int)(color.R * 255):X2}{(int)(color.G * 255):X2}{(int)(color.B * 255):X2}";

    /// <summary>Returns a squad whose last players were eliminated in this round; null if there is none.</summary>
    static Actor? GetWipeoutSquadActor()
    {
        var squads = recentEliminatedActorIds.Select(id => PartyRoom.Find(id).PlayerIds()?.SquadId).Distinct();
        string? lastWipedOut = squads.LastOrDefault(IsOut);
        return PartyRoom.State.FindOne(Types.SQUAD, lastWipedOut);

        static bool IsOut(string? squad)
        {
            // Despite its name, GetAliveSquadPlayersForSquad also returns eliminated players. Only players who have left are missing.
            var members = PartyRoom.State.GetAliveSquadPlayersForSquad(squad);
            return members is { Count: > 0 } && members.TrueForAll(member => member.IsEleminated());
        }
    }

    static GameInfo? GetNextMiniGame()
    {
        if (PartyRoom.Party is not { } party) return null;
        string? next = party.miniGameList.ElementAtOrDefault(party.CurrentMiniGameIndex + 1);
        return DPGUIColorInfoHandler.GetGameInfoFor(next);
    }

    /// <summary>Announces the round in which the eliminated local player plays again. They usually sit out one round, but never the last one.</summary>
    public static void ShowNextGameInfoMessage(int round, int rounds)
    {
        if (round >= rounds) return;
        int nextRound = Math.Min(round + 2, rounds);
        RoundPopUpScreen.Announce(ScriptLocalization.Format("BACK_FOR_ROUND", nextRound), after: 2, stays: 1.7f, ScriptLocalization.Get("STAY PUT!"));
    }

    /// <summary>Announces the next game, and how the player's squad is doing.</summary>
    public static void ShowGameTransitionMessage()
    {
        if (PartyRoom.IsWatching || GetNextMiniGame() is not { } game) return;
        var ranking = PartyRoom.GetAllSquadsScoreData();
        if (ranking.Find(squad => squad.SquadId == PartyRoom.MySquadId) is not { } mine) return;
        int behind = ranking[0].SquadScore - mine.SquadScore;
        string message = ScriptLocalization.Format("NEXT_GAME", ScriptLocalization.Get(game.GameName));
        RoundPopUpScreen.Announce(message, after: 0, stays: 2, Encouragement(mine.SquadPosition, behind));
    }

    /// <param name="behind">Points that the squad needs to catch up with the leading one.</param>
    static string Encouragement(int position, int behind)
    {
        if (position == 1) return ScriptLocalization.Get("YOUR SQUAD IS LEADING!");
        if (behind is >= kMinPointsBehind and <= kMaxPointsBehind) return ScriptLocalization.Format("LEADING_POINTS_INFO", behind);
        return ScriptLocalization.Get(position == 2 ? "NOT BAD,KEEP GOING!" : "YOU STILL GOT THIS!");
    }
}
