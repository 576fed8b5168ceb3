using Api;

namespace Client;

/// <summary>The backend's response at the end of a match: rewards, earnings by category and unlocked items.</summary>
public record struct GameEndResponse
{
    public ErrorCode statusCode;
    public string statusMessage;
    public List<string>? unlockedIds;
    public List<Reward>? rewards;
    public List<Reward>? missedRewards;
    public Dictionary<string, List<Reward>>? earnings;
    public string? escrowId;

    /// <summary>The statistics that were sent with the end of the match.</summary>
    public Dictionary<string, object?>? roundStats;
    public bool didQuit;
    public bool isDead;

    public GameEndResponse(ErrorCode code, string message)
    {
        statusCode = code;
        statusMessage = message;
    }

    public GameEndResponse(EndMatchReply reply) : this(reply.Status?.Code ?? ErrorCode.UnknownError, reply.Status?.Message ?? "")
    {
        unlockedIds = [.. reply.Unlocked];
        rewards = [.. reply.Rewards];
        missedRewards = [.. reply.MissedRewards];
        earnings = reply.Earnings.ToDictionary(category => category.Key, category => category.Value.Rewards.ToList());
        escrowId = reply.EscrowId;
    }

    public readonly bool IsSuccess => statusCode == ErrorCode.Success;
    public readonly List<Reward>? GetEarnings(string key) => earnings?.GetValueOrDefault(key);
}
