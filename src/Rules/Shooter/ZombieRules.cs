namespace Rules;

/// <summary>The run against the toys, for which no room is needed: seconds and units a second.</summary>
/// <param name="Kinds">By the names of their `ZombieTypes`.</param>
/// <param name="Pause">Between two waves.</param>
/// <param name="MostAtOnce">More wait until one falls.</param>
[Table("zombie")]
public sealed record ZombieRules(Dictionary<string, ZombieRules.Toy> Kinds, ZombieRules.Wave[] Waves, ZombieRules.AfterRules After, float Pause, int MostAtOnce,
    ZombieRules.HeartRules Heart)
{
    /// <summary>What a size of toy can take, how fast it runs and what it is worth.</summary>
    /// <param name="TrialBite">What it takes of the hundred that a hero on trial has.</param>
    public sealed record Toy(int Health, float Speed, int Points, int TrialBite);

    /// <param name="Kinds">How many of each come.</param>
    /// <param name="Every">From one to the next.</param>
    public sealed record Wave(Dictionary<string, int> Kinds, float Every);

    /// <summary>How much worse each wave is beyond the last one that is written down.</summary>
    public sealed record AfterRules(float CountTimes, float HealthTimes, int BossEvery);

    public sealed record HeartRules(int EveryWaves);
}
