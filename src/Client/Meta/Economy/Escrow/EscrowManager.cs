using Api;

namespace Client;

/// <summary>The rewards that wait for the player, by kind.</summary>
public sealed class EscrowManager
{
    ILookup<int, EscrowEntry>? escrowEntries;

    /// <summary>A failed fetch, or one that brings nothing, leaves the last known.</summary>
    public void FetchEscrows(Action<VLAPIResponse<List<EscrowEntry>>>? callback) => VLSDKManager.Instance.GetEscrows(response =>
    {
        if (response is { IsSuccess: true, Response: { Count: > 0 } entries })
            escrowEntries = entries.ToLookup(entry => entry.Type);
        callback?.Invoke(response);
    });

    public List<EscrowEntry> GetEscrowForType(int type) => escrowEntries?[type].ToList() ?? [];
}
