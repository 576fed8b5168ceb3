using Api;

namespace Client;

/// <summary>Rewards that the server holds for the player, by type.</summary>
public sealed class EscrowManager
{
    ILookup<int, EscrowEntry>? escrowEntries;

    /// <summary>Fetches the held rewards. If that fails or there are none, the last known ones stay.</summary>
    public void FetchEscrows(Action<VLAPIResponse<List<EscrowEntry>>>? callback) => VLSDKManager.Instance.GetEscrows(response =>
    {
        if (response is { IsSuccess: true, Response: { Count: > 0 } entries })
            escrowEntries = entries.ToLookup(entry => entry.Type);
        callback?.Invoke(response);
    });

    public List<EscrowEntry> GetEscrowForType(int type) => escrowEntries?[type].ToList() ?? [];
}
