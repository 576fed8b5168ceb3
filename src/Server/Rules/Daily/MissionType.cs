namespace Server;

/// <summary>A type of mission, such as those of a day.</summary>
/// <param name="Count">Number of missions that are given out together.</param>
/// <param name="Target">Which of a goal's target numbers to use: 0 for the shortest mission, 1 for the middle one, 2 for the longest.</param>
/// <param name="Renews">Seconds after which there are new missions; 0 for those of the season pass, which come with its stages.</param>
/// <param name="Tag">Tag by which clients group the missions.</param>
/// <param name="Golden">True if only owners of the golden pass can claim the reward.</param>
/// <param name="PerStage">True for missions of the season pass. Each stage of the pass adds the goals that <see cref="Sets"/> lists for that stage.</param>
public sealed record MissionType(int Count, int Target, IReadOnlyList<Goods> Reward, int Renews = 0, string? Tag = null,
    bool Golden = false, bool PerStage = false)
{
    /// <summary>The goals from which the missions are drawn.</summary>
    public IReadOnlyList<string> From { get; init; } = [];

    /// <summary>Goals that every player gets each time, except the first time if <see cref="MissionRules.FirstDay"/> sets the goals.</summary>
    public IReadOnlyList<string> Always { get; init; } = [];

    /// <summary>The goals of each stage of the season pass.</summary>
    public IReadOnlyList<IReadOnlyList<string>> Sets { get; init; } = [];
}
