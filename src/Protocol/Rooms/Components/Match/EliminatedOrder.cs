namespace Protocol.Rooms;

/// <summary>Ids of the eliminated squads, in the order of their elimination. In a battle royale, the first may be an empty squad.</summary>
public sealed class EliminatedOrder : Payload
{
    public List<string> EliminatedPlayers = [];

    public EliminatedOrder()
    {
    }

    public EliminatedOrder(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Texts("ep", ref EliminatedPlayers);
}
