using Api;

namespace Client;

/// <summary>A player's crates: the first ones stand in his slots, the others wait behind them.</summary>
public sealed class CrateFetchResponse<T>(Status status, T? response = default) : VLAPIResponse<T>(status, response)
{
    /// <summary>When the list is renewed; below 1: never.</summary>
    public long ExpiryTime { get; init; }
    public int NumSlots { get; init; }
}
