namespace Rules;

/// <summary>Rules that all shooter modes share. Times are in seconds, distances in world units.</summary>
[Table("shooter")]
public sealed record ShooterRules
{
    public required WeaponRules Weapon { get; init; }
    public required SuperRules Super { get; init; }
    public required Dictionary<string, AreaRules> Areas { get; init; }
    public required HitRules Hits { get; init; }
    public required HealthRules Health { get; init; }
    public required RespawnRules Respawn { get; init; }
    public required ScoreRules Score { get; init; }
    public required Dictionary<string, double> Mvp { get; init; }
    public required Dictionary<string, PowerUpRules> PowerUps { get; init; }
    public required string[] ActiveTimeFromHero { get; init; }
    public required double HeroTimeBase { get; init; }
    public required PlaceRules Places { get; init; }

    /// <summary>Units of the numbers in the weapon tables.</summary>
    public sealed record WeaponRules
    {
        /// <summary>Distance that a bullet with speed 1 flies in a second.</summary>
        public required float BulletUnitsPerSecond { get; init; }
    }

    /// <summary>Charge of the super weapon at the start, and the share of it that a player keeps after a knockout.</summary>
    public sealed record SuperRules
    {
        public required double StartsAt { get; init; }
        public required double KeptOnDeath { get; init; }
    }

    /// <summary>An area that hurts players: burning ground or a tornado.</summary>
    public sealed record AreaRules
    {
        /// <summary>Ids of the super weapons whose bullets leave such an area.</summary>
        public required string[] Weapons { get; init; }

        public required float Radius { get; init; }
        public required float Life { get; init; }
        public required float Tick { get; init; }
        public required int Damage { get; init; }

        /// <summary>Factor for the speed of players in the area.</summary>
        public float Slow { get; init; } = 1;

        /// <summary>Id of the timer that players have while they are in the area.</summary>
        public required string Timer { get; init; }

        /// <summary>Type of the component that players have while they are in the area.</summary>
        public required string Mark { get; init; }
    }

    /// <summary>How far hits and other actions may be out of range for the server to accept them.</summary>
    public sealed record HitRules
    {
        public required double ReachTolerance { get; init; }
    }

    /// <summary>How players heal by themselves: after some time in a bush, or after some time without damage.</summary>
    public sealed record HealthRules
    {
        public required double BushHealAfter { get; init; }
        public required double RestHealAfter { get; init; }
        public required double RestHealShare { get; init; }
    }

    /// <summary>Respawn after a knockout.</summary>
    public sealed record RespawnRules
    {
        public required double Invincible { get; init; }
        public required float BodyStays { get; init; }
        public required int FallbackMs { get; init; }

        /// <summary>Least time until the respawn of a player who has opened the list of heroes.</summary>
        public required double ChoosesHero { get; init; }
    }

    /// <summary>Points for knockouts and assists. `Domination` is the number of knockouts of the same opponent that counts as one.</summary>
    public sealed record ScoreRules
    {
        public required int Kill { get; init; }
        public required int Assist { get; init; }
        public required double AssistWindow { get; init; }
        public required int Domination { get; init; }
    }

    /// <summary>Effect of one power-up. Each type uses only some of the fields.</summary>
    public sealed record PowerUpRules
    {
        public float Heals { get; init; }
        public float Over { get; init; }
        public int Absorbs { get; init; }
        public float Faster { get; init; }
        public int Magazines { get; init; }
        public double Charge { get; init; }
        public float HealthTimes { get; init; }
        public int Lives { get; init; }
        public int Damage { get; init; }
        public double Radius { get; init; }
        public double EdgeShare { get; init; }
        public float Range { get; init; }
        public double Active { get; init; }
        public double Cooldown { get; init; }
    }

    /// <summary>When power-ups appear at their spawn points and disappear again, and the distance for taking them.</summary>
    public sealed record PlaceRules
    {
        public required double FirstAfter { get; init; }
        public required double Again { get; init; }
        public required double PickDistance { get; init; }
        public required double KeepUnused { get; init; }
    }
}
