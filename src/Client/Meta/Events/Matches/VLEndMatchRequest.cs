using Client;

namespace VelMora.Core.Models;

/// <summary>The data that is sent to the backend at the end of a match.</summary>
public class VLEndMatchRequest
{
    public virtual string gameId { get; set; } = "";
    public virtual string playerId { get; set; } = "";
    public virtual string matchId { get; set; } = "";
    public virtual List<VLRoundStats> roundStats { get; set; } = [];

    /// <summary>Sets the statistics of a round, replacing earlier ones.</summary>
    public void AddRoundStat(VLRoundStats round)
    {
        if (Find(round.roundId) is { } existing) existing.SetStats(round.stats);
        else Append(round);
    }

    /// <summary>Adds statistics to those of a round.</summary>
    public void AddRoundStat(string roundId, IReadOnlyDictionary<string, object?> map)
    {
        if (Find(roundId) == null) Append(new VLRoundStats { roundId = roundId });
        // Append may have stored a copy.
        Find(roundId)!.SetStatsFromDictionary(map);
    }

    protected virtual void Append(VLRoundStats round) => roundStats.Add(round);

    VLRoundStats? Find(string roundId) => roundStats.Find(round => round.roundId == roundId);
}
