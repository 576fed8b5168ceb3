using Protocol.Rooms;

namespace Client;

/// <summary>Reads the data of an actor-component room: its settings, its players and the state of the match.</summary>
public static class RoomQueries
{
    /// <summary>Additional healing in bushes if the room hasn't sent a value.</summary>
    const int kDefaultHealthIncrement = 2;

    public static Actor? Game(this State? state) => state?.Cache?.GameActor;

    /// <summary>The local player's actor. Looked up each time, since a spectator who becomes a player gets a new one.</summary>
    public static Actor? MyPlayer(this State? state)
    {
        if (state?.Cache?.MyPlayerActor is not { } known) return null;
        return state.FindOne(Types.PLAYER, known.Id) ?? state.GetSpectatorActorPlayer(known.Id) ?? known;
    }

    public static GeneralSettings? GeneralSettings(this State? state) => state.Game().FindOne<GeneralSettings>(Types.GENERAL_SETTINGS);
    public static string? HostId(this State? state) => state.Game().FindOne<Host>(Types.HOST)?.HostId;
    public static bool IsStarted(this State? state) => state.FindOne(Types.PLAYER, state.HostId()).FindOne<Started>(Types.STARTED)?.IsStarted ?? false;
    public static EliminatedOrder? GetEliminatedPlayers(this State? state) => state.Game().FindOne<EliminatedOrder>(Types.ELIMINATED_PLAYERS);
    public static OpenedLootBoxes? GetOpenedLootBoxes(this State? state) => state.Game().FindOne<OpenedLootBoxes>(Types.OPENED_LOOT_BOXES);
    public static DevilsPlayground? GetDevilsPlayground(this State? state) => state.Game().FindOne<DevilsPlayground>(Types.DEVILS_PLAYGROUND);
    public static WinnerComp? GetWinnerComp(this State? state) => state.Game().FindOne<WinnerComp>(Types.WINNER);
    public static string? GetConfigValueForKey(this State? state, string key) => state.Game().FindOne<Config>(Types.CONFIG)?.Stats.GetValueOrDefault(key);
    public static bool IsLivesEnabled(this State? state) => state.Game().FindOne<FeaturesEnabled>(Types.FEATURES_ENABLED)?.IsLivesEnabled ?? false;
    public static bool IsHeroSwapEnabled(this State? state) => state.Game().FindOne<FeaturesEnabled>(Types.FEATURES_ENABLED)?.IsHeroSwapEnabled ?? false;
    public static int TotalPlayerCount(this State? state) => state.MatchPlayers().Count;

    public static List<Actor> Players(this State? state) => state.FindAll(Types.PLAYER);
    public static List<Actor> SpectatorPlayers(this State? state) => state.FindAll(Types.SPECTATOR);
    public static List<Actor>? leftPlayers(this State? state) => state.FindAll(Types.LEFT_PLAYER) is { Count: > 0 } left ? left : null;
    public static List<Actor> Squads(this State? state) => state.FindAll(Types.SQUAD);
    public static List<Actor> GetAllPowerUps(this State? state) => state.FindAll(Types.PLAYER_POWER_UP_TYPES);
    public static List<Actor> GetAllPowerUpSpawners(this State? state) => state.FindAll(Types.SPAWNER);
    public static int GetNumberOfSpawnPoints(this State? state) => state.GetAllPowerUpSpawners().Count;

    public static List<Actor> GetLootSpawners(this State? state) =>
        [.. state.GetAllPowerUpSpawners().Where(s => s.GetTagData() is not null && s.GetPowerUpSpawner() is not null)];

    /// <summary>Whether the server moves the bots of a shooter match. Always false: the client of a squad's owner does that.</summary>
    public static bool IsBotMatch(this State? state) => false;

    /// <summary>The bots of the room; null if it has no players at all.</summary>
    public static List<Actor>? GetBotPlayers(this State? state) =>
        state.Players() is { Count: > 0 } players ? players.FindAll(p => p.IsBot()) : null;

