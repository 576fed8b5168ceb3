/*
 * Adds only the type name to AreaDamage, which holds the data, its conversion and the hit test.
 */
namespace Protocol.Rooms;

/// <summary>An area of burning ground.</summary>
public sealed class MollyAreaDamage : AreaDamage
{
    public MollyAreaDamage(KeyValues sfsObj) : base(sfsObj)
    {
    }

    public MollyAreaDamage(int x, int y, int scale, string killerId) : base(x, y, scale, killerId)
    {
    }

    public override string Type => Types.MOLLY_AREA_DAMAGE;
}
