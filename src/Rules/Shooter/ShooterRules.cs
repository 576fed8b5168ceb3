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

    /// <summary>Points for each kill, assist and so on. The player with the most is the most valuable one.</summary>
    public required Dictionary<string, double> Mvp { get; init; }

    /// <summary>The power-ups by the numbers of their types.</summary>
    public required Dictionary<string, PowerUpRules> PowerUps { get; init; }

    /// <summary>Types of power-ups that work longer for some heroes than for others.</summary>
    public required string[] ActiveTimeFromHero { get; init; }

    /// <summary>
    /// Power-up time, in milliseconds, of a hero for whom the types in `ActiveTimeFromHero` work exactly as long as `Active` says. For a hero with twice this
    /// power-up time, they work twice as long.
    /// </summary>
    public required double HeroTimeBase { get; init; }
    public required PlaceRules Places { get; init; }

    /// <summary>Units of the numbers in the weapon tables.</summary>
    public sealed record WeaponRules
    {
        /// <summary>Distance that a bullet with speed 1 flies in a second.</summary>
        public required float BulletUnitsPerSecond { get; init; }
    }

    /// <summary>Charge of the super weapon.</summary>
    public sealed record SuperRules
    {
        /// <summary>Share of a full charge at the start.</summary>
        public required double StartsAt { get; init; }

        /// <summary>Share of the super weapon's charge that players keep if they respawn as another hero. With the same hero they keep all of it.</summary>
        public required double KeptOnDeath { get; init; }
    }

    /// <summary>An area that hurts players: burning ground or a tornado.</summary>
    public sealed record AreaRules
    {
        /// <summary>Ids of the super weapons whose bullets leave an area of this kind.</summary>
        public required string[] Weapons { get; init; }

        public required float Radius { get; init; }

        /// <summary>Time for which the area exists.</summary>
        public required float Life { get; init; }

        /// <summary>Time from one damage to the next.</summary>
        public required float Tick { get; init; }

        /// <summary>Damage at each tick. Upgrades of the super weapon increase it.</summary>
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

    /// <summary>How players heal by themselves.</summary>
    public sealed record HealthRules
    {
        /// <summary>Time in a bush after which players heal there, at their hero's own rate.</summary>
        public required double BushHealAfter { get; init; }

        /// <summary>Time without damage after which players heal anywhere.</summary>
        public required double RestHealAfter { get; init; }

        /// <summary>Share of full health that players without recent damage gain each second.</summary>
        public required double RestHealShare { get; init; }
    }

    /// <summary>Respawn after a knockout.</summary>
    public sealed record RespawnRules
    {
        /// <summary>Time after the respawn for which a player can't be hurt.</summary>
        public required double Invincible { get; init; }

        /// <summary>Time for which a knocked-out player stays visible. Nobody respawns earlier.</summary>
        public required float BodyStays { get; init; }

        /// <summary>Milliseconds until the respawn for heroes that have no time of their own.</summary>
        public required int FallbackMs { get; init; }

        /// <summary>Time that a player gets to choose another hero after opening the list of heroes. The respawn is delayed if necessary.</summary>
        public required double ChoosesHero { get; init; }
    }

    /// <summary>Points for knockouts and assists.</summary>
    public sealed record ScoreRules
    {
        public required int Kill { get; init; }
        public required int Assist { get; init; }

        /// <summary>Time before a knockout in which damage counts as an assist.</summary>
        public required double AssistWindow { get; init; }

        /// <summary>Number of knockouts of the same opponent, without one in return, that counts as a domination.</summary>
        public required int Domination { get; init; }
    }

    /// <summary>Effect of one power-up. Each type uses only some of the fields.</summary>
    public sealed record PowerUpRules
    {
        /// <summary>Share of full health that the power-up restores.</summary>
        public float Heals { get; init; }

        /// <summary>Time in which a health power-up restores the health.</summary>
        public float Over { get; init; }

        /// <summary>Damage that a shield takes instead of the player.</summary>
        public int Absorbs { get; init; }

        /// <summary>Share by which the player gets faster.</summary>
        public float Faster { get; init; }

        public int Magazines { get; init; }

        /// <summary>Share of a full charge that the super weapon gets.</summary>
        public double Charge { get; init; }

        /// <summary>Factor for the player's full health.</summary>
        public float HealthTimes { get; init; }

        public int Lives { get; init; }

        /// <summary>Damage in the centre of the explosion.</summary>
        public int Damage { get; init; }

        public double Radius { get; init; }

        /// <summary>Share of the damage at the edge of the explosion.</summary>
        public double EdgeShare { get; init; }

        /// <summary>Greatest distance of a throw.</summary>
        public float Range { get; init; }

        /// <summary>Time for which the power-up works.</summary>
        public double Active { get; init; }

        /// <summary>Time from the end of the power-up until the player can take another. Not used in a battle royale, where players carry several.</summary>
        public double Cooldown { get; init; }
    }

    /// <summary>When power-ups appear at their spawn points, and how near a player must be to take one.</summary>
    public sealed record PlaceRules
    {
        /// <summary>Time from the start of the fight until the first power-ups appear.</summary>
        public required double FirstAfter { get; init; }

        /// <summary>Time after which the next power-up appears where one was taken.</summary>
        public required double Again { get; init; }

        public required double PickDistance { get; init; }

        /// <summary>Time after which a power-up that nobody takes is replaced by another.</summary>
        public required double KeepUnused { get; init; }
    }
}
