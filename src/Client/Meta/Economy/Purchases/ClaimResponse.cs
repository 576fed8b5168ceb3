using Api;

namespace Client;

/// <summary>Result of a purchase or claim.</summary>
public sealed class ClaimResponse(string token, Status status)
{
    public ClaimResponse(ErrorCode code, string message, string token)
        : this(token, new Status { Code = code, Message = message })
    {
    }

    /// <summary>
    /// Id of the product for a purchase in the pretend store, token of the reward for a claim from the calendar, and usually empty for other purchases.
    /// </summary>
    public string Token { get; } = token;
    public Status Status { get; } = status;
    public List<Reward>? Rewards { get; init; }

    /// <summary>The same rewards as in <see cref="Rewards"/>, or null. Nothing reads them at present.</summary>
    public List<Reward>? DisplayRewards { get; init; }

    /// <summary>Rewards that replaced items which the player already owned, by the ids of those items.</summary>
    public Dictionary<string, Reward> DuplicateItems { get; init; } = [];
    public Dictionary<string, object?>? CustomInfo { get; init; }
    public VLPlayerGame? PlayerGame { get; init; }
    public bool IsSuccess => Status.Code == ErrorCode.Success;
}
