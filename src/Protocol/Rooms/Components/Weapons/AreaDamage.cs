using System.Numerics;

namespace Protocol.Rooms;

/// <summary>Base class for round areas that damage opponents who stand in them. Position and radius are in thousandths of a unit.</summary>
public abstract class AreaDamage : CompData
{
    public int X;
    public int Y;

    /// <summary>Radius of the area.</summary>
    public int Scale;
    public string KillerId = "";

    protected AreaDamage(KeyValues sfsObj)
    {
        X = sfsObj.GetInt(Info.Center_X_Key);
        Y = sfsObj.GetInt(Info.Center_Y_Key);
        Scale = sfsObj.GetInt(Info.Scale_Key);
        KillerId = sfsObj.GetText(Info.Killer_Id_Key) ?? "";
    }

    protected AreaDamage(int x, int y, int scale, string killerId)
    {
        X = x;
        Y = y;
        Scale = scale;
        KillerId = killerId;
    }

    public abstract string Type { get; }

    public virtual KeyValues ToSFS() => new KeyValues(capacity: 4)
        .PutInt(Info.Center_X_Key, X)
        .PutInt(Info.Center_Y_Key, Y)
        .PutInt(Info.Scale_Key, Scale)
        .PutUtf(Info.Killer_Id_Key, KillerId);

    /// <summary>Whether a point in world units lies in the area, its edge included.</summary>
    public bool IsInside(Vector2 point) =>
        Vector2.Distance(point, new Vector2(X / 1000f, Y / 1000f)) <= Scale / 1000f;

    /// <summary>Keys of the fields in messages.</summary>
    public static class Info
    {
        public const string Center_X_Key = "x";
        public const string Center_Y_Key = "y";
        public const string Scale_Key = "rd";
        public const string Killer_Id_Key = "kid";
    }
}
