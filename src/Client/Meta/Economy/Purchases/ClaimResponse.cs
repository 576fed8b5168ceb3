using Api;

namespace Client;

/// <summary>How a purchase or a claim ended, and what it gave.</summary>
public sealed class ClaimResponse(string token, Status status)
{
    public ClaimResponse(ErrorCode code, string message, string token)
        : this(token, new Status { Code = code, Message = message })
    {
    }

    /// <summary>What was bought or claimed.</summary>
    public string Token { get; } = token;
    public Status Status { get; } = status;
    public List<Reward>? Rewards { get; init; }

    /// <summary>What to show, if that is not the same.</summary>
    public List<Reward>? DisplayRewards { get; init; }

    /// <summary>What was given for items that the player had already, by their ids.</summary>
    public Dictionary<string, Reward> DuplicateItems { get; init; } = [];
    public Dictionary<string, object?>? CustomInfo { get; init; }
    public VLPlayerGame? PlayerGame { get; init; }
    public bool IsSuccess => Status.Code == ErrorCode.Success;
}
