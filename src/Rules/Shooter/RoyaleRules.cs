namespace Rules;

/// <summary>Rules of a battle royale. Times are in seconds, distances in world units.</summary>
[Table("royale")]
public sealed record RoyaleRules
{
    public required int PerSquad { get; init; }

    /// <summary>Time that each status lasts, by its name.</summary>
    public required Dictionary<string, double> Status { get; init; }
    public required StormRules Storm { get; init; }

    /// <summary>Storm of matches with squads. Its circle gets small sooner, since four squads would otherwise hardly meet.</summary>
    public required StormRules SquadStorm { get; init; }
    public required TeamRules.LifeRules Lives { get; init; }
    public required DownRules Down { get; init; }
    public required LootRules Loot { get; init; }
    public required PlaceRules Places { get; init; }
    public required AirDropRules AirDrops { get; init; }

    /// <summary>Greatest number of power-ups in a slot, for the types that have such a limit.</summary>
    public required Dictionary<string, int> Slots { get; init; }

    /// <summary>Seconds until a player can throw the next grenade.</summary>
    public required double GrenadeEvery { get; init; }
    public required KnockOutRules FromKnockOut { get; init; }

    /// <summary>The storm. It hurts players outside its circle every `Tick`, and the circle shrinks wave after wave.</summary>
    public sealed record StormRules
    {
        public required double Tick { get; init; }
        public required WaveRules[] Waves { get; init; }
    }

    /// <summary>One wave of the storm: a pause, then the time in which the radius of the circle shrinks. Both are in seconds.</summary>
    public sealed record WaveRules
    {
        public required double Wait { get; init; }
        public required double Shrink { get; init; }

        /// <summary>Radius of the circle before it shrinks.</summary>
        public required double From { get; init; }

        /// <summary>Radius of the circle after it has shrunk.</summary>
        public required double To { get; init; }

        /// <summary>Units by which the radius shrinks each second, on average: the difference between `From` and `To`, divided by `Shrink`.</summary>
        public required double Speed { get; init; }
        public required int DamagePerSecond { get; init; }
    }

    /// <summary>Rules for players who are down, and for reviving them.</summary>
    public sealed record DownRules
    {
        /// <summary>Health points of a player who is down.</summary>
        public required int Health { get; init; }

        /// <summary>Time after which a player who isn't revived loses a life.</summary>
        public required double BleedsOut { get; init; }
        public required double ReviveSeconds { get; init; }
        public required double ReviveDistance { get; init; }

        /// <summary>Share of full health that a player has after being revived.</summary>
        public required double HealthAfter { get; init; }

        /// <summary>Time for which a revived player can't be hurt.</summary>
        public required double Invincible { get; init; }
    }

    /// <summary>Loot boxes and what they contain.</summary>
    public sealed record LootRules
    {
        public required Dictionary<string, BoxRules> Boxes { get; init; }

        /// <summary>For each tier, the weights by which the types of power-ups are drawn.</summary>
        public required Dictionary<string, Dictionary<string, int>> Weights { get; init; }
        public required double OpenDistance { get; init; }

        /// <summary>Distance that power-ups fly, by the tag of their source: "lb" for a box, "lt" for a knocked-out player.</summary>
        public required Dictionary<string, float> Flies { get; init; }

        /// <summary>Time after which power-ups that nobody takes disappear.</summary>
        public required double Stays { get; init; }
    }

    /// <summary>Loot box of one tier. `Drops` is the number of power-ups in it.</summary>
    public sealed record BoxRules
    {
        public required int Drops { get; init; }
    }

    /// <summary>Spawn points at which power-ups appear again and again: the first `Count` ones of the map. The others are for air drops.</summary>
    public sealed record PlaceRules
    {
        public required int Count { get; init; }
        public required Dictionary<string, int> Weights { get; init; }
    }

    /// <summary>Power-ups that drop from the sky. If nobody takes them, they disappear after `Stays`.</summary>
    public sealed record AirDropRules
    {
        /// <summary>Seconds from the start of the fight until each drop.</summary>
        public required double[] At { get; init; }

        /// <summary>Weights by which the types of power-ups are drawn.</summary>
        public required Dictionary<string, int> Types { get; init; }
        public required double Stays { get; init; }
    }

    /// <summary>Number of power-ups that a knocked-out player leaves behind.</summary>
    public sealed record KnockOutRules
    {
        public required int Drops { get; init; }
    }
}
