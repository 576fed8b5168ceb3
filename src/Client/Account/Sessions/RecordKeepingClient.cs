using Api;

namespace Client;

/// <summary>
/// Base class for service clients whose replies contain the player's new record. That record becomes the current one before the caller gets the reply.
/// </summary>
public abstract class RecordKeepingClient : GRPCClientBase
{
    protected Action<VLPlayerGame>? onPlayerGameUpdate { get; set; }

    protected void Update(Status? status, PlayerGame? record, PlayerGameEncrypted? encrypted, string? customData = null)
    {
        if (IsDone(status) && record is not null)
            onPlayerGameUpdate?.Invoke(new VLProtoPlayerGame(record, encrypted, customData));
    }
}
