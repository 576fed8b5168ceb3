using Client;

namespace VelMora.Core.Models;

/// <summary>What is reported of a finished match.</summary>
public class VLEndMatchRequest
{
    public virtual string gameId { get; set; } = "";
    public virtual string playerId { get; set; } = "";
    public virtual string matchId { get; set; } = "";
    public virtual List<VLRoundStats> roundStats { get; set; } = [];

    /// <summary>Takes the place of what was known of that round.</summary>
    public void AddRoundStat(VLRoundStats round)
    {
        if (Find(round.roundId) is { } known) known.SetStats(round.stats);
        else Append(round);
    }

    /// <summary>Adds to what is known of that round.</summary>
    public void AddRoundStat(string roundId, IReadOnlyDictionary<string, object?> map)
    {
        if (Find(roundId) == null) Append(new VLRoundStats { roundId = roundId });
        Find(roundId)!.SetStatsFromDictionary(map);
    }

    protected virtual void Append(VLRoundStats round) => roundStats.Add(round);

    VLRoundStats? Find(string roundId) => roundStats.Find(round => round.roundId == roundId);
}
