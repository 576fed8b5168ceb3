namespace Protocol.Rooms;

/// <summary>Request to take a power-up. Not in use: our server ignores it.</summary>
public sealed class PowerUpEquippedData : Payload
{
    public string powerUpId = "";
    public string powerUpType = "";

    public PowerUpEquippedData()
    {
    }

    public PowerUpEquippedData(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Text("epuid", ref powerUpId);
        fields.Text("eputyp", ref powerUpType);
    }
}
