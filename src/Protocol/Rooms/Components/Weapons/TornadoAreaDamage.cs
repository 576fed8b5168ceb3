namespace Protocol.Rooms;

/// <summary>The area of a tornado, which stays in one place.</summary>
public sealed class TornadoAreaDamage : AreaDamage
{
    public TornadoAreaDamage(KeyValues sfsObj) : base(sfsObj)
    {
    }

    public TornadoAreaDamage(int x, int y, int scale, string killerId) : base(x, y, scale, killerId)
    {
    }

    public override string Type => Types.TORNADO_AREA_DAMAGE;
}
