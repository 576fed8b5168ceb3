using Protocol.Rooms;

namespace Client;

/// <summary>Reads the squads of a room: their players, ranks and owners.</summary>
public static class SquadQueries
{
    public static Actor? GetSquadActorOfActor(this State? state, Actor? actor) => state.FindOne(Types.SQUAD, actor.PlayerIds()?.SquadId);
    public static Squad? GetSquadByActor(this State? state, Actor? actor) => state.GetSquadActorOfActor(actor).SquadComp();
    public static Squad? GetMySquadInfo(this State? state) => state.GetSquadByActor(state.MyPlayer());

    /// <summary>The squad data of a team. Unused, since no room stores any.</summary>
    public static Squad? Team(this State? state, string teamId) => state.FindOne(Types.TEAM, teamId).FindOne<Squad>(Types.TEAM);

    /// <summary>Players of a squad, including those who have left, each only once.</summary>
    public static List<Actor> GetSquadPlayers(this State? state, string? squadId) => state.Members(state.MemberIds(squadId));

    /// <summary>Players of a squad, including those who have left. A player whom the squad lists twice is returned twice.</summary>
    public static List<Actor> GetSquadPlayersById(this State? state, string? squadId) =>
        [.. state.MemberIds(squadId).Select(id => state.FindOne(Types.PLAYER, id) ?? state.FindOne(Types.LEFT_PLAYER, id)).OfType<Actor>()];

    public static List<Actor>? GetMySquadPlayers(this State? state) =>
        state.MyPlayer().PlayerIds() is { } ids ? state.GetSquadPlayers(ids.SquadId) : null;

    /// <summary>Players of a squad who are still in the room, even if they are eliminated.</summary>
    public static List<Actor> GetAliveSquadPlayersForSquad(this State? state, string? squadId) =>
        [.. state.MemberIds(squadId).Select(id => state.FindOne(Types.PLAYER, id)).OfType<Actor>()];

    /// <summary>Number of players in a squad who have lives left. If the id is null, counts the squad of the local player.</summary>
    public static int GetAlivePlayerInSquad(this State? state, string? squadId) =>
        state.GetSquadPlayersById(squadId ?? state.MySquadId()).Count(p => p.GetNumberOfLives() > 0);

    public static bool IsSquadAlive(this State? state, string? squadId) => state.GetAlivePlayerInSquad(squadId) > 0;

    /// <summary>
    /// Rank of a squad in a battle royale. The first eliminated squad has the last rank. All squads that are still playing have the rank that the next
    /// eliminated one will get. Returns the last rank for null, and 0 if the room has no ranks.
    /// </summary>
    public static int GetSquadRank(this State? state, string? squadId)
    {
        if (state.GetEliminatedPlayers()?.EliminatedPlayers is not { } eliminated) return 0;
        int eliminatedBefore = squadId is null ? 0 : eliminated.TakeWhile(id => id != squadId).Count();
        return state.Squads().Count - eliminatedBefore;
    }

    /// <summary>Squad ids of a battle royale by rank, the best first. Ranks that are not decided yet are empty.</summary>
    public static List<string> GetPlaces(this State? state)
    {
        if (state.GetWinnerComp() is { Winners: { Count: > 0 } final }) return final;
        var eliminated = state.GetEliminatedPlayers()?.EliminatedPlayers ?? [];
        int undecided = Math.Max(0, state.Squads().Count - eliminated.Count);
        return [.. Enumerable.Repeat("", undecided), .. eliminated.AsEnumerable().Reverse()];
    }

    /// <summary>Squad ids of a Pool Party, the best first. Squads with the same score keep their order, and those without players come last.</summary>
    public static IEnumerable<string> SquadIdsByPlace(this State? state) => (state.GetDevilsPlayground()?.SquadIds ?? [])
        .OrderByDescending(id => state.FindOne(Types.SQUAD, id).SquadComp() is { Players.Count: > 0 })
        .ThenByDescending(id => state.FindOne(Types.SQUAD, id).ScoreSquad());

    /// <summary>Id of the player whose client controls the squad's bots; null or empty if there is none.</summary>
    public static string? GetSquadOwnerId(this State? state, string? squadId) =>
        state.FindOne(Types.SQUAD, squadId) is { } squad ? squad.FindOne<SquadOwner>(Types.SQUAD_COMP_OWNER)?.pid : "";

    public static string? MySquadId(this State? state) => state.MyPlayer().PlayerIds()?.SquadId;
    static Squad? SquadComp(this Actor? squad) => squad.FindOne<Squad>(Types.SQUAD_COMP);
    static IEnumerable<string> MemberIds(this State? state, string? squadId) => state.FindOne(Types.SQUAD, squadId).SquadComp()?.Players ?? [];
}
