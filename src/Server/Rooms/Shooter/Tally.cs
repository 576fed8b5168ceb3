using Protocol.Rooms;

namespace Server.Rooms.Shooter;

/// <summary>What a fighter did in a match.</summary>
public sealed class Tally
{
    public int Kills { get; set; }
    public int Deaths { get; set; }
    public int Assists { get; set; }
    public int Streak { get; set; }
    public int BestStreak { get; set; }
    public int DamageDealt { get; set; }
    public int DamageTaken { get; set; }
    public int Shots { get; set; }
    public int HitsMade { get; set; }
    public int Revives { get; set; }
    public int TimesRevived { get; set; }
    public int PowerUpsTaken { get; set; }
    public int PowerUpsUsed { get; set; }
    public int BoxesOpened { get; set; }
    public int PrimaryKills { get; set; }
    public int SuperKills { get; set; }
    public int SuperCharged { get; set; }
    public int SuperUsed { get; set; }
    public int Revenges { get; set; }
    public int Dominations { get; set; }

    /// <summary>Power-ups used and taken, counted by type.</summary>
    public Dictionary<string, int> UsesByType { get; } = [];
    public Dictionary<string, int> TakenByType { get; } = [];

    /// <summary>Score that decides who is the best player of the match.</summary>
    /// <param name="points">Points for each kind of deed. Kinds that are missing don't count.</param>
    public double Worth(IReadOnlyDictionary<string, double> points) =>
        Kills * points.GetValueOrDefault("kill")
        + Assists * points.GetValueOrDefault("assist")
        + Revives * points.GetValueOrDefault("revive")
        + DamageDealt / 100.0 * points.GetValueOrDefault("damagePer100")
        + Deaths * points.GetValueOrDefault("death");

    /// <summary>The counts under the names that missions and match reports use.</summary>
    public Dictionary<string, int> ToStatistics() => new()
    {
        [MatchStats.KILLS] = Kills,
        [MatchStats.DEATHS] = Deaths,
        [MatchStats.ASSISTS] = Assists,
        [MatchStats.BEST_STREAK] = BestStreak,
        [MatchStats.DAMAGE_DEALT] = DamageDealt,
        [MatchStats.DAMAGE_TAKEN] = DamageTaken,
        [MatchStats.SHOTS] = Shots,
        [MatchStats.HITS] = HitsMade,
        [MatchStats.REVIVES] = Revives,
        [MatchStats.TIMES_REVIVED] = TimesRevived,
        [MatchStats.POWER_UPS_USED] = PowerUpsUsed,
        [MatchStats.POWER_UPS_TAKEN] = PowerUpsTaken,
        [MatchStats.BOXES_OPENED] = BoxesOpened,
        [MatchStats.PRIMARY_KILLS] = PrimaryKills,
        [MatchStats.SUPER_KILLS] = SuperKills,
        [MatchStats.SUPER_CHARGED] = SuperCharged,
        [MatchStats.SUPER_USED] = SuperUsed,
        [MatchStats.REVENGES] = Revenges,
        [MatchStats.DOMINATIONS] = Dominations,
    };
}
