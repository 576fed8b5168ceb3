using Api;

namespace Client;

/// <summary>Response with a player's crates. The first <see cref="NumSlots"/> are in slots, the others come after the next reset.</summary>
public sealed class CrateFetchResponse<T>(Status status, T? response = default) : VLAPIResponse<T>(status, response)
{
    /// <summary>Unix time in seconds at which the list is renewed; never if below 1.</summary>
    public long ExpiryTime { get; init; }
    public int NumSlots { get; init; }
}
