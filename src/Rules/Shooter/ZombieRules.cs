namespace Rules;

/// <summary>Rules of the zombie mode, which needs no room on the server. Times are in seconds, speeds in units per second.</summary>
/// <param name="Kinds">Toy zombies by the names of their `ZombieTypes`.</param>
/// <param name="Pause">Time between two waves.</param>
/// <param name="MostAtOnce">Greatest number of toys on the map. Others wait until one is knocked out.</param>
[Table("zombie")]
public sealed record ZombieRules(Dictionary<string, ZombieRules.Toy> Kinds, ZombieRules.Wave[] Waves, ZombieRules.AfterRules After, float Pause, int MostAtOnce,
    ZombieRules.HeartRules Heart)
{
    /// <summary>Health and speed of one kind of toy, and the points for knocking it out.</summary>
    /// <param name="TrialBite">Damage of a bite when a player tries out a hero, who has 100 health then.</param>
    public sealed record Toy(int Health, float Speed, int Points, int TrialBite);

    /// <param name="Kinds">Number of toys of each kind.</param>
    /// <param name="Every">Time from one toy to the next.</param>
    public sealed record Wave(Dictionary<string, int> Kinds, float Every);

    /// <summary>
    /// Rules for the waves after the last one in the table. They repeat that last wave with more and stronger toys: with each further wave, the number of toys
    /// is multiplied by `CountTimes` and their health by `HealthTimes`. Only one in `BossEvery` of these waves has a boss.
    /// </summary>
    public sealed record AfterRules(float CountTimes, float HealthTimes, int BossEvery);

    /// <summary>When health power-ups appear: one after every `EveryWaves` waves.</summary>
    public sealed record HeartRules(int EveryWaves);
}
