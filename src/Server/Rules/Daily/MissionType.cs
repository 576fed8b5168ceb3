namespace Server;

/// <summary>One kind of mission.</summary>
/// <param name="Target">Which of a goal's numbers it asks for: short, middle or long.</param>
/// <param name="Renews">Seconds after which new ones come; 0 for those of a stage of the pass.</param>
/// <param name="Sets">The goals of each stage.</param>
public sealed record MissionType(int Count, int Target, IReadOnlyList<Goods> Reward, int Renews = 0, string? Tag = null,
    bool Golden = false, bool PerStage = false)
{
    public IReadOnlyList<string> From { get; init; } = [];
    public IReadOnlyList<string> Always { get; init; } = [];
    public IReadOnlyList<IReadOnlyList<string>> Sets { get; init; } = [];
}
