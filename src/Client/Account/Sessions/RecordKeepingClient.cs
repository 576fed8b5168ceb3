using Api;

namespace Client;

/// <summary>Base of the service clients whose replies bring the player's new record. It is in place before the caller hears of the reply.</summary>
public abstract class RecordKeepingClient : GRPCClientBase
{
    protected Action<VLPlayerGame>? onPlayerGameUpdate { get; set; }

    protected void Update(Status? status, PlayerGame? record, PlayerGameEncrypted? encrypted, string? customData = null)
    {
        if (IsDone(status) && record is not null)
            onPlayerGameUpdate?.Invoke(new VLProtoPlayerGame(record, encrypted, customData));
    }
}
