namespace Protocol.Rooms;

/// <summary>
/// Ids of the eliminated squads, in the order in which they were eliminated. In a battle royale, the first may be a squad that never had players.
/// </summary>
public sealed class EliminatedOrder : Payload
{
    public List<string> EliminatedPlayers = [];

    public EliminatedOrder()
    {
    }

    public EliminatedOrder(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Texts("ep", ref EliminatedPlayers);
}
