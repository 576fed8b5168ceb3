namespace Protocol.Rooms;

/// <summary>The current round of the bomb game.</summary>
public sealed class PassTheBombGameData : Payload
{
    public int roundNumber;

    public PassTheBombGameData()
    {
    }

    public PassTheBombGameData(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Int("ptbround", ref roundNumber);
}
