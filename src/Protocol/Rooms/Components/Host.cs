/*
 * Keeps a host id and a flag, which Walk lists once so that reading and ToSFS share the same keys.
 */
namespace Protocol.Rooms;

/// <summary>The host of an actor-component room.</summary>
public sealed class Host : Payload
{
    public string HostId = "";

    /// <inheritdoc cref="Game.StandsIn"/>
    public bool StandsIn;

    public Host()
    {
    }

    public Host(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Text("id", ref HostId);
        fields.Bool("si", ref StandsIn);
    }
}