    public static List<Actor> PlayersWithMeSpectating(this State? state)
    {
        List<Actor> players = state.Players();
        if (state.MyPlayer() is { } me && state.GetSpectatorActorPlayer(me.Id) is { } watching) return [.. players, watching];
        return players;
    }

    /// <summary>The leading squad of a Pool Party, or the first one in a tie.</summary>
    public static Actor? GetLeadingSquadActor(this State? state) => state.FindOne(Types.SQUAD, state.SquadIdsByPlace().FirstOrDefault());

    public static Actor? GetActorPlayer(this State? state, string? id) => state.FindOne(Types.PLAYER, id);
    public static Actor? GetSpectatorActorPlayer(this State? state, string? id) => state.FindOne(Types.SPECTATOR, id);

    public static Actor? GetActorPlayerSEId(this State? state, string seId) =>
        state.Players().Find(p => p.PlayerIds()?.SEId == seId) ?? state.FindAll(Types.LEFT_PLAYER).Find(p => p.PlayerIds()?.SEId == seId);

    public static Actor? GetPowerUpActor(this State? state, string? id) => state.FindOne(Types.SPAWNER, id);
    public static PowerUpSpawner? GetPowerUpSpawner(this State? state, string? id) => state.GetPowerUpActor(id).GetPowerUpSpawner();
    public static PowerUpSpawner? GetPowerUpSpawner(this Actor? actor) => actor.FindOne<PowerUpSpawner>(Types.POWERUP_SPAWNER);
    public static string PowerUpType(this State? state, string? id) => state.GetPowerUpSpawner(id)?.powerUpType ?? "";

    public static int GetWinScoreThreshold(this State? state) => state.RoundInfo()?.roundWinScoreThreshold ?? MatchRules.Of<TeamRules>().Win.Points;
    public static int GetTeamScoreDiffToWin(this State? state) => state.RoundInfo()?.teamScoreDiffToWin ?? MatchRules.Of<TeamRules>().Win.Difference;

    /// <summary>Length of the round in seconds.</summary>
    public static double GetRoundEndTime(this State? state) => (state.GetPumbleWarTDMDetails()?.roundDuration ?? 0) / 1000.0;
    public static int GetPlayerKillScore(this State? state) => state.GetPumbleWarTDMDetails()?.playerKillScore ?? MatchRules.Of<ShooterRules>().Score.Kill;

    /// <summary>Additional healing of players who hide in bushes.</summary>
    public static int GetPlayerHealthIncrementSlot(this State? state) => state.GetPumbleWarTDMDetails()?.playerHiddenHealthIncrement ?? kDefaultHealthIncrement;

    /// <summary>Rules of a shooter match. The room stores them with the blue squad, even if the player belongs to another one.</summary>
    public static PumbleWarTDMDetails? GetPumbleWarTDMDetails(this State? state) =>
        state.BlueSquad().FindOne<PumbleWarTDMDetails>(Types.TEAM_DEATH_MATCH_DETAILS);

    /// <summary>
    /// Returns those of the given components whose data differs from what the room stores for the actor, and sets the indexes under which they are sent.
    /// Components that the actor doesn't have are left out.
    /// </summary>
    public static List<Comp> GetChangedComps(this Actor? actor, params ReadOnlySpan<Comp> comps)
    {
        var changed = new List<Comp>(comps.Length);
        foreach (Comp comp in comps)
        {
            if (actor.FindOneComp(comp.Type, comp.Id ?? actor?.Id) is not { } stored || Equals(stored.Data, comp.Data)) continue;
            comp.Index = stored.Index;
            changed.Add(comp);
        }
        return changed;
    }

    static Actor? BlueSquad(this State? state) => state.FindOne(Types.SQUAD, Ids.SQUADB);
    static TDMRoundInfo? RoundInfo(this State? state) => state.BlueSquad().FindOne<TDMRoundInfo>(Types.TDM_ROUND_INFO);
}
