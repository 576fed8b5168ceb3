namespace Protocol.Rooms;

/// <summary>
/// One wave of the storm: the safe circle at its start, the centre to which the circle moves, and the damage outside it. Centres are in thousandths of a
/// unit.
/// </summary>
public sealed class StormComp : Payload
{
    public string Id = "";
    public double StartingRadius;
    public int WaveNumber;
    public int TotalWaves;

    /// <summary>Health that fighters outside the circle lose each second.</summary>
    public int Damage;

    /// <summary>Units by which the radius shrinks each second, on average.</summary>
    public double Speed;
    public int CenterX;
    public int CenterY;
    public int StartingCenterX;
    public int StartingCenterY;

    public StormComp()
    {
    }

    public StormComp(KeyValues sfsObj) => Read(sfsObj);

    /// <summary>Converts the share of the time that has passed to the share of the way that the circle has moved. The circle starts and ends slowly.</summary>
    public static float ShareMovedAfter(float share)
    {
        share = Math.Clamp(share, 0, 1);
        return share * share * (3 - 2 * share);
    }

    protected override void Walk(Fields fields)
    {
        fields.Text("id", ref Id);
        fields.Double("sr", ref StartingRadius);
        fields.Int("wn", ref WaveNumber);
        fields.Int("tw", ref TotalWaves);
        fields.Int("dg", ref Damage);
        fields.Double("sp", ref Speed);
        fields.Int("cx", ref CenterX);
        fields.Int("cy", ref CenterY);
        fields.Int("scx", ref StartingCenterX);
        fields.Int("scy", ref StartingCenterY);
    }
}
